#pragma once
// What strengthens an I-joist beside a cantilever, as its dialog shows and takes it.
#include "common/text/FieldState.h"

struct WReinforcement;

FieldStates DescribeReinforcement(const WReinforcement& reinforcement);
// When the dialog opens: what it will show is what OK stores. Returns what the user is told about that.
std::string FitToDialog(WReinforcement& reinforcement);
// `notice`: what the user is told about an entry that was taken.
Refusal ApplyReinforcement(WReinforcement& reinforcement, const FieldEntry& entry, std::string& notice);
