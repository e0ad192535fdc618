#pragma once
// The lines of "Design Results" for a group of timber rivets, and the warning when the member's shear fails.
#include <string>

#include "connection/module/rivets/IRivet.h"

class JointReport;

void WriteRivetResults(JointReport& report, int indent, const RivetTask& task, const RivetSelection& selection);
void WriteRivetWarnings(JointReport& report, const std::string& plateName, const RivetSelection& selection);
