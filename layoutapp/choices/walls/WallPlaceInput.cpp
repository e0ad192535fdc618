#include "layoutapp/choices/walls/WallPlaceInput.h"

#include <algorithm>
#include <cmath>
#include <set>

#include "building/lateral/results/BuildingDesignResults.h"
#include "building/structure/WallMoves.h"
#include "building/walls/WallFraming.h"
#include "building/walls/WallLimits.h"
#include "common/base/SetRevert.h"
#include "common/edition/Program.h"
#include "common/text/NameList.h"
#include "common/text/UnknownControl.h"
#include "common/units/Numerics.h"
#include "common/units/UnitConversion.h"
#include "layoutapp/choices/TypedPlace.h"
#include "layoutapp/editor/WallTool.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

constexpr int NoWallSelected = 62110;

const QuantityField Place{.kind = Quantity::Length, .style = {.precision = 3}},
    Length{.kind = Quantity::Length, .style = {.label = true}}, DeadLoad{.kind = Quantity::LineLoad, .atLeast = 0};

// Shows and reads positions in decimal feet, as the rulers of the plan do, while the object exists.
class DecimalFeet {
  SetRevert<UNITS> style_{Formats.ImperialLengthStyle, Scale::Foot};
};

// Returns the wall groups of the last design, as the report names them. Empty if the results are outdated.
std::string ListDesignGroups(const LayoutInput& input) {
  if (!input.editor.AreResultsCurrent()) return {};
  std::set<int> groups;
  for (const int wall : input.editor.GetSelection().walls)
    for (const WallDesign& design : input.editor.GetResults().design->walls.at(static_cast<size_t>(wall)).designs)
      if (design.group >= 0) groups.insert(design.group + 1);
  std::string list;
  for (const int group : groups) list += (list.empty() ? "wall group " : ", ") + std::to_string(group);
  return list;
}

std::string DescribeSelected(const LayoutInput& input, const ShownWalls& shown) {
  if (!shown) return LoadText(NoWallSelected);
  std::string text;
  for (const WShearWall* wall : shown.walls) {
    // Walls are named after their shear line. Skew walls are on no shear line, so they have no name.
    const std::string name = wall->GetBaseName().empty() ? "skew wall" : wall->GetBaseName();
    AppendToList(text, name);
  }
  text += Format(": level %d", shown.First().level);
  if (const std::string lines = NameSelectedLines(input); !lines.empty()) text += ", " + lines;
  if (shown.walls.size() == 1) {
    text += Format(", %s long, %s high", Length.Write(GetWallLength(shown.First())),
                   Length.Write(shown.First().GetHeight(WHeightOf::Lower)));
  }
  const std::string groups = ListDesignGroups(input);
  return groups.empty() ? text : text + ", " + groups;
}

Refusal MoveWall(const LayoutInput& input, int wall, const FieldEntry& entry) {
  const WShearWall& moved = *input.GetStructure().walls.GetAt(wall);
  const bool across = entry.control == WallForm::Place;
  const WallEnd end = entry.control == WallForm::Start ? WallEnd::Start : WallEnd::End;
  const DecimalFeet feet;
  float value = across ? moved.GetPlaneCoordinate() : end == WallEnd::Start ? moved.GetStart() : moved.GetEnd();
  if (entry.text == Place.Write(value) || Trim(entry.text).empty()) return {};
  const float before = value;
  if (Refusal refusal = TakeQuantity(entry, Place, value)) return refusal;
  const SnappedPlace snapped = FindSnappedPlace(input, Place, value);
  if (AreEqual(snapped.value, before)) return snapped.notice;
  const LayoutContent& now = input.GetContent();
  const std::vector<int> above =
      across ? AskForWallsAbove(now, wall, snapped.value) : AskForWallsAbove(now, wall, end, snapped.value);
  return input.Change([&](LayoutContent& content) -> Refusal {
    value = SnapTypedPlace(input, Place, value);
    if (across) return MoveWallAcross(input.editor, content, wall, value, {}, above);
    return MoveWallEnd(input.editor, content, wall, end, value, above);
  });
}

