#include "memberapp/concept/run/MemberDesigner.h"

#include "common/edition/EditionRules.h"
#include "common/edition/EditionTable.h"
#include "common/errors/MError.h"
#include "common/units/UnitConversion.h"
#include "member/design/MemberDesign.h"
#include "member/design/SectionSearch.h"
#include "member/model/DesignCases.h"
#include "member/model/EdgeBonding.h"
#include "member/records/FromRecords.h"
#include "member/results/WDesign.h"
#include "memberapp/choices/loads/LoadInput.h"
#include "memberapp/concept/JoistAreas.h"
#include "memberapp/concept/edit/DesignGroups.h"
#include "memberapp/document/DocumentTexts.h"
#include "memberapp/document/SuggestedSections.h"
#include "memberapp/report/checks/CheckSections.h"
#include "memberapp/report/sections/SectionSizeText.h"
#include "platform/core/StringTable.h"

namespace {

template <class... Values>
void Append(std::string& key, const Values&... values) {
  (key.append(reinterpret_cast<const char*>(&values), sizeof values), ...);
}

void LogOnce(const MErrorArray& findings, MErrorArray& log) {
  for (const MError* finding : findings) log.AddErrorOnce(std::make_unique<MError>(*finding));
}

SizedMember Summarise(const WMember& member) {
  SizedMember sized;
  sized.weight = member.results.analysisSelfWeight;
  if (const WAnalysis* analysis = member.GetCurrentAnalysis()) {
    sized.baseReaction = analysis->axial.maximum;
    sized.baseUplift = analysis->axial.uplift;
    const float slight = ToInternalForce(10, Imperial, Scale::Pound);
    sized.isLifted = IsUprightGroup(member.data.usage)
                         ? sized.baseUplift < -slight
                         : std::ranges::any_of(analysis->supports, [&](const SupportReactions& support) {
                             return support.uplift < -slight;
                           });
  }
  const WProduct* best =
      member.results.designMode ? FindLightestProduct(member.results.candidates) : &member.data.product;
  const MemberDesignData* design = best ? best->GetDesignResults(WDesignResults::Governing) : nullptr;
  sized.bearings = GetBearingOutcomes(member, design);
  sized.combinations = GetStrengthCombinations(member);
  if (!design || !best->GetSection()) return sized;

  const float requiredMinutes = member.data.fireDesign.requiredMinutes;
  sized.section.emplace(static_cast<const IProduct&>(*best));
  sized.sectionPosition = member.data.customSize || best->HasCustomSection() ? -1 : design->sectionPosition;
  sized.passed = member.results.passed;
  sized.governing = FindGoverningCheck(*best, requiredMinutes);
  if (!sized.passed && sized.governing.ratio <= 1)  // the section breaks a rule that has no ratio
    sized.governing = {design->fire.passed ? GoverningCriterion::Unknown : GoverningCriterion::Fire};
  sized.failedBearing = GetFailedBearingRatio(*best);
  sized.shearIfJoistsHang = GetShearRatioIfJoistsHang(design->shear);
  sized.passesInFire = design->fire.passed;
  sized.fireResistance = design->fire.resistance;
  sized.withinStockLength = best->GetCurrentDesign()->lengthWithinLimit;
  sized.withinVibrationLength = design->vibration.ratio <= 1 && !ExceedsOmittedLimit(design->vibration);
  sized.fireRatingLowered = member.results.fireRatingLowered;
  sized.ratios = GetListedRatios(*best, requiredMinutes);
  for (const DesignMessage& message : design->messages)
    if (message.NeedsWarning()) sized.warnings.push_back(message.text);
  return sized;
}

// Turns line loads on a joist into area loads over its spacing. If the user opens the joist as a document and
// changes its spacing, the loads then follow.
void MakeAreaLoads(WMember& joist) {
  const float spacing = joist.GetSpacing();
  for (WLoad* load : joist.data.loads) {
    if (load->GetDistribution() != WDistribution::Line || load->IsTrapezoidal()) continue;
    load->SetDistribution(WDistribution::Area);
    load->SetMagnitudes(load->GetMagnitude(WLoadEnd::Start) / spacing);
    load->SetTributaryWidth(spacing);
  }
}

// Line loads that reach an end of the member also act on its whole end bearing, as a load over the full length does. So
// if there are any, the locations of all loads are measured from the end of the member, and not from its first reaction
// point. `length`: between the outer reaction points.
void LoadWholeEndBearings(WMember& member, float length) {
  if (member.IsColumnLike() || member.GetUnknownBearings()[0]) return;
  const auto reachesStart = [&](const WLoad* load) { return load->GetStart() < GetPlanResolution(); };
  const auto reachesEnd = [&](const WLoad* load) { return load->GetEnd() > length - GetPlanResolution(); };
  const auto isPartial = [](const WLoad* load) {
    const WLoadShape shape = load->GetShapeCode();
    return !load->IsFullLength() && shape != WLoadShape::Point && shape != WLoadShape::Moment;
  };
  if (std::ranges::none_of(member.data.loads, [&](const WLoad* load) {
        return isPartial(load) && (reachesStart(load) || reachesEnd(load));
      }))
    return;
  const float before = member.GetLeftOverhang(), beyond = member.GetRightOverhang();
  for (WLoad* load : member.data.loads) {
    if (load->IsFullLength()) continue;
    const float start = isPartial(load) && reachesStart(load) ? 0 : load->GetStart() + before;
    const float end = load->GetEnd() + before + (isPartial(load) && reachesEnd(load) ? beyond : 0);
    load->SetStart(start);
    load->SetEnd(end);
    load->SetLocations(start, end);
    load->SetInitialStart(-1);
    load->SetInitialEnd(-1);
  }
}

}  // namespace

