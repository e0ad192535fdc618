#include "building/anchorage/WTiedownConfiguration.h"

#include "common/units/Lengths.h"
#include "platform/core/Archive.h"

namespace {

// Stores an option as three switches, of which one is on.
template <class Option>
void SerializeOption(CArchive& archive, Option& option) {
  int chosen = static_cast<int>(option);
  for (int i = 0; i < 3; ++i) {
    bool on = chosen == i;
    archive& on;
    if (archive.IsLoading() && on) option = static_cast<Option>(i);
  }
}

}  // namespace

WTiedownConfiguration::WTiedownConfiguration(int level)
    : bayWidth(Inches(9)), topTermination(Inches(10)), bottomExtension(Inches(level == 1 ? 18 : 10)) {}

const CRuntimeClass& WTiedownConfiguration::Class() {
  static const CRuntimeClass& known = RegisterClass({"WTiedownConfiguration", 0, &CObject::Class(), nullptr});
  return known;
}

void WTiedownConfiguration::Serialize(CArchive& archive) {
  archive& endStudCount& farStudCount;
  archive& offset& bayWidth& rodShift& bottomExtension& topTermination& topBayWidth;
  SerializeOption(archive, floorOption);
  SerializeOption(archive, adjustOption);
  archive& floor& location& side& system;
}
