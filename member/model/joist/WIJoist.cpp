#include "member/model/joist/WIJoist.h"

#include <algorithm>

#include "common/edition/CustomerOptions.h"
#include "common/units/Tolerances.h"
#include "platform/core/Archive.h"

WIJoist::WIJoist()
    : webStiffeners(static_cast<WebStiffeners>(GetEdition().defaultWebStiffeners)),
      loadSharing(GetEdition().ijoistsShareLoadAtFirst) {
  if (!GetFloorAssemblies().empty()) floorName = GetFloorAssemblies().front().name;
}

const CRuntimeClass& WIJoist::Class() {
  static const CRuntimeClass& known = RegisterClass({"WIJoist", 5, nullptr, nullptr});
  return known;
}

const WFloor* WIJoist::GetFloor(bool hasOwnFloor) const {
  if (hasOwnFloor) return &ownFloor;
  return GetFloorAssemblies().Find(floorName);
}

bool WIJoist::IsSameInput(const WIJoist& other, bool hasOwnFloor) const {
  const auto same = [](float a, float b) { return AreEqual(a, b); };
  return floorName == other.floorName && webStiffeners == other.webStiffeners && loadSharing == other.loadSharing &&
         header == other.header && std::ranges::equal(bearingLengths, other.bearingLengths, same) &&
         (!hasOwnFloor || ownFloor.IsEqual(other.ownFloor)) && reinforcement.kind == other.reinforcement.kind &&
         reinforcedOpenings == other.reinforcedOpenings;
}

void WIJoist::Serialize(CArchive& archive, bool hasOwnFloor) {
  const int schema = archive.GetSchema(Class());
  archive& floorName& loadSharing& header& sheathingChoice;
  if (schema < 5) archive& reinforcement.kind& reinforcement.panel.thicknessIndex;
  archive& reinforcedOpenings;
  if (schema >= 5) reinforcement.Serialize(archive);
  if (GetEdition().floorAssemblyInFiles) {
    // The floor is read into the joist's own floor. The document then adds it to the library.
    const WFloor* floor = archive.IsStoring() ? GetFloor(hasOwnFloor) : nullptr;
    WFloor copy = floor ? *floor : WFloor();
    copy.Serialize(archive);
    if (archive.IsLoading()) ownFloor = copy;
  } else if (GetEdition().vibrationByJoist && schema >= 3) {
    archive& ownFloor.subfloor.thickness& ownFloor.subfloor.fastening;
  }
}
