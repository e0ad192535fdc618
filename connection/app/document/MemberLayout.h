#pragma once
// The members of a topology, and their places in a square in which the user selects one with the mouse.
#include <array>
#include <vector>

#include "common/connections/CWorksheet.h"
#include "connection/app/document/TopologyCode.h"

struct BinderoSettings;

enum class JoinedKind : int { Column = 1, Beam, Joist, WoodMain, WoodSide, SteelSide, Ledger, Concrete };

// A point in the layout square, from 0 to 1. It counts from the upper left corner.
struct LayoutPoint {
  double x = 0, y = 0;
};

struct MemberShape {
  JoinedKind kind = JoinedKind::Beam;
  std::array<LayoutPoint, 4> corners{};
  int depth = 0;          // shapes of greater depth cover the others
  ConnectionItem item{};  // position and slope of a new member

  bool Contains(LayoutPoint point) const;
};

struct MemberLayout {
  static constexpr float LeastSlope = 1, GreatestSlope = 75, GreatestSkew = 179;  // degrees

  static MemberLayout BuildLayout(TopologyCode code, const BinderoSettings& settings);
  // Adds a member with an empty load for each shape, and joins them in the worksheet's first connection.
  void CreateMembers(CWorksheet& worksheet) const;
  // True if the worksheet has exactly these members.
  bool Describes(const CWorksheet& worksheet) const;
  int FindShapeAt(LayoutPoint point) const;  // -1: none

  TopologyCode code;
  std::vector<MemberShape> shapes;  // shape i is member i of the worksheet
  int mainMemberCount = 0;          // the members after these share one input
  bool isElevation = false;         // false: the layout is a plan
  bool swapForceLabels = false, upliftGravityLabels = false, singleForce = false;
  bool overlapList = false, offsetList = false;  // which list of end types is offered
  bool signedLoads = false;
};
