#pragma once
#include <string>
#include <string_view>

#include "common/documents/ResultFiles.h"

// What a frame shows, and of what: "Beam1.qzb: Analysis Results".
struct FrameContent {
  int view = 0;
  DocumentKind document = DocumentKind::None;
  int member = 0;   // 4 column, 5 wall, 6 beam, 7 joist, 8 roof panel, 9 floor panel, 10 wall panel
  int subView = 0;  // loads: 1 points of interest, 2 openings
};
std::string MakeFrameTitle(std::string_view caption, const FrameContent& content);
