#pragma once
// The answer of an operation that changes the plan. A refused one has changed nothing.
#include <string>

#include "common/loads/LoadRecord.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

struct [[nodiscard]] PlanEdit {
  int slot = NoSlot;     // of the record that was made or changed
  std::string refusal;   // the whole message for the user; empty when it was done
  std::string notice{};  // what the user must look after himself now that it is done

  static PlanEdit Done(int slot = NoSlot) { return {slot, {}}; }
  static PlanEdit Refused(std::string reason) { return {NoSlot, std::move(reason)}; }
  template <class... A>
  static PlanEdit Refused(int text, const A&... arguments) {
    return Refused(Format(LoadText(text), arguments...));
  }
  explicit operator bool() const { return refusal.empty(); }
};
