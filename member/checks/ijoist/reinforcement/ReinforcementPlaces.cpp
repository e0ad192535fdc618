#include "member/checks/ijoist/reinforcement/ReinforcementPlaces.h"

#include <algorithm>
#include <cmath>

#include "common/edition/CustomerOptions.h"
#include "common/units/Lengths.h"
#include "common/units/Tolerances.h"
#include "member/checks/ijoist/BearingTable.h"
#include "member/checks/ijoist/DesignedJoist.h"
#include "member/checks/ijoist/JoistUnits.h"
#include "member/checks/ijoist/reinforcement/CantileverRules.h"
#include "member/checks/openings/DesignedHole.h"

namespace {

using namespace JoistUnits;

enum Side { Left = 0, Right = 1 };
Side Other(Side side) {
  return side == Left ? Right : Left;
}

// Returns the places of the point loads that the user entered. The moving load may stand anywhere, so it doesn't count.
std::vector<float> ListPointLoadPlaces(const DesignRun& run) {
  std::vector<float> places;
  for (int entry = 1; entry < run.analysis->combinationCount; ++entry) {
    if (run.Combination(entry).isMovingLoadPosition) continue;
    for (const PointLoadByType& point : run.Combination(entry).pointLoads)
      if (std::ranges::any_of(point.byLoadType, [](float load) { return load != 0; }) &&
          !std::ranges::count(places, point.x))
        places.push_back(point.x);
  }
  return places;
}

class PlaceFinder {
 public:
  PlaceFinder(const DesignRun& run, const Candidate& candidate, int support, ReinforcementKind kind)
      : run_(run), member_(run.member), candidate_(candidate), support_(support), kind_(kind) {}

  std::optional<ReinforcementPlace> Find() const {
    if (!MayBeReinforced()) return {};
    const std::array<float, 2> causes = customer_.cantileversAloneReinforced ? FindCantilevers() : FindLoads();
    const auto left = LayOut(Left, causes[Left]), right = LayOut(Right, causes[Right]);
    if (!left && !right) return {};
    const std::array<float, 2> piece = left && right ? Join(*left, *right) : left ? *left : *right;
    ReinforcementPlace place{.lever = std::max(member_.spans.front().length, member_.spans.back().length)};
    for (const Side side : {Right, Left}) {
      place.reach[side] = std::min(piece[side], SpanLength(side));
      if (!IsCantilever(side)) continue;
      place.lever = SpanLength(side);
      if (place.reach[side] >= SpanLength(side) - DefaultTolerance) place.cantilever = SpanAt(side);
    }
    return place;
  }

 private:
  int SpanAt(Side side) const { return side == Left ? support_ - 1 : support_; }
  bool HasSpan(Side side) const { return SpanAt(side) >= 0 && SpanAt(side) < std::ssize(member_.spans); }
  float SpanLength(Side side) const { return HasSpan(side) ? member_.spans[SpanAt(side)].length : 0; }
  bool IsCantilever(Side side) const { return HasSpan(side) && member_.spans[SpanAt(side)].IsCantilever(); }
  bool IsBesideCantilever() const { return IsCantilever(Left) || IsCantilever(Right); }
  float Location() const { return member_.supports[support_].location; }

  bool MayBeReinforced() const {
    if (member_.IsEndSupport(support_)) return false;  // no joist beyond an end support
    const float longest =
        customer_.longestReinforcedCantilever < 0 ? INFINITY : Inches(customer_.longestReinforcedCantilever);
    for (const Side side : {Left, Right})
      if (IsCantilever(side) && !IsUpTo(SpanLength(side), longest)) return false;
    return !customer_.reinforcesOnlyAtCantilevers || IsBesideCantilever();
  }

