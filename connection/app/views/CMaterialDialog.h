#pragma once
// The panel for the input of members. It shows the fields that JointMemberInput
// describes, and passes the user's entries on.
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
  void ConvertUnits();  // shows all fields again after a change of units or O86 edition
  void PointToMissingInput();
  bool HasTypedEntry() const;  // true: the user is still typing a text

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
