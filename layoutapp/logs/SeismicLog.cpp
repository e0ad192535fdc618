#include "layoutapp/logs/SeismicLog.h"

#include "building/site/FollowSite.h"
#include "layoutapp/logs/LogHeader.h"
#include "layoutapp/logs/LogTable.h"
#include "layoutapp/logs/SeismicLogParts.h"
#include "layoutapp/report/FindingTexts.h"
#include "platform/core/Text.h"

static std::string GetProcedure(const SeismicLogInput& log) {
  switch (log.site.GetData().standard) {
    case LoadStandard::UBC: return "UBC Static Force Procedure";
    case LoadStandard::NBC:
      if (log.site.IsFrequentRun())
        return "NBC Equivalent Static Force Procedure, earthquakes of " +
               GetProbability(SeismicRun::Frequent, log.structure.site.general.importance) + " (4.1.8.23)";
      return "NBC Equivalent Static Force Procedure (4.1.8.11)";
    case LoadStandard::Asce7: break;
  }
  return log.GetForces().category == 0 ? "ASCE 7-16 11.7 and 1.4 for Category A"
                                       : "ASCE 7-16 12.8 Equivalent Lateral Force Procedure";
}

static std::string WriteUnits(const SeismicLogInput& log) {
  if (log.site.GetData().standard == LoadStandard::NBC) return {};
  const LogUnits units;
  return Format("Units: %s, %s\n\n", units.GetLength(), units.GetForce());
}

std::string WriteSeismicLog(const LogInput& input) {
  if (!input.results.generation) return {};
  const LoadGenerationResult& result = *input.results.generation;
  const bool refused = input.structure.generation.missing[static_cast<size_t>(WLoadType::Seismic)];
  const bool computed = result.seismic.baseShear[0].computed;
  if (!computed && !refused) return {};
  const SeismicLogInput log(input);
  const std::string rule = std::string(83, '-') + "\n";
  const std::string head = WriteLogHeader(LogKind::LoadGeneration, input) + rule + std::string(32, ' ') +
                           "SEISMIC LOAD GENERATION\n" + GetProcedure(log) + "\n" + rule;
  // If no loads were generated, the log is written too: it replaces an earlier log, whose forces no longer apply.
  if (!computed)
    return head + "\nNo seismic loads were generated.\n" + DescribeFindings(result.findings, log.structure) + "\n";
  return head + WriteSeismicSiteData(log) + WriteSeismicLegend(log) + "\n" + WriteUnits(log) + WriteBaseShear(log) +
         WriteWeights(log) + WriteStoreyForces(log) + WriteSeismicLoads(log);
}
