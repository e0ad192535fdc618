// Shows loads in an elevation: dead load and uplift above the walls, the force of the line at the top, and
// the shear flow into and out of the walls.
#include <algorithm>
#include <cmath>
#include <map>

#include "building/lateral/results/BuildingDesignResults.h"
#include "common/units/Tolerances.h"
#include "layoutapp/drawing/LoadArrows.h"
#include "layoutapp/drawing/LoadSymbols.h"
#include "layoutapp/drawing/ShownElevation.h"
#include "platform/core/Text.h"

namespace {

using enum WLoadType;

constexpr ItemStyle ForceStyle{ItemColour::Red, Shade::Dark}, LoadStyle{ItemColour::Red}, WindStyle{ItemColour::Blue};
constexpr int ArrowsAlongWall = 24;  // number of arrows for a load as long as the elevation
constexpr float Gap = 0.25f;         // lines of text between a wall and the tips of its arrows
constexpr float DimensionRoom = 1.3f;
// Uplift on the foundation is drawn this far below the walls, in lines of text: the dead load stands between them.
constexpr float RoomOfDeadLoad = 1.2f;

bool IsGravity(const WLoad& load) {
  return load.GetLoadType() == Dead || load.GetLoadType() == WindUplift || load.GetLoadType() == Live;
}

// Joins equal loads on neighbouring segments and openings into one.
WLoadArray JoinEqualLoads(WLoadArray loads) {
  std::vector<WLoad*> sorted(loads.begin(), loads.end());
  std::ranges::stable_sort(sorted, {}, &WLoad::GetStart);
  WLoadArray joined;
  WLoad* last = nullptr;
  for (const WLoad* load : sorted) {
    const float magnitude = load->GetMagnitude(WLoadEnd::Start);
    const bool isUniform =
        load->GetDistribution() == WDistribution::Line && AreEqual(magnitude, load->GetMagnitude(WLoadEnd::End));
    if (last && isUniform && AreEqual(last->GetEnd(), load->GetStart()) &&
        AreEqual(last->GetMagnitude(WLoadEnd::Start), magnitude))
      last->SetEnd(load->GetEnd());
    else
      last = joined.AddCopy(*load, true);
    if (!isUniform) last = nullptr;
  }
  return joined;
}

class ElevationLoads {
 public:
  ElevationLoads(const DrawingInput& input, const ShownElevation& elevation, const LoadList& list,
                 ShownPicture& picture)
      : input_(input),
        elevation_(elevation),
        list_(list),
        picture_(picture),
        filter_(input.MakeFilter(LoadDisplay::Elevation, list.face)) {
    const WWallArray& walls = input.content.structure.walls;
    for (const int wall : elevation.walls) {
      low_ = std::min(low_, walls.GetAt(wall)->GetStart());
      high_ = std::max(high_, walls.GetAt(wall)->GetEnd());
    }
  }

  void Show() {
    std::map<std::pair<int, WLoadType>, WLoadArray> weights;
    std::vector<const WLoad*> forces;
    for (WLoad* load : list_.loads) {
      if (load->GetLevel() < list_.firstLevel || load->GetLevel() > list_.lastLevel || !IsOnShownWall(*load)) continue;
      const WForceKind kind = load->GetForceKind();
      if (kind == WForceKind::Intensity && IsGravity(*load)) {
        if (ShowsWeight(*load)) weights[{load->GetLevel(), load->GetLoadType()}].AddReference(load);
      } else if (kind == WForceKind::LineForce || kind == WForceKind::AlongLine) {
        const WLoad* force = PushesBackwards(*load) ? AddTurned(*load) : load;
        if (filter_.Shows(*force) && !IsKnown(*force, forces)) forces.push_back(force);
      }
    }
    for (const WLoad* force : forces)
      if (!HasTwinFromShownSide(*force, forces)) ShowForce(*force);
    ShowPressures();
    for (const auto& [which, loads] : weights) {
      WLoadArray lines;
      lines.AppendCopies(loads, true);
      lines.ConvertAreaToLineAll();
      for (const WLoad* load : JoinEqualLoads(lines.MergeOverlappingLoads())) ShowWeight(*load);
    }
    if (!weights.empty() && weights.begin()->first.first == 0) ShowFoundationHeading();
  }

 private:
  WPoint Place(float along, float height) const {
    WPoint point;
    point[elevation_.GetAlongAxis()] = along;
    point.z = height;
    return point;
  }

