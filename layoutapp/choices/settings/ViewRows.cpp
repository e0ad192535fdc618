// The settings for the area and the grid of the plan and of the elevation.
#include <algorithm>
#include <array>
#include <cmath>

#include "common/units/FieldLimits.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "layoutapp/choices/settings/SettingForms.h"
#include "layoutapp/document/SettingsParts.h"
#include "platform/core/AskUser.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

using namespace ViewPage;

namespace {

namespace GridText {
enum : int { NoWidth = 20460, NoHeight = 20461, TooFine = 20462, NotWhole = 20463, Coarser = 20469, Confirm = 20470 };
}

using View = LayoutViewSettings;
auto Of(View::View view, auto View::*member) {
  return [=](auto& s) -> auto& {
    auto& settings = view == View::Plan ? s.plan : s.elevation;  // without this reference, gcc 12 copies the view
    return settings.*member;
  };
}

// True for the left and the right limit of the area. The area keeps the proportions of the window, so a new width
// changes its top, and a new height changes its right side.
bool IsAcross(float View::*limit) {
  return limit == &View::left || limit == &View::right;
}
void KeepProportion(View& area, float View::*changed, float proportion) {
  if (IsAcross(changed))
    area.top = area.bottom + proportion * (area.right - area.left);
  else
    area.right = area.left + (area.top - area.bottom) / proportion;
}

SettingRow LimitRow(int control, View::View view, float View::*limit) {
  QuantityField field = LimitedField::Distance();
  field.atLeast = -*field.atMost;
  const auto get = Of(view, limit);
  SettingRow row = NumberSetting(control, field, get);
  row.apply = [=](LayoutSettingsDraft& draft, const FieldEntry& entry) -> Refusal {
    if (Refusal refusal = TakeQuantity(entry, field, get(draft.settings))) return refusal;
    View& area = view == View::Plan ? draft.settings.plan : draft.settings.elevation;
    KeepProportion(area, limit, draft.viewProportions[view]);
    return {};
  };
  return std::move(row).EnabledIf([=](const auto& draft) { return !Of(view, &View::fitToModel)(draft.settings); });
}

// Refuses a grid spacing on which the building wouldn't fit: everything that was drawn on
// the old grid has to lie on the new one too.
Refusal CheckGrid(const LayoutSettingsDraft& draft, float spacing) {
  const QuantityField field{.kind = Quantity::ShortLength};
  const float least = View::GetLeastGridSpacing(), former = draft.gridOfBuilding;
  const float step = IsMetric() ? ToInternalLength(1, Metric, 1) : ToInternalLength(0.01f, Imperial, 1);
  if (spacing < least - step / 10)
    return Format(LoadText(GridText::TooFine), field.Write(least) + " " + field.GetUnit());
  if (former <= 0 || std::abs(spacing - former) <= step) return {};
  if (spacing > former) return LoadText(GridText::Coarser);
  if (!draft.FitsGrid(spacing))
    return Format(LoadText(GridText::NotWhole), field.Write(former) + " " + field.GetUnit());
  const bool confirmed = AskUser({LoadText(GridText::Confirm), Severity::Question, Buttons::OkCancel}) == Answer::Ok;
  return confirmed ? Refusal() : Refusal("");
}

// Makes the row for the grid spacing, which plan and elevation share. Not every grid line is visible: the distance
// between visible lines stays about the same when the spacing changes.
SettingRow GridRow() {
  SettingRow row = NumberSetting(
      GridSpacing, {.kind = Quantity::ShortLength}, [](auto& s) -> auto& { return s.plan.gridSpacing; });
  row.apply = [](LayoutSettingsDraft& draft, const FieldEntry& entry) -> Refusal {
    LayoutSettings& settings = draft.settings;
    float spacing = 0;
    if (Refusal refusal = TakeQuantity(entry, {.kind = Quantity::ShortLength, .above = 0}, spacing)) return refusal;
    if (Refusal refusal = CheckGrid(draft, spacing)) return refusal;
    for (View* view : {&settings.plan, &settings.elevation}) SetGridSpacing(*view, spacing);
    return {};
  };
  return row;
}

SettingRow ShowGridRow(View::View view) {
  const auto interval = Of(view, &View::gridInterval);
  return {.control = ShowGrid,
          .describe = [=](const auto& draft) { return ShowCheck(ShowGrid, interval(draft.settings) != 0); },
          .apply = [=](auto& draft, const auto& entry) -> Refusal {
            View initial(view);
            SetGridSpacing(initial, draft.settings.plan.gridSpacing);
            interval(draft.settings) = entry.checked ? initial.gridInterval : 0;
            return {};
          }};
}

SettingRow ZoomRow(View::View view) {
  const auto step = Of(view, &View::zoomStep);
  return {
      .control = ZoomStep,
      .describe =
          [=](const auto& draft) { return ShowText(ZoomStep, Format("%d", std::lround(step(draft.settings) * 100))); },
      .apply = [=](auto& draft, const auto& entry) -> Refusal {
        int percent = 0;
        if (Refusal refusal = TakeQuantity(entry, {.atLeast = 1, .atMost = 100}, percent)) return refusal;
        step(draft.settings) = static_cast<float>(percent) / 100;
        return {};
      }};
}

}  // namespace

std::optional<SettingFault> FindFaultOfArea(const LayoutSettingsDraft& draft, View::View view) {
  const View& area = view == View::Plan ? draft.settings.plan : draft.settings.elevation;
  const auto isZero = [](float limit) { return IsNearZero(limit); };
  const bool isUnset = std::ranges::all_of(std::array{area.left, area.right, area.bottom, area.top}, isZero);
  if (area.fitToModel || isUnset) return {};
  if (area.right <= area.left) return SettingFault{Right, LoadText(GridText::NoWidth)};
  if (area.top <= area.bottom) return SettingFault{Top, LoadText(GridText::NoHeight)};
  return {};
}

SettingRows GetViewRows(View::View view) {
  const QuantityField lines{.atLeast = 1, .atMost = 1000, .whole = true, .name = "\"Show a line every\""};
  return {
      LimitRow(Top, view, &View::top),
      LimitRow(Right, view, &View::right),
      LimitRow(Bottom, view, &View::bottom),
      LimitRow(Left, view, &View::left),
      CheckSetting(FitToModel, Of(view, &View::fitToModel)),
      CheckSetting(FitToWindow, Of(view, &View::fitToWindow)),
      GridRow(),
      ShowGridRow(view),
      NumberSetting(GridInterval, lines, Of(view, &View::gridInterval)).EnabledIf([=](const auto& draft) {
        return Of(view, &View::gridInterval)(draft.settings) != 0;
      }),
      ZoomRow(view),
  };
}
