// Shows the walls of a level. The filling shows which parts resist, and the colour whether the design fails.
#include <algorithm>
#include <set>

#include "building/lines/LineQueries.h"
#include "building/structure/SupportSearch.h"
#include "building/walls/WallBand.h"
#include "building/walls/WallPieces.h"
#include "common/edition/LayoutFeatures.h"
#include "common/edition/Program.h"
#include "common/units/Units.h"
#include "layoutapp/drawing/DesignStates.h"
#include "layoutapp/drawing/PlanDrawing.h"
#include "layoutapp/drawing/WallRules.h"

namespace {

using enum ItemColour;

constexpr ItemStyle SelectedStyle{Orange}, LineStyle{Orange, Shade::Dark}, BelowStyle{Grey, Shade::Light},
    ProprietaryStyle{Grey, Shade::Dark}, FailsStyle{Red}, SelectedFailsStyle{Red, Shade::Light};

// Returns the failures to show: for all forces while walls or openings are edited, for the shown force with the Loads
// action, and for the shown kind of force with the Generation action.
DesignFailure FindShownFailure(const DrawingInput& input, int wall) {
  if (!input.results || IsForBracedWalls()) return {};
  // A wall that isn't a shear wall can fail only under wind on its sheathing.
  if (ShowsLoads(input.content.action) && input.Shows(LoadDisplay::Plan, LoadOption::Seismic) &&
      !input.content.structure.walls.GetAt(wall)->IsShearWall())
    return {};
  if (input.content.action == LayoutAction::Generation)
    return FindDesignFailure(
        *input.results, wall,
        input.Shows(LoadDisplay::Plan, LoadOption::Seismic) ? WForceGroup::Seismic : WForceGroup::Wind);
  if (input.content.action != LayoutAction::Loads) return FindDesignFailure(*input.results, wall);
  const int line = FindLineOfWall(input.content.structure.lines, wall);
  return FindFailureInView(input, LoadDisplay::Plan, wall,
                           FindShownCase(input, LoadDisplay::Plan, line, input.content.level));
}

// Returns the side of the wall for its name: outside the building, or above or to the left of interior walls.
TextSide GetNameSide(const WShearWall& wall) {
  const bool upright = wall.GetOrientation() == WLineOrientation::ConstantX;
  if (wall.faceIndex == WFaceIndex::South && !upright) return TextSide::Below;
  if (wall.faceIndex == WFaceIndex::East && upright) return TextSide::Right;
  return upright ? TextSide::Left : TextSide::Above;
}

// Finds which segments of walls count for the force in the plan.
class Pieces {
 public:
  explicit Pieces(const DrawingInput& input) : input_(input), rules_(input) {}

  enum class State { Counts, Narrow, Excluded };
  State GetState(const WShearWall& wall, const WallPiece& piece) const {
    const PieceRules rules = rules_.Of(wall);
    const WForceGroup group = GetGroup(wall);
    if (IsSegmentExcluded(wall, piece, group, rules)) return State::Excluded;
    const float height = GetResistingHeight(wall, piece, rules);
    const bool narrow = std::ranges::any_of(wall.sides, [&](const SheathingSide& side) {
      return GetSlendernessFactor(side, piece.length, height, rules.settings) < 0.99999f;
    });
    return narrow ? State::Narrow : State::Counts;
  }

  ShapeFill GetFill(const WShearWall& wall) const {
    const bool resists = wall.IsShearWall() && GetBuiltLength(wall, GetGroup(wall), rules_.Of(wall)) > 0;
    if (!resists) return ShapeFill::White;
    if (IsUSA() && wall.type == WallType::Perforated) return ShapeFill::DiagonalCrossed;
    if (IsUSA() && wall.type == WallType::ForceTransfer && !wall.openings.empty()) return ShapeFill::Crossed;
    return ShapeFill::Solid;
  }

 private:
  WForceGroup GetGroup(const WShearWall& wall) const {
    const WLateralCase shown = input_.MakeFilter(LoadDisplay::Plan).GetLateralCase(wall.GetOrientation());
    return GetGroupOfCase(shown) == WForceGroup::Seismic ? WForceGroup::Seismic : WForceGroup::Wind;
  }

  const DrawingInput& input_;
  const WallRules rules_;
};

class WallShower {
 public:
  WallShower(const DrawingInput& input, ShownPicture& picture)
      : input_(input), picture_(picture), thickness_(input.content.settings.buildingDefaults.wallThickness) {}

