#include "building/structure/LevelGroups.h"

#include <algorithm>

#include "building/structure/StoreyEdits.h"

std::vector<int> GetLevelGroups(const WBlock& block) {
  std::vector<int> groups;
  const int top = block.GetTopStoreyIndex();
  for (const int count : block.storeyGroups) {
    const int before = groups.empty() ? 0 : groups.back();
    if (before < top) groups.push_back(before + std::clamp(count, 1, top - before));
  }
  return groups;
}

LevelRange GetAlikeLevels(const WStructure& structure, int level) {
  LevelRange alike{level, level};
  for (bool grown = true; grown;) {
    grown = false;
    for (const WBlock* block : structure.blocks) {
      int first = 1;
      for (const int last : GetLevelGroups(*block)) {
        const bool meets = first <= alike.last && last >= alike.first;
        if (meets && (first < alike.first || last > alike.last)) {
          alike = {std::min(first, alike.first), std::max(last, alike.last)};
          grown = true;
        }
        first = last + 1;
      }
    }
  }
  return alike;
}

void SetLastOfGroup(WStructure& structure, int block, int first, int last) {
  WBlock& changed = *structure.blocks.GetAt(block);
  std::vector<int> groups = GetLevelGroups(changed);
  std::erase_if(groups, [&](int end) { return end >= first && end <= last; });
  groups.insert(std::ranges::upper_bound(groups, last), last);
  changed.storeyGroups = {};
  for (size_t i = 0; i < groups.size(); ++i) changed.storeyGroups.at(i) = groups[i] - (i == 0 ? 0 : groups[i - 1]);
  const WStorey model = structure.GetStorey(first);
  const LevelRange alike = GetAlikeLevels(structure, first);
  for (int level = alike.first; level <= alike.last; ++level) {
    SetWallHeight(structure, level, model.height);
    SetFloorDepth(structure, level, model.floorDepth);
  }
}
