#include "member/model/joist/DepthProfile.h"

#include <algorithm>
#include <cmath>

#include "common/units/UnitConversion.h"
#include "member/model/wmember/WMember.h"

namespace {

constexpr float DBSection::*ValuesByDepth[] = {&DBSection::d,           &DBSection::nominalD,
                                               &DBSection::S,           &DBSection::I,
                                               &DBSection::Mr,          &DBSection::Vr,
                                               &DBSection::EI,          &DBSection::K,
                                               &DBSection::EA,          &DBSection::weightPerLength,
                                               &DBSection::windowMr,    &DBSection::windowVr,
                                               &DBSection::windowDepth, &DBSection::flangeThickness,
                                               &DBSection::interiorMr,  &DBSection::pinShear,
                                               &DBSection::chordBearing};

// Interpolates between the values of two sections. The result is 0 (unknown) if a section doesn't list the value.
void Blend(float& value, float other, float part) {
  value = value > 0 && other > 0 ? std::lerp(value, other, part) : 0;
}
template <class Value, size_t Count>
void Blend(std::array<Value, Count>& values, const std::array<Value, Count>& others, float part) {
  for (size_t i = 0; i < Count; ++i) Blend(values[i], others[i], part);
}

// Returns the catalogue's entry for the chosen width, or the grade's only width if none was chosen.
const WidthEntry* FindListedWidth(const WMember& member) {
  if (const WidthEntry* chosen = member.GetWidthRecord()) return chosen;
  const GradeEntry* grade = member.GetGrade();
  return grade && grade->GetWidths().size() == 1 ? &grade->GetWidths().front() : nullptr;
}

}  // namespace

std::optional<SectionEntry> InterpolateSection(const WidthEntry& width, float depth) {
  const SectionEntry *below = nullptr, *above = nullptr;
  for (const SectionEntry& section : width.sections) {
    if (section.d <= depth && (!below || section.d > below->d)) below = &section;
    if (section.d >= depth && (!above || section.d < above->d)) above = &section;
  }
  if (!below || !above || below->d == above->d) {
    const SectionEntry* nearest = below ? below : above;
    const bool same = nearest && std::fabs(nearest->d - depth) <= ToInternalLength(1, Metric, Scale::Millimetre);
    return same ? std::optional(*nearest) : std::nullopt;
  }
  const float part = (depth - below->d) / (above->d - below->d);
  SectionEntry section(static_cast<const DBSection&>(*below));
  for (const auto value : ValuesByDepth) Blend(section.*value, above->*value, part);
  Blend(section.bearingTable, above->bearingTable, part);
  Blend(section.bearingByLength, above->bearingByLength, part);
  Blend(section.reinforcementMoment, above->reinforcementMoment, part);
  section.stiffenersPresent = below->stiffenersPresent || above->stiffenersPresent;
  section.custom = true;
  return section;
}

bool HasChangingDepth(const WMember& member) {
  return member.data.tapered || member.data.pitched;
}

// If the depth at the right end isn't given, it follows from the taper slope or equals the depth at the left end.
DepthProfile::DepthProfile(const WMember& member) : width_(FindListedWidth(member)) {
  const WMemberData& data = member.data;
  const float left = data.depth.from, length = member.GetLength();
  const float bySlope = data.tapered ? std::max(left + data.taperSlope * length, 0.0f) : left;
  const float right = data.depth.to > 0 ? data.depth.to : bySlope;
  corners_ = {{0, left}, {1, right}};
  if (member.GetSpecies()) unitWeight_ = member.GetSpecies()->unitWeight;
  if (!data.pitched || !(length > 0)) return;
  const Corner ridge{std::clamp(data.ridgeLocation / length, 0.0f, 1.0f), data.ridgeDepth > 0 ? data.ridgeDepth : left};
  if (ridge.share > 0 && ridge.share < 1)
    corners_.insert(corners_.begin() + 1, ridge);
  else
    (ridge.share > 0 ? corners_.back() : corners_.front()).depth = ridge.depth;
}

float DepthProfile::GetDepthAt(float share) const {
  const size_t piece = corners_.size() > 2 && share > corners_[1].share;
  const Corner &from = corners_[piece], &to = corners_[piece + 1];
  return std::lerp(from.depth, to.depth, std::clamp((share - from.share) / (to.share - from.share), 0.0f, 1.0f));
}

float DepthProfile::GetLeastDepth() const {
  return std::ranges::min(corners_, {}, &Corner::depth).depth;
}
float DepthProfile::GetGreatestDepth() const {
  return std::ranges::max(corners_, {}, &Corner::depth).depth;
}

bool DepthProfile::IsListed() const {
  return width_ && InterpolateSection(*width_, GetLeastDepth()) && InterpolateSection(*width_, GetGreatestDepth());
}

SectionEntry DepthProfile::SectionAtLocation(float share) const {
  return InterpolateSection(*width_, GetDepthAt(share)).value_or(SectionEntry());
}

std::vector<float> DepthProfile::GetBreaks() const {
  std::vector<float> breaks{0};
  for (size_t i = 1; i < corners_.size(); ++i) {
    const Corner &from = corners_[i - 1], &to = corners_[i];
    breaks.push_back(to.share);
    for (const SectionEntry& section : width_->sections)
      if ((section.d - from.depth) * (to.depth - section.d) > 0)
        breaks.push_back(std::lerp(from.share, to.share, (section.d - from.depth) / (to.depth - from.depth)));
  }
  std::ranges::sort(breaks);
  breaks.erase(std::unique(breaks.begin(), breaks.end()), breaks.end());
  return breaks;
}

float DepthProfile::GetWeightAt(float share) const {
  const SectionEntry section = SectionAtLocation(share);
  return section.weightPerLength > 0 ? section.weightPerLength : unitWeight_ * section.b * section.d;
}

float DepthProfile::GetMeanWeight() const {
  const std::vector<float> breaks = GetBreaks();
  float sum = 0;
  for (size_t i = 1; i < breaks.size(); ++i)
    sum += (breaks[i] - breaks[i - 1]) * (GetWeightAt(breaks[i - 1]) + GetWeightAt(breaks[i])) / 2;
  return sum;
}
