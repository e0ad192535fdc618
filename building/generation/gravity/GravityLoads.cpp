#include "building/generation/gravity/GravityLoads.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <map>
#include <optional>
#include <set>

#include "building/blocks/BlockPieces.h"
#include "building/blocks/CoveredRoofs.h"
#include "building/lateral/FindingCode.h"
#include "building/site/SiteWind.h"
#include "building/site/WSeismicSite.h"
#include "building/structure/LevelOutline.h"
#include "building/walls/WallFraming.h"
#include "common/units/AreaLoads.h"
#include "common/units/Numerics.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"

namespace {
bool IsSurfaceLoad(const WLoad& load) {
  return load.GetOrigin() == WLoadOrigin::Generated &&
         (load.GetLoadType() == WLoadType::BuildingMass || load.GetLoadType() == WLoadType::Live);
}

void DeleteLoads(WLoadArray& loads, bool (*isReplaced)(const WLoad&)) {
  for (int i = loads.GetSize() - 1; i >= 0; --i)
    if (isReplaced(*loads.GetAt(i))) loads.DeleteAt(i);
}

struct Surface {
  WLoadSource source = WLoadSource::FloorDead;
  std::string name;
  int level = 1, block = -1;
  float load = 0;  // weight of the surface per area
  WLoadType type = WLoadType::BuildingMass;
};

// Returns the plan of a roof with its overhangs. There is no overhang where the roof joins that of a
// neighbour or continues over the next block.
PlanRect GetRoofPlan(const WBlockArray& blocks, const WBlock& block) {
  PlanRect plan = GetPlan(block);
  const auto reach = [&](Side side) {
    const WRoofPanel& panel = block.panels[side];
    return panel.type == WRoofPanelType::Joined || FindNextUnderRoof(blocks, block, side) ? 0 : panel.overhang;
  };
  plan.low[0] -= reach(Side::West), plan.low[1] -= reach(Side::South);
  plan.high[0] += reach(Side::East), plan.high[1] += reach(Side::North);
  return plan;
}

// Returns the floor that carries the storey above. Where two blocks overlap, the first one has the floor.
std::vector<PlanRect> GetFloor(const WStructure& structure, const LevelOutline& above, int level, int block) {
  const PlanRect plan = GetPlan(*structure.blocks.GetAt(block));
  std::vector<PlanRect> others = above.FindOpenGround(plan);
  for (int other = 0; other < block; ++other)
    if (structure.blocks.GetAt(other)->GetTopStoreyIndex() > level)
      others.push_back(GetPlan(*structure.blocks.GetAt(other)));
  return CutOut(plan, others);
}

float GetSteepestSlope(const WBlock& block) {
  float steepest = 0;
  for (const WRoofPanel& panel : block.panels)
    if (panel.type != WRoofPanelType::Joined && !panel.IsVertical()) steepest = std::max(steepest, panel.slope);
  return steepest;
}

// True if the roof of block `one` covers the area where two roofs of the same storey overlap: the steeper one
// does, since it weighs more per plan area.
bool HasSurfaceBefore(const WBlockArray& blocks, int one, int other) {
  const float slope = GetSteepestSlope(*blocks.GetAt(one)), others = GetSteepestSlope(*blocks.GetAt(other));
  return AreEqual(slope, others) ? one < other : slope > others;
}

// Returns the parts of `plan` that lie under the roof of this block. Leaves out what higher blocks cover, and the
// overhangs that would lie on the roof of a neighbour of the same height.
std::vector<PlanRect> GetUnderRoof(const WStructure& structure, int level, int block, const PlanRect& plan) {
  std::vector<PlanRect> others;
  for (int other = 0; other < structure.blocks.GetSize(); ++other) {
    const int top = structure.blocks.GetAt(other)->GetTopStoreyIndex();
    if (other == block || top < level) continue;
    const PlanRect there = GetPlan(*structure.blocks.GetAt(other));
    const bool hasAll = top > level || HasSurfaceBefore(structure.blocks, other, block);
    for (const PlanRect& part : hasAll ? std::vector{there} : CutOut(there, {GetPlan(*structure.blocks.GetAt(block))}))
      others.push_back(part);
  }
  return CutOut(plan, others);
}

// Returns the part of a convex outline that lies within a rectangle.
WPointArray ClipTo(const PlanRect& within, WPointArray outline) {
  for (const int axis : {0, 1}) {
    for (const bool high : {false, true}) {
      const float edge = high ? within.high.at(axis) : within.low.at(axis);
      const auto getRoom = [&](const WPoint& point) { return high ? edge - point[axis] : point[axis] - edge; };
      WPointArray left;
      for (size_t i = 0; i < outline.size(); ++i) {
        const WPoint &from = outline[i], &to = outline[(i + 1) % outline.size()];
        const float before = getRoom(from), after = getRoom(to);
        if (before >= 0) left.push_back(from);
        if (before * after >= 0) continue;
        const float share = before / (before - after);
        WPoint crossing;
        for (const int each : {0, 1, 2}) crossing[each] = std::lerp(from[each], to[each], share);
        left.push_back(crossing);
      }
      outline = std::move(left);
    }
  }
  return outline;
}

constexpr const char* WallPrefix = "Wall ";
std::string GetLoadName(const WShearWall& wall) {
  return WallPrefix + wall.GetBaseName();
}

class SurfaceLoads {
 public:
  SurfaceLoads(WStructure& structure, const GravityChoice& choice) : structure_(structure), choice_(choice) {}