MemberDesigner::MemberDesigner(const ConceptPlan& plan, const WSSettings& settings, MErrorArray& log)
    : plan_(plan),
      settings_(settings),
      log_(log),
      beams_(DocumentKind::Beam, settings),
      columns_(DocumentKind::Column, settings) {}

std::unique_ptr<WMember> MemberDesigner::MakeMember(const MemberTask& task, const IProduct* given) const {
  const Usage usage = plan_.GetGroupKind(task.record.group);
  const MemberContent& content = IsUprightGroup(usage) ? columns_ : beams_;
  const bool repetitive = usage == Usage::WallStud || usage == Usage::FloorJoist || usage == Usage::RoofJoist;
  std::unique_ptr<WMember> member = (repetitive ? content.GetRepetitiveMember() : content.GetSingleMember()).Clone();
  SetMember(*member, task, given);
  return member;
}

// Returns the settings for one member. I-joists for which this edition of the program has its own product data are
// designed by allowable stresses only, as in a document of their own.
DesignSettings MemberDesigner::GetDesignSettings(const WMember& member, const MemberTask& task) const {
  DesignSettings settings{
      settings_.gravity,       settings_.analysis, true, plan_.groups[task.record.group].glulamCombination,
      settings_.editionValues, settings_.defaults};
  settings.gravity.TotalDeflectionFactor = GetGroupCreepFactor(member, settings_);
  settings.ownWeightPart = task.ownWeightPart;
  if (IsUSA() && settings.gravity.IsLRFD() && UsesEditionIJoistData(member.GetMaterialType())) {
    settings.gravity.Procedure = DesignProcedure::ASD;
    MErrorArray notice;
    notice.LogErrorText(ErrorCode::Unspecified, LoadText(DocumentText::NoLrfdForIJoists));
    LogOnce(notice, log_);
  }
  return settings;
}

// Canada: true if this member may be part of a roof, where live loads don't act together with snow.
bool MemberDesigner::IsExposed(const MemberTask& task) const {
  return IsCanada() && !task.combinesLiveWithSnow &&
         (task.record.level == plan_.GetLevelCount() - 1 || plan_.GetGroupKind(task.record.group) == Usage::RoofJoist);
}

bool MemberDesigner::IsApartFromSnow(const MemberTask& task, const LOAD& load) const {
  // A point load on a joist is always from a wall in the storey above, so it is no load on the roof itself.
  const bool ofWall = task.item.kind == PlanItemKind::JoistArea && load.distribution == LoadCode::Point;
  return IsExposed(task) && !ofWall &&
         (load.loadType == LoadCode::Live || load.loadType == LoadCode::RoofLiveOrStorage);
}