  void ShowPlain(int index, ItemStyle style, ShownAs reason) {
    const WShearWall& wall = *input_.content.structure.walls.GetAt(index);
    if (!wall.GetPoint(3)) return;
    AddBand(index, wall, style, ShapeFill::White, reason);
    ShowOpenings(index, wall, style, {});
  }

  // Shows a wall with its openings and marks the segments that resist little or no shear. `outlined`: the wall is
  // transparent, as there is a scanned drawing below the plan.
  void ShowDetailed(int index, ItemStyle style, ShownAs reason, const Pieces& pieces, bool outlined,
                    const ShownBracing& bracing) {
    const WShearWall& wall = *input_.content.structure.walls.GetAt(index);
    if (!wall.GetPoint(3)) return;
    const ShapeFill fill = pieces.GetFill(wall);
    if (LacksSupport(index)) {
      AddBand(index, wall, {Cyan}, ShapeFill::Solid, reason);
      AddBand(index, wall, style, ShapeFill::None, reason);
    } else if (outlined) {
      AddBand(index, wall, style,
              fill == ShapeFill::Solid   ? ShapeFill::Diagonal
              : fill == ShapeFill::White ? ShapeFill::None
                                         : fill,
              reason);
      if (fill != ShapeFill::White && !wall.IsProprietary()) ShowPieces(index, wall, style, pieces, /*narrow=*/false);
    } else {
      if (fill != ShapeFill::Solid) AddBand(index, wall, style, ShapeFill::White, reason);
      if (fill != ShapeFill::White) AddBand(index, wall, style, fill, reason);
      if (fill != ShapeFill::White && !wall.IsProprietary()) ShowPieces(index, wall, style, pieces, /*narrow=*/true);
    }
    ShowOpenings(index, wall, style, bracing.GetBand(index));
    const bool isSelected = std::ranges::count(input_.selection.walls, index) > 0;
    if (isSelected && style == SelectedFailsStyle)
      picture_.Add(ShownShape{.index = index,
                              .points = GetWallBand(wall, thickness_, GetCut()),
                              .style = SelectedStyle,
                              .line = ShapeLine::Bold,
                              .reason = reason});
    if (isSelected && input_.content.action == LayoutAction::Walls && GetLayoutFeatures().framing)
      ShowStuds(index, wall);
    ShowLabel(index, wall, style, bracing.GetType(index));
  }

 private:
  // Only in the program for framing: true if the wall isn't supported.
  bool LacksSupport(int index) const {
    if (!GetLayoutFeatures().framing) return false;
    const SupportState state = GetSupportState(input_.content.structure, {FramingKind::Wall, index});
    return state != SupportState::Supported && state != SupportState::NotSearched && state != SupportState::NotChecked;
  }

  void AddBand(int index, const WShearWall& wall, ItemStyle style, ShapeFill fill, ShownAs reason) {
    picture_.Add(ShownShape{.index = index,
                            .points = GetWallBand(wall, thickness_, GetCut()),
                            .style = style,
                            .fill = fill,
                            .reason = reason});
  }
  // Returns the length by which a wall is drawn shorter at each end, so that walls
  // that meet at a corner can be told apart.
  float GetCut() const { return thickness_ / 1.8f; }

  // Shows which segments resist less shear than others: those without any resistance are white, and
  // slender ones are hatched if `narrow` is true. In a perforated wall, a segment without resistance
  // between others is treated as an opening.
  void ShowPieces(int index, const WShearWall& wall, ItemStyle style, const Pieces& pieces, bool narrow) {
    using enum Pieces::State;
    const WPoint cut = wall.GetBaseDirection().InPlan().GetUnitVector() * GetCut();
    const std::vector<WallPiece> all = GetPieces(wall);
    const auto counts = [&](const WallPiece& piece) { return pieces.GetState(wall, piece) != Excluded; };
    const auto first = std::ranges::find_if(all, counts);
    const auto last = std::find_if(all.rbegin(), all.rend(), counts);
    for (const WallPiece& piece : all) {
      const Pieces::State state = pieces.GetState(wall, piece);
      if (state == Counts || (state == Narrow && !narrow) || piece.length <= 2 * GetCut()) continue;
      if (IsUSA() && wall.type == WallType::Perforated && first != all.end() && piece.start > first->start &&
          piece.start < last->start)
        continue;
      ShownShape shape{
          .index = index,
          .points = GetBandBetween(piece.startPoint.InPlan() + (piece.IsAtWallStart() ? cut : WPoint()),
                                   piece.endPoint.InPlan() - (piece.IsAtWallEnd() ? cut : WPoint()), thickness_),
          .style = style,
          .fill = ShapeFill::White};
      const bool segmented = wall.type != WallType::Perforated && wall.type != WallType::ForceTransfer;
      if (state == Excluded ? IsCanada() || wall.type != WallType::ForceTransfer : segmented) picture_.Add(shape);
      shape.fill = ShapeFill::Diagonal;
      if (state == Narrow && wall.type != WallType::Perforated) picture_.Add(shape);
    }
  }

