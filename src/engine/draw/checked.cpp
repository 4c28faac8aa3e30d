// Settings for the sanitizers, so that they don't report faults of the graphics driver.
#ifdef __SANITIZE_ADDRESS__
extern "C" int dlclose(void*) { return 0; }  // keeps the driver loaded: its leaks are recognised by its name when the program ends
// The driver never frees some of its memory.
extern "C" const char* __lsan_default_suppressions() { return "leak:_dri.so\nleak:libgallium\nleak:libEGL\nleak:libLLVM\nleak:libdrm\n"; }
// The driver has data for each thread. In one of 256 runs this data begins 16 bytes into a page. The leak search then misreads the
// bytes before the data as its place and size, and aborts a program that has no fault.
extern "C" const char* __asan_default_options() { return "intercept_tls_get_addr=0"; }
#endif
