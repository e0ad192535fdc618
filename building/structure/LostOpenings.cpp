#include "building/structure/LostOpenings.h"

#include <algorithm>

#include "common/text/NameList.h"
#include "common/units/Tolerances.h"
#include "platform/core/Text.h"

std::string DescribeOpening(const WShearWall& wall, int opening, int level) {
  return Format("opening %d of wall %s on level %d", opening + 1, wall.GetBaseName(), level);
}

OpeningsBefore::OpeningsBefore(const WStructure& structure) {
  for (const WShearWall* wall : structure.walls) {
    Wall& added = walls_.emplace_back(Wall{wall, {}});
    for (const WOpening& opening : wall->openings)
      added.openings.push_back({opening.GetStart(), opening.GetEnd(),
                                DescribeOpening(*wall, static_cast<int>(added.openings.size()), wall->level)});
  }
}

std::string OpeningsBefore::ListLost(const WStructure& structure) const {
  // Openings of walls that are new or have more openings than before. They may come from a wall that was cut or joined.
  std::vector<const WOpening*> handedOver;
  const auto add = [](std::vector<const WOpening*>& list, const WShearWall& wall) {
    for (const WOpening& opening : wall.openings) list.push_back(&opening);
  };
  for (const WShearWall* wall : structure.walls) {
    const auto before = std::ranges::find(walls_, wall, &Wall::wall);
    if (before == walls_.end() || wall->openings.size() > before->openings.size()) add(handedOver, *wall);
  }
  std::string lost;
  for (const Wall& before : walls_) {
    std::vector<const WOpening*> now;
    for (const WShearWall* wall : structure.walls)
      if (wall == before.wall) add(now, *wall);
    // A wall with as many openings as before has lost none, though they may have moved with the wall.
    if (now.size() == before.openings.size()) continue;
    now.insert(now.end(), handedOver.begin(), handedOver.end());
    for (const Opening& opening : before.openings) {
      const auto isThere = [&](const WOpening* each) {
        return AreEqual(each->GetStart(), opening.start) && AreEqual(each->GetEnd(), opening.end);
      };
      if (std::ranges::none_of(now, isThere)) AppendToList(lost, opening.name);
    }
  }
  return lost;
}
