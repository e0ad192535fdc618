#pragma once
// A standing member, seen on one of its faces.
#include "member/model/wmember/WMember.h"
#include "memberapp/ui/diagrams/PictureStyle.h"

// Return the width of a face, and its width in a sketch in which the column has this height.
float GetFaceWidth(const WMember& member, LoadedFace face);  // 0 if the size isn't chosen yet
double GetDrawnColumnWidth(const WMember& member, LoadedFace face, double height);
// Draws a column with its end supports. The roller at the top is on the right, or on the left if `rollerSide` is -1.
void DrawColumnElevation(Sketch& sketch, const WMember& member, const WSSettings& settings, LoadedFace face,
                         const SketchBox& body, int rollerSide = 1);
void DrawColumnEnds(Sketch& sketch, EndConditions ends, const SketchBox& body, int rollerSide = 1);
