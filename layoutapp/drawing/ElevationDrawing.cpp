#include "layoutapp/drawing/ElevationDrawing.h"

#include <algorithm>

#include "building/lateral/results/BuildingDesignResults.h"
#include "building/structure/BuildingQueries.h"
#include "building/structure/LevelOutline.h"
#include "building/structure/LineViews.h"
#include "building/walls/WallMarks.h"
#include "common/edition/Program.h"
#include "common/text/EditionText.h"
#include "common/text/NameList.h"
#include "common/units/QuantityField.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "layoutapp/document/LayoutTexts.h"
#include "layoutapp/drawing/HolddownSymbols.h"
#include "layoutapp/drawing/LoadLegend.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

using enum ItemColour;

constexpr int LargerShearText = 62177;
constexpr ItemStyle RoofStyle{Grey}, GableStyle{Teal}, FloorStyle{Teal};
// Distance from the end of a floor to the dimension line of the floor's depth, in heights of a line of text. Negative:
// the dimension line is on the left, beyond the forces.
constexpr float FloorDimensionAway = -4.6f;
// Height that the dimension texts are assumed to have, in inches of the building. It
// determines the spaces between dimension lines.
constexpr float DimensionGap = 2.5f;
// Distance from the top of a wall to the dimension lines there, in heights of a line of text. Negative: the lines are
// above the top, in the middle of the floor.
constexpr float AmidFloor = -0.5f;
// Forces are written within this distance below the top of a wall, in inches.
// Dimensions that would stand there are moved up.
constexpr float RoomOfForces = 20;

// Returns for example: Shear line A, Y = 24.0 ft. If its walls are offset, the
// text contains the range of their positions.
std::string DescribeLine(const ElevationScene& scene) {
  const WShearLine& line = *scene.GetLine();
  float low = line.GetConstant(), high = line.farCoordinate;
  if (!scene.shown.IsEmpty()) {
    const auto [first, last] =
        std::ranges::minmax(scene.shown.walls, {}, [&](int wall) { return scene.GetWall(wall).GetPlaneCoordinate(); });
    low = scene.GetWall(first).GetPlaneCoordinate(), high = scene.GetWall(last).GetPlaneCoordinate();
  }
  const char* axis = line.GetOrientation() == WLineOrientation::ConstantX ? "X" : "Y";
  const std::string start = Format("Shear line %s, %s = ", line.name, axis) + FormatLength(low, {.label = true});
  return RelativeEqual(low, high) ? start : start + " to " + FormatLength(high, {.label = true});
}

std::string DescribeForces(const ElevationScene& scene) {
  const ShownCase shown = scene.GetCase(scene.shown.firstLevel);
  const char* diaphragm = shown.diaphragm == WDiaphragmMode::Rigid ? "Rigid" : "Flexible";
  const char* force = IsSeismic(shown.row) ? "seismic" : "wind";
  for (int level = scene.shown.firstLevel + 1; level <= scene.shown.lastLevel; ++level)
    if (IsSeismic(scene.GetCase(level).row) != IsSeismic(shown.row)) force = "governing";
  return Format("%s diaphragm %s design", diaphragm, force);
}

KeyBlock MakeTitle(const ElevationScene& scene) {
  std::string title = scene.GetLine() ? DescribeLine(scene) : "Selected walls";
  const ShownElevation& shown = scene.shown;
  title += shown.IsOfOneLevel() ? Format(", level %d", shown.firstLevel)
                                : Format(", levels %d to %d", shown.firstLevel, shown.lastLevel);
  // Braced walls are designed by rules, not for forces. Then the title says nothing about forces.
  const bool braced = IsForBracedWalls();
  if (scene.input.results && !braced) title += ". " + DescribeForces(scene);
  return {.entries = {{.text = title + ".", .bold = true}}};
}

void ShowCompass(const ElevationScene& scene, const WPoint& low, const WPoint& high, ShownPicture& picture) {
  const bool alongY = scene.shown.GetAlongAxis() == 1;
  const int axis = scene.shown.GetAlongAxis();
  const auto add = [&](const char* word, float along, TextSide side) {
    picture.Add(ShownText{.item = ShownItem::Mark,
                          .text = word,
                          .anchor = scene.Place(along, low.z),
                          .side = side,
                          .style = {Grey, Shade::Dark},
                          .offset = {0, -1.5f}});
  };
  add(alongY ? "South" : "West", low[axis], TextSide::Left);
  add(alongY ? "North" : "East", high[axis], TextSide::Right);
}

}  // namespace

