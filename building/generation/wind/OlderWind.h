#pragma once
// Wind pressures by the codes that were in force in the US before ASCE 7: P = Ce Cq qs Iw by the normal force method of
// the UBC 1997, p = Pv I Kz Gh Cp by the velocity pressure method of the BOCA code. Their factors depend on the mean
// height of the roof, on walls too, and neither counts hills.
#include "building/generation/wind/WindPressure.h"

// What has to be known of the site, and the reason why the tables have no value for a roof; empty when there is
// nothing.
std::string FindMissingOlderValue(const WindConditions& wind);
std::string FindMissingOlderValue(const WindConditions& wind, const WindSurfaceShape& roof);

// 0 for a category that the code doesn't have.
float GetOlderImportance(const WindConditions& wind);
float GetOlderEdgeZoneWidth(const WindConditions& wind, const WindSurfaceShape& surface);
WindPressureSteps ComputeOlderPressure(const WindConditions& wind, const WindSurfaceShape& surface);
