#include "member/design/tables/WebHoleTable.h"

#include <algorithm>
#include <cmath>

#include "common/errors/MError.h"
#include "member/checks/openings/HoleMeasures.h"
#include "member/checks/openings/HoleStrength.h"
#include "member/checks/openings/WebHoles.h"
#include "member/design/DesignProcess.h"
#include "member/design/tables/SpanTable.h"
#include "member/model/EditionMembers.h"
#include "member/results/WDesign.h"

namespace {

using Segment = WDesign::WebHole::Segment;

constexpr float Diameters[] = {2, 3, 4, 5, 6, 6.25f, 7, 8, 8.625f, 9, 10, 10.75f, 11, 12, 12.75f};  // inches
constexpr float ChaseLengths[] = {8, 10, 12, 14, 16, 18, 20, 22, 24};                               // inches
constexpr float LeastClearance = 6;  // inches between a hole and a support, as several makers require
// The height of rectangular openings in glulam, as a share of its depth. DIN 1052:2008-12, 11.3 allows no greater one.
constexpr float RectangleHeight = 0.15f;
constexpr int StrengthSteps = 8;  // strength checks in each part of a span where the rules permit the hole

float GetTolerance() {
  return IsCanada() ? Millimetres(25) : Inches(1);
}

std::vector<float> MakeSteps(int count, float step) {
  std::vector<float> sizes;
  for (int i = 1; i <= count; ++i) sizes.push_back(step * static_cast<float>(i));
  return sizes;
}

// A member that was designed without holes, in which one hole at a time is tried.
class HoleSearch {
 public:
  HoleSearch(DesignProcess& designed, const WProduct& product)
      : input_(designed.GetInput()),
        run_(designed.GetRun()),
        candidate_(MakeCandidate(run_, CurrentRules(), CatalogueChoice(product))),
        site_(DescribeHoleSite(designed.GetMember())) {
    site_.TakeProduct(candidate_);
    input_.loads.emplace_back();
  }

  WDesign::WebHole Find(float size, bool round) {
    const float d = candidate_.section.d;
    hole_ = {round || site_.IsGlulam() ? WMemberLoadType::WebHole : WMemberLoadType::DuctChase,
             round ? WDistribution::RoundOpening : WDistribution::RectangularOpening,
             0,
             size,
             round              ? size
             : site_.IsGlulam() ? RectangleHeight * d
                                : GetHoleClearDepth(candidate_.section),
             d / 2,
             static_cast<int>(input_.loads.size()) - 1};
    if (site_.IsGlulam()) return {.segments = FindSegments()};
    return {.distance = FindDistance()};
  }

 private:
  float FindDistance() {
    float largest = 0;
    for (size_t i = 1; i < site_.supports.size(); ++i) {
      const HoleSite::Support &left = site_.supports[i - 1], &right = site_.supports[i];
      const float middle = (left.end + right.start) / 2;
      if (!Passes(middle)) return -1;
      if (!left.isFree) largest = std::max(largest, FindDistance(left.end, middle));
      if (!right.isFree) largest = std::max(largest, FindDistance(right.start, middle));
    }
    return largest;
  }

  // Moves the hole in steps from the middle of a span towards a support, until it fails. Returns the distance from the
  // face of the support to the centre of the last hole that passes. Every step is needed: forces don't always increase
  // towards a support, so a hole may fail at one place and pass again closer to the support.
  float FindDistance(float face, float middle) {
    const float least = hole_.length / 2 + Inches(LeastClearance), half = std::abs(middle - face);
    if (least >= half) return half;
    const float closest = middle > face ? face + least : face - least;
    const bool slow = input_.options.partialLoadingAtHoles;  // each place is analysed separately
    const int steps = slow ? StrengthSteps : static_cast<int>(std::ceil((half - least) / GetTolerance()));
    float passes = middle;
    for (int i = 1; i <= steps; ++i) {
      const float x = std::lerp(middle, closest, static_cast<float>(i) / static_cast<float>(steps));
      if (!Passes(x)) return std::abs(FindLimit(passes, x) - face);
      passes = x;
    }
    return least;
  }

  // Returns the last place at which the hole passes, searched between the places `passes` and `fails`.
  float FindLimit(float passes, float fails) {
    while (std::abs(passes - fails) > GetTolerance()) {
      const float between = (passes + fails) / 2;
      (Passes(between) ? passes : fails) = between;
    }
    return passes;
  }

  // Finds the segments in which the rules permit the hole and the member is strong enough. The rules exclude supports
  // and point loads. Between these the forces change steadily, so that a few trials find the limit of strength.
  std::vector<Segment> FindSegments() {
    std::vector<Segment> segments;
    std::optional<Segment> allowed;
    for (float x = site_.start; x <= site_.end + GetTolerance(); x += GetTolerance()) {
      hole_.x = x;
      if (CheckWebHole(site_, hole_, {}) == 0)
        allowed = {allowed ? allowed->start : x, x};
      else if (allowed)
        AddStrongParts(*std::exchange(allowed, std::nullopt), segments);
    }
    for (Segment& segment : segments) segment = {segment.start - site_.start, segment.end - site_.start};
    return segments;
  }