  // Adds the mass of a wall: the upper half on its own level, the lower half on the level below. The ground
  // carries the lower half of the lowest storey.
  void AddWall(const WShearWall& wall) {
    const float load = GetLoad(wall.IsInterior() ? GravityKind::InteriorWall : GravityKind::ExteriorWall) *
                       structure_.GetStorey(wall.level).height / 2;
    if (load <= 0) return;
    const bool alongY = wall.GetOrientation() == WLineOrientation::ConstantX;
    const WFaceIndex own = wall.GetStoreyWallIndex();
    const WFaceIndex face = own != WFaceIndex::None ? own : alongY ? WFaceIndex::West : WFaceIndex::South;
    WLine line;
    line.Set(alongY ? WLineOrientation::ConstantX : WLineOrientation::ConstantY, GetLoadedPlane(wall), wall.GetStart(),
             wall.GetEnd());
    const std::string name = GetLoadName(wall);
    const float mass = load * GetWallLength(wall) / wall.GetLength();  // a skew wall is longer than its extent along x
    Add({WLoadSource::WallSelfWeight, name, wall.level}, face, line, mass, mass);
    if (wall.level > 1) Add({WLoadSource::WallAbove, name, wall.level - 1}, face, line, mass, mass);
  }

  void Make() {
    for (const WShearWall* wall : structure_.walls) AddWall(*wall);
    const std::vector<LevelOutline> outlines = FindOutlines(structure_);
    for (int level = 1; level <= structure_.GetLevelCount(); ++level) {
      for (int block = 0; block < structure_.blocks.GetSize(); ++block) {
        const int top = structure_.blocks.GetAt(block)->GetTopStoreyIndex();
        if (top > level) AddFloor(level, block, outlines.at(static_cast<size_t>(level)));
        if (top == level) AddRoof(level, block);
      }
    }
  }

 private:
  float GetLoad(GravityKind kind) const {
    return choice_.preferences.IsGravityKindSelected(kind) ? choice_.preferences.GetGravityIntensity(kind) : 0;
  }

  WLoad& Add(const Surface& surface, WFaceIndex face, const WLine& line, float atStart, float atEnd) {
    WLoad& load = *structure_.loads.AddNew();
    load.InitGeneratedDeadLoad(surface.source);
    load.SetLoadType(surface.type);
    if (surface.type == WLoadType::Live) load.SetMemberLoadType(WMemberLoadType::Live);
    load.SetName(surface.name);
    load.SetLevel(surface.level);
    load.SetBlockIndex(surface.block);
    load.SetFace(face);
    load.GetLine() = line;
    load.SetMagnitudes(atStart, atEnd);
    return load;
  }

  void AddPlan(const Surface& surface, const PlanRect& plan) {
    if (surface.load <= 0) return;
    for (const Side side : Sides) {
      const int along = Axis(side), across = 1 - along;
      WLine edge;
      edge.Set(along == 0 ? WLineOrientation::ConstantY : WLineOrientation::ConstantX,
               Sign(side) > 0 ? plan.high[across] : plan.low[across], plan.low[along], plan.high[along]);
      const float load = surface.load * plan.GetExtent(across) / 2;
      Add(surface, side, edge, load, load);
    }
  }

