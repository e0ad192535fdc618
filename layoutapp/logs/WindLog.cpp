#include "layoutapp/logs/WindLog.h"

#include "layoutapp/logs/LogHeader.h"
#include "layoutapp/logs/WindLogParts.h"

std::string WriteWindLog(const LogInput& input) {
  if (!input.results.generation || input.results.generation->windSteps.empty()) return {};
  const WindLogInput log(input);
  return WriteLogHeader(LogKind::LoadGeneration, input) + WriteWindProcedures(log) + WriteWindSite(log) +
         WriteWindLegend(log) + WriteWindUnits(log) + WriteMainWindLoads(log) + WriteComponentWindLoads(log) +
         WriteDynamicGustTable(log);
}
