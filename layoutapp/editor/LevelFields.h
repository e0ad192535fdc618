#pragma once
// Which levels are worked on and shown: the fields of the bar above the drawing.
#include "common/text/FieldState.h"

class LayoutEditor;
struct LayoutContent;
struct LayoutView;

namespace LevelForm {
enum : int { Form = 20111, First = 21056, Last = 21060 };
}

// That the plan can show: joist areas bear the roof too, above the highest walls.
int GetHighestShownLevel(const LayoutContent& content);

std::string DescribeShownLevel(const LayoutContent& content);  // "Level 1 of 2", "Roof"

bool HaveAllLevelsWalls(const LayoutContent& content);  // the user builds them one after another

FieldStates DescribeLevels(const LayoutEditor& editor, const LayoutView& view);
// The plan's level is the one that is worked on; the other tabs show a range, which is never empty.
Refusal ApplyLevels(LayoutEditor& editor, LayoutView& view, const FieldEntry& entry);
