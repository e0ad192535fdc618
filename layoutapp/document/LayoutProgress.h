#pragma once
// The steps that are done for a building. Commands for the next steps are enabled by them.
#include <array>

struct LayoutProgress {
  bool pictureImported = false;
  bool hasBlocks = false;
  bool wallsSetUp = false;      // at least on the first level; blocks can't be changed any more
  bool allLevelsSetUp = false;  // every level has its walls
  bool roofsSetUp = false;
  bool loadsGenerated = false;
  bool loadsReviewed = false;
  bool designed = false;       // there are results of a design
  bool designApplied = false;  // the walls have taken over the designed construction

  // The steps as numbers, in the order of the file. Numbers that have no name in
  // this struct are written as they were read.
  static constexpr int StoredCount = 13;
  using Stored = std::array<int, StoredCount>;
  Stored GetStored() const;
  void SetStored(const Stored& values);

  // Takes over the steps of an earlier state after undo. Whether loads were reviewed, and whether a
  // design was made and applied, stays as it is.
  void Restore(const LayoutProgress& earlier);
  bool operator==(const LayoutProgress&) const = default;

 private:
  std::array<int, 4> reserved_ = {};  // stored values without a name: 4, 5, 11 and 12
};
