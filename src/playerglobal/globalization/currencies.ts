/** Currencies that several regions use, with the codes of these regions. */
const SHARED = {
  EUR: 'AD AT AX BE BL CY DE EE ES FI FR GF GP GR IE IT LU MC ME MF MQ MT NL PM PT RE SI SK SM TF VA YT',
  USD: 'AS BQ EC FM GU IO MH MP PR PW TC TL UM US VG VI',
  XCD: 'AG AI DM GD KN LC MS VC',
  AUD: 'AU CC CX HM KI NF NR TV',
  XOF: 'BF BJ CI GW ML NE SN TG',
  XAF: 'CF CG CM GA GQ TD',
  NZD: 'CK NU NZ PN TK',
  GBP: 'GB GG GS IM JE',
  ANG: 'AN CW SX',
  NOK: 'BV NO SJ',
  DKK: 'DK FO GL',
  XPF: 'NC PF WF',
  CHF: 'CH LI',
  MAD: 'EH MA',
  ILS: 'IL PS',
};
/**
 * Regions with a currency that isn't in the shared table, as region:currency. A region must stand
 * in just one of the two tables, because a Map keeps only the last pair for a key.
 */
const OWN = `
  AE:AED AF:AFN AL:ALL AM:AMD AO:AOA AR:ARS AW:AWG AZ:AZN BA:BAM BB:BBD BD:BDT BG:BGN BH:BHD BI:BIF BM:BMD
  BN:BND BO:BOB BR:BRL BS:BSD BT:BTN BW:BWP BY:BYR BZ:BZD CA:CAD CD:CDF CL:CLP CN:CNY CO:COP CR:CRC CU:CUP
  CV:CVE CZ:CZK DJ:DJF DO:DOP DZ:DZD EG:EGP ER:ERN ET:ETB FJ:FJD FK:FKP GE:GEL GH:GHS GI:GIP GM:GMD GN:GNF
  GT:GTQ GY:GYD HK:HKD HN:HNL HR:HRK HT:HTG HU:HUF ID:IDR IN:INR IQ:IQD IR:IRR IS:ISK JM:JMD JO:JOD JP:JPY
  KE:KES KG:KGS KH:KHR KM:KMF KP:KPW KR:KRW KW:KWD KY:KYD KZ:KZT LA:LAK LB:LBP LK:LKR LR:LRD LS:LSL LT:LTL
  LV:LVL LY:LYD MD:MDL MG:MGA MK:MKD MM:MMK MN:MNT MO:MOP MR:MRO MU:MUR MV:MVR MW:MWK MX:MXN MY:MYR MZ:MZN
  NA:NAD NG:NGN NI:NIO NP:NPR OM:OMR PA:PAB PE:PEN PG:PGK PH:PHP PK:PKR PL:PLN PY:PYG QA:QAR RO:RON RS:RSD
  RU:RUB RW:RWF SA:SAR SB:SBD SC:SCR SD:SDG SE:SEK SG:SGD SH:SHP SL:SLL SO:SOS SR:SRD ST:STD SV:SVC SY:SYP
  SZ:SZL TH:THB TJ:TJS TM:TMT TN:TND TO:TOP TR:TRY TT:TTD TW:TWD TZ:TZS UA:UAH UG:UGX UY:UYU UZ:UZS VE:VEF
  VN:VND VU:VUV WS:WST YE:YER ZA:ZAR ZM:ZMK ZW:ZWL
`;

/**
 * Collects the pairs of both tables. They are sorted by region before they enter the Map, so
 * iteration starts with AD. The comparison has no result for equal regions, which is another
 * reason to keep them unique.
 */
const pairs: [region: string, currency: string][] = [];
// Turns "CH LI" under CHF into the pairs CH, CHF and LI, CHF. Codes must be separated by exactly
// one space, or an empty region would result.
for (const [currency, regions] of Object.entries(SHARED))
  for (const region of regions.split(' ')) pairs.push([region, currency]);
// `trim` removes the outer line breaks, which would otherwise give empty entries.
for (const pair of OWN.trim().split(/\s+/)) pairs.push(pair.split(':') as [string, string]);

/** Currency codes by region code. */
export const currencies: ReadonlyMap<string, string> = new Map(pairs.sort(([a], [b]) => (a < b ? -1 : 1)));
