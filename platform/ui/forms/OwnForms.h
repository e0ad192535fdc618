#pragma once
#include "platform/ui/Form.h"

// Numbers of the forms that platform/ui itself uses.
struct OwnForm {
  static constexpr int PropertySheet = 1, Progress = 2, Preview = 3;
};
const CResources& OwnForms();
