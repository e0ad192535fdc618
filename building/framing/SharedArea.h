#pragma once
#include "building/framing/SharedFrame.h"
#include "building/framing/WDiaphragm.h"

// Several joist areas edited together.
struct SharedArea : SharedFrame {
  explicit SharedArea(const WDiaphragm& first);
  void Keep(const WDiaphragm& other);
  void ApplyTo(WDiaphragm& area) const;  // and to its joists

  Shared<int> standardArea, referenceEdge;
  Shared<WJoistLayout> layout;

  template <class Self, class Area, class Visit>
  static void Pairs(Self& shared, Area& area, Visit&& visit) {
    visit(shared.standardArea, area.standardArea);
    visit(shared.referenceEdge, area.referenceEdge);
    visit(shared.layout, area.layout);
  }
};
