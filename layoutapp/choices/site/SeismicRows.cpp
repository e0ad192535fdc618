#include "building/site/ChosenSystem.h"
#include "building/site/SiteLimits.h"
#include "building/site/SiteRules.h"
#include "building/site/SiteTexts.h"
#include "common/text/TextLists.h"
#include "common/units/Tolerances.h"
#include "layoutapp/choices/site/SiteRowKinds.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

bool IsAtLeast2015(const SiteDraft& draft) {
  return draft.settings.design.IsNbcAtLeast(2015);
}
bool IsAtLeast2020(const SiteDraft& draft) {
  return draft.settings.design.IsNbcAtLeast(2020);
}
bool IsClassF(const SiteDraft& draft) {
  return draft.site.seismic.siteClass == SiteClass::F;
}
SiteRow::Condition Not(bool (*condition)(const SiteDraft&)) {
  return [=](const SiteDraft& draft) { return !condition(draft); };
}

std::vector<ListLine> ListSiteClasses(const SiteDraft&) {
  std::vector<ListLine> lines;
  for (const std::string& text : GetTextList(IsCanada() ? "site class Canada" : "site class US"))
    lines.push_back({text, static_cast<int>(lines.size())});
  return lines;
}

// Makes the row for a spectral acceleration. In Canada, it is that of the chosen earthquake.
SiteRow AccelerationRow(int control, size_t period) {
  return NumberRow(
             control, SiteLimits::Acceleration,
             [=](auto& site) -> auto& {
               const bool frequent = IsCanada() && site.seismic.chosenRun == SeismicRun::Frequent;
               return (frequent ? site.seismic.frequentAcceleration : site.seismic.acceleration)[period];
             })
      .Then(SiteEntry::Accelerations);
}

// Makes the row for R. In the US, Cd changes with it, unless the user has entered another
// Cd: drifts would otherwise be too small.
SiteRow ReductionRow(int control, size_t direction) {
  SiteRow row = NumberRow(
      control, SiteLimits::Reduction(), [=](auto& site) -> auto& { return site.seismic.R[direction]; });
  row.apply = [=, take = row.apply](SiteDraft& draft, const FieldEntry& entry) {
    WSeismicData& seismic = draft.site.seismic;
    const bool usual = IsUSA() && AreEqual(seismic.Cd[direction], GetUsualCd(seismic, direction));
    Refusal refusal = take(draft, entry);
    if (!refusal && usual) seismic.Cd[direction] = GetUsualCd(seismic, direction);
    return refusal;
  };
  return row;
}

SiteRows GetCommonRows() {
  SiteRows rows;
  const auto add = [&](SiteRow row) { rows.push_back(std::move(row)); };
  add(ListRow(
          SiteForm::SiteClass, ListSiteClasses, [](auto& site) -> auto& { return site.seismic.siteClass; })
          .Then(SiteEntry::SiteClass));
  add(AccelerationRow(SiteForm::Sa02, 0));
  add(AccelerationRow(SiteForm::Sa10, 2));
  add(ReductionRow(SiteForm::RNS, 0));
  add(ReductionRow(SiteForm::REW, 1));
  add(CheckRow(
          SiteForm::PeriodByProgram, [](auto& site) -> auto& { return site.seismic.periodByProgram; })
          .Then(SiteEntry::Period));
  for (const auto& [control, direction] : {std::pair(SiteForm::PeriodNS, 0), {SiteForm::PeriodEW, 1}})
    add(NumberRow(
            control,
            SiteLimits::Period, [direction = direction](auto& site) -> auto& { return site.seismic.period[direction]; })
            .Then(SiteEntry::Accelerations)
            .EnabledIf([](const SiteDraft& draft) { return !draft.site.seismic.periodByProgram; }));
  add(TextRow(SiteForm::Procedure,
              [](const SiteDraft& draft) { return GetSeismicProcedureText(draft.settings.design.seismicStandard); }));
  add(TextRow(SiteForm::Category, [](const SiteDraft& draft) {
    const bool lacksOne = std::ranges::any_of(draft.site.seismic.acceleration, [](float Sa) { return Sa <= 0; });
    if (IsCanada() && IsAtLeast2020(draft) && lacksOne)
      return std::string("Enter each Sa(T, X) of this location and site class.");
    const WSeismicSite site(draft.site, draft.settings.design);
    if (IsUSA() && (site.GetFa() <= 0 || site.GetFv() <= 0))
      return std::string("Enter Fa and Fv for this site: without them no seismic loads are generated.");
    const bool known = draft.site.seismic.acceleration[0] > 0 && (IsUSA() || IsAtLeast2020(draft));
    return known ? "Seismic Design Category " + site.GetCategoryText() : "";
  }));
  return rows;
}

