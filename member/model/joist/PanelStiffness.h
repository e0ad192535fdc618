#pragma once
// Stiffness of the structural panels on joists by material, thickness and, in the US, plies.
#include "member/model/joist/WSSheathing.h"

// Published values for two directions: parallel and perpendicular to the panel's strength axis, which is perpendicular
// to the joists. Canada: N.m2/m and N/m (CSA O86 table A.7); US: lb.in2/ft and lb/ft (panel design standard).
struct PanelStiffness {
  float EIParallel = 0, EIPerpendicular = 0;
  float EAParallel = 0, EAPerpendicular = 0;
  float density = 0;  // kg/m3, Canada
};

// Returns zeros if the panel isn't made. Canadian span tables list OSB in the thicknesses of plywood: such a panel
// counts as the next thinner one that is made.
PanelStiffness GetPanelStiffness(const WSSheathing& panel);
bool IsPanelMade(const WSSheathing& panel);
// The vibration check may use the span tables of Canadian lumber only if the subfloor is at least 15.5 mm thick, and if
// the joists are at most 24 in (610 mm) apart. The first value is an index in WSSheathing::Thicknesses.
inline constexpr int ThinnestOfSpanTables = 3;
inline constexpr float WidestSpacingOfSpanTables = 610;

// Stiffness along the joists per unit of width, in stored units.
struct PanelAlongJoists {
  float EI = 0, EA = 0;
};
PanelAlongJoists GetPanelAlongJoists(const WSSheathing& panel);
