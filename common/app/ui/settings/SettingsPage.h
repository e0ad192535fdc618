#pragma once
// What the pages of every program's settings sheet have in common. They edit one copy of all settings, which counts
// only after OK.
#include <algorithm>
#include <functional>
#include <vector>

#include "common/settings/WSSettings.h"
#include "platform/ui/PropertySheet.h"

// Pages that all programs have; each adds its own bits.
namespace SettingsPage {
enum : unsigned { Company = 0x1, Project = 0x2, Format = 0x8 };
}

namespace SettingsForm {
enum : int { SaveAsDefault = 1348, Reset = 1464 };
}

// The part of a sheet's draft that its pages share.
struct EditedSettings {
  WSSettings& settings;
  unsigned& savedAsDefault;  // bits of SettingsPage
  bool hasDocument = false;  // without one, what is not saved as default would be lost
  std::function<void(UNIT_SYSTEM former)> followUnitSystem = {};
};

// A page shows the draft whenever it comes to the front, and writes into it when it is left.
class WSSettingsPage : public CPropertyPage {
 protected:
  WSSettingsPage(int form, unsigned bit, EditedSettings edited, bool savesAtFirst = false);

  virtual void Exchange(CDataExchange& exchange) = 0;
  virtual void ShowRules() {}  // what is shown, enabled and captioned, by the draft
  virtual void Reset() {}      // the page's part of the draft
  // A change of this control is taken at once, `follow` draws what follows from it, and the page is shown anew.
  void OnChoice(int control, Notify what, std::function<void()> follow = {});
  void ShowDraft();
  void ShowDlgItems(std::initializer_list<int> controls, bool show);

  // The entries of a list, or the buttons of a group, stand for these values. Another value shows none, and stays.
  template <class T>
  static void ExchangeIndex(CDataExchange& exchange, int control, T& value, const std::vector<T>& values) {
    ExchangePlace(exchange, &CDataExchange::Index, control, value, values);
  }
  template <class T>
  static void ExchangeRadio(CDataExchange& exchange, int firstControl, T& value, const std::vector<T>& values) {
    ExchangePlace(exchange, &CDataExchange::Radio, firstControl, value, values);
  }

  void OnSetActive() override;
  void OnOK() override;
  std::string GetHelpTopic() const override { return "settings"; }

  EditedSettings edited_;
  WSSettings& settings_;  // the draft's

 private:
  void DoDataExchange(CDataExchange& exchange) final;
  template <class T>
  static void ExchangePlace(CDataExchange& exchange, void (CDataExchange::*how)(int, int&), int control, T& value,
                            const std::vector<T>& values) {
    const auto found = std::find(values.begin(), values.end(), value);
    int place = found == values.end() ? -1 : static_cast<int>(found - values.begin());
    (exchange.*how)(control, place);
    if (exchange.saving && place >= 0) value = values.at(place);
  }

  unsigned bit_;
  bool saveAsDefault_;
};
