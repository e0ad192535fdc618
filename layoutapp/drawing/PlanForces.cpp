// Shows the forces on the plan of a level: loads, the shear lines that resist them, and the centres of both.
#include <algorithm>
#include <cmath>
#include <set>

#include "building/generation/gravity/GravityLoads.h"
#include "building/lines/LineQueries.h"
#include "building/structure/BuildingQueries.h"
#include "building/walls/WallFraming.h"
#include "common/units/QuantityText.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "layoutapp/drawing/LoadArrows.h"
#include "layoutapp/drawing/LoadSymbols.h"
#include "layoutapp/drawing/PlanDrawing.h"
#include "platform/core/Text.h"

namespace {

using enum ItemColour;

constexpr ItemStyle LineStyle{Grey, Shade::Dark}, SelectedLineStyle{Red}, SelectedFaceStyle{Orange}, MarkStyle{Blue},
    AreaStyle{Magenta, Shade::Dark};

std::set<int> FindSelectedLines(const DrawingInput& input) {
  std::set<int> lines;
  for (const int wall : input.selection.walls)
    if (const int line = FindLineOfWall(input.content.structure.lines, wall); line >= 0) lines.insert(line);
  return lines;
}

struct Extent {
  WPoint low, high;
};
// Returns the extent of the walls on this level and the one below.
Extent GetWallExtent(const DrawingInput& input) {
  Extent extent;
  bool any = false;
  for (const WShearWall* wall : input.content.structure.walls) {
    if (wall->level != input.content.level && wall->level != input.content.level - 1) continue;
    for (const WPoint& end : {wall->GetLowEnd().InPlan(), wall->GetHighEnd().InPlan()}) {
      extent.low = any ? extent.low.Min(end) : end;
      extent.high = any ? extent.high.Max(end) : end;
      any = true;
    }
  }
  return extent;
}

// --- the centres of loads and of rigidity ---

// Returns the analysis that the plan shows, or null if there are no loads in this direction.
const LevelAnalysis* FindShownAnalysis(const DrawingInput& input, int direction) {
  const StoreyResults& storey = input.results->storeys.at(input.content.level - 1);
  const WLateralCase shown = input.MakeFilter(LoadDisplay::Plan).GetLateralCase(GetLineOrientation(direction));
  const WForceGroup group = GetGroupOfCase(shown);
  const CaseSides sides = GetSides(shown, direction);
  const bool minimum = input.ShowsMinimumLoads(), partial = input.ShowsPartialLoads();
  const LevelAnalysis* found = nullptr;
  for (const LevelAnalysis& analysis : storey.levelAnalyses) {
    const ForceCase& force = analysis.force;
    if (force.direction != direction || force.diaphragm != WDiaphragmMode::Rigid ||
        force.level != WForceLevel::Design || IsNearZero(analysis.total))
      continue;
    if (group != WForceGroup::Both && force.GetGroup() != group) continue;
    if (sides.count > 0 && force.side != sides.sides[0]) continue;
    if (group == WForceGroup::Wind &&
        (minimum != (force.lateral == WLateralCase::Minimum) || partial != (force.lateral == WLateralCase::Partial)))
      continue;
    // Prefers the analysis of the shown load case, then the one with the largest force. Only the low-rise methods have
    // a load case for each corner of the building, so other methods may lack one for the shown corner.
    const auto getRank = [&](const LevelAnalysis& each) {
      return std::pair(each.force.lateral == shown, std::abs(each.total));
    };
    if (!found || getRank(analysis) > getRank(*found)) found = &analysis;
  }
  return found;
}

void AddMark(ShownPicture& picture, const char* label, const WPoint& at, TextSide side) {
  picture.Add(ShownArrow{.item = ShownItem::Mark,
                         .from = at,
                         .to = at,
                         .headTo = ArrowHead::Dot,
                         .size = SymbolSize::Greater,
                         .style = MarkStyle});
  picture.Add(ShownText{
      .item = ShownItem::Mark, .text = label, .anchor = at, .side = side, .style = MarkStyle, .needed = true});
}

}  // namespace

bool AsksForDesign(const DrawingInput& input, LoadOption option) {
  return IsUSA() && input.content.action == LayoutAction::Loads &&
         input.Shows(LoadDisplay::Plan, LoadOption::Seismic) && input.Shows(LoadDisplay::Plan, option);
}
bool ShowsDiaphragmForces(const DrawingInput& input) {
  return AsksForDesign(input, LoadOption::DiaphragmForces) && input.results && input.results->designed;
}
bool ShowsCollectorForces(const DrawingInput& input) {
  return AsksForDesign(input, LoadOption::CollectorForces) && input.results && input.results->designed;
}

