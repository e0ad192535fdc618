#include "member/model/WSupportingMember.h"

#include <array>

#include "common/edition/CustomerOptions.h"
#include "common/units/Tolerances.h"
#include "platform/core/Archive.h"
#include "platform/core/Text.h"

namespace {

struct SupportRow {
  const char* name;
  DatabaseType list;
  bool designable;
};
constexpr std::array<SupportRow, 10> supports{{{"Beam", DatabaseType::Beam, true},
                                               {"Column", DatabaseType::Column, true},
                                               {"Wall", DatabaseType::Wall, true},
                                               {"Sill plate", DatabaseType::SillPlate, true},
                                               {"Hanger", DatabaseType::NoWood, false},
                                               {"Other Non-wood", DatabaseType::NoWood, false},
                                               {"Floor panel", DatabaseType::Slab, true},
                                               {"Simpson Hanger", DatabaseType::BeamAndJoist, false},
                                               {"Wall panel", DatabaseType::WallSlab, true},
                                               {"Connection", DatabaseType::NoWood, false}}};

const SupportRow* FindRow(SupportType type) {
  const int index = static_cast<int>(type);
  return index >= 0 && index < std::ssize(supports) ? &supports[index] : nullptr;
}

}  // namespace

WSupportingMemberData::WSupportingMemberData()
    : webStiffeners(static_cast<WebStiffeners>(GetEdition().defaultWebStiffeners)) {}

WSupportingMember::WSupportingMember() : WMember(MemberKind::Supporting) {
  data.databaseType = DatabaseType::SillPlate;
  SetUsage(Usage::Support);
}

std::unique_ptr<WMember> WSupportingMember::Clone() const {
  return std::make_unique<WSupportingMember>(*this);
}

WSupportingMember::WSupportingMember(MemberKind supported) : WSupportingMember() {
  SetSupportType(SupportType::OtherNonWood);
  support.pointLoadBearingLength = supported == MemberKind::WallStud ? BearingLength::PointContinuous
                                   : supported == MemberKind::Column ? BearingLength::PointSame
                                                                     : BearingLength::PointHalf;
}

bool WSupportingMember::SetSupportType(SupportType type) {
  const SupportRow* row = FindRow(type);
  if (!row) return false;
  if (type == SupportType::SillPlate)
    data.orientationAngle = 90;
  else if (support.type == SupportType::SillPlate)
    data.orientationAngle = 0;
  support.type = type;
  data.databaseType = row->list;
  return true;
}

DatabaseType WSupportingMember::GetDatabaseType(SupportType type) {
  const SupportRow* row = FindRow(type);
  return row ? row->list : DatabaseType::None;
}

std::string WSupportingMember::GetSupportTypeName() const {
  const SupportRow* row = FindRow(support.type);
  return row ? row->name : "";
}

bool WSupportingMember::SetSupportTypeFromName(const std::string& name) {
  if (EqualNoCase(name, "Bottom plate")) return SetSupportType(SupportType::Wall);
  if (EqualNoCase(name, "Non-wood") || EqualNoCase(name, "None")) return SetSupportType(SupportType::OtherNonWood);
  for (size_t i = 0; i < supports.size(); ++i)
    if (EqualNoCase(name, supports[i].name)) return SetSupportType(static_cast<SupportType>(i));
  return false;
}

bool WSupportingMember::IsDesignableSupport() const {
  const SupportRow* row = FindRow(support.type);
  return row && row->designable;
}

WSupportService GetServiceOf(const WMember& member) {
  const WMemberData& data = member.data;
  const bool retardant = IsUSA() || data.treatment == Treatment::FireRetardant;
  return {.dry = data.dryService[0],
          .incised = IsCanada() && data.treatment == Treatment::Preservative,
          .fireRetardantFactor = retardant && data.fireRetardantFactor > 0 ? data.fireRetardantFactor : 1};
}

bool IsNearLowerSupport(const WMember& member, const WSupportingMember& at) {
  return IsCanada() && at.support.type == SupportType::Beam && !member.IsColumnLike() && at.support.lower;
}

void WSupportingMember::SetBearingLength(float length) {
  if (!AreEqual(length, support.bearingLength)) support.bearingChanged = true;
  support.bearingLength = length;
}
