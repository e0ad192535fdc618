#include "layoutapp/run/HiddenLayoutRun.h"

#include <cstdio>

#include "building/lateral/GeneratedLoads.h"
#include "common/app/OXRApp.h"
#include "layoutapp/document/LayoutTexts.h"
#include "layoutapp/files/OpenBuilding.h"
#include "layoutapp/run/OldWindLoads.h"
#include "layoutapp/run/SaveResults.h"
#include "platform/core/AskUser.h"
#include "platform/core/Errors.h"
#include "platform/core/Path.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

class HiddenApp : public OXRApp {
 public:
  ProgramId GetProgramId() const override { return ProgramId::Tolvane; }
  int GetMainMenuId() const override { return LayoutText::ProgramTitle; }
  std::string GetFamilyIniName() const override { return "lateral.ini"; }
  std::string_view GetPartnerProgram() const override { return "membrix"; }
};

int DesignFile(const LayoutCommandLine& command, LayoutWorkspace& workspace) {
  OpenedLayout opened = OpenBuilding(command.file, workspace);
  for (const std::string& note : opened.notes) TellUser(note, Severity::Information);
  SettingsFor(workspace.settings, opened.content.settings).Apply();
  LayoutEditor editor(opened.content);
  const std::string path = AbsolutePath(command.file);
  const LayoutRunPlace place{
      .workspace = workspace, .baseName = WithExtension(path, ""), .path = path, .keepsCopies = false};
  if (opened.hasOldWindLoads) AskAboutOldWindLoads(editor, place);
  if (AreLoadsOutdated(editor.GetStructure(), editor.GetContent().settings.design)) {
    TellUser(LoadText(LayoutText::LoadsOfOtherCode));
    return ExitCode::NoResult;
  }
  const RunReport report = RunLayoutDesign(editor, place);
  TellUser(report.message, Severity::Information);
  if (report.outcome != LateralOutcome::Done) return ExitCode::NoResult;
  SaveResultFiles(editor, place, command.extended);
  return report.passed ? ExitCode::Passes : ExitCode::Fails;
}

}  // namespace

bool IsHiddenLayoutSwitch(const std::string& argument) {
  const std::string word = ToLower(argument);
  return word == "-r" || word == "-e";
}

std::optional<LayoutCommandLine> ParseLayoutCommandLine(const std::vector<std::string>& arguments) {
  LayoutCommandLine command;
  bool hidden = false;
  for (const std::string& argument : arguments) {
    const std::string word = ToLower(argument);
    if (word == "-r" && !hidden)
      hidden = true;
    else if (word == "-e" && hidden && !command.extended)
      command.extended = true;
    else if (!argument.starts_with('-') && command.file.empty())
      command.file = argument;
    else
      return {};
  }
  return hidden && !command.file.empty() ? std::optional(command) : std::nullopt;
}

std::optional<int> RunHiddenLayout(const std::vector<std::string>& arguments, const SuiteBuild& build) {
  if (arguments.empty() || !IsHiddenLayoutSwitch(arguments.front())) return {};
  const std::optional<LayoutCommandLine> command = ParseLayoutCommandLine(arguments);
  if (!command) {
    std::fputs("Usage: tolvane -r [-e] FILE\n", stderr);
    return ExitCode::WrongCommandLine;
  }
  try {
    HiddenApp app;
    if (!app.InitInstance(build)) return ExitCode::NoResult;
    const std::unique_ptr<LayoutWorkspace> workspace = LayoutWorkspace::Start(app);
    return workspace ? DesignFile(*command, *workspace) : static_cast<int>(ExitCode::NoResult);
  } catch (const std::exception& error) {
    TellUser(error.what(), Severity::Error);
    return ExitCode::NoResult;
  }
}