  // True if suction on a roof pushes a shear line against the direction of the wind. The drawing then shows this force
  // among the forces of the opposite wind direction.
  static bool PushesBackwards(const WLoad& load) {
    return load.GetLoadType() == WindShear && load.GetStage() == WLoadStage::Accumulated &&
           load.GetMagnitude(WLoadEnd::Start) < 0;
  }
  const WLoad* AddTurned(const WLoad& load) {
    WLoad* turned = turned_.AddCopy(load, true);
    turned->SetWindSide(load.GetWindSide() == WWindSide::Side1 ? WWindSide::Side0 : WWindSide::Side1);
    turned->Scale(-1);
    return turned;
  }

  // True if the same force of another load case is already in the list.
  static bool IsKnown(const WLoad& force, const std::vector<const WLoad*>& forces) {
    return force.GetStage() == WLoadStage::Accumulated && std::ranges::any_of(forces, [&](const WLoad* other) {
             return other->GetStage() == force.GetStage() && other->GetLevel() == force.GetLevel() &&
                    other->GetSourceKind() == force.GetSourceKind() &&
                    other->GetStartPoint() == force.GetStartPoint() && other->GetWindSide() == force.GetWindSide() &&
                    other->GetLoadType() == force.GetLoadType() &&
                    AreEqual(other->GetMagnitude(WLoadEnd::Start), force.GetMagnitude(WLoadEnd::Start));
           });
  }

  // True if the same force from the other side of the building is shown instead of `force`. If governing forces are
  // shown, the drawing shows the side that governs.
  bool HasTwinFromShownSide(const WLoad& force, const std::vector<const WLoad*>& forces) const {
    if (!input_.Shows(LoadDisplay::Elevation, LoadOption::Governing)) return false;
    const ShownCase shown = FindShownCase(input_, LoadDisplay::Elevation, elevation_.line, force.GetLevel());
    const auto isFromShownSide = [&](const WLoad& load) {
      const bool reacts = load.GetSourceKind() == WLoadSource::SegmentShear;
      return (load.GetWindSide() == GetSide(shown.row)) != reacts;
    };
    return !isFromShownSide(force) && std::ranges::any_of(forces, [&](const WLoad* other) {
      return isFromShownSide(*other) && other->GetLevel() == force.GetLevel() &&
             other->GetSourceKind() == force.GetSourceKind() && AreEqual(other->GetStart(), force.GetStart());
    });
  }

  bool IsOnShownWall(const WLoad& load) const {
    if (!list_.walls) return true;
    const float tolerance = input_.content.settings.buildingDefaults.wallThickness;
    return std::ranges::any_of(*list_.walls, [&](int index) {
      const WShearWall& wall = *input_.content.structure.walls.GetAt(index);
      return load.GetStart() >= wall.GetStart() - tolerance && load.GetEnd() <= wall.GetEnd() + tolerance;
    });
  }

  // True if a gravity load or uplift is shown. Loads of the line itself are shown only
  // if the run hasn't assigned them to walls.
  bool ShowsWeight(const WLoad& load) const {
    const LoadOption option = load.GetLoadType() == WindUplift ? LoadOption::Uplift : LoadOption::Dead;
    if (!input_.Shows(LoadDisplay::Elevation, option)) return false;
    if (list_.onWalls) return true;
    const auto& walls = input_.results->loads.walls;
    const bool brought =
        std::ranges::any_of(elevation_.walls, [&](int wall) { return !walls.at(wall).gravity.IsEmpty(); });
    return !brought && load.GetStage() == WLoadStage::Given;
  }

  // Returns the elevation of the top of the wall at this place, or of the storey if there is no wall.
  float GetTop(const WLoad& load) const {
    const WStructure& structure = input_.content.structure;
    const int level = std::max(load.GetLevel(), 1);
    for (const int index : elevation_.walls) {
      const WShearWall& wall = *structure.walls.GetAt(index);
      if (wall.level == level && load.GetStart() >= wall.GetStart() - 1 && load.GetStart() <= wall.GetEnd())
        return wall.GetBaseElevation() + wall.GetHeight(WHeightOf::Lower);
    }
    const WStorey& storey = structure.GetStorey(level);
    return storey.elevation + storey.height;
  }

  void AddText(std::string text, const WPoint& at, ShownOffset offset, TextSide side, ItemStyle style,
               bool keepsSide = false) {
    picture_.Add(ShownText{.item = ShownItem::Load,
                           .text = std::move(text),
                           .anchor = at,
                           .side = side,
                           .style = style,
                           .offset = offset,
                           .keepsSide = keepsSide});
  }

