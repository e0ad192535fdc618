// Shows the forces on the walls of an elevation.
#include <algorithm>
#include <cmath>

#include "building/overturning/FoundationLoads.h"
#include "common/units/QuantityText.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "layoutapp/drawing/ElevationDrawing.h"
#include "layoutapp/drawing/HolddownSymbols.h"
#include "layoutapp/drawing/LoadArrows.h"
#include "layoutapp/drawing/LoadSymbols.h"
#include "platform/core/Text.h"

namespace {

using enum ItemColour;

constexpr ItemStyle ForceStyle{Red, Shade::Dark}, FailsStyle{Red};

std::string FormatPerFoot(float force) {
  return Trim(FormatNumber(FromInternalForcePerLength(force, Imperial, Scale::Pound, Scale::Foot), 1,
                           TRUNCATION_STYLE::KeepZeros));
}

// Returns the symbol at the foot of an uplift arrow: a plate for a hold-down.
// Canada: a dot if only nails anchor the wall.
ArrowHead GetFoot(const HolddownResult& holddown) {
  if (!holddown.held) return ArrowHead::Dot;
  return holddown.product != -2 ? ArrowHead::Plate : ArrowHead::None;
}

// Shows forces at the bottom of the walls. Arrows point up for uplift; balanced forces have no arrow. The text stands
// above the segment that the hold-down restrains. Forces from above on a lintel are shown within its opening.
void ShowHolddowns(const ElevationScene& scene, ShownPicture& picture) {
  const int axis = scene.shown.GetAlongAxis();
  for (const HolddownResult& holddown : scene.input.results->holddowns) {
    if (!std::ranges::count(scene.shown.walls, holddown.wall)) continue;
    if (holddown.lintel && !scene.Shows(ElevationSwitch::LintelForces)) continue;
    if (!IsShownHolddown(scene.input, LoadDisplay::Elevation, holddown)) continue;
    const WShearWall& wall = scene.GetWall(holddown.wall);
    const float foot = holddown.lintel ? wall.openings[holddown.opening].GetBaseElevation() : wall.GetBaseElevation();
    const WPoint at = scene.Place(WPoint(holddown.x, holddown.y)[axis], foot);
    const float force = GetShownForce(scene.input, LoadDisplay::Elevation, holddown);
    const bool down = force < 0;
    const std::string text = DescribeHolddown(scene.input, LoadDisplay::Elevation, holddown);
    const auto lines = static_cast<float>(std::ranges::count(text, '\n') + 1);
    ShownArrow arrow{.headFrom = down ? ArrowHead::None : GetFoot(holddown)};
    (down ? arrow.offsetFrom : arrow.offsetTo) = {0, 1.8f};
    if (IsBalanced(force)) arrow = {.headTo = ArrowHead::None};
    AddForce({holddown.wall, at, HasFailed(holddown) ? FailsStyle : ForceStyle}, arrow,
             {.text = text,
              .side = IsAtPieceStart(holddown) ? TextSide::Right : TextSide::Left,
              .offset = {0, std::max(1.0f, lines / 2 + 0.2f)},
              .needed = true},
             picture);
  }
}

// Shows drag strut forces at the edges of walls and openings, below the top of the wall.
void ShowDragStruts(const ElevationScene& scene, ShownPicture& picture) {
  if (!scene.Shows(LoadOption::DragStruts)) return;
  constexpr float Down = -1.3f, Length = 1.8f;
  const int axis = scene.shown.GetAlongAxis();
  for (const DragStrutResult& strut : scene.input.results->dragStruts) {
    if (!std::ranges::count(scene.shown.walls, strut.wall)) continue;
    const std::optional<DesignRow> row = FindShownRow(scene.input, LoadDisplay::Elevation, strut);
    if (!row) continue;
    const float force = strut.force[static_cast<size_t>(*row)];
    const WShearWall& wall = scene.GetWall(strut.wall);
    const WPoint at =
        scene.Place(WPoint(strut.x, strut.y)[axis], wall.GetBaseElevation() + wall.GetHeight(WHeightOf::Lower));
    const bool forwards = PointsForwards(force, *row);
    AddForce({strut.wall, at, ForceStyle},
             {.headFrom = ArrowHead::Dot, .offsetFrom = {0, Down}, .offsetTo = {forwards ? Length : -Length, Down}},
             {.text = Trim(FormatForce(std::abs(force))), .side = TextSide::Below, .offset = {0, Down}}, picture);
  }
}

// US: shows the uplift for which the bottom plates of perforated walls are anchored, below
// each segment that counts (LTRP 4.3.6.4.2.1).
void ShowPlateAnchorage(const ElevationScene& scene, ShownPicture& picture) {
  if (!IsUSA()) return;
  for (const int index : scene.shown.walls) {
    const WShearWall& wall = scene.GetWall(index);
    const int line = FindLineOfWall(scene.GetStructure().lines, index);
    if (wall.type != WallType::Perforated || line < 0) continue;
    const std::vector<LevelAnchorage>& levels =
        scene.input.results->loads.lines.at(static_cast<size_t>(line)).anchorage;
    if (wall.level > std::ssize(levels)) continue;
    const ShownCase shown = scene.GetCase(wall.level);
    const auto getPulls = [&](DesignRow row) {
      std::vector<SpreadLoad> pulls;
      const AnchoredForces& forces =
          levels[static_cast<size_t>(wall.level - 1)].Get(row, shown.diaphragm, AnchorageUse::Strength);
      std::ranges::copy_if(forces.spread, std::back_inserter(pulls), [&](const SpreadLoad& pull) {
        return pull.kind == SpreadLoad::Kind::Shear && AreEqual(pull.plane, wall.GetPlaneCoordinate()) &&
               pull.start >= wall.GetStart() - DefaultTolerance && pull.end <= wall.GetEnd() + DefaultTolerance;
      });
      return pulls;
    };
    std::vector<SpreadLoad> pulls = getPulls(shown.row);
    if (scene.input.ShowsEitherSide(LoadDisplay::Elevation)) {
      const std::vector<SpreadLoad> others = getPulls(GetOpposite(shown.row));
      if (!others.empty() && (pulls.empty() || others[0].atStart > pulls[0].atStart)) pulls = others;
    }
    for (const SpreadLoad& pull : pulls) {
      constexpr float Length = 1.2f, Below = -1.5f;
      const float foot = wall.GetBaseElevation();
      AddArrowRow({.from = scene.Place(pull.start, foot),
                   .to = scene.Place(pull.end, foot),
                   .base = {0, Below},
                   .outwards = {0, 1},
                   .lengths = {Length, Length},
                   .atTips = ArrowHead::None,
                   .atTails = ArrowHead::Full,
                   .count = 2,
                   .style = ForceStyle},
                  picture);
      picture.Add(ShownText{.item = ShownItem::Load,
                            .text = "t " + Trim(FormatForcePerLength(pull.atStart)),
                            .anchor = scene.Place((pull.start + pull.end) / 2, foot),
                            .side = TextSide::Below,
                            .style = ForceStyle,
                            .offset = {0, Below},
                            .keepsSide = true,
                            .needed = true});
    }
  }
}

// True if the level has a wood-frame wall. The weight of proprietary walls, as of concrete or masonry, is
// unknown, and so are their out-of-plane forces.
bool HasWoodWall(const ElevationScene& scene, int level) {
  return std::ranges::any_of(scene.shown.walls, [&](const int index) {
    const WShearWall& wall = scene.GetWall(index);
    return wall.level == level && !wall.IsProprietary();
  });
}

// US: shows the seismic forces perpendicular to the walls of the line.
void ShowOutOfPlaneForces(const ElevationScene& scene, ShownPicture& picture) {
  if (!IsUSA() || scene.shown.line < 0 || scene.shown.walls.empty()) return;
  const int axis = scene.shown.GetAlongAxis();
  float end = -1e10f;
  for (const int wall : scene.shown.walls) end = std::max(end, scene.GetWall(wall).GetEnd());
  for (int level = scene.shown.firstLevel; level <= scene.shown.lastLevel; ++level) {
    const LineLevelResults& results = scene.input.results->At(scene.shown.line, level);
    const ShownCase shown = scene.GetCase(level);
    if (!IsSeismic(shown.row) || !HasWoodWall(scene, level)) continue;
    const float anchorage = results.anchorageForce(shown.row, shown.diaphragm);
    const float wall = results.outOfPlaneForce(shown.row, shown.diaphragm);
    if (IsNearZero(anchorage) && IsNearZero(wall)) continue;
    const std::string held = FormatPerFoot(anchorage);
    // Anchorage to a rigid diaphragm is shown for each edge of the wall, since each edge carries half the wall.
    const std::string anchors =
        shown.diaphragm == WDiaphragmMode::Rigid ? "\nTop: " + held + "\nBottom: " + held : "\nAnchorage: " + held;
    const WStorey& storey = scene.GetStructure().GetStorey(level);
    WPoint at = scene.Place(end, storey.elevation + storey.height / 2);
    at[axis] = end;
    picture.Add(ShownText{.item = ShownItem::Load,
                          .text = "Factored\nout-of-plane\nforce Fp (plf)" + anchors + "\nWall: " + FormatPerFoot(wall),
                          .anchor = at,
                          .side = TextSide::Right,
                          .style = FailsStyle,
                          .offset = {1, 0},
                          .keepsSide = true,
                          .needed = true});
  }
}

WLoadArray RaiseForCollectors(const ElevationScene& scene, const WLoadArray& loads) {
  WLoadArray raised;
  raised.AppendCopies(loads, true);
  for (WLoad* load : raised) {
    if (load->GetLoadType() != WLoadType::Seismic && load->GetLoadType() != WLoadType::WindShear) continue;
    const float factor = scene.GetCollectorFactor(std::max(load->GetLevel(), 1));
    load->SetMagnitudes(factor * load->GetMagnitude(WLoadEnd::Start), factor * load->GetMagnitude(WLoadEnd::End));
  }
  return raised;
}

}  // namespace

