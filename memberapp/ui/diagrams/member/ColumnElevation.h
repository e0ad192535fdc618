#pragma once
// A standing member, seen on one of its faces.
#include "member/model/wmember/WMember.h"
#include "memberapp/ui/diagrams/PictureStyle.h"

// Units of the sketch that the face is wide when the column is drawn that high; 0 while its size is open.
float GetFaceWidth(const WMember& member, LoadedFace face);  // 0 while the size is open
double GetDrawnColumnWidth(const WMember& member, LoadedFace face, double height);
// With its end supports. The roller at the top stands at the right, or at the left for a `rollerSide` of -1.
void DrawColumnElevation(Sketch& sketch, const WMember& member, const WSSettings& settings, LoadedFace face,
                         const SketchBox& body, int rollerSide = 1);
void DrawColumnEnds(Sketch& sketch, EndConditions ends, const SketchBox& body, int rollerSide = 1);
