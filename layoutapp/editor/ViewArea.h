#pragma once
// Zooms and moves the part of the model that a drawing shows.
#include "common/geometry/WPoint.h"
#include "common/settings/layout/LayoutViewSettings.h"

enum class Zoom { In, Out };
// The first function zooms around the middle, the second one around a given place.
// x is horizontal in the view, y vertical.
void ZoomArea(LayoutViewSettings& view, Zoom zoom);
void ZoomArea(LayoutViewSettings& view, Zoom zoom, const WPoint& about);
void MoveArea(LayoutViewSettings& view, const WPoint& offset);
