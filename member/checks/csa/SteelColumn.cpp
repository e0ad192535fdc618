#include "member/checks/csa/SteelColumn.h"

#include <algorithm>
#include <cmath>

#include "member/checks/csa/Messages.h"
#include "member/checks/csa/Steel.h"
#include "member/checks/shared/Columns.h"

namespace {

constexpr float MaxSlenderness = 200;
constexpr float Pi = 3.1415927f;
constexpr float Nothing = 0.001f;

float Part(float demand, float capacity) {
  return capacity > 0 ? std::fabs(demand) / capacity : NoResistance;
}

class SteelColumnCheck {
 public:
  SteelColumnCheck(const DesignRun& run, const Candidate& candidate, int entry, int span, MemberDesignData& results)
      : run_(run),
        results_(results),
        tube_(candidate),
        axis_(run.member.service.LoadedAxis()),
        entry_(entry),
        force_(run.curves[entry].axialForce.Total(candidate.weight)) {
    for (const WeightedPoint& point : run.curves[entry].spans[span].moments)
      if (std::fabs(point.Total(candidate.weight)) > std::fabs(moment_)) moment_ = point.Total(candidate.weight);
    // The moment decreases along the column if only eccentric axial loads cause it, and the top of the column is held.
    // Then omega, the factor for the shape of the moment curve, is 0.6.
    const bool topHeld = run.member.endConditions != EndConditions::FixedBaseFreeTop;
    const SpanLoads& at = run.Combination(entry).loads[span];
    if (topHeld && at.onSpan.empty() && at.onSupports.empty()) omega_ = 0.6f;
    // For the resistances, an effective length factor K below 1 counts as 1.
    const ColumnLengths effective = GetColumnLengths(run.member, span);
    const ColumnLengths unbraced = GetUnbracedColumnLengths(run.member, span);
    lengths_ = {std::max(effective.depth, unbraced.depth), std::max(effective.width, unbraced.width)};
    depth_ = Buckle(effective.depth, lengths_.depth, SectionAxis::Strong);
    width_ = Buckle(effective.width, lengths_.width, SectionAxis::Weak);
  }

  bool Check() {
    if (std::fabs(force_) < Nothing) return true;
    const bool slender = force_ < 0 && !(std::max(depth_.slenderness, width_.slenderness) <= MaxSlenderness);
    if (slender) AddMessage(run_, CSAMessage::SteelSlenderness, results_);
    const float resistance = force_ > 0 ? tube_.ResistTension() : std::min(depth_.resistance, width_.resistance);
    const float ratio = slender ? run_.FailingRatio() : Part(force_, resistance);
    RecordAxial(ratio, slender ? InvalidSlenderness : resistance);
    bool passed = !run_.Exceeds(ratio);
    if (std::fabs(moment_) >= Nothing && !slender) {
      const CombinedResults::Steel steel = force_ > 0 ? StretchAndBend() : CompressAndBend();
      const float together = *std::ranges::max_element(steel.ratios);
      RecordCombined(steel, together, resistance);
      passed = passed && !run_.Exceeds(together);
    }
    if (!passed) results_.axial.passed = false;
    return passed;
  }

 private:
  struct Direction {
    float slenderness = 0, resistance = 0;
  };
  Direction Buckle(float forLimit, float forResistance, SectionAxis about) const {
    const auto slenderness = [&](float length) { return length > 0 ? length / tube_.RadiusOfGyration(about) : 0; };
    return {slenderness(forLimit), tube_.ResistCompression(slenderness(forResistance))};
  }

  bool IsStrong() const { return axis_ == SectionAxis::Strong; }
  float LateralResistance() const {
    return tube_.ResistMoment(axis_, -force_, IsStrong() ? lengths_.width : lengths_.depth);
  }
  // Returns the axial force divided by the load under which the column buckles in the plane in which it bends. The
  // whole height counts, since the moments are computed without the braces.
  float EulerRatio() const {
    const float length = std::max(IsStrong() ? lengths_.depth : lengths_.width, run_.member.Length());
    return -force_ * length * length / (Pi * Pi * SteelModulus * tube_.Inertia(axis_));
  }

