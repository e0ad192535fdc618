#include "member/design/input/Preconditions.h"

#include <algorithm>

#include "common/edition/CustomerOptions.h"
#include "common/edition/EditionRules.h"
#include "common/errors/MError.h"
#include "common/materials/DatabaseFormat.h"
#include "common/units/UnitConversion.h"
#include "member/checks/csa/AdjustedValues.h"
#include "member/checks/ijoist/MissingJoistValues.h"
#include "member/checks/openings/WebHoles.h"
#include "member/checks/shared/InPlaneShear.h"
#include "member/checks/shared/PanelSection.h"
#include "member/design/input/MemberAnalysis.h"
#include "member/model/DesignCases.h"
#include "member/model/joist/DepthProfile.h"
#include "platform/core/StringTable.h"

namespace {

constexpr int RefusalText = 7250, UnnamedMember = 7257, HalfLiveLoadText = 7248;
constexpr int UnlistedDepthText = 587, LongTaperText = 591;
constexpr int WeakAxisText = 1387, WeakAxisTextBefore2014 = 1095;

bool HasSpans(const WMember& member, MErrorArray& log) {
  if (member.GetSpanCount() < 1) return LogRefusal(member, DesignRefusal::NoSpans, log), false;
  const float shortest = ToInternalLength(1, Metric, Scale::Millimetre);
  for (int i = 0; i < member.GetSpanCount(); ++i)
    if (!(member.GetSpanLength(i, !member.IsColumnLike()) >= shortest))
      return LogRefusal(member, DesignRefusal::NoLength, log), false;
  return true;
}

bool CanCarryMovingLoad(const WMember& member, const WAnalysisSettings& settings, MErrorArray& log) {
  const float longest = ToInternalLength(120, Imperial, Scale::Foot) * 1.00001f;
  const bool moves = IsDesignedForConcentratedLoad(member, settings) && member.HasConcentratedLiveLoad();
  if (!moves || member.GetTotalLength() <= longest) return true;
  log.LogError(ErrorCode::MovingLoadNotPossible);
  return false;
}

// Canada: glulam that bends about its weak axis needs strengths for this. If it has none of its own, it is designed
// with those of the lumber that its laminations consist of. False if both are missing.
bool HasWeakAxisValues(const WMember& member, const WGravityDesignSettings& settings, MErrorArray& log) {
  const bool turned = member.GetLoadedFace() == LoadedFace::Depth || GetSectionAngle(member) > 0.001f;
  if (!IsCanada() || !turned || member.GetMaterialType() != MaterialType::Glulam) return true;
  if (HasWeakAxisProperties(member.GetMaterial())) return true;
  if (FindLaminationGrade(&GetMaterialData(), member.data.product.GetSpeciesName())) return true;
  log.LogErrorText(ErrorCode::Unspecified,
                   LoadText(settings.IsCodeEditionAtLeast(2014) ? WeakAxisText : WeakAxisTextBefore2014));
  return false;
}

bool HasSectionWith(const WMember& member, auto&& hasValue) {
  for (const SpeciesEntry& species : member.GetMaterial()->GetSpecies())
    for (const GradeEntry& grade : species.grades)
      for (const WidthEntry& width : grade.GetWidths())
        for (const SectionEntry& section : width.sections)
          if (hasValue(section)) return true;
  return false;
}

// Returns whether `hasValue` is true for the given section. If the section is still unknown, it has to be true for at
// least one section that a search may choose.
bool HasSectionWithValue(const WMember& member, auto&& hasValue) {
  return member.GetSection() && !member.IsSectionUnknown() ? hasValue(*member.GetSection())
                                                           : HasSectionWith(member, hasValue);
}

bool ListsEdgewiseShear(const WMember& member) {
  return HasSectionWith(member, [&](const DBSection& section) {
    return GetEdgewiseShearStrength(section, member.data.outerLayerOrientation) > 0 || section.Vr > 0;
  });
}

bool CanReadJoistFile(const WMember& member, MErrorArray& log) {
  if (GetEdition().ijoistProductData || CanDesignJoistsOf(*member.GetMaterial())) return true;
  return LogRefusal(member, DesignRefusal::NoJoistProductData, log), false;
}

bool HasPanelValues(const WMember& member, MErrorArray& log) {
  const bool bendsFlatwise = member.IsSlab() || member.data.usage == Usage::Column;
  if (!GetEdition().listedPanelValues || !member.IsCLT() || !bendsFlatwise) return true;
  const bool across = member.data.outerLayerOrientation == PanelOrientation::AcrossSpan;
  const auto isListed = [=](const DBSection& section) { return (across ? section.cltTransverseMr : section.Mr) > 0; };
  return HasSectionWithValue(member, isListed) || (LogRefusal(member, DesignRefusal::NoListedPanelValues, log), false);
}

// False for a beam or column cut from cross-laminated timber if the standards have no rules for its use.
bool HasRulesForCutPanel(const WMember& member, MErrorArray& log) {
  if (!member.IsCLT() || member.IsSlab() || member.data.usage == Usage::Column) return true;
  if (member.IsColumnLike() || member.data.orientationAngle > 0.001f || member.HasNotches())
    return LogRefusal(member, DesignRefusal::PanelOutOfUse, log), false;
  return ListsEdgewiseShear(member) || (LogRefusal(member, DesignRefusal::NoEdgewiseShear, log), false);
}

// False if the product is used in a way that its listed values don't cover. Forms don't
// offer such uses, but files may contain them.
bool IsUsedAsListed(const WMember& member, bool conceptMode, MErrorArray& log) {
  const MaterialType type = member.GetMaterialType();
  const bool iJoist = type == MaterialType::IJoist;
  if (IsCanada() && (iJoist || type == MaterialType::SCL) && member.data.treatment == Treatment::FireRetardant)
    return LogRefusal(member, DesignRefusal::TreatedProduct, log), false;
  if (conceptMode) return true;
  const bool isProduct = iJoist || member.IsSteel() || member.IsSlab();
  if (isProduct && member.data.orientationAngle > 0.001f && !member.IsGlulamSlab())
    return LogRefusal(member, DesignRefusal::TurnedProduct, log), false;
  // O86 has no rules for notches in composite lumber, and its listed strengths are those of members without notches.
  const bool mayBeNotched = !isProduct && !(IsCanada() && type == MaterialType::SCL);
  return mayBeNotched || !member.HasNotches() || (LogRefusal(member, DesignRefusal::NotchedProduct, log), false);
}

// True if the group of a building's members has a species and a grade: a building searches only sizes.
bool HasWoodOfGroup(const WMember& member, MErrorArray& log) {
  constexpr int noSpeciesText = 430, noGradeText = 431;
  if (member.GetGrade()) return true;
  const bool hasSpecies = member.GetSpecies() != nullptr;
  log.LogErrorText(
      hasSpecies ? ErrorCode::GradeNotAvailable : ErrorCode::SpeciesNotAvailable,
      Format(LoadText(hasSpecies ? noGradeText : noSpeciesText), member.results.groupName, member.GetMaterial()->name));
  return false;
}

// True if the country's load combinations include loads of this type.
bool CountsLoad(const WMember& member, const WLoad& load) {
  if (load.GetMagnitude(WLoadEnd::Start) == 0 && load.GetMagnitude(WLoadEnd::End) == 0) return true;
  switch (load.GetMemberLoadType()) {
    case WMemberLoadType::Hydrostatic: return IsCanada() && member.IsColumnLike();
    case WMemberLoadType::Impact: return IsUSA();
    default: return true;
  }
}

bool HasUncheckedOpening(const WMember& member) {
  return GetHoleRuleSet(member) == HoleRuleSet::None && !GetWebHoles(member).empty();
}

bool HasJoistValues(const WMember& member, const DesignSettings& settings, MErrorArray& log) {
  switch (FindMissingJoistValues(member, settings.gravity, !settings.conceptMode)) {
    case MissingJoistValues::CompositeStiffness:
      return LogRefusal(member, DesignRefusal::NoCompositeStiffness, log), false;
    case MissingJoistValues::BearingOfSeries: return LogRefusal(member, DesignRefusal::NoSeriesBearing, log), false;
    case MissingJoistValues::BearingOfTaper: return LogRefusal(member, DesignRefusal::NoTaperBearing, log), false;
    case MissingJoistValues::PanelStrengths: return LogRefusal(member, DesignRefusal::NoPanelStrengths, log), false;
    default: return true;
  }
}

// True if an I-joist may have a changing depth. All its sizes have to be given, since no section is searched for it.
bool CanChangeDepth(const WMember& member, MErrorArray& log) {
  const WMemberData& data = member.data;
  if (!member.beam || member.GetMaterialType() != MaterialType::IJoist)
    return LogRefusal(member, DesignRefusal::ChangingDepth, log), false;
  const bool hasWidth = member.GetGrade() && (member.GetWidthRecord() || member.GetGrade()->GetWidths().size() == 1);
  const bool hasPlies = data.builtUpFastener == BuiltUpFastener::NoPlies || data.plies[0] != AnyPlies;
  if (!hasWidth || !hasPlies || !(data.depth.from > 0) || !(data.depth.to > 0))
    return LogRefusal(member, DesignRefusal::OpenTaper, log), false;
  const float tolerance = ToInternalLength(1, Metric, Scale::Millimetre);
  if (data.pitched && !(data.ridgeLocation >= 0 && data.ridgeLocation <= member.GetLength() + tolerance))
    return LogRefusal(member, DesignRefusal::RidgeBeyondEnd, log), false;
  // Editions that limit the depths and the uplift of tapered joists don't limit their length.
  const bool tooLong = data.tapered && !GetEdition().taperedJoistLimits &&
                       member.GetLength() > ToInternalLength(45, Imperial, Scale::Foot) + tolerance;
  if (tooLong) log.LogErrorText(ErrorCode::Unspecified, LoadText(LongTaperText));
  return HasListedDepths(DepthProfile(member), log) && !tooLong;
}

}  // namespace

