#pragma once
// Adds the name of a field to the message that refuses its entry.
#include <string>

class CWnd;

std::string NameField(const std::string& reason, const CWnd& control);  // replaces FieldNameMark
