// Checks the forces at each opening against the resistance of the member there.
#include <cmath>
#include <numbers>

#include "common/edition/CustomerOptions.h"
#include "common/errors/ErrorCodes.h"
#include "member/checks/ijoist/ListedResistance.h"
#include "member/checks/openings/GlulamAtHoles.h"
#include "member/checks/openings/HoleStrength.h"
#include "member/checks/openings/WebHoles.h"
#include "member/checks/shared/CandidateAt.h"
#include "member/model/wmember/WMember.h"
#include "platform/core/StringTable.h"

namespace {

using Place = HoleResult::Place;

// The share of a glulam joist's moment resistance that counts for the moment at an opening. The rest is left for the
// shear, which bends the parts above and below the opening.
constexpr float JoistMomentShare = 0.75f;
constexpr int NoListedShearText = 7291, NoTensionStrengthText = 7640;

// Returns the largest value between two places of a span.
WeightedPoint FindLargest(const std::vector<WeightedPoint>& curve, float weight, float from, float to) {
  WeightedPoint largest = InterpolateAt(curve, from);
  const auto raise = [&](const WeightedPoint& point) {
    if (std::fabs(point.Total(weight)) > std::fabs(largest.Total(weight))) largest = point;
  };
  raise(InterpolateAt(curve, to));
  for (const WeightedPoint& point : curve)
    if (point.x >= from && point.x <= to) raise(point);
  return largest;
}

class HoleCheck {
 public:
  HoleCheck(const DesignRun& run, const Candidate& candidate, const HoleSite& site, const DesignedHole& hole)
      : run_(run),
        candidate_(candidate),
        site_(site),
        hole_(hole),
        span_(static_cast<int>(site.SpanOf(hole.x))),
        centre_(hole.x - run.member.spans[span_].start) {}

  HoleResult Run() {
    const float reach = GetReach();
    const bool splits = site_.rules == HoleRuleSet::GlulamBeam && !IsSmallHole(site_.rules, hole_);
    const float corner = hole_.IsRound() ? reach / std::numbers::sqrt2_v<float> : reach;  // where a crack starts
    HoleResult result;
    result.shear = Check(&HoleCheck::CheckShear, reach);
    if (site_.IsGlulam()) result.moment = Check(&HoleCheck::CheckMoment, reach);
    if (splits) result.tension = Check(&HoleCheck::CheckTension, corner);
    return result;
  }

 private:
  // Returns the distance from the centre of the opening to the end of its weakest part.
  float GetReach() const {
    if (hole_.shape == WDistribution::OblongOpening) return std::max(0.0f, hole_.length - hole_.height) / 2;
    return hole_.IsRound() && !site_.isBeam && !GetEdition().edgesOfRoundHoles ? 0 : hole_.length / 2;
  }

  // True if the combination counts for this opening. Each of the last combinations loads a span only up to one
  // opening, and counts for that opening alone.
  bool Counts(int entry) const {
    const WAnalysisResults& combination = run_.Combination(entry);
    return !combination.isFire && (entry < run_.analysis->combinationCount || combination.opening == hole_.load);
  }

  // Returns the governing results: one for each edge of an opening in a beam, or a single one for a hole in a joist.
  HoleResult::Check Check(Place (HoleCheck::*check)(int entry, float from, float to) const, float reach) const {
    const auto governing = [&](float from, float to) {
      Place worst;
      for (int entry = 1; entry < std::ssize(run_.analysis->results); ++entry) {
        if (!Counts(entry)) continue;
        const Place place = (this->*check)(entry, centre_ + from, centre_ + to);
        if (worst.entry < 0 || !(place.ratio <= worst.ratio)) worst = place;
      }
      return worst;
    };
    if (site_.isBeam) return {{governing(-reach, -reach), governing(reach, reach)}};
    return {{governing(-reach, reach)}};
  }

