// Returns paths of the project's files, and of files that tests write. Only one small library contains the folders, so
// that the objects of the tests are the same in every work tree and the compiler cache finds them.
#pragma once

#include <string>

// Returns the path of a file of the project, as in SourcePath("examples/membrix/beam-usa.xml").
std::string SourcePath(const std::string& below = "");
// Returns the path of a file that a test writes, as in BuildPath("page.png").
std::string BuildPath(const std::string& below = "");
