// What every program built with sanitizers asks of them, however it is started.

// The leak checker misreads the thread-local memory of libraries that are loaded late, and crashes when it
// lies at the start of a page. That memory is on the heap, where the checker finds it anyway.
extern "C" const char* __asan_default_options() { return "intercept_tls_get_addr=0"; }

extern "C" const char* __ubsan_default_options() { return "print_stacktrace=1"; }