  void AddFloor(int level, int block, const LevelOutline& above) {
    const WBlock& own = *structure_.blocks.GetAt(block);
    // The share of the live load that is present in an earthquake, for P-delta effects.
    // The engineer enters the live load itself.
    const float liveShare = IsCanada() ? 0.5f : 0.75f;
    const Surface floor{WLoadSource::FloorDead, own.name + " Floor", level, block, GetLoad(GravityKind::Floor)};
    const Surface live{WLoadSource::None, own.name + " Live", level, block, GetLoad(GravityKind::Live) * liveShare,
                       WLoadType::Live};
    for (const PlanRect& part : GetFloor(structure_, above, level, block)) {
      AddPlan(floor, part);
      AddPlan(live, part);
    }
  }

  void AddRoof(int level, int block) {
    const WBlock& own = *structure_.blocks.GetAt(block);
    const Surface ceiling{WLoadSource::CeilingDead, own.name + " Ceiling", level, block, GetLoad(GravityKind::Ceiling)};
    for (const PlanRect& part : GetUnderRoof(structure_, level, block, GetPlan(own))) AddPlan(ceiling, part);

    const bool byPlan = own.IsFlatRoof() || choice_.preferences.simpleRoofLoads;
    const Surface roof{WLoadSource::RoofDead, own.name + " Roof", level, block, GetLoad(GravityKind::Roof)};
    const Surface snow{WLoadSource::Snow, own.name + " Snow", level, block, GetSeismicSnow(choice_)};
    for (const PlanRect& part : GetUnderRoof(structure_, level, block, GetRoofPlan(structure_.blocks, own))) {
      if (byPlan) AddPlan(roof, part);
      AddPlan(snow, part);
    }
    if (own.IsFlatRoof()) return;
    const Surface gable{WLoadSource::GableEnd, own.name + " Gable", level, block, GetLoad(GravityKind::ExteriorWall)};
    for (const WRoofPanel& panel : own.panels) {
      if (panel.type == WRoofPanelType::Joined)
        AddGable(own, panel, gable, FindRoofsBeside(structure_.blocks, panel));
      else if (panel.IsVertical() && !FindNextUnderRoof(structure_.blocks, own, panel.side))
        AddGable(own, panel, gable, FindRoofsAgainst(structure_.blocks, panel));
      else if (!panel.IsVertical() && !byPlan)
        AddPanel(own, panel, roof);
    }
  }

  static WLine GetEdge(const WBlock& block, Side side, const WPanelStretch& stretch) {
    WLine edge;
    edge.Set(Axis(side) == 0 ? WLineOrientation::ConstantY : WLineOrientation::ConstantX, block.GetSideCoordinate(side),
             stretch.start, stretch.end);
    return edge;
  }

  // Adds the mass of a gable wall, without the parts that neighbouring roofs cover.
  void AddGable(const WBlock& block, const WRoofPanel& panel, const Surface& wall,
                const std::vector<FaceOutline>& neighbours) {
    if (wall.load <= 0) return;
    for (const FaceSlice& part : CutAway(GetOutline(panel), neighbours))
      Add(wall, panel.side, GetEdge(block, panel.side, {part.start, part.end}),
          wall.load * (part.high[0] - part.low[0]), wall.load * (part.high[1] - part.low[1]));
  }

  // Returns the parts of a panel that no higher block and no other roof of the same height covers.
  std::vector<WRoofPanel> GetOpenParts(const WRoofPanel& panel, int level, int block) const {
    const WPointArray outline = panel.GetPoints();
    if (outline.empty()) return {};
    PlanRect around{{outline[0].x, outline[0].y}, {outline[0].x, outline[0].y}};
    for (const WPoint& corner : outline)
      for (const int axis : {0, 1}) {
        around.low.at(axis) = std::min(around.low.at(axis), corner[axis]);
        around.high.at(axis) = std::max(around.high.at(axis), corner[axis]);
      }
    for (const Side side : Sides) {
      if (!FindNextUnderRoof(structure_.blocks, *panel.block, side)) continue;
      const size_t axis = 1 - Axis(side);
      const float end = panel.block->GetSideCoordinate(side);
      (Sign(side) > 0 ? around.high : around.low).at(axis) = end;  // no overhang between the blocks
    }
    std::vector<WRoofPanel> parts;
    for (const PlanRect& open : GetUnderRoof(structure_, level, block, around))
      parts.emplace_back(panel).SetPoints(ClipTo(open, outline));
    return parts;
  }

