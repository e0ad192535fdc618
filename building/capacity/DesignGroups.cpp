#include "building/capacity/DesignGroups.h"

#include <algorithm>

#include "building/capacity/CapacitySteps.h"
#include "common/units/Tolerances.h"
#include "platform/core/Text.h"

namespace {
// Returns the construction by which a wall is put into a group: its sheathing, nails and studs. Walls may be in one
// group even if their openings are treated differently or their hold-downs are in other places.
WallConstruction GetComparable(const WallDesign& design) {
  WallConstruction construction = design.construction;
  if (construction.type == WallType::Proprietary) return construction;
  construction.type = WallType::Segmented;
  construction.holddownArrangement = HolddownArrangement::AllSegments;
  return construction;
}

class Grouping {
 public:
  explicit Grouping(BuildingDesignResults& results) : results_(results) { results_.groups.clear(); }

  void Add(WallDesign& design, int wall, const std::string& standardWall, bool cladding) {
    const WallConstruction own = GetComparable(design);
    size_t index = 0;
    while (index < groups_.size() && !IsSameDesign(groups_[index].construction, own, IgnoreInDesign::EndStuds)) ++index;
    if (index == groups_.size()) {
      groups_.push_back({own, {}, 0});
      results_.groups.push_back({.construction = design.construction, .cladding = cladding});
    }
    DesignGroup& group = results_.groups[index];
    group.cladding &= cladding;
    AddOnce(group.walls, wall);
    if (!standardWall.empty()) AddOnce(group.standardWalls, standardWall);
    design.group = static_cast<int>(index);
    design.governsGroup = false;
    groups_[index].members.push_back(&design);
    groups_[index].ratio = std::max(groups_[index].ratio, design.ratio);
  }

  void MarkGoverning() {
    for (const Group& group : groups_)
      for (WallDesign* design : group.members) design->governsGroup = RelativeEqual(design->ratio, group.ratio);
  }

 private:
  struct Group {
    WallConstruction construction;
    std::vector<WallDesign*> members;
    float ratio = 0;
  };
  template <class Value>
  static void AddOnce(std::vector<Value>& list, const Value& value) {
    if (std::find(list.begin(), list.end(), value) == list.end()) list.push_back(value);
  }

  BuildingDesignResults& results_;
  // The construction and the designs of each group, in the order of `results_.groups`.
  std::vector<Group> groups_;
};
}  // namespace

void GroupEqualDesigns(LateralRun& run) {
  Grouping grouping(run.results);
  for (int line = 0; line < static_cast<int>(run.structure.lines.size()); ++line) {
    for (int level = 1; level <= run.GetLevelCount(); ++level) {
      for (int index : run.GetWalls(line, level)) {
        const WShearWall& wall = *run.structure.walls.GetAt(index);
        if (!wall.IsShearWall()) {
          WallDesign& cladding = run.results.walls[index].cladding;
          cladding.group = -1;
          if (cladding.made && cladding.parts != DesignParts::None)
            grouping.Add(cladding, index, wall.standardWallName, true);
          continue;
        }
        ByCase<WallDesign>& designs = run.results.walls[index].designs;
        bool grouped = false;
        for (WallDesign& design : designs) {
          design.group = -1;
          if (!design.made || (design.parts == DesignParts::None && !wall.IsProprietary())) continue;
          grouping.Add(design, index, wall.standardWallName, false);
          grouped = true;
        }
        // A shear wall that gets no force isn't designed. It is put into a group by
        // its construction as the user entered it.
        for (const WDiaphragmMode diaphragm : Diaphragms) {
          WallDesign& drawn = designs(DesignRow::WindSide1, diaphragm);
          if (grouped || !drawn.made) continue;
          grouping.Add(drawn, index, wall.standardWallName, false);
          grouped = true;
        }
      }
    }
  }
  grouping.MarkGoverning();
}

std::vector<int> CollectDesignGroups(const BuildingDesignResults& results, int line, int level) {
  std::vector<int> groups;
  const auto add = [&](const WallDesign& design) {
    if (design.group >= 0 && std::find(groups.begin(), groups.end(), design.group) == groups.end())
      groups.push_back(design.group);
  };
  for (int wall : results.structure->lines.at(line).walls) {
    if (results.structure->walls.GetAt(wall)->level != level) continue;
    for (const WallDesign& design : results.walls[wall].designs) add(design);
    add(results.walls[wall].cladding);
  }
  return groups;
}

std::string GetDesignGroupLabel(const WallDesign& design) {
  return design.group < 0 ? "" : Format(":Grp %d", design.group + 1);
}
