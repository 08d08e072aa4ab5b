import type { PrintHalf } from '../card-theme/index.ts';
import { CARD_FAMILY, fontRules } from './fonts.ts';
import { LINE_SPACING, type Paper, TEXT_MARGIN } from './geometry.ts';

/** Arimo's own line height. Fixed, so that squares line up whichever font their text falls back to. */
export const LINE_HEIGHT = 1.15;

/** How much narrower, each side, a text box is while its text is measured: text that fits then also fits on paper. */
const MEASURE_SLACK = 2;
const SONGS_MARGIN = 20;
const SONGS_HEADING_SIZE = 20;
/** Of a song in the list, and the space under the heading. */
const SONGS_ROW_SIZE = 12;
/** Emoji fonts draw wider than they say. */
const EMOJI_BOX_EM = 1.3;
/** Nothing else gets into a rule of the style. */
const FONT_DATA_URL = /^data:font\/ttf;base64,[A-Za-z0-9+/=]+$/;

export interface PageFonts {
  regular?: string;
  bold?: string;
}

const fontFaces = ({ regular, bold }: PageFonts): string =>
  [
    [regular, 400],
    [bold, 700],
  ]
    .filter(([url]) => typeof url === 'string' && FONT_DATA_URL.test(url))
    .map(([url, weight]) => `@font-face{font-family:'${CARD_FAMILY}';font-weight:${weight};src:url(${url})}`)
    .join('\n');

const faceRules = ({ header, sub, artist, title, number, free }: PrintHalf): string => {
  const upper = (face: { upper: boolean }) => (face.upper ? ';text-transform:uppercase' : '');
  return `
.num{color:${number.color}}
.name{color:${header.color}}
.sub{color:${sub.color}}
.artist{color:${artist.color}${upper(artist)}}
.title{color:${title.color}${upper(title)}}
.free{color:${free.color}}`;
};

/** The browser puts every line of text on a whole pixel, 0.75 pt: laid out this much larger, text stands that much finer. */
const FINENESS = 8;

/**
 * What stands in the middle of a square is what the eye sees of its text: from the top of the first line's capitals to the
 * foot of the last line. While text is measured (`whole`), its lines count in full.
 */
const SQUARE = ':is(.cell,.freetxt):not(.whole)';
const CENTRED_TEXT = `
${SQUARE}>*{text-box-edge:cap alphabetic}
${SQUARE}>:first-child{text-box-trim:trim-start}
${SQUARE}>:last-child{text-box-trim:trim-end}
${SQUARE}>:only-child{text-box-trim:trim-both}`;

export const pageStyle = (print: PrintHalf, paper: Paper, fonts: PageFonts, preview: boolean): string => `
${fontFaces(fonts)}
@page{size:${paper.cssName};margin:0}
*{box-sizing:border-box}
html,body{margin:0;background:#fff}
html{${preview ? 'overflow:hidden' : ''}}
body{line-height:${LINE_HEIGHT};text-rendering:geometricPrecision;print-color-adjust:exact}
${fontRules(print)}
.page{position:relative;width:${paper.box.width};height:${paper.box.height};contain:strict;break-after:page;background:#fff}
.page>*,.fine>*{position:absolute}
.fine{left:0;top:0;transform-origin:0 0;zoom:${FINENESS};transform:scale(${1 / FINENESS})}
svg{left:0;top:0;width:${paper.width}pt;height:${paper.height}pt}
.lines{z-index:1;fill:none;stroke:#000;stroke-width:.5}
.back{left:0;width:100%;height:50%}
.back>*{position:absolute;width:100%;height:100%}
.cell,.freetxt{display:flex;flex-direction:column;justify-content:center;text-align:center;overflow-wrap:anywhere;contain:size layout style}${CENTRED_TEXT}
.ws{overflow-wrap:normal;hyphens:none}
.artist+.title{margin-top:${LINE_SPACING}pt}
.head{text-align:right;overflow:hidden;overflow-wrap:anywhere;contain:size layout style}
.sub{margin-top:${TEXT_MARGIN}pt}
.num{text-align:center;white-space:nowrap;line-height:1}
.measure{padding:0 ${MEASURE_SLACK}pt}
.emo{display:inline-block;min-width:${EMOJI_BOX_EM}em;text-align:center;white-space:nowrap}
.songs{width:${paper.box.width};padding:0 ${SONGS_MARGIN}pt;color:#000}
.songs table{width:100%;border-collapse:collapse;table-layout:fixed;overflow-wrap:anywhere}
.songs thead td,.songs tfoot td{height:${SONGS_MARGIN}pt}
.songs tr{break-inside:avoid}
.songs th{font-size:${SONGS_HEADING_SIZE}pt;text-align:center;padding:0 0 ${SONGS_ROW_SIZE}pt}
.songs td{font-size:${SONGS_ROW_SIZE}pt;padding:0}
${faceRules(print)}
`;
