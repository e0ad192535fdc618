#pragma once
// Generated loads follow the weights that are chosen for them: made from others they may be too small.
#include "layoutapp/document/LayoutContent.h"

// No design passes with loads of this kind until they are made anew.
void DoubtLoads(LayoutContent& content, WLoadType kind);
// Nor with these, until they are made anew or the weights are what they were. `former`: what was chosen before.
void DoubtLoadsOfOtherWeights(LayoutContent& content, const WLoadGenerationPreferences& former);
void DoubtLoadsOfOtherWeights(LayoutContent& content, const WLoadGenerationPreferences& former, float formerSnowShare);
// The same after masses were entered, changed or deleted in the building; before those of changed walls follow them.
void DoubtLoadsOfOtherMasses(LayoutContent& content, const WLoadArray& former);