bool ElevationScene::HasTooMuchGypsum(int level) const {
  const ShownCase shownCase = GetCase(level);
  if (!input.results || !input.results->designed) return false;
  const StoreyResults& storey = input.results->storeys.at(level - 1);
  return std::ranges::any_of(DesignRows, [&](DesignRow row) {
    return IsSeismic(row) && (row == shownCase.row || Shows(LoadOption::Governing)) &&
           storey.gypsum(row, shownCase.diaphragm)[GetDirection(shown.orientation)].exceeded;
  });
}

std::vector<KeyBlock> ExplainStoreyFailures(const ElevationScene& scene) {
  constexpr EditionText Note{LayoutText::GypsumNote2009, LayoutText::GypsumNote2014, LayoutText::GypsumNote2019};
  std::string levels;
  for (int level = scene.shown.firstLevel; level <= scene.shown.lastLevel; ++level)
    if (scene.HasTooMuchGypsum(level)) AppendToList(levels, std::to_string(level));
  if (levels.empty()) return {};
  const std::string text = LoadText(Note.Get(scene.input.GetDesignSettings().o86Edition));
  return {{.entries = {{.text = Format(text, levels), .bold = true}}}};
}

// Returns the edge of a flat roof in the elevation: a line from eave to eave.
static std::vector<WPoint> GetFlatRoofEdge(const ElevationScene& scene, const WBlock& block) {
  const Side low = GetLowSide(scene.shown.GetAlongAxis()), high = Opposite(low);
  const float elevation = block.GetEaveElevation();
  return {scene.Place(block.GetSideCoordinate(low) - block.panels[low].overhang, elevation),
          scene.Place(block.GetSideCoordinate(high) + block.panels[high].overhang, elevation)};
}

// Shows the roofs of blocks whose top level is in the elevation.
void ShowRoofProfiles(const ElevationScene& scene, ShownPicture& picture) {
  const bool roofs = scene.Shows(ElevationSwitch::BlockRoofs), gables = scene.Shows(ElevationSwitch::RoofPanels);
  const WShearLine* line = scene.GetLine();
  if (!line || scene.shown.ofPicked || !(roofs || gables)) return;
  for (int i = 0; i < scene.GetStructure().blocks.GetSize(); ++i) {
    const WBlock& block = *scene.GetStructure().blocks.GetAt(i);
    const Side side = FindSideOnLine(block, *line);
    const int top = block.GetTopStoreyIndex();
    if (side == Side::None || top < scene.shown.firstLevel || top > scene.shown.lastLevel) continue;
    if (block.IsFlatRoof()) {
      picture.Add(ShownShape{.item = ShownItem::Roof,
                             .index = i,
                             .points = GetFlatRoofEdge(scene, block),
                             .closed = false,
                             .style = RoofStyle});
      continue;
    }
    const auto add = [&](const WRoofPanel& panel, ItemStyle style) {
      if (panel.GetPoints().empty()) return;
      picture.Add(ShownShape{.item = ShownItem::Roof, .index = i, .points = panel.GetPoints(), .style = style});
    };
    if (roofs)
      for (const WRoofPanel& panel : block.panels) add(panel, RoofStyle);
    if (gables && block.panels[side].type == WRoofPanelType::Gable) add(block.panels[side], GableStyle);
  }
}

// True if there is a floor at this place. Between two wings the line may cross open ground, and
// walls may have been moved off their block.
static bool HasFloor(const ElevationScene& scene, const std::vector<LevelOutline>& outlines, float along, int level) {
  const WStructure& structure = scene.GetStructure();
  const WShearLine& line = *scene.GetLine();
  const int below = std::max(level - 1, 1);
  const auto isWalled = [&](int index) {
    const WShearWall& wall = *structure.walls.GetAt(index);
    return wall.level == below && along >= wall.GetStart() && along <= wall.GetEnd();
  };
  const auto axis = static_cast<size_t>(scene.shown.GetAlongAxis());
  const auto reaches = [](const PlanRect& part, size_t which, float low, float high) {
    return part.low[which] <= high + DefaultTolerance && part.high[which] >= low - DefaultTolerance;
  };
  const auto isCovered = [&](const PlanRect& part) {
    return reaches(part, axis, along, along) && reaches(part, 1 - axis, line.GetConstant(), line.farCoordinate);
  };
  return std::ranges::any_of(line.walls, isWalled) ||
         std::ranges::any_of(outlines[static_cast<size_t>(below - 1)].parts, isCovered);
}