  void ShowWeight(const WLoad& load) {
    const float start = load.GetMagnitude(WLoadEnd::Start), end = load.GetMagnitude(WLoadEnd::End);
    if (IsNearZero(start) && IsNearZero(end)) return;
    const bool toFoundation = load.GetLevel() == 0;
    const float top = toFoundation ? GetBase(load) : GetTop(load);
    const bool isPoint = load.GetDistribution() == WDistribution::Point, up = load.GetLoadType() == WindUplift;
    const float spacing = (high_ - low_) / ArrowsAlongWall;
    const ItemStyle style = list_.style.value_or(up ? WindStyle : LoadStyle);
    const float largest = std::max(std::abs(start), std::abs(end)), share = toFoundation ? 0.22f : 0.55f;
    float gap = Gap;
    if (toFoundation)  // loads on the foundation overlap the lowest floor, as there is little room below it
      gap = up ? RoomOfDeadLoad : 0.1f;
    else if (input_.options.elevation[ElevationSwitch::Dimensions])
      gap += DimensionRoom;
    ArrowRow row{.from = Place(load.GetStart(), top),
                 .to = Place(isPoint ? load.GetStart() : load.GetEnd(), top),
                 .base = {0, gap},
                 .outwards = {0, 1},
                 .lengths = {share * GetArrowLength(start, largest), share * GetArrowLength(end, largest)},
                 .count = isPoint ? 0 : std::max(1, static_cast<int>(std::lround(load.GetLength() / spacing))),
                 .style = style};
    if (up != toFoundation) std::swap(row.atTips, row.atTails);
    if (toFoundation) row.base = row.base * -1, row.outwards = row.outwards * -1;
    AddArrowRow(row, picture_);
    const float reach = gap + std::max(std::abs(row.lengths[0]), std::abs(row.lengths[1])) - 0.2f;
    // Texts at openings are as short as those at wall ends, since the other edge of the opening is near.
    const std::string text = toFoundation && isPoint
                                 ? (up ? "U " : "D ") + Trim(load.FormatMagnitude(WLoadEnd::Start))
                                 : load.GetLoadTypeName(true) + " " + DescribeIntensity(load, input_.options);
    AddText(text, (row.from + row.to) / 2, {0, toFoundation ? -reach : reach},
            toFoundation ? TextSide::Below : TextSide::Above, style, true);
  }

  // Distinguishes D and U below the lowest walls from D and U at wall ends, which are forces with load factors.
  void ShowFoundationHeading() {
    AddText("Unfactored", Place(high_, input_.content.structure.GetStorey(1).elevation), {1, -1}, TextSide::Right,
            list_.style.value_or(LoadStyle), true);
    picture_.texts.back().needed = true;
  }

  void ShowForce(const WLoad& load) {
    if (IsNearZero(load.GetMagnitude(WLoadEnd::Start))) return;
    switch (load.GetSourceKind()) {
      case WLoadSource::DesignShear: return ShowShearFlow(load, -0.45f);
      case WLoadSource::SegmentShear: return ShowShearFlow(load, 0.45f);
      case WLoadSource::SegmentForce: return;  // not drawn: the shear flow of the segment shows this force
      default:
        if (load.GetStage() == WLoadStage::Accumulated) ShowLineForce(load);
    }
  }

  // Shows the greatest pressure or suction of each level and zone, for which all walls of the level are checked.
  void ShowPressures() {
    struct Greatest {
      const WLoad *interior = nullptr, *end = nullptr;
      bool shown = false;
    };
    std::map<int, Greatest> levels;
    for (const WLoad* load : list_.loads) {
      if (load->GetLoadType() != WindCladding || load->GetLevel() < list_.firstLevel ||
          load->GetLevel() > list_.lastLevel)
        continue;
      Greatest& greatest = levels[load->GetLevel()];
      greatest.shown |= filter_.Shows(*load);
      const auto raise = [&](const WLoad*& known, WLoadEnd zone) {
        if (!known || std::abs(load->GetMagnitude(zone)) > std::abs(known->GetMagnitude(zone))) known = load;
      };
      raise(greatest.interior, WLoadEnd::Start);
      raise(greatest.end, WLoadEnd::End);
    }
    std::erase_if(levels, [](const auto& level) { return !level.second.shown; });
    for (const auto& [level, greatest] : levels)
      picture_.Add(ShownText{.item = ShownItem::Load,
                             .text = "Unfactored\n" + greatest.end->GetLoadTypeName() + " load\nInterior zone\n" +
                                     Trim(greatest.interior->FormatMagnitude(WLoadEnd::Start, true)) + "\nEnd zone\n" +
                                     Trim(greatest.end->FormatMagnitude(WLoadEnd::End, true)),
                             .anchor = Place(high_, (GetBase(*greatest.end) + GetTop(*greatest.end)) / 2),
                             .side = TextSide::Right,
                             .style = list_.style.value_or(WindStyle),
                             .offset = {1, 0},
                             .keepsSide = true,
                             .needed = true});
  }

