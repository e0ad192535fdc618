#include "layoutapp/logs/RunLogs.h"

#include <algorithm>

#include "common/edition/Program.h"
#include "layoutapp/logs/SeismicLog.h"

std::span<const RunLog> GetRunLogs() {
  static constexpr RunLog logs[] = {
      {LayoutTab::SeismicLog, ".tvs", /*ofDesign=*/false, WriteSeismicLog},
  };
  return logs;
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
  if (!results.generation || !results.generation->structure) return {};
  return log.write({results, *results.generation->structure, results.generationSettings, path, results.generationTime});
}
