#pragma once
// The fields above the drawing in which the user chooses the level to edit and the levels to show.
#include "common/text/FieldState.h"

class LayoutEditor;
struct LayoutContent;
struct LayoutView;

namespace LevelForm {
enum : int { Form = 20111, First = 21056, Last = 21060 };
}

// Returns the highest level that the plan can show. Joist areas may also be on the roof, above the highest walls.
int GetHighestShownLevel(const LayoutContent& content);

// Returns the name of the level in the plan, such as: Level 1 of 2, or Roof.
std::string DescribeShownLevel(const LayoutContent& content);

// True if every level has its walls. The user creates them one level after the other.
bool HaveAllLevelsWalls(const LayoutContent& content);

FieldStates DescribeLevels(const LayoutEditor& editor, const LayoutView& view);
// Takes an entry. In the plan the user chooses the level to edit, in other tabs
// a range of levels, which is never empty.
Refusal ApplyLevels(LayoutEditor& editor, LayoutView& view, const FieldEntry& entry);