  WeightedPoint Shear(int entry, float from, float to) const {
    return FindLargest(run_.curves[entry].spans[span_].shears, candidate_.weight, from, to);
  }
  WeightedPoint Moment(int entry, float from, float to) const {
    return FindLargest(run_.curves[entry].spans[span_].moments, candidate_.weight, from, to);
  }
  float SizeOf(const WeightedPoint& point) const { return std::fabs(point.Total(candidate_.weight)); }

  Place Compare(int entry, float x, float demand, float resistance, float duration) const {
    const float ratio = demand <= 0 ? 0 : resistance > 0 ? demand / resistance : NoResistance;
    return {ratio, demand, resistance, duration, entry, x - centre_};
  }

  // Returns the shear resistance of a joist at the opening. At a window, short load
  // duration doesn't increase the resistance.
  float ResistShearOfJoist(float listedFactor) const {
    const DBSection& section = candidate_.section;
    const float whole = section.Vr * listedFactor;
    if (!hole_.IsWindow() || site_.rules != HoleRuleSet::Morvik)
      return whole * GetShearReductionFactor(site_, candidate_, hole_, listedFactor).value_or(0);
    return run_.member.openings->windowsCovered ? whole : section.windowVr * std::min(1.0f, listedFactor);
  }

  Place CheckShearOfJoist(int entry, const WeightedPoint& at) const {
    const ListedFactor listed = GetListedFactor(run_, candidate_, entry, LoadEffect::Shear, span_, at.x);
    return Compare(entry, at.x, SizeOf(at), ResistShearOfJoist(listed.factor), listed.duration.factor);
  }

  Place CheckShear(int entry, float from, float to) const {
    const WeightedPoint at = Shear(entry, from, to);
    if (!site_.IsGlulam()) {
      // In Canada, KD depends on the place, so the edge with the smaller shear may govern.
      const Place worst = CheckShearOfJoist(entry, at);
      if (!IsCanada() || from == to) return worst;
      const auto checkEdge = [&](float x) { return CheckShearOfJoist(entry, Shear(entry, x, x)); };
      return std::ranges::max({worst, checkEdge(from), checkEdge(to)}, {}, &Place::ratio);
    }
    const GlulamAtHole glulam(run_, candidate_, entry, span_);
    const GlulamAtHole::Value whole = glulam.ResistShear(at, site_.isBeam);
    const float part = GetShearReductionFactor(site_, candidate_, hole_).value_or(0);
    return Compare(entry, at.x, SizeOf(at), whole.value * part, whole.duration);
  }

  // Checks bending. In a beam, the parts above and below the opening also carry shear, each in proportion to its depth.
  // This shear bends them over half the length of the opening.
  Place CheckMoment(int entry, float from, float to) const {
    const WeightedPoint at = Moment(entry, from, to);
    const GlulamAtHole::Value strength = GlulamAtHole(run_, candidate_, entry, span_).BendingStrength(at);
    const auto checkChord = [&](bool top) {
      const float resistance = strength.value * GetHoleSectionModulus(site_, candidate_.section.b, hole_, top);
      if (!site_.isBeam) return Compare(entry, at.x, SizeOf(at), JoistMomentShare * resistance, strength.duration);
      const float share = (top ? site_.Above(hole_) : site_.Below(hole_)) / (site_.depth - hole_.height);
      const float own = resistance > 0 ? SizeOf(Shear(entry, from, to)) * share * hole_.length / 2 : 0;
      return Compare(entry, at.x, SizeOf(at) + own, resistance, strength.duration);
    };
    return std::ranges::max({checkChord(true), checkChord(false)}, {}, &Place::ratio);
  }

  Place CheckTension(int entry, float from, float to) const {
    const WeightedPoint shear = Shear(entry, from, to), moment = Moment(entry, from, to);
    const HoleTension tension =
        GetHolePerpendicularTension(site_, candidate_.section.b, hole_, SizeOf(shear), SizeOf(moment));
    const GlulamAtHole::Value strength = GlulamAtHole(run_, candidate_, entry, span_).TensionStrength(shear, moment);
    return Compare(entry, shear.x, tension.force, tension.area * strength.value, strength.duration);
  }

