#include "building/framing/SharedFrame.h"

SharedFrame::SharedFrame(const WFrame& first) {
  if (first.GetMemberModel()) member.emplace(*first.GetMemberModel());
  TakeShared(*this, first);
  for (int side : {0, 1}) TakeShared(sides[side], first.sides[side]);
}

void SharedFrame::Keep(const WFrame& other) {
  if (member && other.GetMemberModel()) member->Keep(*other.GetMemberModel());
  KeepShared(*this, other);
  for (int side : {0, 1}) KeepShared(sides[side], other.sides[side]);
}

void SharedFrame::ApplyTo(WFrame& frame) const {
  if (member && frame.GetMemberModel()) member->ApplyTo(*frame.GetMemberModel());
  ApplyShared(*this, frame);
  for (int side : {0, 1}) ApplyShared(sides[side], frame.sides[side]);
}
