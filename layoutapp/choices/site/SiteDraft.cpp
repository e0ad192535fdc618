#include "layoutapp/choices/site/SiteDraft.h"

#include <algorithm>

#include "building/structure/BuildingPeriods.h"
#include "common/units/Tolerances.h"

namespace {

// Canada: sites that never had a system chosen name the first one of the table, but have the factors of wood panels.
void NameSystem(WSeismicData& seismic) {
  constexpr int walls = 3;
  const SeismicSystem* system = FindSeismicSystem(LateralCode::NBC, seismic.material, seismic.systemRow);
  if (IsUSA() || (system && AreEqual(system->R, seismic.R[0]))) return;
  seismic.material = CanadianSystem::Timber;
  seismic.structuralSystem.fill(walls);
  seismic.systemRow = CanadianSystem::WoodPanels;
}

}  // namespace

SiteDraft::SiteDraft(const WStructure& structure, const LayoutSettings& settings)
    : first(structure.site), settings(settings), structure(structure) {
  NameSystem(first.seismic);
  site = first;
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
  return fields;
}

Refusal ApplySite(const SiteRows& rows, SiteDraft& draft, const FieldEntry& entry) {
  const AppliedSettings units(draft.settings);
  const auto row = std::ranges::find(rows, entry.control, &SiteRow::control);
  if (row == rows.end() || !row->apply) return {};
  const WBuildingSite before = draft.site;
  if (Refusal refusal = row->apply(draft, entry)) {
    draft.site = before;
    return refusal;
  }
  for (const SiteEntry changed : row->follows) draft.Follow(changed);
  return {};
}

SiteQuestions FindSiteQuestions(const SiteDraft& draft) {
  const WSeismicData& seismic = draft.site.seismic;
  const bool entersF = IsCanada() && draft.settings.design.IsNbcAtLeast(2015);
  const auto missing = [](float value) { return value <= 0; };
  const bool noCoefficient = entersF ? seismic.siteClass == SiteClass::F && !draft.settings.design.IsNbcAtLeast(2020) &&
                                           std::ranges::any_of(seismic.F, missing)
                                     : missing(seismic.Fa) || missing(seismic.Fv);
  WSeismicData capped = seismic;
  return {.missingCoefficients = noCoefficient || missing(seismic.acceleration[0]),
          .longPeriods = CapPeriods(capped, draft.GetFacts()),
          .changed = draft.GetResult() != draft.first};
}
