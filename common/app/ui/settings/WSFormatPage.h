#pragma once
#include "common/app/ui/settings/SettingsPage.h"

namespace FormatForm {
enum : int {
  Form = 122,
  UnitSystem = 5378,
  Distance = 1053,
  Section = 1057,
  Force = 1143,
  Sixteenths = 1329,
  PrintToFit = 1136,
  PrinterResultsFont = 1046,
  ScreenResultsFont = 1047,
  PrinterDiagramFont = 1048,
  ScreenDiagramFont = 1049,
};
}

// The Format page: the unit system, the format of imperial numbers, and font sizes.
class WSFormatPage : public WSSettingsPage {
 public:
  explicit WSFormatPage(EditedSettings edited, int form = FormatForm::Form);

 protected:
  bool OnInitDialog() override;
  void Exchange(CDataExchange& exchange) override;
  void ShowRules() override;
  void Reset() override;

 private:
  void ExchangeDistanceFormat(CDataExchange& exchange);
  void FollowUnitSystem(UNIT_SYSTEM former);
};