SiteRow RedundancyRow(int control, size_t direction) {
  const auto lines = [](const SiteDraft&) {
    return std::vector<ListLine>{{"Calculated", 0}, {"1.0", 10}, {"1.3", 13}};
  };
  const auto tenths = [](float factor) { return static_cast<int>(std::lround(factor * 10)); };
  return {.control = control,
          .describe =
              [=](const SiteDraft& draft) {
                ChoiceList list;
                const int now = tenths(draft.site.seismic.redundancy[direction]);
                for (const ListLine& line : lines(draft)) list.Add(line.text, line.value == now);
                return ShowChoices(control, std::move(list));
              },
          .apply = [=](SiteDraft& draft, const FieldEntry& entry) -> Refusal {
            if (entry.index >= 0 && entry.index < 3)
              draft.site.seismic.redundancy[direction] = static_cast<float>(lines(draft)[entry.index].value) / 10;
            return {};
          }};
}

bool IsByUbc(const SiteDraft& draft) {
  return draft.settings.design.seismicStandard == LoadStandard::UBC;
}

// True in the strongest seismic zone. Only in this zone does the distance from a fault count.
bool IsNearSource(const SiteDraft& draft) {
  constexpr int strongest = 5;
  return draft.site.seismic.zone == strongest;
}

void AddUbcRows(SiteRows& rows) {
  constexpr float miles = 1.0f / Scale::Mile;  // in one inch
  const QuantityField distance{.style = {.precision = 1}, .atLeast = 0, .atMost = 1000};
  const auto add = [&](SiteRow row) {
    row.describe = [shown = row.describe](const SiteDraft& draft) { return shown(draft).ShownIf(IsByUbc(draft)); };
    rows.push_back(std::move(row));
  };
  const auto list = [](const char* name, int first) {
    return [=](const SiteDraft&) {
      std::vector<ListLine> lines;
      const std::vector<std::string> texts = GetTextList(name);
      for (int i = first; i < std::ssize(texts); ++i) lines.push_back({texts[i], i});
      return lines;
    };
  };
  add(ListRow(
      SiteForm::Zone, list("seismic zone", 0), [](auto& site) -> auto& { return site.seismic.zone; }));
  add(ListRow(
          SiteForm::SourceType, list("seismic source", 1), [](auto& site) -> auto& { return site.seismic.sourceType; })
          .EnabledIf(IsNearSource));
  add(ScaledRow(
          SiteForm::SourceDistance, distance, miles, [](auto& site) -> auto& { return site.seismic.sourceDistance; })
          .EnabledIf(IsNearSource));
  for (const auto& [control, entered, find] : {std::tuple(SiteForm::Ca, &WSeismicData::Ca, &WSeismicSite::GetCa),
                                               {SiteForm::Cv, &WSeismicData::Cv, &WSeismicSite::GetCv}}) {
    SiteRow row = NumberRow(
        control, SiteLimits::Coefficient, [value = entered](auto& site) -> auto& { return site.seismic.*value; });
    row.describe = [control = control, find = find](const SiteDraft& draft) {
      return ShowText(control, SiteLimits::Coefficient.Write((draft.GetSeismic().*find)().value_or(0)));
    };
    add(std::move(row).EnabledIf(IsClassF));
  }
}

// Chooses the group of the seismic force-resisting system. The first two groups have the walls of
// houses, so they start with light-frame walls.
void ChooseGroup(SiteDraft& draft, int group) {
  WSeismicData& seismic = draft.site.seismic;
  if (group == GetUSSystemGroup(seismic)) return;
  if (group > static_cast<int>(FrameSystem::BuildingFrame))
    return TakeUSSystem(seismic, *ListUSSystems(seismic, group).front());
  seismic.system = FrameSystem{group};
  draft.Follow(SiteEntry::System);
}

std::vector<ListLine> ListGroups(const WSeismicData& seismic) {
  std::vector<ListLine> groups;
  for (const SeismicSystem& system : GetUSSystems(seismic))
    if (groups.empty() || groups.back().value != system.group) groups.push_back({system.groupName, system.group});
  return groups;
}

