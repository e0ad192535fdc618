#pragma once
// The base of all forms in which one member is entered. What the controls show
// and accept is decided in memberapp/choices.
#include "common/ui/BoundField.h"
#include "common/ui/WLInputView.h"
#include "memberapp/choices/MemberInput.h"
#include "memberapp/ui/inputbase/ExposedSidesSketch.h"

class WLMemberInputView : public WLInputView {
 public:
  using WLInputView::WLInputView;

 protected:
  virtual MemberInput GetInput() = 0;
  virtual WSSettings GetSettings() const = 0;  // returns settings with the units in which the form shows numbers

  // Connects the controls to the functions that fill them and take over entries.
  // Has to be called when the form is built.
  void BindSubjects(std::span<const InputSubject> subjects);
  void ShowMember();
  bool CommitFields() { return fields_.Commit(); }
  // Takes an entry as if the user had made it in a control.
  void Enter(const FieldEntry& entry);
  // Updates the form after a change that was made elsewhere.
  void Follow(MemberChange change);

 private:
  Refusal Apply(const InputSubject& subject, const FieldEntry& entry);
  void Conclude(const MemberInput& input);

  BoundFields fields_{*this};
  ExposedSidesSketch sketch_;
};
