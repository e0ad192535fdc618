#pragma once
#include "layoutapp/run/LayoutRun.h"

// US: wind loads of before ASCE 7-16 had a load factor of 1.0 and lower speeds. The user has them made anew, deletes
// them, or goes on with them as they are. The site's speed is raised in any case.
void AskAboutOldWindLoads(LayoutEditor& editor, const LayoutRunPlace& place);
