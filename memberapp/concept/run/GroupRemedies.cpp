#include "memberapp/concept/run/GroupRemedies.h"

#include <algorithm>

#include "common/errors/MError.h"
#include "common/materials/RecordNumbers.h"
#include "common/units/UnitConversion.h"
#include "memberapp/choices/ProductChoice.h"
#include "memberapp/concept/ConceptTexts.h"
#include "memberapp/concept/edit/DesignGroups.h"
#include "memberapp/concept/run/BuildingDesign.h"
#include "memberapp/report/ReportText.h"
#include "platform/core/StringTable.h"

namespace {

void OpenSizes(DesignGroupRecord& group) {
  group.widthFrom = group.widthTo = group.depthFrom = group.depthTo = 0;
  group.customSize = false;
}

bool HasLimitedSize(const DesignGroupRecord& group) {
  return group.widthTo > 0 || group.depthTo > 0;
}

bool FailsOnBeam(const FailedBearing& bearing) {
  return bearing.member.kind == PlanItemKind::Beam && bearing.support.group != NoSlot &&
         bearing.support.member.kind == PlanItemKind::Beam;
}

// Returns the lightest wider section of this group with which no beam fails in bearing on another one. Sections of
// built-up beams get wider by their plies.
std::optional<WProduct> FindWiderSection(const BuildingDesign& design, int slot) {
  constexpr int mostTrials = 6;
  ConceptPlan plan = design.plan;
  DesignGroupRecord& group = plan.groups[slot];
  std::optional<WProduct> section = design.GetOutcome(slot).section;
  for (int trial = 0; trial < mostTrials && section && group.designed; ++trial) {
    if (group.builtUp)
      group.pliesFrom = section->plies + 1;
    else
      group.widthFrom = section->GetSection()->b + ToInternalLength(2, Metric, Scale::Millimetre);
    if ((group.widthTo > 0 && group.widthTo < group.widthFrom) ||
        (group.pliesTo > 0 && group.pliesTo < group.pliesFrom))
      return {};
    MErrorArray ofTrial;
    const ConceptProgress none;  // the trial keeps a reference to it
    BuildingDesign wider(plan, design.settings, ofTrial, none);
    if (!wider.FindSections(ConceptText::SizingGroups) || !wider.GetOutcome(slot).passed) return {};
    section = wider.GetOutcome(slot).section;
    if (!HasBeamFailingOnBeam(wider)) return section;
  }
  return {};
}

}  // namespace

bool HasBeamFailingOnBeam(const BuildingDesign& design) {
  return std::ranges::any_of(design.failedBearings, FailsOnBeam);
}

std::string DescribeSufficientWidth(const BuildingDesign& design) {
  if (!MayDesignAgain(design.plan)) return {};
  std::vector<int> groups;
  const auto add = [&](int group) {
    if (!std::ranges::count(groups, group)) groups.push_back(group);
  };
  for (const FailedBearing& bearing : design.failedBearings)
    if (FailsOnBeam(bearing)) add(design.plan.GetGroup(bearing.member));
  for (const FailedBearing& bearing : design.failedBearings)
    if (FailsOnBeam(bearing)) add(bearing.support.group);
  for (const int slot : groups) {
    const std::optional<WProduct> section = FindWiderSection(design, slot);
    if (!section) continue;
    const DesignGroupRecord& group = design.plan.groups[slot];
    if (group.builtUp) return Format(LoadText(ConceptText::SufficientPlies), group.name, section->plies);
    return Format(LoadText(ConceptText::SufficientWidth), group.name, FormatSizeText(section->GetSection()->b),
                  GetUnitText(ReportUnit::Size));
  }
  return {};
}

bool MayDesignAgain(const ConceptPlan& plan) {
  constexpr int mostMembers = 300;
  return plan.beams.GetCount() + plan.verticals.GetCount() + plan.joistAreas.GetCount() <= mostMembers;
}

// Returns the section that the group gets in this plan, or nothing if no section passes.
std::optional<WProduct> GroupRemedies::Size(const ConceptPlan& plan, const WSSettings& settings) const {
  MErrorArray ofTrial;
  MemberDesigner designer(plan, settings, ofTrial);
  GroupSizing sizing(designer);
  for (const MemberTask& member : members_) {
    if (!goOn_()) return {};
    if (const SizedMember& alone = designer.Design(member); !alone.section || !alone.passed) return {};
    sizing.Add(member);
  }
  const std::optional<GroupOutcome> outcome = sizing.Choose(goOn_);
  if (!outcome || !outcome->passed) return {};
  // The loads of the members leave out the weight of this group, since it has no section. If the new section hardly
  // suffices, the whole building is designed again to include its weight.
  constexpr float safeRatio = 0.9f;
  if (outcome->governing.ratio <= safeRatio) return outcome->section;
  if (!MayDesignAgain(plan)) return {};
  const ConceptProgress none;  // the trial keeps a reference to it
  BuildingDesign trial(plan, settings, ofTrial, none);
  if (!trial.FindSections(ConceptText::SizingGroups) || !trial.GetOutcome(group_).passed) return {};
  return trial.GetOutcome(group_).section;
}

