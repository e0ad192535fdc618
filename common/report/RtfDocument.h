#pragma once
// Writes a report as rich text for word processors, with the same tables and paragraphs as on the pages.
#include <string>

#include "common/report/TableColumns.h"

struct RtfPaper {
  double width = 554.4, height = 734.4, margin = 28.8;  // points; Letter
  double points = 10;                                   // size of plain text
  TableColumns::WidthOf widthOf;                        // in points, for letters of that size
  std::string header = {};                              // of each page; may have several lines
  std::string warning = {};                             // below the header, in red
};
std::string WriteRtf(const ReportDocument& document, const RtfPaper& paper);
