#pragma once
#include <span>

#include "matedit/records/ValueSheet.h"

// Where the values of a section stand in the forms 114 (wood), 123 (CLT) and 125 (steel).
std::span<const ShownValue> GetSectionValues();
