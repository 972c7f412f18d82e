// What every program built with sanitizers asks of them, however it is started.

extern "C" const char* __asan_default_options() {
  return
      // The leak checker misreads the thread-local memory of libraries that are loaded late, and crashes when
      // it lies at the start of a page. That memory is on the heap, where the checker finds it anyway.
      "intercept_tls_get_addr=0:"
      // Most of a test's time went into pages that were new to it. With these it takes an eighth less, and
      // what was freed is still watched for the next 64 MB.
      "quarantine_size_mb=64:allocator_release_to_os_interval_ms=-1:malloc_context_size=12";
}

extern "C" const char* __ubsan_default_options() { return "print_stacktrace=1"; }
