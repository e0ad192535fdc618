// The settings for the loads that the plan, the elevation and the report show.
#include <span>

#include "layoutapp/choices/settings/SettingForms.h"

namespace {

using enum LoadOption;
constexpr LoadOption inPlan[] = {
    NorthSouthLines, EastWestLines, OnFaces,     OnLines,       RigidDiaphragm, FlexibleDiaphragm, FromSouthWest,
    FromNorthEast,   Seismic,       Uplift,      Dead,          Cladding,       CombinedHolddowns, HolddownParts,
    DragStruts,      Masses,        Wind,        FromSouthEast, FromNorthWest,  LowRiseNorthSouth, LowRiseEastWest,
    Minimum,         LowRiseBoth,   Compression, Full,          Partial};
constexpr LoadOption inElevation[] = {
    OnFaces,    OnLines, RigidDiaphragm, FlexibleDiaphragm, FromSouthWest,     FromNorthEast,
    Seismic,    Uplift,  Dead,           Cladding,          CombinedHolddowns, HolddownParts,
    DragStruts, Wind,    FromSouthEast,  FromNorthWest,     Compression};
constexpr LoadOption inResults[] = {
    OnFaces,           OnLines,       RigidDiaphragm, FlexibleDiaphragm, Seismic, Uplift, Dead,       Cladding,
    CombinedHolddowns, HolddownParts, DragStruts,     DeflectionLevel,   Masses,  Wind,   Compression};

struct View {
  LoadDisplay::Group group;
  std::span<const LoadOption> options;
};
constexpr View views[] = {
    {LoadDisplay::Plan, inPlan}, {LoadDisplay::Elevation, inElevation}, {LoadDisplay::Results, inResults}};

// True if the chosen wind method has this load case.
bool BelongsToMethod(const LayoutSettingsDraft& draft, LoadOption option) {
  const LayoutDesignSettings& design = draft.settings.design;
  switch (option) {
    case LowRiseNorthSouth:
    case LowRiseEastWest:
    case LowRiseBoth: return design.IsEnvelope();
    case Full:
    case Partial: return design.HasWindCases();
    case Minimum: return IsUSA() && !design.HasOlderWind();
    default: return true;
  }
}

// Adds a caption to the full or the partial wind case. From NBC 2020 on, the
// caption is the number of the case in the code.
FieldState NameCase(const LayoutSettingsDraft& draft, LoadOption option, FieldState check) {
  const bool numbered = IsCanada() && draft.settings.design.IsNbcAtLeast(2020);
  if (option == Full) return std::move(check).WithCaption(numbered ? "Full - NBC 4.1.7.9.(1).(a)" : "Full loads");
  if (option != Partial) return check;
  return std::move(check).WithCaption(numbered ? "Partial - NBC 4.1.7.9.(1).(b)" : "Partial loads");
}

SettingRow OptionRow(LoadDisplay::Group group, LoadOption option) {
  const int control = LoadsPage::FirstOption + LoadsPage::PerView * static_cast<int>(group) + static_cast<int>(option);
  SettingRow row{
      .control = control,
      .describe =
          [=](const auto& draft) {
            return NameCase(draft, option, ShowCheck(control, draft.settings.loadDisplay.Shows(group, option)));
          },
      .apply = [=](LayoutSettingsDraft& draft, const FieldEntry& entry) -> Refusal {
        LoadDisplay& display = draft.settings.loadDisplay;
        LayoutDesignSettings& design = draft.settings.design;
        const bool followed = display.Set(group, option, entry.checked);
        if (!followed || design.windMethod != WWindMethod::AsceGeneral) return {};
        // Partial wind loads act only on rigid diaphragms. For these, the loads-only program
        // shows the wind case that the user has chosen.
        const bool choosesCase = !draft.features.design && display.Shows(LoadDisplay::Plan, RigidDiaphragm);
        if (option == FlexibleDiaphragm || (option == RigidDiaphragm && !draft.features.design))
          display.Set(LoadDisplay::Plan,
                      choosesCase && design.windCase == 1 && draft.MayHavePartialLoads() ? Partial : Full, true);
        if (choosesCase && group == LoadDisplay::Plan && (option == Full || option == Partial))
          design.windCase = option == Partial;
        return {};
      }};
  return std::move(row).ShownIf([option](const auto& draft) { return BelongsToMethod(draft, option); });
}

}  // namespace

SettingRows GetLoadRows() {
  SettingRows rows;
  for (const View& view : views)
    for (const LoadOption option : view.options) rows.push_back(OptionRow(view.group, option));
  return rows;
}
