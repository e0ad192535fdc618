// What nobody entered, and what endangers many buildings where it isn't theirs.
#include <algorithm>
#include <array>
#include <initializer_list>

#include "building/framing/StudSpecies.h"
#include "building/lateral/DesignSteps.h"
#include "building/lateral/GeneratedLoads.h"
#include "building/site/SiteRules.h"
#include "building/site/SiteWind.h"
#include "common/locations/CanadianLocations.h"
#include "common/settings/layout/BuildingDefaults.h"
#include "common/text/NameList.h"
#include "common/units/Lengths.h"
#include "common/units/QuantityText.h"
#include "common/units/Tolerances.h"
#include "platform/core/Text.h"

namespace {

// New walls have the first lumber of the list, of a grade that few walls are built of. Whoever chooses another species
// keeps the grade.
const IProduct* FindStudsAsNew(const WStructure& structure) {
  const std::string asNew = WWallStud().data.product.GetGradeName();
  for (const WShearWall* wall : structure.walls) {
    const IProduct& lumber = wall->studModel.data.product;
    if (wall->IsShearWall() && !wall->IsProprietary() && lumber.GetGradeName() == asNew) return &lumber;
  }
  return nullptr;
}

// US: the first panels of the list, which are stronger than what most houses are sheathed with.
bool HasPanelsAsNew(const LateralRun& run) {
  return !run.canada && std::ranges::any_of(run.structure.walls, [](const WShearWall* wall) {
    return wall->IsShearWall() && !wall->IsProprietary() &&
           std::ranges::find(wall->sides, SheathingMaterial::StructuralI,
                             [](const SheathingSide& side) { return side.sheathing.material; }) != wall->sides.end();
  });
}

// As between a house and its garage, where a mere partition would leave the upper wall nothing to stand on.
bool BearsOuterWall(const WStructure& structure, const WShearWall& wall) {
  return std::ranges::any_of(structure.walls, [&](const WShearWall* above) {
    return above->level == wall.level + 1 && !above->IsInterior() && above->IsShearWall() &&
           above->GetOrientation() == wall.GetOrientation() &&
           AreEqual(above->GetPlaneCoordinate(), wall.GetPlaneCoordinate()) && above->GetStart() < wall.GetEnd() &&
           above->GetEnd() > wall.GetStart();
  });
}

// Partitions are drawn for their weight, and new inner walls are shear walls, which take forces off the outer ones.
bool HasInnerWallsAsNew(const LateralRun& run) {
  constexpr int inner = 3;  // of the standard walls
  const WShearWall asNew(inner, run.Settings().o86Edition);
  return std::ranges::any_of(run.structure.walls, [&](const WShearWall* wall) {
    return wall->IsInterior() && wall->IsShearWall() && !wall->IsProprietary() && wall->sides == asNew.sides &&
           !BearsOuterWall(run.structure, *wall);
  });
}

// Mostly they have thinner ones, under which the plates bear less.
bool HasDeepStudsInside(const WStructure& structure) {
  const float asNew = WShearWall().GetStudDepth();
  return asNew > Inches(4) && std::ranges::any_of(structure.walls, [&](const WShearWall* wall) {
           return wall->IsInterior() && wall->IsShearWall() && !wall->IsProprietary() &&
                  AreEqual(wall->GetStudDepth(), asNew);
         });
}

// In much of the west they are twice as strong. In Canada a new building stands in a town that the report names.
bool HasEarthquakesAsNew(const LateralRun& run) {
  constexpr size_t Ss = 0, S1 = 2;
  const WSeismicData::ByPeriod &site = run.structure.site.seismic.acceleration, asNew = WSeismicData().acceleration;
  return !run.canada && run.Settings().HasAsceEarthquakes() && HasGenerated(run.structure, WLoadType::Seismic) &&
         AreEqual(site[Ss], asNew[Ss]) && AreEqual(site[S1], asNew[S1]);
}

// Whether floors or roofs shake with this weight per area, of which each of their sides has half.
bool HasWeight(const WStructure& structure, WLoadSource source, float perArea) {
  const auto isOfIt = [&](const WLoad* load) {
    return load->GetOrigin() == WLoadOrigin::Generated && load->GetSourceKind() == source;
  };
  return HasGenerated(structure, WLoadType::Seismic) && std::ranges::any_of(structure.loads, [&](const WLoad* side) {
           return isOfIt(side) && std::ranges::any_of(structure.loads, [&](const WLoad* next) {
                    return isOfIt(next) && next->GetLevel() == side->GetLevel() &&
                           next->GetLineOrientation() != side->GetLineOrientation() &&
                           AreEqual(next->GetStart(), side->GetConstant()) &&
                           AreEqual(side->GetMagnitude(WLoadEnd::Start) * 2, perArea * next->GetLength());
                  });
         });
}

// Walls of twice the usual weight; half of each shakes with the level above it.
bool HasVeneer(const WStructure& structure) {
  const float usual = BuildingDefaults().gravity.exteriorWall;
  return std::ranges::any_of(structure.loads, [&](const WLoad* load) {
    return load->GetSourceKind() == WLoadSource::WallSelfWeight &&
           load->GetMagnitude(WLoadEnd::Start) >= usual * structure.GetStorey(std::max(load->GetLevel(), 1)).height;
  });
}

// Canada: who types the climate of another place for the site finds no snow there, which may weigh five times as much.
std::string FindPlaceOfSnow(const LateralRun& run) {
  const BuildingDefaults& place = run.input.settings.buildingDefaults;
  const WBuildingSite& site = run.structure.site;
  const float share =
      place.gravity.snowShare * std::max(GetWindImportance(site.general.importance, LimitState::Ultimate), 1.0f);
  const bool elsewhere = run.canada &&
                         !AreEqual(site.wind.pressure, place.GetLocationWind(run.Settings().nbcEdition)) &&
                         HasWeight(run.structure, WLoadSource::Snow, place.gravity.snow * share);
  return elsewhere ? GetLocationName(place.location) : "";
}

// Canada: for the code of 2020 accelerations are entered. Who has not chosen the place has the wind of that of every
// new building, which may be half as strong. Those of 2020 are 1.3 to 4 times as large as of 2015, on rock 0.8 to 1.3
// times.
std::string FindPlaceOfWind(const LateralRun& run) {
  const BuildingDefaults& place = run.input.settings.buildingDefaults;
  const WBuildingSite& site = run.structure.site;
  if (!run.canada || !run.Settings().IsNbcAtLeast(2020) || place.location != BuildingDefaults().location ||
      !HasGenerated(run.structure, WLoadType::WindShear) || !HasGenerated(run.structure, WLoadType::Seismic) ||
      IsHazardOf2015(site.seismic, place.location) ||
      !AreEqual(site.wind.pressure, place.GetLocationWind(run.Settings().nbcEdition)))
    return "";
  const float least = site.seismic.siteClass >= SiteClass::C ? 1 : 0.6f, most = 6;
  const float of2015 = GetSiteValue(place.location, SiteValue::Sa05, 2015).value_or(0),
              entered = site.seismic.acceleration[1];
  const bool others = of2015 > 0 && (entered < least * of2015 || entered > most * of2015);
  return others ? GetLocationName(place.location) : "";
}

// Canada: every new building stands in the same town, whose winds and earthquakes may be half as strong as elsewhere.
std::string FindSiteAsNew(const LateralRun& run) {
  const BuildingDefaults& place = run.input.settings.buildingDefaults;
  const bool isThere =
      run.canada && place.location == BuildingDefaults().location &&
      AreEqual(run.structure.site.wind.pressure, place.GetLocationWind(run.Settings().nbcEdition)) &&
      (HasGenerated(run.structure, WLoadType::WindShear) || HasGenerated(run.structure, WLoadType::Seismic));
  return isThere ? GetLocationName(place.location) : "";
}

// Whether ceilings were generated, as the preferences may ask.
bool HasCeilings(const WStructure& structure) {
  return std::ranges::any_of(structure.loads,
                             [](const WLoad* load) { return load->GetSourceKind() == WLoadSource::CeilingDead; });
}

// Canada: buildings of low importance are mostly those of farms, in open country, where the wind is up to 29 %
// stronger.
bool HasFarmTerrainAsNew(const LateralRun& run) {
  constexpr int rough = 1;
  const WBuildingSite& site = run.structure.site;
  return run.canada && site.general.importance == Importance::Low &&
         HasGenerated(run.structure, WLoadType::WindShear) && site.wind.exposure == rough;
}

// The next number after those that `EntryAsNew` lists. Files store it.
constexpr EntryAsNew HolddownsAsNew{12};

// The default hold-down, if it follows the shrinkage of the wood and an end that nobody chose a hold-down for needs it.
// With an ordinary one the wall would drift further. Null otherwise.
const WHolddown* FindTakeUpAsNew(const LateralRun& run) {
  const WHolddown& usual = run.input.defaultHolddown;
  const LayoutDesignSettings& settings = run.Settings();
  const bool dries =
      settings.moisture[LayoutDesignSettings::AtFabrication] > settings.moisture[LayoutDesignSettings::InService];
  if (!usual.compensatesShrinkage || !dries || run.input.settings.holddowns.shrinkage) return nullptr;
  const bool isUsed = std::ranges::any_of(run.results.holddowns, [&](const HolddownResult& end) {
    return end.product == DefaultRestraint && end.held && end.total > 0 &&
           run.structure.GetStorey(end.level).shrinkageLength > 0;
  });
  return isUsed ? &usual : nullptr;
}

// US: what was entered may be masonry, whose seismic force walls of wood may resist in low buildings alone.
float GetEnteredMass(const LateralRun& run) {
  double sum = 0;
  for (const WLoad* load : run.structure.loads)
    if (load->GetLoadType() == WLoadType::BuildingMass && load->GetOrigin() == WLoadOrigin::Entered)
      sum += load->GetTotal();
  return run.canada || run.GetLevelCount() == 1 ? 0 : static_cast<float>(sum);
}

}  // namespace