  // The following functions return the distance from the support to the cause of a reinforcement, on the
  // left and on the right; 0 if there is none.
  std::array<float, 2> FindCantilevers() const {
    return {IsCantilever(Left) ? SpanLength(Left) : 0, IsCantilever(Right) ? SpanLength(Right) : 0};
  }
  std::array<float, 2> FindLoads() const {
    std::array<float, 2> farthest{};
    for (const float x : ListPointLoadPlaces(run_)) {
      const Side side = x < Location() ? Left : Right;
      const float distance = std::fabs(x - Location());
      if (CallsForPiece(side, distance))
        farthest[side] = std::max(farthest[side], IsCantilever(side) ? SpanLength(side) : distance);
    }
    return farthest;
  }
  bool CallsForPiece(Side side, float distance) const {
    const float rounding = Millimetres(0.1f);
    if (distance > SpanLength(side) + rounding) return false;
    if (customer_.reinforcesOnlyAtCantilevers) return IsCantilever(side) && distance >= SpanLength(side) - rounding;
    if (distance <= GetBearingOffset(member_, candidate_, support_) + rounding) return false;
    if (customer_.reinforcesEndSupports && IsCantilever(side)) return true;
    if (!customer_.reinforcesEndSupports && IsCantilever(Other(side))) return false;
    return IsUpTo(distance, Millimetres(customer_.reinforcementReach));
  }

  // Returns how far the reinforcement reaches from the support: towards the cantilever or point load that makes it
  // necessary, and to the other side. `cause`: length of the cantilever, or distance of the point load.
  std::pair<float, float> GetCantileverReinforcementLength(float cause) const {
    const WReinforcement& entered = member_.joist->reinforcement;
    const bool joist = kind_ == ReinforcementKind::IJoist;
    const auto upTo = [&](float inches) { return IsUpTo(cause, Inches(inches)); };
    switch (GetCantileverRules().layout) {
      case CantileverRules::ToTheLoad:
        return {cause, upTo(6) ? Inches(12) - cause : upTo(24) ? Inches(48) - cause : cause};
      case CantileverRules::FourFeet: return {cause, Inches(48) - cause};
      case CantileverRules::AsEntered:
        return {FitsEnteredReinforcement(cause) ? cause : 0, std::max(entered.backSpanLength, Inches(joist ? 48 : 24))};
      default: return {Inches(joist ? 48 : 36), Inches(12)};
    }
  }

  std::optional<std::array<float, 2>> LayOut(Side side, float cause) const {
    if (cause <= 0) return {};
    const auto [out, back] = GetCantileverReinforcementLength(cause);
    if (out <= 0 || back <= 0) return {};
    const std::array<float, 2> piece = side == Left ? std::array{out, back} : std::array{back, out};
    const bool covers = member_.openings && std::ranges::any_of(member_.openings->holes, [&](const DesignedHole& hole) {
                          return hole.End() > Location() - piece[Left] && hole.Start() < Location() + piece[Right];
                        });
    return covers ? std::nullopt : std::optional(piece);
  }

  // Joins the reinforcements for both sides of a support. A reinforcement of fixed length is centred on the support.
  static std::array<float, 2> Join(const std::array<float, 2>& left, const std::array<float, 2>& right) {
    if (GetCantileverRules().layout != CantileverRules::ThreeFeetOut) return {left[Left], right[Right]};
    const float half = (left[Left] + left[Right]) / 2;
    return {half, half};
  }

  const CustomerOptions& customer_ = GetEdition();
  const DesignRun& run_;
  const DesignedMember& member_;
  const Candidate& candidate_;
  const int support_;
  const ReinforcementKind kind_;
};

}  // namespace

float GetBearingOffset(const DesignedMember& member, const Candidate& candidate, int support) {
  enum RuleSet { HalfTheLeastBearing = 3, NoOffset = 4 };
  switch (GetEdition().ijoistRuleSet) {
    case HalfTheLeastBearing: return GetEndValue(candidate, PlaceOf(member, support), BearingLimit::Minimum) / 2;
    case NoOffset: return 0;
    default: return Inches(1);
  }
}

std::optional<ReinforcementPlace> FindReinforcementPlace(const DesignRun& run, const Candidate& candidate, int support,
                                                         ReinforcementKind kind) {
  return PlaceFinder(run, candidate, support, kind).Find();
}

bool FitsEnteredReinforcement(float cantilever) {
  return IsUpTo(Inches(5), cantilever) && IsUpTo(cantilever, Inches(24));
}
