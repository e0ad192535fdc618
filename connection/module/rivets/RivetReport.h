#pragma once
// Writes the design results of a group of timber rivets, and the warning if the member fails in shear.
#include <string>

#include "connection/module/rivets/IRivet.h"

class JointReport;

void WriteRivetResults(JointReport& report, int indent, const RivetTask& task, const RivetSelection& selection);
void WriteRivetWarnings(JointReport& report, const std::string& plateName, const RivetSelection& selection);
