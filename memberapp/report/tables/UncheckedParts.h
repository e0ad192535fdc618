#pragma once
// What a list of sections or a span table must admit: the checks that were not made of its rows, or not as entered.
#include <functional>

#include "memberapp/report/Report.h"

class WProduct;

// Rows that share a name are named once.
void WarnOfUncheckedParts(const ReportInput& input, ReportSection& out,
                          const std::function<std::string(const WProduct&)>& nameRow);
