// What makes the last cycle final: one construction for all forces on a wall, and what came out compared with what was
// designed for.
#include <algorithm>
#include <array>
#include <cmath>
#include <map>
#include <numeric>
#include <optional>

#include "building/blocks/CoveredRoofs.h"
#include "building/forces/BuiltAlike.h"
#include "building/forces/LineForces.h"
#include "building/lateral/DesignSteps.h"
#include "building/lateral/GeneratedLoads.h"
#include "building/lateral/StepFunctions.h"
#include "building/site/SiteRules.h"
#include "building/site/SiteWind.h"
#include "building/site/WSeismicSite.h"
#include "building/structure/BuildingQueries.h"
#include "building/structure/PlanShape.h"
#include "building/walls/WallFraming.h"
#include "common/locations/CanadianLocations.h"
#include "common/settings/layout/BuildingDefaults.h"
#include "common/units/AreaLoads.h"
#include "common/units/Lengths.h"
#include "common/units/QuantityText.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"

namespace {
// But for how openings are treated and where hold-downs stand.
bool AreDrawnAlike(const WShearWall& a, const WShearWall& b) {
  WallConstruction first = GetConstruction(a);
  const WallConstruction second = GetConstruction(b);
  first.type = second.type;
  first.holddownArrangement = second.holddownArrangement;
  return IsSameDesign(first, second, IgnoreInDesign::EndStuds);
}

// Walls made from one standard wall stay alike, and those of a line where the settings say so; others are alone. None
// takes its strength from another one that is built of something else.
std::vector<std::vector<int>> GetGroups(const LateralRun& run) {
  std::vector<int> group(static_cast<size_t>(run.structure.walls.GetSize()));
  std::iota(group.begin(), group.end(), 0);
  const auto join = [&](const std::vector<int>& walls) {
    for (int wall : walls) std::replace(group.begin(), group.end(), int{group[wall]}, int{group[walls.front()]});
  };
  std::map<int, std::vector<int>> standard, all;
  for (int index = 0; index < run.structure.walls.GetSize(); ++index) {
    const WShearWall& wall = *run.structure.walls[index];
    if (!wall.IsShearWall() || wall.standardWall < 0) continue;
    std::vector<int>& others = standard[wall.standardWall];
    const auto alike =
        std::ranges::find_if(others, [&](int other) { return AreDrawnAlike(*run.structure.walls[other], wall); });
    if (alike != others.end()) join({*alike, index});
    others.push_back(index);
  }
  if (run.Settings().sameMaterials || !run.input.features.designsEachWall)
    for (int line = 0; line < static_cast<int>(run.structure.lines.size()); ++line)
      for (int level = 1; level <= run.GetLevelCount(); ++level) join(run.GetShearWalls(line, level));
  for (int index = 0; index < run.structure.walls.GetSize(); ++index)
    if (run.structure.walls[index]->IsShearWall() && !run.structure.walls[index]->IsProprietary())
      all[group[index]].push_back(index);
  std::vector<std::vector<int>> groups;
  for (auto& [number, walls] : all) groups.push_back(std::move(walls));
  return groups;
}

WallDesign& At(LateralRun& run, const DesignPlace& place) {
  return run.results.walls[place.wall].designs(place.row, place.diaphragm);
}

// The strongest of each side, with studs and nails as close and panels as thick as the wind on the wall asks anywhere.
void Unify(LateralRun& run, const std::vector<DesignPlace>& places) {
  const auto getStrength = [&](const DesignPlace& place, size_t side) {
    const float capacity = At(run, place).sides[side].capacity;
    return capacity / (IsSeismic(place.row) ? 1 : std::max(run.Settings().windToSeismic, 1.0f));
  };
  const auto isDesignedFor = [&](DesignParts part) {
    return std::ranges::any_of(places, [&](const DesignPlace& place) { return Includes(At(run, place).parts, part); });
  };
  // Walls too short to count bear the wind on them all the same.
  const DesignParts decisive = isDesignedFor(DesignParts::Shear) ? DesignParts::Shear : DesignParts::OutOfPlane;
  // What one side adds is not the same for wind and earthquakes: each is compared with itself.
  const auto findStrongest = [&](const auto& get) {
    const WallDesign* strongest = nullptr;
    float best = -1;
    for (const DesignPlace& place : places) {
      if (!Includes(At(run, place).parts, decisive) || get(place) <= best + DefaultTolerance) continue;
      best = get(place);
      strongest = &At(run, place);
    }
    return strongest;
  };
  const WallDesign* strongest =
      findStrongest([&](const DesignPlace& place) { return std::max(getStrength(place, 0), getStrength(place, 1)); });
  if (!strongest) {  // no force reaches them, and one diaphragm may not be analysed
    const auto isMade = [&](const DesignPlace& place) { return At(run, place).made; };
    if (const auto made = std::ranges::find_if(places, isMade); made != places.end())
      BuildAlike(run, places, WallConstruction(At(run, *made).construction));
    return;
  }
  WallConstruction common = strongest->construction;
  const bool alike = common.sides[0] == common.sides[1];
  for (size_t side : {0u, 1u}) {
    const auto isOfMaterial = [&](const DesignPlace& place) {  // walls of a group may differ
      const WallConstruction& other = At(run, place).construction;
      return other.sides[0].sheathing.material == common.sides[0].sheathing.material &&
             other.sides[1].sheathing.material == common.sides[1].sheathing.material;
    };
    common.sides[side] = findStrongest([&](const DesignPlace& place) {
                           return isOfMaterial(place) ? getStrength(place, side) : -1;
                         })->construction.sides[side];
  }
  for (const DesignPlace& place : places)  // from all pieces to none
    if (const WallDesign& design = At(run, place); Includes(design.parts, decisive))
      common.holddownArrangement = std::min(common.holddownArrangement, design.construction.holddownArrangement);
  for (const DesignPlace& place : places) {
    if (!Includes(At(run, place).parts, DesignParts::OutOfPlane)) continue;
    const WallConstruction& other = At(run, place).construction;
    if (other.studSpacing > 0) common.studSpacing = std::min(common.studSpacing, other.studSpacing);
    SheathingSide& side = common.sides[0];
    if (side.sheathing.material != other.sides[0].sheathing.material) continue;
    if (const ISheathing& panel = other.sides[0].sheathing; panel.thickness > side.sheathing.thickness)
      side.sheathing = panel;  // with the plies or the mark of that thickness
    side.fastening.size = std::max(side.fastening.size, other.sides[0].fastening.size);
    for (float INailing::*spacing : {&INailing::edgeSpacing, &INailing::fieldSpacing})
      if (other.sides[0].fastening.*spacing > 0)
        side.fastening.*spacing = std::min(side.fastening.*spacing, other.sides[0].fastening.*spacing);
  }
  if (alike) common.sides[1] = common.sides[0];
  BuildAlike(run, places, common);
}
}  // namespace