bool HasListedDepths(const DepthProfile& depths, MErrorArray& log) {
  if (!depths.IsListed()) log.LogErrorText(ErrorCode::Unspecified, LoadText(UnlistedDepthText));
  return depths.IsListed();
}

void LogRefusal(const WMember& member, DesignRefusal reason, MErrorArray& log) {
  const std::string& name = member.data.description;
  log.LogErrorText(ErrorCode::Unspecified, Format(LoadText(RefusalText), name.empty() ? LoadText(UnnamedMember) : name,
                                                  LoadText(static_cast<int>(reason))));
}

bool IsForDryServiceOnly(MaterialType type) {
  return type == MaterialType::SCL || type == MaterialType::IJoist || type == MaterialType::CLT;
}

bool IsWoodInstalled(const WMember& member) {
  const WProduct& product = member.data.product;
  if (!member.GetSpecies()) return product.GetSpeciesName().empty();
  return member.GetGrade() || product.GetGradeName().empty();
}

bool CanBeDesigned(const WMember& member, const DesignSettings& settings, MErrorArray& log) {
  if (!member.GetMaterial()) return LogRefusal(member, DesignRefusal::NoMaterial, log), false;
  if (settings.conceptMode && !HasWoodOfGroup(member, log)) return false;
  if (!IsWoodInstalled(member)) return LogRefusal(member, DesignRefusal::WoodNotInstalled, log), false;
  if (HasChangingDepth(member) && !CanChangeDepth(member, log)) return false;
  if (!member.data.dryService[0] && IsForDryServiceOnly(member.GetMaterialType()))
    return LogRefusal(member, DesignRefusal::DryServiceOnly, log), false;
  if (!std::ranges::all_of(member.data.loads, [&](const WLoad* load) { return CountsLoad(member, *load); }) ||
      !std::ranges::all_of(member.data.inPlaneLoads, [](const WLoad* load) { return CountsInPlane(*load); }))
    return LogRefusal(member, DesignRefusal::UncountedLoad, log), false;
  // If the section is turned by more than 90 degrees, its top and bottom change places, and with them strengths, braces
  // and notches. The design doesn't consider that, so it refuses such angles.
  if (!(member.data.orientationAngle > -0.001f && member.data.orientationAngle < 90.001f))
    return LogRefusal(member, DesignRefusal::TurnedOver, log), false;
  if (HasUncheckedOpening(member)) return LogRefusal(member, DesignRefusal::UncheckedOpening, log), false;
  if (!HasSpans(member, log) || !CanCarryMovingLoad(member, settings.analysis, log)) return false;
  if (!HasWeakAxisValues(member, settings.gravity, log) || !HasJoistValues(member, settings, log)) return false;
  if (!CanReadJoistFile(member, log) || !IsUsedAsListed(member, settings.conceptMode, log)) return false;
  if (!HasRulesForCutPanel(member, log) || !HasPanelValues(member, log)) return false;
  if (IsUSA() && settings.gravity.IsLRFD() && settings.analysis.LRFDUsePt5Live && !member.AllowsHalfLiveLoad())
    log.LogErrorText(ErrorCode::Unspecified, LoadText(HalfLiveLoadText));
  return true;
}
