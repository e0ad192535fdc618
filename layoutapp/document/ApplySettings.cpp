#include "layoutapp/document/ApplySettings.h"

#include <algorithm>

#include "building/capacity/SideStrength.h"
#include "building/framing/SheathingTables.h"
#include "building/generation/LoadSources.h"
#include "building/lateral/FindingCode.h"
#include "building/lateral/GeneratedLoads.h"
#include "building/site/SiteRules.h"
#include "building/site/WSeismicSite.h"
#include "building/structure/LineMaterials.h"
#include "building/structure/StoreyEdits.h"
#include "building/walls/WallQueries.h"
#include "common/edition/LayoutFeatures.h"
#include "common/units/Tolerances.h"
#include "layoutapp/document/NewBuilding.h"
#include "platform/core/StringTable.h"

namespace {

namespace Text {
enum : int {
  WetCanada = 23020,
  WetUS = 23021,
  GreenIgnoredCanada = 23022,
  GreenCanada = 23023,
  GreenIgnoredUS = 23024,
  GreenUS = 23025,
  DryCanada = 23026,
  DryUS = 23027,
  OtherNails = 23028,
  OtherPlace = 23029,
  SiteStaysCanada = 23030,
  SiteStaysUS = 23031
};
}

bool HasWall(const WStructure& structure, const WallWhere::Test& test) {
  return !structure.walls.MatchIndices(test).empty();
}

bool HasAnyClass(const WStructure& structure, std::initializer_list<SheathingClass> classes) {
  return std::ranges::any_of(classes, [&](SheathingClass c) { return HasWall(structure, WallWhere::HasClass(c)); });
}

}  // namespace

// --- rules for wet and green lumber ---

bool NeedsDryService(const WStructure& structure) {
  return HasWall(structure, [](const WShearWall& wall) {
    return std::ranges::any_of(
        wall.sides, [](const SheathingSide& side) { return side.HasSheathing() && MustStayDry(side.sheathing); });
  });
}

namespace {

// True if there is sheathing whose stiffness isn't known on green lumber.
bool NeedsDryFabrication(const WStructure& structure) {
  if (IsCanada()) return HasAnyClass(structure, {SheathingClass::Gypsum});
  return HasAnyClass(structure, {SheathingClass::Fibreboard, SheathingClass::Gypsum, SheathingClass::Lumber});
}

std::string ChooseText(int canada, int us) {
  return LoadText(IsCanada() ? canada : us);
}

// Sets dry service if the user has just chosen wet service, but some sheathing has to stay dry. Walls that get such
// sheathing later stay wet and have no strength.
void RefuseWetService(const WStructure& structure, LayoutDesignSettings& design, const TellNotice& tell) {
  constexpr auto InService = LayoutDesignSettings::InService;
  if (design.IsDry(InService) || !NeedsDryService(structure)) return;
  design.moisture[InService] = design.GetDryLimit(InService);
  tell(ChooseText(Text::WetCanada, Text::WetUS));
}

}  // namespace

void CheckGreenLumber(const WStructure& structure, LayoutDesignSettings& design, const TellNotice& tell) {
  using Settings = LayoutDesignSettings;
  if (design.IsDry(Settings::AtFabrication)) {
    if (std::exchange(design.woodOnlyForGreen, false)) tell(ChooseText(Text::DryCanada, Text::DryUS));
  } else if (NeedsDryFabrication(structure) && !design.woodOnlySeismic) {
    const bool byStiffness = design.distribution == ForceSharing::ByStiffness;
    if (byStiffness) design.woodOnlySeismic = design.woodOnlyForGreen = true;
    tell(byStiffness ? ChooseText(Text::GreenIgnoredCanada, Text::GreenIgnoredUS)
                     : ChooseText(Text::GreenCanada, Text::GreenUS));
  }
}

