#pragma once
// Zooms and moves the part of the model that a drawing shows.
#include "common/geometry/WPoint.h"
#include "common/settings/layout/LayoutViewSettings.h"

enum class Zoom { In, Out };
// Zoom around the middle of the view, or around the place `about`, whose x is horizontal in the view and y vertical.
void ZoomArea(LayoutViewSettings& view, Zoom zoom);
void ZoomArea(LayoutViewSettings& view, Zoom zoom, const WPoint& about);
void MoveArea(LayoutViewSettings& view, const WPoint& offset);
