#pragma once
// The members of a topology, and where each lies in a square by which the user picks it with the mouse.
#include <array>
#include <vector>

#include "common/connections/CWorksheet.h"
#include "connection/app/document/TopologyCode.h"

struct BinderoSettings;

enum class JoinedKind : int { Column = 1, Beam, Joist, WoodMain, WoodSide, SteelSide, Ledger, Concrete };

// From the upper left corner of the layout square, 0 to 1.
struct LayoutPoint {
  double x = 0, y = 0;
};

struct MemberShape {
  JoinedKind kind = JoinedKind::Beam;
  std::array<LayoutPoint, 4> corners{};
  int depth = 0;          // a later shape of greater depth covers the earlier ones
  ConnectionItem item{};  // what a new member begins with

  bool Contains(LayoutPoint point) const;
};

struct MemberLayout {
  static constexpr float LeastSlope = 1, GreatestSlope = 75, GreatestSkew = 179;  // degrees

  static MemberLayout BuildLayout(TopologyCode code, const BinderoSettings& settings);
  // Adds a member with an empty load for each shape, and joins them in the worksheet's first connection.
  void CreateMembers(CWorksheet& worksheet) const;
  // The worksheet holds just these members.
  bool Describes(const CWorksheet& worksheet) const;
  int FindShapeAt(LayoutPoint point) const;  // -1 none

  TopologyCode code;
  std::vector<MemberShape> shapes;  // shape i is member i of the worksheet
  int mainMemberCount = 0;          // those behind them share one input
  bool isElevation = false;         // else a plan
  bool swapForceLabels = false, upliftGravityLabels = false, singleForce = false;
  bool overlapList = false, offsetList = false;  // which end types are offered
  bool signedLoads = false;
};
