#pragma once
// What the design of a joist knows beside its spans and supports.
#include <memory>
#include <optional>
#include <vector>

#include "common/settings/EditionValues.h"
#include "member/model/joist/CompositeFloor.h"
#include "member/model/joist/WFloor.h"
#include "member/model/joist/WReinforcement.h"
#include "member/model/wmember/WMemberData.h"

class WMember;
struct WGravityDesignSettings;
struct WSupportingMemberData;

// The last pin of a pinned truss at one support.
struct DesignedPin {
  float entered = -1;    // distance to the end; below 0 none
  int listedIndex = -1;  // of the grade's distances, until one is entered

  float GetDistance(const DBGrade& grade) const;  // without either the shortest
};
DesignedPin DescribePin(const WSupportingMemberData& support);

struct DesignedJoist {
  WJoistData floorData;         // spacing, subfloor and topping
  std::optional<WFloor> floor;  // I-joists: what the vibration method knows of the floor; none in the library
  CompositeFloor composite;
  std::vector<WebStiffeners> webStiffeners;  // by support
  std::vector<DesignedPin> pins;             // by support
  WReinforcement reinforcement;
  EditionValues editionValues;
  bool header = false;
  bool vibrationSwitchedOff = false;  // I-joists, in editions that have a switch for each, or leave headers out
};

// Null for other members.
std::shared_ptr<const DesignedJoist> DescribeJoist(const WMember& member, const WGravityDesignSettings& gravity,
                                                   const EditionValues& editionValues = {});
