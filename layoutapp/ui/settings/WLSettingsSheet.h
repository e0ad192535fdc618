#pragma once
#include <functional>
#include <memory>
#include <vector>

#include "layoutapp/choices/settings/LayoutSettingsDraft.h"
#include "layoutapp/document/SettingsParts.h"
#include "platform/ui/PropertySheet.h"

class LayoutWorkspace;
class WLDocument;

// Forms of the pages that all programs have.
namespace SharedSettingForm {
enum : int { Company = 20003, Project = 20004, Format = 20122 };
}

// The settings of Tolvane. The sheet changes nothing itself: after OK, the caller applies the draft.
class WLSettingsSheet : public CPropertySheet {
 public:
  // `startPage`: the page that is shown first, as a bit of SettingsPart.
  WLSettingsSheet(CWnd* parent, LayoutSettingsDraft draft, unsigned startPage);
  const LayoutSettingsDraft& GetDraft() const { return draft_; }
  std::function<bool(const LayoutSettings&)> mayTake = {};  // called at OK; false: the sheet stays open

 protected:
  bool MayAccept() override { return !mayTake || mayTake(draft_.settings); }

 private:
  LayoutSettingsDraft draft_;
  std::vector<std::unique_ptr<CPropertyPage>> pages_;
};

// Shows the settings and applies them to the building, or without a building to the session. Those that are marked
// as default are also stored in the profile.
void EditLayoutSettings(WLDocument* document, unsigned startPage = SettingsPart::Design);

// Selects the standard beam, column and joist area for new ones, as the settings define them.
void ChooseStandardFraming(LayoutWorkspace& workspace, const BuildingDefaults& defaults);
