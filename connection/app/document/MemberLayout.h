#pragma once
// The members of a topology, and their places in a square in which the user selects one with the mouse.
#include <array>
#include <vector>

#include "common/connections/CWorksheet.h"
#include "connection/app/document/TopologyCode.h"

struct BinderoSettings;

enum class JoinedKind : int { Column = 1, Beam, Joist, WoodMain, WoodSide, SteelSide, Ledger, Concrete };

// A point in the layout square. Both coordinates go from 0 to 1, beginning at the upper left corner.
struct LayoutPoint {
  double x = 0, y = 0;
};

struct MemberShape {
  JoinedKind kind = JoinedKind::Beam;
  std::array<LayoutPoint, 4> corners{};
  int depth = 0;          // shapes with depth 1 are drawn over those with depth 0
  ConnectionItem item{};  // the position and slope that a new member gets

  bool Contains(LayoutPoint point) const;
};

struct MemberLayout {
  // Limits in degrees: for the slope of a member, and for the angle of a skewed member.
  static constexpr float LeastSlope = 1, GreatestSlope = 75, GreatestSkew = 179;

  static MemberLayout BuildLayout(TopologyCode code, const BinderoSettings& settings);
  // Adds one member to the worksheet for each entry of `shapes`, with an empty load,
  // and joins these members in one connection.
  void CreateMembers(CWorksheet& worksheet) const;
  // True if the worksheet has exactly the members of this layout.
  bool Describes(const CWorksheet& worksheet) const;
  int FindShapeAt(LayoutPoint point) const;  // -1: no member is there

  TopologyCode code;
  std::vector<MemberShape> shapes;  // shape i is member i of the worksheet
  // The main members come first in `shapes`. The members after them are secondary ones: what the
  // user enters for one of them applies to all.
  int mainMemberCount = 0;
  bool isElevation = false;  // false: the layout is a plan
  bool swapForceLabels = false, upliftGravityLabels = false, singleForce = false;
  // The form has a list that says how the end of a member lies in the connection. `overlapList`:
  // the members may overlap. `offsetList`: the end may hang over, be inset, or be extended. If
  // both are false, the form has no such list.
  bool overlapList = false, offsetList = false;
  bool signedLoads = false;
};
