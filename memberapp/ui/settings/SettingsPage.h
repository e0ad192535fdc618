#pragma once
// What the pages of the settings sheet share: one copy of all settings, which counts only after OK.
#include <algorithm>
#include <optional>
#include <vector>

#include "common/settings/WSSettings.h"
#include "memberapp/ui/settings/ConceptViewDraft.h"
#include "platform/ui/PropertySheet.h"

class WMember;

namespace SettingsPage {
enum : unsigned {
  Company = 0x1,
  Project = 0x2,
  Preferences = 0x4,
  Format = 0x8,
  View = 0x40,
  Notes = 0x80,
  Design = 0x100,
  Defaults = 0x200,
  All = 0x7FF
};
}

namespace SettingsForm {
enum : int { SaveAsDefault = 1348, Reset = 1464 };
}

struct SettingsDraft {
  WSSettings settings;
  bool hasDocument = false;                   // without one, what is not saved as default would be lost
  bool singlePlyWidthOnly = false;            // the plies of the document's column do not act together
  bool newProject = false;                    // the project page asks for the file of one
  std::optional<ConceptViewDraft> view = {};  // while a concept is open
  std::string projectPath = {};
  int maxOpenFiles = 10;
  unsigned savedAsDefault = 0;  // bits of SettingsPage

  // The settings that a member holds itself.
  void TakeFromMember(const WMember& member);
  void FollowUnitSystem(UNIT_SYSTEM former);  // viewing area and snap become round numbers of the new one
};

// Viewing area and snap become round numbers of the other units.
ConceptViewOptions ConvertViewOptions(ConceptViewOptions options, UNIT_SYSTEM former, UNIT_SYSTEM now);

// The values of the design settings that stand on the page of default values.
void CopyDefaultPageValues(const WGravityDesignSettings& from, WGravityDesignSettings& to);

// A page shows the draft whenever it comes to the front, and writes into it when it is left.
class WSSettingsPage : public CPropertyPage {
 protected:
  WSSettingsPage(int form, unsigned bit, SettingsDraft& draft, bool savesAtFirst = false);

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

  SettingsDraft& draft_;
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
