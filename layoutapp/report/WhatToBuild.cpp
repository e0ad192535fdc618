#include "layoutapp/report/WhatToBuild.h"

#include <algorithm>
#include <map>
#include <set>

#include "building/framing/Fasteners.h"
#include "building/framing/SheathingTables.h"
#include "building/structure/WStructure.h"
#include "common/base/SetRevert.h"
#include "common/text/NameList.h"
#include "common/units/QuantityText.h"
#include "common/units/Tolerances.h"
#include "layoutapp/report/sections/MaterialNotes.h"
#include "platform/core/Text.h"

namespace {

std::string FormatSize(float length, int precision) {
  const SetRevert style(Formats.ImperialLengthStyle, Scale::Inch);
  return FormatLength(length, {.length = 1, .precision = precision, .label = true});
}

std::string DescribeNails(const SheathingSide& side) {
  const INailing& nailing = side.fastening;
  if (nailing.size <= INailing::UnknownSize) return "";
  const float diameter = GetFastenerDiameter(nailing);  // 0 for drywall screws
  const std::string size = IsUSA()        ? DescribeFastener(nailing, nailing.size, FastenerText::Short) + " "
                           : diameter > 0 ? FormatSize(diameter, 2) + " "
                                          : "";
  std::string text = ", " + size + GetFastenerNames(nailing.kind).inText;
  if (nailing.edgeSpacing > DefaultTolerance)
    text += " at " + FormatFastenerSpacing(side, nailing.edgeSpacing, true) + " (edges)";
  if (nailing.fieldSpacing > DefaultTolerance)
    text += " and " + FormatFastenerSpacing(side, nailing.fieldSpacing, true) + " (field)";
  return text + (nailing.blocked ? ", blocked" : ", unblocked");
}

std::string DescribeSide(const SheathingSide& side, const char* where) {
  const std::string thickness =
      side.sheathing.thickness > DefaultTolerance
          ? FormatSheathingThickness(side.sheathing.thickness, true, side.sheathing.material) + " "
          : "";
  return thickness + GetSheathingNames(side.sheathing).inText + where + DescribeNails(side);
}

std::string DescribeStuds(const WallConstruction& wall) {
  const SectionEntry* section = wall.stud.GetSection();
  if (!section) return "";
  const std::string size = IsMetric() ? Format("%.0f x %.0f mm", section->b, section->d)
                                      : Format("%gx%g", section->nominalB, section->nominalD);
  std::string text = "; " + size + " " + wall.stud.GetSpeciesName() + " " + wall.stud.GetGradeName() + " studs";
  if (wall.studSpacing > 0) text += " at " + FormatSize(wall.studSpacing, 0);
  return text;
}

std::string DescribeWall(const WallConstruction& wall, bool interior) {
  if (wall.type == WallType::Proprietary) return "proprietary";
  const SheathingSide &first = wall.sides[0], &second = wall.sides[1];
  std::string text;
  if (first == second && first.HasSheathing()) return DescribeSide(first, " on both sides") + DescribeStuds(wall);
  if (first.HasSheathing()) text = DescribeSide(first, interior ? " on one side" : " outside");
  if (second.HasSheathing())
    text += (text.empty() ? "" : "; ") + DescribeSide(second, interior ? " on the other" : " inside");
  return text + DescribeStuds(wall);
}

// Walls with the same construction, on any level.
struct Kind {
  std::string construction;
  std::map<int, std::set<std::string>> names = {};  // names of the walls with this construction, by level
  bool exterior = false, interior = false;
};

std::string NameLevels(const std::vector<std::string>& levels) {
  return (levels.size() > 1 ? ", levels " : ", level ") + JoinInSentence(levels);
}

// Lists the walls with this construction, as in "A-1 and C-1, levels 1 and 3; 2-1, level 2".
std::string ListWalls(const Kind& kind) {
  constexpr size_t most = 6;  // greatest number of walls that are named for each level
  std::string text;
  for (auto level = kind.names.begin(); level != kind.names.end(); ++level) {
    const std::set<std::string>& names = level->second;
    const auto isAlike = [&](const auto& other) { return other.second == names; };
    if (std::any_of(kind.names.begin(), level, isAlike)) continue;
    std::vector<std::string> listed(names.begin(), names.end()), levels;
    if (listed.size() > most) {
      listed.resize(most);
      listed.push_back(Format("%d more", static_cast<int>(names.size() - most)));
    }
    for (auto other = level; other != kind.names.end(); ++other)
      if (isAlike(*other)) levels.push_back(std::to_string(other->first));
    text += (text.empty() ? "" : "; ") + JoinInSentence(listed) + NameLevels(levels);
  }
  return text;
}

// Returns a heading for the walls of one construction, such as Exterior walls. Names each wall if other
// exterior (or interior) walls on its level are built differently. Otherwise names only the levels, or
// nothing more if the walls are on all levels.
std::string NameWalls(const Kind& kind, const std::vector<Kind>& all, int levels) {
  std::string name = kind.exterior && kind.interior ? "Shear walls"
                     : kind.exterior                ? "Exterior walls"
                                                    : "Interior walls";
  const bool isOneOfSeveral = std::ranges::any_of(all, [&](const Kind& other) {
    return &other != &kind && ((kind.exterior && other.exterior) || (kind.interior && other.interior)) &&
           std::ranges::any_of(kind.names, [&](const auto& level) { return other.names.contains(level.first); });
  });
  if (isOneOfSeveral) return name + " " + ListWalls(kind);
  if (std::ssize(kind.names) == levels) return name;
  std::vector<std::string> numbers;
  for (const auto& [level, names] : kind.names) numbers.push_back(std::to_string(level));
  return name + NameLevels(numbers);
}

// Names the hold-downs with their capacities in tension. If the capacity of a hold-down depends on the end
// studs, gives the lowest and the highest one.
std::string DescribeHolddowns(const BuildingDesignResults& results) {
  std::map<std::string, std::pair<float, float>> models;  // lowest and highest capacity of each model
  for (const HolddownResult& end : results.holddowns)
    if (end.held && end.tension.demand > 0 && end.tension.capacity > 0 && !end.model.empty()) {
      const float capacity = end.tension.capacity;
      auto& [least, most] = models.try_emplace(end.model, capacity, capacity).first->second;
      least = std::min(least, capacity);
      most = std::max(most, capacity);
    }
  if (models.empty()) return "";
  std::vector<std::string> names;
  for (const auto& [model, capacities] : models) {
    const std::string least = FormatForce(capacities.first, {.label = true}),
                      most = FormatForce(capacities.second, {.label = true});
    names.push_back(model + " (" + (least == most ? least : least + " to " + most + " by end studs") + ")");
  }
  return "Hold-downs: " + JoinInSentence(names) + ": see Hold-down Design.";
}

}  // namespace

