#pragma once
// What a group of bolts or lag screws has to carry, and one layout for it. Millimetres and kilonewtons.
#include <string>

#include "connection/module/host/IMember.h"
#include "connection/module/host/ModuleNumbers.h"
#include "connection/module/host/ModuleSettings.h"

// An arrangement of fasteners. Rows run along the load. 0: a value isn't chosen yet.
struct DowelLayout {
  float diameter = 0;
  int rows = 0, perRow = 0;
  float rowSpacing = 0, spacing = 0;  // distance between rows, and between the fasteners of a row
  float thickness = 0;                // thickness of the steel plate
  float screwLength = 0;
  // Least value for the spacings that the user has left open. It leaves room for washers. 0:
  // only the rules for wood limit the spacings.
  float leastSpacing = 0;
  int endSteps = 0;  // end distance as a number of half diameters
  float endDistance = 0;

  int GetCount() const { return rows * perRow; }
  float GetRowLength() const { return perRow > 1 ? GetRowSpan(perRow, spacing) : 0; }
  float GetRowSpread() const { return rows > 1 ? GetRowSpan(rows, rowSpacing) : 0; }
  float GetRowSpacingInUse() const { return rows > 1 ? rowSpacing : 0; }
};

enum class LoadedEnd { Compression = 0, Tension = 1, None = 2 };

// How the members of a joint meet. With the default values the joint is a
// hanger: one wood member with steel side plates.
struct DowelJointForm {
  const IMember* woodSideMember = nullptr;
  float concreteEmbedment = 0;  // mm; length of the bolts in concrete; 0: no concrete
  bool threeMember = false;
  bool centrePlate = false;           // true: three members, with a steel plate between two of wood
  bool holesAcrossThickness = false;  // the bolts go through the depth of the member, not through its thickness

  bool checksBothMembers = false;  // the fields below count only if this is true
  bool twoLoadedEnds = false;      // true for a splice, where the ends of both members are loaded
  bool angled = false;
  bool spacingOnly = false;  // true: no fastener is near the end of a member, so that end distances aren't checked
  // True: the members are at right angles, so that the rows of one are the columns of the other.
  bool reversesRows = false;
  bool sideMemberOffset = false;
  float memberAngle = 0;  // angle between the members in degrees
  LoadedEnd mainEnd = LoadedEnd::None, sideEnd = LoadedEnd::None;
  float sideEndDistance = 0;

  bool ChecksWoodSideMember() const { return checksBothMembers && woodSideMember; }
};

inline constexpr float RightAngle = 1.5707964f;

struct DowelTask {
  const ModuleSettings& settings;
  const IMember& member;  // `member.duration` is that of the lateral load
  bool isLagScrew = false;
  float load = 0;             // lateral load on all plates together
  float angle = 0;            // angle between load and grain, radians
  bool endInTension = false;  // the load pulls the fasteners towards the member's end
  float withdrawalLoad = 0;   // load on all plates together, which pulls the fasteners out of the wood
  int withdrawalDuration = 101;
  // True: the fasteners next to the side plate also resist a moment. It arises because the load
  // acts on the seat, in front of the girder.
  bool holdsSeatMoment = false;
  // Only fasteners near the side plate resist the withdrawal load. Layouts need
  // at least this many of them on each plate.
  int leastPulled = 0;
  bool refusesWeakScrews = true;  // true: lag screws that are too weak are refused, not returned
  // Number of plates that share the load, each with its own group of fasteners.
  int groups = 1;
  int shearPlanes = 1;            // 2: each bolt holds a plate on either face
  float plateSteelFu = 400;       // MPa; tensile strength of the plate's steel
  std::string firstSize = "3/4";  // the search begins with this size
  DowelJointForm form = {};

  bool IsParallelOnly() const { return IsNil(angle); }
  bool IsPerpendicularOnly() const { return IsNil(RightAngle - angle); }
  bool IsBothDirections() const { return !IsParallelOnly() && !IsPerpendicularOnly(); }
  float GetParallelLoad() const { return load * std::cos(angle); }
  float GetPerpendicularLoad() const { return load * std::sin(angle); }
  bool HasWithdrawal() const { return isLagScrew && (holdsSeatMoment || !IsNil(withdrawalLoad)); }
};
