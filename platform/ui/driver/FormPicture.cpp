// Saves pictures of a program's forms, so that they can be checked without starting the program:
//
//   form_picture resources/tabwright            every form, into the current folder
//   form_picture resources/tabwright 101 112    these
//   form_picture --large resources/tabwright    at twice the font size
//
// Lists every control that is cut off.
#include <cstdio>
#include <string>
#include <vector>

#include "platform/core/Errors.h"
#include "platform/core/Path.h"
#include "platform/core/Text.h"
#include "platform/ui/Dialog.h"
#include "platform/ui/Form.h"
#include "platform/ui/driver/Driver.h"

// Turns off the search for memory leaks, since system libraries don't free all their memory at the end.
extern "C" const char* __asan_default_options() {
  return "detect_leaks=0";
}

int main(int count, char** words) {
  std::vector<std::string> arguments(words + 1, words + count);
  const bool large = !arguments.empty() && arguments[0] == "--large";
  if (large) arguments.erase(arguments.begin());
  if (arguments.empty()) return fprintf(stderr, "form_picture [--large] FOLDER [FORM...]\n"), 2;
  setenv("QT_QPA_PLATFORM", "offscreen", 0);
  try {
    if (large) Driver::SetFontScale(2);
    CResources::Program().LoadFolder(JoinPath(GetFolder(arguments[0]), "common"));  // all programs share these forms
    CResources::Program().LoadFolder(arguments[0]);
    std::vector<int> forms;
    for (size_t i = 1; i < arguments.size(); ++i) forms.push_back(std::stoi(arguments[i]));
    if (forms.empty())
      for (const auto& [number, form] : CResources::Program().GetForms()) forms.push_back(number);
    for (int number : forms) {
      CDialog dialog(number);
      dialog.Create();
      dialog.ShowWindow();
      const Driver driver(dialog);
      const std::string file = Format("form-%d%s.png", number, large ? "-large" : "");
      driver.Grab(file);
      printf("%s\n", file.c_str());
      for (const std::string& fault : driver.FindClipped()) printf("  %s\n", fault.c_str());
    }
    return 0;
  } catch (const std::exception& error) {
    fprintf(stderr, "%s\n", error.what());
    return 1;
  }
}
