#include "layoutapp/logs/RunLogs.h"

#include <algorithm>

#include "common/edition/Program.h"
#include "layoutapp/logs/LogHeader.h"
#include "layoutapp/logs/SeismicLog.h"
#include "layoutapp/logs/TorsionLog.h"
#include "layoutapp/logs/WallDesignLog.h"
#include "layoutapp/logs/WindLog.h"
#include "platform/core/DerivedFile.h"
#include "platform/core/Errors.h"
#include "platform/core/File.h"
#include "platform/core/Path.h"

static std::string WriteGenerationLog(const LogInput& input) {
  return WriteWindLog(input) + WriteSeismicLog(input);
}

std::span<const RunLog> GetRunLogs() {
  static constexpr RunLog logs[] = {
      {LayoutTab::WindLog, ".tvw", /*ofDesign=*/false, WriteWindLog},
      {LayoutTab::SeismicLog, ".tvs", /*ofDesign=*/false, WriteSeismicLog},
      {LayoutTab::TorsionLog, ".tor", /*ofDesign=*/true, WriteTorsionLog},
      {LayoutTab::WallDesignLog, ".tvd", /*ofDesign=*/true, WriteWallDesignLog},
  };
  static constexpr RunLog pavrelLogs[] = {
      {LayoutTab::WindLog, ".pvw", /*ofDesign=*/false, WriteWindLog},
      {LayoutTab::SeismicLog, ".pvs", /*ofDesign=*/false, WriteSeismicLog},
  };
  static constexpr RunLog jointLogs[] = {
      {LayoutTab::GenerationLog, ".log", /*ofDesign=*/false, WriteGenerationLog},
      {LayoutTab::TorsionLog, ".tor", /*ofDesign=*/true, WriteTorsionLog},
      {LayoutTab::WallDesignLog, ".tvd", /*ofDesign=*/true, WriteWallDesignLog},
  };
  if (!GetLayoutFeatures().separateLogs) return jointLogs;
  return RunningProgram == ProgramId::Pavrel ? std::span<const RunLog>(pavrelLogs) : logs;
}

const RunLog* FindRunLog(LayoutTab tab) {
  const std::span<const RunLog> logs = GetRunLogs();
  const auto found = std::ranges::find(logs, tab, &RunLog::tab);
  return found == logs.end() ? nullptr : &*found;
}

std::string WriteRunLog(const RunLog& log, const LayoutResults& results, const std::string& path) {
  if (log.ofDesign) {
    if (!results.design || !results.design->structure) return {};
    return log.write({results, *results.design->structure, results.settings, path, results.designTime});
  }
  std::string text;
  if (results.generation && results.generation->structure)
    text =
        log.write({results, *results.generation->structure, results.generationSettings, path, results.generationTime});
  const auto earlier = results.earlierLogs.find(log.extension);
  if (!text.empty() || earlier == results.earlierLogs.end()) return text;
  return NameInLog(earlier->second, GetFileName(path));
}

// True if the log is of another file: house.qsw and house.qswu in one folder have logs of the same name.
static bool IsOfOtherFile(const std::string& log, const std::string& path) {
  const std::string name = ReadLogFile(log), file = JoinPath(GetFolder(path), name);
  return !name.empty() && name != GetFileName(path) && WithExtension(file, "") == WithExtension(path, "") &&
         FileExists(file);
}

std::map<std::string, std::string> ReadRunLogs(const std::string& path) {
  std::map<std::string, std::string> logs;
  for (const RunLog& log : GetRunLogs()) {
    const std::string beside = WithExtension(path, "") + log.extension;
    try {
      if (log.ofDesign || !DerivedFileExists(beside)) continue;
      const std::string text = ReadTextFile(beside);
      // A log that is newer than the building's file describes loads that were never saved. The log contains the local
      // time of whoever wrote it, which seems later further west. A copied log has a later time of its own.
      const int64_t saved = GetFileTime(path);
      const bool belongs = ReadLogTime(text) <= saved || GetFileTime(beside) <= saved;
      if (belongs && !IsOfOtherFile(text, path)) logs[log.extension] = text;
    } catch (const SuiteError&) {
    }
  }
  return logs;
}
