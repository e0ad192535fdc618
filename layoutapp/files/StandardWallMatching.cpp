#include "layoutapp/files/StandardWallMatching.h"

#include <algorithm>
#include <map>
#include <set>

#include "building/walls/WallConstruction.h"
#include "common/units/Units.h"
#include "platform/core/Text.h"

namespace {

// Removes a number at the end of a name: "Exterior 2" was made from "Exterior".
std::string WithoutNumber(std::string name) {
  name.erase(name.find_last_not_of("0123456789 ") + 1);
  return name;
}

bool IsMadeFrom(const WShearWall& wall, const WShearWall& standard) {
  // -1: walls that are made from this standard wall don't join a design group.
  if (standard.standardWall == -1) return false;
  if (!IsSameDesign(GetConstruction(wall), GetConstruction(standard), IgnoreInDesign::EndStuds)) return false;
  const std::string& name = wall.standardWallName;
  return name.empty() || name == standard.name || standard.name.find(WithoutNumber(name)) != std::string::npos;
}

// Returns a name for a new standard wall, from the type of the wall.
const char* GetKindName(WallType type) {
  switch (type) {
    case WallType::NotShearWall: return "Non-shearwall";
    case WallType::Segmented: return IsUSA() ? "Segmented wall" : "Shearwall";
    case WallType::Perforated: return "Perforated wall";
    case WallType::ForceTransfer: return "FTAO wall";
    case WallType::Proprietary: return "Proprietary wall";
    default: return "Wall";
  }
}

std::string FindFreeName(const StandardWalls& library, const WShearWall& wall) {
  const std::string& name = wall.standardWallName;
  const std::string start = name.empty() ? GetKindName(wall.type) : name;
  if (!name.empty() && library.Find(name) < 0) return name;
  for (int number = name.empty() ? 1 : 2;; ++number)
    if (std::string numbered = Format("%s %d", start, number); library.Find(numbered) < 0) return numbered;
}

// Returns the position of the standard wall from which this wall was made, or -1. Tries the stored position first.
int FindStandardWall(const WShearWall& wall, const StandardWalls& library, const std::set<int>& matched) {
  const auto fits = [&](int i) {
    return i >= 0 && i < library.walls.GetSize() && !matched.contains(i) && IsMadeFrom(wall, *library.walls.GetAt(i));
  };
  if (fits(wall.standardWall)) return wall.standardWall;
  for (int i = 0; i < library.walls.GetSize(); ++i)
    if (fits(i)) return i;
  return -1;
}

}  // namespace

bool MatchStandardWalls(WWallArray& walls, StandardWalls& library) {
  std::map<int, std::vector<WShearWall*>> groups;
  std::vector<int> order;  // the design groups, in the order of their first walls
  for (WShearWall* wall : walls) {
    if (wall->standardWall < 0) continue;
    if (!groups.contains(wall->standardWall)) order.push_back(wall->standardWall);
    groups[wall->standardWall].push_back(wall);
  }
  std::set<int> matched;
  const int before = library.walls.GetSize();
  for (const int group : order) {
    const WShearWall& first = *groups[group].front();
    int found = FindStandardWall(first, library, matched);
    if (found < 0) {
      found = library.walls.GetSize();
      const std::string name = FindFreeName(library, first);
      auto added = std::make_unique<WShearWall>();
      SetConstruction(*added, GetConstruction(first));
      added->name = name;
      added->standardWall = found;
      library.walls.Add(std::move(added));
    }
    matched.insert(found);
    const WallConstruction common = GetConstruction(first);
    for (WShearWall* wall : groups[group]) {
      // A wall leaves its design group if it was changed and the other walls of the group were not.
      if (!IsSameDesign(GetConstruction(*wall), common, IgnoreInDesign::EndStuds)) {
        wall->LeaveDesignGroup();
        continue;
      }
      wall->standardWall = found;
      wall->standardWallName = library.walls.GetAt(found)->name;
    }
  }
  return library.walls.GetSize() > before;
}
