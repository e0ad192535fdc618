#include "layoutapp/run/AddedWalls.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <ranges>
#include <set>

#include "building/lines/LineQueries.h"
#include "common/text/NameList.h"
#include "common/units/QuantityText.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "layoutapp/document/LayoutContent.h"
#include "layoutapp/editor/LayoutEditor.h"
#include "layoutapp/run/NewLoads.h"
#include "layoutapp/run/WallEdits.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

float GetLength(double feet, double metres) {
  return IsUSA() ? ToInternalLength(feet, Imperial, Scale::Foot) : ToInternalLength(metres, Metric, Scale::Metre);
}
// New walls are placed in round steps, which users can hit with the mouse.
float GetStep() {
  return GetLength(1, 0.25);
}
// A wall between two exterior walls leaves room for a passage. Next to an interior wall, the rooms behind that one
// lead past the new wall.
float GetPassage() {
  return GetLength(4, 1.25);
}
float GetLeastLength() {
  return GetLength(4, 1.25);
}

// True if the wall would stand behind a garage door, where cars need room.
bool BlocksCars(const WStructure& structure, const WPoint& from, const WPoint& to) {
  const float leastDoor = GetLength(8, 2.4384), car = GetLength(20, 6);
  const WPoint low = from.Min(to), high = from.Max(to);
  return std::ranges::any_of(structure.walls, [&](const WShearWall* wall) {
    if (wall->level != 1 || wall->IsInterior() || wall->GetOrientation() == WLineOrientation::Skew) return false;
    const int along = wall->GetAlongAxis(), across = 1 - along;
    const float plane = wall->GetPlaneCoordinate();
    return std::ranges::any_of(wall->openings, [&](const WOpening& door) {
      return AreEqual(door.GetBottomOffset(*wall), 0) && door.GetSpan() > leastDoor - DefaultTolerance &&
             low[along] < door.GetEnd() && high[along] > door.GetStart() && low[across] < plane + car &&
             high[across] > plane - car;
    });
  });
}

}  // namespace

AddedWalls::AddedWalls(const LayoutContent& content, const LayoutWorkspace& workspace)
    : content_(content), workspace_(workspace) {
  const WStructure& structure = content.structure;
  for (const WLineOrientation orientation : {WLineOrientation::ConstantX, WLineOrientation::ConstantY}) {
    std::vector<const WShearLine*> lines;
    for (const WShearLine& line : structure.lines)
      if (line.GetOrientation() == orientation && HasShearWall(line, structure.walls, 1)) lines.push_back(&line);
    std::ranges::sort(lines, {}, [](const WShearLine* line) { return line->GetConstant(); });
    for (size_t next = 1; next < lines.size(); ++next)
      spaces_.push_back({.orientation = orientation,
                         .low = lines[next - 1]->farCoordinate,
                         .high = lines[next]->GetConstant(),
                         .lineAtLow = lines[next - 1]->name});
  }
}

bool AddedWalls::IsBeside(const Space& space, const WShearLine& line) {
  const float near = GetStep();
  return space.orientation == line.GetOrientation() && line.farCoordinate > space.low - near &&
         line.GetConstant() < space.high + near;
}

bool AddedWalls::AddFor(const BuildingDesignResults& failed) {
  const auto chosen = std::ranges::find_if(spaces_, [](const Space& space) { return space.walls > 0; });
  const auto getRatio = [](const RunFinding& finding) {
    return finding.values.size() > 1 && finding.values[1] > 0 ? finding.values[0] / finding.values[1] : 1;
  };
  RunFindings failures;
  std::ranges::copy_if(failed.findings, std::back_inserter(failures), [](const RunFinding& finding) {
    return finding.severity == RunFinding::Severity::Failure && finding.line >= 0;
  });
  std::ranges::stable_sort(failures, std::greater(), getRatio);
  for (const RunFinding& finding : failures) {
    std::vector<Space*> spaces;
    for (Space& space : spaces_)
      if ((chosen == spaces_.end() || chosen->orientation == space.orientation) &&
          IsBeside(space, failed.structure->lines.at(static_cast<size_t>(finding.line))))
        spaces.push_back(&space);
    std::ranges::stable_sort(spaces, std::greater(), [](const Space* space) {
      return (space->high - space->low) / static_cast<float>(space->walls + 1);
    });
    for (Space* space : spaces) {
      ++space->walls;
      if (HasAllPlaces()) return true;
      --space->walls;
    }
  }
  return false;
}

// True if there is a place for each planned wall, and all of them stand on the same levels.
bool AddedWalls::HasAllPlaces() const {
  std::set<int> levels;
  return std::ranges::all_of(spaces_, [&](const Space& space) {
    const std::vector<Place> places = FindPlaces(space);
    for (const Place& place : places) levels.insert(place.levels);
    return std::ssize(places) == space.walls && levels.size() <= 1;
  });
}

// Returns on how many levels the wall can be drawn, from the lowest up; 0 if an upper storey has no room for it.
int AddedWalls::CountLevels(const Place& place) const {
  const WStructure& structure = content_.structure;
  const float thickness = content_.settings.buildingDefaults.wallThickness;
  for (int level = 1; level <= structure.GetLevelCount(); ++level) {
    NewWallPlace drawn;
    const NoWallReason reason = FindPlaceForWall(structure, level, place.from, place.to, thickness, drawn);
    if (reason == NoWallReason::Outside) return level - 1;
    const bool endsInOpening = std::ranges::any_of(structure.walls, [&](const WShearWall* wall) {
      return wall->level == level && wall->IsPointOn(place.from, thickness) &&
             std::ranges::any_of(wall->openings, [&](const WOpening& opening) {
               const float at = place.from[wall->GetAlongAxis()];
               return at > opening.GetStart() - thickness && at < opening.GetEnd() + thickness;
             });
    });
    if (reason != NoWallReason::None || drawn.partOf != -1 || endsInOpening) return 0;
  }
  return structure.GetLevelCount();
}

