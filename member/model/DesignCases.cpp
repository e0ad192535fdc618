#include "member/model/DesignCases.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <string>

#include "common/edition/CustomerOptions.h"
#include "common/materials/GradeSizes.h"
#include "common/settings/GravityDesignSettings.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "member/model/EditionMembers.h"
#include "member/model/WSupportingMember.h"
#include "member/model/wmember/WMember.h"
#include "member/results/MemberDesignData.h"
#include "platform/core/Text.h"

namespace {

LaminationCount CountLaminations(float depth, float thickness) {
  constexpr int fewest = 4;
  if (!(thickness > 0)) return {};
  return {static_cast<int>(std::floor(depth / thickness + DefaultTolerance)), fewest * thickness};
}

}  // namespace

float GetSectionAngle(const WMember& member) {
  return member.IsGlulamSlab() ? 90 - member.data.orientationAngle : member.data.orientationAngle;
}

bool IsBracedAt(const WMember& member, int support) {
  const WSupportingMember* at = member.GetSupportAt(support);
  return at && member.GetMaterialType() != MaterialType::IJoist ? at->support.laterallySupported
                                                                : !member.IsFreeEnd(support);
}

bool IsLoadedAtSide(const WMember& member) {
  return std::ranges::any_of(member.data.loads, [](const WLoad* load) {
    return load->GetOrientation() == WLoadOrientation::Front || load->GetOrientation() == WLoadOrientation::Back;
  });
}

bool BearsRoofAlone(const WMember& member) {
  using enum WMemberLoadType;
  const Usage usage = member.data.usage;
  if (usage == Usage::RoofJoist || usage == Usage::RoofPanel || usage == Usage::RoofBeam) return true;
  if (usage != Usage::Beam) return false;
  bool ofRoof = false;
  for (const WLoad* load : member.data.loads) {
    const WMemberLoadType type = load->GetMemberLoadType();
    const bool isLive =
        type == Live || type == ConcentratedLive || type == (IsUSA() ? StorageLiveUS : StorageLiveCanada);
    if (isLive && !load->GetExteriorSurface()) return false;
    ofRoof |= type == Snow || (IsUSA() && type == RoofLive) || isLive;
  }
  return ofRoof;
}

bool HasLoosePlies(const WMember& member) {
  return member.IsColumnLike() && member.data.builtUpFastener == BuiltUpFastener::NotConnected;
}

bool LastsUntreated(const WMember& member) {
  const std::string species = member.GetSpecies() ? ToUpper(member.GetSpecies()->name) : "";
  return std::ranges::any_of(std::array{"CEDAR", "REDWOOD", "CYPRESS"},
                             [&](const char* lasting) { return species.find(lasting) != species.npos; });
}

bool CountsAsPreserved(const WMember& member) {
  return IsUSA() && !member.data.dryService[0] && !LastsUntreated(member);
}

bool IsJoistVibrationDue(const WMember& member, const WGravityDesignSettings& settings) {
  const MaterialType type = member.GetMaterialType();
  const ProductCode product = member.GetProductCode();
  if (!IsCanada() || member.data.usage != Usage::FloorJoist) return false;
  if (product == ProductCode::PlatedTrussEndPosts) return false;
  if (!settings.GetVibrationCheck(member.data.usage, type, product)) return false;
  return type != MaterialType::IJoist || settings.GetVibrationMethodForMaterial(type) <= 0;
}

bool CSAJoistVibrationReportApplies(const WMember& member, const WGravityDesignSettings& settings) {
  return member.GetSection() && IsJoistVibrationDue(member, settings);
}

bool OmitsVibration(const WGravityDesignSettings& settings, Usage usage) {
  const bool isAsked = usage == Usage::FloorPanel || (IsCanada() && usage == Usage::FloorJoist);
  return isAsked && !settings.SlabVibration && !GetEdition().vibrationByMemberKind;
}

bool ExceedsOmittedLimit(const VibrationResults& vibration) {
  return vibration.limit > 0 && IsNearZero(vibration.span);
}

bool IsUSDryServiceCase(const WMember& member, const WAnalysisSettings& settings) {
  const bool hasNote = settings.DesignCode == BuildingCode::IBC || settings.DesignCode == BuildingCode::ASCE;
  return IsUSA() && hasNote && settings.IBCDeflection && member.data.dryService[0] && !member.IsCLT();
}

bool HasLargeSections(const GradeEntry& grade) {
  int timbers = 0;
  for (const WidthEntry& width : grade.GetWidths())
    for (const SectionEntry& section : width.sections) timbers += CountAsTimber(section.b, section.d, IsCanada());
  return timbers > 0;
}

bool HasLargeSections(const WMember& member) {
  if (member.GetMaterialType() != MaterialType::Sawn && member.GetMaterialType() != MaterialType::MSR) return false;
  if (member.GetGrade()) return HasLargeSections(*member.GetGrade());
  const std::vector<SpeciesEntry>& listed = member.GetMaterial()->GetSpecies();
  const SpeciesEntry* species = member.GetSpecies() || listed.empty() ? member.GetSpecies() : &listed.front();
  return species && !species->grades.empty() && HasLargeSections(species->grades.front());
}

LaminationCount GetLaminationCount(const DBSection& section) {
  return CountLaminations(section.d, section.laminationThickness);
}

LaminationCount GetLaminationCount(float depth, int speciesGroup) {
  constexpr int southernPine = 1;
  return CountLaminations(depth, ToInternalLength(speciesGroup == southernPine ? 1.375f : 1.5f, Imperial, Scale::Inch));
}
