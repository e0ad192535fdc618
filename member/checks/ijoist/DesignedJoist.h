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
  float entered = -1;    // distance from the pin to the end of the truss; below 0: not entered
  int listedIndex = -1;  // index in the grade's list of distances, if none was entered

  // Returns the distance from the pin to the end of the truss: the entered one, or else the chosen one of the grade's
  // list, or else the shortest one of this list.
  float GetDistance(const DBGrade& grade) const;
};
DesignedPin DescribePin(const WSupportingMemberData& support);

struct DesignedJoist {
  WJoistData floorData;         // spacing, subfloor and topping
  std::optional<WFloor> floor;  // for the vibration of I-joists; nothing: not in the library
  CompositeFloor composite;
  std::vector<WebStiffeners> webStiffeners;  // one for each support
  std::vector<DesignedPin> pins;             // one for each support
  WReinforcement reinforcement;
  EditionValues editionValues;
  bool header = false;
  // True: vibration isn't checked. Some editions have this for headers, or let the user switch off the check.
  bool vibrationSwitchedOff = false;
};

// Returns the data for the design of a joist; null if the member isn't a joist.
std::shared_ptr<const DesignedJoist> DescribeJoist(const WMember& member, const WGravityDesignSettings& gravity,
                                                   const EditionValues& editionValues = {});
