/**
 * Inline scripts run only with this number, made anew for each load of the page: the frame that previews a printed card
 * gives it to the card's own script. Markup that slips in from outside has none. It matters here more than on the web,
 * since a page loaded from disk can read the host's files.
 */
export const scriptNonce = crypto.randomUUID();

const rule = document.createElement('meta');
rule.httpEquiv = 'Content-Security-Policy';
rule.content = `script-src 'self' 'nonce-${scriptNonce}'`;
document.head.append(rule);
