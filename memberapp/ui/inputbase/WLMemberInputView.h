#pragma once
// The base of every form in which one member is entered. It joins the subjects of memberapp/choices to the controls,
// and holds no rule itself.
#include "common/ui/BoundField.h"
#include "common/ui/WLInputView.h"
#include "memberapp/choices/MemberInput.h"
#include "memberapp/ui/inputbase/ExposedSidesSketch.h"

class WLMemberInputView : public WLInputView {
 public:
  using WLInputView::WLInputView;

 protected:
  virtual MemberInput GetInput() = 0;
  virtual WSSettings GetSettings() const = 0;  // in whose units the form is read and written

  void BindSubjects(std::span<const InputSubject> subjects);  // once the form is built
  void ShowMember();
  bool CommitFields() { return fields_.Commit(); }
  // As if the user had done it to a control.
  void Enter(const FieldEntry& entry);
  // After a change that was made elsewhere.
  void Follow(MemberChange change);

 private:
  Refusal Apply(const InputSubject& subject, const FieldEntry& entry);
  void Conclude(const MemberInput& input);

  BoundFields fields_{*this};
  ExposedSidesSketch sketch_;
};