  const DesignRun& run_;
  const Candidate& candidate_;
  const HoleSite& site_;
  const DesignedHole& hole_;
  const int span_;
  const float centre_;  // position in the span
};

// Returns the candidate with its section at the opening. In tapered and pitched joists the shallower edge counts.
CandidateAt CandidateAtHole(const DesignedMember& member, const Candidate& candidate, const DesignedHole& hole) {
  const CandidateAt left(member, candidate, hole.Start()), right(member, candidate, hole.End());
  return left->section.d <= right->section.d ? left : right;
}

int FindBrokenRule(const HoleSite& site, const Candidate& candidate, const std::vector<DesignedHole>& holes,
                   const DesignedHole& hole) {
  if (const int text = CheckWebHole(site, hole, HolesBeside(holes, hole))) return text;
  return GetShearReductionFactor(site, candidate, hole) ? 0 : NoListedShearText;
}

void Store(const HoleResult::Check& found, const WAnalysis& analysis, WHoleResult::Check& kept) {
  const auto describe = [&](const Place& place) {
    return WHoleResult::Edge{place.demand, place.resistance, place.entry,
                             place.entry >= 0 ? analysis.results[place.entry].texts->name : ""};
  };
  const Place governing = found.Governing();
  const HoleEdge edge = governing.offset < 0   ? HoleEdge::Left
                        : governing.offset > 0 ? HoleEdge::Right
                                               : HoleEdge::Centre;
  kept = {describe(governing), static_cast<int>(edge), {}};
  if (found.places.size() == kept.edges.size()) std::ranges::transform(found.places, kept.edges.begin(), describe);
}

}  // namespace

bool CheckOpenings(const DesignRun& run, const Candidate& candidate, MemberDesignData& results) {
  if (!run.member.openings) return true;
  std::vector<DesignedHole> holes = run.member.openings->holes;
  for (DesignedHole& hole : holes)
    if (hole.IsChase()) hole.height = GetHoleClearDepth(CandidateAtHole(run.member, candidate, hole)->section);
  HoleSite site = run.member.openings->site;
  MemberDesignData::WebHoles& all = results.webHoles = {};
  const auto judge = [&](const HoleResult::Check& check, bool& passed) {
    all.ratio = std::max(all.ratio, check.Governing().ratio);
    passed = passed && !run.Exceeds(check.Governing().ratio);
  };
  for (const DesignedHole& hole : holes) {
    const CandidateAt local = CandidateAtHole(run.member, candidate, hole);
    site.TakeProduct(*local);
    HoleResult& result = all.holes.emplace_back(HoleCheck(run, *local, site, hole).Run());
    judge(result.shear, hole.IsWindow() ? all.windowPassed : all.shearPassed);
    judge(result.moment, all.momentPassed);
    judge(result.tension, all.tensionPassed);
    if (!result.tension.places.empty() && !(candidate.grade.Ftp > 0))
      results.AddMessage(ErrorCode::Unspecified, LoadText(NoTensionStrengthText));
    result.brokenRule = FindBrokenRule(site, *local, holes, hole);
    if (result.brokenRule == 0) continue;
    results.AddMessage(ErrorCode::WebOpeningsRemoved, DescribeHoleRule(result.brokenRule));
    all.shearPassed = false;
  }
  return all.Passed();
}

void StoreHoleResults(WMember& member, const MemberDesignData& results, const WAnalysis& analysis) {
  size_t i = 0;
  for (WLoad* load : member.data.loads) {
    if (!IsWebHole(*load) || i >= results.webHoles.holes.size()) continue;
    const HoleResult& found = results.webHoles.holes[i++];
    WHoleResult& kept = load->EditHoleResult();
    Store(found.shear, analysis, kept.shear);
    Store(found.moment, analysis, kept.moment);
    Store(found.tension, analysis, kept.tensionPerpendicular);
  }
}
