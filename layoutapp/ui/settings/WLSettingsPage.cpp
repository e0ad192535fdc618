#include "layoutapp/ui/settings/WLSettingsPage.h"

#include "building/structure/WStructure.h"
#include "layoutapp/document/SettingsParts.h"
#include "layoutapp/ui/settings/SettingPrompts.h"
#include "platform/core/AskUser.h"
#include "platform/core/StringTable.h"
#include "platform/ui/Controls.h"

// Tells the user what a change of units means: an existing drawing keeps its size.
static void TellOfUnits(const LayoutSettingsDraft& draft, UNIT_SYSTEM former) {
  enum : int { OtherUnits = 20454, DrawnKeepsSize = 20455, NewBuildings = 20456 };
  if (draft.settings.format.UnitSystem == former) return;
  const bool drawn = draft.structure && !draft.structure->blocks.IsEmpty();
  TellUser(LoadText(OtherUnits) + " " + LoadText(drawn ? DrawnKeepsSize : NewBuildings), Severity::Information);
}

EditedSettings ShareDraft(LayoutSettingsDraft& draft) {
  return {.settings = draft.settings,
          .savedAsDefault = draft.savedAsDefault,
          .hasDocument = draft.structure != nullptr,
          .followUnitSystem = [&draft](UNIT_SYSTEM former) {
            if (draft.gridOfBuilding <= 0) FollowUnits(draft.settings, former);
            TellOfUnits(draft, former);
          }};
}

WLSettingsPage::WLSettingsPage(int form, unsigned part, LayoutSettingsDraft& draft, SettingRows rows,
                               FindFault findFault)
    : WSSettingsPage(form, part, ShareDraft(draft), /*savesAtFirst=*/part == SettingsPart::Options),
      form_(form),
      part_(part),
      draft_(draft),
      rows_(std::move(rows)),
      findFault_(findFault) {
  fields_.Add({.describe = [this] { return Describe(rows_, draft_); },
               .apply = [this](const FieldEntry& entry) { return Apply(rows_, draft_, entry); }});
}

bool WLSettingsPage::OnInitDialog() {
  ShowSettingPrompts(*this, form_);
  return WSSettingsPage::OnInitDialog();
}

bool WLSettingsPage::OnKillActive() {
  if (!fields_.Commit()) return false;
  if (const std::optional<SettingFault> fault = findFault_ ? findFault_(draft_) : std::nullopt) {
    TellUser(fault->reason);
    Control<CWnd>(fault->control).SetFocus();
    return false;
  }
  return WSSettingsPage::OnKillActive();
}

void WLSettingsPage::Reset() {
  draft_.Reset(part_);
}
