#include "building/structure/FramingEdits.h"

#include <algorithm>
#include <cmath>

#include "building/structure/BuildingQueries.h"
#include "building/structure/JoistAreaGeneration.h"
#include "building/structure/RoofFraming.h"
#include "building/walls/StandardWalls.h"
#include "building/walls/WallFraming.h"
#include "common/units/AreaLoads.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "platform/core/Text.h"

namespace {

WPoint At(const WPoint& place, float elevation) {
  return {place.x, place.y, elevation};
}

void PlaceOnLevel(WMember& member, int level) {
  member.data.level = member.data.bearingLevel = member.data.topLevel = member.data.bottomLevel = level;
}

// Makes a beam parallel to x or y if its ends differ by no more than `slack`. Returns its ends,
// the one with the lower coordinates first.
std::pair<WPoint, WPoint> Straighten(WPoint from, WPoint to, float slack) {
  if (std::fabs(from.x - to.x) <= slack)
    to.x = from.x;
  else if (std::fabs(from.y - to.y) <= slack)
    to.y = from.y;
  if (to < from) std::swap(from, to);
  return {from, to};
}

Refusal CheckArea(const WStructure& structure, const WDiaphragm& area) {
  if (!area.IsValidShape()) return "A joist area must have three or four corners, and no three of them may be in line.";
  return structure.joistAreas.HasOverlap(area) ? Refusal("Joist areas cannot overlap.") : Refusal();
}

void ChooseJoistDirection(const WStructure& structure, WDiaphragm& area) {
  const auto span = [&](int edge) {
    area.referenceEdge = edge;
    area.RebuildFraming();
    return FindLongestSpan(structure, area);
  };
  int best = std::max(area.referenceEdge, 0);
  std::optional<float> least;
  for (int edge = 0; edge < area.cornerCount; ++edge)
    if (const auto found = span(edge); found && (!least || *found < *least - GetPlanTolerance()))
      least = found, best = edge;
  span(best);
}

}  // namespace

void SetCorners(WDiaphragm& area, WPointArray corners) {
  area.cornerCount = static_cast<int>(corners.size());
  // Areas are stored with four corners. A triangle has its first corner twice.
  if (area.cornerCount == 3) corners.push_back(corners.front());
  area.SetPoints(corners);
}

Refusal PlaceJoistArea(WStructure& structure, int area, const WPointArray& corners) {
  WDiaphragm& placed = *structure.joistAreas.GetAt(area);
  // Gives the area new corner points, since walls and other areas may share the old ones.
  SetCorners(placed, corners);
  if (!placed.IsValidShape())
    return "This change is not possible, because the corners would no longer enclose an area.";
  return structure.joistAreas.HasOverlap(placed) ? Refusal("Joist areas cannot overlap.") : Refusal();
}

WDiaphragm& AddNamed(WDiaphragmArray& areas, std::unique_ptr<WDiaphragm> area) {
  int number = areas.GetSize();
  std::string name;
  do name = Format("UD%d", ++number);
  while (areas.NameExists(name));
  RenameWithLoads(area->name, area->loads, name);
  area->label = name;
  return *areas.Add(std::move(area));
}

FramingModels::FramingModels() : joistArea(FloorArea) {
  MakeOfTimber(beam);
  MakeOfTimber(column);
}

int AddBeam(WStructure& structure, int level, const WPoint& from, const WPoint& to, const WMember& model, float slack) {
  const float elevation = GetCeilingElevation(structure, level);
  const auto [start, end] = Straighten(At(from, elevation), At(to, elevation), slack);
  if (PlanDistance(start, end) <= std::max(slack, GetPlanTolerance())) return -1;
  WMember& beam = *structure.beams.AddCopy(model);
  beam.WLine::operator=(WLine(start, end));
  beam.data.specialKind = SpecialKind::Ordinary;
  PlaceOnLevel(beam, level);
  NumberFraming(structure);
  return structure.beams.GetSize() - 1;
}

int AddColumn(WStructure& structure, int level, const WPoint& at, const WMember& model) {
  WMember& column = *structure.columns.AddCopy(model);
  column.WLine::operator=(
      WLine(At(at, structure.GetStorey(level).elevation), At(at, GetCeilingElevation(structure, level))));
  column.data.specialKind = SpecialKind::Ordinary;
  PlaceOnLevel(column, level);
  NumberFraming(structure);
  return structure.columns.GetSize() - 1;
}

void MoveBeamAcross(WMember& beam, const WPoint& to) {
  const WPoint offset = (to.InPlan() - to.InPlan().GetFootOnLine(beam)).InPlan();
  const WPoint start = beam.GetPoint1() + offset, end = beam.GetPoint2() + offset;
  beam.SetPoint1(start);
  beam.SetPoint2(end);
}

