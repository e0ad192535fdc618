#pragma once
// Data for the design of a joist, in addition to its spans and supports.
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
  float entered = -1;    // entered distance to the end; below 0: none
  int listedIndex = -1;  // index of the distance in the grade's list, if none was entered

  float GetDistance(const DBGrade& grade) const;  // the shortest listed distance if neither field is set
};
DesignedPin DescribePin(const WSupportingMemberData& support);

struct DesignedJoist {
  WJoistData floorData;         // spacing, subfloor and topping
  std::optional<WFloor> floor;  // for the vibration of I-joists; nothing: not in the library
  CompositeFloor composite;
  std::vector<WebStiffeners> webStiffeners;  // by support
  std::vector<DesignedPin> pins;             // by support
  WReinforcement reinforcement;
  EditionValues editionValues;
  bool header = false;
  // True: vibration isn't checked. Some editions have this for headers, or let the user switch off the check.
  bool vibrationSwitchedOff = false;
};

// Returns the data for the design of a joist; null if the member isn't a joist.
std::shared_ptr<const DesignedJoist> DescribeJoist(const WMember& member, const WGravityDesignSettings& gravity,
                                                   const EditionValues& editionValues = {});
