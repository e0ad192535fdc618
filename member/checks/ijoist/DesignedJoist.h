#pragma once
// What the design of a joist knows beside its spans and supports.
#include <memory>
#include <optional>
#include <vector>

#include "member/checks/ijoist/WebHoles.h"
#include "member/model/joist/WFloor.h"
#include "member/model/joist/WReinforcement.h"
#include "member/model/wmember/WMemberData.h"

class WMember;

struct DesignedJoist {
  WJoistData floorData;         // spacing, subfloor and topping
  std::optional<WFloor> floor;  // I-joists: what the vibration method knows of the floor; none in the library
  std::vector<WebStiffeners> webStiffeners;  // by support
  WReinforcement reinforcement;
  std::vector<DesignedHole> holes;
  bool uniformLoads = false;
  bool vibrationSwitchedOff = false;  // I-joists, in the edition that has a switch for each
};

// Null for other members.
std::shared_ptr<const DesignedJoist> DescribeJoist(const WMember& member);
