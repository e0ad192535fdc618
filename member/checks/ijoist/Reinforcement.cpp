#include "member/checks/ijoist/Reinforcement.h"

#include <algorithm>
#include <cmath>

#include "common/connections/DowelDesign.h"
#include "common/edition/CustomerOptions.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "member/checks/ijoist/BearingTable.h"
#include "member/checks/ijoist/DesignedJoist.h"
#include "member/checks/ijoist/ListedResistance.h"

namespace {

float Inches(float value) {
  return ToInternalLength(value, Imperial, Scale::Inch);
}

// The least strengths of structural panels on edge, per thickness: MPa with the resistance factor, psi allowable.
float PanelBending() {
  return IsCanada() ? 0.95f * 4.47f : 220;
}
float PanelShear() {
  return IsCanada() ? 0.95f * 2.39f : 120;
}
// Of a 2-1/2 in nail through the panel into a flange, both taken as the lightest wood that panels are made of.
float NailResistance(float diameter, float panelThickness) {
  constexpr float gravity = 0.42f;
  const float penetration = Inches(2.5f) - panelThickness;
  if (IsCanada()) return 0.8f * CSAUnitLateralYield(MakeNail(diameter, panelThickness, penetration, gravity, gravity));
  TQRDowel nail;
  nail.diameter = diameter;
  nail.bendingYield = GetNailBendingYield(diameter);
  nail.mainStrength = nail.sideStrength = DowelBearingStrength(gravity, diameter, GrainAngle::Perpendicular);
  nail.sideBearing = panelThickness;
  nail.mainBearing = penetration;
  return YieldLimitValue(nail);
}

// Reinforcement is fixed to the outside of the member: its strength does not grow with the plies.
float OfOnePly(const Candidate& candidate, float resistance) {
  return resistance / static_cast<float>(candidate.plies);
}

bool HasTwoSides(ReinforcementKind kind) {
  return kind == ReinforcementKind::PanelTwoSides || kind == ReinforcementKind::PanelTwoSides24;
}

std::vector<ReinforcementPiece> ListPieces(const WReinforcement& reinforcement) {
  using Kind = ReinforcementKind;
  const CustomerOptions& customer = GetCustomer();
  std::vector<Kind> kinds{reinforcement.kind};
  if (reinforcement.kind == Kind::None || !customer.ijoistHardwareA)
    kinds.clear();
  else if (reinforcement.iJoistCutoff)
    kinds = {Kind::IJoist};
  else if (reinforcement.kind == Kind::PanelSidesUnknown)
    kinds = {Kind::PanelOneSide, Kind::PanelTwoSides};
  if (reinforcement.kind == Kind::PanelSidesUnknown && !reinforcement.iJoistCutoff && customer.ijoistHardwareC)
    kinds.push_back(Kind::IJoist);

  std::vector<ReinforcementPiece> pieces;
  for (const Kind kind : kinds) {
    if (kind == Kind::IJoist || reinforcement.panel.thicknessIndex >= 0) {
      pieces.push_back({kind, kind == Kind::IJoist ? -1 : reinforcement.panel.thicknessIndex});
      continue;
    }
    for (const int index : reinforcement.GetOfferedThicknesses()) pieces.push_back({kind, index});
  }
  return pieces;
}

// The places that a piece covers, from the support; none where the cantilever is too short or too long, or has
// openings.
std::array<float, 2> ReachAt(const DesignRun& run, int support) {
  const DesignedMember& member = run.member;
  const int last = static_cast<int>(member.spans.size());
  const bool left = support == 1 && member.spans.front().freeStart,
             right = support == last - 1 && member.spans.back().freeEnd;
  if (!left && !right) return {};
  const float cantilever = left ? member.spans.front().length : member.spans.back().length;
  const float longest = ToInternalLength(GetCustomer().ijoistHardwareLength, Metric, Scale::Millimetre);
  if (cantilever < Inches(5) - DefaultTolerance || cantilever > longest + DefaultTolerance) return {};
  const float back = std::max(member.joist->reinforcement.backSpanLength, Inches(24));
  const std::array<float, 2> reach = left ? std::array{cantilever, back} : std::array{back, cantilever};
  const float location = member.supports[support].location;
  const bool cut = std::ranges::any_of(member.joist->holes, [&](const DesignedHole& hole) {
    return hole.x + hole.length / 2 > location - reach[0] && hole.x - hole.length / 2 < location + reach[1];
  });
  return cut ? std::array<float, 2>{} : reach;
}

// Whether the joist with a piece carries what stands on it at a support.
bool Suffices(const DesignRun& run, const Candidate& candidate, int support, const ReinforcementPiece& piece,
              const IJoistResults::Support& result) {
  const DesignBearing& bearing = run.member.supports[support].bearing;
  const float length = bearing.givenLength > 0 ? bearing.givenLength
                                               : GetEndValue(candidate, BearingPlace::Interior, BearingLimit::Maximum);
  const float listed = GetBearingResistance(candidate, BearingPlace::Interior, length, result.webStiffeners);
  const float reaction = listed + GetReinforcementBearing(candidate, piece, listed);
  const float shear = candidate.section.Vr + result.addedShear, moment = candidate.section.Mr + result.addedMoment;
  for (int entry = 1; entry < run.analysis->combinationCount; ++entry) {
    if (run.Combination(entry).isFire) continue;
    const CombinationCurves& curves = run.curves[entry];
    const auto exceeds = [&](const WeightedPoint& effect, float resistance, float factor) {
      return std::fabs(effect.Total(candidate.weight)) > resistance * factor + DefaultTolerance;
    };
    if (exceeds(curves.reactions[support], reaction, GetReactionFactor(run, candidate, entry, support).factor))
      return false;
    for (const int span : {support - 1, support}) {
      const SpanCurves& effects = curves.spans[span];
      const float x = span < support ? run.member.spans[span].length : 0;
      const float factor = GetListedFactor(run, candidate, entry, LoadEffect::Shear, span, x).factor;
      const bool atEnd = span < support;
      if (exceeds(atEnd ? effects.shears.back() : effects.shears.front(), shear, factor)) return false;
      if (exceeds(atEnd ? effects.moments.back() : effects.moments.front(), moment, factor)) return false;
    }
  }
  return true;
}

// What the joist itself carries of shear and moment at a place: where it is reinforced, its part by strength.
struct JoistShares {
  float shear = 1, moment = 1;
};
JoistShares SharesAt(const DesignRun& run, const Candidate& candidate, const IJoistResults& results, int span,
                     float x) {
  JoistShares shares;
  for (const bool atRight : {false, true}) {
    const IJoistResults::Support& at = results.supports[span + atRight];
    const float distance = atRight ? run.member.spans[span].length - x : x;
    if (at.reinforcement == ReinforcementKind::None || distance > at.reach[!atRight] + DefaultTolerance) continue;
    shares.shear = std::min(shares.shear, candidate.section.Vr / (candidate.section.Vr + at.addedShear));
    shares.moment = std::min(shares.moment, candidate.section.Mr / (candidate.section.Mr + at.addedMoment));
  }
  return shares;
}

}  // namespace

