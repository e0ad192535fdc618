#pragma once
// How a refused entry is told: with the caption of its field.
#include <string>

class CWnd;

std::string NameField(const std::string& reason, const CWnd& control);  // in the place of FieldNameMark
