#pragma once
#include "platform/ui/DC.h"

class CWnd;

// The user chooses a font by name, size and style; false when he went back.
bool ChooseFont(CFont& font, bool fixedPitchOnly = false, CWnd* parent = nullptr);
