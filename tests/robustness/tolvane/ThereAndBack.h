#pragma once
// Changes fields of a building's forms and changes them back. The building must be the same as before.
#include "layoutapp/files/LayoutWorkspace.h"
#include "tests/robustness/Rounds.h"

void EnterThereAndBack(const LayoutContent& building, LayoutWorkspace& workspace, Round& round, int entries);
