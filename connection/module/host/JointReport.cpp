#include "connection/module/host/JointReport.h"

#include "common/text/CodeTexts.h"
#include "common/units/UnitConversion.h"

void JointReport::Write(int indent, std::string_view text) {
  if (indent > 0) text_.append(indent, ' ');
  text_ += text;
}

void JointReport::Compare(JointCheck check, float ratio) {
  if (seatIsTooLong && check != JointCheck::SeatLength) return;
  const GoverningJointCheck found{check, plates_, ratio};
  if (std::isinf(ratio)) hasInfiniteRatio_ = true;
  if (!std::isfinite(ratio)) return;
  if (ratio > governing_.ratio) governing_ = found;
  if (check >= JointCheck::PlateTension && ratio > governingSteel_.ratio) governingSteel_ = found;
}

std::string JointReport::Stress(float MPa) const {
  return IsMetric() ? Format("%.2f MPa", MPa) : Format("%.1f psi", MegapascalsToPsi(MPa));
}

std::string JointReport::Clause(std::string_view textOf2009) const {
  return settings.IsUS() ? std::string(textOf2009) : RenumberClauses(textOf2009, settings.editionYear);
}
