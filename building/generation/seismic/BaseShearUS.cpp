#include <algorithm>

#include "building/generation/seismic/BaseShear.h"
#include "building/lateral/Discontinuity.h"
#include "building/site/SiteTables.h"
#include "building/structure/PlanShape.h"
#include "common/units/Tolerances.h"

namespace {
constexpr int categoryA = 0;

// True if ASCE 7-16 12.8.1.3 permits a limit on SDS for this building. An irregularity in one direction forbids the
// limit for both directions. `withTorsion`: a torsional irregularity that the user has entered forbids the limit, too.
bool IsShortAndRegular(const SeismicBuilding& building, bool withTorsion) {
  constexpr int mostLevels = 5;
  constexpr float longest = 0.5f;
  const WSeismicData& data = building.GetData();
  int irregularities = data.irregularities[0] | data.irregularities[1];
  if (!withTorsion)
    irregularities &=
        ~(static_cast<int>(SiteIrregularity::Torsional) | static_cast<int>(SiteIrregularity::ExtremeTorsional));
  const Importance importance = building.place.general.importance;
  const float period = std::max(GetPeriods(building, 0).used, GetPeriods(building, 1).used);
  const auto isOne = [](float redundancy) { return redundancy == 0 || AreEqual(redundancy, 1); };
  return building.structure.GetLevelCount() <= mostLevels && irregularities == 0 &&
         !HasReentrantCorner(building.structure) && !HasSetback(building.structure) &&
         !HasEndingLine(building.structure, building.settings) &&
         !HasWallEndAboveNoWall(building.structure, building.settings) && period <= longest &&
         data.siteClass < SiteClass::E && (importance == Importance::Normal || importance == Importance::Low) &&
         std::ranges::all_of(data.redundancy, isOne);
}
}  // namespace

// Computes the base shear by ASCE 7-16 12.8.1.1 and 11.4.8.
void ComputeAsceShear(const SeismicBuilding& building, SeismicBaseShear& shear) {
  const WSeismicSite& site = building.site;
  shear.ss = site.GetSpectralValue(0);
  shear.s1 = site.GetSpectralValue(2);
  shear.unlimitedSds = site.GetUnlimitedSDS();
  // Torsional irregularity that the program itself finds is checked after the design.
  const bool withTorsion = !building.GetData().torsionByProgram;
  shear.sds = site.GetSDS(IsShortAndRegular(building, withTorsion));
  shear.sdsLimited = shear.sds < shear.unlimitedSds;
  shear.torsionForbidsLimit = site.GetSDS(IsShortAndRegular(building, false)) < shear.sds;
  shear.sd1 = site.GetSD1();
  const float factor = shear.importance / shear.reduction;
  shear.calculated = shear.sds * factor;                                                // ASCE 7 equation 12.8-2
  shear.greatest = shear.sd1 * factor / shear.period;                                   // ASCE 7 equation 12.8-3
  shear.least = std::max(0.044f * shear.sds * shear.importance, 0.01f);                 // ASCE 7 equation 12.8-5
  if (shear.s1 >= 0.6f) shear.least = std::max(shear.least, 0.5f * shear.s1 * factor);  // ASCE 7 equation 12.8-6

  const float Ts = shear.sd1 / shear.sds;
  const WSeismicData& data = building.GetData();
  // ASCE 7 11.4.8: true for soft soil that wasn't investigated. If the site was investigated, Fv is entered.
  const bool soft = data.siteClass == SiteClass::D && !data.enteredFv && (shear.s1 > 0.2f || AreEqual(shear.s1, 0.2f));
  shear.softSoilLongPeriod = soft && shear.period > 1.5f * Ts;
  shear.softSoil = soft && shear.period > Ts && !shear.softSoilLongPeriod;
  const float Cs = shear.softSoilLongPeriod ? 1.5f * shear.greatest
                   : shear.softSoil         ? shear.calculated
                                            : std::min(shear.calculated, shear.greatest);
  shear.coefficient = std::max(Cs, shear.least);
  if (site.GetDesignCategory() == categoryA) shear.coefficient = 0.01f;  // ASCE 7 1.4.2
}

// Computes the base shear by UBC 1997, equations (30-4) to (30-7).
void ComputeUbcShear(const SeismicBuilding& building, SeismicBaseShear& shear) {
  constexpr int nearSourceZone = 5;  // index of seismic zone 4, which has near-source factors
  const WSeismicData& data = building.GetData();
  const float Ca = building.site.GetCa().value_or(0), Cv = building.site.GetCv().value_or(0);
  shear.calculated = Cv * shear.importance / (shear.reduction * shear.period);
  shear.greatest = 2.5f * Ca * shear.importance / shear.reduction;
  shear.least = 0.11f * Ca * shear.importance;
  if (data.zone == nearSourceZone) {
    const float Nv =
        GetNearSourceFactor(UbcCoefficient::Cv, data.sourceType, building.site.GetSourceKilometres()).value_or(1);
    const float Z = GetZoneFactor(data.zone).value_or(0);
    shear.least = std::max(shear.least, 0.8f * Z * Nv * shear.importance / shear.reduction);
  }
  shear.coefficient = std::max(std::min(shear.calculated, shear.greatest), shear.least);
}
