#pragma once
// Shared by span tables and web-hole tables: makes one product for each possible section of a member, grouped by depth.
#include <functional>

#include "member/design/CatalogueChoices.h"

// A function that is called after each section of the table. It returns false to cancel.
using TableProgress = std::function<bool(int done, int total)>;

// Moves loads and openings when the spans change. A load keeps its relative position in its span, or on
// a cantilever its distance from the support. An opening never moves further from its nearer support,
// where the member would resist it more easily.
class PlacesInSpans {
 public:
  explicit PlacesInSpans(const WMember& member);
  void Follow(WMember& member) const;

 private:
  // The start and end of each span, measured from the start of the first span, as the positions of loads are. Between
  // two clear spans lies the length of a bearing.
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

// Returns a copy of the member with this section. Its spans are measured between the faces of the supports.
WMember MakeTrial(const WMember& member, const CatalogueChoice& choice);

// Makes products in member.results.candidates; none if nothing was found or the user cancels. `fill` makes the table of
// one section, and returns false if that is empty.
bool GenerateTable(WMember& member, const DesignSettings& settings, const TableProgress& progress,
                   const std::function<bool(const CatalogueChoice&, WProduct&)>& fill);