float ElevationScene::GetCollectorFactor(int level) const {
  const ShownCase shownCase = GetCase(level);
  const LineLevelResults& line = input.results->At(shown.line, level);
  const float force = line.force(shownCase.row, shownCase.diaphragm),
              collected = line.collectorForce(shownCase.row, shownCase.diaphragm);
  return IsNearZero(force) || IsNearZero(collected) ? 1 : std::abs(collected / force);
}

void ShowElevationForces(const ElevationScene& scene, ShownPicture& picture) {
  const BuildingDesignResults* results = scene.input.results;
  if (!results) return;
  const std::vector<int>* only = scene.shown.ofPicked ? &scene.shown.walls : nullptr;
  const auto show = [&](const WLoadArray& loads, int first, int last, WFaceIndex face = WFaceIndex::South,
                        bool onWalls = false) {
    if (!loads.IsEmpty())
      ShowLoadsInElevation(
          scene.input, scene.shown,
          {.loads = loads, .face = face, .firstLevel = first, .lastLevel = last, .walls = only, .onWalls = onWalls},
          picture);
  };
  const bool collectors = scene.ShowsCollectorForces();
  const auto showShear = [&](const WLoadArray& shear, int first, int last) {
    collectors ? show(RaiseForCollectors(scene, shear), first, last) : show(shear, first, last);
  };
  // Hold-downs are drawn first, so that their texts find room before other texts take it.
  ShowHolddowns(scene, picture);
  ShowDragStruts(scene, picture);
  const RunLoads& loads = results->loads;
  for (const int index : scene.shown.walls) {
    const WShearWall& wall = scene.GetWall(index);
    const RunLoads::Wall& ofWall = loads.walls.at(index);
    showShear(ofWall.forces, wall.level, wall.level);
    WLoadArray weight = TakeLastStage(scene.Shows(LoadOption::CombinedHolddowns) ? ofWall.vertical : ofWall.gravity);
    for (const RunLoads::Opening& opening : ofWall.openings) {
      for (WLoad* load : TakeLastStage(opening.gravity)) weight.AddReference(load);
      show(opening.transfer, wall.level, wall.level);
    }
    show(weight, wall.level, wall.level, WFaceIndex::South, true);
    if (const WFaceIndex face = wall.GetStoreyWallIndex(); face != WFaceIndex::None)
      show(loads.GetFace(wall.level, face).all, wall.level, wall.level, face);
  }
  if (scene.shown.line >= 0 && scene.shown.firstLevel == 1 && results->structure) {
    const WLoadArray down = FindFoundationLoads(*results, scene.shown.line);
    show(scene.Shows(LoadOption::CombinedHolddowns) ? SubtractUplift(down) : down, 0, 0, WFaceIndex::South, true);
  }
  if (scene.shown.line >= 0)
    showShear(loads.lines.at(scene.shown.line).forces, scene.shown.firstLevel, scene.shown.lastLevel);
  ShowPlateAnchorage(scene, picture);
  ShowOutOfPlaneForces(scene, picture);
}
