#include "layoutapp/report/sections/WindLoadRows.h"

#include <algorithm>
#include <map>
#include <set>

#include "building/structure/WStructure.h"
#include "common/text/NameList.h"

namespace {

using Texts = std::set<std::string>;

struct Group {
  WindLoadRow row;
  std::string rest;
  std::map<std::string, Texts> cornersByFace;
  Texts directions;
  std::vector<const WLoad*> loads;

  // True if a single row can list all faces and corners of the group. Each face must then be loaded by wind from
  // equally many corners, with one load for each corner.
  bool IsEven() const {
    const size_t corners = cornersByFace.begin()->second.size();
    return loads.size() == corners * cornersByFace.size() &&
           std::ranges::all_of(cornersByFace, [&](const auto& face) { return face.second.size() == corners; });
  }
};

std::string Join(const Texts& texts) {
  if (texts.size() == 4) return "All";
  std::string joined;
  for (const std::string& text : texts) AppendToList(joined, text, ",");
  return joined;
}

std::string JoinDirections(const Texts& texts) {
  return texts.size() > 1 ? "Both" : *texts.begin();
}

void Describe(Group& group) {
  Texts faces, corners;
  for (const auto& [face, own] : group.cornersByFace) {
    faces.insert(face);
    corners.insert(own.begin(), own.end());
  }
  group.row.faces = Join(faces);
  group.row.corners = Join(corners);
  group.row.direction = JoinDirections(group.directions);
}

}  // namespace

std::vector<WindLoadRow> JoinWindLoads(const std::vector<const WLoad*>& loads, const WindLoadTexts& texts) {
  std::vector<Group> groups;
  std::map<std::pair<std::string, std::string>, size_t> known;  // index of the group by surface and `rest`
  for (const WLoad* load : loads) {
    const std::string surface = texts.surface(load), rest = texts.rest(load);
    const auto [place, isNew] = known.try_emplace({surface, rest}, groups.size());
    if (isNew) groups.push_back({.row = {.load = load, .surface = surface}, .rest = rest});
    Group& group = groups[place->second];
    group.cornersByFace[texts.face(load)].insert(texts.corner(load));
    group.directions.insert(texts.direction(load));
    group.loads.push_back(load);
  }
  std::vector<WindLoadRow> rows;
  // The groups that have a single row, by their text `rest`; the number is the index of that row. If the loads on
  // another surface have the same text, faces and corners, both surfaces share the row.
  std::map<std::string, std::pair<size_t, const Group*>> even;
  for (Group& group : groups) {
    if (!group.IsEven()) {
      for (const WLoad* load : group.loads)
        rows.push_back({load, texts.face(load), texts.corner(load), texts.direction(load), group.row.surface});
      continue;
    }
    Describe(group);
    const auto [other, isNew] = even.try_emplace(group.rest, rows.size(), &group);
    if (!isNew && other->second.second->cornersByFace == group.cornersByFace) {
      WindLoadRow& joined = rows[other->second.first];
      Texts directions = group.directions;
      directions.merge(Texts(other->second.second->directions));
      joined.direction = JoinDirections(directions);
      joined.surface = "Both";
      continue;
    }
    rows.push_back(group.row);
  }
  return rows;
}

std::string GetLowRoofNote(const WStructure& structure, WWindMethod method) {
  constexpr float LeastSlope = 22.45f;
  if (method != WWindMethod::AsceLowRise) return {};
  for (const WBlock* block : structure.blocks)
    for (const WRoofPanel& panel : block->panels)
      if (!block->IsFlatRoof() && (panel.type == WRoofPanelType::Plane || panel.type == WRoofPanelType::Hip) &&
          panel.slope < LeastSlope)
        return "Suction on roofs with slopes below 22.5 degrees is not included, because it may reduce the force on "
               "the building.";
  return {};
}