// What nobody entered, and what endangers many buildings where it isn't theirs.
void TellOfEntriesAsNew(LateralRun& run) {
  if (!run.input.features.holddowns) return;
  const auto tell = [&](EntryAsNew entry, std::initializer_list<float> values, std::string text) {
    ConfirmedEntry found{static_cast<float>(entry)};
    found.insert(found.end(), values);
    if (std::ranges::find(run.input.confirmed, found) == run.input.confirmed.end())
      run.Warn({.code = FindingCode::EntriesAsNew, .values = std::move(found), .subject = std::move(text)});
  };
  const WBuildingSite& site = run.structure.site;
  if (HasEarthquakesAsNew(run)) {
    const WSeismicData asNew;
    const float speed = site.wind.speed;
    if (HasGenerated(run.structure, WLoadType::WindShear) && AreEqual(speed, WWindData().speed))
      tell(EntryAsNew::WindSpeed, {speed},
           "wind of " + FormatSpeed(speed, IsMetric() ? Scale::Kilometre : Scale::Mile, 3600, 0, true));
    tell(EntryAsNew::Accelerations, {asNew.acceleration[0], asNew.acceleration[2]},
         Format("Ss = %.2f g and S1 = %.2f g of the site", asNew.acceleration[0], asNew.acceleration[2]));
  }
  const float wind = site.wind.pressure, hazard = site.seismic.acceleration[1];
  if (const std::string place = FindPlaceOfSnow(run); !place.empty())
    tell(EntryAsNew::SnowOfPlace, {wind, run.input.settings.buildingDefaults.gravity.snow},
         "the snow of " + place + ", but the wind data are those of another location");
  if (const std::string place = FindPlaceOfWind(run); !place.empty())
    tell(EntryAsNew::WindOfPlace, {wind, hazard},
         "the wind and snow data of " + place + ", which has other accelerations Sa(T)");
  else if (const std::string site = FindSiteAsNew(run); !site.empty())
    tell(EntryAsNew::Site, {wind}, "the site: " + site);
  if (HasFarmTerrainAsNew(run)) tell(EntryAsNew::Terrain, {}, "rough terrain: around most farms it is open");
  if (HasInnerWallsAsNew(run))
    tell(EntryAsNew::InnerWalls, {}, "interior walls are designed as shear walls: make partitions non-shearwalls");
  if (const IProduct* lumber = FindStudsAsNew(run.structure))
    tell(EntryAsNew::Studs, {GetFramingGravity(*lumber)},
         "studs of " + Trim(lumber->GetSpeciesName() + " " + lumber->GetGradeName()) +
             ": nails and hold-downs have less capacity in lighter lumber such as S-P-F No.2");
  if (HasPanelsAsNew(run))
    tell(EntryAsNew::Panels, {}, "Structural I panels: ordinary rated sheathing has up to 12 % less shear capacity");
  if (HasDeepStudsInside(run.structure))
    tell(EntryAsNew::InnerStuds, {WShearWall().GetStudDepth()},
         "interior studs as deep as exterior ones: shallower studs reduce the bearing capacity of the plates");
  if (const WHolddown* holddown = FindTakeUpAsNew(run))
    tell(HolddownsAsNew, {static_cast<float>(holddown->id)},
         "hold-downs with take-up (" + holddown->name +
             "), which compensate for shrinkage: with ordinary ones the drift is larger");
  if (const float mass = GetEnteredMass(run); mass > 0)
    tell(EntryAsNew::EnteredMasses, {mass},
         "the building masses that you entered include no masonry or concrete: wood walls may resist its seismic force "
         "in one story only, or in two under certain conditions (LTRP 4.1.5)");
  // Weights of bare wood. The numbers stand for the values, which are written in the units of the display. NBC 4.1.8.2
  // counts at least 0.5 kN/m2 for partitions, ASCE 7 12.7.2 10 lb/sq ft in offices.
  std::string bare;
  const auto addBare = [&](const std::string& part) { AppendToList(bare, part); };
  const BuildingDefaults asNew;
  const bool hasFloors = HasWeight(run.structure, WLoadSource::FloorDead, asNew.gravity.floor),
             hasRoofs =
                 HasWeight(run.structure, WLoadSource::RoofDead, asNew.gravity.roof) && !HasCeilings(run.structure);
  if (hasFloors) {
    addBare("floors of %2 (excluding storage, and partitions that are not drawn)");
    if (!HasVeneer(run.structure)) addBare("exterior walls without masonry veneer");
  }
  if (hasRoofs) addBare("roofs of %3 (excluding ceilings)");
  if (!bare.empty())
    tell(EntryAsNew::Weights, {hasFloors ? asNew.gravity.floor : 0, hasRoofs ? asNew.gravity.roof : 0},
         "seismic weight: " + bare);
}
