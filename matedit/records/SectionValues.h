#pragma once
#include <span>

#include "matedit/records/ValueSheet.h"

// Returns the controls for the values of a section in the forms 114 (wood), 123 (CLT) and 125 (steel).
std::span<const ShownValue> GetSectionValues();