  float GetBase(const WLoad& load) const {
    return input_.content.structure.GetStorey(std::max(load.GetLevel(), 1)).elevation;
  }

  // Returns the height at which the shear into a wall is drawn: along the roof if
  // gables are shown, else at the top of the wall.
  float FindGableTop(const WLoad& load, float along) const {
    float top = GetTop(load);
    if (elevation_.line < 0 || elevation_.ofPicked || !input_.options.elevation[ElevationSwitch::RoofPanels])
      return top;
    const WStructure& structure = input_.content.structure;
    for (const WBlock* block : structure.blocks) {
      const Side side = FindSideOnLine(*block, structure.lines[elevation_.line]);
      if (side == Side::None || block->IsFlatRoof() || block->GetTopStoreyIndex() != load.GetLevel() ||
          block->panels[side].type != WRoofPanelType::Gable)
        continue;
      const std::vector<WPoint> outline = block->panels[side].GetPoints();
      for (size_t i = 0; i < outline.size(); ++i) {
        const WPoint &from = outline[i], &to = outline[(i + 1) % outline.size()];
        const float start = from[elevation_.GetAlongAxis()], run = to[elevation_.GetAlongAxis()] - start;
        const float share = IsNearZero(run) ? -1 : (along - start) / run;
        if (share >= 0 && share <= 1) top = std::max(top, from.z + (to.z - from.z) * share);
      }
    }
    return top;
  }

  // Shows the shear flow as half arrows along the top or bottom edge of a wall. `inside`: distance from the edge to the
  // arrows, in heights of a line of text. Positive: above the bottom edge. Negative: below the top edge.
  void ShowShearFlow(const WLoad& load, float inside) {
    const bool reversed = load.GetWindSide() == WWindSide::Side0, top = inside < 0;
    const int count = std::max(1, static_cast<int>(std::lround(load.GetLength() * 6 / (high_ - low_))));
    const float step = load.GetLength() / static_cast<float>(count);
    const ItemStyle style = list_.style.value_or(ForceStyle);
    const auto getHeight = [&](float along) { return top ? FindGableTop(load, along) : GetBase(load); };
    for (int i = 0; i < count; ++i) {
      const float from = load.GetStart() + step * (static_cast<float>(i) + 0.1f), to = from + step * 0.8f;
      float height = std::min(getHeight(from), getHeight(to));
      // Near the eave, an arrow along the gable would lie on the top edge of the
      // wall, so it is drawn just below that edge.
      if (top && height - GetTop(load) < load.GetLength() / 20) height = GetTop(load);
      picture_.Add(ShownArrow{.item = ShownItem::Load,
                              .from = Place(reversed ? to : from, height),
                              .to = Place(reversed ? from : to, height),
                              .headTo = top != reversed ? ArrowHead::Left : ArrowHead::Right,
                              .size = SymbolSize::Lesser,
                              .style = style,
                              .offsetFrom = {0, inside},
                              .offsetTo = {0, inside}});
    }
    const float middle = (load.GetStart() + load.GetEnd()) / 2;
    AddText(load.FormatMagnitude(WLoadEnd::Start, true), Place(middle, getHeight(middle)), {0, inside},
            top ? TextSide::Below : TextSide::Above, style, true);
  }

  // Shows the force on the shear line as a thick arrow at the top of the walls. The arrow stands at the end of
  // the line where the force enters the line.
  void ShowLineForce(const WLoad& load) {
    constexpr float Length = 3;
    const bool reversed = load.GetWindSide() == WWindSide::Side0;
    const WPoint at = Place(reversed ? high_ : low_, GetTop(load));
    const float outwards = reversed ? 1 : -1;
    const ItemStyle style = list_.style.value_or(ForceStyle);
    picture_.Add(ShownArrow{.item = ShownItem::Load,
                            .from = at,
                            .to = at,
                            .style = style,
                            .heavy = true,
                            .offsetFrom = {outwards * (Length + 0.4f), 0},
                            .offsetTo = {outwards * 0.4f, 0}});
    AddText(load.FormatMagnitude(WLoadEnd::Start, true), at, {outwards * (Length / 2 + 0.4f), 0}, TextSide::Above,
            style);
    picture_.texts.back().needed = true;
  }

  const DrawingInput& input_;
  const ShownElevation& elevation_;
  const LoadList& list_;
  ShownPicture& picture_;
  const LoadFilter filter_;
  WLoadArray turned_;
  float low_ = 1e10f, high_ = -1e10f;
};

}  // namespace

void ShowLoadsInElevation(const DrawingInput& input, const ShownElevation& elevation, const LoadList& list,
                          ShownPicture& picture) {
  if (input.results && !elevation.IsEmpty()) ElevationLoads(input, elevation, list, picture).Show();
}
