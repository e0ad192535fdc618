#pragma once
// Returns the text in the status bar that tells the user what to do next.
#include <string>

class LayoutEditor;
struct LayoutView;

std::string GetNextStep(const LayoutEditor& editor, const LayoutView& view);
