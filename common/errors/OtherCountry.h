#pragma once
#include "platform/core/Errors.h"

// A file of the program for the other country. This one would take its lengths and forces for something else.
class OtherCountryError : public SuiteError {
 public:
  using SuiteError::SuiteError;
};
