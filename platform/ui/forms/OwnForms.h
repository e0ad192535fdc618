#pragma once
#include "platform/ui/Form.h"

// Forms of the layer's own windows.
struct OwnForm {
  static constexpr int PropertySheet = 1, Progress = 2, Preview = 3;
};
const CResources& OwnForms();
