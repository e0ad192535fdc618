#include "common/app/ui/OtherCountry.h"

#include "common/errors/OtherCountry.h"
#include "common/units/Units.h"
#include "platform/core/AskUser.h"
#include "platform/core/Folders.h"
#include "platform/core/Path.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"
#include "platform/data/Desktop.h"
#include "platform/ui/App.h"

namespace {

constexpr int OpenInUS = 64145, OpenInCanada = 64146;
bool openedThere = false;

// Returns the program for the other country, such as membrix-canada next to membrix.
std::string FindOtherProgram() {
  constexpr std::string_view ending = "-canada";
  const std::string own = ProgramPath();
  return own.ends_with(ending) ? own.substr(0, own.size() - ending.size()) : own + std::string(ending);
}

}  // namespace

bool OpenHereOrThere(const std::string& path, const std::function<bool()>& open) {
  try {
    return open();
  } catch (const OtherCountryError& error) {
    const std::string program = FindOtherProgram();
    if (IsHiddenRun() || !FileExists(program)) throw;
    const std::string question = Format("%s\n\n%s", error.what(), LoadText(IsCanada() ? OpenInUS : OpenInCanada));
    if (AskUser({question, Severity::Question, Buttons::YesNo}) != Answer::Yes) return false;
    const std::string failure = StartProgram(program, {AbsolutePath(path)});
    if (!failure.empty()) throw SuiteError(failure);
    openedThere = true;
  }
  return false;
}

bool WasOpenedThere() {
  return openedThere;
}