std::optional<WProduct> GroupRemedies::Try(const Change& change) const {
  ConceptPlan plan = plan_;
  WSSettings settings = settings_;
  change(plan.groups[group_], settings);
  return Size(plan, settings);
}

std::optional<WProduct> GroupRemedies::FindWithFullWidth() const {
  if (!GetGroup().builtUp || GetPlanItemKind(GetGroup().kind) != PlanItemKind::Beam ||
      !settings_.gravity.BuiltupSinglePlyKL)
    return {};
  return Try([](DesignGroupRecord&, WSSettings& settings) { settings.gravity.BuiltupSinglePlyKL = false; });
}

// Glulam and timber come first, since they have the largest sections and are the most usual.
std::string FindOtherMaterials(const ConceptPlan& plan, const WSSettings& settings, int group, int most,
                               const std::function<bool(const ConceptPlan& changed)>& helps) {
  std::vector<const MaterialEntry*> materials = ListMaterials(plan.GetGroupKind(group));
  std::erase_if(materials, [&](const MaterialEntry* material) {
    using enum MaterialType;
    return material->custom || material->materialType == Steel || material->materialType == CLT ||
           material->name == plan.groups[group].materialName;
  });
  std::ranges::stable_partition(materials, [](const MaterialEntry* material) {
    return material->materialType == MaterialType::Glulam || material->name.starts_with("Timber");
  });
  std::string names;
  for (int found = 0; const MaterialEntry* material : materials) {
    ConceptPlan changed = plan;
    DesignGroupRecord& record = changed.groups[group];
    OpenSizes(record);
    record.species = record.grade = FirstRecord;
    StartGroupMaterial(record, *material, settings);
    if (!helps(changed)) continue;
    names += (names.empty() ? "" : " or ") + material->name;
    if (++found == most) break;
  }
  return names;
}

// Returns another series of the same I-joists of which a section passes.
std::string GroupRemedies::FindSeries() const {
  const MaterialEntry* material = FindGroupMaterial(GetGroup());
  if (!material || material->materialType != MaterialType::IJoist) return {};
  for (int species = 0; GetSpeciesRecord(*material, species); ++species)
    for (int grade = 0; const GradeEntry* series = GetGradeRecord(*material, species, grade); ++grade)
      if (Try([&](DesignGroupRecord& group, WSSettings&) {
            OpenSizes(group);
            group.species = GetSpeciesNumber(*material, species);
            group.grade = GetGradeNumber(*material, species, grade);
          }))
        return series->name;
  return {};
}

std::vector<std::string> GroupRemedies::List() const {
  using namespace ConceptText;
  const DesignGroupRecord& group = GetGroup();
  std::vector<std::string> changes;
  if (HasLimitedSize(group))
    if (const auto larger = Try([](DesignGroupRecord& open, WSSettings&) { OpenSizes(open); }))
      return {Format(LoadText(OtherSectionRemedy), GetSectionText(*larger, group.kind))};
  if (FindWithFullWidth()) changes.push_back(LoadText(FullWidthRemedy));
  const bool canBuckle = GetPlanItemKind(group.kind) == PlanItemKind::Beam || IsFramingGroup(group.kind);
  if (canBuckle && !IsUprightGroup(group.kind) && group.supportBottom != LateralSupport::Continuous &&
      Try([](DesignGroupRecord& braced, WSSettings&) { braced.supportBottom = LateralSupport::Continuous; }))
    changes.push_back(LoadText(BottomSupportRemedy));
  if (const std::string series = FindSeries(); !series.empty())
    changes.push_back(Format(LoadText(SeriesRemedy), series));
  else if (const std::string materials =
               FindOtherMaterials(plan_, settings_, group_, 2,
                                  [&](const ConceptPlan& changed) { return Size(changed, settings_).has_value(); });
           !materials.empty())
    changes.push_back(Format(LoadText(MaterialRemedy), materials));
  return changes;
}
