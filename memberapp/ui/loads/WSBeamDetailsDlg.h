#pragma once
// The dialog for the details of a member: the floor around it, or its fire resistance. It edits a copy until OK.
#include <memory>

#include "common/settings/WSSettings.h"
#include "common/ui/BoundField.h"
#include "memberapp/choices/MemberInput.h"
#include "platform/ui/Dialog.h"

class WSMemberDoc;

class WSBeamDetailsDlg : public CDialog {
 public:
  explicit WSBeamDetailsDlg(WSMemberDoc& document);
  // Edits a joist that represents a design group of a concept. After IDOK the caller copies the floor from the joist,
  // and marks the document of the `settings` as changed.
  WSBeamDetailsDlg(WMember& member, WSSavedSettings& settings);
  ~WSBeamDetailsDlg() override;

 protected:
  bool OnInitDialog() override;
  void OnOK() override;
  bool OnHelpInfo(int control) override;

 private:
  WSBeamDetailsDlg(WMember& member, WSSavedSettings& settings, WSMemberDoc* document);
  MemberInput GetInput();
  void OnSaveAsDefaults();

  WSMemberDoc* document_;  // null if the dialog is for a design group
  WMember& member_;
  WSSavedSettings& settings_;
  const InputSubject& subject_;
  std::unique_ptr<WMember> edited_;
  WSSavedSettings editedSettings_;
  InputSelection selection_;
  BoundFields fields_{*this};
};

using WSColumnDetailsDlg = WSBeamDetailsDlg;  // one dialog, whose fields depend on the member
