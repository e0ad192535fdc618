#pragma once
// Warns if fasteners restrain the wood over so much of its depth that it splits as it shrinks.
class JointReport;
class PlateHanger;

// Writes a warning if the fasteners cover too much of a member's depth. The limits are those of TQR 12.5.1.3 for bolts
// and lag screws, and 200 mm for rivets in green wood. In the girder, the fasteners of both face plates count together,
// since these plates are welded into one hanger. In the purlin, the height of the fasteners above its seat counts. The
// load on the fasteners makes no difference.
void ReportShrinkage(JointReport& report, const PlateHanger& hanger);
