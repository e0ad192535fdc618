#pragma once
// Changes what stands in a field of a building's forms to something else, and back. The building must be as it was.
#include "layoutapp/files/LayoutWorkspace.h"
#include "tests/robustness/Rounds.h"

void EnterThereAndBack(const LayoutContent& building, LayoutWorkspace& workspace, Round& round, int entries);
