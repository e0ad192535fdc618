#include "building/site/FollowSite.h"

#include <algorithm>

#include "building/site/ChosenSystem.h"
#include "building/site/SiteRules.h"
#include "building/site/SiteTables.h"
#include "building/site/SiteWind.h"
#include "common/units/Numerics.h"
#include "common/units/Tolerances.h"

namespace {

constexpr int decimalsOfPeriods = -4;

float RoundDown(float period) {
  return static_cast<float>(RoundToPower(period, decimalsOfPeriods, Rounding::Down));
}

void FollowSettings(WBuildingSite& draft, const LayoutDesignSettings& settings) {
  draft.designCode = settings.designCode;
  draft.seismic.standard = settings.seismicStandard;
  FollowWindMethod(draft.wind, settings);
  if (settings.windMethod >= WWindMethod::AsceGeneral)
    draft.wind.directional = settings.windMethod == WWindMethod::AsceGeneral ? 1 : 0;
}

void FollowPeriods(WSeismicData& seismic, const SiteFacts& facts) {
  for (size_t i = 0; i < seismic.period.size(); ++i) {
    const float period = RoundDown(facts.directions[i].approximatePeriod);
    if (seismic.periodByProgram && !IsNearZero(period)) seismic.period[i] = period;
  }
  if (seismic.periodByProgram) CapPeriods(seismic, facts);  // an entered period stays until the user agrees to a change
}

void FollowImportance(WBuildingSite& draft) {
  draft.wind.importanceFactor = GetWindImportance(draft.general.importance, LimitState::Ultimate);
  draft.seismic.Ie = GetDefaultIe(draft.general.importance);
}

void FollowSystem(WSeismicData& seismic) {
  if (IsUSA()) return TakeLightFrameWalls(seismic);
  const SeismicSystem* system = FindSeismicSystem(LateralCode::NBC, seismic.material, seismic.systemRow);
  if (!system) return;
  seismic.R.fill(system->R);
  seismic.overstrength.fill(system->overstrength);
}

constexpr float usualEccentricity = 0.15f;  // share of the building's width, ASCE 7 27.3.5

void FollowFlexibility(WWindData& wind, const SiteFacts& facts) {
  wind.eccentricityRatio.fill(usualEccentricity);
  wind.eccentricity = {};
  ShowEccentricity(wind, facts);
}

}  // namespace

void ShowEccentricity(WWindData& wind, const SiteFacts& facts) {
  for (size_t i = 0; i < wind.eccentricity.size(); ++i)
    if (wind.flexible && IsNearZero(wind.eccentricity[i]))
      wind.eccentricity[i] = usualEccentricity * facts.directions[i].planDimension;
}

void DropUsualEccentricity(WWindData& wind, const SiteFacts& facts) {
  for (size_t i = 0; i < wind.eccentricity.size(); ++i)
    if (AreEqual(wind.eccentricity[i], usualEccentricity * facts.directions[i].planDimension)) wind.eccentricity[i] = 0;
}

bool CapPeriods(WSeismicData& seismic, const SiteFacts& facts) {
  bool capped = false;
  for (size_t i = 0; i < seismic.period.size(); ++i) {
    const float limit = RoundDown(facts.directions[i].periodLimit);
    if (limit <= 0 || seismic.period[i] <= limit) continue;
    seismic.period[i] = limit;
    capped = true;
  }
  return capped;
}

bool OffersFrequentRun(const WBuildingSite& site, const LayoutDesignSettings& settings) {
  if (IsUSA() || !settings.IsNbcAtLeast(2020)) return false;
  const WSeismicSite seismic(site, settings);
  if (site.general.importance == Importance::PostDisaster) return !seismic.IsLowSeismic();
  return site.general.importance == Importance::High && seismic.IsHighSeismic();
}

std::string GetProbability(SeismicRun earthquake, Importance importance) {
  const bool frequent = earthquake == SeismicRun::Frequent;
  return std::string(!frequent ? "2" : importance == Importance::PostDisaster ? "5" : "10") + "% in 50 years";
}

bool NeedsEnteredFa(const WSeismicData& seismic) {
  return seismic.siteClass == SiteClass::F;
}

