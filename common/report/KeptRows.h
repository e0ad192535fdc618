#pragma once
// The places in a table where a page may not end.
#include <vector>

#include "common/report/ReportDocument.h"

struct KeptRows {
  std::vector<bool> withNext;  // for each row: it must be on the same page as the next one
  std::vector<bool> inWhole;   // for each row: it belongs to a block that is never cut
};
KeptRows FindKeptRows(const ReportTable& table);
