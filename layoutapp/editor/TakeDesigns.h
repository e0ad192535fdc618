#pragma once
#include "common/text/FieldState.h"

struct LayoutContent;
struct LayoutResults;

// Every wall takes over what was designed for it, for the diaphragms that the drawings show.
Refusal TakeDesigns(LayoutContent& content, const LayoutResults& results);
