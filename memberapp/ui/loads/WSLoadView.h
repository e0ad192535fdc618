#pragma once
// The load input of beam and column documents in its two forms: docked in the member's frame, or as a dialog. What it
// offers and refuses is decided in memberapp/choices/loads.
#include "common/settings/WSSettings.h"
#include "common/ui/BoundField.h"
#include "memberapp/choices/loads/LoadInput.h"
#include "memberapp/ui/app/MemberViews.h"
#include "platform/ui/Dialog.h"
#include "platform/ui/Help.h"
#include "platform/ui/View.h"

template <class Host>
class WSLoadViewCommon : public Host {
 protected:
  bool OnHelpInfo(int) override { return ShowHelp("loads"); }
  explicit WSLoadViewCommon(int form);
  virtual WSMemberDoc& GetMemberDoc() = 0;
  // Returns the view that contains this form, or null if the form is a dialog. After a change the document updates all
  // views except this one, which already shows the change.
  virtual CView* GetSender() { return nullptr; }

  // Fills the form when it opens, and when the user chooses another page.
  void FillControls();
  void Refresh();  // updates the form after a change that was made elsewhere
  void FollowSettings();
  // Stores what the user has typed but not confirmed. Returns false if an entry is refused. Also returns false if the
  // row for a new load contains values and the user, who is asked about them, wants to add this load first.
  bool CommitAll();
  bool MayLeaveOutEntry();
  // Adds the typed load if the focus is in one of its fields.
  void OnEnterKey();

  static constexpr int EntryRow[] = {LoadForm::Name,           LoadForm::Type,        LoadForm::Distribution,
                                     LoadForm::FirstValue,     LoadForm::SecondValue, LoadForm::FirstLocation,
                                     LoadForm::SecondLocation, LoadForm::Pattern};

 private:
  LoadInput GetInput();
  void Show();
  Refusal Apply(const LoadSubject& subject, const FieldEntry& entry);
  void Conclude(const LoadInput& input);
  void Press(int button);
  void GoTo(int control);

  void OnRepeatingPointLoad();
  void OnSaveDefaultLoads();
  void OnSaveDefaultOptions();
  void OnResetOriginalOptions();
  void OnApplyToConcept();
  void ShareImportance(LoadInput& input);
  bool ConfirmOptions(int question);

  BoundFields fields_{*this};
  LoadDraft draft_;
  WSSettings settings_;  // settings, such as units, under which the load in `draft_` was typed
  std::vector<std::string> columns_;
  int nextControl_ = 0;
};

class WSBeamLoadView : public WSLoadViewCommon<CFormView>, public MemberInputPane {
 public:
  WSBeamLoadView();
  void OnInitialUpdate() override;
  void OnUpdate(CView* sender, int hint, CObject* object) override;
  void OnActivateView(bool activate, CView* activated, CView* deactivated) override;
  bool CommitEntries() override { return CommitAll(); }

 protected:
  explicit WSBeamLoadView(int form);
  WSMemberDoc& GetMemberDoc() override;
  CView* GetSender() override { return this; }

 private:
  std::optional<LoadPage> page_;  // the page that is shown
};

class WSColumnLoadView : public WSBeamLoadView {
 public:
  WSColumnLoadView();
};

// The dialog in which the user enters the loads of a member. Beams and columns have the same one.
class WSLoadViewModal : public WSLoadViewCommon<CDialog> {
 public:
  explicit WSLoadViewModal(WSMemberDoc& document);

 protected:
  WSMemberDoc& GetMemberDoc() override { return document_; }
  bool OnInitDialog() override;
  void OnOK() override;
  void OnCancel() override;

 private:
  void OnDock();

  WSMemberDoc& document_;
};
