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

// Zeros where the panel is not made. Canada's tables of spans give OSB the thicknesses of plywood: it counts as the
// next thinner panel that is made.
PanelStiffness GetPanelStiffness(const WSSheathing& panel);
bool IsPanelMade(const WSSheathing& panel);
inline constexpr int ThinnestOfSpanTables = 3;  // 15.5 mm: its place in WSSheathing::Thicknesses

// Along the joists, per unit of width in stored units.
struct PanelAlongJoists {
  float EI = 0, EA = 0;
};
PanelAlongJoists GetPanelAlongJoists(const WSSheathing& panel);
