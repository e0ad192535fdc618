#pragma once
#include "platform/core/StringTable.h"

// The texts of Tolvane for the length of a test.
struct TolvaneTexts {
  TolvaneTexts() { SetProgramStrings("tolvane"); }
  ~TolvaneTexts() { SetProgramStrings("membrix"); }
};
