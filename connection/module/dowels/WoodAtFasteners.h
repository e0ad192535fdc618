#pragma once
// The member around a group of fasteners: net section and tear-out (TQR appendix E), shear (3.4.3.3). mm, MPa, kN.
#include "connection/module/dowels/DowelTask.h"

float GetAdjustedTension(const IMember& member);  // F't
float GetAdjustedShear(const IMember& member);    // F'v at a connection

// 0 where the holes take more of the section than the settings allow.
float GetNetSectionTension(const DowelTask& task, const DowelLayout& layout);
float GetTotalRowTearOut(const DowelTask& task, const DowelLayout& layout);
float GetGroupTearOut(const DowelTask& task, const DowelLayout& layout);
// What a row across the grain takes of the member's section.
float GetShareOfHoles(const DowelTask& task, const DowelLayout& layout);

// An upright row of holes in a girder, as shares of its depth.
struct HoleRow {
  float section = 0;  // what they take of it
  int count = 0;
  float spacing = 0;
};
// What the holes take of the girder's strength in bending (TQR 3.1.2), the highest at `highest`.
float GetBendingLost(const HoleRow& holes, float highest);
// How many holes a section may lose.
int GetMaxHolesInSection(const DowelTask& task, float D, float memberDepth);

// `effectiveDepth`: from the loaded edge to the farthest fastener. `nearEnd`: within five depths of the member's end.
float GetMemberShearAtConnectionUS(const IMember& member, float effectiveDepth, bool nearEnd = false);
// Away from connections and notches, where glulam is stronger.
float GetMemberShearUS(const IMember& member);
inline float GetRequiredEffectiveDepth(const IMember& member, float load) {
  return load / GetMemberShearAtConnectionUS(member, 1);
}
