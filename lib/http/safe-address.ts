/** Whether what travels to and from there is safe from others on the way: https, or this machine itself. */
export const isSafeAddress = (address: string): boolean => {
  const { protocol, hostname, username, password } = URL.parse(address) ?? {};
  const onThisMachine = hostname === 'localhost' || hostname === '127.0.0.1';
  return (protocol === 'https:' || (protocol === 'http:' && onThisMachine)) && !username && !password;
};
