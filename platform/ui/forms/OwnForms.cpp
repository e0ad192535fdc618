#include "platform/ui/forms/OwnForms.h"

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

form 3
  row
    button 10 "&Print..." icon "printer"
    button 11 "" icon "go-previous" tip "Previous page"
    button 12 "" icon "go-next" tip "Next page"
    text 13 "" width 14 center
    button 14 "" icon "zoom-out" tip "Smaller"
    button 15 "" icon "zoom-in" tip "Larger"
    button 16 "" icon "zoom-fit-best" tip "Whole page"
    space
    button 2 "Close"
  area 20 width 110 lines 38
)",
                 "platform forms");
    return own;
  }();
  return resources;
}