// Shows the floors between the exterior walls that cross the line.
void ShowFloors(const ElevationScene& scene, ShownPicture& picture) {
  const WShearLine* line = scene.GetLine();
  if (!line) return;
  const WStructure& structure = scene.GetStructure();
  const std::vector<LevelOutline> outlines = FindOutlines(structure);
  const QuantityField depth{.kind = Quantity::ShortLength};
  const auto& [first, last] = std::pair(scene.shown.firstLevel, scene.shown.lastLevel);
  for (int level = first; level <= last + 1 && level <= std::ssize(structure.storeys); ++level) {
    const WStorey& storey = structure.GetStorey(level);
    if (IsNearZero(storey.floorDepth) || level > structure.GetLevelCount()) continue;
    const std::vector<float> places = GetCrossingCoordinates(structure, *line, level);
    for (size_t i = 0; i + 1 < places.size(); ++i) {
      const float from = places[i], to = places[i + 1], top = storey.elevation, bottom = top - storey.floorDepth;
      if (places.size() > 2 && !HasFloor(scene, outlines, (from + to) / 2, level)) continue;
      picture.Add(ShownShape{
          .item = ShownItem::JoistArea,
          .index = level,
          .points = {scene.Place(from, bottom), scene.Place(to, bottom), scene.Place(to, top), scene.Place(from, top)},
          .style = FloorStyle});
    }
    if (scene.Shows(ElevationSwitch::Dimensions) && places.size() > 1)
      picture.Add(ShownDimension{.from = scene.Place(places.front(), storey.elevation - storey.floorDepth),
                                 .to = scene.Place(places.front(), storey.elevation),
                                 .text = depth.Write(storey.floorDepth) + " " + depth.GetUnit(),
                                 .away = FloorDimensionAway});
  }
}

void ShowWallDimensions(const ElevationScene& scene, ShownPicture& picture) {
  const bool lengths = scene.Shows(ElevationSwitch::Dimensions);
  const bool openings = scene.Shows(ElevationSwitch::OpeningDimensions);
  const float gap = ToInternalLength(DimensionGap, Imperial, Scale::Inch);
  const float roomOfForces = ToInternalLength(RoomOfForces, Imperial, Scale::Inch);
  int measuredLevel = 0;  // the level whose height was written last
  for (const int index : scene.shown.walls) {
    const WShearWall& wall = scene.GetWall(index);
    const bool first = std::exchange(measuredLevel, wall.level) != wall.level;
    for (WallDimension& each : GetElevationDimensions(wall, {first, lengths, openings}, gap)) {
      const bool upright = !IsNearZero(each.to.z - each.from.z);
      const float top = wall.GetVertex(1).z;  // loads are drawn above the wall, and shear forces just below its top
      const bool atTop = !upright && each.from.z > top - roomOfForces;
      if (atTop) each.from.z = each.to.z = top;
      picture.Add(ShownDimension{.from = each.from,
                                 .to = each.to,
                                 .text = FormatLength((each.to - each.from).GetLength(), {.label = true}),
                                 .away = atTop ? AmidFloor : (upright ? each.offset : -each.offset) / gap,
                                 .yields = each.ofOpening});
    }
  }
}

static float GetTopOfWalls(const ElevationScene& scene) {
  float top = -1e10f;
  for (const int wall : scene.shown.walls) top = std::max(top, scene.GetWall(wall).GetVertex(1).z);
  return top;
}