  // Shows the openings of a wall. `braced`: start and end of the braced wall band below the
  // wall; the band stays visible within openings.
  void ShowOpenings(int index, const WShearWall& wall, ItemStyle style, std::pair<float, float> braced) {
    for (const WOpening& opening : wall.openings) {
      const std::vector<WPoint> band = GetWallBand(opening, thickness_);
      const auto add = [&](std::vector<WPoint> points, bool closed, ItemStyle colour, ShapeFill fill) {
        picture_.Add(ShownShape{.item = ShownItem::Opening,
                                .index = index,
                                .points = std::move(points),
                                .closed = closed,
                                .style = colour,
                                .fill = fill});
      };
      add(band, true, {White}, ShapeFill::White);
      const float from = std::max(opening.GetStart(), braced.first), to = std::min(opening.GetEnd(), braced.second);
      if (from < to) {
        const WPoint start = opening.GetLowEnd(), along = opening.GetBaseDirection().InPlan().GetUnitVector();
        add(GetBandBetween(start + along * (from - opening.GetStart()), start + along * (to - opening.GetStart()),
                           thickness_),
            true, {Grey, Shade::Light}, ShapeFill::Solid);
      }
      add({band[0], band[3]}, false, style, ShapeFill::None);
      add({band[1], band[2]}, false, style, ShapeFill::None);
      add({(band[0] + band[3]) / 2, (band[1] + band[2]) / 2}, false, style, ShapeFill::None);
      if (IsShownInForm(index, opening))
        picture_.Add(ShownShape{.item = ShownItem::Opening,
                                .index = index,
                                .points = band,
                                .style = {Green},
                                .line = ShapeLine::Bold,
                                .reason = ShownAs::Selected});
    }
  }

  bool IsShownInForm(int wall, const WOpening& opening) const {
    const LayoutSelection& selection = input_.selection;
    return input_.content.action == LayoutAction::Openings && selection.GetReferenceWall() == wall &&
           selection.opening >= 0 &&
           &opening - input_.content.structure.walls.GetAt(wall)->openings.data() == selection.opening;
  }

  // Shows the section of each stud with both diagonals.
  void ShowStuds(int index, const WShearWall& wall) {
    const WPoint along = wall.GetBaseDirection().InPlan().GetUnitVector(), across(-along.y, along.x);
    const WMember* picked = input_.selection.walls.size() == 1 ? wall.members[input_.selection.framed] : nullptr;
    for (const WMember* stud : wall.members) {
      if (!stud->IsWallStud()) continue;
      const WPoint half = along * (stud->GetWidthValue() / 2), side = across * (thickness_ / 2),
                   at = stud->GetPoint1().InPlan();
      const std::vector<WPoint> corners{at - half - side, at + half - side, at + half + side, at - half + side};
      const auto add = [&](std::vector<WPoint> points, bool closed) {
        picture_.Add(ShownShape{.index = index,
                                .points = std::move(points),
                                .closed = closed,
                                .style = stud == picked ? ItemStyle{Green} : ItemStyle{Orange, Shade::Dark}});
      };
      add(corners, true);
      add({corners[0], corners[2]}, false);
      add({corners[1], corners[3]}, false);
    }
  }

  void ShowLabel(int index, const WShearWall& wall, ItemStyle style, const std::string& type) {
    const auto& shows = input_.options.plan;
    const WallLabelParts parts{.name = shows[PlanSwitch::WallNames],
                               .standardWall = shows[PlanSwitch::StandardWall],
                               .designGroup = shows[PlanSwitch::DesignGroup]};
    const int line = FindLineOfWall(input_.content.structure.lines, index);
    std::string label = MakeWallLabel(input_, index, parts, FindShownCase(input_, LoadDisplay::Plan, line, wall.level));
    if (label.empty()) return;
    if (!type.empty() && shows[PlanSwitch::WallTypes]) label += " Type " + type;
    const TextSide side = GetNameSide(wall);
    picture_.Add(ShownText{.index = index,
                           .text = label,
                           .anchor = (wall.GetLowEnd().InPlan() + wall.GetHighEnd().InPlan()) / 2,
                           .side = side,
                           .upwards = side == TextSide::Left || side == TextSide::Right,
                           .style = style.colour == Red ? FailsStyle : style,  // light red text is hard to read
                           .namesWall = true});
  }

