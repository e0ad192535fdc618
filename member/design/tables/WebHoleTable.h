#pragma once
// Makes tables that say where a member may have holes in its web. For each size of hole, a table contains the least
// distance from the supports of an I-joist, or the segments of a glulam beam in which the hole may lie.
#include "member/design/tables/TableProducts.h"

struct WebHoleTableOptions {
  bool round = true, ducts = false;  // ducts: duct chases in I-joists, rectangular openings in glulam
  bool atMaximumSpans = false;       // true: for the longest spans of each I-joist, not for the entered spans
};

// Returns the sizes of holes that the table lists for this member, in stored units: diameters if `round` is true,
// otherwise lengths. Empty if the table has no holes of this shape for the member.
std::vector<float> GetWebHoleSizes(const WMember& member, bool round);

// Makes one product for each possible section in member.results.candidates. For an I-joist it holds, for each hole, the
// least distance from the face of any support to the centre of the hole; for glulam the segments in which the centre
// may lie. Changes nothing else of the member.
bool GenerateWebHoleTable(WMember& member, const DesignSettings& settings, const WebHoleTableOptions& options,
                          const TableProgress& progress = {});
