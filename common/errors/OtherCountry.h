#pragma once
#include "platform/core/Errors.h"

// Thrown for a file of the program for the other country. This program would
// read its lengths and forces in wrong units.
class OtherCountryError : public SuiteError {
 public:
  using SuiteError::SuiteError;
};
