// Says what the picture of each tile id shows. The clips of the tiles are drawn from these tables, and level makers
// look up ids in them. A row is "id what open word". `what` is a material or a thing. `open` lists the sides WITHOUT a
// neighbour (T top, R right, B bottom, L left), or is "-" if all sides have one. `word` is optional and names a detail,
// such as a window.
//
// Stone and wood exist for all sixteen combinations of open sides. Their id is 41 (stone) or 115 (wood) plus 1 for an
// open top, 2 for right, 4 for bottom and 8 for left.
//
// blocks-large.ts draws the stones and other objects inside the earth and on the walls of caves.
export type Entry = readonly [what: string, open?: string, word?: string];
export type Legend = Readonly<Record<string, Entry>>;
const read = (text: string): Legend =>
  Object.fromEntries(
    text
      .trim()
      .split(/\s*[;\n]\s*/)
      .map((row) => {
        const [id = '', what = '', open, word] = row.split(' ');
        return [id, [what, open, word]];
      }),
  );
const joins = (from: number, material: string): Legend =>
  Object.fromEntries(
    Array.from({ length: 16 }, (_, sum) => {
      const open = [...'TRBL'].filter((_, i) => (sum >> i) & 1).join('');
      return [from + sum, [material, open || '-']];
    }),
  );

/** The tile ids of the solid layer, on which units stand. */
export const SOLID: Legend = {
  ...joins(41, 'stone'),
  ...joins(115, 'wood'),
  ...read(`
1 turf T; 2 turf TL; 3 turf TR; 4 turf TLR; 20 turf TB; 21 turf TLB; 22 turf TRB; 15 earth -
67 bank T lava-right; 70 bank T lava-left; 87 bank T slime-right; 90 bank T slime-left
5 earth -; 7 earth -; 9 earth L; 10 earth R; 11 earth B; 12 turf T
23 earth LB; 24 earth RB; 25 earth LR; 26 earth -; 27 earth -; 28 earth -
13 slope falls-45; 14 slope rises-45; 16 slope falls-22-high; 17 slope falls-22-low; 18 slope rises-22-low; 19 slope rises-22-high
33 under 13; 34 under 14; 29 under 17; 30 under 18; 6 under 14 L; 8 under 13 R
31 ceiling upper-left; 32 ceiling upper-right
35 hull TRBL; 36 hull LR; 37 hull TB; 38 hull -; 39 hull T; 40 hull TLR
75 rock T; 76 rock TRBL; 77 rock rises; 78 rock falls; 79 rock -; 80 rock B; 162 rock TL; 163 rock TR; 164 rock L; 165 rock R; 166 rock peak; 167 rock LR; 168 rock TLR
81 gem TRBL rock; 82 gem TRBL rock; 83 gem rises rock; 84 gem falls rock; 85 gem TRBL stone; 86 gem - stone
57 glass LR; 58 glass TB; 59 glass -; 60 glass TRBL
61 metal -; 62 metal LR; 63 metal TB; 64 metal TLR; 65 metal TRBL; 66 metal T; 155 metal TL; 156 metal TR
157 stone - curl; 158 stone - niche; 159 stone LR pillar; 160 wheel TRBL; 161 urn TRBL
68 lava; 69 lava -; 71 slime; 72 goo; 73 mire; 74 mud; 88 water; 89 water; 154 nothing
91 trunk LR; 92 trunk LR; 93 trunk LR foot; 94 trunk TLR; 97 trunk TR; 98 trunk TL
102 crown TL; 103 crown T; 105 crown TR; 106 crown L; 110 crown -; 111 crown R; 137 crown BL; 141 crown B fruit; 143 crown BR; 146 crown TRBL
131 crate TRBL; 132 thatch TL; 133 thatch T; 134 thatch TR; 150 bamboo LR; 152 bamboo TB; 153 door LR
99 branch L; 95 branch -; 96 branch - lantern; 101 branch -; 100 branch R; 104 branch LR
107 rope L; 108 rope -; 149 rope -; 109 rope R; 112 plank L; 113 plank -; 136 plank - lantern; 151 plank - moss; 114 plank R; 135 plank LR
138 cane L; 139 cane -; 140 cane R; 142 cane LR; 144 vine L; 145 vine -; 148 vine - flower; 147 vine R`),
};

/**
 * The tile ids of the back layer: pale walls behind the fight. Tiles 1 to 21 and 46 to 55 can't be destroyed, tiles 22
 * to 45 and 56 to 63 can be shot.
 */
export const BACK = read(`
1 stone -; 2 stone -; 3 stone - curl; 4 stone - window; 5 stone T; 6 stone TL; 7 stone TR
8 cave L; 9 cave L; 10 cave R; 11 cave R; 12 cave T; 13 cave B; 14 cave TL; 15 cave TR
16 earth -; 17 earth -; 18 earth -; 19 cave BL; 20 cave BR; 21 earth -
22 stone -; 23 stone -; 24 stone -; 25 stone - window; 26 stone T; 27 stone TL; 28 stone TR; 29 stone - curl
30 wood -; 31 wood -; 32 wood -; 33 wood - window; 34 wood T; 35 wood TL; 36 wood TR; 37 wood - ladder
38 metal -; 39 metal -; 40 metal -; 41 metal - lamp; 42 metal T; 43 metal TL; 44 metal TR; 45 metal - pipe
46 trellis; 47 lantern; 48 trunk LR; 49 crown -; 50 fern; 51 garland; 52 growth; 53 pipes; 54 rope-ladder; 55 leaves
56 bamboo -; 57 bamboo -; 58 bamboo - window; 59 bamboo T; 60 glass -; 61 glass T; 62 hull -; 63 earth -`);

/**
 * The tile ids of the front layer: plants and other things that are drawn in front of the solid blocks. Units stand in
 * front of tiles 1 to 6, and behind tiles 7 to 14 and 19 to 24. Tiles 15 to 18 and 25 to 29 hide a room until they are
 * shot. Tiles 30 to 59 are creepers for cells with a solid block: "flip" mirrors a creeper, "+" joins two.
 */
export const FRONT = read(`
1 plant arrow; 2 plant beware; 3 plant lamp; 4 plant curler; 5 plant bush; 6 plant boulder
7 plant grass; 8 plant tall; 9 plant broad; 10 plant mushrooms; 11 plant pebbles; 12 plant log; 13 plant bloom; 14 plant reeds
15 lattice bamboo; 16 lattice wood; 17 curtain vines; 18 curtain cloth
19 plant near1; 20 plant near2; 21 plant near3; 22 plant near4; 23 plant near5; 24 plant near6
25 lattice metal; 26 lattice stone; 27 curtain beads; 28 lattice glass; 29 curtain thatch
30 vine hang; 31 vine drape; 32 vine corner; 33 vine corner flip; 34 vine creep; 35 vine wind; 36 vine wind flip; 37 vine flowers; 38 vine bell; 39 vine shelf; 40 vine shelf flip
41 vine moss; 42 vine moss flip; 43 vine root; 44 vine root flip; 45 vine venom; 46 vine venom flip; 47 vine eyes; 48 vine bigleaf; 49 vine bigleaf flip; 50 vine paper
51 vine hang flip; 52 vine drape flip; 53 vine creep flip; 54 vine flowers flip; 55 vine bell flip; 56 vine eyes flip; 57 vine paper flip; 58 vine drape+flowers; 59 vine moss+bell`);
