// Read by the address sanitizer as a test program starts; ASAN_OPTIONS goes before it. A third of the tests' time went
// into the long traces that it keeps of each allocation, into keeping freed memory from reuse until it was cold, and into
// giving memory back that the next test takes again. A seventh of the rest went into the megabytes of frames
// that it keeps of each thread's functions once they have returned: the last few tell as much. Of what is allocated it
// fills the beginning, so that who reads it unset is found out; to fill whole buffers took a twentieth.
extern "C" const char* __asan_default_options();
extern "C" const char* __ubsan_default_options();

const char* __asan_default_options() {
  return "malloc_context_size=6:quarantine_size_mb=24:thread_local_quarantine_size_kb=256:"
         "allocator_release_to_os_interval_ms=-1:max_uar_stack_size_log=16:max_malloc_fill_size=256";
}

// An overflow in a function that many call says little without its callers.
const char* __ubsan_default_options() { return "print_stacktrace=1"; }
