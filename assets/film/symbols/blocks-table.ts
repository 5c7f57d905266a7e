// Which kind each tile id is, and the body polygon of each kind.
const rows = (text: string) =>
  text.split('; ').flatMap((row): string[] => {
    const [ids = '', kind] = row.split(' '),
      [a = 0, b = a] = ids.split('-').map(Number);
    return Array(b - a + 1).fill(kind);
  });
export const ALLBGBLOCKS = rows(
  '1-21 BACKWALL_INV_S; 22-45 BACKWALL1; 46-55 BACKWALL_INV_S; 56-71 BACKWALL1; 72-318 GROUNDBLOCK',
);
export const ALLBLOCKS = rows(
  '1-4 GROUNDBLOCK; 5-12 GROUNDBLOCK_FILL; 13 TLBR45GROUNDBLOCK; 14 BLTR45GROUNDBLOCK; 15 GROUNDBLOCK; 16 TLBR22HIGROUNDBLOCK; 17 TLBR22LOGROUNDBLOCK; 18 BLTR22LOGROUNDBLOCK; 19 BLTR22HIGROUNDBLOCK; 20-22 GROUNDBLOCK; 23-28 GROUNDBLOCK_FILL2; 29-30 GROUNDBLOCK_FILL; 31 ROOFBLTRGROUNDBLOCK; 32 ROOFTLBRGROUNDBLOCK; 33-34 GROUNDBLOCK_FILL; 35-40 TOUGHBLOCK; 41-66 BLOCK1; 67 GROUNDBLOCK; 68-69 LAVAMIDBLOCK; 70 GROUNDBLOCK; 71 SWAMPMIDBLOCK; 72 SWAMPMIDBLOCK2; 73 SWAMPMIDBLOCK3; 74 SWAMPMIDBLOCK4; 75-76 TOUGHBLOCK; 77 TOUGHBLOCKANGLE1; 78 TOUGHBLOCKANGLE2; 79-80 TOUGHBLOCK; 81-82 GEMBLOCK; 83 GEMBLOCK1; 84 GEMBLOCK2; 85-86 GEMBLOCK; 87 GROUNDBLOCK; 88-89 WATERBLOCK; 90 GROUNDBLOCK; 91-94 BLOCK1FLAM; 95-96 BRANCHBLOCK; 97-98 BLOCK1FLAM; 99-101 BRANCHBLOCK; 102-103 BLOCK1FLAM; 104 BRANCHBLOCK; 105-106 BLOCK1FLAM; 107-109 BRANCHBLOCK; 110-111 BLOCK1FLAM; 112-114 BRANCHBLOCK; 115-134 BLOCK1FLAM; 135-136 BRANCHBLOCK; 137 BLOCK1FLAM; 138-140 BRANCHBLOCK; 141 BLOCK1FLAM; 142 BRANCHBLOCK; 143 BLOCK1FLAM; 144-145 BRANCHBLOCK; 146 BLOCK1FLAM; 147-149 BRANCHBLOCK; 150 BLOCK1FLAM; 151 BRANCHBLOCK; 152-153 BLOCK1FLAM; 154 TURNBLOCK; 155-161 BLOCK1; 162-165 TOUGHBLOCK; 166 TOUGHBLOCKTOP; 167-168 TOUGHBLOCK',
);
export const ALLFRONTBLOCKS = rows(
  '1-6 FRONTWALL_STATIC_INV_BACK; 7-14 FRONTWALL_STATIC_INV; 15-18 FRONTWALL; 19-24 FRONTWALL_STATIC_INV_FRONTMOST; 25-29 FRONTWALL; 30-59 FRONTVINEPLANT; 60-220 GROUNDBLOCK',
);
export const BODY: Readonly<Record<string, readonly (readonly [x: number, y: number])[]>> = {
  GROUNDBLOCK: [
    [-20, -20],
    [20, -20],
    [20, 20],
    [-20, 20],
  ],
  GROUNDBLOCK_FILL: [
    [-20, -20],
    [20, -20],
    [20, 20],
    [-20, 20],
  ],
  GROUNDBLOCK_FILL2: [
    [-20, -20],
    [20, -20],
    [20, 20],
    [-20, 20],
  ],
  TLBR45GROUNDBLOCK: [
    [-20, -20],
    [20, 20],
    [-20, 20],
  ],
  BLTR45GROUNDBLOCK: [
    [-20, 20],
    [20, -20],
    [20, 20],
  ],
  TLBR22HIGROUNDBLOCK: [
    [-20, -20],
    [20, 0],
    [20, 20],
    [-20, 20],
  ],
  TLBR22LOGROUNDBLOCK: [
    [-20, 0],
    [20, 20],
    [-20, 20],
  ],
  BLTR22LOGROUNDBLOCK: [
    [-20, 20],
    [20, 0],
    [20, 20],
  ],
  BLTR22HIGROUNDBLOCK: [
    [-20, 0],
    [20, -20],
    [20, 20],
    [-20, 20],
  ],
  ROOFBLTRGROUNDBLOCK: [
    [-20, -20],
    [20, -20],
    [-20, 20],
  ],
  ROOFTLBRGROUNDBLOCK: [
    [-20, -20],
    [20, -20],
    [20, 20],
  ],
  LAVAMIDBLOCK: [
    [-20, -10],
    [20, -10],
    [20, 20],
    [-20, 20],
  ],
  SWAMPMIDBLOCK: [
    [-20, -13],
    [20, -13],
    [20, 20],
    [-20, 20],
  ],
  SWAMPMIDBLOCK2: [
    [-20, -13],
    [20, -13],
    [20, 20],
    [-20, 20],
  ],
  SWAMPMIDBLOCK3: [
    [-20, -13],
    [20, -13],
    [20, 20],
    [-20, 20],
  ],
  SWAMPMIDBLOCK4: [
    [-20, -13],
    [20, -13],
    [20, 20],
    [-20, 20],
  ],
  WATERBLOCK: [
    [-20, -5],
    [20, -5],
    [20, 20],
    [-20, 20],
  ],
  TURNBLOCK: [
    [-20, -20],
    [20, -20],
    [20, 20],
    [-20, 20],
  ],
  BLOCK1: [
    [-20, -20],
    [20, -20],
    [20, 20],
    [-20, 20],
  ],
  BLOCK1FLAM: [
    [-20, -20],
    [20, -20],
    [20, 20],
    [-20, 20],
  ],
  BRANCHBLOCK: [
    [-20, -20],
    [20, -20],
    [20, -3],
    [-20, -3],
  ],
  TOUGHBLOCK: [
    [-20, -20],
    [20, -20],
    [20, 20],
    [-20, 20],
  ],
  TOUGHBLOCKANGLE1: [
    [-20, 20],
    [20, -20],
    [20, 20],
  ],
  TOUGHBLOCKANGLE2: [
    [-20, -20],
    [20, 20],
    [-20, 20],
  ],
  TOUGHBLOCKTOP: [
    [-20, 20],
    [0, -15],
    [20, 20],
  ],
  GEMBLOCK: [
    [-20, -20],
    [20, -20],
    [20, 20],
    [-20, 20],
  ],
  GEMBLOCK1: [
    [-20, 20],
    [20, -20],
    [20, 20],
  ],
  GEMBLOCK2: [
    [-20, -20],
    [20, 20],
    [-20, 20],
  ],
  BACKWALL_INV_S: [
    [-20, -20],
    [20, -20],
    [20, 20],
    [-20, 20],
  ],
  BACKWALL1: [
    [-20, -20],
    [20, -20],
    [20, 20],
    [-20, 20],
  ],
  FRONTWALL_STATIC_INV_BACK: [
    [-20, -20],
    [20, -20],
    [20, 20],
    [-20, 20],
  ],
  FRONTWALL_STATIC_INV: [
    [-20, -20],
    [20, -20],
    [20, 20],
    [-20, 20],
  ],
  FRONTWALL: [
    [-20, -20],
    [20, -20],
    [20, 20],
    [-20, 20],
  ],
  FRONTWALL_STATIC_INV_FRONTMOST: [
    [-20, -20],
    [20, -20],
    [20, 20],
    [-20, 20],
  ],
  FRONTVINEPLANT: [
    [-2, -2],
    [2, -2],
    [2, 2],
    [-2, 2],
  ],
};
