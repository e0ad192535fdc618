// Bearing lengths: the length of a member that rests on each support.
#include <algorithm>

#include "common/edition/CustomerOptions.h"
#include "common/edition/EditionTraits.h"
#include "common/settings/GravityDesignSettings.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "member/model/DesignCases.h"
#include "member/model/WSupportingMember.h"
#include "member/results/WDesign.h"

namespace {

float UnknownBearing() {
  return ToInternalLength(5.5f, Imperial, Scale::Inch);
}
bool IsGiven(float length) {
  return length > DefaultTolerance;
}

// Returns a value of the last design for each support. Returns nothing if a span has been added or removed since,
// because the supports are different then.
template <class Field>
std::optional<PerSupport> ReadDesign(const WMember& member, Field length) {
  const MemberDesignData* design = member.GetDesignResults(WDesignResults::Governing);
  if (!design || std::ssize(design->bearing.supports) != member.GetSpanCount() + 1) return {};
  PerSupport lengths{};
  std::ranges::transform(design->bearing.supports, lengths.begin(), length);
  return lengths;
}

}  // namespace

PerSupport WMember::GetEnteredBearingLengths() const {
  PerSupport lengths{};
  for (int i = 0; i <= data.spanCount; ++i)
    if (const WSupportingMember* at = GetSupportAt(i); at && (IsEndSupport(i) || !IsConnection(i)))
      lengths[i] = at->support.bearingLength;
  return lengths;
}

std::optional<PerSupport> WMember::GetRequiredBearingLengths() const {
  return ReadDesign(*this, &BearingResults::Support::requiredLength);
}
std::optional<PerSupport> WMember::GetDesignBearingLengths() const {
  std::optional<PerSupport> lengths = ReadDesign(*this, &BearingResults::Support::length);
  if (!lengths) return {};
  // If the user entered no length for a support, the checks may have used the minimum length from the settings. Design
  // spans don't depend on this minimum, so it is replaced here by the length that the loads need.
  const PerSupport entered = GetEnteredBearingLengths();
  const auto& supports = GetDesignResults(WDesignResults::Governing)->bearing.supports;
  for (int i = 0; i <= data.spanCount; ++i)
    if (supports[i].lengthGovernedBy == BearingGovernedBy::GivenLength && entered[i] == BearingLength::Unknown)
      (*lengths)[i] = supports[i].requiredLength;
  return lengths;
}

bool WMember::UsesDefaultBearing(int support) const {
  if (IsColumnLike() || IsFreeEnd(support)) return false;
  if (support > data.spanCount || data.spanCount == 0) return true;
  const WSupportingMember* at = GetSupportAt(support);
  return at && at->support.bearingChanged;
}

void WMember::SetDefaultBearingFlags(bool changed) {
  if (IsColumnLike()) return;
  for (const auto& at : data.supportingMembers) at->support.bearingChanged = changed;
}

PerSupport WMember::GetBearingLengths() const {
  const PerSupport entered = GetEnteredBearingLengths();
  const auto required = GetRequiredBearingLengths();
  PerSupport lengths{};
  for (int i = 0; i <= data.spanCount; ++i) {
    if (IsGiven(entered[i]))
      lengths[i] = entered[i];
    else if (data.spanCount > 0 && IsConnection(i))
      lengths[i] = 0;
    else if (required && !UsesDefaultBearing(i))
      lengths[i] = (*required)[i];
    else if (!IsFreeEnd(i))
      lengths[i] = UnknownBearing();
  }
  return lengths;
}

std::array<bool, MaxSupports> WMember::GetUnknownBearings() const {
  const PerSupport entered = GetEnteredBearingLengths();
  const bool hasRequired = GetRequiredBearingLengths().has_value();
  std::array<bool, MaxSupports> unknown{};
  for (int i = 0; i <= data.spanCount; ++i)
    unknown[i] = !IsFreeEnd(i) && !IsConnection(i) && !IsGiven(entered[i]) && (!hasRequired || UsesDefaultBearing(i));
  return unknown;
}
bool WMember::AreBearingLengthsKnown() const {
  const auto unknown = GetUnknownBearings();
  return std::ranges::find(unknown, true) == unknown.end();
}

