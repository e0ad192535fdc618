#include "member/results/MemberDesignData.h"

#include <algorithm>

#include "common/errors/ErrorCodes.h"

bool DesignMessage::NeedsWarning() const {
  return code == ErrorCode::Unspecified || code == ErrorCode::NoHangerFits || code == ErrorCode::GradeNotInSize;
}

CriticalPlaces& MemberDesignData::Critical(int entry) {
  if (entry >= static_cast<int>(critical.size())) critical.resize(entry + 1);
  return critical[entry];
}

void MemberDesignData::AddMessage(int code, const std::string& text) {
  for (const DesignMessage& each : messages)
    if (each.code == code && each.text == text) return;
  messages.push_back({code, text});
}

std::string MemberDesignData::FindMessage(int code) const {
  const auto found = std::ranges::find(messages, code, &DesignMessage::code);
  return found == messages.end() ? "" : found->text;
}
