#pragma once
#include "member/design/DesignRun.h"

// Whether the support is lifted, own weight included: loads near it then do not press the member together.
bool IsLifted(const DesignRun& run, const Candidate& candidate, int entry, int support);
// Whether the notch of a support lies on the face that is in tension there under one combination.
bool IsNotchOnTensionFace(const DesignRun& run, const Candidate& candidate, int entry, int support);

// Whether the notches and taper cuts are admissible in this section, by the rules of the running region. Reads the
// bearing lengths. A notch may reach a third of its span: a longer one counts up to there, and a message tells.
bool CheckNotchesAndTaperCuts(const DesignRun& run, const Candidate& candidate, MemberDesignData& results);