  // Adds the mass of a sloped roof panel, once for each direction. For one direction it lies along the eave of the
  // panel. For the other direction half of it lies along each of the two adjacent sides of the block.
  void AddPanel(const WBlock& block, const WRoofPanel& panel, const Surface& roof) {
    if (roof.load <= 0) return;
    const float load = roof.load / std::cos(DegreesToRadians(panel.slope));
    const int along = Axis(panel.side);
    for (const WRoofPanel& part : GetOpenParts(panel, roof.level, roof.block)) {
      const auto add = [&](int axis, Side side, float share) {
        for (const WPanelStretch& stretch : part.GetStretches(axis, 1 - axis))
          Add(roof, side, GetEdge(block, side, stretch), share * load * stretch.atStart, share * load * stretch.atEnd);
      };
      add(along, panel.side, 1);
      for (const Side beside : {Next(panel.side), Previous(panel.side)}) add(1 - along, beside, 0.5f);
    }
  }

  WStructure& structure_;
  const GravityChoice& choice_;
};
}  // namespace

bool CountsSnow(const WBuildingSite& site, const LayoutDesignSettings& settings) {
  constexpr int categoryA = 0;
  return !settings.HasAsceEarthquakes() || WSeismicSite(site, settings).GetDesignCategory() != categoryA;
}

float GetSeismicSnowShare(const WBuildingSite& site, const LayoutParts& settings) {
  const float share = settings.buildingDefaults.gravity.snowShare;
  if (settings.design.designCode != LateralCode::NBC) return share;
  // Uses the importance factor for wind, which equals that for snow. A factor
  // below 1 doesn't reduce the weight of snow.
  return share * std::max(GetWindImportance(site.general.importance, LimitState::Ultimate), 1.0f);
}

float GetLeastSeismicSnow() {
  return IsCanada() ? DefaultTolerance : Psf(30);
}

float GetSeismicSnow(const GravityChoice& choice) {
  if (!choice.preferences.IsGravityKindSelected(GravityKind::Snow)) return 0;
  const float snow = choice.preferences.GetGravityIntensity(GravityKind::Snow), least = GetLeastSeismicSnow();
  const bool counts = choice.code == LateralCode::NBC || snow > least || AreEqual(snow, least);
  return counts ? snow * choice.snowShare : 0;
}

bool LacksSnow(const WStructure& structure, const WLoadGenerationPreferences& preferences,
               const LayoutDesignSettings& settings) {
  const float snow = preferences.GetGravityIntensity(GravityKind::Snow);
  if (!CountsSnow(structure.site, settings) || (!IsCanada() && snow < GetLeastSeismicSnow())) return false;
  if (IsCanada() && snow < Kilopascals(0.2f)) return true;
  for (int level = 1; level <= structure.GetLevelCount(); ++level)
    if (GetWeightFrom(structure, level, WLoadSource::Snow) > 0) return false;
  return true;
}

RunFinding TellOfMissingSnow(const WLoadGenerationPreferences& preferences) {
  return {.code = FindingCode::SnowLeftOut,
          .severity = RunFinding::Severity::Warning,
          .values = {preferences.GetGravityIntensity(GravityKind::Snow), GetLeastSeismicSnow()},
          .detail = IsCanada() ? FindingDetail::ByNbc : FindingDetail::None};
}

RunFindings TellOfMissingWeights(const WStructure& structure, const WLoadGenerationPreferences& preferences) {
  const bool entered = structure.loads.FindMatch([](const WLoad& load) {
    return load.GetLoadType() == WLoadType::BuildingMass && load.GetOrigin() == WLoadOrigin::Entered;
  }) != nullptr;
  RunFindings findings;
  // The user is warned of weights below 2 psf: such a number was probably entered in kN/m2, where 0.5 is a usual value.
  const float least = Psf(2);
  for (const auto& [kind, subject] : {std::pair(GravityKind::Floor, "floors"),
                                      {GravityKind::ExteriorWall, "exterior walls"},
                                      {GravityKind::Roof, "roofs"}})
    if (!entered && (!preferences.IsGravityKindSelected(kind) || preferences.GetGravityIntensity(kind) < least) &&
        (kind != GravityKind::Floor || structure.GetLevelCount() > 1))
      findings.push_back(
          {.code = FindingCode::WeightLeftOut, .severity = RunFinding::Severity::Warning, .subject = subject});
  return findings;
}