void PlaceBeam(WMember& beam, const WPoint& from, const WPoint& to) {
  const PlanSegment line = GetSegment(beam), placed{from, to};
  const float before = beam.GetPlanLength(), now = static_cast<float>(PlanDistance(from, to)),
              added = AreParallel(line, placed) ? -static_cast<float>(PlanAxis(line).Along(from)) : 0;
  beam.WLine::operator=(WLine(from, to));
  for (WLoad* load : beam.data.loads) load->FollowLength(before, now, added);
}

void PlaceBeamEnd(WMember& beam, bool isStart, const WPoint& at) {
  const PlanAxis axis(beam.GetPoint1(), beam.GetPoint2());
  isStart ? beam.SetPoint1(at) : beam.SetPoint2(at);
  // If this end has passed the other one, the user is moving the whole beam, one end at a time. The loads then keep
  // their distances from the start of the beam.
  if (axis.Along(beam.GetPoint2()) <= axis.Along(beam.GetPoint1())) return;
  const float before = static_cast<float>(axis.length), now = beam.GetPlanLength();
  for (WLoad* load : beam.data.loads) load->FollowLength(before, now, isStart ? now - before : 0);
}

bool MoveBeamEnd(WMember& beam, const WPoint& from, const WPoint& to) {
  const PlanSegment line{beam.GetPoint1(), beam.GetPoint2()};
  const bool isStart = PlanDistance(from, line.from) < PlanDistance(from, line.to);
  const double along = PlanAxis(line).Along(to), length = PlanAxis(line).length;
  if ((isStart ? length - along : along) <= GetPlanTolerance()) return false;
  PlaceBeamEnd(beam, isStart, Interpolate(line.from, line.to, along / length));
  return true;
}

void MoveColumn(WMember& column, const WPoint& to) {
  column.SetPoint1(At(to, column.GetPoint1().z));
  column.SetPoint2(At(to, column.GetPoint2().z));
}

Refusal PlaceColumnTop(WStructure& structure, WMember& column, float elevation) {
  column.SetPoint2(At(column.GetPoint2(), elevation));
  UpdateFraming(structure);
  if (std::fabs(column.GetPoint2().z - elevation) <= GetPlanTolerance()) return {};
  return "The top of this column cannot be changed, because the column extends up to the member that it supports.";
}

Refusal AddJoistArea(WStructure& structure, int level, const std::vector<WPoint>& corners, const WDiaphragm& model) {
  auto area = std::make_unique<WDiaphragm>(model);
  const float elevation = GetJoistElevation(structure, level);
  WPointArray points;
  for (const WPoint& corner : corners) points.push_back(At(corner, elevation));
  SetCorners(*area, std::move(points));
  area->level = level;
  if (!area->ValidateDrawnShape(true))
    return "A joist area must have three or four corners, and no three of them may be in line.";
  if (Refusal refusal = CheckArea(structure, *area)) return refusal;
  ChooseJoistDirection(structure, *area);
  AddNamed(structure.joistAreas, std::move(area));
  return {};
}

// Divides the floor of a level into joist areas, with joists along x or along y, whichever have the shorter spans.
static WDiaphragmArray MakeFloor(const WStructure& structure, int level, const WDiaphragm& model) {
  WDiaphragmArray best;
  float least = 0;
  for (const auto supports : {WLineOrientation::ConstantX, WLineOrientation::ConstantY}) {
    WDiaphragmArray areas;
    GenerateJoistAreas(structure.walls, level, supports, 0, model, areas);
    float longest = 0;
    for (const WDiaphragm* area : areas) longest = std::max(longest, area->GetSpan());
    if (areas.IsEmpty() || (!best.IsEmpty() && longest >= least)) continue;
    best = std::move(areas);
    least = longest;
  }
  return best;
}

float GetFloorBetweenWalls(const WStructure& structure, int level) {
  return MakeFloor(structure, level, WDiaphragm(FloorArea)).GetTotalArea();
}

Refusal AddJoistAreasFromWalls(WStructure& structure, int level, const WDiaphragm& model) {
  const WDiaphragmArray best = MakeFloor(structure, level, model);
  if (best.IsEmpty())
    return "This level has no two parallel exterior walls that face one another, so the program cannot create its "
           "joist areas. Draw the joist areas in the plan.";
  for (const WDiaphragm* area : best)
    if (Refusal refusal = AddJoistArea(structure, level, area->GetCorners(), model)) return refusal;
  return {};
}

bool FramesBuilding(const WStructure& structure) {
  constexpr int shearWallsAlone = 2;
  return structure.optionA != shearWallsAlone;
}

bool HasRoofToFrame(const WStructure& structure) {
  return !FindBareRoofs(structure).empty();
}

