#include "layoutapp/run/AddedWalls.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <ranges>
#include <set>

#include "building/lines/LineQueries.h"
#include "building/structure/NewWalls.h"
#include "common/text/NameList.h"
#include "common/units/QuantityText.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "layoutapp/document/LayoutContent.h"
#include "layoutapp/editor/LayoutEditor.h"
#include "layoutapp/run/NewLoads.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

// True if the wall would stand behind a garage door, where cars need room.
bool BlocksCars(const WStructure& structure, const WPoint& from, const WPoint& to) {
  const float car = GetRoundLength(20, 6);
  const WPoint low = from.Min(to), high = from.Max(to);
  return std::ranges::any_of(structure.walls, [&](const WShearWall* wall) {
    if (wall->level != 1 || wall->IsInterior() || wall->GetOrientation() == WLineOrientation::Skew) return false;
    const int along = wall->GetAlongAxis(), across = 1 - along;
    const float plane = wall->GetPlaneCoordinate();
    return std::ranges::any_of(wall->openings, [&](const WOpening& door) {
      return AreEqual(door.GetBottomOffset(*wall), 0) && door.GetSpan() > GetCarWidth() - DefaultTolerance &&
             low[along] < door.GetEnd() && high[along] > door.GetStart() && low[across] < plane + car &&
             high[across] > plane - car;
    });
  });
}

}  // namespace

AddedWalls::AddedWalls(const LayoutContent& content, const LayoutWorkspace& workspace)
    : content_(content), workspace_(workspace) {
  const WShearLine* before = nullptr;
  for (const WShearLine& line : content.structure.lines) {
    if (!HasShearWall(line, content.structure.walls, 1)) continue;
    if (before && before->GetOrientation() == line.GetOrientation()) spaces_.push_back({before, &line});
    before = &line;
  }
}

bool AddedWalls::AddFor(const BuildingDesignResults& failed) {
  const auto chosen = std::ranges::find_if(spaces_, [](const Space& space) { return space.walls > 0; });
  // Spaces by how far checks on the lines beside them fail, times the distance between their walls.
  std::multimap<float, Space*, std::greater<>> spaces;
  for (Space& space : spaces_) {
    float lack = 0;
    for (const RunFinding& finding : failed.findings) {
      if (!finding.IsFailure() || finding.line < 0) continue;
      const WShearLine& line = failed.structure->lines[finding.line];
      if (line.GetOrientation() == space.low->GetOrientation() &&
          line.farCoordinate > space.low->farCoordinate - step_ &&
          line.GetConstant() < space.high->GetConstant() + step_)
        lack += std::clamp(GetExcess(finding) - 1, 0.01f, 4.0f);  // the ratio is unlimited where nothing resists
    }
    if (lack > 0 && (chosen == spaces_.end() || chosen->low->GetOrientation() == space.low->GetOrientation()))
      spaces.emplace(lack * space.GetPart(), &space);
  }
  for (const auto& [order, space] : spaces) {
    ++space->walls;
    if (HasAllPlaces()) return true;
    --space->walls;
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
  const int along = OtherAxis(space.low->GetOrientation()), across = 1 - along;
  std::map<float, const WShearWall*> sides;  // by coordinate
  for (const WShearWall* wall : structure.walls)
    if (wall->level == 1 && wall->GetOrientation() != WLineOrientation::Skew && wall->GetAlongAxis() == across &&
        wall->GetStart() <= coordinate && wall->GetEnd() >= coordinate)
      sides.emplace(wall->GetPlaneCoordinate(), wall);
  std::optional<Place> best;
  for (auto end = sides.begin(), start = end; end != sides.end(); start = end++) {
    const bool leavesPassage = !start->second->IsInterior() && !end->second->IsInterior();
    const float room = end->first - start->first,
                length = leavesPassage ? step_ * std::floor((room - passage_) / step_ + DefaultTolerance) : room;
    if (length <= (best ? best->GetLength() : passage_ - DefaultTolerance)) continue;
    Place place{.atStart = start->second->GetBaseName()};
    place.from[across] = place.to[across] = coordinate;
    place.from[along] = start->first;
    place.to[along] = start->first + length;
    place.levels = CountLevels(place);
    if (place.levels > 0 && !BlocksCars(structure, place.from, place.to)) best = place;
  }
  return best;
}

std::vector<AddedWalls::Place> AddedWalls::FindPlaces(const Space& space) const {
  const float part = space.GetPart();
  std::vector<Place> places;
  for (int wall = 1; wall <= space.walls; ++wall) {
    const float ideal = step_ * std::round((space.low->farCoordinate + part * static_cast<float>(wall)) / step_);
    std::optional<Place> place;
    // The wall may stand beside the ideal place, for example if there is a window.
    for (float aside = 0; !place && aside <= part / 3; aside += step_) {
      place = FindPlace(space, ideal + aside);
      if (!place) place = FindPlace(space, ideal - aside);
    }
    if (!place) continue;
    const int along = OtherAxis(space.low->GetOrientation());
    place->to[along] = std::min(place->to[along], place->from[along] + longest_);
    places.push_back(*place);
  }
  return places;
}

void AddedWalls::Shorten(const std::function<bool(const LayoutContent&)>& suffices) {
  float shortest = passage_, enough = 0;
  for (const Space& space : spaces_)
    for (const Place& place : FindPlaces(space)) enough = std::max(enough, place.GetLength());
  while (enough - shortest > step_) {
    longest_ = step_ * std::round((shortest + enough) / 2 / step_);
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
    const int across = 1 - OtherAxis(space.low->GetOrientation());
    std::map<std::pair<std::string, std::string>, std::vector<std::string>> distances;  // by start and length
    for (const Place& place : FindPlaces(space)) {
      ++count;
      levels = place.levels;
      distances[{place.atStart, format(place.GetLength())}].push_back(
          format(place.from[across] - space.low->farCoordinate));
    }
    for (const auto& [wall, at] : distances)
      groups.push_back(FormatNumbered(LoadText(across == 0 ? EastOf : NorthOf), JoinInSentence(at), space.low->name,
                                      wall.first, wall.second));
  }
  std::vector<std::string> names;
  for (int level = 1; level <= levels; ++level) names.push_back(std::to_string(level));
  return FormatNumbered(LoadText(Text), std::to_string(count), JoinInSentence(names), JoinTexts(groups, "; "));
}