RunFindings TellOfMissingDeadLoads(const WStructure& structure, const WLoadGenerationPreferences& preferences) {
  RunFindings findings;
  if (!preferences.wallLineDeadLoads) return findings;  // the user has chosen to leave these loads out
  for (const auto& [kind, subject] :
       {std::pair(GravityKind::ExteriorWall, "exterior walls"), {GravityKind::InteriorWall, "interior walls"}}) {
    const auto isLoaded = [&](const WShearWall* wall) {
      return wall->IsInterior() == (kind == GravityKind::InteriorWall) && wall->lineLoad > 0;
    };
    if (!preferences.IsGravityKindSelected(kind) && std::ranges::any_of(structure.walls, isLoaded))
      findings.push_back(
          {.code = FindingCode::DeadLoadLeftOut, .severity = RunFinding::Severity::Warning, .subject = subject});
  }
  return findings;
}

std::vector<PlanRect> GetWeightAreas(const WStructure& structure, int level) {
  const std::vector<LevelOutline> outlines = FindOutlines(structure);
  std::vector<PlanRect> areas;
  for (int block = 0; block < structure.blocks.GetSize(); ++block) {
    const int top = structure.blocks.GetAt(block)->GetTopStoreyIndex();
    if (top < level) continue;
    const std::vector<PlanRect> parts =
        top > level ? GetFloor(structure, outlines.at(static_cast<size_t>(level)), level, block)
                    : GetUnderRoof(structure, level, block, GetPlan(*structure.blocks.GetAt(block)));
    areas.insert(areas.end(), parts.begin(), parts.end());
  }
  return areas;
}

void MakeSurfaceLoads(WStructure& structure, const GravityChoice& choice) {
  DeleteLoads(structure.loads, IsSurfaceLoad);
  SurfaceLoads(structure, choice).Make();
}

// Adds the dead loads of a wall: its own weight, and the line load that the user entered for
// it. `onlyEntered`: adds only the line load.
static void AddDeadLoads(WStructure& structure, const WShearWall& wall, const WLoadGenerationPreferences& preferences,
                         bool onlyEntered = false) {
  const GravityKind kind = wall.IsInterior() ? GravityKind::InteriorWall : GravityKind::ExteriorWall;
  if (!preferences.IsGravityKindSelected(kind)) return;
  const auto add = [&](float intensity, bool ofWall) {
    if (intensity <= 0) return;
    WLoad& load = *structure.loads.AddNew();
    load.InitGeneratedDeadLoad(ofWall ? WLoadSource::WallOnLine : WLoadSource::None);
    load.SetLoadType(WLoadType::Dead);
    if (ofWall) load.SetStage(WLoadStage::Apart);
    load.SetWallPartFlag(ofWall);
    load.SetName(GetLoadName(wall));
    load.SetLevel(wall.level);
    load.SetFace(wall.GetStoreyWallIndex());
    load.GetLine().Set(wall.GetOrientation(), GetLoadedPlane(wall), wall.GetStart(), wall.GetEnd());
    load.SetMagnitudes(intensity);
  };
  if (preferences.wallSelfWeightOnWalls && !onlyEntered)
    add(preferences.GetGravityIntensity(kind) * structure.GetStorey(wall.level).height, true);
  if (preferences.wallLineDeadLoads) add(wall.lineLoad, false);
}

void MakeWallDeadLoads(WStructure& structure, const WLoadGenerationPreferences& preferences) {
  DeleteLoads(structure.loads, [](const WLoad& load) {
    return load.GetOrigin() == WLoadOrigin::Generated && load.GetLoadType() == WLoadType::Dead;
  });
  for (const WShearWall* wall : structure.walls) AddDeadLoads(structure, *wall, preferences);
}

