#pragma once
// The places in a table where a page may not end.
#include <vector>

#include "common/report/ReportDocument.h"

struct KeptRows {
  std::vector<bool> withNext;  // by row: true if the next row must be on the same page
  std::vector<bool> inWhole;   // by row: true if no page may end within the row's block
};
KeptRows FindKeptRows(const ReportTable& table);
