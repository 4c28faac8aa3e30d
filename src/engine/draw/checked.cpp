// The graphics driver keeps some memory to its end. Only where leaks are looked for: that is none of ours.
#ifdef __SANITIZE_ADDRESS__
extern "C" int dlclose(void*) { return 0; }  // else the driver is gone when the leaks are listed, and has no name
extern "C" const char* __lsan_default_suppressions() { return "leak:_dri.so\nleak:libgallium\nleak:libEGL\nleak:libLLVM\nleak:libdrm\n"; }
#endif
