#pragma once
// The dialogs of floors and I-joists. They edit a copy until OK and need no document: both the form of a beam and the
// design groups of a concept can open them.
#include "common/ui/BoundField.h"
#include "memberapp/choices/floors/FloorDraft.h"
#include "platform/ui/Dialog.h"
#include "platform/ui/Help.h"

// The base of the dialogs in this file. Describe returns what the controls show, and Apply takes over an entry.
class WSFieldDialog : public CDialog {
 protected:
  bool OnHelpInfo(int) override { return ShowHelp("supports"); }
  WSFieldDialog(int form, CWnd* parent);
  virtual FieldStates Describe() const = 0;
  virtual Refusal Apply(const FieldEntry& entry) = 0;
  virtual bool Accept() = 0;  // called at OK; false keeps the dialog open

  void ShowFields() { fields_.Show(); }
  bool CommitFields() { return fields_.Commit(); }
  bool OnInitDialog() override;
  void OnOK() override;

 private:
  BoundFields fields_{*this};
};

// Edits the program's library of floor assemblies, or the joist's own sheathing. OK saves the library, updates the open
// documents (FloorUser.h), and gives the joist the floor that is shown.
class WSFloorDlg : public WSFieldDialog {
 public:
  WSFloorDlg(WIJoist& joist, const IJoistOwner& owner, CWnd* parent);
  // Return, after OK, whether the list of floors has changed, and which floor was shown last.
  bool HaveFloorsChanged() const { return floorsChanged_; }
  const WFloor& GetCurrentFloor() const { return draft_.GetCurrentFloor(); }

 private:
  FieldStates Describe() const override { return draft_.Describe(); }
  Refusal Apply(const FieldEntry& entry) override { return draft_.Apply(entry); }
  bool Accept() override;
  bool OnInitDialog() override;

  WIJoist& joist_;
  const IJoistOwner owner_;
  FloorDraft draft_;
  bool floorsChanged_ = false;
};

class WSIJoistDlg : public WSFieldDialog {
 public:
  WSIJoistDlg(WIJoist& joist, const IJoistOwner& owner, const WGravityDesignSettings& settings, CWnd* parent);

  // Called when the user presses the button for the floor assembly, but the design uses none. Has to open the details
  // of the member or of the design group instead.
  std::function<void()> editMemberDetails;
  bool HasChanged() const { return changed_; }

 private:
  FieldStates Describe() const override;
  Refusal Apply(const FieldEntry& entry) override;
  bool Accept() override;
  void OnEditFloorTypes();

  WIJoist& source_;
  WIJoist working_;
  const IJoistOwner owner_;
  const bool byAssembly_;
  bool changed_ = false;
};

class WReinforcementDlg : public WSFieldDialog {
 public:
  WReinforcementDlg(WReinforcement& reinforcement, CWnd* parent);
  bool HasChanged() const { return changed_; }

 private:
  FieldStates Describe() const override;
  Refusal Apply(const FieldEntry& entry) override;
  bool Accept() override;
  bool OnInitDialog() override;

  WReinforcement& source_;
  WReinforcement working_;
  bool changed_ = false;
};
