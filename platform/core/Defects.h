#pragma once
// Mistakes of the program itself that it can go on after: a text or a control that does not exist, an exception that
// nobody expected. They go to the error stream, and fail the test that meets them.
#include <functional>
#include <string>

void ReportDefect(const std::string& what);

using DefectHandler = std::function<void(const std::string& what)>;
DefectHandler SetDefectHandler(DefectHandler handler);  // returns the one before
