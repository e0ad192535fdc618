#pragma once
// The member input panel: shows what MemberInput describes, and hands it what the user enters.
#include <functional>

#include "common/ui/BoundField.h"
#include "connection/app/input/MemberInput.h"
#include "platform/ui/Dialog.h"

class CKrovelDoc;

class CMaterialDialog : public CDialog {
 public:
  CMaterialDialog(CKrovelDoc& document, std::function<void()> memberSelected);

  int GetSelectedMember() const { return input_.GetSelectedMember(); }
  void SelectMember(int member);
  void ConvertUnits();  // shows the input anew, after the units or the edition of O86 have changed
  void PointToMissingInput();
  bool HasTypedEntry() const;  // a text that the user has not left yet

 protected:
  bool OnInitDialog() override;

 private:
  void OnEntered();
  void OnSelchangeTab();
  void ShowTab();
  void ShowStatusText(int text);

  CKrovelDoc& document_;
  std::function<void()> memberSelected_;
  JointMemberInput input_;
  BoundFields fields_{*this, [this] { OnEntered(); }};
};