// Finds the longest place for a wall at this coordinate, between two walls perpendicular to it.
std::optional<AddedWalls::Place> AddedWalls::FindPlace(const Space& space, float coordinate) const {
  const WStructure& structure = content_.structure;
  const int across = space.orientation == WLineOrientation::ConstantX ? 0 : 1, along = 1 - across;
  std::vector<const WShearWall*> sides;
  for (const WShearWall* wall : structure.walls)
    if (wall->level == 1 && wall->GetOrientation() != WLineOrientation::Skew && wall->GetAlongAxis() == across &&
        wall->GetStart() <= coordinate && wall->GetEnd() >= coordinate)
      sides.push_back(wall);
  std::ranges::sort(sides, {}, [](const WShearWall* wall) { return wall->GetPlaneCoordinate(); });
  std::optional<Place> best;
  float longest = GetLeastLength() - DefaultTolerance;
  for (size_t next = 1; next < sides.size(); ++next) {
    const bool leavesPassage = !sides[next - 1]->IsInterior() && !sides[next]->IsInterior();
    const float start = sides[next - 1]->GetPlaneCoordinate(), room = sides[next]->GetPlaneCoordinate() - start,
                most = room - GetPassage(),
                length = leavesPassage ? GetStep() * std::floor(most / GetStep() + DefaultTolerance) : room;
    if (length <= longest) continue;
    Place place{.atStart = sides[next - 1]->GetBaseName()};
    place.from[across] = place.to[across] = coordinate;
    place.from[along] = start;
    place.to[along] = start + length;
    place.levels = CountLevels(place);
    if (place.levels == 0 || BlocksCars(structure, place.from, place.to)) continue;
    longest = length;
    best = place;
  }
  return best;
}

std::vector<AddedWalls::Place> AddedWalls::FindPlaces(const Space& space) const {
  const float part = (space.high - space.low) / static_cast<float>(space.walls + 1), step = GetStep();
  std::vector<Place> places;
  for (int wall = 1; wall <= space.walls; ++wall) {
    const float ideal = step * std::round((space.low + part * static_cast<float>(wall)) / step);
    std::optional<Place> place;
    // The wall may stand beside the ideal place, for example if there is a window.
    for (float aside = 0; !place && aside <= part / 3; aside += step) {
      place = FindPlace(space, ideal + aside);
      if (!place) place = FindPlace(space, ideal - aside);
    }
    if (!place) continue;
    const size_t along = space.orientation == WLineOrientation::ConstantX ? 1 : 0;
    place->to[along] = std::min(place->to[along], place->from[along] + longest_);
    places.push_back(*place);
  }
  return places;
}

void AddedWalls::Shorten(const std::function<bool(const LayoutContent&)>& suffices) {
  float shortest = GetLeastLength(), enough = 0;
  for (const Space& space : spaces_)
    for (const Place& place : FindPlaces(space)) enough = std::max(enough, place.GetLength());
  while (enough - shortest > GetStep()) {
    longest_ = GetStep() * std::round((shortest + enough) / 2 / GetStep());
    const std::optional<LayoutContent> built = Build();
    (built && suffices(*built) ? enough : shortest) = longest_;
  }
  longest_ = enough;
}

std::optional<LayoutContent> AddedWalls::Build() const {
  LayoutContent built = content_;
  const WShearWall model = workspace_.MakeWallModels(built).interior;
  LayoutEditor editor(built);
  const Refusal refusal = editor.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
    for (const Space& space : spaces_)
      for (const Place& place : FindPlaces(space))
        for (int level = 1; level <= place.levels; ++level)
          DrawWall(content.structure, level, {.from = place.from, .to = place.to}, model);
    return {};
  });
  WallEdits panels;
  for (int wall = content_.structure.walls.GetSize(); wall < built.structure.walls.GetSize(); ++wall)
    if (!HasPanels(*built.structure.walls[wall])) panels[wall][WallEdit::Material] = GetPanels();
  if (refusal || !EnterWallEdits(built, workspace_, panels) || !RenewLoads(built)) return {};
  return built;
}

std::string AddedWalls::Describe() const {
  constexpr int Text = 64748, EastOf = 64749, NorthOf = 64750;
  const auto format = [](float length) { return FormatLength(length, {.label = true}); };
  int count = 0, levels = 0;
  std::vector<std::string> groups;  // walls with the same start and length
  // A new line changes the names of the lines behind it, so the walls at the far end are drawn first.
  for (const Space& space : std::views::reverse(spaces_)) {
    const int across = space.orientation == WLineOrientation::ConstantX ? 0 : 1;
    std::map<std::pair<std::string, std::string>, std::vector<std::string>> distances;  // by start and length
    for (const Place& place : FindPlaces(space)) {
      ++count;
      levels = place.levels;
      distances[{place.atStart, format(place.GetLength())}].push_back(format(place.from[across] - space.low));
    }
    for (const auto& [wall, at] : distances)
      groups.push_back(FormatNumbered(LoadText(across == 0 ? EastOf : NorthOf), JoinInSentence(at), space.lineAtLow,
                                      wall.first, wall.second));
  }
  std::vector<std::string> names;
  for (int level = 1; level <= levels; ++level) names.push_back(std::to_string(level));
  return FormatNumbered(LoadText(Text), std::to_string(count), JoinInSentence(names), JoinTexts(groups, "; "));
}
