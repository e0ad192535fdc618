#pragma once
// The reinforcement of an I-joist next to a cantilever, as its dialog shows and takes it.
#include "common/text/FieldState.h"

struct WReinforcement;

FieldStates DescribeReinforcement(const WReinforcement& reinforcement);
// Call this when the dialog opens. It changes values that the dialog can't show, since OK stores what is shown. Returns
// a message for the user about the changes.
std::string FitToDialog(WReinforcement& reinforcement);
// Applies an entry in the dialog. `notice`: gets a message for the user about an entry that was accepted.
Refusal ApplyReinforcement(WReinforcement& reinforcement, const FieldEntry& entry, std::string& notice);