// Moves an end of a skew wall. If the wall keeps its direction, the end moves along
// the wall; otherwise it snaps to the grid.
Refusal MoveSkewWall(const LayoutInput& input, int wall, const FieldEntry& entry, bool keepAngle) {
  if (Trim(entry.text).empty()) return {};
  const WShearWall& moved = *input.GetStructure().walls.GetAt(wall);
  const WPoint low = moved.GetLowEnd().InPlan(), high = moved.GetHighEnd().InPlan();
  WallEnd end = entry.control == WallForm::EndX || entry.control == WallForm::End ? WallEnd::End : WallEnd::Start;
  WPoint to = end == WallEnd::End ? high : low;
  if (entry.control == WallForm::Angle) {  // the wall rotates about its end with the smaller y
    float degrees = 0;
    if (Refusal refusal = TakeQuantity(entry, {.atLeast = -180, .atMost = 180}, degrees)) return refusal;
    constexpr float unseen = 0.05f;
    if (std::abs(degrees - RadiansToDegrees(moved.GetPlanAngle())) < unseen) return {};
    end = low.y <= high.y ? WallEnd::End : WallEnd::Start;
    to = end == WallEnd::End ? TurnEnd(high, low, degrees) : TurnEnd(low, high, degrees);
  } else {
    const int axis = entry.control == WallForm::Place || entry.control == WallForm::EndX ? 0 : 1;
    const WPoint way = high - low, from = to;
    if (entry.text == Place.Write(from[axis])) return {};
    if (Refusal refusal = TakeQuantity(entry, Place, to[axis])) return refusal;
    if (keepAngle)
      to[1 - axis] += way[1 - axis] / way[axis] * (to[axis] - from[axis]);
    else
      to[axis] = FindSnappedPlace(input, Place, to[axis]).value;
  }
  return input.Change([&](LayoutContent& content) -> Refusal {
    return KeepForceTransfer(content, [&] {
      return MoveEndToPoint(content.structure, wall, end, to, GetWallMoveRules(content.settings.design));
    });
  });
}

// Moves a wall by the x and y coordinates of its ends.
Refusal MoveByCoordinates(const LayoutInput& input, int wall, FieldEntry entry, bool keepAngle) {
  const WLineOrientation orientation = input.GetStructure().walls.GetAt(wall)->GetOrientation();
  if (orientation == WLineOrientation::Skew) return MoveSkewWall(input, wall, entry, keepAngle);
  if (orientation == WLineOrientation::ConstantY)
    entry.control = entry.control == WallForm::Place   ? WallForm::Start
                    : entry.control == WallForm::Start ? WallForm::Place
                                                       : WallForm::End;
  return MoveWall(input, wall, entry);
}

// Returns the walls on the line and level of a selected wall.
std::vector<WShearWall*> FindWallsOfLine(WStructure& structure, int selected) {
  std::vector<WShearWall*> found;
  const int line = FindLineOfWall(structure.lines, selected);
  if (line == -1) return found;
  for (const int wall : structure.lines[line].walls)
    if (structure.walls.GetAt(wall)->level == structure.walls.GetAt(selected)->level)
      found.push_back(structure.walls.GetAt(wall));
  return found;
}

Refusal TakeDeadLoad(const LayoutInput& input, const WallFormChoices& choices, const ShownWalls& shown,
                     const FieldEntry& entry) {
  float load = 0;
  if (Refusal refusal = TakeQuantity(entry, WallLimits::DeadLoad(), load)) return refusal;
  if (shown.All([&](const WShearWall& wall) { return DeadLoad.Write(wall.lineLoad) == DeadLoad.Write(load); }))
    return {};
  std::set<std::string> replaced;  // shear lines on which walls that aren't selected had other loads
  const Refusal refusal = input.Change([&](LayoutContent& content) -> Refusal {
    const std::vector<int>& walls = input.editor.GetSelection().walls;
    for (const int selected : walls) content.structure.walls.GetAt(selected)->lineLoad = load;
    for (const int selected : walls) {
      if (content.structure.walls.GetAt(selected)->lineLoadSwitch <= 0) continue;
      for (WShearWall* each : FindWallsOfLine(content.structure, selected)) {
        if (each->lineLoad > 0 && !AreEqual(each->lineLoad, load))
          replaced.insert(content.structure.lines[FindLineOfWall(content.structure.lines, selected)].name);
        each->lineLoad = load;
        each->lineLoadSwitch = true;
      }
    }
    return {};
  });
  if (!refusal && choices.tellLineLoad)
    for (const std::string& line : replaced) choices.tellLineLoad(line);
  return refusal;
}

