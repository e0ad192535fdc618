#pragma once
#include "member/checks/DesignRun.h"

// Returns the number by which messages call the first node of the member: 0 for a free end, since that is no support.
int GetFirstSupportNumber(const DesignedMember& member);

// True if there is uplift at the support, own weight included. Loads near the support
// then don't compress the member against it.
bool IsLifted(const DesignRun& run, const Candidate& candidate, int entry, int support);
// Returns the depth of wood between the fasteners of a connection and the edge of the member towards which they push.
// If the place of the fasteners is unknown, this is the whole depth: nothing may be assumed to resist the shear.
float GetDepthBeyondFasteners(const DesignRun& run, const Candidate& candidate, int entry, int support);
// True if the notch at a support is on the tension face under this combination. `found`: results of the notch checks,
// which say how much longer a fire has made the notch.
bool IsNotchOnTensionFace(const DesignRun& run, const Candidate& candidate, int entry, int support,
                          const NotchResults& found);

// Returns the run with deeper notches in the bottom of a sloped member, or nothing if all are deep enough. Such a notch
// is a level seat, so it has to be as deep as the member rises over the required bearing length.
std::optional<DesignRun> DeepenSlopedSeats(const DesignRun& run, MemberDesignData& results);

// Checks notches and taper cuts by the rules of the country; needs the bearing lengths in `results`. If a notch is
// longer than a third of its span, only this third counts as notched, and a message reports it.
bool CheckNotchesAndTaperCuts(const DesignRun& run, const Candidate& candidate, MemberDesignData& results);

// Returns the greatest depth of a notch at an end support as a share of the member's depth: TQR
// 4.4.3, 5.4.5 and 8.4.1; a quarter in Canada.
float GetLargestNotchPart(MaterialType type, bool onTensionFace);

// Returns the length of a notch over an interior support, with the bearing, as it is limited by TQR 3.2.3.2. The notch
// of a sloped member lies on one side of the support only.
float GetInteriorNotchLength(const NotchResults::Support& notch, float bearing, bool isSloped);
// Returns the least depth of a member in which a notch of this length may be cut over an interior support.
float GetDepthForInteriorNotch(const NotchResults::Support& notch, float length);

// Returns the distance from the reaction point to the end of the notch in this span, beyond which the
// section is whole; 0 if there is no notch.
float GetNotchEnd(const DesignRun& run, const MemberDesignData& results, int span, bool atRight);
// Returns the notch depth at a place of the span.
float GetNotchDepthAt(const DesignRun& run, const MemberDesignData& results, int span, float x);

// Returns the factor by which notches at the ends of the member increase the deflection of a span, under a uniform
// load. By TQR 3.2.3.2, notches have no effect if they are at most a sixth of the member's depth deep and a third of
// this depth long. Over interior supports, messages name larger notches.
float GetNotchDeflectionFactor(const DesignRun& run, const Candidate& candidate, int span);
