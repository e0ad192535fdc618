#include "memberapp/ui/inputbase/WLMemberInputView.h"

#include "common/settings/WSSettings.h"
#include "member/model/wmember/WMember.h"
#include "memberapp/choices/InputControls.h"
#include "platform/ui/Controls.h"

void WLMemberInputView::BindSubjects(std::span<const InputSubject> subjects) {
  for (const InputSubject& subject : subjects)
    fields_.Add({.describe = [this, &subject] { return subject.describe(GetInput()); },
                 .apply = [this, &subject](const FieldEntry& entry) { return Apply(subject, entry); }});
  if (CWnd* place = GetDlgItem(FireForm::Sketch)) sketch_.CreateCanvas(*place);
}

void WLMemberInputView::ShowMember() {
  const AppliedSettings applied(GetSettings());
  fields_.Show();
  sketch_.Show(GetInput().GetMember());
}

void WLMemberInputView::Enter(const FieldEntry& entry) {
  fields_.Enter(entry);
}

void WLMemberInputView::Follow(MemberChange change) {
  const AppliedSettings applied(GetSettings());
  MemberInput input = GetInput();
  input.Changed(change);
  FollowChanges(input);
  Conclude(input);
}

Refusal WLMemberInputView::Apply(const InputSubject& subject, const FieldEntry& entry) {
  MemberInput input = GetInput();
  if (Refusal refusal = ApplyEntry(input, subject, entry)) return refusal;
  if (subject.changesContent) SetModified();
  sketch_.Show(input.GetMember());
  Conclude(input);
  return {};
}

// Updates the form before a notice is shown, so that the user sees what it is about.
void WLMemberInputView::Conclude(const MemberInput& input) {
  if (input.notices.empty() && !input.nextControl) return;
  ShowMember();
  if (!input.notices.empty()) ShowMessage(input.GetMessage());
  if (CWnd* next = GetDlgItem(input.nextControl)) next->SetFocus();
}
