#include "member/model/EditionMembers.h"

#include <algorithm>

#include "common/edition/CustomerOptions.h"
#include "common/edition/EditionRules.h"
#include "common/units/UnitConversion.h"
#include "member/model/wmember/WMember.h"
#include "platform/core/Text.h"

namespace {

bool HasJoistUsage(const WMember& member) {
  return member.data.usage == Usage::FloorJoist || member.data.usage == Usage::RoofJoist;
}

bool IsOpening(const WLoad* load) {
  return load->GetMemberLoadType() >= WMemberLoadType::WebHole;
}

bool IsOneSize(const WMemberChoices::Range& range) {
  return AreEqual(range.from, range.to) && !IsNearZero(range.from);
}

// True if floor panels are checked for vibration. Panels of all materials
// follow the setting for cross-laminated timber.
bool ChecksFloorPanelVibration(const WGravityDesignSettings& settings) {
  return settings.GetVibrationCheck(Usage::FloorPanel, MaterialType::CLT, ProductCode::None);
}

}  // namespace

bool IsPemroseLamMember(const WMember& member, bool editionOnly) {
  return IsPemroseLamMaterial(member.GetMaterial(), editionOnly);
}

bool IsPemroseLamJoist(const WMember& member, bool editionOnly) {
  return IsPemroseLamMember(member, editionOnly) && HasJoistUsage(member);
}

bool IsPemroseLamStud(const WMember& member) {
  return IsPemroseLamMember(member) && member.data.usage == Usage::WallStud && GetEdition().twoPlyGlulamStuds;
}

bool IsPemroseLamPanel(const WMember& member, const WGravityDesignSettings& settings) {
  return IsPemroseLamMember(member) && member.data.usage == Usage::FloorPanel && ChecksFloorPanelVibration(settings);
}

bool ExceedsEditionPlyLimit(int plies, float width, const WMember& member) {
  constexpr int mostInStud = 2, mostOfThinnest = 4;
  const CustomerOptions& customer = GetEdition();
  if (IsPemroseLamStud(member)) return plies > mostInStud;
  if (!IsPemroseLamMember(member) || !customer.glulamPliesByWidth) return false;
  const float inches = FromInternalLength(width, Imperial, Scale::Inch);
  // `glulamWideFrom` is in the units in which members store their sizes. So it is compared with `width`, not with
  // `inches`.
  if (width >= customer.glulamWideFrom - 0.001f) return plies > customer.mostPliesOfWideGlulam;
  const bool thinnest = inches >= 1.74f && inches <= 1.76f && member.data.usage != Usage::FloorJoist;
  return plies > (thinnest ? mostOfThinnest : customer.mostPliesOfNarrowGlulam);
}

bool IsPemroseLamDryBeam(const WMember& member) {
  const bool isBeam = member.data.usage == Usage::Beam || member.data.usage == Usage::RoofBeam;
  return IsPemroseLamMember(member, true) && isBeam && member.data.dryService[0] && GetEdition().ownRulesOfDryBeams;
}

bool UsesPemroseLamRules(const WMember& member) {
  return IsPemroseLamJoist(member, true) || IsPemroseLamDryBeam(member);
}

bool IsIndustrialSpecies(const WMember& member) {
  return UsesPemroseLamRules(member) && EqualNoCase(member.data.product.GetSpeciesName(), "industrial");
}

bool HasPemroseLamLoad(const WMember& member) {
  return IsPemroseLamDryBeam(member) && std::ranges::any_of(member.data.loads, [](const WLoad* load) {
           return IsOpening(load) && load->GetDistribution() == WDistribution::RectangularOpening;
         });
}

bool IsSpecialProductMember(const WMember& member) {
  constexpr int mostPlies = 10;
  if (member.GetMaterialType() == MaterialType::IJoist) return true;
  const WMemberData& data = member.data;
  return UsesPemroseLamRules(member) && member.GetGrade() && IsOneSize(data.width) && IsOneSize(data.depth) &&
         data.plies[0] == data.plies[1] && data.plies[0] <= mostPlies;
}

int CountSpecialLoads(const WMember& member) {
  return static_cast<int>(std::ranges::count_if(member.data.loads, IsOpening));
}

bool HasLongBearingClips(const WMember& member) {
  const std::string series = member.data.product.GetSpeciesName();
  return series.starts_with("OV-L6") || series.starts_with("QX-T4");
}

bool IsPanelWithEditionOption(const WMember& member, const WGravityDesignSettings& settings) {
  return member.data.usage == Usage::FloorPanel && ChecksFloorPanelVibration(settings) && GetEdition().panelVibration;
}

bool IsEditionLamJoistOnSupport(const WMember& member, const WLoad& load) {
  const bool spreads = HasJoistUsage(member) || (member.IsSlab() && member.data.usage != Usage::WallPanel);
  return spreads && load.GetShapeCode() == WLoadShape::Point && GetEdition().pointLoadsAcrossJoists &&
         load.HasPointUdlMark();
}
