#include "member/checks/shared/ConnectionFactors.h"

#include <algorithm>

#include "common/units/Units.h"

float GetConnectionServiceFactor(const ServiceConditions& service) {
  // US: an entered factor means that the wood is treated.
  const bool isTreated = (IsUSA() || service.treatment == Treatment::FireRetardant) && service.fireRetardantFactor > 0;
  const float treated = isTreated ? service.fireRetardantFactor : 1;
  if (IsCanada()) return (service.dryService ? 1 : 0.67f) * treated;
  constexpr float dry[] = {1, 0.8f, 0.7f}, wet[] = {1, 0.7f, 0.5f};
  const int temperature = std::clamp(static_cast<int>(service.temperature), 0, 2);
  return (service.dryService ? dry[temperature] : 0.7f * wet[temperature]) * treated;
}

float LimitConnectionDuration(const DesignRun& run, float duration) {
  return IsCanada() ? duration : std::min(duration, run.gravity.IsLRFD() ? 1 : 1.6f);
}
