#include "memberapp/report/ReportInput.h"

#include <algorithm>
#include <cmath>

#include "common/edition/CodeEditions.h"
#include "common/edition/CustomerOptions.h"
#include "common/edition/EditionRules.h"
#include "common/units/Tolerances.h"
#include "member/design/input/FireExposure.h"
#include "member/model/DesignCases.h"
#include "member/model/EditionMembers.h"
#include "member/results/WDesign.h"
#include "platform/core/OneLine.h"

namespace {

template <class Record>
const Record& OrEmpty(const Record* record) {
  static const Record empty{};
  return record ? *record : empty;
}

const WDesign* FindReportedDesign(const WMember& member, RunKind kind) {
  if (kind == RunKind::Check) return member.GetCurrentDesign();
  for (const WProduct& candidate : member.results.candidates)
    if (candidate.GetDesignResults(WDesignResults::Governing)) return candidate.GetCurrentDesign();
  return nullptr;
}

const MemberDesignData* FindFireResults(const WDesign& design) {
  const MemberDesignData* fire = design.GetResults(WDesignResults::Fire);
  return fire && fire->fire.sectionComputed ? fire : nullptr;
}

const WAnalysisResults& EntryOf(const WAnalysis& analysis, int entry) {
  return OrEmpty(entry >= 0 && entry < std::ssize(analysis.results) ? &analysis.results[entry] : nullptr);
}

template <class Test>
bool AllSupports(const WMember& member, Test test) {
  return std::ranges::all_of(member.data.supportingMembers, [&](const auto& at) { return test(at->support); });
}

}  // namespace

ReportInput::ReportInput(const WMember& designed, const WSSettings& settings, RunKind kind, ReportMedium medium,
                         std::string documentPath)
    : member(designed),
      settings(settings),
      gravity(settings.gravity),
      kind(kind),
      medium(medium),
      documentPath(ToOneLine(std::move(documentPath))),
      design(OrEmpty(FindReportedDesign(designed, kind))),
      designData(OrEmpty(design.GetResults(WDesignResults::Governing))),
      fireDesignData(FindFireResults(design)),
      analysis(OrEmpty(IsTable(kind) ? nullptr : designed.GetCurrentAnalysis())),
      material(OrEmpty<DBMaterial>(designed.GetMaterial())),
      section(OrEmpty<DBSection>(designed.GetSection())),
      applied_(settings) {}

int ReportInput::GetCodeYear() const {
  return GetTQRYear(gravity);
}

int GetTQRYear(const WGravityDesignSettings& gravity) {
  return FindUSCodes(gravity.ASCEEdition).tqr;
}

bool ReportInput::IsUpright() const {
  return GetUsage() == Usage::Column || GetUsage() == Usage::WallStud || GetUsage() == Usage::WallPanel;
}

bool ReportInput::IsEditionIJoistMember() const {
  return UsesEditionIJoistData(material.materialType);
}

bool ReportInput::IsProductMaterial() const {
  return Is(MaterialType::SCL) || Is(MaterialType::IJoist) || Is(MaterialType::Steel) || Is(MaterialType::CLT);
}

bool ReportInput::IsPinnedTruss() const {
  return Is(ProductCode::PinnedTruss) || Is(ProductCode::PinnedTapered) || Is(ProductCode::PinnedRidged);
}

bool ReportInput::HasOpenWeb() const {
  return IsPinnedTruss() || Is(ProductCode::PlatedTrussEndPosts) || Is(ProductCode::PlatedTruss);
}

bool ReportInput::HasOpenings() const {
  return GetEdition().checksWebHoles && (Is(MaterialType::IJoist) || UsesPemroseLamRules(member)) &&
         CountSpecialLoads(member) > 0;
}

bool ReportInput::HasPlies() const {
  return HasBuiltUpFastener() && (IsDesignMode() ? member.data.plies[1] : designData.plies) > 1;
}

