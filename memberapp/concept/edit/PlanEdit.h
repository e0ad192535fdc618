#pragma once
// The result of a function that edits the plan. If it refuses, the plan is unchanged.
#include <string>

#include "common/loads/LoadRecord.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

struct [[nodiscard]] PlanEdit {
  int slot = NoSlot;     // slot of the record that was made or changed
  std::string refusal;   // the complete message to the user; empty if the edit was made
  std::string notice{};  // what the user has to check after this edit

  static PlanEdit Done(int slot = NoSlot) { return {slot, {}}; }
  static PlanEdit Refused(std::string reason) { return {NoSlot, std::move(reason)}; }
  template <class... A>
  static PlanEdit Refused(int text, const A&... arguments) {
    return Refused(Format(LoadText(text), arguments...));
  }
  explicit operator bool() const { return refusal.empty(); }
};
