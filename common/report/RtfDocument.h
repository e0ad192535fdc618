#pragma once
// Writes a report as rich text for word processors, with the same tables and paragraphs as on the pages.
#include <string>

#include "common/report/TableColumns.h"

struct RtfPaper {
  // In points. `width` and `height` are those of the printed area between the margins. Together this is Letter paper.
  double width = 554.4, height = 734.4;
  double left = 28.8, top = 28.8, right = 28.8, bottom = 28.8;
  double points = 10;             // size of plain text
  TableColumns::WidthOf widthOf;  // returns the width of a text in points, for letters of size `points`
  std::string header = {};        // text at the top of each page; may have several lines
  std::string warning = {};       // text below the header, in red
};
std::string WriteRtf(const ReportDocument& document, const RtfPaper& paper);
