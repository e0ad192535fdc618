#include "member/checks/fastening/SideLoads.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <set>

#include "common/loads/LoadCodes.h"
#include "member/checks/csa/LoadDuration.h"
#include "member/checks/shared/ConnectionFactors.h"

namespace {

// A load on one face of the member in one combination. Its intensity changes linearly along the member.
struct FaceLoad {
  float start = 0, end = 0, startIntensity = 0, endIntensity = 0;
  float leastShare = 1;  // least part of the load that acts while the other face is fully loaded
  TermPart terms{};      // Canada: standard-term and long-term load per unit of factored load

  float At(float x) const {
    return end > start ? startIntensity + (endIntensity - startIntensity) * (x - start) / (end - start)
                       : startIntensity;
  }
};

// A part of the member within which no load begins or ends.
struct Stretch {
  float from = 0, to = 0;
  float GetMiddle() const { return (from + to) / 2; }
};

// Converts the position of a window from horizontal distances, in which the user enters loads, to distances
// along the slope, which the analysis uses.
SideLoadWindow AlongSlope(const SideLoadWindow& window, const DesignedMember& member) {
  return {window.start / member.slopeCosine, std::min(window.end / member.slopeCosine, member.Length()), window.reach};
}

bool IsPoint(const MemberLoad& load) {
  return load.distribution == LoadCode::Point;
}

// Returns the least part of a load that may act, by the rules for load patterns: live load
// may be absent, and so may half of the snow.
float GetLeastShare(WMemberLoadType type) {
  using enum WMemberLoadType;
  const bool live = type == Live || type == Impact ||
                    (IsCanada() ? type == StorageLiveCanada : type == RoofLive || type == StorageLiveUS);
  return live ? 0 : type == Snow ? 0.5f : 1;
}

struct FaceIntensity {
  float full = 0, least = 0;
  TermPart terms{};  // Canada: the standard-term and the long-term part of all loads on the face
};

// Returns the standard-term and the long-term load, each divided by the factored load.
TermPart GetTerms(const WAnalysisResults& combination, WMemberLoadType type) {
  const FactorSlot slot = SlotOfType(static_cast<int>(type));
  const float factor = combination.factors[static_cast<size_t>(slot)];
  if (factor == 0) return {};
  const TermShares shares = GetTermShares(slot, combination.principalLoad);
  return {shares.standard / factor, shares.lasting / factor};
}

class CombinationLoads {
 public:
  CombinationLoads(const WMember& member, const DesignRun& run, const WAnalysisResults& combination,
                   const SideLoadWindow* window)
      : member_(member), combination_(combination), rounding_(0.00001f * run.member.Length()) {
    if (window) window_ = AlongSlope(*window, run.member);
    for (size_t span = 0; span < combination.loads.size() && span < run.member.spans.size(); ++span)
      for (const MemberLoad& load : combination.loads[span].onSpan) Add(load, run.member.spans[span].start);
  }

  // Returns the intensity at `x` of all loads that act on `stretch`. At the border between two stretches, a load that
  // ends there and the next load that begins there are not added up.
  FaceIntensity At(float x, const Stretch& stretch, MemberFace face) const {
    FaceIntensity sum;
    for (const FaceLoad& load : face == MemberFace::Front ? front_ : back_) {
      if (load.start >= stretch.GetMiddle() || stretch.GetMiddle() >= load.end) continue;
      sum.full += load.At(x);
      sum.least += load.At(x) * load.leastShare;
      sum.terms.standard += load.At(x) * load.terms.standard;
      sum.terms.lasting += load.At(x) * load.terms.lasting;
    }
    return sum;
  }
  // Returns the stretches between the ends of all loads. Intensities have their
  // extreme values at the ends of a stretch.
  std::vector<Stretch> GetStretches() const {
    std::vector<Stretch> stretches;
    float from = INFINITY;
    for (float to : places_) {
      if (to - from > rounding_) stretches.push_back({from, to});
      from = to;
    }
    return stretches;
  }

 private:
  void Add(const MemberLoad& load, float spanStart) {
    if (load.source < 0 || load.source >= member_.data.loads.GetSize()) return;
    const WLoadOrientation side = member_.data.loads.GetAt(load.source)->GetOrientation();
    if (side != WLoadOrientation::Front && side != WLoadOrientation::Back) return;
    FaceLoad onFace{spanStart + load.start, spanStart + load.end, load.startMagnitude, load.endMagnitude};
    if (IsPoint(load)) {
      // Ignores point loads outside the window. A load on the tip of a cantilever is exactly at
      // the end of its window, hence the tolerance.
      if (!window_ || onFace.start < window_->start - rounding_ || onFace.start > window_->end + rounding_) return;
      const float from = std::max(window_->start, onFace.start - window_->reach);
      const float to = std::min(window_->end, onFace.start + window_->reach);
      onFace = {from, to, load.startMagnitude / (to - from), load.startMagnitude / (to - from)};
    } else if (window_) {
      if (onFace.end < window_->start || onFace.start > window_->end) return;
      onFace = {std::max(onFace.start, window_->start), std::min(onFace.end, window_->end),
                onFace.At(std::max(onFace.start, window_->start)), onFace.At(std::min(onFace.end, window_->end))};
    }
    const WMemberLoadType type = member_.data.loads.GetAt(load.source)->GetMemberLoadType();
    onFace.leastShare = GetLeastShare(type);
    if (IsCanada()) onFace.terms = GetTerms(combination_, type);
    places_.insert({onFace.start, onFace.end});
    (side == WLoadOrientation::Front ? front_ : back_).push_back(onFace);
  }

