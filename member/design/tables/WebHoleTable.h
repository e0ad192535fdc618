#pragma once
// How close to their supports I-joists may have holes of each listed size.
#include "member/design/tables/TableProducts.h"

struct WebHoleTableOptions {
  bool round = true, ducts = false;
  bool atMaximumSpans = false;  // of each joist, instead of the spans that were entered
};

// Round holes by diameter, duct chases by length; stored lengths.
std::vector<float> GetWebHoleSizes(bool round);

// One product for each I-joist that the member admits, in member.results.candidates, with the distance of each hole
// from the face of a support to its centre that holds at every support. Nothing else of the member changes.
bool GenerateWebHoleTable(WMember& member, const DesignSettings& settings, const WebHoleTableOptions& options,
                          const TableProgress& progress = {});
