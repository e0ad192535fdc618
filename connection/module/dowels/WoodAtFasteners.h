#pragma once
// The wood around a group of fasteners: net section and tear-out (TQR appendix E), and shear (3.4.3.3). mm, MPa, kN.
#include "connection/module/dowels/DowelTask.h"

float GetAdjustedTension(const IMember& member);  // returns the tension strength F't
float GetAdjustedShear(const IMember& member);    // returns the shear strength F'v at a connection

// Returns the tension resistance of the net section; 0 if the holes remove more
// of the section than the settings permit.
float GetNetSectionTension(const DowelTask& task, const DowelLayout& layout);
float GetTotalRowTearOut(const DowelTask& task, const DowelLayout& layout);
float GetGroupTearOut(const DowelTask& task, const DowelLayout& layout);
// Returns the share of the member's section that the holes of a row perpendicular to grain remove.
float GetShareOfHoles(const DowelTask& task, const DowelLayout& layout);

// A vertical row of holes in a girder. Lengths are shares of the girder's depth.
struct HoleRow {
  float section = 0;  // share of the girder's section that the holes remove
  int count = 0;
  float spacing = 0;
};
// Returns the share of the girder's bending strength that is lost by the holes (TQR 3.1.2). `highest`: height of the
// highest hole above the girder's lower edge.
float GetBendingLost(const HoleRow& holes, float highest);
// Returns how many holes a cross-section of the member may have. The settings limit the
// share of the section that holes may remove.
int GetMaxHolesInSection(const DowelTask& task, float D, float memberDepth);

// Returns the shear resistance at a connection. `effectiveDepth`: from the loaded edge to the farthest fastener.
// `nearEnd`: within five depths of the member's end.
float GetMemberShearAtConnectionUS(const IMember& member, float effectiveDepth, bool nearEnd = false);
// Returns the shear resistance of a member in places without connections and notches. In such places, glulam has a
// greater shear strength than at connections and notches.
float GetMemberShearUS(const IMember& member);
inline float GetRequiredEffectiveDepth(const IMember& member, float load) {
  return load / GetMemberShearAtConnectionUS(member, 1);
}
