#pragma once
#include "common/text/FieldState.h"

// Refuses a percentage that was typed as a ratio, as standards write it: 0.15 for 15 %.
Refusal RefuseShare(const FieldEntry& entry);
