#pragma once
// Reports errors in the program itself after which it can continue, such as missing texts or controls, and unexpected
// exceptions. They are written to the error stream, and let tests fail.
#include <functional>
#include <string>

void ReportDefect(const std::string& what);

using DefectHandler = std::function<void(const std::string& what)>;
DefectHandler SetDefectHandler(DefectHandler handler);  // returns the former handler
