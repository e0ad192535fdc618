#pragma once
#include "common/text/FieldState.h"

struct LayoutContent;
struct LayoutResults;
struct LayoutView;

// Every wall takes over what was designed for it: for the forces and the diaphragms that the view shows, from the side
// that governs.
Refusal TakeDesigns(LayoutContent& content, const LayoutResults& results, const LayoutView& view);