void BuildAlike(LateralRun& run, const std::vector<DesignPlace>& places, const WallConstruction& construction) {
  for (const DesignPlace& place : places) {
    WallConstruction& own = At(run, place).construction;
    own.sides = construction.sides;
    own.studSpacing = construction.studSpacing;
    own.stud = construction.stud;
    own.holddownArrangement = construction.holddownArrangement;
  }
}

std::vector<std::vector<DesignPlace>> GetDesignsBuiltAlike(const LateralRun& run) {
  std::vector<std::vector<DesignPlace>> alike;
  for (const std::vector<int>& walls : GetGroups(run)) {
    std::array<std::vector<DesignPlace>, 2> designs;
    for (int wall : walls)
      for (DesignRow row : DesignRows)
        for (WDiaphragmMode diaphragm : Diaphragms) {
          const bool apart = !run.Settings().worstDiaphragm && diaphragm == WDiaphragmMode::Rigid;
          designs[apart ? 1 : 0].push_back({wall, row, diaphragm});
        }
    for (std::vector<DesignPlace>& each : designs)
      if (!each.empty()) alike.push_back(std::move(each));
  }
  return alike;
}

void UnifyWallGroups(LateralRun& run) {
  for (const std::vector<DesignPlace>& places : GetDesignsBuiltAlike(run)) Unify(run, places);
}

