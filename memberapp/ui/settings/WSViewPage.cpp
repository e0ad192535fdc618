#include "memberapp/ui/settings/WSViewPage.h"

#include <algorithm>

#include "common/ui/BoundField.h"
#include "common/units/UnitConversion.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

namespace ViewText {
enum : int {
  AreaOutOfRange = 100,
  SnapTooSmall = 101,
  Elevation = 149,
  Height = 192,
  NorthSouth = 1700,
  EastWest = 1701
};
}

constexpr float LargestArea = 1000;  // greatest side of the viewing area, in feet or metres

void ExchangeArea(CDataExchange& exchange, int control, float& value) {
  float typed = value;
  ExchangeQuantity(exchange, control, {.kind = Quantity::Length}, typed);
  const float largest = ToInternalLength(LargestArea, DisplayUnitSystem, IsMetric() ? Scale::Metre : Scale::Foot);
  if (exchange.saving && (typed <= 0 || typed > largest * 1.00001f))
    exchange.Fail(control, Format(LoadText(ViewText::AreaOutOfRange), LargestArea));
  value = typed;
}

// Reads or writes the control for a snap distance: new gridlines are placed at multiples of this distance. It is stored
// in feet or metres, and typed in inches or centimetres.
void ExchangeSnap(CDataExchange& exchange, int control, float& value) {
  const float perUnit = IsMetric() ? 100 : 12, least = IsMetric() ? 2.5f : 1;
  const char* unit = IsMetric() ? "cm" : "in";
  float typed = std::max(value * perUnit, least);
  ExchangeQuantity(exchange, control, {}, typed);
  exchange.GetControl(control)->SetUnit(unit);
  if (!exchange.saving) return;
  if (typed < least * 0.99999f)
    exchange.Fail(control, Format(LoadText(ViewText::SnapTooSmall), Format("%g %s", least, unit)));
  value = typed / perUnit;
}

}  // namespace

WSViewPage::WSViewPage(SettingsDraft& draft)
    : WSSettingsPage(ViewForm::Form, SettingsPage::View, draft), view_(*draft.view) {}

void WSViewPage::Exchange(CDataExchange& exchange) {
  ConceptViewOptions& options = view_.options;
  const std::pair former(options.WorkAreaX, options.WorkAreaY);
  ExchangeArea(exchange, ViewForm::AreaNorthSouth, options.WorkAreaY);
  ExchangeArea(exchange, ViewForm::AreaEastWest, options.WorkAreaX);
  areaChanged_ |= former != std::pair(options.WorkAreaX, options.WorkAreaY);
  if (view_.window == ConceptViewDraft::Window::Plan) {
    ExchangeSnap(exchange, ViewForm::SnapNorthSouth, options.SnapY);
    ExchangeSnap(exchange, ViewForm::SnapEastWest, options.SnapX);
  }
  exchange.Check(ViewForm::MemberNames, options.MemberName);
  exchange.Check(ViewForm::GroupNames, options.GroupName);
  exchange.Check(ViewForm::SnappedCoordinate, options.SnappedCoord);
  exchange.Check(ViewForm::GridElevations, options.GridElevation);
}

void WSViewPage::ShowRules() {
  if (view_.window == ConceptViewDraft::Window::Plan) return;
  const bool eastWest = view_.window == ConceptViewDraft::Window::EastWestElevation;
  SetDlgItemText(ViewForm::WindowName, LoadText(ViewText::Elevation));
  Control<CWnd>(ViewForm::AreaNorthSouth).SetCaption(LoadText(ViewText::Height));
  Control<CWnd>(ViewForm::AreaEastWest).SetCaption(LoadText(eastWest ? ViewText::EastWest : ViewText::NorthSouth));
  for (const int control : {ViewForm::SnapNorthSouth, ViewForm::SnapEastWest}) EnableDlgItem(control, false);
}

void WSViewPage::Reset() {
  const AppliedSettings units(settings_);
  const ConceptViewOptions former = std::exchange(view_.options, {});
  view_.options.PickTolerance = former.PickTolerance;
  if (view_.window == ConceptViewDraft::Window::Plan) return;
  view_.options.SnapX = former.SnapX;
  view_.options.SnapY = former.SnapY;
}

void WSViewPage::OnOK() {
  WSSettingsPage::OnOK();
  if (!areaChanged_ || view_.proportion <= 0) return;
  ConceptViewOptions& options = view_.options;
  options.WorkAreaX = std::max(options.WorkAreaX, options.WorkAreaY * view_.proportion);
  options.WorkAreaY = options.WorkAreaX / view_.proportion;
}
