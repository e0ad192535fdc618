#pragma once
// Writes the lines of "Design Results" for a group of bolts or lag screws, and the warnings if it fails.
#include <string>

#include "connection/module/dowels/IBolt.h"
#include "connection/module/dowels/WoodAtFasteners.h"

class JointReport;

void WriteMemberResults(JointReport& report, int indent, const DowelTask& task, const DowelSelection& selection);
// The next two functions write a warning if the check in their name fails.
void WriteDepthWarning(JointReport& report, const std::string& plateName, const MemberShearCheck& shear);
void WriteNetTensionWarning(JointReport& report, const std::string& plateName, float load, float netTension);
// Writes a warning if the member would be too weak in shear with the joint near one of its ends.
void WriteNearEndWarning(JointReport& report, const IMember& member, float load, const MemberShearCheck& shear);
// Writes that the load may split the wood, and that the girder has to be reinforced.
void WriteBelowMiddleWarning(JointReport& report);
// Writes a warning if the holes of the fasteners take much of the member's bending strength. `top`: distance from the
// centre of the highest fasteners to their upper edge; it is 0 for bolts, and the radius for shear plates.
void WriteHolesWarning(JointReport& report, const IMember& member, const MemberShearCheck& shear, const HoleRow& holes,
                       float top = 0);

void WriteEffectiveShear(JointReport& report, int indent, const IMember& member, float load,
                         const MemberShearCheck& shear);
