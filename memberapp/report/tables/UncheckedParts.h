#pragma once
// Warns that some checks were not made for the rows of a section list or span table, or not as entered.
#include <functional>

#include "memberapp/report/Report.h"

class WProduct;

// Writes the warnings with the names of the rows. If several rows have the same name, it appears only once.
void WarnOfUncheckedParts(const ReportInput& input, ReportSection& out,
                          const std::function<std::string(const WProduct&)>& nameRow);
