#pragma once
// The curves of shear, bending moment and deflection that pictures of a designed member show. Each curve is for the
// load combination that governs its check. The curves are stored in a file next to the document.
#include <array>
#include <cstdint>
#include <span>
#include <string>
#include <vector>

#include "analysis/AnalysisResults.h"

class CArchive;

struct GoverningDiagrams {
  MemberDiagramData curves;  // positions are distances divided by the length of the member
  bool isColumn = false;
  std::array<float, 3> deflections{};   // greatest live, total and permanent deflection
  std::vector<float> pointsOfInterest;  // distances from the start of the member
  std::array<int, 4> entries{};         // combinations that govern shear, + and - moment, deflection; -1: none
  float deflectionRatio = 0;
  std::array<int, 3> deflectionEntries{};  // combinations for total, live and permanent deflection

  // The load combinations that pictures name next to the curves. The file contains
  // them, since it doesn't contain the analysis.
  std::vector<int> reactionEntries, upliftEntries;  // combinations with the largest force at each support
  std::array<int, 2> axialEntries{};                // columns: combinations with the largest bearing force and uplift
  bool greatestShearInSpan = false;
  struct Combination {
    // `entry`: index of the combination in the results of the analysis. `number`: its number in reports. All positions
    // of a moving load are different entries with the same number.
    int entry = 0, number = 0;
    std::string name, serviceName;
    bool isShortTerm = false;

    void Serialize(CArchive& archive);
  };
  std::vector<Combination> combinations;
  const Combination* FindCombination(int entry) const;
};

std::vector<uint8_t> StoreDiagrams(const GoverningDiagrams& diagrams);
// Returns the diagrams of a file. Throws an ArchiveError if the file is cut short or damaged.
GoverningDiagrams ReadDiagrams(std::span<const uint8_t> file, bool isColumn);

// Writes the file of the diagrams. If this fails, the file of an earlier design is removed all the
// same, since it would show other results.
void SaveDiagramFile(const std::string& path, const GoverningDiagrams& diagrams);