// Returns the ratio of the diaphragm's design force to the seismic force of the level. It
// is 1 in seismic design categories A and B.
float GetDiaphragmRatio(const DrawingInput& input, WLineOrientation loaded) {
  constexpr int categoryB = 1;
  const size_t level = static_cast<size_t>(input.content.level - 1);
  const SeismicForces& seismic = input.results->seismic;
  if (seismic.category <= categoryB || level >= seismic.storeys.size()) return 1;
  // Index of the seismic forces perpendicular to the loaded face.
  const size_t direction = loaded == WLineOrientation::ConstantY ? 0 : 1;
  const float force = seismic.storeys[level].directions[direction].force;
  const float design = input.results->storeys.at(level).diaphragm[direction].design;
  return IsNearZero(force) || design <= 0 ? 1 : design / force;
}

std::string DescribeTorsion(const DrawingInput& input) {
  const bool partial = input.Shows(LoadDisplay::Plan, LoadOption::Wind) && input.ShowsPartialLoads();
  const bool rigid = input.MakeFilter(LoadDisplay::Plan).GetDiaphragm() == WDiaphragmMode::Rigid;
  if (!partial || !rigid || !input.results || input.content.level > std::ssize(input.results->storeys)) return {};
  std::string text;
  for (const int direction : {1, 0}) {
    const LevelAnalysis* analysis = FindShownAnalysis(input, direction);
    if (!analysis) continue;
    const char* axis = direction == 1 ? "x" : "y";  // axis of the force
    text += Format("%s+Mt%s: %s; -Mt%s: %s", text.empty() ? "" : "; ", axis, Trim(FormatMoment(analysis->torsion[1])),
                   axis, Trim(FormatMoment(analysis->torsion[0])));
  }
  return text;
}

bool HidesLargerWind(const DrawingInput& input) {
  constexpr float Rounding = 0.99f;
  const WStructure& structure = input.content.structure;
  const int level = input.content.level;
  const auto shows = [&](LoadOption option) { return input.Shows(LoadDisplay::Plan, option); };
  if (!shows(LoadOption::Wind) || !shows(LoadOption::OnLines) || input.ShowsCriticalOnly()) return false;
  for (int i = 0; i < std::ssize(structure.lines); ++i) {
    const ShownCase shown = FindShownCase(input, LoadDisplay::Plan, i, level);
    const float design = std::abs(input.results->At(i, level).force(shown.row, shown.diaphragm));
    const WLoadArray& forces = input.results->loads.lines.at(static_cast<size_t>(i)).forces;
    if (HasShearWall(structure.lines[static_cast<size_t>(i)], structure.walls, level) && !IsNearZero(design) &&
        input.MakeFilter(LoadDisplay::Plan).ShowsLines(structure.lines[static_cast<size_t>(i)].GetOrientation()) &&
        GetShownLineForce(input, {.loads = forces, .firstLevel = level, .lastLevel = level}) < Rounding * design)
      return true;
  }
  return false;
}

// Shows the shear lines across the building, with their names at the lower end.
void ShowShearLines(const DrawingInput& input, ShownPicture& picture) {
  const LayoutContent& content = input.content;
  if (!ShowsLoads(content.action)) return;
  const WStructure& structure = content.structure;
  const Extent extent = GetWallExtent(input);
  const std::set<int> selected = FindSelectedLines(input);
  for (int i = 0; i < std::ssize(structure.lines); ++i) {
    const WShearLine& line = structure.lines[i];
    if (!HasShearWall(line, structure.walls, content.level)) continue;
    const float constant = GetReferenceCoordinate(line, structure.walls, content.level, LineReference::Middle);
    const bool upright = line.GetOrientation() == WLineOrientation::ConstantX;
    const WPoint from = upright ? WPoint(constant, extent.low.y) : WPoint(extent.low.x, constant);
    const WPoint to = upright ? WPoint(constant, extent.high.y) : WPoint(extent.high.x, constant);
    const ItemStyle style = selected.contains(i) ? SelectedLineStyle : LineStyle;
    picture.Add(ShownShape{.item = ShownItem::Line,
                           .index = i,
                           .points = {from, to},
                           .closed = false,
                           .style = style,
                           .line = ShapeLine::Dashed});
    picture.Add(ShownText{.item = ShownItem::Line,
                          .index = i,
                          .text = line.name,
                          .anchor = from,
                          .side = upright ? TextSide::Below : TextSide::Left,
                          .style = style,
                          .offset = upright ? ShownOffset{0, -0.8f} : ShownOffset{-0.8f, 0},
                          .bold = true,
                          .needed = true});
  }
}

