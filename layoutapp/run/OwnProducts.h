#pragma once
// Hold-downs of a building whose data differ from those of the same name in the user's list. The list may have been
// corrected after the building was saved, or somebody else may have saved the building. The user decides which data
// count. If nobody answers, the building keeps its own.
#include "building/lateral/RunFinding.h"

class LayoutEditor;
class LayoutWorkspace;
class WStructure;

void AskAboutOwnProducts(LayoutEditor& editor, const LayoutWorkspace& workspace);

// Adds a warning about each hold-down whose data differ from the user's list to the findings of a design.
void WarnOfOwnProducts(const WStructure& structure, const LayoutWorkspace& workspace, RunFindings& findings);
