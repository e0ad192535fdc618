#pragma once
// Warns below a list of suggested sections or a span table of parts that weren't checked as entered: supports
// without a suitable hanger or of unknown wood, and notches that were shortened because they are not
// permitted in the middle third of the span. Also repeats the messages of the design, such as those about values
// that the user's own materials database lacks.
#include <functional>

#include "memberapp/report/Report.h"

class WProduct;

// Writes warnings of supports for which the table of hangers has no hanger, of shortened notches, of supports that
// weren't checked, and the messages of the design. `nameRow`: returns how a warning refers to a product, such as by its
// number in the list.
void WarnOfUncheckedParts(const ReportInput& input, ReportSection& out,
                          const std::function<std::string(const WProduct&)>& nameRow);
