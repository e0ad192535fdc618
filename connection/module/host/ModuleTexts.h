#pragma once
// The module's own texts (resources/jtv/strings), and the two-line message with which it refuses a connection.
#include <optional>
#include <string>

#include "platform/core/Text.h"

// Returns the text with this number. New texts get numbers by subject: from 1000 on for all joints, from 1200 for bolts
// and lag screws, from 1400 for shear plates, and from 1600 for rivets.
const std::string& ModuleText(int number);

enum class Headline : int {
  FailedDesign = 101,
  InvalidMethod = 137,
  InternalError = 149,
  InvalidMaterials = 154,
  InvalidDetails = 269,
  InvalidGeometry = 677,
  InvalidInput = 1000,
};

struct ModuleMessage {
  Headline headline = Headline::InternalError;
  std::string detail;
};

// Says why a step was refused; empty if the step was done. The first refusal ends a check or a design, as in: if
// (JointRefusal refusal = CheckDetails()) return refusal;
using JointRefusal = std::optional<ModuleMessage>;

template <class... A>
JointRefusal Refuse(Headline headline, int text, const A&... arguments) {
  return ModuleMessage{headline, Format(ModuleText(text), arguments...)};
}
