#pragma once
// The input forms of beam and column documents.
#include "memberapp/ui/app/MemberViews.h"
#include "memberapp/ui/inputbase/WLMemberInputView.h"

class WSMemberView : public WLMemberInputView, public MemberInputPane {
 public:
  void OnInitialUpdate() override;
  void OnUpdate(CView* sender, int hint, CObject* object) override;
  void OnActivateView(bool activate, CView* activated, CView* deactivated) override;
  bool CommitEntries() override { return CommitFields(); }

 protected:
  bool OnHelpInfo(int control) override;
  WSMemberView(int form, int changeHint);
  MemberInput GetInput() override;
  WSSettings GetSettings() const override;
  void SetModified() override;
  virtual int GetStatusText() = 0;

 private:
  void ShowPrompt();
  void OnProjectText();
  void OnProjectLine();

  const int changeHint_;
  bool bound_ = false;
};

class WSBeamView : public WSMemberView {
 public:
  WSBeamView();
  bool CommitEntries() override;

 protected:
  int GetStatusText() override;

 private:
  void OnSpanText();
  void OnSpanClicked();
};

class WSColumnView : public WSMemberView {
 public:
  WSColumnView();
  bool HasTypedLength() const override;

 protected:
  int GetStatusText() override;
};
