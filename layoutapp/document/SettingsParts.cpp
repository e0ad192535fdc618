#include "layoutapp/document/SettingsParts.h"

#include <algorithm>
#include <cmath>

#include "common/base/SetRevert.h"
#include "common/units/Tolerances.h"

namespace {

template <auto Member>
void Copy(const LayoutSettings& from, LayoutSettings& to) {
  to.*Member = from.*Member;
}
template <auto Member>
void Save(const LayoutSettings& settings, Profile& profile) {
  (settings.*Member).SaveToProfile(profile);
}

struct PartRow {
  unsigned part;
  void (*copy)(const LayoutSettings&, LayoutSettings&);
  void (*save)(const LayoutSettings&, Profile&);
};
template <auto Member>
constexpr PartRow Row(unsigned part) {
  return {part, Copy<Member>, Save<Member>};
}
constexpr PartRow rows[] = {
    Row<&LayoutSettings::company>(SettingsPart::Company),
    Row<&LayoutSettings::project>(SettingsPart::Project),
    Row<&LayoutSettings::options>(SettingsPart::Options),
    Row<&LayoutSettings::format>(SettingsPart::Format),
    Row<&LayoutSettings::design>(SettingsPart::Design),
    Row<&LayoutSettings::loadDisplay>(SettingsPart::Loads),
    Row<&LayoutSettings::buildingDefaults>(SettingsPart::Defaults),
    Row<&LayoutSettings::holddowns>(SettingsPart::Holddowns),
    {SettingsPart::PlanView, Copy<&LayoutSettings::plan>,
     [](const LayoutSettings& s, Profile& profile) { s.plan.SaveToProfile(profile, LayoutViewSettings::Plan); }},
    {SettingsPart::ElevationView, Copy<&LayoutSettings::elevation>,
     [](const LayoutSettings& s, Profile& profile) {
       s.elevation.SaveToProfile(profile, LayoutViewSettings::Elevation);
     }},
};

}  // namespace

void SetGridSpacing(LayoutViewSettings& view, float spacing) {
  constexpr int MostInterval = 1000;
  if (view.gridInterval > 0 && spacing > 0 && spacing != view.gridSpacing)
    view.gridInterval =
        std::clamp(static_cast<int>(std::lround(view.gridInterval * view.gridSpacing / spacing)), 1, MostInterval);
  view.gridSpacing = spacing;
}

void FollowUnits(LayoutSettings& settings, UNIT_SYSTEM former) {
  const auto usual = [](UNIT_SYSTEM units) {
    const SetRevert display(DisplayUnitSystem, units);
    return LayoutViewSettings().gridSpacing;
  };
  if (!AreEqual(settings.plan.gridSpacing, usual(former))) return;
  settings.plan.gridSpacing = settings.elevation.gridSpacing = usual(settings.format.UnitSystem);
}

void CopyParts(unsigned parts, const LayoutSettings& from, LayoutSettings& to) {
  const UNIT_SYSTEM former = to.format.UnitSystem;
  for (const PartRow& row : rows)
    if (parts & row.part) row.copy(from, to);
  if (!(parts & SettingsPart::PlanView)) FollowUnits(to, former);
  // Both views have the same grid spacing, which may come from the page of either view.
  if (parts & SettingsPart::ElevationView) SetGridSpacing(to.plan, from.elevation.gridSpacing);
  SetGridSpacing(to.elevation, to.plan.gridSpacing);
  to.buildingDefaults.FollowEdition(to.design.nbcEdition);
}

void SaveParts(unsigned parts, const LayoutSettings& settings, Profile& profile) {
  for (const PartRow& row : rows)
    if (parts & row.part) row.save(settings, profile);
}
