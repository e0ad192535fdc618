// Warns of default values that nobody has changed, and that are unsafe for many buildings.
#include <algorithm>
#include <array>

#include "building/framing/StudSpecies.h"
#include "building/lateral/FindingCode.h"
#include "building/lateral/GeneratedLoads.h"
#include "building/review/ReviewSteps.h"
#include "building/site/SiteRules.h"
#include "building/site/SiteWind.h"
#include "building/structure/BuildingQueries.h"
#include "common/locations/CanadianLocations.h"
#include "common/settings/layout/BuildingDefaults.h"
#include "common/text/NameList.h"
#include "common/units/Lengths.h"
#include "common/units/QuantityText.h"
#include "common/units/Tolerances.h"
#include "platform/core/Text.h"

namespace {

// Returns the studs of the first wall that has the default grade, or null. Few walls are built of this grade, but it
// stays when users choose another species.
const IProduct* FindStudsAsNew(const WStructure& structure) {
  const std::string asNew = WWallStud().data.product.GetGradeName();
  for (const WShearWall* wall : structure.walls) {
    const IProduct& lumber = wall->studModel.data.product;
    if (wall->IsShearWall() && !wall->IsProprietary() && lumber.GetGradeName() == asNew) return &lumber;
  }
  return nullptr;
}

// US: true if a wall has the default panels, which are stronger than those of most houses.
bool HasPanelsAsNew(const LateralRun& run) {
  return !run.canada && std::ranges::any_of(run.structure.walls, [](const WShearWall* wall) {
    return wall->IsShearWall() && !wall->IsProprietary() &&
           std::ranges::find(wall->sides, SheathingMaterial::StructuralI,
                             [](const SheathingSide& side) { return side.sheathing.material; }) != wall->sides.end();
  });
}

// True if an interior wall is a shear wall only by default. Users draw partitions for their weight, but as
// shear walls they relieve the exterior walls.
bool HasInnerWallsAsNew(const LateralRun& run) {
  constexpr int inner = 3;  // index of the standard interior wall
  const WShearWall asNew(inner, run.Settings().o86Edition);
  return std::ranges::any_of(run.structure.walls, [&](const WShearWall* wall) {
    return wall->IsInterior() && wall->IsShearWall() && !wall->IsProprietary() && wall->sides == asNew.sides &&
           MayBePartition(run.structure, *wall);
  });
}

// True if an interior shear wall has the default stud depth, that of exterior walls. Most interior studs are shallower,
// and the plates under them have less bearing capacity.
bool HasDeepStudsInside(const WStructure& structure) {
  const float asNew = WShearWall().GetStudDepth();
  return asNew > Inches(4) && std::ranges::any_of(structure.walls, [&](const WShearWall* wall) {
           return wall->IsInterior() && wall->IsShearWall() && !wall->IsProprietary() &&
                  AreEqual(wall->GetStudDepth(), asNew);
         });
}

// US: true if the site has the default accelerations. In much of the west they are twice as large. In
// Canada FindSiteAsNew checks the site instead.
bool HasEarthquakesAsNew(const LateralRun& run) {
  constexpr size_t Ss = 0, S1 = 2;
  const WSeismicData::ByPeriod &site = run.structure.site.seismic.acceleration, asNew = WSeismicData().acceleration;
  return !run.canada && run.Settings().HasAsceEarthquakes() && HasGenerated(run.structure, WLoadType::Seismic) &&
         AreEqual(site[Ss], asNew[Ss]) && AreEqual(site[S1], asNew[S1]);
}

// True if the generated seismic mass of a floor or roof is this weight per
// area. Each of its sides has half of the mass.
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

// True if an exterior wall has at least twice the usual weight. Half of a wall's
// weight counts as mass of the level above it.
bool HasVeneer(const WStructure& structure) {
  const float usual = BuildingDefaults().gravity.exteriorWall;
  return std::ranges::any_of(structure.loads, [&](const WLoad* load) {
    return load->GetSourceKind() == WLoadSource::WallSelfWeight &&
           load->GetMagnitude(WLoadEnd::Start) >= usual * structure.GetStorey(std::max(load->GetLevel(), 1)).height;
  });
}

// Canada: returns the place whose snow load was used although the site has the wind of another place; otherwise an
// empty text. The site has no input for snow, which may weigh five times as much at the real place.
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

// US: true if the default snow load is part of the generated seismic weight. In the mountains the snow weighs several
// times as much. In Canada the snow load is that of the chosen place.
bool HasSnowAsNew(const LateralRun& run) {
  const float share = run.input.settings.buildingDefaults.gravity.snowShare;
  return !run.canada && share > 0 &&
         HasWeight(run.structure, WLoadSource::Snow, BuildingDefaults().gravity.snow * share);
}

// Canada: returns the default town if the site has its wind, but accelerations of another place; otherwise an
// empty text. For the 2020 code accelerations are entered, and the wind stays that of the default town until
// a place is chosen. It may be half as strong as the real wind. Accelerations of 2020 are 1.3 to 4 times
// those of 2015, on rock 0.8 to 1.3 times.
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

// Canada: returns the default town if the site still has its wind; otherwise an empty text. Wind and
// earthquakes may be twice as strong elsewhere.
std::string FindSiteAsNew(const LateralRun& run) {
  const BuildingDefaults& place = run.input.settings.buildingDefaults;
  const bool isThere =
      run.canada && place.location == BuildingDefaults().location &&
      AreEqual(run.structure.site.wind.pressure, place.GetLocationWind(run.Settings().nbcEdition)) &&
      (HasGenerated(run.structure, WLoadType::WindShear) || HasGenerated(run.structure, WLoadType::Seismic));
  return isThere ? GetLocationName(place.location) : "";
}

// True if loads of ceilings were generated, which is a choice in the preferences.
bool HasCeilings(const WStructure& structure) {
  return std::ranges::any_of(structure.loads,
                             [](const WLoad* load) { return load->GetSourceKind() == WLoadSource::CeilingDead; });
}

// Canada: true if generated wind loads are reduced for rough terrain, which is the default. In open country the wind is
// up to 29 % stronger: NBC 4.1.7.3 has Ce = 0.9 for low buildings there, and 0.7 in rough terrain.
bool HasTerrainAsNew(const LateralRun& run) {
  const WStructure& structure = run.structure;
  return run.canada && HasGenerated(structure, WLoadType::WindShear) &&
         !IsOpenTerrain(structure.site.wind, structure.blocks.GetHighestRoof(WRoofHeight::Ridge));
}

// Number of the warning about default hold-downs. Files store it, so it differs from all numbers of `EntryAsNew`.
constexpr EntryAsNew HolddownsAsNew{12};

// Returns the default hold-down if it compensates for the shrinkage of the wood, and an end uses it for which nobody
// chose a hold-down; otherwise null. With an ordinary hold-down the wall would drift further.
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

// Canada: true if a wall is limited by the buckling of thin OSB, whose stiffness isn't published but estimated.
bool HasEstimatedBuckling(const LateralRun& run) {
  return std::ranges::any_of(run.results.walls, [](const WallResults& wall) {
    return std::ranges::any_of(wall.designs, [](const WallDesign& design) {
      return std::ranges::any_of(
          design.sides, [](const SideDesign& side) { return (side.notes & Bit(SideNote::EstimatedBuckling)) != 0; });
    });
  });
}

// US: returns the sum of the masses that were entered. They may be masonry, whose seismic force
// wood walls may resist only in low buildings.
float GetEnteredMass(const LateralRun& run) {
  double sum = 0;
  for (const WLoad* load : run.structure.loads)
    if (load->GetLoadType() == WLoadType::BuildingMass && load->GetOrigin() == WLoadOrigin::Entered)
      sum += load->GetTotal();
  return run.canada || run.GetLevelCount() == 1 ? 0 : static_cast<float>(sum);
}

}  // namespace

