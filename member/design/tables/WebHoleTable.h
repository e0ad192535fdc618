#pragma once
// Where holes of each listed size may be: how close to the supports of I-joists, and in which parts of glulam.
#include "member/design/tables/TableProducts.h"

struct WebHoleTableOptions {
  bool round = true, ducts = false;  // ducts: in glulam, rectangular openings
  bool atMaximumSpans = false;       // of each I-joist, instead of the spans that were entered
};

// Round holes by diameter, the others by length; stored lengths. Glulam beams have a table of round ones only.
std::vector<float> GetWebHoleSizes(const WMember& member, bool round);

// One product for each section that the member admits, in member.results.candidates. Of an I-joist it has the distance
// of each hole from the face of a support to its centre that holds at every support; of glulam the segments in which
// the centre may lie. Nothing else of the member changes.
bool GenerateWebHoleTable(WMember& member, const DesignSettings& settings, const WebHoleTableOptions& options,
                          const TableProgress& progress = {});
