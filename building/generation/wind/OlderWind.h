#pragma once
// Wind pressures by the US codes before ASCE 7: P = Ce Cq qs Iw by the normal force method of the UBC 1997, and p =
// Pv I Kz Gh Cp by the velocity pressure method of the BOCA code. The factors depend on the mean roof height, for
// walls too. Neither code considers hills.
#include "building/generation/wind/WindPressure.h"

// Returns the name of a site value that is missing or that the code doesn't have, or an empty text.
std::string FindMissingOlderValue(const WindConditions& wind);
// Returns for which roofs or buildings the tables of the code have no value, such as very high ones, or an empty text.
std::string FindMissingOlderValue(const WindConditions& wind, const WindSurfaceShape& roof);

// Returns the importance factor, or 0 if the code doesn't have the importance category.
float GetOlderImportance(const WindConditions& wind);
float GetOlderEdgeZoneWidth(const WindConditions& wind, const WindSurfaceShape& surface);
WindPressureSteps ComputeOlderPressure(const WindConditions& wind, const WindSurfaceShape& surface);
