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

// The settings of Tolvane, page by page. It changes nothing itself: after OK the caller takes the draft.
class WLSettingsSheet : public CPropertySheet {
 public:
  WLSettingsSheet(CWnd* parent, LayoutSettingsDraft draft, unsigned startPage);  // a bit of SettingsPart
  const LayoutSettingsDraft& GetDraft() const { return draft_; }
  std::function<bool(const LayoutSettings&)> mayTake = {};  // asked at OK; false leads back to the entries

 protected:
  bool MayAccept() override { return !mayTake || mayTake(draft_.settings); }

 private:
  LayoutSettingsDraft draft_;
  std::vector<std::unique_ptr<CPropertyPage>> pages_;
};

// Shows the sheet and takes over what was chosen: in the building, or without one for the session, and what is ticked
// as default in the profile too.
void EditLayoutSettings(WLDocument* document, unsigned startPage = SettingsPart::Design);

// What new beams, columns and joist areas are made from: the standard ones that the settings name.
void ChooseStandardFraming(LayoutWorkspace& workspace, const BuildingDefaults& defaults);
