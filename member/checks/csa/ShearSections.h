#pragma once
#include <array>

#include "member/checks/DesignRun.h"
#include "member/checks/csa/LoadDuration.h"

// Where the shear of a span is compared with the resistance.
struct CSAShearSection {
  int point = 0;
  int support = -1;                      // -1 between the supports
  float shear = 0;                       // magnitude
  float shearAcross = 0;                 // the same for a member turned about its axis: its other critical section
  float supportShear = 0;                // at the support, nothing left out
  LoadDuration duration{}, atSupport{};  // of the shear, of that at the support
  struct Notch {
    float depth = 0;       // 0 none
    float extent = 0;      // beyond the bearing into the span
    float fromCentre = 0;  // of the bearing to the edge of the notch
    bool onTensionFace = false;
  } notch{};
  float beyondFasteners = 0;  // of the depth, at a connection

  bool IsNotched() const { return notch.depth > 0; }
  float Demand() const { return shear / duration.factor; }
  float DemandAcross() const { return shearAcross / duration.factor; }
};

// Both ends, and the place between them where the shear comes closer to the resistance than at either; without shear if
// there is none. Loads within the depth of the member from a support it rests on do not count there, unless they oppose
// one another.
std::array<CSAShearSection, 3> CSAFindShearSections(const DesignRun& run, const Candidate& candidate, int entry,
                                                    int span, const MemberDesignData& results);

// The point of a tapered or pitched joist where the shear comes closest to the resistance there.
CSAShearSection CSAFindWeakestShearSection(const DesignRun& run, const Candidate& candidate, int entry, int span,
                                           const MemberDesignData& results);