float GetReinforcementMoment(const Candidate& candidate, const ReinforcementPiece& piece) {
  if (piece.kind == ReinforcementKind::None) return 0;
  if (piece.kind == ReinforcementKind::IJoist) return OfOnePly(candidate, candidate.section.Mr);
  const float d = candidate.section.d,
              strength = PanelBending() * WSSheathing::GetStandardThickness(piece.thicknessIndex);
  return strength * d * d / 6 * (HasTwoSides(piece.kind) ? 2 : 1);
}

ReinforcementShear GetReinforcementShear(const Candidate& candidate, const WReinforcement& reinforcement,
                                         const ReinforcementPiece& piece, float cantilever, float reach) {
  if (piece.kind == ReinforcementKind::None) return {};
  if (piece.kind == ReinforcementKind::IJoist) return {OfOnePly(candidate, candidate.section.Vr)};
  const float d = candidate.section.d, thickness = WSSheathing::GetStandardThickness(piece.thicknessIndex);
  const float shear = PanelShear() * thickness * d * 2 / 3;
  const float bending = cantilever > 0 ? PanelBending() * thickness * d * d / 6 / cantilever : shear;
  const float gaps = reinforcement.nailSpacing > 0 ? std::ceil(reach / reinforcement.nailSpacing - 0.5f) : 0;
  const float nails = std::max(4.0f, 2 * (gaps + 1)) * NailResistance(reinforcement.nailDiameter, thickness) * 2 / 3;
  const float least = std::min({shear, bending, nails});
  return {least * (HasTwoSides(piece.kind) ? 2 : 1), least == shear     ? ReinforcementMode::ShearStrength
                                                     : least == bending ? ReinforcementMode::BendingShear
                                                                        : ReinforcementMode::Nailing};
}

