#pragma once
// Warns if fasteners restrain the wood over so much of its depth that it splits as it shrinks.
class JointReport;
class PlateHanger;

// Checks the girder over the fasteners of both face plates, since these are welded into one hanger, and the purlin from
// its seat up. The load on the fasteners doesn't matter.
void ReportShrinkage(JointReport& report, const PlateHanger& hanger);