// Warns of default values that nobody has changed, unless the user has confirmed them.
void TellOfEntriesAsNew(LateralRun& run) {
  if (!run.input.features.holddowns) return;
  const auto tell = [&](EntryAsNew entry, const std::vector<float>& values, std::string text) {
    ConfirmedEntry found{static_cast<float>(entry)};
    found.insert(found.end(), values.begin(), values.end());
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
  if (HasTerrainAsNew(run))
    tell(EntryAsNew::Terrain, {wind}, "rough terrain: in open country the wind is up to 29 % stronger");
  if (HasInnerWallsAsNew(run))
    tell(EntryAsNew::InnerWalls, {}, "interior walls are designed as shear walls: make partitions non-shearwalls");
  if (const IProduct* lumber = FindStudsAsNew(run.structure))
    tell(EntryAsNew::Studs, {GetFramingGravity(*lumber)},
         "studs of " + Trim(lumber->GetSpeciesName() + " " + lumber->GetGradeName()) +
             ": nails and hold-downs have less capacity in lighter lumber such as S-P-F No.2");
  if (HasPanelsAsNew(run))
    tell(EntryAsNew::Panels, {}, "Structural I panels: ordinary rated sheathing has up to 12 % less shear capacity");
  if (HasEstimatedBuckling(run))
    tell(EntryAsNew::ThinOsb, {},
         std::string("the stiffness of OSB thinner than ") + (IsMetric() ? "12 mm" : "15/32 in") +
             ", on which the buckling strength of some walls depends: it is not published, but estimated on the safe "
             "side");
  if (HasDeepStudsInside(run.structure))
    tell(EntryAsNew::InnerStuds, {WShearWall().GetStudDepth()},
         "interior studs as deep as exterior studs: shallower studs reduce the bearing capacity of the plates");
  if (const WHolddown* holddown = FindTakeUpAsNew(run))
    tell(HolddownsAsNew, {static_cast<float>(holddown->id)},
         "hold-downs with take-up (" + holddown->name +
             "), which compensate for shrinkage: with ordinary hold-downs the drift is larger");
  if (const float mass = GetEnteredMass(run); mass > 0)
    tell(EntryAsNew::EnteredMasses, {mass},
         "the building masses that you entered include no walls of masonry or concrete: LTRP 4.1.5 permits wood walls "
         "to resist the seismic force of such walls in one story only, or in two stories under certain conditions");
  // Lists the parts of the building that have the default weight, that of bare wood. `%2`, `%3` and `%4` stand for the
  // weights of floors, roofs and snow, which are written in the display units. NBC 4.1.8.2 counts at least 0.5 kN/m2
  // for partitions, ASCE 7 12.7.2 10 lb/sq ft in offices.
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
  std::vector<float> weights{hasFloors ? asNew.gravity.floor : 0, hasRoofs ? asNew.gravity.roof : 0};
  if (HasSnowAsNew(run)) {
    addBare("snow of %4");
    weights.push_back(asNew.gravity.snow);
  }
  if (!bare.empty()) tell(EntryAsNew::Weights, weights, "seismic weight: " + bare);
}
