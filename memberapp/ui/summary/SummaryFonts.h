#pragma once
// The fonts of the design summary, for each kind of text.
#include "memberapp/report/Report.h"
#include "platform/ui/DC.h"

CFont GetSummaryFont(ReportFont kind, double points);
