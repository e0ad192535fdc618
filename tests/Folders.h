// Where tests find the project's files, and where they leave their own. Paths are handed over by one small library, so
// that the objects of the tests are the same in every work tree and the compiler cache finds them.
#pragma once

#include <string>

std::string SourcePath(const std::string& below = "");  // SourcePath("examples/membrix/beam-usa.xml")
std::string BuildPath(const std::string& below = "");   // BuildPath("page.png")
