#include <algorithm>

#include "building/generation/seismic/BaseShear.h"

namespace {
constexpr float raise = 1.2f;

// True for timber buildings of five and more storeys. Their base shear is raised if the calculated period is longer
// than the period from the formula of the code: NBC 4.1.8.11.(12).
bool IsRaised(const SeismicBuilding& building, const StructuralSystem& system) {
  constexpr int fromLevels = 5;
  const bool lightFrame = system.row == CanadianSystem::WoodPanels || system.row == CanadianSystem::WoodAndGypsum;
  const bool frames = system.kind == CanadianSystem::Frames || system.kind == CanadianSystem::BracedFrames;
  return building.settings.IsNbcAtLeast(2015) && building.structure.GetLevelCount() >= fromLevels &&
         system.material == CanadianSystem::Timber && (lightFrame || frames);
}
}  // namespace

// Computes the base shear by NBC 4.1.8.11.(2).
void ComputeNbcShear(const SeismicBuilding& building, SeismicBaseShear& shear) {
  const WSeismicSite& site = building.site;
  const WSeismicData& data = building.GetData();
  const bool since2015 = building.settings.IsNbcAtLeast(2015);
  const StructuralSystem system = GetStructuralSystem(data);
  const DesignSpectrum S = site.GetDesignSpectrum();
  if (since2015 && !building.settings.IsNbcAtLeast(2020))
    shear.siteCoefficient = site.GetSiteCoefficientAt(shear.period).F;
  shear.spectral = S.GetAt(shear.period);
  shear.shortSpectral = S.GetAt(0.2f);
  shear.halfSpectral = S.GetAt(0.5f);
  shear.longSpectral = S.GetAt(2);
  shear.higherModes = site.GetMv(shear.period, system.kind);
  if (since2015) shear.overturning = site.GetJ(shear.period, system.kind);

  const float factor = shear.importance / (shear.reduction * shear.overstrength);
  shear.calculated = shear.spectral * shear.higherModes * factor;
  shear.least = shear.longSpectral * shear.higherModes * factor;
  shear.greatest = shear.shortSpectral * 2 / 3 * factor;
  if (since2015) shear.greatest = std::max(shear.greatest, shear.halfSpectral * factor);
  shear.raisedForPeriod = IsRaised(building, system) && shear.enteredPeriod > shear.approximatePeriod;
  if (shear.raisedForPeriod) shear.calculated *= raise;
  shear.limited = shear.reduction >= 1.5f && data.siteClass != SiteClass::F;
  shear.coefficient =
      std::max(shear.limited ? std::min(shear.calculated, shear.greatest) : shear.calculated, shear.least);
}
