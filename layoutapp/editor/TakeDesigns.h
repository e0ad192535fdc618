#pragma once
#include "common/text/FieldState.h"

struct LayoutContent;
struct LayoutResults;

// Gives each wall the construction that was designed for it, for the kind of diaphragm that the drawings show.
Refusal TakeDesigns(LayoutContent& content, const LayoutResults& results);