void MemberDesigner::SetMember(WMember& member, const MemberTask& task, const IProduct* given) const {
  const DesignGroupRecord& group = plan_.groups[task.record.group];
  // A wall that stands across the joists of an area loads each joist at one point. This is a force on the joist, but
  // the document of the joist shows it as the line load of the wall.
  const bool acrossJoists = GetPlanItemKind(group.kind) == PlanItemKind::JoistArea;
  std::vector<LOAD> loads = task.loads;
  // Live loads on a roof don't act together with snow, and are marked for that. But a member without snow load may be
  // part of a floor, below a roof that wasn't drawn. If its document gets the snow load of that roof later, the live
  // load of the floor has to act together with this snow. So live loads get no mark if there is no snow load.
  const bool hasSnow = std::ranges::count(loads, LoadCode::Snow, &LOAD::loadType) > 0;
  for (LOAD& load : loads) {
    load.exterior = hasSnow && IsApartFromSnow(task, load);
    load.tributaryWidth = GetCarriedWidth(group);
    load.enteredAsUniform = acrossJoists && load.distribution == LoadCode::Point;
  }
  const auto findSupport = [&](int point) -> std::optional<SupportingRecord> {
    const MemberTask::Support& support = task.supports.at(point);
    if (support.group == NoSlot) return std::nullopt;
    const DesignGroupRecord& below = plan_.groups[support.group];
    // Canada: the wood next to a bearing increases its resistance only where bending stresses are low,
    // O86 6.5.6.5. In a beam they may be high.
    const bool isStressed = IsCanada() && GetPlanItemKind(below.kind) == PlanItemKind::Beam;
    return SupportingRecord{&below,
                            support.atItsEnd || isStressed,
                            support.width,
                            support.depth,
                            support.lower,
                            support.loadLength,
                            support.depthAlongBeam};
  };
  member.data.spanType = SpanType::Design;
  // Design groups have no limit for the deflection as a length. So the member gets
  // this limit from the user's default limits.
  const auto limits = UseDeflectionLimits(settings_.defaults.DeflectionLimits);
  SetFromRecord(member, task.record, group, settings_.gravity, findSupport, loads, log_, {.namedLoads = true});
  for (int i = 0; i < member.data.loads.GetSize(); ++i) {
    WLoad& load = *member.data.loads.GetAt(i);
    load.SetPatternFlag(DefaultPatternForType(member, load.GetMemberLoadType()));
    load.SetAutoEccentricity(loads[i].eitherSide);
    load.SetCarried(IsUSA() && loads[i].distribution == LoadCode::Point &&
                    std::ranges::any_of(task.hangingBeams, [&](float place) {
                      return std::fabs(place - loads[i].start) < GetPlanResolution();
                    }));
  }
  member.UpdateColumnLoads(false, settings_.gravity);
  if (task.isAlone) member.data.loadSharing = LoadSharing::None;
  if (task.topSupportSpacing > 0 && group.supportTop == LateralSupport::Continuous)
    member.beam->topLateralSupport = task.topSupportSpacing;
  if (given) TakeSuggestedSection(member, WProduct(*given));
  LoadWholeEndBearings(member, task.record.locations[task.record.spanCount]);
  ResetEdgeBonding(member);  // design groups have no option for edge bonding
  member.PrepareLoads();
}

std::string MemberDesigner::MakeKey(const MemberTask& task, const IProduct* given) const {
  const BEAM& record = task.record;
  std::string key;
  Append(key, record.group, record.spanCount, record.cantilevers, record.locations, record.slopeAngle,
         record.orientationAngle, record.eccentricity, record.endConditions, record.loadedFace, IsExposed(task),
         task.ownWeightPart, task.topSupportSpacing, task.isAlone);
  for (const MemberTask::Support& support : task.supports) {
    const WLowerSupport lower = support.lower.value_or(WLowerSupport());
    Append(key, support.group, support.atItsEnd, support.width, support.depth, support.loadLength,
           support.depthAlongBeam, support.lower.has_value(), lower.length, lower.width);
  }
  for (float place : task.hangingBeams) Append(key, place);
  Append(key, given ? given->GetSection() : nullptr, given ? given->plies : 0);
  for (const LOAD& load : task.loads)
    Append(key, load.distribution, load.loadType, load.start, load.end, load.startMagnitude, load.endMagnitude,
           load.eitherSide);
  return key;
}

const SizedMember& MemberDesigner::Design(const MemberTask& task, const IProduct* given) {
  std::string key = MakeKey(task, given);
  if (const auto known = known_.find(key); known != known_.end()) return known->second;
  const std::unique_ptr<WMember> member = MakeMember(task, given);
  MErrorArray findings;
  const DesignOutcome outcome = DesignMember(*member, GetDesignSettings(*member, task), findings);
  // Messages about a section that was only tried are dropped. Reasons why a member can't be designed are kept.
  if (!given && (outcome == DesignOutcome::Refused || !member->results.designMode)) LogOnce(findings, log_);
  return known_.emplace(std::move(key), Summarise(*member)).first->second;
}

