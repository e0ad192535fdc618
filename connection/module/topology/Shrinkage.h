#pragma once
// Warnings that the fasteners of a hanger hold the wood over so much of its depth that it splits as it shrinks.
class JointReport;
class PlateHanger;

// For the girder, over the fasteners of both face plates, as these are welded into one hanger; for the purlin, from its
// seat up. The load on the fasteners does not matter.
void ReportShrinkage(JointReport& report, const PlateHanger& hanger);