float GetReinforcementBearing(const Candidate& candidate, const ReinforcementPiece& piece, float resistance) {
  if (!GetCustomer().ijoistHardwareE || piece.kind <= ReinforcementKind::PanelSidesUnknown) return 0;
  const float ply = OfOnePly(candidate, resistance);
  if (piece.kind == ReinforcementKind::IJoist) return ply;
  return 0.94f * ply * WSSheathing::GetStandardThickness(piece.thicknessIndex) / candidate.PlyWidth();
}

void ChooseReinforcement(const DesignRun& run, const Candidate& candidate, MemberDesignData& results) {
  results.iJoist.supports.assign(run.member.supports.size(), {});
  if (!run.member.joist || !candidate.Is(MaterialType::IJoist)) return;
  const WReinforcement& reinforcement = run.member.joist->reinforcement;
  const std::vector<ReinforcementPiece> pieces = ListPieces(reinforcement);
  if (pieces.empty()) return;
  const bool ifNeeded = reinforcement.onlyIfNeeded || reinforcement.kind == ReinforcementKind::PanelSidesUnknown;
  for (int i = 1; i < std::ssize(run.member.spans); ++i) {
    const std::array<float, 2> reach = ReachAt(run, i);
    IJoistResults::Support& result = results.iJoist.supports[i];
    if (reach[0] + reach[1] <= 0 || (ifNeeded && Suffices(run, candidate, i, {}, result))) continue;
    const float cantilever = i == 1 && run.member.spans.front().freeStart ? reach[0] : reach[1];
    for (const ReinforcementPiece& piece : pieces) {
      result.reinforcement = piece.kind;
      result.panelThickness = piece.thicknessIndex;
      result.reach = reach;
      const ReinforcementShear shear =
          GetReinforcementShear(candidate, reinforcement, piece, cantilever, reach[0] + reach[1]);
      result.addedShear = shear.resistance;
      result.shearMode = shear.mode;
      result.addedMoment = GetReinforcementMoment(candidate, piece);
      if (Suffices(run, candidate, i, piece, result)) break;
    }
  }
}

std::optional<DesignCurves> GetCurvesOfReinforcedJoist(const DesignRun& run, const Candidate& candidate,
                                                       const MemberDesignData& results) {
  const auto isReinforced = [](const IJoistResults::Support& each) { return each.addedShear + each.addedMoment > 0; };
  if (std::ranges::none_of(results.iJoist.supports, isReinforced)) return {};
  DesignCurves curves = run.curves;
  for (int span = 0; span < std::ssize(run.member.spans); ++span) {
    const auto take = [&](std::vector<WeightedPoint>& points, float JoistShares::*effect) {
      for (WeightedPoint& point : points) {
        const float share = SharesAt(run, candidate, results.iJoist, span, point.x).*effect;
        point = {point.x, point.loads * share, point.ownWeight * share};
      }
    };
    for (CombinationCurves& combination : curves) {
      take(combination.spans[span].shears, &JoistShares::shear);
      take(combination.spans[span].moments, &JoistShares::moment);
    }
  }
  return curves;
}

void RecordWholeForces(const DesignRun& run, const Candidate& candidate, MemberDesignData& results) {
  if (ShearResults& shear = results.shear; shear.entry >= 0) {
    const std::vector<WeightedPoint>& shears = run.curves[shear.entry].spans[shear.span].shears;
    const float share = SharesAt(run, candidate, results.iJoist, shear.span, shears[shear.point].x).shear;
    shear.force /= share;
    shear.resistance /= share;
    shear.stress /= share;
    const bool atLeft = shear.point * 2 < std::ssize(shears);
    shear.supportForce = std::fabs((atLeft ? shears.front() : shears.back()).Total(candidate.weight));
  }
  for (BendingResults::Sign& sign : results.bending.sign) {
    if (sign.entry < 0) continue;
    const float x = run.curves[sign.entry].spans[sign.span].moments[sign.point].x;
    const float share = SharesAt(run, candidate, results.iJoist, sign.span, x).moment;
    for (float* moment : {&sign.moment, &sign.selfWeightMoment, &sign.resistance, &sign.resistanceWithoutKD})
      *moment /= share;
  }
}