Refusal AddJoistAreasFromRoofs(WStructure& structure, const WDiaphragm& model) {
  const std::vector<RafterField> fields = FindRafterFields(structure);
  const std::vector<const WBlock*> bare = FindBareRoofs(structure);
  WDiaphragmArray floors;
  for (const WDiaphragm* area : structure.joistAreas)
    if (!FindRoofOf(structure, fields, *area)) floors.AddCopy(*area);
  std::vector<std::unique_ptr<WDiaphragm>> rafters;
  for (const RafterField& field : fields) {
    if (std::ranges::count(bare, field.block) == 0) continue;
    auto area = std::make_unique<WDiaphragm>(model);
    SetCorners(*area, field.corners);
    // Rafters belong to the level above the walls of their roof, so they don't overlap the joists of a ceiling.
    area->level = field.block->GetTopStoreyIndex() + 1;
    area->layout = WJoistLayout::Perpendicular;
    area->referenceEdge = area->cornerCount - 1;  // the edge at the eave
    if (floors.HasOverlap(*area)) return "Joist areas cannot overlap.";
    rafters.push_back(std::move(area));
  }
  if (rafters.empty()) return "No roof has a slope.";
  // Where a roof continues over another block, its rafters lie on those of that block. Such areas may overlap.
  for (std::unique_ptr<WDiaphragm>& area : rafters) AddNamed(structure.joistAreas, std::move(area));
  return {};
}

Refusal MoveJoistArea(WStructure& structure, int area, const WPoint& offset) {
  WDiaphragm& moved = *structure.joistAreas.GetAt(area);
  moved.MoveCorners(offset.InPlan());
  return CheckArea(structure, moved);
}

Refusal ReshapeJoistArea(WStructure& structure, int area, const WPoint& from, const WPoint& offset, float reach) {
  WDiaphragm& shaped = *structure.joistAreas.GetAt(area);
  const bool wasLargeEnough = shaped.IsLargeEnough();
  std::vector<WDiaphragm*> changed{&shaped};
  if (shaped.HasCornerAt(from, reach)) {
    // The corner moves to the pointer, even if the user took hold some distance away from it.
    const WPointArray corners = shaped.GetCorners();
    const WPoint corner =
        *std::ranges::min_element(corners, {}, [&](const WPoint& each) { return PlanDistance(each, from); });
    shaped.MoveCorner(corner, (from + offset - corner).InPlan());
  } else {
    if (shaped.WouldCrossOppositeEdge(from, offset)) return "The sides of a joist area cannot cross each other.";
    const WLine edge = shaped.GetEdges().at(shaped.FindNearestEdge(from));
    const std::vector<WDiaphragm*> neighbours = structure.joistAreas.FindSharingEdge(edge, shaped.level);
    shaped.MoveEdge(from, offset.InPlan(), 0, neighbours);
    changed.insert(changed.end(), neighbours.begin(), neighbours.end());
  }
  for (const WDiaphragm* one : changed)
    if (Refusal refusal = CheckArea(structure, *one)) return refusal;
  if (wasLargeEnough && !shaped.IsLargeEnough()) return TooNarrowArea;
  return {};
}

void RemoveParts(WStructure& structure, const std::vector<FramingPart>& parts) {
  std::vector<FramingPart> ordered = parts;
  std::ranges::sort(ordered, std::greater());
  for (const FramingPart& part : ordered) {
    switch (part.kind) {
      case FramingKind::Beam: structure.beams.DeleteAt(part.position); break;
      case FramingKind::Column: structure.columns.DeleteAt(part.position); break;
      case FramingKind::JoistArea: structure.joistAreas.DeleteAt(part.position); break;
      case FramingKind::Wall: break;
    }
  }
  NumberFraming(structure);
}

void RenameWithLoads(std::string& name, WLoadArray& loads, const std::string& now) {
  for (WLoad* load : loads)
    if (load->GetName() == name) load->SetName(now);
  name = now;
}

void NumberFraming(WStructure& structure) {
  const auto number = [](const WMemberArray& members, const char* pattern) {
    std::vector<WMember*> ordered(members.begin(), members.end());
    std::ranges::stable_sort(ordered, {}, [](const WMember* member) {
      const WPoint& start = member->GetPoint1();
      return std::tuple(member->data.level, std::trunc(start.x), -std::trunc(start.y));
    });
    int count = 0;
    for (WMember* member : ordered)
      RenameWithLoads(member->data.description, member->data.loads, Format(pattern, ++count));
  };
  number(structure.beams, "b%d");
  number(structure.columns, "c%d");
}

// Functions for loads on a single beam, column, joist area or wall.

