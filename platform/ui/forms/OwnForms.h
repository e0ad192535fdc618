#pragma once
#include "platform/ui/Form.h"

// Forms of the windows in platform/ui.
struct OwnForm {
  static constexpr int PropertySheet = 1, Progress = 2, Preview = 3;
};
const CResources& OwnForms();
