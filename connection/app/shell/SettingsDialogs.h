#pragma once
// The dialogs for the unit system and for the edition of CSA O86.
#include <algorithm>

#include "common/units/Units.h"
#include "connection/app/hosting/BinderoSettings.h"
#include "platform/ui/Dialog.h"

namespace UnitForm {
enum : int { Form = 50158, MetricUnits = 50168, ImperialUnits = 50169 };
}
namespace O86VersionForm {
enum : int { Form = 180, Edition2009 = 198, Edition2014 = 199, Edition2019 = 200 };
}

class CUnitDialog : public CDialog {
 public:
  CUnitDialog(CWnd* parent, UNIT_SYSTEM units) : CDialog(UnitForm::Form, parent), place_(units == Metric ? 0 : 1) {}
  UNIT_SYSTEM GetUnits() const { return place_ == 0 ? Metric : Imperial; }

 protected:
  void DoDataExchange(CDataExchange& exchange) override { exchange.Radio(UnitForm::MetricUnits, place_); }

 private:
  int place_;
};

class CO86VersionDialog : public CDialog {
 public:
  CO86VersionDialog(CWnd* parent, int year)
      : CDialog(O86VersionForm::Form, parent),
        place_(static_cast<int>(std::ranges::find(years_, year) - years_.begin())) {}
  int GetYear() const { return years_.at(place_); }

 protected:
  void DoDataExchange(CDataExchange& exchange) override { exchange.Radio(O86VersionForm::Edition2009, place_); }

 private:
  const std::vector<int> years_ = BinderoSettings::ListO86Editions();  // in the order of the buttons
  int place_;
};
