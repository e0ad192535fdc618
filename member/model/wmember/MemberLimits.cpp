#include "member/model/wmember/MemberLimits.h"

#include <algorithm>
#include <cmath>

#include "common/text/NameList.h"
#include "member/model/wmember/WMemberData.h"
#include "platform/core/Archive.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace MemberLimits {

// The factor by which treatment reduces the strength. We assume that a factor below 0.1 is a slip of the user.
// Earlier versions accepted factors down to 0.01 if another program sent them, so members that already have
// such a factor keep it, and the user is told.
constinit const ValueRange StrengthReduction{.least = 0.1f, .most = 1, .orZero = true, .formerLeast = 0.01f};
constinit const ValueRange DeflectionRatio{.least = 1, .orZero = true, .formerLeast = 0};
constinit const ValueRange BendingRatio{.least = 0, .most = 1};
constinit const ValueRange Percentage{.least = 0, .most = 100};
constinit const ValueRange RatioOfSpans{.least = 0.01f, .most = 100};
constinit const ValueRange ShareOfAreaLoads{.least = 0.1f};
// The effective length factor Ke of a column. It is 0.5 between two fixed ends.
constinit const ValueRange LengthFactor{.least = 0.5f, .most = 1000, .formerLeast = 0.1f};

}  // namespace MemberLimits

namespace {

struct LimitedField {
  const char* name;
  float WMemberChoices::*value;
  const ValueRange& range;
};
const LimitedField limitedFields[] = {
    {"fire-retardant factor", &WMemberChoices::fireRetardantFactor, MemberLimits::StrengthReduction},
    {"incising factor of E", &WMemberChoices::incisingFactorMOE, MemberLimits::StrengthReduction},
    {"incising factor of strength", &WMemberChoices::incisingFactorStrength, MemberLimits::StrengthReduction},
    {"live deflection limit", &WMemberChoices::liveDeflectionLimit, MemberLimits::DeflectionRatio},
    {"total deflection limit", &WMemberChoices::totalDeflectionLimit, MemberLimits::DeflectionRatio},
    {"permanent deflection limit", &WMemberChoices::permanentDeflectionLimit, MemberLimits::DeflectionRatio},
    {"ratio of KB", &WMemberChoices::kbThreshold, MemberLimits::BendingRatio},
    {"sustained live load", &WMemberChoices::creepShare, MemberLimits::Percentage},
    {"ratio of spans", &WMemberChoices::spanRatio, MemberLimits::RatioOfSpans},
    {"share of area loads", &WMemberChoices::areaLoadFraction, MemberLimits::ShareOfAreaLoads},
};

std::string DescribeLimits(const ValueRange& range) {
  const ValueRange any;
  std::string limits = Format("it may be %.4g", range.least);
  limits += range.most < any.most ? Format(" to %.4g", range.most) : " or more";
  return limits + (range.orZero && range.least > 0 ? ", or 0 for none" : "");
}

// True if a value is within its limits. A calculated value may miss a limit by its last digit.
bool IsBetween(double least, double value, double most) {
  constexpr double lastDigit = 1e-5;
  return value >= least - lastDigit * std::fabs(least) && value <= most + lastDigit * std::fabs(most);
}

}  // namespace

bool ValueRange::Admits(double value) const {
  return IsBetween(least, value, most) || (orZero && value == 0);
}

bool ValueRange::AdmittedOnce(double value) const {
  return Admits(value) || IsBetween(formerLeast, value, most);
}

QuantityField LimitedTo(const ValueRange& range, QuantityField field) {
  const ValueRange any;
  if (range.least > any.least) field.atLeast = range.least;
  if (range.most < any.most) field.atMost = range.most;
  return field;
}

std::string FormerValues::Describe() const {
  constexpr int NoLongerTaken = 20051;
  return names.empty() ? "" : Format(LoadText(NoLongerTaken), JoinTexts(names));
}

void CheckRange(const CArchive& archive, const char* name, double value, const ValueRange& range) {
  if (range.Admits(value)) return;
  const std::string text = Format("%s: %.4g", name, value);
  if (!range.AdmittedOnce(value))
    throw ArchiveError(
        ArchiveError::Cause::BadValue,
        Format("The file contains a value outside the permitted range (%s; %s).", text, DescribeLimits(range)));
  auto* former = archive.context.Borrow<FormerValues>();
  if (former && std::ranges::find(former->names, text) == former->names.end()) former->names.push_back(text);
}

void CheckLimits(const CArchive& archive, const WMemberData& data) {
  for (const LimitedField& field : limitedFields) CheckRange(archive, field.name, data.*field.value, field.range);
}
