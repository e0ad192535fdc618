#pragma once
// What the status bar says: how the user goes on from here.
#include <string>

class LayoutEditor;
struct LayoutView;

std::string GetNextStep(const LayoutEditor& editor, const LayoutView& view);