bool ShowsWeightAreas(const DrawingInput& input) {
  const LayoutContent& content = input.content;
  return content.action == LayoutAction::Generation && input.view.weightAreas &&
         input.Shows(LoadDisplay::Plan, LoadOption::Seismic) &&
         std::ranges::any_of(content.structure.loads, [&](const WLoad* load) {
           return load->GetOrigin() == WLoadOrigin::Generated && load->GetLoadType() == WLoadType::BuildingMass &&
                  load->GetLevel() == content.level;
         });
}

void ShowWeightAreas(const DrawingInput& input, ShownPicture& picture) {
  if (!ShowsWeightAreas(input)) return;
  int number = 0;
  for (const PlanRect& area : GetWeightAreas(input.content.structure, input.content.level)) {
    const WPoint low(area.low[0], area.low[1]), high(area.high[0], area.high[1]);
    picture.Add(ShownShape{.item = ShownItem::JoistArea,
                           .index = number++,
                           .points = {low, {high.x, low.y}, high, {low.x, high.y}},
                           .style = AreaStyle,
                           .reason = ShownAs::Background});
    picture.Add(ShownText{.item = ShownItem::JoistArea,
                          .index = number - 1,
                          .text = Format("F%d", number),
                          .anchor = (low + high) / 2,
                          .style = AreaStyle});
  }
}

// Shows the loads on faces and shear lines. While the user edits loads, also shows the loads on walls.
void ShowPlanLoads(const DrawingInput& input, ShownPicture& picture) {
  const LayoutContent& content = input.content;
  if (!ShowsLoads(content.action) || !input.results || content.level > std::ssize(input.results->storeys)) return;
  const RunLoads& loads = input.results->loads;
  const bool generation = content.action == LayoutAction::Generation;
  const auto show = [&](const WLoadArray& list, std::optional<ItemStyle> style, bool onWalls = false) {
    ShowLoadsInPlan(
        input,
        {.loads = list, .style = style, .firstLevel = content.level, .lastLevel = content.level, .onWalls = onWalls},
        picture);
  };

  const int reference = input.selection.GetReferenceWall();
  const WFaceIndex selectedFace =
      reference >= 0 ? content.structure.walls.GetAt(reference)->GetStoreyWallIndex() : WFaceIndex::None;
  for (const WFaceIndex face : {WFaceIndex::North, WFaceIndex::East, WFaceIndex::South, WFaceIndex::West}) {
    const RunLoads::Face& ofFace = loads.GetFace(content.level, face);
    const auto style = face == selectedFace ? std::optional(SelectedFaceStyle) : std::nullopt;
    ShowLoadsInPlan(input,
                    {.loads = generation ? ofFace.generated : ofFace.all,  // drawn as the sum of the face's loads
                     .face = face,
                     .style = style,
                     .firstLevel = content.level,
                     .lastLevel = content.level,
                     .onFace = true},
                    picture);
  }

  const std::set<int> selected = FindSelectedLines(input);
  const bool collectors = ShowsCollectorForces(input);
  for (int i = 0; i < std::ssize(loads.lines); ++i) {
    const RunLoads::Line& line = loads.lines[i];
    const auto style = selected.contains(i) ? std::optional(SelectedLineStyle) : std::nullopt;
    if (collectors) {
      const ShownCase shown = FindShownCase(input, LoadDisplay::Plan, i, content.level);
      show(line.collectors(shown.row, shown.diaphragm), style);
    } else if (generation) {
      show(line.forces.FindByOrigin(WLoadOrigin::Generated), style);
    } else {
      // Wind pressures on cladding are shown as they are. Other lateral loads add up from
      // level to level, so only their sums are shown.
      show(line.forces.FindByLoadType(WLoadType::WindCladding), style);
      const WLoadArray lateral = TakeLastStage(line.forces.FindExceptLoadType(WLoadType::Dead)
                                                   .FindExceptLoadType(WLoadType::WindUplift)
                                                   .FindExceptLoadType(WLoadType::WindCladding));
      show(lateral, style);
      if (!ShowsDiaphragmForces(input)) show(line.forces, style, /*onWalls=*/true);
      const int above = content.level + 1;
      if (lateral.FindByStorey(content.level).IsEmpty())
        ShowForceOfEndedLine(input, {.loads = lateral, .style = style, .firstLevel = above, .lastLevel = above},
                             picture);
    }
  }
  if (generation) return;
  for (const WShearWall* wall : content.structure.walls)
    if (wall->level == content.level && !wall->loads.IsEmpty()) show(GetLoadsOnLine(*wall), {});
}

