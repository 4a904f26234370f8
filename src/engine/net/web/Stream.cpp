// The browser opens its connections by itself.
