#pragma once
// A report as rich text, for word processors: the same tables and paragraphs as on the pages.
#include <string>

#include "common/report/ReportDocument.h"

struct RtfPaper {
  double width = 540, height = 720;  // points, inside the margins
  double points = 10;                // of the plain text
  std::string header = {};           // of each page; may have several lines
  std::string warning = {};          // below it, in red
};
std::string WriteRtf(const ReportDocument& document, const RtfPaper& paper);
