// What an opening leaves of the shear resistance of an I-joist.
#include <algorithm>
#include <cmath>

#include "common/units/UnitConversion.h"
#include "member/checks/ijoist/DesignedJoist.h"
#include "member/checks/ijoist/ListedResistance.h"
#include "member/checks/ijoist/WebHoles.h"
#include "member/model/wmember/WMember.h"

namespace {

constexpr float LargestRatio = 1.005f;

// A chase takes the whole web: what is left stands in a line over its length.
float ChaseResistance(const Candidate& candidate, const DesignedHole& hole) {
  const float length = FromInternalLength(hole.length, Imperial, Scale::Inch);
  const int series = candidate.species.seriesCode;
  const bool weak = HasPemroseHoleRules() && series == 0;
  const bool strong = HasPemroseHoleRules() ? series >= 4 && series <= 7 : series == 2 || series == 3;
  const float pounds = weak ? 300 - 8.5f * length : strong ? 515 - 12 * length : 430 - 11.5f * length;
  return ToInternalForce(std::max(0.0f, pounds) * (IsCanada() ? 1.578f : 1.0f), Imperial, Scale::Pound);
}

bool IsOrdinary(const Candidate& candidate, const DesignedHole& hole) {
  if (hole.kind != WMemberLoadType::DuctChase) return true;
  const float clear = GetHoleClearDepth(candidate.section);
  return std::fabs(hole.height - clear) > 0.001f && std::max(hole.length, hole.height) < 0.75f * clear;
}

int SpanOf(const DesignedMember& member, float x) {
  for (int i = 0; i < std::ssize(member.spans); ++i)
    if (x <= member.spans[i].start + member.spans[i].length) return i;
  return static_cast<int>(member.spans.size()) - 1;
}

JoistWeb DescribeWeb(const DesignedMember& member, const DBSection& section, const BearingResults& bearing) {
  JoistWeb web;
  for (size_t i = 0; i < member.supports.size(); ++i) {
    const float half =
        (i < bearing.supports.size() ? bearing.supports[i].length : member.supports[i].bearingLength) / 2;
    const float location = member.supports[i].location;
    const bool isFree =
        i == 0 ? member.spans.front().freeStart : i == member.spans.size() && member.spans.back().freeEnd;
    web.supports.push_back({location, location - half, location + half, isFree});
  }
  web.start = web.supports.front().start;
  web.end = web.supports.back().end;
  web.depth = section.d;
  web.flange = section.flangeThickness;
  web.uniformLoads = member.joist->uniformLoads;
  return web;
}

// The largest shear between two places of a span.
WeightedPoint LargestShear(const std::vector<WeightedPoint>& shears, float weight, float from, float to) {
  WeightedPoint largest = InterpolateAt(shears, from);
  const auto raise = [&](const WeightedPoint& point) {
    if (std::fabs(point.Total(weight)) > std::fabs(largest.Total(weight))) largest = point;
  };
  raise(InterpolateAt(shears, to));
  for (const WeightedPoint& point : shears)
    if (point.x >= from && point.x <= to) raise(point);
  return largest;
}

}  // namespace

int FindSpecialLoadAt(const WMember& member, float position) {
  const float near = ToInternalLength(1, Metric, Scale::Millimetre);
  const std::vector<DesignedHole> holes = DescribeWebHoles(member);
  for (size_t i = 0; i < holes.size(); ++i)
    if (std::fabs(std::fabs(position - holes[i].x) - holes[i].length / 2) <= near) return static_cast<int>(i) + 1;
  return 0;
}

float GetShearReductionFactor(const Candidate& candidate, const DesignedHole& hole) {
  if (hole.height > GetHoleClearDepth(candidate.section) + 0.001f) return 0;  // cuts the flanges
  if (IsSmallHole(hole)) return 1;
  if (!IsOrdinary(candidate, hole))
    return candidate.section.Vr > 0 ? std::min(1.0f, ChaseResistance(candidate, hole) / candidate.section.Vr) : 0;
  const float d = candidate.section.d;
  const float left = hole.shape == WDistribution::RoundOpening ? 1 - hole.length / d
                                                               : 1 - 4 * std::max(hole.length, hole.height) / (3 * d);
  return std::max(0.0f, left);
}

void StoreHoleResults(WMember& member, const MemberDesignData& results, const WAnalysis& analysis) {
  size_t i = 0;
  for (WLoad* load : member.data.loads) {
    if (!IsWebHole(*load) || i >= results.webHoles.holes.size()) continue;
    const HoleResult& found = results.webHoles.holes[i++];
    WHoleResult::Check& shear = load->EditHoleResult().shear;
    shear.governing = {found.shear, found.resistance, found.entry, {}};
    if (found.entry >= 0) shear.governing.combinationName = analysis.results[found.entry].name;
    shear.governingEdge = static_cast<int>(found.edge);
  }
}

bool CheckHoleShear(const DesignRun& run, const Candidate& candidate, MemberDesignData& results) {
  if (!run.member.joist || run.member.joist->holes.empty()) return true;
  results.webHoles.holes.clear();
  results.shear.windowRatio = 0;
  JoistWeb web = DescribeWeb(run.member, candidate.section, results.bearing);
  web.series = candidate.species.seriesCode;
  for (const DesignedHole& hole : run.member.joist->holes) {
    const int span = SpanOf(run.member, hole.x);
    const float centre = hole.x - run.member.spans[span].start;
    const float half = hole.shape == WDistribution::RoundOpening ? 0 : hole.length / 2;
    HoleResult& result = results.webHoles.holes.emplace_back();
    for (int entry = 1; entry < run.analysis->combinationCount; ++entry) {
      if (run.Combination(entry).isFire) continue;
      const std::vector<WeightedPoint>& shears = run.curves[entry].spans[span].shears;
      const WeightedPoint at = LargestShear(shears, candidate.weight, centre - half, centre + half);
      const float shear = std::fabs(at.Total(candidate.weight));
      const float whole =
          candidate.section.Vr * GetListedFactor(run, candidate, entry, LoadEffect::Shear, span, at.x).factor;
      const float resistance = whole * GetShearReductionFactor(candidate, hole);
      const float ratio = shear <= 0 ? 0 : resistance > 0 ? shear / resistance : NoResistance;
      if (result.entry >= 0 && ratio <= result.ratio) continue;
      result = {ratio, shear, resistance, entry,
                at.x < centre   ? HoleEdge::Left
                : at.x > centre ? HoleEdge::Right
                                : HoleEdge::Centre};
    }
    results.shear.windowRatio = std::max(results.shear.windowRatio, result.ratio);
    result.brokenRule = CheckWebHole(web, hole, run.member.joist->holes);
    if (result.brokenRule != 0) results.AddMessage(3, GetWebHoleMessage(result.brokenRule));
    if (result.brokenRule != 0 || result.ratio > LargestRatio) results.webHoles.shearPassed = false;
  }
  return results.webHoles.shearPassed;
}