  const WMember& member_;
  const WAnalysisResults& combination_;
  const float rounding_;
  std::optional<SideLoadWindow> window_;
  std::vector<FaceLoad> front_, back_;
  std::set<float> places_;
};

// Returns the load duration factor for connectors at a place of the member. In Canada this is KD for shear, at the end
// of the span with the larger shear. Long-term loads reduce KD.
float DurationAt(const DesignRun& run, const Candidate& candidate, int entry, float place) {
  const float ofCombination = run.Combination(entry).durationFactor;
  if (!IsCanada()) return ofCombination > 0 ? LimitConnectionDuration(run, ofCombination) : 1;
  int span = 0;
  while (span + 1 < std::ssize(run.member.spans) && place > run.member.spans[span + 1].start) ++span;
  const std::vector<WeightedPoint>& shears = run.curves[entry].spans[span].shears;
  const WeightedPoint& end =
      std::fabs(shears.front().loads) >= std::fabs(shears.back().loads) ? shears.front() : shears.back();
  const float ownWeight = end.ownWeight * candidate.weight / run.curves[entry].deadFactor;
  return CSALoadDuration(run, candidate, entry, LoadEffect::Shear, span, end.x, ownWeight).factor;
}

// Returns the load duration factor for connectors that transfer loads of one face. Canada: a short-term load on top of
// the member doesn't press on them, so it must not increase KD above that of their own loads.
float DurationOfFace(const DesignRun& run, const Candidate& candidate, int entry, const TermPart& terms,
                     float atPlace) {
  if (!IsCanada() || CSAFixedDuration(run, candidate, entry)) return atPlace;
  return std::min(atPlace, CSADurationOfParts(run, terms, 0).factor);
}

}  // namespace

float GetTransferredShare(int plies, float front, float back) {
  if (plies < 2) return 0;
  const float share = 1 / static_cast<float>(plies);
  return std::max(std::fabs((1 - share) * front - share * back), std::fabs((1 - share) * back - share * front));
}

std::vector<SideLoadWindow> BuildSideLoadWindows(const WMember& member, float depth) {
  std::vector<SideLoadWindow> windows;
  const float length = member.GetTotalLength();
  std::vector<float> places;
  for (const WLoad* load : member.data.loads)
    if (load->GetShapeCode() == WLoadShape::Point) places.push_back(load->GetLocation(WLoadEnd::Start));
  std::ranges::sort(places);
  for (float place : places) {
    const SideLoadWindow window{std::max(0.0f, place - depth), std::min(length, place + depth), depth};
    if (window.end <= window.start) continue;
    if (!windows.empty() && window.start <= windows.back().end)
      windows.back().end = std::max(windows.back().end, window.end);
    else
      windows.push_back(window);
  }
  return windows;
}

SideTransfer GetSideLoadTransfer(const WMember& member, const DesignRun& run, const Candidate& candidate,
                                 const SideLoadWindow* window) {
  SideTransfer governing;
  float largest = 0;
  for (int entry = 1; entry < run.analysis->combinationCount; ++entry) {  // without partial loading at openings
    const WAnalysisResults& combination = run.Combination(entry);
    if (combination.isFire || combination.isMovingLoadPosition) continue;
    const CombinationLoads loads(member, run, combination, window);
    for (const Stretch& stretch : loads.GetStretches()) {
      const float atPlace = DurationAt(run, candidate, entry, stretch.GetMiddle());
      for (float x : {stretch.from, stretch.to}) {
        const FaceIntensity onFront = loads.At(x, stretch, MemberFace::Front);
        const FaceIntensity onBack = loads.At(x, stretch, MemberFace::Back);
        for (const auto& [front, back] :
             {std::pair{onFront.full, onBack.least}, {onFront.least, onBack.full}, {onFront.full, onBack.full}}) {
          const float transfer = GetTransferredShare(candidate.plies, front, back);
          const bool ofFront = std::fabs(back) < std::fabs(front);
          const float duration = DurationOfFace(run, candidate, entry, ofFront ? onFront.terms : onBack.terms, atPlace);
          if (transfer / duration <= largest) continue;
          largest = transfer / duration;
          governing = {transfer, entry, duration, ofFront ? MemberFace::Front : MemberFace::Back};
        }
      }
    }
  }
  return governing;
}