  CombinedResults::Steel Describe() const {
    CombinedResults::Steel steel;
    steel.axialClass = tube_.AxialClass();
    steel.sectionClass = tube_.SectionClass(axis_, -force_);
    return steel;
  }

  // Checks compression and bending of the section itself, of the member in its plane of
  // bending, and of the member out of this plane.
  CombinedResults::Steel CompressAndBend() const {
    CombinedResults::Steel steel = Describe();
    const float euler = EulerRatio(), U1 = euler < 1 ? omega_ / (1 - euler) : NoResistance;
    const float atLeastOne = std::max(1.0f, U1), whole = tube_.ResistMoment(axis_);
    steel.omega1 = {omega_, omega_, omega_};
    steel.U1 = {atLeastOne, U1, tube_.CanTurnOver(axis_) ? atLeastOne : U1};
    steel.Cr = {tube_.SquashLoad(), (IsStrong() ? depth_ : width_).resistance,
                std::min(depth_.resistance, width_.resistance)};
    steel.Mr = {whole, whole, LateralResistance()};
    for (size_t i = 0; i < steel.U1.size(); ++i)
      steel.ratios[i] = Part(force_, steel.Cr[i]) + steel.U1[i] * Part(moment_, steel.Mr[i]);
    return steel;
  }

  CombinedResults::Steel StretchAndBend() const {
    CombinedResults::Steel steel = Describe();
    const float relief = force_ * tube_.Modulus(axis_, steel.sectionClass) / tube_.Area();
    steel.ratios[3] = Part(force_, tube_.ResistTension()) + Part(moment_, tube_.ResistMoment(axis_));
    steel.ratios[4] = Part(std::max(0.0f, std::fabs(moment_) - relief), LateralResistance());
    return steel;
  }

  void RecordAxial(float ratio, float resistance) {
    AxialResults& axial = results_.axial;
    if (ratio <= axial.ratio) return;
    axial.ratio = ratio;
    axial.force = force_;
    axial.resistance = resistance;
    axial.entry = entry_;
    if (results_.combined.entry < 0) results_.combined.steel = Describe();
    axial.governing = force_ > 0                              ? AxialMode::Tension
                      : width_.resistance < depth_.resistance ? AxialMode::FullWidth
                                                              : AxialMode::Depth;
    const float squash = tube_.SquashLoad();
    axial.direction[0] = {depth_.slenderness, depth_.resistance / squash, 1, depth_.resistance};
    axial.direction[1] = {width_.slenderness, width_.resistance / squash, 1, width_.resistance};
    if (force_ < 0) axial.stabilityFactor = resistance > 0 ? resistance / squash : resistance;
  }

  void RecordCombined(const CombinedResults::Steel& steel, float ratio, float axialResistance) {
    CombinedResults& combined = results_.combined;
    RecordBuckling(entry_, EulerRatio(), moment_, combined);
    if (ratio <= combined.ratio) return;
    combined.ratio = ratio;
    combined.entry = entry_;
    combined.amplification = steel.U1[1];
    combined.moment = moment_;
    combined.amplifiedMoment = moment_ * steel.U1[1];
    combined.momentResistance = LateralResistance();
    combined.axialForce = force_;
    combined.axialResistance = axialResistance;
    combined.steel = steel;
  }

  const DesignRun& run_;
  MemberDesignData& results_;
  const SteelTube tube_;
  const SectionAxis axis_;
  ColumnLengths lengths_;
  const int entry_;
  const float force_;
  float moment_ = 0, omega_ = 1;
  Direction depth_, width_;  // buckling in the direction of d, of b
};

}  // namespace

bool CSACheckSteelColumn(const DesignRun& run, const Candidate& candidate, int entry, int span,
                         MemberDesignData& results) {
  return SteelColumnCheck(run, candidate, entry, span, results).Check();
}
