#include "layoutapp/logs/LogHeader.h"

#include "building/site/SiteTexts.h"
#include "common/edition/ProgramVersion.h"
#include "common/text/TextTools.h"
#include "layoutapp/document/LayoutTexts.h"
#include "platform/core/Path.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

std::string WriteLogHeader(LogKind kind, const LogInput& input) {
  constexpr int margin = 19;
  const char* subject = kind == LogKind::Torsion ? "Torsional Analysis" : "Detailed Load Generation";
  const std::string title = input.path.empty() ? LoadText(LayoutText::Untitled) : GetFileName(input.path);
  std::tm time{};
  localtime_r(&input.time, &time);
  const std::string date =
      FormatDateStamp("month", time) +
      Format(". %d, %d  %02d:%02d:%02d", time.tm_mday, time.tm_year + 1900, time.tm_hour, time.tm_min, time.tm_sec);
  return std::string(margin, ' ') + GetProgramName(GetProgramId()) + " " + subject + "\n" + title + "\t\t\t" + date +
         "\t\t\tVersion " + GetProgramVersion().versionText +
         "\n\nDesign Code: " + GetDesignCodeText(input.structure.site, input.settings.design.nbcEdition) + "\n\n";
}
