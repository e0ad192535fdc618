#pragma once
// Stiffness of the structural panels on joists by material, thickness and, in the US, plies.
#include "member/model/joist/WSSheathing.h"

// As published. Canada: N.m2/m and N/m (CSA O86 table A.7); US: lb.in2/ft and lb/ft (panel design standard).
// Parallel and perpendicular to the strength axis, which lies across the joists.
struct PanelStiffness {
  float EIParallel = 0, EIPerpendicular = 0;
  float EAParallel = 0, EAPerpendicular = 0;
  float density = 0;  // kg/m3, Canada
};

// Zeros where the panel is not made.
PanelStiffness GetPanelStiffness(const WSSheathing& panel);
bool IsPanelMade(const WSSheathing& panel);

// Along the joists, per unit of width in stored units.
struct PanelAlongJoists {
  float EI = 0, EA = 0;
};
PanelAlongJoists GetPanelAlongJoists(const WSSheathing& panel);
