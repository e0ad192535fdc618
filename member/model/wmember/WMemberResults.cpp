// The results of analysis and design that a member keeps.
#include <algorithm>
#include <cmath>

#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "member/model/wmember/WMember.h"
#include "member/results/MemberChecks.h"
#include "member/results/WDesign.h"

namespace {

float WorstBending(const MemberDesignData& design) {
  return std::max(design.bending.sign[0].ratio, design.bending.sign[1].ratio);
}

float WorstRatio(const MemberDesignData& design) {
  return std::max({WorstBending(design), GetShearRatio(design), design.deflection.worst[LiveDeflection].ratio,
                   design.deflection.worst[TotalDeflection].ratio, design.vibration.ratio, design.webHoles.ratio,
                   0.0f});
}

}  // namespace

const WAnalysisResults* WMember::GetAnalysisResults(int entry) const {
  const WAnalysis* analysis = GetCurrentAnalysis();
  return analysis && entry >= 0 && entry < std::ssize(analysis->results) ? &analysis->results[entry] : nullptr;
}

WAnalysis& WMember::AddAnalysis(int key) {
  data.product.designKey = key;
  WAnalysis& analysis = data.product.analyses.emplace_back();
  analysis.key = key;
  return analysis;
}

WProduct& WMember::AddCandidate(const WProduct& product) {
  return results.candidates.emplace_back(product);
}

WDesign& WMember::AddDesign(int key) {
  data.product.designKey = key;
  WDesign& design = data.product.designs.emplace_back();
  design.key = key;
  return design;
}

void WMember::SetProductKeepingResults(const WProduct& other, bool keepAnalyses, bool keepDesigns) {
  WProduct& product = data.product;
  product.CopySelection(other);
  if (!keepAnalyses) product.analyses = other.analyses;
  if (keepDesigns) return;
  product.designs = other.designs;
  product.designKey = other.designKey;
}

bool WMember::HasCandidate(const WProduct& product) const {
  return std::ranges::any_of(results.candidates,
                             [&](const WProduct& candidate) { return candidate.IsSameSelection(product); });
}

void WMember::UpdateRatioSummary() {
  constexpr float noFireSection = 1000;
  results.ratioSummary = {};
  results.bearingSummary.clear();
  if (data.product.designs.empty()) return;
  const WDesign& design = data.product.designs.front();
  auto& summary = results.ratioSummary;
  const MemberDesignData* found = design.GetResults(WDesignResults::Governing);
  const MemberDesignData* fire = design.GetResults(WDesignResults::Fire);
  if (!found) return;
  using enum MemberCheckKind;
  const std::vector<MemberCheck> checks = GetMemberChecks(*found, fire, 0);
  summary[0] = FindRatio(checks, Shear) * 100;
  summary[1] = FindRatio(checks, Bending) * 100;
  summary[2] = found->deflection.worst[LiveDeflection].ratio * 100;
  summary[3] = found->deflection.worst[TotalDeflection].ratio * 100;
  if (fire) {
    summary[4] = fire->fire.passed ? FindRatio(checks, Shear, true) * 100 : noFireSection;
    summary[5] = fire->fire.passed ? FindRatio(checks, Bending, true) * 100 : noFireSection;
  }
  summary[6] = FindRatio(checks, Vibration) * 100;
  for (int i = 0; i <= data.spanCount; ++i)
    results.bearingSummary.push_back(i < std::ssize(found->bearing.supports) ? found->bearing.supports[i].requiredLength
                                                                             : 0);
}

// Tries the next length of each span that isn't a cantilever, between the longest
// that passed and the shortest that failed.
bool WMember::StepMaximumSpans(bool passed, std::vector<float>& fail, std::vector<float>& pass) {
  const MemberDesignData* design = GetDesignResults(WDesignResults::Governing);
  if (!design && passed) return false;
  const float step = ToInternalLength(1, Metric, Scale::Millimetre);
  const float ratio = design ? WorstRatio(*design) : INFINITY;
  // The search scales the spans by the ratio of strength to load. One step shortens a span to no less than this part of
  // its length. I-joists get smaller steps, for two reasons. If a flange is too slender, the ratio doesn't show how
  // much too long the span is. And very short spans fail because their holes are too near to the supports.
  const float least = GetMaterialType() == MaterialType::IJoist ? 0.7f : 0.01f;
  float scale = std::clamp(ratio > 0 ? 1 / ratio : 100.0f, least, 100.0f);
  if (passed && scale < 0.99999f)
    scale = 1.1f;
  else if (!passed && scale > 1.00001f)
    scale = 0.9f;

  fail.resize(data.spanCount);
  pass.resize(data.spanCount);
  PerSupport locations = ComputeSupportLocations();
  bool converged = false;
  for (int i = 0; i < data.spanCount; ++i) {
    if (GetSpanKind(i) != SpanKind::Ordinary) continue;
    const float length = GetSpanLength(i);
    float target = length * scale;
    const bool tooLong = !passed || ratio > 1.0005f;
    if (tooLong && (fail[i] > length || IsNearZero(fail[i]))) fail[i] = length;
    if (!tooLong) pass[i] = std::max(pass[i], length);
    // A length that passed may fail later, since the other spans have changed too. Then it counts as just too long.
    if (tooLong && length <= pass[i])
      pass[i] = length - step / 20;  // this is so close to `length` that the search ends

    const bool hasFailed = fail[i] > 0.001f, hasPassed = pass[i] > 0.001f;
    const float middle = pass[i] + (fail[i] - pass[i]) / 2;
    if (hasFailed && hasPassed) {
      const bool narrow = fail[i] - pass[i] < step / 10;
      converged |= narrow;
      target = narrow ? pass[i] : middle;
    } else if (pass[i] > target || (!hasFailed && target - pass[i] < step)) {
      target = hasFailed ? middle : pass[i] + step;
    }
    for (int j = i + 1; j <= data.spanCount; ++j) locations[j] += target - length;
  }
  if (passed && AreEqual(ratio, 1, 0.0005f) && converged) return true;
  BuildSupportList(locations, data.spanCount, GetCantilevers());
  return false;
}
