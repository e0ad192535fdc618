#include "layoutapp/document/LayoutProgress.h"

#include <cstddef>

namespace {

struct StoredFlag {
  int index;
  bool LayoutProgress::*flag;
};
constexpr StoredFlag Flags[] = {
    {0, &LayoutProgress::pictureImported}, {1, &LayoutProgress::hasBlocks},  {2, &LayoutProgress::wallsSetUp},
    {3, &LayoutProgress::allLevelsSetUp},  {6, &LayoutProgress::roofsSetUp}, {7, &LayoutProgress::loadsGenerated},
    {8, &LayoutProgress::loadsReviewed},   {9, &LayoutProgress::designed},   {10, &LayoutProgress::designApplied}};
constexpr int ReservedIndices[] = {4, 5, 11, 12};
constexpr int LastUndone = 7;

}  // namespace

LayoutProgress::Stored LayoutProgress::GetStored() const {
  Stored values = {};
  for (const StoredFlag& each : Flags) values[each.index] = this->*each.flag;
  for (size_t i = 0; i < reserved_.size(); ++i) values[ReservedIndices[i]] = reserved_[i];
  return values;
}

void LayoutProgress::SetStored(const Stored& values) {
  for (const StoredFlag& each : Flags) this->*each.flag = values[each.index] != 0;
  for (size_t i = 0; i < reserved_.size(); ++i) reserved_[i] = values[ReservedIndices[i]];
}

void LayoutProgress::Restore(const LayoutProgress& earlier) {
  for (const StoredFlag& each : Flags)
    if (each.index <= LastUndone) this->*each.flag = earlier.*each.flag;
}
