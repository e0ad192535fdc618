#include "layoutapp/report/ForcesInMembrix.h"

#include "analysis/Importance.h"
#include "common/units/Units.h"
#include "platform/core/Text.h"

namespace {

ImportanceCategory GetCategory(Importance importance) {
  switch (importance) {
    case Importance::Low: return ImportanceCategory::Low;
    case Importance::High:
    case Importance::Hazardous: return ImportanceCategory::High;
    case Importance::PostDisaster: return ImportanceCategory::PostDisaster;
    default: return ImportanceCategory::Normal;
  }
}

// Returns the factor by which Membrix multiplies these loads.
float GetFactor(WMemberLoadType type, ImportanceCategory category) {
  const bool wind = type == WMemberLoadType::Wind;
  if (IsUSA()) return wind ? 0.6f : 0.7f;                            // ASCE 7 2.4
  return (wind ? 1.4f : 1) * GetStrengthImportance(category, type);  // NBC 4.1.3.2
}

}  // namespace

std::string ExplainForcesInMembrix(ForceOrigin origin, Importance importance) {
  const ImportanceCategory category = GetCategory(importance);
  const bool isNormal = IsUSA() || category == ImportanceCategory::Normal;
  if (!origin.wind && (!origin.earthquake || (IsCanada() && isNormal))) return {};  // there is nothing to divide
  const float wind = GetFactor(WMemberLoadType::Wind, category),
              earthquake = GetFactor(WMemberLoadType::Seismic, category);
  std::string text = IsUSA() ? "The forces are at ASD level" : "The forces are factored";
  text += ": in Membrix, enter ";
  if (origin.wind && origin.earthquake)
    text += Format("wind forces divided by %.2f, and seismic forces divided by %.2f", wind, earthquake);
  else
    text += Format("them as %s loads, divided by %.2f", origin.wind ? "wind" : "earthquake",
                   origin.wind ? wind : earthquake);
  if (!isNormal) text += Format(", and choose the importance category %s", GetImportanceName(category));
  return text + ".";
}
