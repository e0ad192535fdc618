#pragma once
// Adds the name of a field to the message that refuses its entry.
#include <string>

class CWnd;

// Returns the reason with the caption of the control in place of FieldNameMark.
std::string NameField(const std::string& reason, const CWnd& control);
