#pragma once
// Hold-downs of a building that have other data than those of the same name in the user's list: it was saved before
// they were corrected, or by somebody else. The user says which ones count; where nobody answers, the building keeps
// its own.
#include "building/lateral/RunFinding.h"

class LayoutEditor;
class LayoutWorkspace;
class WStructure;

void AskAboutOwnProducts(LayoutEditor& editor, const LayoutWorkspace& workspace);

// What a design with such products says.
void WarnOfOwnProducts(const WStructure& structure, const LayoutWorkspace& workspace, RunFindings& findings);
