#include "layoutapp/choices/site/SiteDraft.h"

#include <algorithm>

#include "building/generation/seismic/BaseShear.h"
#include "building/site/ChosenSystem.h"
#include "building/site/SiteRules.h"
#include "building/structure/BuildingPeriods.h"
#include "building/structure/BuildingQueries.h"
#include "common/edition/Program.h"
#include "common/text/UnknownControl.h"
#include "common/units/Tolerances.h"
#include "layoutapp/choices/HideFields.h"
#include "layoutapp/document/LayoutTexts.h"
#include "platform/core/AskUser.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

void NameSystem(WSeismicData& seismic) {
  if (IsUSA()) return NameUSSystem(seismic);
  const StructuralSystem chosen = GetChosenSystem(seismic);
  seismic.material = chosen.material;
  seismic.structuralSystem.fill(chosen.kind);
  seismic.systemRow = chosen.row;
}

}  // namespace

SiteDraft::SiteDraft(const WStructure& structure, const LayoutSettings& settings)
    : first(structure.site), settings(settings), structure(structure) {
  NameSystem(first.seismic);
  site = first;
  Follow(SiteEntry::Period);
  ShowEccentricity(site.wind, GetFacts());
  // Until the user chooses an enclosure, load generation finds it from the openings. The
  // dialog shows what load generation will use.
  if (settings.design.designCode != LateralCode::NBC && !IsEnclosureChosen(structure))
    site.wind.openings = GetFacts().enclosure.value_or(site.wind.openings);
  first = GetResult();
}

SiteFacts SiteDraft::GetFacts() const {
  return GetSiteFacts(structure, site, settings.design);
}

void SiteDraft::Follow(SiteEntry changed) {
  FollowSite(site, changed, {settings.design, GetFacts(), settings.buildingDefaults.location});
}

WBuildingSite SiteDraft::GetResult() const {
  WBuildingSite result = site;
  const bool offered = OffersFrequentRun(site, settings.design);
  result.seismic.chosenRun = offered ? first.seismic.chosenRun : SeismicRun::Design;
  DropUsualEccentricity(result.wind, GetFacts());
  return result;
}

SiteRow SiteRow::Then(SiteEntry entry) && {
  follows.push_back(entry);
  return std::move(*this);
}
SiteRow SiteRow::EnabledIf(Condition condition) && {
  enabled.push_back(std::move(condition));
  return std::move(*this);
}

FieldStates DescribeSite(const SiteRows& rows, const SiteDraft& draft) {
  const AppliedSettings units(draft.settings);
  FieldStates fields;
  for (const SiteRow& row : rows) {
    const bool enabled = std::ranges::all_of(row.enabled, [&](const auto& condition) { return condition(draft); });
    fields.push_back(row.describe(draft).EnabledIf(enabled));
  }
  if (IsCanada() && IsForBracedWalls()) HideFields(fields, SiteForm::NotForBracedWalls);
  if (draft.settings.design.seismicStandard == LoadStandard::UBC) HideFields(fields, SiteForm::NotForUbc);
  return fields;
}

namespace {

// Asks whether the accelerations that the user has typed are those of the newly chosen site class. True if they are.
// Only in Canada from 2020 on do accelerations depend on the site class.
bool AreTypedForClass(const SiteDraft& draft, const WSeismicData& former) {
  constexpr int Question = 21124;
  const SiteClass chosen = draft.site.seismic.siteClass;
  if (IsUSA() || !draft.settings.design.IsNbcAtLeast(2020) || former.siteClass == chosen ||
      !IsHazardEntered(former, draft.settings.buildingDefaults.location))
    return false;
  const std::string letter(1, static_cast<char>('A' + static_cast<int>(chosen)));
  return AskUser({Format(LoadText(Question), letter), Severity::Question, Buttons::YesNo}) == Answer::Yes;
}

}  // namespace

Refusal ApplySite(const SiteRows& rows, SiteDraft& draft, const FieldEntry& entry) {
  const AppliedSettings units(draft.settings);
  const auto row = std::ranges::find(rows, entry.control, &SiteRow::control);
  if (row == rows.end()) return ReportUnknownControl(entry.control);
  if (!row->apply) return {};
  const WBuildingSite before = draft.site;
  if (Refusal refusal = row->apply(draft, entry)) {
    draft.site = before;
    return refusal;
  }
  // An entry that changes nothing keeps the accelerations that were entered for the soil.
  if (draft.site == before) {
    draft.site = before;
    return {};
  }
  if (row->follows.empty()) return {};
  const bool keepsTyped = AreTypedForClass(draft, before.seismic);
  ReleaseCoefficients(draft.site, before, draft.settings.design);
  for (const SiteEntry changed : row->follows) draft.Follow(changed);
  if (!keepsTyped) return {};
  draft.site.seismic.acceleration = before.seismic.acceleration;
  draft.site.seismic.frequentAcceleration = before.seismic.frequentAcceleration;
  draft.Follow(SiteEntry::Accelerations);
  return {};
}

std::string AskForShorterPeriods(const SiteDraft& draft) {
  if (IsUSA()) return LoadText(LayoutText::LongPeriods);
  const bool withRoof = GetPeriodFormula(draft.structure, draft.site, draft.settings.design).perDistance > 0;
  if (withRoof) return LoadText(LayoutText::LongPeriodsWithRoof);
  const PeriodLimit limit = GetPeriodLimit(draft.site);
  return FormatNumbered(LoadText(LayoutText::LongPeriodsByNBC), limit.clause, Format("%g", limit.multiple));
}

SiteQuestions FindSiteQuestions(const SiteDraft& draft) {
  const LayoutDesignSettings& design = draft.settings.design;
  const WSeismicSite seismic(draft.site, design);
  WSeismicData capped = draft.site.seismic;
  return {.missingCoefficients = !FindMissingSeismicValue({draft.structure, seismic, draft.site, design}).empty(),
          .longPeriods = CapPeriods(capped, draft.GetFacts()),
          .changed = draft.GetResult() != draft.first};
}
