#pragma once
// The places in a table where a page may not end.
#include <vector>

#include "common/report/ReportDocument.h"

struct KeptRows {
  std::vector<bool> withNext;  // by row: true if the next row must be on the same page
  // By row: true if TableRow::leastRoom doesn't count, because `withNext` already keeps the rows around it on one page.
  std::vector<bool> inWhole;
};
KeptRows FindKeptRows(const ReportTable& table);
