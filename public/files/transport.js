// A page that comes from the host's own computer needs nothing here. The game relay serves a file of its own at this address.
