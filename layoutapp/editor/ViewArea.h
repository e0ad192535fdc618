#pragma once
// The part of the model that a drawing shows: it is zoomed and moved.
#include "common/geometry/WPoint.h"
#include "common/settings/layout/LayoutViewSettings.h"

enum class Zoom { In, Out };
// About the middle, or so that a place stays where it is. x is across the view, y up.
void ZoomArea(LayoutViewSettings& view, Zoom zoom);
void ZoomArea(LayoutViewSettings& view, Zoom zoom, const WPoint& about);
void MoveArea(LayoutViewSettings& view, const WPoint& offset);