namespace {
void CheckShortPeriodLimit(LateralRun& run) {
  const LastGeneration& generation = run.structure.generation;
  if (run.canada || generation.unlimitedSDS < 1 - DefaultTolerance) return;
  bool lost = false, unused = false;
  constexpr float weakStorey = 0.8f;  // table 12.3-2, irregularity 5a
  const bool isIrregular =
      HasReentrantCorner(run.structure) || HasSetback(run.structure) || HasEndingLine(run.structure, run.Settings());
  for (int direction : {0, 1}) {
    const std::array<float, 2>& used = generation.sds[direction];
    const bool capped = std::min(used[0], used[1]) < generation.unlimitedSDS * (1 - DefaultTolerance);
    bool regular = true;
    for (WDiaphragmMode diaphragm : Diaphragms)
      regular &= run.results.foundRedundancy(direction, diaphragm) <= 1 + DefaultTolerance;
    for (const StoreyResults& storey : run.results.storeys) regular &= !storey.torsion[direction].irregular;
    if (capped && isIrregular)  // loads of an earlier version of the program
      AddFinding(
          run.results.findings,
          {.code = FindingCode::ShortPeriodLimitLost, .severity = RunFinding::Severity::Failure, .subject = "shape"});
    lost |= capped && !regular && !isIrregular;
    for (const StoreyStrengthRatio& storey : run.results.storeyRatios)
      if (capped && regular && !isIrregular && storey.direction == direction && storey.ratio < weakStorey)
        AddFinding(run.results.findings, {.code = FindingCode::ShortPeriodLimitLost,
                                          .severity = RunFinding::Severity::Failure,
                                          .level = storey.level,
                                          .subject = "weak storey"});
    // Table 12.3-2, irregularity 4: the site's form asks for it.
    const auto standsAboveOpening = [&](const HolddownResult& end) {
      return end.lintel && IsSeismic(end.row) && end.line >= 0 &&
             GetDirection(run.structure.lines[static_cast<size_t>(end.line)].GetOrientation()) == direction;
    };
    if (capped && regular && !isIrregular && std::ranges::any_of(run.results.holddowns, standsAboveOpening))
      AddFinding(run.results.findings, {.code = FindingCode::ShortPeriodLimitLost,
                                        .severity = RunFinding::Severity::Warning,
                                        .subject = "in-plane discontinuity"});
    const bool checked =
        std::ranges::all_of(run.results.storeys, [&](const auto& each) { return each.torsion[direction].checked; });
    unused |= run.results.seismic.baseShear[direction].torsionForbidsLimit && regular && checked;
  }
  if (lost) run.Fail(FindingCode::ShortPeriodLimitLost, 0, -1, -1, {});
  if (unused) run.Warn(FindingCode::ShortPeriodLimitUnused, 0, -1, -1, {});
}

// ASCE 7 12.3.3, of what the user says about the building: extreme torsion, weak storeys.
void CheckEnteredIrregularities(LateralRun& run) {
  const WSeismicSite site(run.structure.site, run.Settings());
  const WSeismicData& data = site.GetData();
  constexpr int categoryD = 3;
  if (run.Settings().designCode == LateralCode::UBC) return;
  if (site.GetDesignCategory() >= categoryD && !data.HasIrregularity(SiteIrregularity::PlanShape) &&
      HasReentrantCorner(run.structure))
    AddFinding(
        run.results.findings,
        {.code = FindingCode::KindMissing, .severity = RunFinding::Severity::Warning, .subject = "re-entrant corner"});
  if (site.GetIrregularityCase(false) == 0) return;
  const auto fail = [&](const char* name, float number, WDiaphragmMode diaphragm) {  // of tables 12.3-1 and 12.3-2
    AddFinding(run.results.findings, {.code = FindingCode::IrregularityForbidden,
                                      .severity = RunFinding::Severity::Failure,
                                      .values = {number},
                                      .subject = name,
                                      .cases = {WForceGroup::Seismic, diaphragm}});
  };
  if (run.structure.rigidAnalysis && site.GetDesignCategory() > categoryD && !data.torsionByProgram &&
      data.HasIrregularity(SiteIrregularity::ExtremeTorsional))  // flexible diaphragms don't hand torsion on
    fail("extreme torsion", 1, WDiaphragmMode::Rigid);
  if (data.HasIrregularity(SiteIrregularity::WeakStorey) || data.HasIrregularity(SiteIrregularity::ExtremeWeakStorey))
    fail("weak storey", 5, WDiaphragmMode::Both);
}

// Until here the design has tried to keep the limit.
void PermitDriftOfOneStorey(LateralRun& run) {
  const auto topples = [](const RunFinding& finding) { return finding.subject == "stability"; };
  if (!MayDriftFreely(run) || std::ranges::any_of(run.results.findings, topples)) return;
  for (RunFinding& finding : run.results.findings)
    if (finding.code == FindingCode::DriftFailed) finding.severity = RunFinding::Severity::Warning;
}

void CheckRedundancyAndTorsion(LateralRun& run) {
  for (int direction : {0, 1}) {
    for (WDiaphragmMode diaphragm : Diaphragms) {
      const float designed = run.results.redundancy(direction, diaphragm);
      const float found = run.results.foundRedundancy(direction, diaphragm);
      if (found > designed + DefaultTolerance)
        run.Fail(FindingCode::RedundancyWorse, 0, -1, -1, {designed, found}, {WForceGroup::Seismic, diaphragm});
    }
    if (run.canada) continue;  // accidental torsion is always designed for; irregularities are judged elsewhere
    constexpr int categoryE = 4;
    const FindingCases rigid(WForceGroup::Seismic, WDiaphragmMode::Rigid);
    for (size_t index = 0; index < run.results.storeys.size(); ++index) {
      const int level = static_cast<int>(index) + 1;
      const StoreyResults::Torsion& torsion = run.results.storeys[index].torsion[direction];
      if (!torsion.checked) continue;
      if (torsion.irregular && IsWorseThanDesigned(torsion) && torsion.found > torsion.designed)
        run.Fail(FindingCode::TorsionWorse, level, -1, -1, {torsion.designed, torsion.found}, rigid);
      if (torsion.extreme && run.seismicCategory >= categoryE)
        run.Fail(FindingCode::ExtremeTorsionForbidden, level, -1, -1, {}, rigid);
    }
  }
}

// Whether two parallel walls below a roof are lifted: its trusses and rafters pull at both of their ends.
bool IsLifted(const LateralRun& run, const WBlock& block) {
  return std::ranges::any_of(std::array{0, 1}, [&](int across) {  // a side of high coordinates; the other one is + 2
    const int along = 1 - across;
    const float slack = Inches(24);  // between a wall and the side of its block
    const auto lifts = [&](const WLoad* load) {
      return load->GetLoadType() == WLoadType::WindUplift && load->GetLevel() == block.GetTopStoreyIndex() &&
             (load->GetLineOrientation() == WLineOrientation::ConstantX) == (across == 1) &&
             load->GetConstant() > block.GetSideCoordinate(across + 2) - slack &&
             load->GetConstant() < block.GetSideCoordinate(across) + slack &&
             std::max(load->GetStart(), load->GetEnd()) > block.GetSideCoordinate(along + 2) + slack &&
             load->GetStart() < block.GetSideCoordinate(along) - slack;
    };
    return std::ranges::count_if(run.loads.lines, [&](const RunLoads::Line& line) {
             return std::ranges::any_of(line.forces, lifts);
           }) > 1;
  });
}

// Generation makes none for a design, and what is not entered pulls at no hold-down.
void TellOfRoofUplift(LateralRun& run) {
  constexpr WLoadType Uplift = WLoadType::WindUplift;
  const WLoadArray& loads = run.structure.loads;
  if (!run.input.features.holddowns || !loads.HasLoadType(WLoadType::WindShear) ||
      HasGenerated(run.structure, Uplift) ||
      std::ranges::all_of(run.structure.blocks, [&](const WBlock* block) { return IsLifted(run, *block); }))
    return;
  const float roofs = GetDeadLoadOnWalls(run, run.GetLevelCount(), DeadLoadOf::Others);
  RunFinding finding{
      .code = FindingCode::KindMissing, .severity = RunFinding::Severity::Warning, .subject = "wind uplift of roofs"};
  if (roofs > 0) {
    finding.subject = "wind that lifts what holds down";
    finding.values = {roofs};
  }
  AddFinding(run.results.findings, finding);
}

// Forms refuse them, files may hold them.
void TellOfNegativeLoads(LateralRun& run) {
  const auto tell = [&](bool (*isNegative)(const WLoad&), const char* subject) {
    const auto hasAny = [&](const WLoadArray& loads) {
      return std::ranges::any_of(
          loads, [&](const WLoad* load) { return load->GetOrigin() == WLoadOrigin::Entered && isNegative(*load); });
    };
    if (hasAny(run.structure.loads) ||
        std::ranges::any_of(run.structure.walls, [&](const WShearWall* wall) { return hasAny(wall->loads); }))
      AddFinding(run.results.findings,
                 {.code = FindingCode::KindMissing, .severity = RunFinding::Severity::Failure, .subject = subject});
  };
  tell(IsNegativeUplift, "negative uplift");
  tell(IsNegativeEarthquake, "negative earthquake");
}

// A parapet of 3 ft may catch more wind than the storey below it, and none can be drawn. Who enters wind on a face of
// his own knows it.
void TellOfParapets(LateralRun& run) {
  const auto isEntered = [](const WLoad* load) {
    return load->GetLoadType() == WLoadType::WindShear && load->GetOrigin() == WLoadOrigin::Entered;
  };
  if (HasGenerated(run.structure, WLoadType::WindShear) &&
      std::ranges::any_of(run.structure.blocks, &WBlock::IsFlatRoof) &&
      std::ranges::none_of(run.structure.loads, isEntered))
    AddFinding(run.results.findings,
               {.code = FindingCode::KindMissing, .severity = RunFinding::Severity::Warning, .subject = "parapets"});
}

// NBC 4.1.7.9: the wind may miss a part of the building and turn it, which from the edition of 2020 on is a load case.
// Flexible diaphragms give each line as much from the full wind.
void TellOfWindOnAPart(LateralRun& run) {
  const LayoutDesignSettings& settings = run.Settings();
  if (run.canada && !settings.IsEnvelope() && !settings.HasWindCases() && !run.structure.flexibleAnalysis &&
      run.structure.loads.HasLoadType(WLoadType::WindShear))
    AddFinding(
        run.results.findings,
        {.code = FindingCode::KindMissing, .severity = RunFinding::Severity::Warning, .subject = "wind on a part"});
}

// As wooden storeys on one of concrete are drawn: the ground is taken to shake them there. In the US a foundation as
// high may be that of cripple walls, which fail first in earthquakes.
void TellOfStoreyBelow(LateralRun& run) {
  const WStorey& lowest = run.structure.GetStorey(1);
  const float foundation = lowest.elevation - lowest.floorDepth;
  const float most = run.canada ? ToInternalLength(2, Metric, Scale::Metre) : Inches(36);
  if (HasGenerated(run.structure, WLoadType::Seismic) && foundation > most + DefaultTolerance)
    AddFinding(run.results.findings, {.code = FindingCode::KindMissing,
                                      .severity = RunFinding::Severity::Warning,
                                      .values = {foundation},
                                      .subject = "storey below the foundation"});
}

// Below the high edge of a shed roof, also above a lower roof beside it, there is often a band of windows, which can't
// be drawn.
void TellOfHighEdges(LateralRun& run) {
  const float least = ToInternalLength(2, Imperial, Scale::Foot);
  for (const WBlock* block : run.structure.blocks)
    for (const WRoofPanel& panel : block->panels) {
      if (panel.type != WRoofPanelType::Plane || !panel.IsVertical()) continue;
      float height = 0;
      for (const FaceSlice& open : CutAway(GetOutline(panel), FindCoveredParts(panel, run.structure.blocks)))
        if (open.end - open.start > least)  // else it is the overhang beside a wall
          height = std::max({height, open.high[0] - open.low[0], open.high[1] - open.low[1]});
      const int level = block->GetTopStoreyIndex();
      const auto bearsIt = [&](int wall) { return StandsOnWall(panel, *block, *run.structure.walls[wall]); };
      for (int line = 0; line < std::ssize(run.structure.lines); ++line)
        if (height > least && std::ranges::any_of(run.GetShearWalls(line, level), bearsIt))
          AddFinding(run.results.findings, {.code = FindingCode::KindMissing,
                                            .severity = RunFinding::Severity::Warning,
                                            .level = level,
                                            .line = line,
                                            .values = {height},
                                            .subject = "wall below a high edge"});
    }
}

// US: an engineer takes the speed from a map. Each risk category has one, and the speed stays when the category is
// changed, as for a fire station that begins as a copy of a house. The maps of before ASCE 7-10 had 85 or 90 mph for
// most places, where those of today have more. Nor does the service speed change with the other one.
void TellOfWindSpeeds(LateralRun& run) {
  const WWindData& wind = run.structure.site.wind;
  if (run.canada || !run.structure.loads.HasLoadType(WLoadType::WindShear)) return;
  const auto tell = [&](RunFinding finding) {
    finding.severity = RunFinding::Severity::Warning;
    AddFinding(run.results.findings, finding);
  };
  const Importance importance = run.structure.site.general.importance;
  const bool fromMap = !run.Settings().HasOlderWind() && HasGenerated(run.structure, WLoadType::WindShear);
  if (fromMap && (importance == Importance::High || importance == Importance::PostDisaster))
    tell({.code = FindingCode::KindMissing, .subject = "wind of the risk category"});
  constexpr int secondsPerHour = 3600;
  const float most = importance == Importance::Low ? 85.5f : 90.5f;
  if (fromMap && wind.speed < ToInternalLength(most, Imperial, Scale::Mile) / secondsPerHour)
    tell({.code = FindingCode::KindMissing, .subject = "wind speed of today"});
  else if (wind.GetSpeedRatio() > 1 + DefaultTolerance)
    tell({.code = FindingCode::ServiceWindStronger});
}

// Canada: the code of 2020 has accelerations for each site class, which few places have here. Who enters those of last
// year's report gets down to a third of the force.
void TellOfOlderHazard(LateralRun& run) {
  if (run.canada && run.Settings().IsNbcAtLeast(2020) && HasGenerated(run.structure, WLoadType::Seismic) &&
      IsHazardOf2015(run.structure.site.seismic, run.input.settings.buildingDefaults.location))
    AddFinding(run.results.findings, {.code = FindingCode::KindMissing,
                                      .severity = RunFinding::Severity::Warning,
                                      .subject = "accelerations of today"});
}

// US: everybody says "6 in 12", while a slope is entered in degrees. Rises in 12 give no whole ones as small.
void TellOfRoofPitch(LateralRun& run) {
  if (run.canada || !HasGenerated(run.structure, WLoadType::WindShear)) return;
  constexpr float least = 3, most = 12;
  for (const WBlock* block : run.structure.blocks) {
    const auto isRise = [&](const WRoofPanel& panel) {
      return panel.type != WRoofPanelType::Joined && panel.slope >= least && panel.slope <= most &&
             AreEqual(panel.slope, std::round(panel.slope));
    };
    const auto found = std::ranges::find_if(block->panels, isRise);
    if (!block->IsFlatRoof() && found != block->panels.end())
      return AddFinding(run.results.findings, {.code = FindingCode::KindMissing,
                                               .severity = RunFinding::Severity::Warning,
                                               .values = {found->slope},
                                               .subject = "pitch of a roof"});
  }
}

// US: the factor of the settings is for codes that allow less. Older ones let wind add a third or 40 % to values that
// did not hold it yet; those of today do.
void TellOfRaisedStrength(LateralRun& run) {
  for (const auto& [group, type, subject] :
       {std::tuple(WForceGroup::Wind, WLoadType::WindShear, "published strength in wind"),
        {WForceGroup::Seismic, WLoadType::Seismic, "published strength in earthquakes"}}) {
    const float factor = run.Settings().capacityFactor[group];
    if (factor > 1 + DefaultTolerance && run.structure.loads.HasLoadType(type))
      AddFinding(run.results.findings, {.code = FindingCode::KindMissing,
                                        .severity = RunFinding::Severity::Warning,
                                        .values = {factor},
                                        .subject = subject});
  }
}

// New walls have the first lumber of the list.
std::string FindStudsAsNew(const WStructure& structure) {
  const auto getName = [](const WMember& stud) {
    const IProduct& lumber = stud.data.product;
    return lumber.GetSpeciesName() + (lumber.GetGradeName().empty() ? "" : " " + lumber.GetGradeName());
  };
  const std::string asNew = getName(WWallStud());
  const auto isAsNew = [&](const WShearWall* wall) {
    return wall->IsShearWall() && !wall->IsProprietary() && getName(wall->studModel) == asNew;
  };
  return std::ranges::any_of(structure.walls, isAsNew) ? asNew : "";
}

// US: the first panels of the list, which are stronger than what most houses are sheathed with.
bool HasPanelsAsNew(const LateralRun& run) {
  return !run.canada && std::ranges::any_of(run.structure.walls, [](const WShearWall* wall) {
    return wall->IsShearWall() && !wall->IsProprietary() &&
           std::ranges::find(wall->sides, SheathingMaterial::StructuralI,
                             [](const SheathingSide& side) { return side.sheathing.material; }) != wall->sides.end();
  });
}

// Partitions are drawn for their weight, and new inner walls are shear walls, which take forces off the outer ones.
bool HasInnerWallsAsNew(const LateralRun& run) {
  constexpr int inner = 3;  // of the standard walls
  const WShearWall asNew(inner, run.Settings().o86Edition);
  return std::ranges::any_of(run.structure.walls, [&](const WShearWall* wall) {
    return wall->IsInterior() && wall->IsShearWall() && !wall->IsProprietary() && wall->sides == asNew.sides;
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
           load->GetMagnitude(WLoadEnd::Start) >= usual * structure.GetStorey(load->GetLevel()).height;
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

// Canada: for the code of 2020 accelerations are entered. Who has not chosen the place has the wind of another one,
// which may be half as strong; and beside those of 2 % in 50 years the tables have weaker ones. Those of 2020 are 1.3
// to 4 times as large as of 2015, on rock 0.8 to 1.3 times.
std::string FindPlaceOfWind(const LateralRun& run) {
  const BuildingDefaults& place = run.input.settings.buildingDefaults;
  const WBuildingSite& site = run.structure.site;
  if (!run.canada || !run.Settings().IsNbcAtLeast(2020) || !HasGenerated(run.structure, WLoadType::WindShear) ||
      !HasGenerated(run.structure, WLoadType::Seismic) || IsHazardOf2015(site.seismic, place.location) ||
      !AreEqual(site.wind.pressure, place.GetLocationWind(run.Settings().nbcEdition)))
    return "";
  const float least = site.seismic.siteClass >= SiteClass::C ? 1 : 0.6f, most = 6;
  const float of2015 = GetSiteValue(place.location, SiteValue::Sa05, 2015).value_or(0),
              entered = site.seismic.acceleration[1];
  const bool others = of2015 > 0 && (entered < least * of2015 || entered > most * of2015);
  return others ? GetLocationName(place.location) : "";
}

// Where a storey reaches out over the one below, walls beside one another may form one line, and their forces go down
// as if they stood on one another.
void TellOfWallsBeside(LateralRun& run) {
  for (int line = 0; line < std::ssize(run.structure.lines); ++line)
    for (int level = 2; level <= run.GetLevelCount(); ++level) {
      float farthest = 0;
      for (const int upper : run.GetShearWalls(line, level)) {
        const WShearWall& wall = *run.structure.walls[upper];
        std::optional<float> least;
        for (const int lower : run.GetShearWalls(line, level - 1)) {
          const WShearWall& below = *run.structure.walls[lower];
          if (below.GetStart() >= wall.GetEnd() || below.GetEnd() <= wall.GetStart()) continue;
          const float distance = std::abs(below.GetPlaneCoordinate() - wall.GetPlaneCoordinate());
          least = std::min(distance, least.value_or(distance));
        }
        if (least > wall.GetStudDepth()) farthest = std::max(farthest, *least);
      }
      const bool irregular = farthest > run.structure.GetStorey(level).floorDepth * (1 + DefaultTolerance);
      if (farthest > 0)
        AddFinding(run.results.findings, {.code = FindingCode::LineBeyondFace,
                                          .severity = RunFinding::Severity::Warning,
                                          .level = level,
                                          .line = line,
                                          .values = {farthest},
                                          .subject = irregular ? "walls far beside others" : "walls beside others"});
    }
}

// Of the ceilings that are generated where this is chosen.
bool HasCeilings(const WStructure& structure) {
  return std::ranges::any_of(structure.loads,
                             [](const WLoad* load) { return load->GetSourceKind() == WLoadSource::CeilingDead; });
}

// Roofs rise by whole inches in a foot, which makes none just as steep as a new one.
bool HasRoofsAsNew(const LateralRun& run) {
  const float asNew = BuildingDefaults().roofSlope;
  return HasGenerated(run.structure, WLoadType::WindShear) &&
         std::ranges::any_of(run.structure.blocks, [&](const WBlock* block) {
           return !block->IsFlatRoof() && std::ranges::any_of(block->panels, [&](const WRoofPanel& panel) {
             return panel.type == WRoofPanelType::Plane && AreEqual(panel.slope, asNew);
           });
         });
}

// Canada: of barns, workshops and shops. What blows in presses on the wall behind, too.
bool HasGatesAsNew(const LateralRun& run) {
  const float large = ToInternalLength(3, Metric, Scale::Metre);
  return run.canada && HasGenerated(run.structure, WLoadType::WindShear) &&
         run.structure.site.wind.openings == WWindData().openings &&
         std::ranges::any_of(run.structure.walls, [&](const WShearWall* wall) {
           return !wall->IsInterior() && std::ranges::any_of(wall->openings, [&](const WOpening& opening) {
             return opening.GetSpan() >= large && opening.GetHeight(WHeightOf::Mean) >= large;
           });
         });
}

// Canada: of which many are farm buildings. Their walls are mostly unlined.
void TellOfFarmsAsNew(const LateralRun& run, const auto& tell) {
  const WBuildingSite& site = run.structure.site;
  constexpr int rough = 1;
  if (!run.canada || site.general.importance != Importance::Low) return;
  if (HasGenerated(run.structure, WLoadType::WindShear) && site.wind.exposure == rough)
    tell("rough terrain: around most farms it is open, where the wind is up to 29 % stronger");
  const float weight = BuildingDefaults().gravity.exteriorWall;
  const auto isAsNew = [&](const WLoad* load) {
    return load->GetOrigin() == WLoadOrigin::Generated && load->GetSourceKind() == WLoadSource::WallOnLine &&
           AreEqual(load->GetMagnitude(WLoadEnd::Start), weight * run.structure.GetStorey(load->GetLevel()).height);
  };
  if (std::ranges::any_of(run.structure.loads, isAsNew))
    tell("outer walls of " + FormatAreaLoad(weight, {.label = true}) +
         ", which holds them down: unlined ones weigh half");
}

// Canada: on the west coast these two are mostly sold green. Nails that were driven into green lumber keep 0.8.
std::string FindSpeciesSoldGreen(const LateralRun& run) {
  const size_t nailed = LayoutDesignSettings::AtFabrication;
  if (run.canada && run.Settings().moisture[nailed] == LayoutDesignSettings().moisture[nailed])
    for (const WShearWall* wall : run.structure.walls)
      for (const char* species : {"D.Fir-L", "Hem-Fir"})
        if (wall->IsShearWall() && !wall->IsProprietary() && wall->studModel.data.product.GetSpeciesName() == species)
          return species;
  return "";
}

// What nobody entered, and what endangers many buildings where it isn't theirs.
void TellOfEntriesAsNew(LateralRun& run) {
  if (!run.input.features.holddowns) return;
  const auto tell = [&](std::string entry) {
    AddFinding(
        run.results.findings,
        {.code = FindingCode::EntriesAsNew, .severity = RunFinding::Severity::Warning, .subject = std::move(entry)});
  };
  if (HasEarthquakesAsNew(run)) {
    const WSeismicData asNew;
    const float speed = run.structure.site.wind.speed;
    if (HasGenerated(run.structure, WLoadType::WindShear) && AreEqual(speed, WWindData().speed))
      tell("wind of " + FormatSpeed(speed, IsMetric() ? Scale::Kilometre : Scale::Mile, 3600, 0, true));
    tell(Format("Ss = %.2f g and S1 = %.2f g of the site", asNew.acceleration[0], asNew.acceleration[2]));
  }
  if (HasRoofsAsNew(run))
    tell(Format("roofs of %g degrees: steeper ones catch far more wind", BuildingDefaults().roofSlope));
  if (HasGatesAsNew(run)) tell("large doors and glass fronts that are closed in storms, and resist them");
  TellOfFarmsAsNew(run, tell);
  if (const std::string studs = FindStudsAsNew(run.structure); !studs.empty())
    tell("studs of " + studs + ": weaker lumber, as S-P-F, holds less");
  else if (const std::string species = FindSpeciesSoldGreen(run); !species.empty())
    tell("lumber that is dry when it is nailed: green " + species + " (S-GRN) holds nails a fifth less");
  if (HasPanelsAsNew(run)) tell("panels of grade Structural I: usual sheathing bears up to 12 % less");
  if (HasInnerWallsAsNew(run)) tell("inner walls that resist forces, as mere partitions do not");
  if (HasDeepStudsInside(run.structure)) tell("inner studs as deep as outside: under thinner ones plates bear less");
  // Of bare wood. NBC 4.1.8.2 counts at least 0.5 kN/m2 for partitions, ASCE 7 12.7.2 10 lb/sq ft in offices.
  std::string bare;
  const auto addBare = [&](const std::string& part) { bare += (bare.empty() ? "" : ", ") + part; };
  const BuildingDefaults asNew;
  if (HasWeight(run.structure, WLoadSource::FloorDead, asNew.gravity.floor)) {
    addBare("floors of " + FormatAreaLoad(asNew.gravity.floor, {.label = true}) +
            " without stored goods and partitions that are not drawn");
    if (!HasVeneer(run.structure)) addBare("outer walls without masonry veneer");
  }
  if (HasWeight(run.structure, WLoadSource::RoofDead, asNew.gravity.roof) && !HasCeilings(run.structure))
    addBare("roofs of " + FormatAreaLoad(asNew.gravity.roof, {.label = true}) +
            " without their ceilings, terraces and rooms in them");
  if (!bare.empty()) tell("weights for earthquakes: " + bare);
  if (const std::string place = FindPlaceOfSnow(run); !place.empty())
    tell("the snow of " + place + ", while the wind is that of another place");
  if (const std::string place = FindPlaceOfWind(run); !place.empty())
    tell("the wind and the snow of " + place + ", where the accelerations Sa(T) for 2 % in 50 years are others");
}

// Earthquakes shake masonry veneer with the walls, so it is entered with their weight. But it stands on the foundation,
// and none of it holds a wall down. Without it wooden walls weigh up to half of this limit.
void RefuseVeneerOnWalls(LateralRun& run) {
  const float heaviest = Psf(30);
  if (!run.input.features.holddowns) return;
  for (const WLoad* load : run.structure.loads) {
    if (load->GetOrigin() != WLoadOrigin::Generated || load->GetSourceKind() != WLoadSource::WallOnLine) continue;
    const auto isOfWood = [&](const WShearWall* wall) {
      return !wall->IsProprietary() && wall->level == load->GetLevel() && wall->GetStoreyWallIndex() == load->GetFace();
    };
    const float weight = load->GetMagnitude(WLoadEnd::Start) / run.structure.GetStorey(load->GetLevel()).height;
    if (weight > heaviest && std::ranges::any_of(run.structure.walls, isOfWood))
      AddFinding(run.results.findings,
                 {.code = FindingCode::VeneerOnWalls, .severity = RunFinding::Severity::Failure, .values = {weight}});
  }
}

// By a setting walls are designed for each diaphragm alone. Built as for the other one they may fail.
void TellOfTwoDesigns(LateralRun& run) {
  const auto isUnlike = [](const WallResults& wall) {
    return std::ranges::any_of(DesignRows, [&](DesignRow row) {
      const WallDesign &flexible = wall.designs(row, WDiaphragmMode::Flexible),
                       &rigid = wall.designs(row, WDiaphragmMode::Rigid);
      return flexible.made && rigid.made && !IsSameDesign(flexible.construction, rigid.construction);
    });
  };
  if (!run.Settings().worstDiaphragm && std::ranges::any_of(run.results.walls, isUnlike))
    AddFinding(run.results.findings, {.code = FindingCode::KindMissing,
                                      .severity = RunFinding::Severity::Warning,
                                      .subject = "one design for both diaphragms"});
}

// Of concrete below a wooden house, for one: the site has one factor for all, and generation one weight.
void TellOfOtherSystems(LateralRun& run) {
  const auto isGenerated = [](const WLoad& load) {
    return load.GetLoadType() == WLoadType::Seismic && load.GetOrigin() == WLoadOrigin::Generated;
  };
  if (!run.structure.loads.FindMatch(isGenerated)) return;
  for (const WShearWall* wall : run.structure.walls)
    if (wall->IsProprietary())
      AddFinding(run.results.findings,
                 {.code = FindingCode::OtherSystem,
                  .severity = RunFinding::Severity::Warning,
                  .level = wall->level,
                  .subject = run.canada ? "the Rd Ro of the site (NBC 4.1.8.9)" : "the R of the site (ASCE 7 12.2.3)"});
}

// Where loads are generated for some levels or sides alone.
void TellOfBareCladding(LateralRun& run) {
  constexpr std::array<float, 2> none{};
  bool noWind = false, noSuction = false;
  for (int index = 0; index < run.structure.walls.GetSize(); ++index) {
    const WShearWall& wall = *run.structure.walls[index];
    const int line = FindLineOfWall(run.structure.lines, index);
    if (line < 0 || wall.IsInterior() || !wall.IsShearWall()) continue;
    const auto& [suction, largest] = run.results.At(line, wall.level).claddingPressure;
    noWind |= largest == none;
    noSuction |= largest != none && suction == none;
  }
  for (const auto& [isBare, subject] :
       {std::pair(noWind, "wind on the cladding of some walls"), {noSuction, "suction on the cladding of some walls"}})
    if (isBare)
      AddFinding(run.results.findings,
                 {.code = FindingCode::KindMissing, .severity = RunFinding::Severity::Warning, .subject = subject});
}

// Whoever generates loads for one of them alone has a building that passes without the other.
void TellOfMissingForces(LateralRun& run) {
  const WLoadArray& loads = run.structure.loads;
  if (!run.input.features.holddowns) return;  // by rules that ask for no loads
  const auto tellWithout = [&](WLoadType kind, const char* what) {
    if (loads.HasLoadType(kind) || run.structure.generation.missing[static_cast<size_t>(kind)]) return;  // a failure
    AddFinding(run.results.findings,
               {.code = FindingCode::KindMissing, .severity = RunFinding::Severity::Warning, .subject = what});
  };
  tellWithout(WLoadType::WindShear, "all wind loads");
  if (loads.HasLoadType(WLoadType::WindShear)) tellWithout(WLoadType::WindCladding, "wind on cladding");
  if (loads.HasLoadType(WLoadType::WindCladding)) TellOfBareCladding(run);
  tellWithout(WLoadType::Seismic, "all seismic loads");
}

// Generated loads reach all lines. Of forces that are entered for each line one is easily forgotten.
void TellOfLinesWithoutForce(LateralRun& run) {
  constexpr WDiaphragmMode Flexible = WDiaphragmMode::Flexible;
  const float least = ToInternalForce(1, Imperial, Scale::Pound);
  for (const WLoadType kind : {WLoadType::WindShear, WLoadType::Seismic}) {
    const WForceGroup group = kind == WLoadType::Seismic ? WForceGroup::Seismic : WForceGroup::Wind;
    if (!run.structure.loads.HasLoadType(kind) || HasGenerated(run.structure, kind) || !run.IsAnalysed(group, Flexible))
      continue;
    for (int level = 1; level <= run.GetLevelCount(); ++level)
      for (const int direction : {0, 1})
        for (const int line : FindResistingLines(run, direction, level, group)) {
          const auto isLoaded = [&](DesignRow row) {
            return GetGroup(row) == group && std::abs(run.results.At(line, level).force(row, Flexible)) >= least;
          };
          if (std::ranges::none_of(DesignRows, isLoaded))
            AddFinding(run.results.findings,
                       {.code = FindingCode::KindMissing,
                        .severity = RunFinding::Severity::Warning,
                        .level = level,
                        .line = line,
                        .subject = group == WForceGroup::Wind ? "wind on a line" : "earthquakes on a line"});
        }
  }
}
}  // namespace

float GetDeadLoadOnWalls(const LateralRun& run, int level, DeadLoadOf which) {
  double sum = 0;
  for (const RunLoads::Line& line : run.loads.lines)
    for (const WLoad* load : line.forces)
      if (load->GetLoadType() == WLoadType::Dead && load->GetLevel() == level &&
          load->GetStage() == WLoadStage::Given && load->GetForceKind() == WForceKind::Intensity &&
          load->GetWallPartFlag() == (which == DeadLoadOf::Walls))
        sum += load->GetTotal();
  return static_cast<float>(sum);
}

void CheckConsistency(LateralRun& run) {
  TellOfMissingForces(run);
  TellOfLinesWithoutForce(run);
  TellOfRoofUplift(run);
  TellOfParapets(run);
  TellOfWindOnAPart(run);
  TellOfStoreyBelow(run);
  TellOfHighEdges(run);
  TellOfNegativeLoads(run);
  TellOfWindSpeeds(run);
  TellOfOlderHazard(run);
  TellOfRoofPitch(run);
  TellOfRaisedStrength(run);
  JudgeCantilevers(run);
  RefuseSlenderDiaphragms(run);
  TellOfSwayingRoofs(run);
  TellOfSparedWalls(run);
  TellOfWallsBeside(run);
  TellOfEntriesAsNew(run);
  RefuseVeneerOnWalls(run);
  TellOfOtherSystems(run);
  TellOfTwoDesigns(run);
  if (run.structure.loads.HasLoadType(WLoadType::Seismic)) {
    if (!run.canada) CheckEnteredIrregularities(run);
    CheckShortPeriodLimit(run);
    CheckRedundancyAndTorsion(run);
    PermitDriftOfOneStorey(run);
  }
  // The envelope procedures have such winds in their load cases; the codes before ASCE 7 don't ask for them.
  if (!run.Settings().IsEnvelope() && !run.Settings().HasOlderWind() &&
      run.structure.loads.HasLoadType(WLoadType::WindShear))
    AddFinding(run.results.findings, {.code = FindingCode::BothDirectionsWind,
                                      .severity = RunFinding::Severity::Warning,
                                      .subject = !run.canada ? (NeedsPartialWind(run.structure, run.Settings())
                                                                    ? "ASCE 7 Figure 27.3-8, cases 3 and 4"
                                                                    : "ASCE 7 Figure 27.3-8, case 3")
                                                 : run.Settings().IsNbcAtLeast(2015) ? "NBC 4.1.7.9"
                                                                                     : "NBC 4.1.7"});
}

// Dead loads of a wall less the uplift on it, for the views.
void SplitShearLineLoads(LateralRun& run) {
  for (RunLoads::Wall& wall : run.loads.walls) {
    WLoadArray signedLoads;
    for (const WLoad* load : wall.gravity) {
      if (load->GetStage() != WLoadStage::Assembled) continue;
      WLoad& copy = *signedLoads.AddCopy(*load);
      if (load->GetLoadType() != WLoadType::WindUplift) continue;
      copy.SetLoadType(WLoadType::Dead);
      copy.Scale(-1);
    }
    wall.vertical = {};
    for (const WLoad* merged : signedLoads.MergeOverlappingLoads()) {
      WLoad& load = *wall.vertical.AddCopy(*merged);
      if (load.GetMagnitude(WLoadEnd::Start) + load.GetMagnitude(WLoadEnd::End) >= -DefaultTolerance) continue;
      load.SetLoadType(WLoadType::WindUplift);
      load.Scale(-1);
    }
  }
}
