#pragma once
// What the pages of the settings dialog have in common in all programs. The pages edit a copy of all settings,
// which replaces the settings only after OK.
#include <algorithm>
#include <functional>
#include <vector>

#include "common/settings/WSSettings.h"
#include "platform/ui/PropertySheet.h"

// Pages that all programs have. Each program adds bits for its own pages.
namespace SettingsPage {
enum : unsigned { Company = 0x1, Project = 0x2, Format = 0x8 };
}

namespace SettingsForm {
enum : int { SaveAsDefault = 1348, Reset = 1464 };
}

// The copy of the settings that all pages edit.
struct EditedSettings {
  WSSettings& settings;
  unsigned& savedAsDefault;  // pages whose settings become defaults: bits of SettingsPage
  bool hasDocument = false;  // false: no document is open, so only settings that are saved as default are kept
  std::function<void(UNIT_SYSTEM former)> followUnitSystem = {};
};

// A page shows the copy each time it is opened, and writes into it when the user leaves the page.
class WSSettingsPage : public CPropertyPage {
 protected:
  // `savesAtFirst`: "Save as default" is ticked at first, because no document stores the settings of this page.
  WSSettingsPage(int form, unsigned bit, EditedSettings edited, bool savesAtFirst = false);

  virtual void Exchange(CDataExchange& exchange) = 0;
  virtual void ShowRules() {}  // shows, enables and captions controls, depending on the copy
  virtual void Reset() {}      // resets the settings of this page
  // Takes a change of this control immediately. Then `follow` changes the settings that
  // depend on it, and the page is shown again.
  void OnChoice(int control, Notify what, std::function<void()> follow = {});
  void ShowDraft();
  void ShowDlgItems(std::initializer_list<int> controls, bool show);

  // Connects the entries of a list, or the buttons of a group, with these values. If the present value isn't among
  // them, no entry is selected and the value is kept.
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
  WSSettings& settings_;  // the settings in `edited_`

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
