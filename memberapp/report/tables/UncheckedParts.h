#pragma once
// Warns below a list of suggested sections or a span table that some checks were left out, or differ from the input.
#include <functional>

#include "memberapp/report/Report.h"

class WProduct;

// Writes warnings of hangers that aren't in the table, shortened notches and unchecked supports. `nameRow` returns the
// name by which a warning refers to a product in the list.
void WarnOfUncheckedParts(const ReportInput& input, ReportSection& out,
                          const std::function<std::string(const WProduct&)>& nameRow);
