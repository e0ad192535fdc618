#include "member/checks/ijoist/DesignedJoist.h"

#include "common/edition/CustomerOptions.h"
#include "member/model/WSupportingMember.h"
#include "member/model/wmember/WMember.h"

float DesignedPin::GetDistance(const DBGrade& grade) const {
  if (entered > 0) return entered;
  const bool listed = listedIndex >= 0 && listedIndex < std::ssize(grade.pinDistance);
  return std::max(grade.pinDistance[listed ? listedIndex : 0], grade.pinDistance[0]);
}

DesignedPin DescribePin(const WSupportingMemberData& support) {
  return {support.pinToEndDistance, support.supportClass};
}

std::shared_ptr<const DesignedJoist> DescribeJoist(const WMember& member, const WGravityDesignSettings& gravity,
                                                   const EditionValues& editionValues) {
  if (!member.joist) return nullptr;
  DesignedJoist joist;
  joist.floorData = *member.joist;
  if (const WFloor* floor = member.iJoist.GetFloor(member.HasOwnFloor()))
    joist.floor = *floor;
  else if (GetFloorAssemblies().empty())
    joist.floor.emplace();  // a program without a library of floors designs for a default floor
  for (int i = 0; i <= member.GetSpanCount(); ++i) {
    const WSupportingMember* support = member.GetSupportAt(i);
    joist.webStiffeners.push_back(support ? support->support.webStiffeners : member.iJoist.webStiffeners);
    joist.pins.push_back(support ? DescribePin(support->support) : DesignedPin());
  }
  joist.composite = GetCompositeFloor(member, gravity);
  joist.header = member.iJoist.header;
  joist.reinforcement = member.iJoist.reinforcement;
  joist.editionValues = editionValues;
  joist.vibrationSwitchedOff = (GetEdition().vibrationByJoist && !member.data.vibrationDesign) ||
                               (GetEdition().noVibrationOfHeaders && joist.header);
  return std::make_shared<const DesignedJoist>(std::move(joist));
}
