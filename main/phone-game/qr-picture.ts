import { toDataURL } from 'qrcode';

/** A QR code as the address of a PNG picture, for a page to show. */
export const qrPicture = async (text: string, options: { width?: number; margin?: number } = {}): Promise<string> => {
  console.log('Generating QR for:', text);
  try {
    const picture = await toDataURL(text, options);
    console.log('QR generated successfully');
    return picture;
  } catch (error) {
    console.error('QR code generation error in main:', error);
    throw error;
  }
};
