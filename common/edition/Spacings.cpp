#include "common/edition/Spacings.h"

#include <cmath>

#include "common/base/SetRevert.h"
#include "common/edition/CustomerOptions.h"
#include "common/edition/EditionRules.h"
#include "common/edition/EditionTraits.h"
#include "common/units/Lengths.h"
#include "common/units/UnitConversion.h"
#include "platform/core/Text.h"

namespace {

// Standard spacings of joists and studs, first for Canada and then for the US: a list in inches and one in mm for each.
constexpr int spacings[2][2][5] = {{{12, 16, 24, 32, 48}, {300, 400, 600, 800, 1200}},
                                   {{12, 16, 24, 32, 48}, {305, 406, 610, 813, 1219}}};

constexpr FireRating ratings[] = {
    {45, "45 min"}, {60, "1 h"}, {90, "1.5 h"}, {120, "2 h"}};  // 45 minutes: only in Canada

}  // namespace

int GetSpacingTableEntry(int position, UNIT_SYSTEM system, REGION region) {
  const int row = GetEdition().spacingsOfUS || region != REGION::Canada ? 1 : 0;
  return spacings[row][system][position];
}

int GetStandardSpacingCount() {
  return GetEdition().fiveSpacings ? 5 : 3;
}

float GetDefaultSpacing(Usage usage, MaterialType type) {
  const CustomerOptions& customer = GetEdition();
  if (type == MaterialType::IJoist && usage != Usage::RoofPurlin && usage != Usage::MultiMember)
    for (float own : {customer.defaultJoistSpacing, customer.extraSpacing})
      if (!IsNearZero(own)) return Millimetres(own);
  const int position = usage == Usage::WallStud || usage == Usage::RoofJoist ? 2 : 1;
  // In inches, the spacing is exactly 16 or 24 in, not a rounded number of millimetres.
  if (!IsMetric()) return Inches(static_cast<float>(GetSpacingTableEntry(position, Imperial)));
  return static_cast<float>(GetSpacingTableEntry(position, StoredUnitSystem));
}

float SnapSpacing(float spacing, UNIT_SYSTEM system) {
  if (!IsCanada()) return spacing;
  const UNIT_SYSTEM other = system == Metric ? Imperial : Metric;
  for (int i = 0; i < GetStandardSpacingCount(); ++i) {
    const float standard = ToInternalLength(static_cast<float>(GetSpacingTableEntry(i, other)), other, 1);
    if (std::round(spacing) == std::round(standard))
      return ToInternalLength(static_cast<float>(GetSpacingTableEntry(i, system)), system, 1);
  }
  return spacing;
}

ChoiceList SpacingChoices(MaterialType type, int fewer) {
  const int count = GetEdition().fiveSpacings ? 5 - fewer : 3;
  const float own = Millimetres(GetEdition().extraSpacing);
  // Spacings are written in inches alone, even where other lengths are written in feet and inches.
  const SetRevert inchesAlone(Formats.ImperialLengthStyle, UNITS{1});
  const std::string ownText = FormatLength(
      own, {.length = 1, .precision = IsMetric() ? 0 : 1, .fractions = FRACTION_FORMAT::Decimal, .denominator = 1});
  bool added = IsNearZero(own);
  ChoiceList list;
  for (int i = 0; i < count; ++i) {
    const int spacing = GetSpacingTableEntry(i, DisplayUnitSystem);
    if (!added && ToInternalLength(static_cast<float>(spacing), DisplayUnitSystem, 1) > own) {
      list.Add(ownText);
      added = true;
    }
    list.Add(Format("%d", spacing));
  }
  if (!added && type == MaterialType::IJoist) list.Add(ownText);
  return list;
}

std::span<const FireRating> GetFireRatings() {
  return std::span(ratings).subspan(IsCanada() ? 0 : 1);
}

int FindFireRatingIndex(float minutes) {
  const auto list = GetFireRatings();
  int oneHour = 0;
  for (int i = 0; i < std::ssize(list); ++i) {
    if (AreEqual(list[i].minutes, minutes)) return i;
    if (list[i].minutes == 60) oneHour = i;
  }
  return oneHour;
}

ChoiceList FireRatingChoices(float minutes, bool brief) {
  ChoiceList list;
  for (const FireRating& rating : GetFireRatings())
    if (!brief || list.texts.size() < 3) list.Add(rating.text);
  const int selected = FindFireRatingIndex(minutes);
  if (selected < std::ssize(list.texts)) list.selected = selected;
  return list;
}

std::span<const int> GetFireExposureChoices(Usage usage, MaterialType type, ProductCode product, int fireMethod) {
  static constexpr int every[] = {0, 1, 2, 3, 4}, beams[] = {0, 3, 4};
  if (usage == Usage::FloorPanel || usage == Usage::RoofPanel || usage == Usage::WallPanel) return every;
  const bool glulam = type == MaterialType::Glulam &&
                      (EditionHas(EditionTrait::OwnGlulam) || product == ProductCode::PemroseGlulamWeakAxis) &&
                      (usage == Usage::Column || usage == Usage::Beam || usage == Usage::RoofBeam) &&
                      fireMethod == (IsCanada() ? 1 : 0);
  if (glulam) return every;
  return beams;
}
