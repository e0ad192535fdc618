#include "platform/ui/qt/OwnForms.h"

const CResources& OwnForms() {
  static const CResources resources = [] {
    CResources own;
    own.LoadText(R"(
form 1
  row
    column
      list 100 width 22 lines 14
    tabs 101
  buttons
    button 9 "&Help"
    space
    button 1 "OK"
    button 2 "Cancel"

form 2
  text 3 "" wrap width 48
  progress 4 width 48
  buttons
    button 2 "Cancel"
)",
                 "platform forms");
    return own;
  }();
  return resources;
}
