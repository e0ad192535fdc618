#pragma once
// How far each section of the catalogue spans under the loads of a member; joists at four spacings.
#include "member/design/tables/TableProducts.h"

// The longest spans that the given section of a member carries, which the member then has: all but the cantilevers grow
// alike. Loads that stand at a place move with their span. False when it carries none.
bool FindMaximumSpans(WMember& member, const DesignSettings& settings);

// One product for each section that the member admits, in member.results.candidates, grouped by depth, with a column of
// lengths for each spacing. Nothing else of the member changes. False when no section carries anything or the run was
// ended, which leaves no products.
bool GenerateSpanTable(WMember& member, const DesignSettings& settings, const TableProgress& progress = {});

// Lengths in a span table that are none.
inline constexpr float SpanNotMade = -1, SpanNotFound = 0;

// The longest ordinary span becomes 10 ft, the others and the loads follow; cantilevers stay.
void ScaleSpansToTenFeet(WMember& member);
