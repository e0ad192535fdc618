#pragma once
// The parts of the wind log, and the data they are written from.
#include <algorithm>

#include "building/generation/wind/WindLoads.h"
#include "building/lateral/results/LoadGenerationResult.h"
#include "layoutapp/logs/LogInput.h"

struct WindLogInput {
  explicit WindLogInput(const LogInput& log)
      : structure(log.structure),
        settings(log.settings.design),
        steps(log.results.generation->windSteps),
        wind(log.structure.site.wind),
        code(GetWindCode(settings)),
        uncoveredRoofs(log.results.generation->uncoveredRoofs) {}

  const WStructure& structure;
  const LayoutDesignSettings& settings;
  const std::vector<WindPressureSteps>& steps;
  const WWindData& wind;
  WindCode code;
  bool uncoveredRoofs;

  bool IsAsce() const { return code == WindCode::Asce; }
  bool IsOlder() const { return ::IsOlder(code); }
  // Returns the steps by which the pressure of one load was calculated. They contain the factors that are the same for
  // all loads. Minimum loads are skipped, because they have no factors.
  const WindPressureSteps& GetFactors() const {
    const auto found = std::ranges::find_if(steps, [](const auto& each) { return each.velocityPressure > 0; });
    return found == steps.end() ? steps.front() : *found;
  }
  bool IsEnvelope() const { return settings.IsEnvelope(); }
};

// How the building differs from the model of the envelope procedures, which is one block with a ridge in its middle.
struct ModelDeviations {
  bool severalBlocks = false, eccentricRidge = false, unequalEnds = false;
};
ModelDeviations FindModelDeviations(const WBlockArray& blocks);

// Returns the text that names the procedure: the normal force method or the velocity pressure method.
const char* GetOlderWindProcedure(const WindLogInput& log);
std::string WriteOlderWindSite(const WindLogInput& log);
std::string GetOlderWindSymbols(const WindLogInput& log);
std::string WriteOlderWindEquations(const WindLogInput& log);

// Writes a minimum pressure in psf, since it is entered in psf even if the tables use other
// units. In metric units, adds the value in kPa.
std::string WriteLeastPressure(float psf);

std::string WriteWindProcedures(const WindLogInput& log);
std::string WriteWindSite(const WindLogInput& log);
std::string WriteWindLegend(const WindLogInput& log);  // explains symbols and equations
std::string WriteWindUnits(const WindLogInput& log);
std::string WriteMainWindLoads(const WindLogInput& log);
std::string WriteComponentWindLoads(const WindLogInput& log);
std::string WriteDynamicGustTable(const WindLogInput& log);  // gust effect factors of flexible buildings