// Adds the rows for the seismic force-resisting system: two buttons and a list choose its
// group, and a second list the system itself.
void AddUSSystemRows(SiteRows& rows) {
  for (const auto& [control, system] : {std::pair(SiteForm::BearingWall, FrameSystem::BearingWall),
                                        {SiteForm::BuildingFrame, FrameSystem::BuildingFrame}}) {
    const int group = static_cast<int>(system);
    rows.push_back({.control = control,
                    .describe =
                        [control = control, group](const SiteDraft& draft) {
                          return ShowCheck(control, GetUSSystemGroup(draft.site.seismic) == group);
                        },
                    .apply = [group](SiteDraft& draft, const FieldEntry&) -> Refusal {
                      ChooseGroup(draft, group);
                      return {};
                    }});
  }
  rows.push_back({.control = SiteForm::Material,
                  .describe =
                      [](const SiteDraft& draft) {
                        ChoiceList list;
                        for (const ListLine& group : ListGroups(draft.site.seismic))
                          list.Add(group.text, group.value == GetUSSystemGroup(draft.site.seismic));
                        return ShowChoices(SiteForm::Material, std::move(list));
                      },
                  .apply = [](SiteDraft& draft, const FieldEntry& entry) -> Refusal {
                    const std::vector<ListLine> groups = ListGroups(draft.site.seismic);
                    if (entry.index >= 0 && entry.index < std::ssize(groups))
                      ChooseGroup(draft, groups[entry.index].value);
                    return {};
                  }});
  // If the entered factors belong to no system, the list shows none.
  rows.push_back({.control = SiteForm::System,
                  .describe =
                      [](const SiteDraft& draft) {
                        const WSeismicData& seismic = draft.site.seismic;
                        const SeismicSystem* chosen = FindUSSystem(seismic);
                        ChoiceList list;
                        for (const SeismicSystem* system : ListUSSystems(seismic, GetUSSystemGroup(seismic)))
                          list.Add(system->name, system == chosen);
                        return ShowChoices(SiteForm::System, std::move(list));
                      },
                  .apply = [](SiteDraft& draft, const FieldEntry& entry) -> Refusal {
                    WSeismicData& seismic = draft.site.seismic;
                    const std::vector<const SeismicSystem*> systems = ListUSSystems(seismic, GetUSSystemGroup(seismic));
                    if (entry.index >= 0 && entry.index < std::ssize(systems))
                      TakeUSSystem(seismic, *systems[entry.index]);
                    return {};
                  }});
}

void AddUSRows(SiteRows& rows) {
  const auto add = [&](SiteRow row) { rows.push_back(std::move(row)); };
  AddUbcRows(rows);
  const auto isClass = [](SiteClass which) {
    return [=](const SiteDraft& draft) { return draft.site.seismic.siteClass == which; };
  };
  add(CheckRow(
          SiteForm::ClassDOption, [](auto& site) -> auto& { return site.seismic.classDOption; })
          .Then(SiteEntry::SiteClass)
          .EnabledIf(isClass(SiteClass::D)));
  add(CheckRow(
          SiteForm::ClassBOption, [](auto& site) -> auto& { return site.seismic.classBOption; })
          .Then(SiteEntry::SiteClass)
          .EnabledIf(isClass(SiteClass::B)));
  add(CheckRow(
          SiteForm::EnteredFa, [](auto& site) -> auto& { return site.seismic.enteredFa; })
          .Then(SiteEntry::Accelerations)
          .EnabledIf([](const SiteDraft& draft) { return !NeedsEnteredFa(draft.site.seismic); }));
  add(CheckRow(
          SiteForm::EnteredFv, [](auto& site) -> auto& { return site.seismic.enteredFv; })
          .Then(SiteEntry::Accelerations)
          .EnabledIf([](const SiteDraft& draft) { return !NeedsEnteredFv(draft.site, draft.settings.design); }));
  add(NumberRow(
          SiteForm::Fa, SiteLimits::Coefficient, [](auto& site) -> auto& { return site.seismic.Fa; })
          .EnabledIf([](const SiteDraft& draft) { return draft.site.seismic.enteredFa; }));
  add(NumberRow(
          SiteForm::Fv, SiteLimits::Coefficient, [](auto& site) -> auto& { return site.seismic.Fv; })
          .EnabledIf([](const SiteDraft& draft) { return draft.site.seismic.enteredFv; }));
  AddUSSystemRows(rows);
  add(NumberRow(
      SiteForm::CdNS, SiteLimits::Deflection(), [](auto& site) -> auto& { return site.seismic.Cd[0]; }));
  add(NumberRow(
      SiteForm::CdEW, SiteLimits::Deflection(), [](auto& site) -> auto& { return site.seismic.Cd[1]; }));
  add(RedundancyRow(SiteForm::RedundancyNS, 0));
  add(RedundancyRow(SiteForm::RedundancyEW, 1));
  // Torsional irregularities count only for rigid diaphragms, since flexible ones don't rotate.
  const auto canTurn = [](const SiteDraft& draft) { return draft.structure.rigidAnalysis; };
  add(CheckRow(
          SiteForm::TorsionByProgram, [](auto& site) -> auto& { return site.seismic.torsionByProgram; })
          .EnabledIf(canTurn));
  for (int type = 0; type < 7; ++type) {
    for (int direction : {0, 1}) {
      const int control = SiteForm::Irregularities[type][direction];
      const auto kind = static_cast<SiteIrregularity>(1 << type);
      const bool ofTorsion = type < 2, ofSeveralLevels = type >= 3;
      add({.control = control,
           .describe =
               [=](const SiteDraft& draft) {
                 return ShowCheck(control, draft.site.seismic.HasIrregularity(kind, direction));
               },
           .apply = [=](SiteDraft& draft, const FieldEntry& entry) -> Refusal {
             draft.site.seismic.SetIrregularity(kind, direction, entry.checked);
             return {};
           },
           .enabled = {[=](const SiteDraft& draft) {
             const bool applies = ofTorsion ? canTurn(draft) && !draft.site.seismic.torsionByProgram
                                            : !ofSeveralLevels || draft.structure.GetLevelCount() > 1;
             // The user can always remove an irregularity that was chosen before.
             return applies || draft.site.seismic.HasIrregularity(kind, direction);
           }}});
    }
  }
  add(TextRow(SiteForm::IrregularityNote, [](const SiteDraft& draft) -> std::string {
    constexpr int torsion = 29126, weakStorey = 29127;
    const int found = draft.GetSeismic().GetIrregularityCase();
    return found == 0 ? "" : LoadText(found == 2 ? torsion : weakStorey);
  }));
}

