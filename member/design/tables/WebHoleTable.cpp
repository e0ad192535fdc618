#include "member/design/tables/WebHoleTable.h"

#include <algorithm>

#include "common/errors/MError.h"
#include "common/units/UnitConversion.h"
#include "member/checks/ijoist/DesignedJoist.h"
#include "member/design/DesignProcess.h"
#include "member/design/tables/SpanTable.h"

namespace {

constexpr float Diameters[] = {2, 3, 4, 5, 6, 6.25f, 7, 8, 8.625f, 9, 10, 10.75f, 11, 12, 12.75f};  // in
constexpr float ChaseLengths[] = {8, 10, 12, 14, 16, 18, 20, 22, 24};                               // in
constexpr float LeastClearance = 6;  // in, between hole and support

// One joist as it was designed, on which holes are tried.
class JoistWithHole {
 public:
  JoistWithHole(const DesignRun& run, const WProduct& joist)
      : run_(run),
        candidate_(MakeCandidate(run, CurrentRules(), CatalogueChoice(joist))),
        results_(*joist.GetDesignResults(WDesignResults::Governing)) {}

  WDesign::WebHole Find(float size, bool round) {
    WDesign::WebHole cell;
    const auto& spans = run_.member.spans;
    for (size_t i = 0; i < spans.size(); ++i) {
      const float left = spans[i].start + (spans[i].freeStart ? 0 : HalfBearing(i));
      const float right = spans[i].start + spans[i].length - (spans[i].freeEnd ? 0 : HalfBearing(i + 1));
      const float fromLeft = spans[i].freeStart ? 0 : FindDistance(left, (left + right) / 2, size, round);
      const float fromRight = spans[i].freeEnd ? 0 : FindDistance(right, (left + right) / 2, size, round);
      if (fromLeft < 0 || fromRight < 0) return {};
      const float first = run_.member.spans.front().freeStart ? 0 : HalfBearing(0);  // face of the first support
      cell.segments.push_back({{{left + fromLeft - first, (left + right) / 2 - first},
                                {(left + right) / 2 - first, right - fromRight - first}}});
      cell.distance = std::max({cell.distance, fromLeft, fromRight});
    }
    cell.designResult = 1;
    return cell;
  }

 private:
  float HalfBearing(size_t support) const {
    return support < results_.bearing.supports.size() ? results_.bearing.supports[support].length / 2 : 0;
  }

  // From the face of a support to the centre of the closest hole that passes; -1 when even one at midspan fails.
  float FindDistance(float face, float middle, float size, bool round) {
    const float direction = middle > face ? 1.0f : -1.0f, half = std::abs(middle - face);
    const float tolerance =
        IsCanada() ? ToInternalLength(25, Metric, Scale::Millimetre) : ToInternalLength(1, Imperial, Scale::Inch);
    if (!Passes(middle, size, round)) return -1;
    float fails = size / 2 + ToInternalLength(LeastClearance, Imperial, Scale::Inch), passes = half;
    if (fails >= half) return half;
    if (Passes(face + direction * fails, size, round)) return fails;
    while (passes - fails > tolerance) {
      const float between = (passes + fails) / 2;
      (Passes(face + direction * between, size, round) ? passes : fails) = between;
    }
    return passes;
  }

  bool Passes(float x, float size, bool round) {
    DesignedJoist joist = *run_.member.joist;
    joist.holes = {{round ? WMemberLoadType::WebHole : WMemberLoadType::DuctChase,
                    round ? WDistribution::RoundOpening : WDistribution::RectangularOpening, x, size,
                    round ? size : GetHoleClearDepth(candidate_.section)}};
    run_.member.joist = std::make_shared<const DesignedJoist>(std::move(joist));
    MemberDesignData results;
    results.bearing = results_.bearing;
    return CheckHoleShear(run_, candidate_, results);
  }

  DesignRun run_;
  Candidate candidate_;
  const MemberDesignData& results_;
};

bool IsSmallerThanWeb(const SectionEntry& joist, float size, bool round) {
  return !round || size <= GetHoleClearDepth(joist);
}

}  // namespace

std::vector<float> GetWebHoleSizes(bool round) {
  std::vector<float> sizes;
  if (round)
    sizes.assign(std::begin(Diameters), std::end(Diameters));
  else
    sizes.assign(std::begin(ChaseLengths), std::end(ChaseLengths));
  for (float& size : sizes) size = ToInternalLength(size, Imperial, Scale::Inch);
  return sizes;
}

bool GenerateWebHoleTable(WMember& member, const DesignSettings& settings, const WebHoleTableOptions& options,
                          const TableProgress& progress) {
  member.results.candidates.clear();
  if (member.GetMaterialType() != MaterialType::IJoist || !member.IsJoist()) return false;
  return GenerateTable(member, settings, progress, [&](const CatalogueChoice& choice, WProduct& product) {
    WMember trial = MakeTrial(member, choice);
    if (!options.atMaximumSpans) trial.data.spanType = member.data.spanType;
    for (const WLoad* hole : GetWebHoles(trial)) trial.data.loads.Delete(hole);
    if (options.atMaximumSpans && !FindMaximumSpans(trial, settings)) return false;
    MErrorArray ignored;
    DesignProcess process(trial, settings, ignored);
    if (!process.Prepare() || !process.Design()) return false;
    const WProduct& joist = *process.GetFound().GetBest();
    JoistWithHole tried(process.GetRun(), joist);
    product.designKey = 0;
    product.designs = joist.designs;
    if (options.atMaximumSpans) {
      WDesign::SpanTableColumn& spans = product.designs.front().spanTable.emplace_back();
      for (int i = 0; i < trial.GetSpanCount(); ++i) spans.spanLengths.push_back(trial.GetSpanLength(i));
    }
    bool anything = false;
    for (bool round : {true, false}) {
      if (!(round ? options.round : options.ducts)) continue;
      for (float size : GetWebHoleSizes(round)) {
        WDesign::WebHole cell;
        if (IsSmallerThanWeb(*choice.section, size, round)) cell = tried.Find(size, round);
        anything |= cell.distance >= 0;
        product.designs.front().webHoles[round ? 0 : 1].push_back(std::move(cell));
      }
    }
    return anything;
  });
}