// Shows arrows outside the corner or face from which the wind blows.
void ShowWindArrows(const DrawingInput& input, ShownPicture& picture) {
  const LayoutContent& content = input.content;
  if (!ShowsLoads(content.action) || !input.Shows(LoadDisplay::Plan, LoadOption::Wind)) return;
  const bool generated = std::ranges::any_of(content.structure.loads, [&](const WLoad* load) {
    return load->GetOrigin() == WLoadOrigin::Generated && load->GetLoadType() == WLoadType::WindShear &&
           load->GetLevel() == content.level;
  });
  if (!generated) return;
  struct Corner {
    LoadOption option;
    bool highX, highY;
  };
  static constexpr Corner Corners[] = {{LoadOption::FromSouthWest, false, false},
                                       {LoadOption::FromNorthEast, true, true},
                                       {LoadOption::FromSouthEast, true, false},
                                       {LoadOption::FromNorthWest, false, true}};
  // No wind arrow is drawn for minimum loads, which have no direction, or for
  // critical loads, which come from all sides.
  if (input.ShowsMinimumLoads() || input.ShowsCriticalOnly()) return;
  // The low-rise methods load one direction at a time. With other methods the wind in both directions is shown at once.
  const bool lowRise = input.GetSettingsOfWind().IsEnvelope(),
             both = lowRise && input.Shows(LoadDisplay::Plan, LoadOption::LowRiseBoth),
             northSouth = input.Shows(LoadDisplay::Plan, LoadOption::LowRiseNorthSouth);
  const Extent extent = GetWallExtent(input);
  const auto corner =
      std::ranges::find_if(Corners, [&](const Corner& each) { return input.Shows(LoadDisplay::Plan, each.option); });
  if (corner == std::end(Corners)) return;
  const WPoint at(corner->highX ? extent.high.x : extent.low.x, corner->highY ? extent.high.y : extent.low.y);
  const auto add = [&](ShownOffset from, ShownOffset to) {
    const float x = corner->highX ? 1.0f : -1.0f, y = corner->highY ? 1.0f : -1.0f;
    picture.Add(ShownArrow{.item = ShownItem::Mark,
                           .from = at,
                           .to = at,
                           .size = SymbolSize::Large,
                           .style = {Blue},
                           .heavy = true,
                           .offsetFrom = {from.across * x, from.up * y},
                           .offsetTo = {to.across * x, to.up * y}});
  };
  if (!lowRise) add({4, 4}, {1.5f, 1.5f});
  if (both || (lowRise && northSouth)) add({1.5f, 5}, {1.5f, 2});
  if (both || (lowRise && !northSouth)) add({5, 1.5f}, {2, 1.5f});
}

// Shows the centres of loads and of rigidity, which only rigid diaphragms have.
void ShowCentres(const DrawingInput& input, ShownPicture& picture) {
  const LayoutContent& content = input.content;
  const bool rigid = input.MakeFilter(LoadDisplay::Plan).GetDiaphragm() == WDiaphragmMode::Rigid;
  if (!ShowsLoads(content.action) || !rigid || !input.results || content.level > std::ssize(input.results->storeys))
    return;
  const LevelAnalysis *northSouth = FindShownAnalysis(input, 0), *eastWest = FindShownAnalysis(input, 1);
  if (!northSouth && !eastWest) return;
  // In a direction without loads the centre of rigidity is that of another load case, if there is one.
  const auto rigidity = [&](int direction, const LevelAnalysis* shown) -> std::optional<float> {
    if (shown) return shown->rigidityCentre;
    for (const LevelAnalysis& analysis : input.results->storeys[content.level - 1].levelAnalyses)
      if (analysis.force.direction == direction && analysis.force.diaphragm == WDiaphragmMode::Rigid)
        return analysis.rigidityCentre;
    return {};
  };
  const std::optional<float> x = rigidity(0, northSouth), y = rigidity(1, eastWest);
  if (!x || !y) return;
  const WPoint stiff(*x, *y);
  const WPoint loaded(northSouth ? northSouth->loadCentre : stiff.x, eastWest ? eastWest->loadCentre : stiff.y);
  const bool showsRigidity = input.options.plan[PlanSwitch::RigidityCentre] && input.results->designed;
  const bool showsLoads = input.options.plan[PlanSwitch::LoadCentre] && !input.ShowsMinimumLoads();
  if (showsRigidity && showsLoads && stiff.IsEqualInPlan(loaded))
    return AddMark(picture, "CL & CR", stiff, TextSide::Above);
  const float near = ToInternalLength(300, Imperial, Scale::Inch);
  const bool close = showsRigidity && (stiff - loaded).GetPlanLength() < near;
  if (showsLoads) AddMark(picture, "CL", loaded, close ? TextSide::Below : TextSide::Above);
  if (showsRigidity) AddMark(picture, "CR", stiff, TextSide::Above);
}
