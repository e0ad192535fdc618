#include "memberapp/report/checks/CheckedSection.h"

#include <cmath>
#include <numbers>

#include "common/edition/EditionRules.h"
#include "common/units/Tolerances.h"
#include "member/model/DesignCases.h"
#include "member/results/MemberChecks.h"

float CheckedSection::GetMoment(int sign) const {
  return std::fabs(data.bending.sign[sign].moment + data.bending.sign[sign].selfWeightMoment);
}

bool CheckedSection::IsTooSlenderToBend(int sign) const {
  return IsTooSlender(data.bending.sign[sign]);
}

bool CheckedSection::IsTooSlenderColumn() const {
  return IsTooSlender(data.axial);
}

bool CheckedSection::IsTooSlenderCombined() const {
  return IsTooSlenderColumn() || IsTooSlender(data.combined);
}

bool CheckedSection::IsBiaxial() const {
  return GetSectionAngle(input.member) > 0.001f && !IsCheckedByForces();
}

bool CheckedSection::IsOnItsSide() const {
  return IsBiaxial() && AreEqual(GetSectionAngle(input.member), 90.0f);
}

std::vector<int> CheckedSection::GetAxes() const {
  if (!IsBiaxial()) return {data.reference.loadedAxis};
  return IsOnItsSide() ? std::vector{1} : std::vector{0, 1};
}

bool CheckedSection::IsCambered() const {
  return input.member.data.cambered && input.member.IsCamberAllowed(input.gravity);
}

bool CheckedSection::HasSeparateCantileverRows() const {
  return input.gravity.SeparateDeflection && (input.member.HasStartCantilever() || input.member.HasEndCantilever());
}

float CheckedSection::GetShareOfAxis(int axis) const {
  const float angle = IsBiaxial() ? GetSectionAngle(input.member) * std::numbers::pi_v<float> / 180 : 0;
  return std::fabs(axis == 0 ? std::cos(angle) : std::sin(angle));
}

bool CheckedSection::SpansAcrossOuterLayers() const {
  return input.Is(MaterialType::CLT) && input.member.data.outerLayerOrientation == PanelOrientation::AcrossSpan;
}

bool CheckedSection::IsByHandbook() const {
  return IsCanada() && input.Is(MaterialType::CLT) && !HasO86FireDesign(input.gravity);
}

bool CheckedSection::HasFireRating() const {
  return !fire && data.fire.resistance < UnlimitedFireMinutes && !IsTooWeakToRate();
}

bool CheckedSection::IsTooWeakToRate() const {
  return IsUSA() && !fire && input.NeedsFireCheck() && data.fire.loadRatio > 1;
}

const BearingResults::Support* CheckedSection::GetBaseBearing() const {
  if (!input.IsUpright() || data.bearing.supports.empty()) return nullptr;
  const BearingResults::Support& base = data.bearing.supports.front();
  return base.wood && base.supportRatio > 0 ? &base : nullptr;
}

std::vector<CheckedSection> GetCheckedSections(const ReportInput& input) {
  std::vector<CheckedSection> sections{{input, input.designData}};
  if (input.fireDesignData) sections.push_back({input, *input.fireDesignData, true});
  return sections;
}
