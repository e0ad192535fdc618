#pragma once
// The parts of the seismic log, and the data they are written from.
#include "building/lateral/results/LoadGenerationResult.h"
#include "building/site/WSeismicSite.h"
#include "layoutapp/logs/LogInput.h"

struct SeismicLogInput {
  explicit SeismicLogInput(const LogInput& log)
      : structure(log.structure),
        settings(log.settings.design),
        result(*log.results.generation),
        site(log.structure.site, settings, result.earthquake) {}

  const WStructure& structure;
  const LayoutDesignSettings& settings;
  const LoadGenerationResult& result;
  WSeismicSite site;

  const SeismicForces& GetForces() const { return result.seismic; }
};

std::string WriteSeismicSiteData(const SeismicLogInput& log);
std::string WriteSeismicLegend(const SeismicLogInput& log);  // explains symbols and equations
std::string WriteBaseShear(const SeismicLogInput& log);
std::string WriteWeights(const SeismicLogInput& log);  // weights of each level, by floors, roofs, walls and so on
std::string WriteStoreyForces(const SeismicLogInput& log);
std::string WriteSeismicLoads(const SeismicLogInput& log);  // seismic loads of each level
