#pragma once
#include "platform/ui/DC.h"

class CWnd;

// For a table that is set with spaces. The face, or where that is not installed and what stands in for it has letters
// of different widths, the system's own one of fixed pitch.
std::string GetFixedPitchFace(const std::string& face);

// The user chooses a font by name, size and style; false when he went back.
bool ChooseFont(CFont& font, bool fixedPitchOnly = false, CWnd* parent = nullptr);
