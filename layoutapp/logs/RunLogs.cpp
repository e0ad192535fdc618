#include "layoutapp/logs/RunLogs.h"

#include <algorithm>

#include "common/edition/LayoutFeatures.h"

std::span<const RunLog> GetRunLogs() {
  return {};
}

const RunLog* FindRunLog(LayoutTab tab) {
  const std::span<const RunLog> logs = GetRunLogs();
  const auto found = std::ranges::find(logs, tab, &RunLog::tab);
  return found == logs.end() ? nullptr : &*found;
}
