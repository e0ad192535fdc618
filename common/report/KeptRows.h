#pragma once
// Where a page may not end inside a table.
#include <vector>

#include "common/report/ReportDocument.h"

struct KeptRows {
  std::vector<bool> withNext;  // of each row: it stands on the same page as the next one
  std::vector<bool> inWhole;   // it belongs to a block of rows that is never cut
};
KeptRows FindKeptRows(const ReportTable& table);