namespace {

// True if the rules for green lumber have to be checked. The same moisture may
// be wet by one edition and dry by another.
bool ConcernsGreenLumber(const LayoutDesignSettings& former, const LayoutDesignSettings& design) {
  constexpr auto AtFabrication = LayoutDesignSettings::AtFabrication;
  return design.moisture != former.moisture || design.IsDry(AtFabrication) != former.IsDry(AtFabrication) ||
         design.distribution != former.distribution || design.woodOnlySeismic != former.woodOnlySeismic;
}

// --- changes after another code, edition or place was chosen ---

// Replaces values that only the former code has by the nearest ones of the new code.
void FollowOtherCode(WBuildingSite& site) {
  site.seismic.R.fill(GetDefaultR(site));
  if (IsUSA()) FollowReduction(site.seismic);
  Importance& importance = site.general.importance;
  if (site.designCode != LateralCode::UBC && importance == Importance::Hazardous) importance = Importance::High;
  if (IsUSA() && site.designCode != LateralCode::BOCA) site.wind.exposure = std::max(site.wind.exposure, 1);
}

void FollowCodes(WStructure& structure, const LayoutDesignSettings& former, const LayoutDesignSettings& design,
                 const TellNotice& tell) {
  bool hasOtherNails = false;
  if (former.o86Edition != design.o86Edition)
    for (WShearWall* wall : structure.walls)
      for (SheathingSide& side : wall->sides) hasOtherNails |= FollowEdition(side, design.o86Edition);
  if (hasOtherNails) tell(LoadText(Text::OtherNails));
  structure.site.designCode = design.designCode;
  FollowWindMethod(structure.site.wind, design);
  structure.site.seismic.standard = design.seismicStandard;
  if (design.designCode != former.designCode) FollowOtherCode(structure.site);
}

// Canada: remembers the accelerations of the site for the chosen edition of the code.
void RememberHazard(LayoutContent& content) {
  const WSeismicData& seismic = content.structure.site.seismic;
  content.formerHazards[content.settings.design.nbcEdition] = {content.settings.buildingDefaults.location,
                                                               seismic.siteClass, seismic.acceleration,
                                                               seismic.frequentAcceleration, seismic.PGA};
}

// Canada: gives the site the accelerations that it had when this edition was chosen before, if the place and the site
// class are still the same.
void RestoreHazard(LayoutContent& content, LocationIndex place, int edition) {
  WSeismicData& seismic = content.structure.site.seismic;
  const auto found = content.formerHazards.find(edition);
  if (found == content.formerHazards.end()) return;
  const HazardOfEdition& hazard = found->second;
  if (hazard.place != place || hazard.siteClass != seismic.siteClass) return;
  seismic.acceleration = hazard.acceleration;
  seismic.frequentAcceleration = hazard.frequentAcceleration;
  seismic.PGA = hazard.PGA;
}

// Canada: after a change of place or edition, replaces what was entered for the place by the values of the new place or
// edition. If only the edition has changed, a wind pressure that was entered stays.
void FollowPlace(LayoutContent& content, const LayoutSavedSettings& former, const TellNotice& tell) {
  WBuildingSite& site = content.structure.site;
  const LayoutSavedSettings& now = content.settings;
  const LocationIndex place = now.buildingDefaults.location;
  const int edition = now.design.nbcEdition;
  if (!IsCanada()) return;
  const bool moved = place != former.buildingDefaults.location;
  if (!moved && edition == former.design.nbcEdition) return;
  const bool windEntered =
      !AreEqual(site.wind.pressure, former.buildingDefaults.GetLocationWind(former.design.nbcEdition));
  const float pressure = site.wind.pressure;
  const WSeismicData::ByPeriod hazard = site.seismic.acceleration;
  WBuildingSite usual = site;
  FollowLocation(usual, former.buildingDefaults.location, former.design.nbcEdition);
  FollowLocation(site, place, edition);
  if (!moved) RestoreHazard(content, place, edition);
  if (!moved && windEntered) site.wind.pressure = pressure;
  const bool otherWind = windEntered && pressure > 0 && !AreEqual(pressure, site.wind.pressure),
             otherHazard = hazard != usual.seismic.acceleration && hazard != site.seismic.acceleration;
  if (otherWind || otherHazard) tell(LoadText(Text::OtherPlace));
  if (edition >= 2020) FollowFrequentHazard(site.seismic, site.general.importance);
  FollowSiteClass(site.seismic);
}

// Gives load generation the new default weights, except where the user has entered other weights for it.
void FollowWeights(LayoutContent& content, const BuildingDefaults& former, const BuildingDefaults& now,
                   bool startsToSway) {
  WLoadGenerationPreferences& chosen = content.generationPreferences;
  const WLoadGenerationOptions before(former.gravity), after(now.gravity);
  for (size_t kind = 0; kind < before.gravityIntensities.size(); ++kind)
    if (AreEqual(chosen.gravityIntensities[kind], before.gravityIntensities[kind]))
      chosen.gravityIntensities[kind] = after.gravityIntensities[kind];
  if (AreEqual(chosen.wallWindLength, before.wallWindLength)) chosen.wallWindLength = after.wallWindLength;
  // P-delta effects depend on live loads too.
  if (startsToSway) chosen.gravityKinds[static_cast<size_t>(GravityKind::Live)] = true;
}

// --- new default values while nothing is drawn ---

// While nothing is drawn, replaces the storeys and the site by those of a new building with these settings, unless the
// user has edited them. Later, tells the user that new defaults for the site have no effect.
void FollowDefaults(LayoutContent& content, const LayoutSavedSettings& former, const TellNotice& tell) {
  WStructure& structure = content.structure;
  LayoutContent before, now;
  before.settings = former, now.settings = content.settings;
  for (LayoutContent* begun : {&before, &now}) BeginBuilding(*begun);
  const bool isEmpty = structure.blocks.IsEmpty() && structure.walls.IsEmpty();
  if (isEmpty && structure.storeys == before.structure.storeys) structure.storeys = now.structure.storeys;
  const auto getSite = [](const BuildingDefaults& defaults) {
    return std::tuple(defaults.importance, defaults.exposure, defaults.windSpeed);
  };
  if (isEmpty && structure.site == before.structure.site)
    structure.site = now.structure.site;
  else if (getSite(former.buildingDefaults) != getSite(content.settings.buildingDefaults))
    tell(ChooseText(Text::SiteStaysCanada, Text::SiteStaysUS));
}

// --- shrinkage and bolt lengths of the storeys ---

// Calculates the shrinkage and bolt lengths of the storeys again if the rule for them in the settings has changed.
// Lengths that the user has typed stay. The former lengths follow either from the floor depth of the storey, or from
// the default floor depth plus the difference between the two depths. The new lengths are calculated in the same way.
void FollowFloorDepthRule(WStructure& structure, const LayoutSavedSettings& before, const HolddownSettings& now) {
  const HolddownSettings& former = before.holddowns;
  if (former.floorDepthFactor == now.floorDepthFactor && former.floorDepthAddend == now.floorDepthAddend) return;
  const float usual = before.buildingDefaults.floorDepth;
  for (int level = 1; level <= structure.GetLevelCount(); ++level) {
    const WStorey& storey = structure.GetStorey(level);
    float shrinkageLength = storey.shrinkageLength, boltLength = storey.boltLength;
    for (const float drawn : {storey.floorDepth, usual}) {
      const float deeper = storey.floorDepth - drawn,
                  byFormer = std::max(former.GetShrinkageLength(drawn) + deeper, 0.0f),
                  length = std::max(now.GetShrinkageLength(drawn) + deeper, 0.0f);
      if (AreEqual(storey.shrinkageLength, byFormer)) shrinkageLength = length;
      if (AreEqual(storey.boltLength, HolddownSettings::GetBoltLength(byFormer)))
        boltLength = HolddownSettings::GetBoltLength(length);
    }
    SetAnchorLengths(structure, level, shrinkageLength, boltLength);
  }
}

}  // namespace

