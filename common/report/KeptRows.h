#pragma once
// The places in a table where a page may not end.
#include <vector>

#include "common/report/ReportDocument.h"

struct KeptRows {
  std::vector<bool> withNext;  // by row: true if the next row must be on the same page
  // By row: true if the row belongs to a block that stays whole on one page. TableRow::leastRoom is then ignored.
  std::vector<bool> inWhole;
};
KeptRows FindKeptRows(const ReportTable& table);