// True if a segment has more shear under forces from the side that isn't shown. The drawing shows forces from the
// side with the largest force on the line.
static bool HasLargerShearFromOtherSide(const ElevationScene& scene) {
  constexpr float noticed = 1.02f;
  const DrawingInput& input = scene.input;
  if (!input.results || !input.Shows(LoadDisplay::Elevation, LoadOption::Governing)) return false;
  return std::ranges::any_of(scene.shown.walls, [&](int wall) {
    const int line = FindLineOfWall(input.content.structure.lines, wall);
    if (line < 0) return false;
    const auto [row, diaphragm] = FindShownCase(input, LoadDisplay::Elevation, line, scene.GetWall(wall).level);
    return std::ranges::any_of(input.results->walls[wall].segments, [&](const SegmentResults& segment) {
      return std::abs(segment.cases(GetOpposite(row), diaphragm).designShear) >
             noticed * std::abs(segment.cases(row, diaphragm).designShear);
    });
  });
}

// Returns how far below the walls the texts of loads on the foundation begin, in heights of a line of text.
static float GetReachBelow(const ShownPicture& picture, float lowest) {
  float reach = 0;
  for (const ShownText& text : picture.texts)
    if (text.item == ShownItem::Load && text.anchor.z <= lowest && text.side == TextSide::Below)
      reach = std::max(reach, -text.offset.up);
  return reach;
}

// Returns how far the texts of loads reach above the top of the walls, in heights of a line of text.
static float GetReachAbove(const ShownPicture& picture, float highest) {
  constexpr float Text = 1.5f;  // a text with its gap, in heights of a line of text
  float reach = 0;
  for (const ShownText& text : picture.texts)
    if (text.item == ShownItem::Load && text.anchor.z >= highest && text.side == TextSide::Above)
      reach = std::max(reach, text.offset.up + Text);
  return reach;
}

ShownDrawing DescribeElevation(const DrawingInput& input) {
  const ElevationScene scene{input, FindElevation(input)};
  ShownDrawing drawing{
      .room = 5, .moreAtLeft = 2, .moreAtRight = 3, .moreBelow = -2.5f, .across = scene.shown.GetAlongAxis(), .up = 2};
  if (scene.shown.IsEmpty()) {
    drawing.above = {
        {.entries = {{.text = LoadText(scene.shown.ofPicked ? LayoutText::NoPickedWalls : LayoutText::NoLineWalls)}}}};
    return drawing;
  }
  ShownPicture& picture = drawing.picture;
  ShowRoofProfiles(scene, picture);
  ShowFloors(scene, picture);
  for (const int wall : scene.shown.walls) ShowElevationWall(scene, wall, picture);
  ShowTiedownRuns(scene, picture);
  WPoint low, high;
  ShowElevationFraming(scene, picture);
  if (picture.GetExtent(low, high)) ShowCompass(scene, low, high, picture);
  if (high.z > GetTopOfWalls(scene) + scene.GetWall(scene.shown.walls.back()).GetHeight(WHeightOf::Lower) / 3)
    drawing.moreAbove = -3.5f;  // less space above the roof: loads and dimensions stand in front of it
  ShowElevationForces(scene, picture);
  if (const float reach = GetReachAbove(picture, GetTopOfWalls(scene)); reach > 0 && drawing.moreAbove == 0)
    drawing.moreAbove = std::min(0.0f, reach - drawing.room);  // leaves only the space that texts of loads need
  constexpr float TwoRowsOfText = 1.9f;
  if (const float reach = GetReachBelow(picture, scene.GetStructure().GetStorey(1).elevation); reach > 0)
    drawing.moreBelow = std::max(drawing.moreBelow, reach + TwoRowsOfText - drawing.room);
  ShowWallDimensions(scene, picture);
  // Texts of loads come first and keep their places; names then find free ones.
  std::ranges::stable_partition(picture.texts, [](const ShownText& text) { return text.item == ShownItem::Load; });

  drawing.above = {MakeTitle(scene)};
  if (const std::string kind = FindLargerKind(input, LoadDisplay::Elevation, scene.shown.walls); !kind.empty())
    drawing.above[0].entries.push_back({.text = Format(LoadText(LayoutText::OtherForceIsLarger), kind)});
  if (HasLargerShearFromOtherSide(scene)) drawing.above[0].entries.push_back({.text = LoadText(LargerShearText)});
  drawing.below = ExplainStoreyFailures(scene);
  if (!scene.shown.IsOfOneLevel()) return drawing;
  for (std::vector<KeyBlock> blocks :
       {ExplainSegmentValues(scene), DescribeWallDesigns(scene), ExplainElevationForces(scene)})
    std::ranges::move(blocks, std::back_inserter(drawing.below));
  return drawing;
}
