#pragma once
#include <string>
#include <string_view>

#include "common/documents/ResultFiles.h"

namespace TitleView {
enum : int {
  Elevation = 2,
  ColumnInput = 4,
  BeamInput = 6,
  Loads = 11,
  DesignResults = 13,
  Analysis = 15,
  DesignCheck = 16,
  BeamDiagrams = 17,
  ColumnDiagrams = 18,
  MaterialsList = 25,
  ResultsByMember = 26,
  DetailedCalculations = 27
};
}
namespace TitleMember {
enum : int { Column = 4, Wall = 5, Beam = 6, Joist = 7, RoofPanel = 8, FloorPanel = 9, WallPanel = 10 };
}

// What a window shows, as in the title Beam1.qzb: Analysis Results.
struct FrameContent {
  int view = 0;  // one of the values in TitleView
  DocumentKind document = DocumentKind::None;
  int member = 0;   // one of the values in TitleMember
  int subView = 0;  // for loads: 1: points of interest, 2: openings
};
std::string GetContentName(const FrameContent& content);  // such as Analysis Results; empty if the content has no name
// Returns the title of a print job, such as Beam1 Analysis Results. `document`: its title without an extension.
std::string MakeJobTitle(std::string_view document, const FrameContent& content);
std::string MakeFrameTitle(std::string_view caption, const FrameContent& content);