SizedMember MemberDesigner::AnalyzeWithoutSection(const MemberTask& task) const {
  if (task.loads.empty()) return {};
  const std::unique_ptr<WMember> member = MakeMember(task, nullptr);
  DesignSettings settings = GetDesignSettings(*member, task);
  settings.analysis.ManualSelfWeight = true;
  AnalyzeMemberOnly(*member, settings, log_);
  return Summarise(*member);
}

std::string MemberDesigner::DescribeStrongest(const MemberTask& task) const {
  const std::unique_ptr<WMember> member = MakeMember(task, nullptr);
  MErrorArray findings;
  DesignMember(*member, GetDesignSettings(*member, task), findings);
  return DescribeStrongestSection(*member, settings_, false);
}

const std::vector<WProduct>& MemberDesigner::ListSections(const MemberTask& task) {
  const auto [known, isNew] = sections_.try_emplace(task.record.group);
  std::vector<WProduct>& sections = known->second;
  if (!isNew) return sections;
  const std::unique_ptr<WMember> member = MakeMember(task, nullptr);
  // Built-up sections are left out if the member is designed for fire, since their plies would separate.
  const bool burns = settings_.gravity.FireRatingCheck && member->data.fireDesign.exposedSides > 0;
  ForEachChoice(*member, GetDesignSettings(*member, task), [&](const CatalogueChoice& choice) {
    if (!IsBarredByMaker(*member, choice) && !(burns && choice.plies > 1)) sections.push_back(choice.MakeProduct());
    return CatalogueStep::Next;
  });
  std::ranges::stable_sort(sections, {}, &WProduct::GetWeightPerLength);
  return sections;
}

MemberTask MemberDesigner::PlaceBelowJoist(const MemberTask& task) const {
  MemberTask below = task;
  below.loads = task.loadsBelowJoist;
  below.isAlone = IsFramingGroup(plan_.GetGroupKind(task.record.group));
  return below;
}

MemberTask MemberDesigner::LoadAlongWidth(const MemberTask& column) {
  MemberTask turned = column;
  turned.record.loadedFace = LoadedFace::Depth;
  return turned;
}

bool MemberDesigner::CanBeLoadedAlongWidth(const MemberTask& column, const IProduct& section) const {
  if (IsCanada() && section.plies > 1) return false;
  const std::unique_ptr<WMember> member = MakeMember(LoadAlongWidth(column), &section);
  return !member->IsCLT() && !LimitLoadedFace(*member);
}

// True if this beam supports joists, and all of them belong to roofs.
static bool BearsRoof(const ConceptPlan& plan, PlanItem beam) {
  const PlanIndex index(plan);
  bool roof = false;
  for (const int slot : plan.GetSlots(PlanItemKind::JoistArea)) {
    const JOISTAREA& area = plan.joistAreas[slot];
    if (std::ranges::count(GetJoistAreaSupports(index, area), beam) == 0) continue;
    const Usage joists = plan.GetGroupKind(area.group);
    if (joists != Usage::RoofJoist && joists != Usage::RoofPanel) return false;
    roof = true;
  }
  return roof;
}

MemberContent MemberDesigner::MakeContent(const MemberTask& task, const IProduct* given) const {
  const DesignGroupRecord& group = plan_.groups[task.record.group];
  MemberContent content(IsUprightGroup(group.kind) ? DocumentKind::Column : DocumentKind::Beam, settings_);
  content.SelectMemberByUsage(group.kind);
  content.settings.preferences.GlulamGradeType = static_cast<int>(group.glulamCombination);
  content.settings.preferences.SpanTableMode = content.settings.preferences.WebholeTableMode = false;
  SetMember(content.GetMember(), task, given);
  if (group.kind == Usage::Beam && GetEdition().roofBeamUsage && BearsRoof(plan_, task.item))
    content.GetMember().data.usage = Usage::RoofBeam;
  if (GetPlanItemKind(group.kind) == PlanItemKind::JoistArea && !IsPanelGroup(group.kind))
    MakeAreaLoads(content.GetMember());
  content.ownWeightPart = task.ownWeightPart;
  content.settings.gravity.TotalDeflectionFactor = GetGroupCreepFactor(content.GetMember(), settings_);
  content.SelectLoad(content.GetMember().GetAllLoads()[0]);
  return content;
}

std::string GetSectionText(const IProduct& section, Usage usage) {
  return (section.plies > 1 ? Format("%d-", section.plies) : "") +
         Trim(FormatSectionSize(section.GetSection(), section.GetMaterial()->materialType, IsUprightGroup(usage)));
}
