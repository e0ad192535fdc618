#include "member/model/joist/WTaperedJoist.h"

#include <algorithm>
#include <cmath>
#include <vector>

namespace {

using V = WTaperedJoist::Variable;

// When the user sets one of the five values, another one has to be adjusted. Each row is for the value that was set,
// and lists the others in the order in which they are considered.
constexpr std::array<std::array<V, 4>, 5> sources{{
    {V::RightTaperedEnd, V::LeftTaper, V::TaperCrest, V::RightTaper},
    {V::TaperCrest, V::RightTaper, V::LeftTaperedEnd, V::RightTaperedEnd},
    {V::LeftTaper, V::RightTaper, V::LeftTaperedEnd, V::RightTaperedEnd},
    {V::TaperCrest, V::LeftTaper, V::RightTaperedEnd, V::LeftTaperedEnd},
    {V::LeftTaperedEnd, V::RightTaper, V::TaperCrest, V::LeftTaper},
}};
constexpr float UsualTaper = 0.02083f;  // 1/4 in per foot

}  // namespace

void WTaperedJoist::Reset() {
  length_ = 0;
  values_ = {0, UsualTaper, 0, UsualTaper, 0};
  recent_ = {};
}

bool WTaperedJoist::IsConsistent() const {
  const auto& [d0, s1, c, s3, d4] = values_;
  return std::fabs((s1 * c + d0) - ((length_ - c) * s3 + d4)) < 0.00001f;
}

bool WTaperedJoist::IsInRange(Variable variable, float value) const {
  switch (variable) {
    case LeftTaperedEnd:
    case RightTaperedEnd: return value >= limits.leastDepth && value <= limits.greatestDepth;
    case LeftTaper:
    case RightTaper: return value >= limits.leastSlope && value <= limits.greatestSlope;
    case TaperCrest: return value >= 0 && value <= length_;
  }
  return false;
}

bool WTaperedJoist::IsCrestAcceptable() const {
  const float depth = values_[LeftTaperedEnd] + values_[LeftTaper] * values_[TaperCrest];
  return depth >= limits.leastDepth && depth <= limits.greatestDepth;
}

std::optional<float> WTaperedJoist::Solve(Variable variable) const {
  const auto& [d0, s1, c, s3, d4] = values_;
  const float behind = length_ - c;
  const auto quotient = [](float a, float b) { return b > 0 ? std::optional(a / b) : std::nullopt; };
  switch (variable) {
    case LeftTaperedEnd: return d4 - s1 * c + behind * s3;
    case LeftTaper: return quotient(d4 - d0 + behind * s3, c);
    case TaperCrest: return quotient(d4 - d0 + s3 * length_, s3 + s1);
    case RightTaper: return quotient(d0 - d4 + s1 * c, behind);
    case RightTaperedEnd: return s1 * c + d0 - behind * s3;
  }
  return {};
}

WTaperedJoist::Outcome WTaperedJoist::SetValue(Variable variable, float value) {
  if (!IsInRange(variable, value)) return Outcome::OutOfRange;
  values_[variable] = value;
  if (IsConsistent()) return Outcome::Done;
  Propagate(variable);
  return IsConsistent() ? Outcome::Done : Outcome::Unsolved;
}

void WTaperedJoist::Propagate(Variable changed) {
  std::vector<Variable> candidates(sources[changed].begin(), sources[changed].end() - 1);
  std::erase_if(candidates, [&](Variable each) { return each == order_.last || each == order_.before; });
  if (order_.before && order_.before != changed) candidates.push_back(*order_.before);
  if (order_.before != sources[changed].back()) candidates.push_back(sources[changed].back());

  for (const Variable candidate : candidates) {
    if (fixed_[candidate]) continue;
    const std::optional<float> solved = Solve(candidate);
    if (!solved || !IsInRange(candidate, *solved) || !IsCrestAcceptable()) continue;
    values_[candidate] = *solved;
    break;
  }
  if (recent_.last != changed) order_ = recent_ = {changed, recent_.last};
}

void WTaperedJoist::ChangeLength(float length) {
  const float old = length_;
  length_ = length;
  float& crest = values_[TaperCrest];
  if (!fixed_[TaperCrest])
    crest = Solve(TaperCrest).value_or(crest);
  else if (old > 0)
    crest *= length / old;

  float &left = values_[LeftTaperedEnd], &right = values_[RightTaperedEnd];
  const float excess = left + values_[LeftTaper] * crest - limits.greatestDepth;
  if (excess <= 0) return;
  if (fixed_[TaperCrest] && excess <= left && excess <= right) {
    left -= excess;
    right -= excess;
  }
  if (limits.greatestDepth <= 0) return;
  if (crest > 0) values_[LeftTaper] = (limits.greatestDepth - left) / crest;
  if (length > crest) values_[RightTaper] = (limits.greatestDepth - right) / (length - crest);
}
