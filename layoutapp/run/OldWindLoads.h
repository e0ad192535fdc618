#pragma once
#include "layoutapp/run/LayoutRun.h"

// US: wind loads from before ASCE 7-16 had a load factor of 1.0 and lower wind speeds. Asks the user whether to
// generate them again, to delete them or to keep them. The wind speed of the site is increased in any case.
void AskAboutOldWindLoads(LayoutEditor& editor, const LayoutRunPlace& place);
