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

void SetLastOfGroup(WStructure& structure, int block, int first, int last) {
  WBlock& changed = *structure.blocks.GetAt(block);
  std::vector<int> groups = GetLevelGroups(changed);
  std::erase_if(groups, [&](int end) { return end >= first && end <= last; });
  groups.insert(std::ranges::upper_bound(groups, last), last);
  changed.storeyGroups = {};
  for (size_t i = 0; i < groups.size(); ++i) changed.storeyGroups.at(i) = groups[i] - (i == 0 ? 0 : groups[i - 1]);
  const WStorey model = structure.GetStorey(first);
  for (int level = first + 1; level <= last; ++level) {
    SetWallHeight(structure, level, model.height);
    SetFloorDepth(structure, level, model.floorDepth);
  }
}
