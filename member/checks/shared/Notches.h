#pragma once
#include "member/checks/DesignRun.h"

// By which messages call the first node of the member: a free end is no support.
int GetFirstSupportNumber(const DesignedMember& member);

// Whether the support is lifted, own weight included: loads near it then do not press the member together.
bool IsLifted(const DesignRun& run, const Candidate& candidate, int entry, int support);
// The part of the depth at a connection that lies beyond its fasteners, on the side that they press the member away
// from.
float GetDepthBeyondFasteners(const DesignRun& run, const Candidate& candidate, int entry, int support);
// Whether the notch of a support lies on the face that is in tension there under one combination.
bool IsNotchOnTensionFace(const DesignRun& run, const Candidate& candidate, int entry, int support);

// On a slope a bottom notch is the level seat of the member, so it is as deep as that falls over the required bearing.
// The run with the notches as they have to be cut; nothing where none is deepened.
std::optional<DesignRun> DeepenSlopedSeats(const DesignRun& run, MemberDesignData& results);

// Whether the notches and taper cuts are admissible in this section, by the rules of the running region. Reads the
// bearing lengths. A notch may reach a third of its span: a longer one counts up to there, and a message tells.
bool CheckNotchesAndTaperCuts(const DesignRun& run, const Candidate& candidate, MemberDesignData& results);

// The part of the depth that a notch at an end support may take. TQR 4.4.3, 5.4.5 and 8.4.1; in Canada a quarter.
float GetLargestNotchPart(MaterialType type, bool onTensionFace);

// Where a notch ends in a span, from the support's reaction point; 0 without one. Behind it the section is whole again.
float GetNotchEnd(const DesignRun& run, const MemberDesignData& results, int span, bool atRight);
// What the notches of a span take off the depth at a place.
float GetNotchDepthAt(const DesignRun& run, const MemberDesignData& results, int span, float x);
