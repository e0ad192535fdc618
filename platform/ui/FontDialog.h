#pragma once
#include "platform/ui/DC.h"

class CWnd;

// Returns a font for tables that are aligned with spaces. This is `face`, unless it isn't installed and its substitute
// has letters of different widths: then it is the fixed-pitch font of the system.
std::string GetFixedPitchFace(const std::string& face);

// Lets the user choose a font by name, size and style. False if the user cancelled.
bool ChooseFont(CFont& font, bool fixedPitchOnly = false, CWnd* parent = nullptr);
