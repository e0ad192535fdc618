#pragma once
// The governing curves of a designed member, and the file beside its document that keeps them.
#include <array>
#include <cstdint>
#include <span>
#include <string>
#include <vector>

#include "analysis/AnalysisResults.h"

class CArchive;

struct GoverningDiagrams {
  MemberDiagramData curves;  // positions are shares of the member's length
  bool isColumn = false;
  std::array<float, 3> deflections{};   // largest: live, total, permanent
  std::vector<float> pointsOfInterest;  // from the member's start
  std::array<int, 4> entries{};         // that govern shear, positive and negative moment, deflection; -1 none
  float deflectionRatio = 0;
  std::array<int, 3> deflectionEntries{};  // total, live, permanent

  // What the pictures say of all these, and needs no analysis then: there is none when the file is read.
  std::vector<int> reactionEntries, upliftEntries;  // of the greatest at each support
  std::array<int, 2> axialEntries{};                // of columns: bearing, uplift
  bool greatestShearInSpan = false;
  struct Combination {
    int entry = 0, number = 0;  // the second: by which the reports call it
    std::string name, serviceName;
    bool isShortTerm = false;

    void Serialize(CArchive& archive);
  };
  std::vector<Combination> combinations;
  const Combination* FindCombination(int entry) const;
};

std::vector<uint8_t> StoreDiagrams(const GoverningDiagrams& diagrams);
// Throws an ArchiveError where the file is cut short or damaged.
GoverningDiagrams ReadDiagrams(std::span<const uint8_t> file, bool isColumn);

// A file that cannot be written is gone afterwards: the one of an earlier design would show other results.
void SaveDiagramFile(const std::string& path, const GoverningDiagrams& diagrams);
