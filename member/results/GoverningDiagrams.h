#pragma once
// The governing curves of a designed member, and the file beside its document that keeps them.
#include <array>
#include <cstdint>
#include <span>
#include <string>
#include <vector>

#include "analysis/AnalysisResults.h"

struct GoverningDiagrams {
  MemberDiagramData curves;  // positions are shares of the member's length
  bool isColumn = false;
  std::array<float, 3> deflections{};   // largest: live, total, permanent
  std::vector<float> pointsOfInterest;  // from the member's start
  std::array<int, 4> entries{};         // that govern shear, positive and negative moment, deflection; -1 none
  float deflectionRatio = 0;
  std::array<int, 3> deflectionEntries{};  // total, live, permanent
};

std::vector<uint8_t> StoreDiagrams(const GoverningDiagrams& diagrams);
// Throws an ArchiveError where the file is cut short or damaged.
GoverningDiagrams ReadDiagrams(std::span<const uint8_t> file, bool isColumn);

// A file that cannot be written is gone afterwards: the one of an earlier design would show other results.
void SaveDiagramFile(const std::string& path, const GoverningDiagrams& diagrams);
