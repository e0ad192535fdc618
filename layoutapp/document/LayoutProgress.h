#pragma once
// How far a building has come; the commands that lead on are enabled by it.
#include <array>

struct LayoutProgress {
  bool pictureImported = false;
  bool hasBlocks = false;
  bool wallsSetUp = false;      // of the first level at least; the blocks are fixed from then on
  bool allLevelsSetUp = false;  // every level has its walls
  bool roofsSetUp = false;
  bool loadsGenerated = false;
  bool loadsReviewed = false;
  bool designed = false;       // results are there
  bool designApplied = false;  // the walls have taken them over

  // As files keep it. What has no name here is kept as it was read.
  static constexpr int StoredCount = 13;
  using Stored = std::array<int, StoredCount>;
  Stored GetStored() const;
  void SetStored(const Stored& values);

  // What undo takes back: all but the review of the loads and the results.
  void Restore(const LayoutProgress& earlier);
  bool operator==(const LayoutProgress&) const = default;

 private:
  std::array<int, 4> reserved_ = {};  // 4, 5, 11, 12
};
