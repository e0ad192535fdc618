#pragma once
#include "platform/core/StringTable.h"

// Loads the texts of Tolvane for the duration of a test.
struct TolvaneTexts {
  TolvaneTexts() { SetProgramStrings("tolvane"); }
  ~TolvaneTexts() { SetProgramStrings("membrix"); }
};
