// Seismic forces perpendicular to the walls of a line, and those on the
// connections between walls and floors: ASCE 7 12.11.
#include <algorithm>
#include <cmath>

#include "building/overturning/OverturningSteps.h"
#include "building/site/WSeismicSite.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"

namespace {
// Returns the weight per length of the upper half of the walls that stand on a shear line. The seismic forces
// perpendicular to the walls depend on it. Load generation has stored this weight as a mass on the line.
float GetWallWeight(const LateralRun& run, int line, int level) {
  double weight = 0, length = 0;
  for (const WLoad* load : run.loads.lines[line].forces) {
    if (load->GetLoadType() != WLoadType::BuildingMass || load->GetSourceKind() != WLoadSource::WallSelfWeight ||
        load->GetLevel() != level || load->GetStage() != WLoadStage::Given)
      continue;
    weight += load->GetTotal();
    length += load->GetLength();
  }
  return length > DefaultTolerance ? static_cast<float>(weight / length) : 0;
}
}  // namespace

void ComputeOutOfPlaneForces(LateralRun& run, int level, WDiaphragmMode diaphragm) {
  const WSeismicSite site(run.structure.site, run.Settings(), run.input.seismicRun);
  const float importance = site.GetImportanceFactorByCode(), factor = run.Settings().seismicLoadFactor;
  // ASCE 7 12.8.1.3 permits an upper limit of SDS, but only for Cs and Ev. The forces perpendicular
  // to walls need the SDS without that limit.
  const float sds = site.GetUnlimitedSDS();
  for (int line = 0; line < static_cast<int>(run.structure.lines.size()); ++line) {
    LineLevelResults& results = run.At(line, level);
    const float weight = GetWallWeight(run, line, level);
    const float feet = results.length / ToInternalLength(1, Imperial, Scale::Foot);
    // The factor ka of ASCE 7 12.11: a long diaphragm is flexible, which increases anchorage forces.
    const float flexibility = std::min(1 + feet / 100, 2.0f);
    for (DesignRow row : {DesignRow::SeismicSide1, DesignRow::SeismicSide0}) {
      results.outOfPlaneForce(row, diaphragm) = std::max(0.4f * sds * importance, 0.1f) * 2 * weight * factor;
      results.anchorageForce(row, diaphragm) = std::max(0.4f * sds, 0.2f) * flexibility * importance * weight * factor;
    }
  }
}