void ApplySettings(LayoutContent& content, const LayoutSavedSettings& settings, const TellNotice& tell) {
  // First marks loads that are outdated already: older files don't store the values from which their loads were
  // generated, so the former settings count.
  CompareLoadSources(content.structure, content.settings, content.generationPreferences);
  if (IsCanada()) RememberHazard(content);
  const LayoutSavedSettings former = std::exchange(content.settings, settings);
  FollowDefaults(content, former, tell);
  LayoutDesignSettings& design = content.settings.design;
  WStructure& structure = content.structure;
  constexpr auto InService = LayoutDesignSettings::InService;
  if (design.moisture[InService] != former.design.moisture[InService]) RefuseWetService(structure, design, tell);
  if (ConcernsGreenLumber(former.design, design)) CheckGreenLumber(structure, design, tell);
  if (design.sameMaterials && !former.design.sameMaterials) MakeLinesAlike(structure);
  FollowCodes(structure, former.design, design, tell);
  FollowPlace(content, former, tell);
  FollowWeights(content, former.buildingDefaults, content.settings.buildingDefaults,
                design.pDelta && !former.design.pDelta);
  FollowFloorDepthRule(structure, former, content.settings.holddowns);
  CompareLoadSources(structure, content.settings, content.generationPreferences);
}

static bool HasOutdatedLoads(const LayoutContent& content) {
  const RunFindings findings = CheckGeneratedLoads(content.structure, content.settings.design);
  return std::ranges::any_of(findings, [](const RunFinding& finding) {
    return finding.code == FindingCode::LoadsOutdated || finding.code == FindingCode::LoadsOfOlderRules;
  });
}

bool WouldOutdateLoads(const LayoutContent& content, const LayoutSavedSettings& settings) {
  if (!content.progress.loadsGenerated) return false;
  LayoutContent changed = content;
  ApplySettings(changed, settings, [](const std::string&) {});
  const bool alreadyOld = HasOutdatedLoads(content) && changed.structure.site == content.structure.site;
  return HasOutdatedLoads(changed) && !alreadyOld;
}