// ASCE 7 11.4.8: true for soft soil under a building whose period lies beyond the plateau of the spectrum.
bool NeedsEnteredFv(const WBuildingSite& site, const LayoutDesignSettings& settings) {
  constexpr float strongS1 = 0.2f;
  const WSeismicData& seismic = site.seismic;
  if (seismic.siteClass == SiteClass::F) return true;
  const float S1 = seismic.acceleration[2];
  if (IsCanada() || seismic.siteClass != SiteClass::E || (S1 < strongS1 && !AreEqual(S1, strongS1))) return false;
  const WSeismicSite values(site, settings);
  const float Ts = values.GetSD1() / values.GetUnlimitedSDS();
  return std::ranges::any_of(seismic.period, [&](float period) { return period > Ts; });
}

void ReleaseCoefficients(WBuildingSite& draft, const WBuildingSite& before, const LayoutDesignSettings& settings) {
  const WSeismicData& former = before.seismic;
  if (IsCanada()) {
    // Returns the probability of the frequent earthquake: 5 % in 50 years for post-disaster buildings, otherwise 10 %.
    // If it changes, the entered accelerations of this earthquake are dropped, since they could be too small.
    const auto getFrequent = [](const WBuildingSite& site) {
      return GetProbability(SeismicRun::Frequent, site.general.importance);
    };
    if (getFrequent(draft) != getFrequent(before)) draft.seismic.frequentAcceleration = {};
    return;
  }
  const std::optional<float> Fv = GetSiteFv(former.siteClass, former.acceleration[2], {.classB = former.classBOption});
  const bool untouched = Fv && AreEqual(*Fv, draft.seismic.Fv);
  if (NeedsEnteredFa(former) && !NeedsEnteredFa(draft.seismic)) draft.seismic.enteredFa = false;
  const bool otherSoil = former.siteClass != draft.seismic.siteClass;
  if (NeedsEnteredFv(before, settings) && (untouched || otherSoil || !NeedsEnteredFv(draft, settings)))
    draft.seismic.enteredFv = false;
}

void FollowSite(WBuildingSite& draft, SiteEntry changed, const SiteBasis& basis) {
  constexpr float openTerrain = 0, roughTerrain = 1001;
  WSeismicData& seismic = draft.seismic;
  switch (changed) {
    case SiteEntry::Settings:
      FollowSettings(draft, basis.settings);
      if (IsCanada()) FollowLocation(draft, basis.location, basis.settings.nbcEdition);
      break;
    case SiteEntry::Location: FollowLocation(draft, basis.location, basis.settings.nbcEdition); break;
    case SiteEntry::SiteClass:
      if (seismic.siteClass == SiteClass::F) {
        seismic.Fa = seismic.Fv = seismic.Ca = seismic.Cv = 0;
        seismic.F = {};
      } else if (basis.settings.seismicStandard != LoadStandard::UBC && seismic.Ca == 0 && seismic.Cv == 0) {
        // Restores the usual Ca and Cv. Forms don't show them, but if they stayed 0 the site would count as changed.
        const WSeismicData usual;
        seismic.Ca = usual.Ca, seismic.Cv = usual.Cv;
      }
      if (IsCanada() && basis.settings.IsNbcAtLeast(2020))
        FollowHazard(seismic, basis.location, basis.settings.nbcEdition);
      break;
    case SiteEntry::Importance: FollowImportance(draft); break;
    case SiteEntry::System:
      FollowSystem(seismic);
      if (IsCanada()) FollowPeriods(seismic, basis.facts);
      break;
    case SiteEntry::FlexibleBuilding: FollowFlexibility(draft.wind, basis.facts); break;
    case SiteEntry::Elevation: draft.wind.elevationFactor = GetElevationFactor(draft.wind.groundElevation); break;
    case SiteEntry::Exposure: draft.wind.terrainDistance = draft.wind.exposure == 0 ? openTerrain : roughTerrain; break;
    case SiteEntry::Period: FollowPeriods(seismic, basis.facts); break;
    case SiteEntry::Accelerations:
    case SiteEntry::Ie: break;
  }
  // The values below depend on several entries.
  if (IsUSA()) {
    seismic.enteredFa = seismic.enteredFa || NeedsEnteredFa(seismic);
    FollowSiteClass(seismic);
    if (NeedsEnteredFv(draft, basis.settings)) seismic.enteredFv = true;
  } else {
    FollowSiteClass(seismic);
    if (basis.settings.IsNbcAtLeast(2020)) FollowFrequentHazard(seismic, draft.general.importance);
  }
  if (!OffersFrequentRun(draft, basis.settings)) seismic.chosenRun = SeismicRun::Design;
}
