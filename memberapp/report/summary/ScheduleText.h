#pragma once
// Headings and numbers of the schedules of openings and fasteners.
#include "common/units/Units.h"
#include "memberapp/report/ReportText.h"
#include "platform/core/Text.h"

inline const char* GetDurationSymbol() {
  return IsCanada() ? "KD" : "CD";
}
inline std::string Decimal(ReportUnit unit, float value, int decimals) {
  return Format("%.*f", decimals, InReportUnit(unit, value));
}
inline std::string WithUnit(std::string_view heading, ReportUnit unit) {
  return Format("%s(%s)", heading, GetUnitText(unit));
}
