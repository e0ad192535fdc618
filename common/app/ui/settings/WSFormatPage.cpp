#include "common/app/ui/settings/WSFormatPage.h"

#include <numeric>

#include "platform/ui/Controls.h"

namespace {

constexpr struct {
  int control;
  WFormatSettings::Use use;
  WFormatSettings::Medium medium;
} Fonts[] = {{FormatForm::PrinterResultsFont, WFormatSettings::Results, WFormatSettings::Printer},
             {FormatForm::ScreenResultsFont, WFormatSettings::Results, WFormatSettings::Screen},
             {FormatForm::PrinterDiagramFont, WFormatSettings::Diagrams, WFormatSettings::Printer},
             {FormatForm::ScreenDiagramFont, WFormatSettings::Diagrams, WFormatSettings::Screen}};

std::vector<int> FontSizes() {
  constexpr int Smallest = 4, Largest = 16;  // font sizes in points
  std::vector<int> sizes(Largest - Smallest + 1);
  std::iota(sizes.begin(), sizes.end(), Smallest);
  return sizes;
}

enum DistanceEntry : int { DecimalFeet, DecimalInches, FractionalInches };

}  // namespace

WSFormatPage::WSFormatPage(EditedSettings edited, int form)
    : WSSettingsPage(form, SettingsPage::Format, std::move(edited)) {
  OnChoice(FormatForm::UnitSystem, Notify::Selected);
}

bool WSFormatPage::OnInitDialog() {
  for (const auto& font : Fonts)
    for (const int size : FontSizes()) Control<CComboBox>(font.control).AddString(std::to_string(size));
  return WSSettingsPage::OnInitDialog();
}

void WSFormatPage::Exchange(CDataExchange& exchange) {
  WFormatSettings& format = settings_.format;
  const UNIT_SYSTEM former = format.UnitSystem;
  ExchangeIndex(exchange, FormatForm::UnitSystem, format.UnitSystem, {Imperial, Metric});
  FollowUnitSystem(former);
  ExchangeDistanceFormat(exchange);
  ExchangeIndex(exchange, FormatForm::Section, format.SectionFormat,
                {FRACTION_FORMAT::Decimal, FRACTION_FORMAT::Fractions});
  ExchangeIndex(exchange, FormatForm::Force, format.ForceUnits, {Scale::Pound, Scale::Kip});
  exchange.Check(FormatForm::Sixteenths, format.UseSixteenths);
  exchange.Check(FormatForm::PrintToFit, format.PrintToFit);
  for (const auto& font : Fonts)
    ExchangeIndex(exchange, font.control, format.FontSizes[font.use][font.medium], FontSizes());
}

void WSFormatPage::ExchangeDistanceFormat(CDataExchange& exchange) {
  WFormatSettings& format = settings_.format;
  const bool fractions = format.DistanceFormat == FRACTION_FORMAT::Fractions;
  int entry = format.LengthUnits == Scale::Foot ? DecimalFeet : fractions ? FractionalInches : DecimalInches;
  exchange.Index(FormatForm::Distance, entry);
  if (!exchange.saving) return;
  format.LengthUnits = entry == DecimalFeet ? Scale::Foot : Scale::Inch;
  format.DistanceFormat = entry == FractionalInches ? FRACTION_FORMAT::Fractions : FRACTION_FORMAT::Decimal;
  format.Fractions = entry != DecimalFeet && format.UnitSystem == Imperial;
}

void WSFormatPage::ShowRules() {
  for (const int control : {FormatForm::Distance, FormatForm::Section, FormatForm::Force})
    EnableDlgItem(control, !IsMetric());
}

void WSFormatPage::Reset() {
  const UNIT_SYSTEM former = settings_.format.UnitSystem;
  settings_.format = {};
  FollowUnitSystem(former);
}

void WSFormatPage::FollowUnitSystem(UNIT_SYSTEM former) {
  if (edited_.followUnitSystem) edited_.followUnitSystem(former);
}
