#pragma once
// What span tables and web-hole tables share: one product for each section that a member admits, grouped by depth.
#include <functional>

#include "member/design/CatalogueChoices.h"

// Told after every section; false ends the run.
using TableProgress = std::function<bool(int done, int total)>;

// What stands at a place while the spans change. A load keeps its share of its span, and on a cantilever its distance
// from the support. An opening comes no farther from the nearer support, where the member would bear it better.
class PlacesInSpans {
 public:
  explicit PlacesInSpans(const WMember& member);
  void Follow(WMember& member) const;

 private:
  // As loads count their places: clear spans have the bearings between them.
  struct Spans {
    PerSupport starts{}, ends{};
  };
  Spans GetSpans(const WMember& member) const;
  float Follow(float place, const Spans& now, bool isOpening) const;

  const PerSupport bearings_;
  const int last_;
  const Spans spans_;
  WLoadArray loads_;
};

// The member with that section, and with clear spans.
WMember MakeTrial(const WMember& member, const CatalogueChoice& choice);

// `fill` makes the table of one section and says whether there is anything in it. The products go into
// member.results.candidates; none when nothing was found or the run was ended.
bool GenerateTable(WMember& member, const DesignSettings& settings, const TableProgress& progress,
                   const std::function<bool(const CatalogueChoice&, WProduct&)>& fill);
