#pragma once
// Makes span tables: how far each section of the catalogue spans under the loads
// of a member, for joists at four spacings.
#include "member/design/tables/TableProducts.h"

// Finds the longest spans for the given section of a member, and gives the member these spans. All spans except
// cantilevers grow in proportion, and point loads move with their span. Returns false if the section carries no span.
bool FindMaximumSpans(WMember& member, const DesignSettings& settings);

// Makes one product for each possible section in member.results.candidates, grouped by depth, with a column of
// span lengths for each spacing. Changes nothing else of the member. Returns false, without products, if no
// section carries any span or the user cancels.
bool GenerateSpanTable(WMember& member, const DesignSettings& settings, const TableProgress& progress = {});

// Entries of a span table that aren't lengths. SpanNotMade: the floor panel is too thin for this joist spacing.
// SpanNotFound: the section carries no span.
inline constexpr float SpanNotMade = -1, SpanNotFound = 0;

// Scales the spans between supports so that the longest one becomes 10 ft, from which the search for the longest spans
// begins. Loads move with the spans, and cantilevers keep their length.
void ScaleSpansToTenFeet(WMember& member);
