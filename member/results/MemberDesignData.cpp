#include "member/results/MemberDesignData.h"

CriticalPlaces& MemberDesignData::Critical(int entry) {
  if (entry >= static_cast<int>(critical.size())) critical.resize(entry + 1);
  return critical[entry];
}

void MemberDesignData::AddMessage(int code, const std::string& text) {
  for (const DesignMessage& each : messages)
    if (each.code == code && each.text == text) return;
  messages.push_back({code, text});
}
