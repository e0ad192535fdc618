#pragma once
// The live load that every roof bears, however little snow falls on it.
#include <string>

#include "common/settings/GravityDesignSettings.h"

class WMember;

struct RoofLoads {
  float dead = 0, snow = 0, live = 0;  // on an area, as they were entered
  float borneArea = 0;                 // by a beam: its tributary width times its span. 0 for joists and panels
};

// The least live load, where the roof has neither that nor enough snow in its place; else 0. `rise`: of the slope, to
// its run. Where no boards rest on it, as on a pergola, it needs none.
float FindMissingRoofLoad(const RoofLoads& loads, float rise, const WGravityDesignSettings& gravity);
// True for rafters, roof beams and roof panels, and for a floor beam whose loads are those of a roof alone.
bool BearsRoofAlone(const WMember& member);
// "20 psf at least (ASCE 7 4.8)". A beam is level below a roof whose slope, by which that load falls, is not known.
std::string DescribeMissingRoofLoad(float load, bool onBeam = false);
