// What the search for leaks has to know of the graphics driver: none of it is ours.
#ifdef __SANITIZE_ADDRESS__
extern "C" int dlclose(void*) { return 0; }  // else the driver is gone when the leaks are listed, and has no name
// It keeps some memory to its end.
extern "C" const char* __lsan_default_suppressions() { return "leak:_dri.so\nleak:libgallium\nleak:libEGL\nleak:libLLVM\nleak:libdrm\n"; }
// It has data for each thread. When these begin 16 bytes into a page, one time in 256, the search takes what lies before them for their
// place and size, and breaks off at the end of a program without fault.
extern "C" const char* __asan_default_options() { return "intercept_tls_get_addr=0"; }
#endif