float ReportInput::GetSelfWeight() const {
  return IncludesSelfWeight() ? member.results.analysisSelfWeight : 0;
}

float ReportInput::GetBendingSelfWeight() const {
  return GetSelfWeight() * member.results.ownWeightPart;
}

const std::string& ReportInput::GetCombinationName(int entry) const {
  return EntryOf(analysis, entry).texts->name;
}

const std::string& ReportInput::GetServiceCombinationName(int entry) const {
  return EntryOf(analysis, entry).texts->serviceName;
}

int ReportInput::GetCombinationNumber(int entry) const {
  return EntryOf(analysis, entry).displayNumber;
}

FireMethod ReportInput::GetFireMethod() const {
  return DescribeFire(member, gravity).method;
}

bool ReportInput::NeedsFireCheck() const {
  const FireMethod method = GetFireMethod();
  return method == FireMethod::ResidualSection || method == FireMethod::LoadRatio;
}

bool ReportInput::HasResidualFireSection() const {
  return GetFireMethod() == FireMethod::ResidualSection;
}

bool ReportInput::UsesIJoistVibrationCheck() const {
  return designData.vibration.span > 0 && Is(MaterialType::IJoist) &&
         gravity.GetVibrationMethodForMaterial(MaterialType::IJoist) > 0;
}

bool ReportInput::VibrationApplies() const {
  return designData.vibration.span > 0 && !member.IsSlab() && !UsesIJoistVibrationCheck();
}

bool ReportInput::HasPanelVibration() const {
  return designData.vibration.span > 0 && member.IsSlab();
}

bool ReportInput::AllSupportsBrace() const {
  for (int i = 0; i <= member.GetSpanCount(); ++i)
    if (!member.IsFreeEnd(i) && !IsBracedAt(member, i)) return false;
  return true;
}

bool ReportInput::HasReinforcement() const {
  return std::ranges::any_of(designData.iJoist.supports,
                             [](const auto& at) { return at.reinforcement != ReinforcementKind::None; });
}

bool ReportInput::AllSupportsNonWood() const {
  return AllSupports(member, [](const WSupportingMemberData& at) {
    return at.type == SupportType::Hanger || at.type == SupportType::OtherNonWood;
  });
}

bool ReportInput::AllSupportsUnsized() const {
  return AllSupports(member, [](const WSupportingMemberData& at) { return IsUnset(at.bearingWidth); });
}

bool ReportInput::ShowsCapacityAsAreaLoad() const {
  return GetEdition().reactionsPerLength && settings.preferences.ReactionUDL && IsJoistUsage();
}

bool ReportInput::HasSupportBearingValues() const {
  const bool detailed = IsCanada() && !IsUpright() && !Is(MaterialType::IJoist) && settings.preferences.DetailedBearing;
  // True if a point load acts on the member at the support, or no further from it than the member is deep. Then reports
  // always show the check of the bearing above the support. Otherwise the load there may consist only of loads beyond
  // the reaction point, and reports show the check only if it has a higher ratio than the bearing below.
  const auto isUnderPointLoad = [this](int support) {
    const float place =
        member.GetSupportDistanceFromStart(support) - (member.HasOverallLength() ? 0 : member.GetStartExtension());
    return std::ranges::any_of(member.data.loads, [&](const WLoad* load) {
      return load->GetShapeCode() == WLoadShape::Point &&
             std::fabs(load->GetStart() - place) <= section.d + DefaultTolerance;
    });
  };
  const std::vector<BearingResults::Support>& supports = designData.bearing.supports;
  for (int i = 0; i < std::ssize(supports); ++i) {
    const BearingResults::Support& at = supports[i];
    if (!(at.nearSupport.load > DefaultTolerance)) continue;
    if (at.squashBlocks || (detailed && (at.nearSupport.ratio > at.ratio || isUnderPointLoad(i)))) return true;
  }
  return false;
}