// Returns the systems for the chosen material and structural system.
std::vector<const SeismicSystem*> GetSystems(const WBuildingSite& site) {
  return FindSeismicSystems(site.seismic.material, site.seismic.structuralSystem[0]);
}

std::vector<ListLine> ListMaterials(const SiteDraft&) {
  std::vector<ListLine> lines;
  for (const SeismicSystem& system : GetSeismicSystems(LateralCode::NBC))
    if (lines.empty() || lines.back().value != system.group) lines.push_back({system.groupName, system.group});
  return lines;
}

std::vector<ListLine> ListStructuralSystems(const SiteDraft& draft) {
  std::vector<ListLine> lines;
  for (int i = CanadianSystem::Frames; i <= CanadianSystem::OtherStructure; ++i)
    if (!FindSeismicSystems(draft.site.seismic.material, i).empty())
      lines.push_back({GetListText("structural system", i), i});
  return lines;
}

std::vector<ListLine> ListSystems(const SiteDraft& draft) {
  std::vector<ListLine> lines;
  for (const SeismicSystem* system : GetSystems(draft.site)) lines.push_back({system->name, system->row});
  return lines;
}

// Makes the list of materials or that of structural systems. A new choice also
// selects the first system that belongs to it.
SiteRow SystemListRow(int control, std::vector<ListLine> (*list)(const SiteDraft&), bool ofMaterial) {
  SiteRow row = ofMaterial ? ListRow(
                                 control, list, [](auto& site) -> auto& { return site.seismic.material; })
                           : ListRow(
                                 control, list, [](auto& site) -> auto& { return site.seismic.structuralSystem[0]; });
  row.apply = [take = row.apply, ofMaterial](SiteDraft& draft, const FieldEntry& entry) -> Refusal {
    if (Refusal refusal = take(draft, entry)) return refusal;
    WSeismicData& seismic = draft.site.seismic;
    seismic.structuralSystem.fill(ofMaterial ? ListStructuralSystems(draft).front().value
                                             : seismic.structuralSystem[0]);
    seismic.systemRow = GetSystems(draft.site).front()->row;
    return {};
  };
  return std::move(row).Then(SiteEntry::System);
}

