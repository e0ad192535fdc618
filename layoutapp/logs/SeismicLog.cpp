#include "layoutapp/logs/SeismicLog.h"

#include "layoutapp/logs/LogHeader.h"
#include "layoutapp/logs/SeismicLogParts.h"
#include "platform/core/Text.h"

static const char* GetProcedure(const SeismicLogInput& log) {
  switch (log.site.GetData().standard) {
    case LoadStandard::UBC: return "UBC Static Force Procedure";
    case LoadStandard::NBC:
      return log.site.IsFrequentRun()
                 ? "NBC Equivalent Static Force Procedure, earthquakes of 10% in 50 years (4.1.8.23)"
                 : "NBC Equivalent Static Force Procedure (4.1.8.11)";
    case LoadStandard::Asce7: break;
  }
  return log.GetForces().category == 0 ? "ASCE 7-16 11.7 and 1.4 for Category A"
                                       : "ASCE 7-16 12.8 Equivalent Lateral Force Procedure";
}

std::string WriteSeismicLog(const LogInput& input) {
  if (!input.results.generation || !input.results.generation->seismic.baseShear[0].computed) return {};
  const SeismicLogInput log(input);
  const std::string rule = std::string(83, '-') + "\n";
  return WriteLogHeader(LogKind::LoadGeneration, input) + rule + std::string(32, ' ') + "SEISMIC LOAD GENERATION\n" +
         GetProcedure(log) + "\n" + rule + WriteSeismicSiteData(log) + WriteSeismicLegend(log) + "\n" +
         WriteBaseShear(log) + WriteStoreyForces(log) + WriteSeismicLoads(log);
}
