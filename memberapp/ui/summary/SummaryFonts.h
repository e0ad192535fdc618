#pragma once
// The fonts of the design summary, by what it writes in them.
#include "memberapp/report/Report.h"
#include "platform/ui/DC.h"

CFont GetSummaryFont(ReportFont kind, double points);