float WMember::GetFirstSupportHalfWidth(bool ignoreDesign) const {
  const auto design = GetDesignBearingLengths();
  return (design && !ignoreDesign ? (*design)[0] : GetBearingLengths()[0]) / 2;
}
float WMember::GetLastSupportHalfWidth(bool ignoreDesign) const {
  const auto design = GetDesignBearingLengths();
  return (design && !ignoreDesign ? *design : GetBearingLengths())[data.spanCount] / 2;
}
float WMember::GetLeftOverhang(bool ignoreDesign) const {
  return GetBearingLengths()[0] - GetFirstSupportHalfWidth(ignoreDesign);
}
float WMember::GetRightOverhang(bool ignoreDesign) const {
  return GetBearingLengths()[data.spanCount] - GetLastSupportHalfWidth(ignoreDesign);
}

float WMember::GetShearSectionDistance(bool atEnd, int span, const MemberDesignData& design, bool useWidth) const {
  const SectionEntry* section = GetSection();
  if (IsSteel() || !section) return 0;
  float depth = section->d;
  if (IsCanada() && GetLoadedFace() == LoadedFace::Depth) depth = GetPlyWidth();
  const float angle = GetSectionAngle(*this);
  if (AreEqual(angle, 90) || (useWidth && IsCanada()))
    depth = section->b;
  else if (IsUSA() && angle > 0.001f)
    depth = std::min(section->b, section->d);

  const int support = span + (atEnd ? 1 : 0);
  const auto designed = [&](int i) {
    return i < std::ssize(design.bearing.supports) ? design.bearing.supports[i].length : 0;
  };
  const float bearing = IsEndSupport(support) || GetMaterialType() == MaterialType::IJoist
                            ? designed(support)
                            : GetBearingLengths()[support];
  const float length = GetSpanLength(span);
  const float limit = GetSpanKind(span) == SpanKind::Ordinary ? length / 2 : length;
  return std::min(depth + bearing / 2 - GetNotchDepthAt(support), limit);
}

// Returns the minimum length in the settings, unless the edition or the material has another one.
float WMember::GetMinimumBearingLength(int support, const WGravityDesignSettings& settings) const {
  if (IsConnection(support)) return 0;
  const CustomerOptions& customer = GetEdition();
  const bool atEnd = IsEndSupport(support);
  const bool fixed = customer.leastBearingAlways;
  float inches = 0;
  switch (data.databaseType) {
    case DatabaseType::Beam:
      if (fixed)
        inches = !atEnd ? 7.5f : IsUSA() ? 3.0f : 3.5f;
      else if (customer.bearingLengthRule == 0)
        inches = atEnd ? 1.5f : 3.0f;
      break;
    case DatabaseType::Joist:
      if (fixed || customer.bearingLengthRule == 1) inches = atEnd ? 1.5f : 3.5f;
      break;
    case DatabaseType::Column:
    case DatabaseType::Wall: return 0;
    default: break;
  }
  if (IsSlab() && !IsColumnLike() && atEnd && EditionHas(EditionTrait::OwnPanels)) inches = 1.5f;
  if (customer.defaultBearingLength != 0) inches = customer.defaultBearingLength;
  const ProductCode product = GetProductCode();
  const bool pinnedTruss = product == ProductCode::PinnedTruss || product == ProductCode::PinnedTapered ||
                           product == ProductCode::PinnedRidged;
  if (pinnedTruss && customer.defaultBearingLength != 0) inches = atEnd ? 2.0f : 3.0f;
  if (inches != 0) return ToInternalLength(inches, Imperial, Scale::Inch);
  return atEnd ? settings.MinBearingLengthExterior : settings.MinBearingLengthInterior;
}
