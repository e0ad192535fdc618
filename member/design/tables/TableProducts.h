#pragma once
// What span tables and web-hole tables share: one product for each section that a member admits, grouped by depth.
#include <functional>

#include "member/design/CatalogueChoices.h"

// Told after every section; false ends the run.
using TableProgress = std::function<bool(int done, int total)>;

// The member with that section, and with clear spans.
WMember MakeTrial(const WMember& member, const CatalogueChoice& choice);

// `fill` makes the table of one section and says whether there is anything in it. The products go into
// member.results.candidates; none when nothing was found or the run was ended.
bool GenerateTable(WMember& member, const DesignSettings& settings, const TableProgress& progress,
                   const std::function<bool(const CatalogueChoice&, WProduct&)>& fill);
