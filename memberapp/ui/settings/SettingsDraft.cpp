#include "memberapp/ui/settings/SettingsDraft.h"

#include <cmath>

#include "common/units/UnitConversion.h"
#include "member/model/DesignCases.h"
#include "member/model/wmember/WMember.h"

SettingsDraft::operator EditedSettings() {
  return {.settings = settings,
          .savedAsDefault = savedAsDefault,
          .hasDocument = hasDocument || newProject,
          .followUnitSystem = [this](UNIT_SYSTEM former) { FollowUnitSystem(former); }};
}

void SettingsDraft::TakeFromMember(const WMember& member) {
  settings.gravity.BendRatio = member.data.kbThreshold;
  settings.gravity.TemperatureFactor = static_cast<int>(member.data.temperature);
  if (!member.IsColumnLike()) {
    settings.gravity.SpanType = static_cast<int>(member.data.spanType);
    settings.gravity.UnknownBearingType = static_cast<int>(member.data.unknownBearingRule);
  }
  singlePlyWidthOnly = HasLoosePlies(member);
}

void SettingsDraft::FollowUnitSystem(UNIT_SYSTEM former) {
  if (view) view->options = ConvertViewOptions(view->options, former, settings.format.UnitSystem);
}

ConceptViewOptions ConvertViewOptions(ConceptViewOptions options, UNIT_SYSTEM former, UNIT_SYSTEM now) {
  if (now == former) return options;
  const auto longUnit = [](UNIT_SYSTEM system) { return system == Metric ? Scale::Metre : Scale::Foot; };
  const auto rounded = [&](float stored, float steps) {
    return std::max(std::round(FromInternalLength(stored, now, longUnit(now)) * steps), 1.0f) / steps;
  };
  for (float* area : {&options.WorkAreaX, &options.WorkAreaY})
    *area = ToInternalLength(rounded(*area, 1), now, longUnit(now));
  for (float* snap : {&options.SnapX, &options.SnapY})  // rounded to centimetres or inches
    *snap = rounded(ToInternalLength(*snap, former, longUnit(former)), now == Metric ? 100 : 12);
  return options;
}

void CopyDefaultPageValues(const WGravityDesignSettings& from, WGravityDesignSettings& to) {
  to.MinBearingLengthExterior = from.MinBearingLengthExterior;
  to.MinBearingLengthInterior = from.MinBearingLengthInterior;
  to.MinBearingLengthInDesignSpan = from.MinBearingLengthInDesignSpan;
  to.DefaultEccentricity = from.DefaultEccentricity;
}

void CopyValuesOfOtherForms(const WGravityDesignSettings& from, WGravityDesignSettings& to) {
  CopyDefaultPageValues(from, to);
  to.ResidentialUse = from.ResidentialUse;
  to.SpanType = from.SpanType;
  to.UnknownBearingType = from.UnknownBearingType;
  to.TotalDeflectionFactor = from.TotalDeflectionFactor;
  to.CaliforniaDsaCheck = from.CaliforniaDsaCheck;
}