  const DrawingInput& input_;
  ShownPicture& picture_;
  const float thickness_;
};

}  // namespace

ItemStyle GetWallStyle(LayoutAction action) {
  switch (action) {
    case LayoutAction::Walls: return {Blue};
    case LayoutAction::Openings:  // braced walls are teal, since magenta shows that they lack bracing
      return {IsForBracedWalls() ? Teal : Magenta, Shade::Dark};
    case LayoutAction::Generation:
    case LayoutAction::Loads: return {Teal};
    case LayoutAction::Beams:
    case LayoutAction::Columns: return {Grey, Shade::Light};
    default: return {Grey};
  }
}

bool ShowsPicture(const DrawingInput& input) {
  const LayoutContent& content = input.content;
  const bool drawsWalls = content.action == LayoutAction::Walls || content.action == LayoutAction::Openings;
  return drawsWalls && input.view.pictures && content.GetPicture(content.level);
}

void ShowWallsBelow(const DrawingInput& input, ShownPicture& picture) {
  const LayoutContent& content = input.content;
  if (!ShowsWallDetails(content.action) || content.level < 2) return;
  WallShower shower(input, picture);
  const auto isBelow = [&](const WShearWall& wall) { return wall.level == content.level - 1; };
  for (const int wall : content.structure.walls.MatchIndices(isBelow))
    shower.ShowPlain(wall, BelowStyle, ShownAs::LevelBelow);
}

namespace {

// Returns the walls on the shear lines of selected walls. While walls are edited, these are only walls of
// the same kind, since they share a design.
std::set<int> FindWallsInLine(const DrawingInput& input, const std::set<int>& selected) {
  const WStructure& structure = input.content.structure;
  std::set<int> found;
  for (const WShearLine& line : structure.lines)
    for (const int wall : line.walls)
      if (std::ranges::any_of(line.walls, [&](int other) {
            return selected.contains(other) &&
                   (input.content.action != LayoutAction::Walls ||
                    structure.walls.GetAt(wall)->IsShearWall() == structure.walls.GetAt(other)->IsShearWall());
          }))
        found.insert(wall);
  return found;
}

}  // namespace

// Shows selected walls last, on top of the others.
DesignFailure ShowWalls(const DrawingInput& input, const ShownBracing& bracing, ShownPicture& picture) {
  const LayoutContent& content = input.content;
  const std::set<int> selected(input.selection.walls.begin(), input.selection.walls.end());
  const std::set<int> inLine = FindWallsInLine(input, selected);

  WallShower shower(input, picture);
  const ItemStyle plain = GetWallStyle(content.action);
  const auto onLevel =
      content.structure.walls.MatchIndices([&](const WShearWall& wall) { return wall.level == content.level; });
  DesignFailure failures;
  if (!ShowsWallDetails(content.action)) {
    for (const int wall : onLevel) shower.ShowPlain(wall, plain, ShownAs::Background);
    return failures;
  }

  const Pieces pieces(input);
  const bool outlined = ShowsPicture(input);
  const auto show = [&](auto matches, ItemStyle style, ShownAs reason) {
    for (const int wall : onLevel) {
      if (!matches(wall)) continue;
      const DesignFailure failure = FindShownFailure(input, wall);
      failures.Add(failure);
      const BracingFault fault = bracing.GetFault(wall);
      const bool fails = failure.Any() || fault != BracingFault::None;
      const bool own = content.structure.walls.GetAt(wall)->IsProprietary() && reason == ShownAs::Plain;
      const Shade shade = reason == ShownAs::Selected ? Shade::Dark : Shade::Normal;
      const ItemStyle colour = fault == BracingFault::Amount    ? ItemStyle{Magenta, shade}
                               : fault == BracingFault::Framing ? ItemStyle{Red, shade}
                               : !fails                         ? own ? ProprietaryStyle : style
                               : reason == ShownAs::Selected    ? SelectedFailsStyle
                                                                : FailsStyle;
      shower.ShowDetailed(wall, colour, fails ? ShownAs::Fails : reason, pieces, outlined, bracing);
    }
  };
  show([&](int wall) { return !inLine.contains(wall) && !selected.contains(wall); }, plain, ShownAs::Plain);
  show([&](int wall) { return inLine.contains(wall) && !selected.contains(wall); }, LineStyle, ShownAs::OfSelectedLine);
  show([&](int wall) { return selected.contains(wall); }, SelectedStyle, ShownAs::Selected);
  return failures;
}