std::vector<std::string> DescribeWhatToBuild(const BuildingDesignResults& results,
                                             const LayoutDesignSettings& settings) {
  if (!results.designed || !results.structure) return {};
  const WStructure& structure = *results.structure;
  const std::vector<BySide<SideRemarks>> remarks = CollectSideRemarks(results, settings);
  std::vector<Kind> kinds;
  for (size_t i = 0; i < results.groups.size(); ++i) {
    const DesignGroup& group = results.groups[i];
    if (group.cladding) continue;
    for (const int index : group.walls) {
      const WShearWall& wall = *structure.walls.GetAt(index);
      if (!wall.IsShearWall() || !results.walls[static_cast<size_t>(index)].HasCountedSegment()) continue;
      const std::string text =
          DescribeWall(group.construction, wall.IsInterior()) + DescribePanelJoints(remarks[i], settings);
      auto kind = std::ranges::find(kinds, text, &Kind::construction);
      if (kind == kinds.end()) kind = kinds.insert(kinds.end(), {.construction = text});
      kind->names[wall.level].insert(wall.GetBaseName());
      (wall.IsInterior() ? kind->interior : kind->exterior) = true;
    }
  }
  constexpr size_t most = 4;
  std::vector<std::string> lines;
  for (size_t i = 0; i < std::min(most, kinds.size()); ++i)
    lines.push_back(NameWalls(kinds[i], kinds, structure.GetLevelCount()) + ": " + kinds[i].construction + ".");
  if (const int more = static_cast<int>(kinds.size()) - static_cast<int>(most); more > 0)
    lines.push_back(Format("%d more kind%s of walls: see Sheathing Materials.", more, more > 1 ? "s" : ""));
  if (std::string holddowns = DescribeHolddowns(results); !holddowns.empty()) lines.push_back(std::move(holddowns));
  return lines;
}
