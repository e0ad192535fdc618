#include "layoutapp/logs/LogHeader.h"

#include <iomanip>
#include <sstream>

#include "building/site/SiteTexts.h"
#include "common/edition/ProgramVersion.h"
#include "layoutapp/document/LayoutTexts.h"
#include "layoutapp/report/BuildingReport.h"
#include "platform/core/OneLine.h"
#include "platform/core/Path.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {
constexpr const char* BeforeTime = "\t\t\t";

const char* GetSubject(LogKind kind) {
  switch (kind) {
    case LogKind::Torsion: return "Torsional Analysis";
    case LogKind::WallDesign: return "Detailed Shearwall Design";
    default: return "Detailed Load Generation";
  }
}

// Returns the name of the building code. For the log of wall design, adds the standard for wood design.
std::string GetCode(LogKind kind, const LogInput& input) {
  const LayoutDesignSettings& settings = input.settings.design;
  const std::string loads = GetDesignCodeText(input.structure.site, settings.nbcEdition);
  if (kind != LogKind::WallDesign || settings.o86Edition <= 0) return loads;
  return loads + Format(" / CSA O86-%02d", settings.o86Edition % 100);
}
}  // namespace

std::string WriteLogHeader(LogKind kind, const LogInput& input) {
  constexpr int margin = 19;
  const std::string title = input.path.empty() ? LoadText(LayoutText::Untitled) : ToOneLine(GetFileName(input.path));
  std::string text = std::string(margin, ' ') + GetProgramName(GetProgramId()) + " " + GetSubject(kind) + "\n" + title +
                     BeforeTime + FormatReportTime(input.time) + "\t\t\tVersion " + GetProgramVersion().versionText;
  if (kind == LogKind::WallDesign)
    for (const std::string& line : input.settings.project.Lines)
      if (!line.empty()) text += "\n" + line;
  return text + "\n\nDesign Code: " + GetCode(kind, input) + "\n\n";
}

std::string ReadLogFile(const std::string& log) {
  const size_t stamp = log.find(BeforeTime), line = log.rfind('\n', stamp);
  return stamp == std::string::npos || line == std::string::npos ? "" : log.substr(line + 1, stamp - line - 1);
}

std::string NameInLog(std::string log, const std::string& file) {
  const std::string former = ReadLogFile(log);
  if (former.empty() || file.empty()) return log;
  const std::string line = "\n" + former + BeforeTime;
  for (size_t at = 0; (at = log.find(line, at)) != std::string::npos; at += file.size())
    log.replace(at + 1, former.size(), file);
  return log;
}

std::time_t ReadLogTime(const std::string& log) {
  constexpr std::string_view before = BeforeTime;
  const size_t stamp = log.find(before);
  if (stamp == std::string::npos) return 0;
  std::istringstream text(log.substr(stamp + before.size(), 30));
  std::tm time{};
  text >> std::get_time(&time, "%b. %d, %Y %H:%M:%S");
  time.tm_isdst = -1;  // -1: the system finds out whether daylight saving time applied
  return text ? std::mktime(&time) : 0;
}