// Applies the dead load of the selected walls to the whole line, unless they have no load, or different ones.
Refusal LoadWholeLine(const LayoutInput& input, bool whole) {
  return input.Change([&](LayoutContent& content) -> Refusal {
    const std::vector<int>& selected = input.editor.GetSelection().walls;
    const auto standsBeside = [&](int wall, int other) {
      return FindLineOfWall(content.structure.lines, wall) == FindLineOfWall(content.structure.lines, other) &&
             content.structure.walls.GetAt(wall)->level == content.structure.walls.GetAt(other)->level;
    };
    for (const int wall : selected) {
      WShearWall& own = *content.structure.walls.GetAt(wall);
      const float load = own.lineLoad;
      own.lineLoadSwitch = whole;
      const bool spreads =
          whole && load > 0 && std::ranges::all_of(selected, [&](int other) {
            return !standsBeside(wall, other) || AreEqual(content.structure.walls.GetAt(other)->lineLoad, load);
          });
      for (WShearWall* each : FindWallsOfLine(content.structure, wall)) {
        each->lineLoadSwitch = whole;
        if (spreads) each->lineLoad = load;
      }
    }
    return {};
  });
}

}  // namespace

std::string NameSelectedLines(const LayoutInput& input) {
  std::set<int> lines;
  for (const int wall : input.editor.GetSelection().walls)
    lines.insert(FindLineOfWall(input.GetStructure().lines, wall));
  lines.erase(-1);
  std::string names;
  for (const int line : lines)
    names += (!names.empty()      ? ", "
              : lines.size() == 1 ? "shear line "
                                  : "shear lines ") +
             input.GetStructure().lines[line].name;
  return names;
}

void DescribeWallPlace(const LayoutInput& input, const WallFormChoices& choices, const ShownWalls& shown,
                       FieldStates& fields) {
  // While the form edits the library, it shows a standard wall, which has no place in the building. So the fields
  // for the place and the dead load stay empty.
  const ShownWalls none(input, {});
  const ShownWalls& selected = choices.draft ? none : shown;
  fields.push_back(ShowControl(WallForm::Selected).ShownIf(!choices.draft));
  fields.push_back(ShowText(WallForm::Names, DescribeSelected(input, selected)));
  const bool one = selected.walls.size() == 1 && selected.First().GetOrientation() != WLineOrientation::Skew;
  const DecimalFeet feet;
  const auto show = [&](int control, auto get) {
    FieldState state = ShowQuantity(control, Place, one ? get(selected.First()) : 0).EnabledIf(one);
    if (!one) state.text = "";
    fields.push_back(std::move(state));
  };
  show(WallForm::Place, [](const WShearWall& wall) { return wall.GetPlaneCoordinate(); });
  show(WallForm::Start, [](const WShearWall& wall) { return wall.GetStart(); });
  show(WallForm::End, [](const WShearWall& wall) { return wall.GetEnd(); });
  fields.push_back(ShowSharedQuantity(WallForm::DeadLoad, DeadLoad, selected,
                                      [](const WShearWall& wall) { return std::max(wall.lineLoad, 0.f); }));
  fields.push_back(ShowSharedCheck(WallForm::LoadsWholeLine, selected,
                                   [](const WShearWall& wall) { return wall.lineLoadSwitch > 0; }));
}

Refusal ApplyWallPlace(LayoutInput& input, WallFormChoices& choices, const ShownWalls& shown, const FieldEntry& entry) {
  switch (entry.control) {
    case WallForm::KeepAngle: choices.keepsAngle = entry.checked; return {};
    case WallForm::DeadLoad: return TakeDeadLoad(input, choices, shown, entry);
    case WallForm::LoadsWholeLine: return LoadWholeLine(input, entry.checked);
    case WallForm::Place:
    case WallForm::Start:
    case WallForm::End:
    case WallForm::EndX:
    case WallForm::Angle: break;
    default: return ReportUnknownControl(entry.control);
  }
  const int wall = input.editor.GetSelection().GetReferenceWall();
  const bool framed = GetProgramId() == ProgramId::ShearWalls;
  return framed ? MoveByCoordinates(input, wall, entry, choices.keepsAngle) : MoveWall(input, wall, entry);
}