const WLoadArray& GetLoadsOn(const WStructure& structure, FramingPart part) {
  switch (part.kind) {
    case FramingKind::Beam: return structure.beams.GetAt(part.position)->data.loads;
    case FramingKind::Column: return structure.columns.GetAt(part.position)->data.loads;
    case FramingKind::JoistArea: return structure.joistAreas.GetAt(part.position)->loads;
    case FramingKind::Wall: break;
  }
  return structure.walls.GetAt(part.position)->loads;
}
WLoadArray& GetLoadsOn(WStructure& structure, FramingPart part) {
  return const_cast<WLoadArray&>(GetLoadsOn(std::as_const(structure), part));
}

WLoad& AddLoadOn(WStructure& structure, FramingPart part, std::unique_ptr<WLoad> load) {
  switch (part.kind) {
    case FramingKind::Beam: return *structure.beams.GetAt(part.position)->AddLoad(std::move(load));
    case FramingKind::Column: return *structure.columns.GetAt(part.position)->AddLoad(std::move(load));
    case FramingKind::JoistArea: load->SetJoistArea(structure.joistAreas.GetAt(part.position)); break;
    case FramingKind::Wall: load->SetSecondOwner(structure.walls.GetAt(part.position)); break;
  }
  return *GetLoadsOn(structure, part).Add(std::move(load));
}

float GetLoadedLength(const WStructure& structure, FramingPart part) {
  if (part.kind == FramingKind::Beam) return structure.beams.GetAt(part.position)->GetPlanLength();
  return part.kind == FramingKind::Wall ? GetWallLength(*structure.walls.GetAt(part.position)) : 0;
}

void PlaceAlong(WLoad& load, float length, float start, float end) {
  const bool isPoint = load.GetDistribution() == WDistribution::Point;
  const float tolerance = GetPlanTolerance();
  if (start > end) std::swap(start, end);
  start = std::clamp(start, 0.0f, length);
  end = isPoint ? start : std::clamp(end, 0.0f, length);
  if (!isPoint && end - start <= tolerance) return;
  load.SetStart(start);
  load.SetEnd(end);
  load.SetLocations(start, end);
  load.SetFullLength(!isPoint && start <= tolerance && end >= length - tolerance);
}

std::vector<float> GetForcePlaces(const WLoad& load, float length) {
  const float start = load.GetStart(), apart = load.GetTributaryWidth(), tolerance = GetPlanTolerance();
  std::vector<float> places{start};
  if (apart <= tolerance) return places;
  float next = start + apart;
  // The beam was shortened so far that the first force lies before its start. The other forces keep their places.
  if (start < -tolerance) {
    next = std::fmod(start, apart);
    if (next < -tolerance) next += apart;
  }
  for (int i = 0; next + static_cast<float>(i) * apart <= length + tolerance; ++i)
    places.push_back(std::clamp(next + static_cast<float>(i) * apart, 0.0f, length));
  return places;
}

WLoad& AddUsualLoad(WStructure& structure, FramingPart part, WMemberLoadType type) {
  auto load = std::make_unique<WLoad>(WLoadOrigin::Entered);
  load->SetMemberLoadType(type);
  load->SetLoadType(LoadTypeOf(type));
  const auto name = [&](const std::string& of, WExtentKind extent, int level) {
    load->SetName(of);
    load->SetExtentKind(extent);
    load->SetLevel(level);
  };
  switch (part.kind) {
    case FramingKind::Beam: {
      const WMember& beam = *structure.beams.GetAt(part.position);
      name(beam.data.description, WExtentKind::Beam, beam.data.level);
      break;
    }
    case FramingKind::Column: {
      const WMember& column = *structure.columns.GetAt(part.position);
      name(column.data.description, WExtentKind::Column, column.data.level);
      load->SetDistribution(WDistribution::Point);
      load->SetOrientation(WLoadOrientation::Axial);
      load->SetMagnitudes(ToInternalForce(1000, Imperial, Scale::Pound));
      load->SetLocations(column.GetLength(), column.GetLength());
      return AddLoadOn(structure, part, std::move(load));
    }
    case FramingKind::JoistArea: {
      const WDiaphragm& area = *structure.joistAreas.GetAt(part.position);
      name(area.name, WExtentKind::RoofArea, area.level);
      load->SetDistribution(WDistribution::Area);
      load->SetMagnitudes(Psf(100));
      return AddLoadOn(structure, part, std::move(load));
    }
    case FramingKind::Wall: {
      const WShearWall& wall = *structure.walls.GetAt(part.position);
      name(wall.name, WExtentKind::Wall, wall.level);
      break;
    }
  }
  const float length = GetLoadedLength(structure, part);
  load->SetDistribution(WDistribution::Line);
  load->SetMagnitudes(ToInternalForce(200, Imperial, Scale::Pound) / ToInternalLength(1, Imperial, Scale::Foot));
  PlaceAlong(*load, length, 0, length);
  return AddLoadOn(structure, part, std::move(load));
}