namespace {
// The place of a wall, rounded so that equal places compare as equal.
struct WallPlace {
  int level = 0;
  bool alongY = false;
  std::array<long, 3> line{};  // coordinates of the wall's plane, its start and its end
  auto operator<=>(const WallPlace&) const = default;
};
WallPlace MakePlace(int level, WLineOrientation orientation, float plane, float start, float end) {
  const auto round = [](float place) { return std::lround(place * 16); };
  const bool alongY = orientation == WLineOrientation::ConstantX;  // a skew wall has its mass along x
  return {level, alongY, {round(plane), round(start), round(end)}};
}

struct WeighingWall {
  WallPlace place;
  bool interior = false;
  float lineLoad = 0;
  auto operator<=>(const WeighingWall&) const = default;
};
WeighingWall Weigh(const WShearWall& wall) {
  return {MakePlace(wall.level, wall.GetOrientation(), GetLoadedPlane(wall), wall.GetStart(), wall.GetEnd()),
          wall.IsInterior(), wall.lineLoad};
}
std::set<WeighingWall> Weigh(const WWallArray& walls) {
  std::set<WeighingWall> weighing;
  for (const WShearWall* wall : walls) weighing.insert(Weigh(*wall));
  return weighing;
}
// True if `walls` has a wall of the same kind (interior or exterior) in the same place. Their line loads may differ.
bool Stands(const std::set<WeighingWall>& walls, WeighingWall wall) {
  wall.lineLoad = std::numeric_limits<float>::lowest();
  const auto next = walls.lower_bound(wall);
  return next != walls.end() && next->place == wall.place && next->interior == wall.interior;
}

bool IsMassOfWall(const WLoad& load) {
  return load.GetSourceKind() == WLoadSource::WallSelfWeight || load.GetSourceKind() == WLoadSource::WallAbove;
}
// Returns the place of the wall whose weight this load is; nothing if the load isn't the generated weight of a wall.
std::optional<WallPlace> FindWallOf(const WLoad& load) {
  if (load.GetOrigin() != WLoadOrigin::Generated) return {};
  if (load.GetLoadType() != WLoadType::Dead && !IsMassOfWall(load)) return {};
  const int level = load.GetLevel() + (load.GetSourceKind() == WLoadSource::WallAbove ? 1 : 0);
  return MakePlace(level, load.GetLineOrientation(), load.GetConstant(), load.GetStart(), load.GetEnd());
}

// Gives the loads of walls the present wall names: adding or deleting one wall renumbers the others.
void NameLoadsAfterWalls(WStructure& structure) {
  std::map<WallPlace, std::string> names;
  for (const WShearWall* wall : structure.walls) names[Weigh(*wall).place] = GetLoadName(*wall);
  for (WLoad* load : structure.loads) {
    const auto place = FindWallOf(*load);
    const auto name = place ? names.find(*place) : names.end();
    if (name != names.end() && load->GetName().starts_with(WallPrefix)) load->SetName(name->second);
  }
}

bool ReplaceLoadsOfWalls(const WWallArray& before, WStructure& structure, const WLoadGenerationPreferences& forDead,
                         const WLoadGenerationPreferences& forMasses) {
  const std::set<WeighingWall> former = Weigh(before), present = Weigh(structure.walls);
  if (former == present) return false;
  const bool hadMasses = structure.loads.FindMatch([](const WLoad& load) {
    return load.GetOrigin() == WLoadOrigin::Generated && load.GetLoadType() == WLoadType::BuildingMass;
  });
  std::set<WallPlace> left, loadedAnew;
  for (const WeighingWall& wall : former)
    if (!present.contains(wall)) (Stands(present, wall) ? loadedAnew : left).insert(wall.place);
  for (int i = structure.loads.GetSize() - 1; i >= 0; --i) {
    const WLoad& load = *structure.loads.GetAt(i);
    const bool wasEntered = load.GetLoadType() == WLoadType::Dead && load.GetSourceKind() == WLoadSource::None;
    const auto place = FindWallOf(load);
    if (place && (left.contains(*place) || (wasEntered && loadedAnew.contains(*place)))) structure.loads.DeleteAt(i);
  }

  // Finds the walls that already have loads. If the whole building was moved,
  // all have: their loads have moved with them.
  std::set<WallPlace> withDead, withMass;
  for (const WLoad* load : structure.loads)
    if (const auto place = FindWallOf(*load)) (IsMassOfWall(*load) ? withMass : withDead).insert(*place);
  for (const WShearWall* wall : structure.walls) {
    const WeighingWall own = Weigh(*wall);
    if (former.contains(own)) continue;
    if (loadedAnew.contains(own.place)) {
      AddDeadLoads(structure, *wall, forDead, /*onlyEntered=*/true);
      continue;
    }
    if (!withDead.contains(own.place)) AddDeadLoads(structure, *wall, forDead);
    if (hadMasses && !withMass.contains(own.place)) SurfaceLoads(structure, {forMasses}).AddWall(*wall);
  }
  return true;
}
}  // namespace

bool FollowWalls(const WStructure& before, WStructure& structure, const WLoadGenerationPreferences& forDead,
                 const WLoadGenerationPreferences& forMasses) {
  const bool changed = ReplaceLoadsOfWalls(before.walls, structure, forDead, forMasses);
  if (changed) SpreadSeismicLoadsAnew(before, structure);
  NameLoadsAfterWalls(structure);
  return changed;
}
