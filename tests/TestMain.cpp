#include <gtest/gtest.h>

#include <cstdlib>

#include "platform/core/Defects.h"

// Options of the sanitizers: they report places in the sources, and ignore memory that system libraries keep until the
// process ends. Never ignore leaks of the project's own code here. Freed memory is watched for the next 32 MB instead
// of 256, and the process keeps it, since fresh pages took a quarter of the tests' time. Freed memory is overwritten:
// the sanitizers do not see what Qt reads there, but Qt then soon crashes.
extern "C" const char* __asan_default_options() {
  return "external_symbolizer_path=/usr/bin/addr2line:quarantine_size_mb=32:allocator_release_to_os_interval_ms=-1:"
         "max_free_fill_size=4096";
}
extern "C" const char* __lsan_default_options() {
  return "print_suppressions=0";
}
extern "C" const char* __lsan_default_suppressions() {
  return "leak:libfontconfig\n";
}

int main(int argc, char** argv) {
  setenv("QT_QPA_PLATFORM", "offscreen", 0);  // QT_QPA_PLATFORM=xcb shows the windows
  testing::InitGoogleTest(&argc, argv);
  SetDefectHandler([](const std::string& what) { ADD_FAILURE() << what; });
  return RUN_ALL_TESTS();
}