  void AddStrongParts(const Segment& allowed, std::vector<Segment>& segments) {
    bool passedBefore = false;
    float before = allowed.start;
    for (int i = 0; i <= StrengthSteps; ++i) {
      const float x = allowed.start + (allowed.end - allowed.start) * static_cast<float>(i) / StrengthSteps;
      const bool passes = Passes(x);
      if (passes && !passedBefore) segments.push_back({FindLimit(x, before), x});
      if (passedBefore) segments.back().end = passes ? x : FindLimit(before, x);
      passedBefore = passes;
      before = x;
    }
  }

  bool Passes(float x) {
    hole_.x = x;
    if (CheckWebHole(site_, hole_, {}) != 0) return false;
    run_.member.openings = std::make_shared<const DesignedOpenings>(DesignedOpenings{site_, {hole_}});
    if (input_.options.partialLoadingAtHoles && !Analyze()) return false;
    MemberDesignData results;
    return CheckOpenings(run_, candidate_, results);
  }

  // Analyses the member with the hole at its present place, as each place has its own load cases.
  bool Analyze() {
    LOAD& mark = input_.loads.back();
    mark.loadType = LoadCode::WebHole;
    mark.distribution = hole_.IsRound() ? LoadCode::RoundOpening : LoadCode::RectangularOpening;
    mark.start = mark.end = hole_.x * run_.member.slopeCosine;
    mark.startMagnitude = hole_.length;
    mark.endMagnitude = hole_.height;
    input_.reduceStiffnessAtOpenings =
        site_.rules == HoleRuleSet::IndustrialGlulam && !AreOpeningsSmall(site_, {hole_});
    analysis_ = AnalysisEngine(input_).AnalyzeBeamUnderGeneratedLoads();
    run_.analysis = &analysis_;
    run_.curves = CollectDesignCurves(analysis_);
    return !analysis_.Failed();
  }

  AnalysisInput input_;  // the member for the analysis; the last entry of `loads` describes the hole
  WAnalysis analysis_;
  DesignRun run_;
  const Candidate candidate_;
  HoleSite site_;
  DesignedHole hole_;
};

}  // namespace

std::vector<float> GetWebHoleSizes(const WMember& member, bool round) {
  if (member.GetMaterialType() != MaterialType::IJoist) {
    if (!round && (IsIndustrialSpecies(member) || IsPemroseLamDryBeam(member))) return {};
    return IsIndustrialSpecies(member) ? MakeSteps(16, Inches(1)) : MakeSteps(14, Millimetres(25));
  }
  std::vector<float> sizes;
  if (round)
    std::ranges::transform(Diameters, std::back_inserter(sizes), Inches);
  else
    std::ranges::transform(ChaseLengths, std::back_inserter(sizes), Inches);
  return sizes;
}

bool GenerateWebHoleTable(WMember& member, const DesignSettings& settings, const WebHoleTableOptions& options,
                          const TableProgress& progress) {
  member.results.candidates.clear();
  if (GetHoleRuleSet(member) == HoleRuleSet::None) return false;
  const bool atMaximumSpans = options.atMaximumSpans && member.GetMaterialType() == MaterialType::IJoist;
  return GenerateTable(member, settings, progress, [&](const CatalogueChoice& choice, WProduct& product) {
    WMember trial = atMaximumSpans ? MakeTrial(member, choice) : WithSection(member, choice);
    for (const WLoad* hole : GetWebHoles(trial)) trial.data.loads.Delete(hole);
    if (atMaximumSpans && !FindMaximumSpans(trial, settings)) return false;
    MErrorArray ignored;
    DesignProcess process(trial, settings, ignored);
    if (!process.Prepare() || !process.Design()) return false;
    HoleSearch search(process, *process.GetFound().GetBest());
    product.designKey = 0;
    product.designs = process.GetFound().GetBest()->designs;
    WDesign& design = product.designs.front();
    if (atMaximumSpans) {
      WDesign::SpanTableColumn& spans = design.spanTable.emplace_back();
      for (int i = 0; i < trial.GetSpanCount(); ++i) spans.spanLengths.push_back(trial.GetSpanLength(i));
    }
    bool anything = false;
    for (const bool round : {true, false}) {
      if (!(round ? options.round : options.ducts)) continue;
      for (const float size : GetWebHoleSizes(member, round)) {
        const WDesign::WebHole& cell = design.webHoles[round ? 0 : 1].emplace_back(search.Find(size, round));
        anything |= cell.distance >= 0 || !cell.segments.empty();
      }
    }
    return anything;
  });
}
