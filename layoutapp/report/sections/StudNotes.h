#pragma once
// Notes for walls whose studs are lighter than those for which values of hold-downs and nail slip are published.
#include "layoutapp/report/ReportSections.h"

struct WallDesign;

// US: true if the specific gravity of the studs is below that for which nail slip is published.
bool HasLightStuds(const WallDesign& design);
// Adds a note on hold-downs whose makers publish no capacity for the species of the studs.
void AddHolddownSpeciesNote(const BuildingReportInput& input, DocumentSection& section);
// Canada: true for an end without hold-down, at which the nails of the wall lift the bottom plate.
bool LiftsBottomPlate(const HolddownResult& end);
