#include "memberapp/choices/MemberInput.h"

#include <algorithm>

#include "memberapp/document/DefaultMembers.h"
#include "memberapp/document/MemberContent.h"
#include "platform/core/Errors.h"
#include "platform/core/Text.h"

MemberInput::MemberInput(MemberContent& content, const WSSettings& application, InputSelection& selection)
    : content(&content), settings(content.settings), application(application), selection(selection) {}

MemberInput::MemberInput(WMember& member, WSSavedSettings& settings, const WSSettings& application,
                         InputSelection& selection)
    : settings(settings), application(application), selection(selection), member_(&member) {}

WMember& MemberInput::GetMember() {
  return content ? content->GetMember() : *member_;
}
const WMember& MemberInput::GetMember() const {
  return content ? content->GetMember() : *member_;
}

const WMember* MemberInput::GetDefaultMember() const {
  return defaults ? defaults->GetMember(GetMember().data.usage, defaults->GetNewMemberSet()) : nullptr;
}

void MemberInput::Changed(MemberChange change) {
  changes_.set(static_cast<size_t>(change));
  if (change == MemberChange::NewMember) return Changed(MemberChange::Material);
  if (change < MemberChange::Size) Changed(static_cast<MemberChange>(static_cast<int>(change) + 1));
}

void MemberInput::Tell(std::string notice) {
  if (std::ranges::find(notices, notice) == notices.end()) notices.push_back(std::move(notice));
}

std::string MemberInput::GetMessage() const {
  std::string message;
  for (const std::string& notice : notices) message += (message.empty() ? "" : "\n\n") + notice;
  return message;
}

Refusal ApplyEntry(MemberInput& input, const InputSubject& subject, const FieldEntry& entry) {
  if (Refusal refusal = subject.apply(input, entry)) return refusal;
  if (subject.changesContent) FollowChanges(input);
  return {};
}

void FollowChanges(MemberInput& input) {
  for (const InputSubject& subject : GetInputSubjects(input.GetMember()))
    if (subject.follow) subject.follow(input);
}

FieldStates DescribeFields(const MemberInput& input) {
  FieldStates fields;
  for (const InputSubject& subject : GetInputSubjects(input.GetMember()))
    for (FieldState& field : subject.describe(input)) fields.push_back(std::move(field));
  return fields;
}

Refusal EnterField(MemberInput& input, const FieldEntry& entry) {
  for (const InputSubject& subject : GetInputSubjects(input.GetMember()))
    if (FindField(subject.describe(input), entry.control)) return ApplyEntry(input, subject, entry);
  throw SuiteError(Format("The input form has no control %d", entry.control));
}
