#pragma once
#include <array>

#include "member/checks/DesignRun.h"
#include "member/checks/csa/LoadDuration.h"

// A place of a span at which shear is compared with its resistance.
struct CSAShearSection {
  int point = 0;
  int support = -1;          // -1: between the supports
  float shear = 0;           // magnitude
  float shearAcross = 0;     // of a member turned about its axis: shear at the critical section for the other axis
  float supportShear = 0;    // at the support, with all loads
  LoadDuration duration{};   // for `shear`
  LoadDuration atSupport{};  // for `supportShear`; only of notched sections
  struct Notch {
    float depth = 0;       // 0: no notch
    float extent = 0;      // beyond the bearing into the span
    float fromCentre = 0;  // from the centre of the bearing to the edge of the notch
    bool onTensionFace = false;
  } notch{};
  float beyondFasteners = 0;  // at a connection: depth beyond the farthest fastener

  bool IsNotched() const { return notch.depth > 0; }
  float Demand() const { return shear / duration.factor; }
  float DemandAcross() const { return shearAcross / duration.factor; }
};

// Returns three sections for the shear check: both ends of a span, and the place between them where shear comes closest
// to its resistance. The third one has no shear if an end governs. Loads that are nearer to a support than the member
// is deep are left out, unless loads of opposite directions cause a greater shear there.
std::array<CSAShearSection, 3> CSAFindShearSections(const DesignRun& run, const Candidate& candidate, int entry,
                                                    int span, const MemberDesignData& results);

// Returns the point of a tapered or pitched joist where shear comes closest to its resistance.
CSAShearSection CSAFindWeakestShearSection(const DesignRun& run, const Candidate& candidate, int entry, int span,
                                           const MemberDesignData& results);
