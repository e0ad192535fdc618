#pragma once
// What it means for hold-downs and for the slip of nails that the studs are of a lighter wood than the published
// values.
#include "layoutapp/report/ReportSections.h"

struct WallDesign;

// US: below the specific gravity for which the slip of nails is published.
bool HasLightStuds(const WallDesign& design);
// Hold-downs on studs of species for which their makers publish nothing.
void AddHolddownSpeciesNote(const BuildingReportInput& input, DocumentSection& section);
// Canada: of an end without hold-down, where the nails of the wall pull at the bottom plate.
bool LiftsBottomPlate(const HolddownResult& end);
