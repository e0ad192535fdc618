#pragma once
// The lines of "Design Results" for a group of bolts or lag screws, and the warnings when it fails.
#include <string>

#include "connection/module/dowels/IBolt.h"
#include "connection/module/dowels/WoodAtFasteners.h"

class JointReport;

void WriteMemberResults(JointReport& report, int indent, const DowelTask& task, const DowelSelection& selection);
// Each only where that check fails.
void WriteDepthWarning(JointReport& report, const std::string& plateName, const MemberShearCheck& shear);
void WriteNetTensionWarning(JointReport& report, const std::string& plateName, float load, float netTension);
// Where the member resists the load across its grain only far from its ends.
void WriteNearEndWarning(JointReport& report, const IMember& member, float load, const MemberShearCheck& shear);
void WriteBelowMiddleWarning(JointReport& report, const IMember& member, const MemberShearCheck& shear);
// The highest fasteners stand `top` below the effective depth.
void WriteHolesWarning(JointReport& report, const IMember& member, const MemberShearCheck& shear, const HoleRow& holes,
                       float top = 0);

void WriteEffectiveShear(JointReport& report, int indent, const IMember& member, float load,
                         const MemberShearCheck& shear);
