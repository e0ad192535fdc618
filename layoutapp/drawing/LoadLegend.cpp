#include "layoutapp/drawing/LoadLegend.h"

#include "building/lateral/results/BuildingDesignResults.h"
#include "building/overturning/AnchorForces.h"
#include "common/edition/LayoutFeatures.h"
#include "common/settings/layout/SettingTexts.h"
#include "common/units/NumberText.h"
#include "common/units/Tolerances.h"
#include "platform/core/Text.h"

namespace {

constexpr float CanadianWindFactor = 1.4f;

// Writes a factor with at least one decimal: 0.6, 1.0.
std::string FormatFactor(float factor) {
  return Trim(FormatNumber(factor, 2, TRUNCATION_STYLE::KeepOneDecimal));
}

const char* GetName(WDiaphragmMode diaphragm) {
  return diaphragm == WDiaphragmMode::Rigid ? "Rigid" : "Flexible";
}

std::string DescribeWind(const DrawingInput& input, const LayoutDesignSettings& design) {
  // Critical wind: the largest forces of all load cases.
  if (input.ShowsEitherSide(LoadDisplay::Plan)) return "Critical Wind (W)";
  if (IsCanada()) {
    if (design.IsEnvelope()) return "Low building Wind (W)";
    if (!input.content.structure.loads.HasPartialWindCase()) return "Any building Wind (W)";
    return Format("Any building Wind, %s loads (W)", input.ShowsPartialLoads() ? "partial" : "full");
  }
  if (design.HasOlderWind()) return GetWindMethodText(design, design.windMethod) + " Wind (W)";
  if (design.IsEnvelope()) return "Envelope Wind (W)";
  if (input.ShowsPartialLoads()) return "Directional Case 2 Wind (W)";
  return input.ShowsMinimumLoads() ? "Minimum Wind (W)" : "Directional Case 1 Wind (W)";
}

// Returns the formula of the seismic load, with the redundancy factor of each direction and the vertical effect.
std::string DescribeSeismicForce(const DrawingInput& input, WDiaphragmMode diaphragm) {
  const BuildingDesignResults* results = input.results;
  const LastGeneration& generation = input.content.structure.generation;
  std::array<std::string, 2> rho;
  std::array<float, 2> sds{};
  for (const int direction : {0, 1}) {
    rho[direction] = FormatFactor(results ? results->redundancy(direction, diaphragm) : generation.redundancyFactor);
    sds[direction] = GetDesignSDS(input.content.structure, input.GetDesignSettings(), direction);
  }
  const std::string start = Format("E = pQe + 0.2 Sds D; p(NS) = %s; p(EW) = %s; ", rho[0], rho[1]);
  if (RelativeEqual(sds[0], sds[1])) return start + Format("Sds = %s", FormatFactor(sds[0]));
  return start + Format("Sds(NS) = %s; Sds(EW) = %s", FormatFactor(sds[0]), FormatFactor(sds[1]));
}

}  // namespace

// Returns the legend of loads, without its part about forces if the program
// can't design walls: it then finds no forces.
static std::string WithoutForces(std::string legend) {
  return GetLayoutFeatures().design ? legend : legend.substr(0, legend.find("; Forces:"));
}

std::string MakeSeismicLegend(const DrawingInput& input, WDiaphragmMode diaphragm) {
  const LayoutDesignSettings& design = input.GetDesignSettings();
  const std::string dead = FormatFactor(design.deadLoadFactor.seismic), factor = FormatFactor(design.seismicLoadFactor);
  const char* name = GetName(diaphragm);
  switch (design.designCode) {
    case LateralCode::UBC: {
      const std::string inverse =
          IsNearZero(design.seismicLoadFactor) ? "inf" : FormatFactor(1 / design.seismicLoadFactor);
      return WithoutForces(Format("Loads: Seismic (Eh); Forces: Eh/%s + %sD; %s distribution", inverse, dead, name));
    }
    case LateralCode::NBC:
      return WithoutForces(Format("Loads: Seismic (E); Forces: %sE + %sD; %s distribution", factor, dead, name));
    default: break;
  }
  return WithoutForces(Format("Loads: Seismic (Qe); Forces: %sE + %sD; %s; %s distribution", factor, dead,
                              DescribeSeismicForce(input, diaphragm), name));
}

std::string MakeWindLegend(const DrawingInput& input, WDiaphragmMode diaphragm) {
  const LayoutDesignSettings design = input.GetSettingsOfWind();
  const std::string factor = FormatFactor(IsCanada() ? CanadianWindFactor : design.windLoadFactor);
  // True if stiffness determines how the forces are distributed, and the governing load case determines the stiffness.
  // The legend then says so, since walls deflect differently in each load case.
  const bool byStiffness = diaphragm == WDiaphragmMode::Rigid && design.distribution == ForceSharing::ByStiffness &&
                           (IsUSA() || design.IsEnvelope());
  return WithoutForces(Format("Loads: %s; Forces: %sW + %sD; %s distribution%s", DescribeWind(input, design), factor,
                              FormatFactor(design.deadLoadFactor.wind), GetName(diaphragm),
                              byStiffness ? "; Shearline forces due to rigidities from critical load case" : ""));
}
