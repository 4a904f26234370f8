#ifdef __SANITIZE_ADDRESS__

// GCC 12's leak checker guesses the size of a loaded library's thread-local storage, and crashes
// at the exit when the guess is wrong. That depends on the heap's layout, so it happens at random.
extern "C" const char* __asan_default_options() { return "intercept_tls_get_addr=0"; }

#endif