void AddCanadianRows(SiteRows& rows) {
  const auto add = [&](SiteRow row) { rows.push_back(std::move(row)); };
  // From 2020 on, the accelerations depend on the site class X.
  add(TextRow(SiteForm::SaHeading,
              [](const SiteDraft& draft) { return IsAtLeast2020(draft) ? "Sa(T, X), g" : "Sa(T), g"; }));
  add(AccelerationRow(SiteForm::Sa05, 1));
  add(AccelerationRow(SiteForm::Sa20, 3));
  add(AccelerationRow(SiteForm::Sa50, 4).EnabledIf(IsAtLeast2015));
  // Each edition of the code has its own coefficients for the soil. Fields that
  // the chosen edition doesn't use are hidden.
  const auto hasF = [](const SiteDraft& draft) { return IsAtLeast2015(draft) && !IsAtLeast2020(draft); };
  SiteRow peak = NumberRow(
      SiteForm::PGA, SiteLimits::Coefficient, [](auto& site) -> auto& { return site.seismic.PGA; });
  peak.describe = [=, shown = peak.describe](const SiteDraft& draft) { return shown(draft).ShownIf(hasF(draft)); };
  add(std::move(peak).Then(SiteEntry::Accelerations).EnabledIf(hasF));
  add(TextRow(SiteForm::FHeading, [=](const SiteDraft& draft) { return hasF(draft) ? "F(T)" : ""; }));
  constexpr int controls[] = {SiteForm::F02, SiteForm::F05, SiteForm::F10, SiteForm::F20, SiteForm::F50};
  for (int i = 0; i < 5; ++i) {
    SiteRow row = NumberRow(
        controls[i], SiteLimits::Coefficient, [=](auto& site) -> auto& { return site.seismic.F[i]; });
    row.describe = [=](const SiteDraft& draft) {
      const bool counts = hasF(draft);
      return ShowText(controls[i],
                      counts ? SiteLimits::Coefficient.Write(draft.GetSeismic().GetSiteCoefficient(i)) : "")
          .ShownIf(counts);
    };
    add(std::move(row).EnabledIf(IsClassF).EnabledIf(hasF));
  }
  for (const auto& [control, coefficient] :
       {std::pair(SiteForm::Fa, &WSeismicData::Fa), {SiteForm::Fv, &WSeismicData::Fv}}) {
    SiteRow row = NumberRow(
        control, SiteLimits::Coefficient, [value = coefficient](auto& site) -> auto& { return site.seismic.*value; });
    row.describe = [number = row.describe, control = control](const SiteDraft& draft) {
      return IsAtLeast2015(draft) ? ShowText(control, "").ShownIf(false) : number(draft);
    };
    add(std::move(row).EnabledIf(IsClassF).EnabledIf(Not(IsAtLeast2015)));
  }
  add(NumberRow(
          SiteForm::Ie, SiteLimits::Importance(), [](auto& site) -> auto& { return site.seismic.Ie; })
          .Then(SiteEntry::Ie)
          .EnabledIf([](const SiteDraft& draft) { return draft.site.general.importance == Importance::PostDisaster; }));
  add(SystemListRow(SiteForm::Material, ListMaterials, true));
  add(SystemListRow(SiteForm::StructuralSystem, ListStructuralSystems, false));
  add(ListRow(
          SiteForm::System, ListSystems, [](auto& site) -> auto& { return site.seismic.systemRow; })
          .Then(SiteEntry::System));
  add(NumberRow(
      SiteForm::RoNS, SiteLimits::Overstrength(), [](auto& site) -> auto& { return site.seismic.overstrength[0]; }));
  add(NumberRow(
      SiteForm::RoEW, SiteLimits::Overstrength(), [](auto& site) -> auto& { return site.seismic.overstrength[1]; }));
  for (const auto& [control, run] :
       {std::pair(SiteForm::DesignRun, SeismicRun::Design), {SiteForm::FrequentRun, SeismicRun::Frequent}}) {
    SiteRow row = RadioRow(
        control, run, [](auto& site) -> auto& { return site.seismic.chosenRun; });
    row.describe = [radio = row.describe, run = run](const SiteDraft& draft) {
      return radio(draft).WithCaption(GetProbability(run, draft.site.general.importance)).ShownIf(IsAtLeast2020(draft));
    };
    add(std::move(row).EnabledIf([run = run](const SiteDraft& draft) {
      return run == SeismicRun::Design || OffersFrequentRun(draft.site, draft.settings.design);
    }));
  }
}

}  // namespace

SiteRows GetSeismicRows() {
  SiteRows rows = GetCommonRows();
  IsUSA() ? AddUSRows(rows) : AddCanadianRows(rows);
  return rows;
}
