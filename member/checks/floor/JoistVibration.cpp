#include "member/checks/floor/JoistVibration.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <functional>

#include "common/edition/CustomerOptions.h"
#include "common/edition/EditionRules.h"
#include "common/units/Tolerances.h"
#include "member/checks/ijoist/DesignedJoist.h"
#include "member/checks/ijoist/IJoistVibration.h"
#include "member/model/joist/PanelStiffness.h"

namespace {

constexpr float KilogramsPerNewton = 0.101972f;

// The topping on the subfloor, in N, m and kg.
struct Topping {
  float thickness = 0, EI = 0, EA = 0, density = 0;

  explicit Topping(const WJoistData& floor) {
    if (floor.floorTopping == FloorTopping::Concrete) {
      constexpr float E = 22e9f;  // modulus of concrete, N/m2
      thickness = floor.toppingThickness / 1000;
      EI = E * thickness * thickness * thickness / 12;
      EA = E * thickness;
      density = 2300;
    } else if (floor.floorTopping == FloorTopping::Panel) {
      WSSheathing panel;
      panel.kind = floor.overlayKind;
      panel.thicknessIndex = floor.overlayThicknessIndex;
      const PanelStiffness values = GetPanelStiffness(panel);
      thickness = floor.GetOverlayThickness() / 1000;
      EI = values.EIPerpendicular;
      if (thickness > 0) EA = 12 * EI / (thickness * thickness);
      density = values.density;
    }
  }
};

// Returns the length of the longest span between two supports, in millimetres.
float LongestSpan(const DesignedMember& member) {
  float longest = 0;
  for (const DesignSpan& span : member.spans)
    if (!span.IsCantilever()) longest = std::max(longest, span.length);
  return longest;
}

class FloorModel {
 public:
  FloorModel(const DesignRun& run, const Candidate& candidate)
      : floor_(run.member.joist->floorData),
        subfloor_(GetPanelStiffness(floor_.sheathing)),
        topping_(floor_),
        depth_(candidate.section.d / 1000),
        spacing_(floor_.spacing / 1000),
        panel_(WSSheathing::GetStandardThickness(floor_.sheathing.thicknessIndex) / 1000) {
    joist_.spanCount =
        static_cast<int>(std::ranges::count_if(run.member.spans, std::not_fn(&DesignSpan::IsCantilever)));
    joist_.multiSpanIncrease =
        floor_.multiSpanFixity && joist_.spanCount > 1 && floor_.floorTopping != FloorTopping::Concrete;
    joist_.longest = LongestSpan(run.member) / 1000;
    SetJoist(candidate, LongestSpan(run.member));
  }

  // Returns the values of the joist with its part of the floor, if the joist spans `span` metres. The field `span` of
  // the result is the longest span that vibration allows for these values.
  CompositeJoist For(float span) const {
    CompositeJoist joist = joist_;
    const bool topped = topping_.thickness > 0,
               slips = topped || floor_.sheathing.attachment == PanelAttachment::Nailed;
    joist.s1 = slips ? 5e6f : 1e8f;
    joist.L1 = topped ? span : floor_.panelWidth / 1000;
    joist.toppingThickness = topping_.thickness;
    joist.toppingDensity = topping_.density;
    joist.EIc = topping_.EI;
    joist.EAc = topping_.EA;
    joist.EIu = (subfloor_.EIPerpendicular + topping_.EI) * spacing_ + joist.EIjoist;
    joist.EA1 = subfloor_.EAPerpendicular + topping_.EA;
    if (joist.EA1 > 0 && joist.L1 > 0) {
      joist.EA1bar = spacing_ * joist.EA1 / (10 * spacing_ * joist.EA1 / (joist.s1 * joist.L1 * joist.L1) + 1);
      joist.h1 = depth_ / 2 +
                 (subfloor_.EAPerpendicular * panel_ / 2 + topping_.EA * (panel_ + topping_.thickness / 2)) / joist.EA1;
    }
    joist.Abar = joist.EAjoist + joist.EA1bar;
    joist.ybar = joist.Abar > 0 ? joist.h1 * joist.EA1bar / joist.Abar : 0;
    joist.EIeff = joist.EIu + joist.EA1bar * joist.h1 * joist.h1 - joist.Abar * joist.ybar * joist.ybar;
    if (joist.multiSpanIncrease) joist.EIeff *= 1.2f;
    joist.linearMass = joist.mj + (subfloor_.density * panel_ + topping_.density * topping_.thickness) * spacing_;

    joist.h3 = (panel_ + topping_.thickness) / 2;
    joist.KL = 0.585f * span * AcrossJoists(joist.h3) / (spacing_ * spacing_ * spacing_);
    joist.Kj = joist.EIeff / (span * span * span);
    joist.K1 = joist.Kj / (joist.Kj + joist.KL);
    joist.Ktss =
        0.0294f + 0.536f * std::pow(joist.K1, 0.25f) + 0.516f * std::sqrt(joist.K1) - 0.31f * std::pow(joist.K1, 0.75f);
    joist.span =
        0.122f * std::pow(joist.EIeff, 0.284f) / (std::pow(joist.Ktss, 0.14f) * std::pow(joist.linearMass, 0.15f));
    return joist;
  }

  // True if bracing below the joists or a ceiling increases the span that vibration allows. The
  // increase is the same if the floor has both.
  bool HasIncrease() const {
    return (floor_.lateralBracing && floor_.floorTopping != FloorTopping::Concrete) ||
           (floor_.gypsumCeiling && floor_.floorTopping == FloorTopping::None);
  }

 private:
  void SetJoist(const Candidate& candidate, float longest) {
    const DBSection& section = candidate.section;
    if (candidate.Is(MaterialType::IJoist)) {
      const float plies = static_cast<float>(candidate.plies);
      joist_.EIjoist = GetApparentStiffness(section, longest) / 1e6f;
      joist_.EAjoist = section.EA * plies;
      joist_.mj = section.weightPerLength * plies * 1000 * KilogramsPerNewton;
    } else {
      const float E = candidate.grade.E, b = section.b, d = section.d;
      joist_.EIjoist = E * b * d * d * d / 12 / 1e6f;
      joist_.EAjoist = E * b * d;
      joist_.mj = candidate.species.unitWeight * b * d * 1000 * KilogramsPerNewton;
    }
  }

  float AcrossJoists(float h3) const {
    if (topping_.thickness <= 0) return subfloor_.EIParallel;
    const float EA = topping_.EA + subfloor_.EAParallel;
    return subfloor_.EIParallel + topping_.EI + (EA > 0 ? topping_.EA * subfloor_.EAParallel / EA * h3 * h3 : 0);
  }

  const WJoistData& floor_;
  const PanelStiffness subfloor_;
  const Topping topping_;
  const float depth_, spacing_, panel_;  // depth and spacing of the joists, thickness of the subfloor, in metres
  CompositeJoist joist_;
};

// Constants of the older method, NBC A-9.23.4.2.(2), for one construction of the floor.
struct ConstantsOfFloor {
  FloorConstruction construction;
  float h;  // exponent of the joist's depth
  // Values of f in the formula of TabulatedSpan, for a joist spacing of 300, 400 and 600 mm. `fOnThinSubfloor` is for
  // subfloors thinner than 18.5 mm, `fOnSubfloor` for the others.
  std::array<float, 3> fOnThinSubfloor, fOnSubfloor;
};
constexpr ConstantsOfFloor FloorTable[] = {
    {FloorConstruction::Strapping, 0.33f, {0.30f, 0.25f, 0.20f}, {0.36f, 0.30f, 0.24f}},
    {FloorConstruction::GypsumBoard, 0.33f, {0.30f, 0.25f, 0.20f}, {0.36f, 0.30f, 0.24f}},
    {FloorConstruction::Bridging, 0.38f, {0.37f, 0.31f, 0.25f}, {0.45f, 0.37f, 0.30f}},
    {FloorConstruction::StrappingAndBridging, 0.41f, {0.42f, 0.35f, 0.28f}, {0.50f, 0.42f, 0.33f}},
    {FloorConstruction::FurredCeiling, 0.34f, {0.39f, 0.33f, 0.24f}, {0.42f, 0.36f, 0.27f}},
    {FloorConstruction::BridgingAndFurredCeiling, 0.37f, {0.49f, 0.44f, 0.38f}, {0.51f, 0.46f, 0.40f}},
    {FloorConstruction::ConcreteTopping, 0.35f, {0.58f, 0.51f, 0.41f}, {0.62f, 0.56f, 0.47f}}};

const ConstantsOfFloor& FindConstants(FloorConstruction construction) {
  const auto* found = std::ranges::find(FloorTable, construction, &ConstantsOfFloor::construction);
  return found != std::end(FloorTable) ? *found : FloorTable[0];
}

// Returns the longest span by the older method: c e^(f - h ln m), where c = (0.096 E I)^(1/3) and m = d / 184 mm. A
// glued subfloor adds 0.1 to the exponent.
float TabulatedSpan(const DesignRun& run, const Candidate& candidate) {
  const WJoistData& floor = run.member.joist->floorData;
  const ConstantsOfFloor& constants = FindConstants(floor.floorConstruction);
  const bool isThin = floor.sheathing.thicknessIndex < 5;  // thinner than 18.5 mm
  const size_t spacing = floor.spacing < 305 ? 0 : floor.spacing < 410 ? 1 : 2;
  const bool glued = floor.sheathing.attachment == PanelAttachment::NailedAndGlued;

  const float f = (isThin ? constants.fOnThinSubfloor : constants.fOnSubfloor)[spacing], h = constants.h;
  const float m = candidate.section.d / 184, c = std::cbrt(0.096f * candidate.grade.E * candidate.section.I);
  const float span = c * std::exp(f - h * std::log(m) + (glued ? 0.1f : 0));
  constexpr float shortest = 3050;  // mm; shorter spans follow another formula
  if (span >= shortest) return span;
  constexpr float k = 8.0064f;  // ln 3000, a constant of the formula for short spans
  return c * std::exp(k - ((k - f) - h * std::log(c / m) - (glued ? 0.15f : 0)) / (1 - h));
}

// True if the span tables of the NBC are valid for the section: lumber of 38 mm, and one maker's glulam of 44 mm.
bool IsSectionOfTable(const Candidate& candidate) {
  if (IsPemroseLamMaterial(&candidate.material, false)) return candidate.section.b <= 45;
  return candidate.IsLumber() && candidate.section.b <= 39;
}

}  // namespace

bool UsesVibrationTable(const DesignRun& run, const Candidate& candidate) {
  return run.gravity.GetVibrationMethodForMaterial(candidate.material.materialType) != 0;
}

bool IsLevelFloor(float slope, float orientation) {
  constexpr float mostDegrees = 5.001f;
  return std::fabs(slope) <= mostDegrees && std::fabs(orientation) <= mostDegrees;
}

bool VibrationApplies(const DesignRun& run, const Candidate& candidate) {
  const DesignedMember& member = run.member;
  const MaterialType type = candidate.material.materialType;
  if (!IsCanada() || !member.joist || member.service.usage != Usage::FloorJoist || LongestSpan(member) <= 0)
    return false;
  if (candidate.material.productCode == ProductCode::PlatedTrussEndPosts ||
      !run.gravity.GetVibrationCheck(member.service.usage, type, candidate.material.productCode))
    return false;
  const WJoistData& floor = member.joist->floorData;
  if (floor.spacing <= 0) return false;
  if (UsesVibrationTable(run, candidate))
    return floor.sheathing.thicknessIndex >= ThinnestOfSpanTables &&
           floor.spacing <= WidestSpacingOfSpanTables + DefaultTolerance &&
           floor.floorConstruction != FloorConstruction::NoVibrationDesign && candidate.plies == 1 &&
           member.spans.size() <= 1 && IsSectionOfTable(candidate);
  return candidate.plies <= 2 && IsLevelFloor(member.slopeAngle, member.service.orientationAngle);
}

CompositeJoist FindCompositeJoist(const DesignRun& run, const Candidate& candidate) {
  constexpr int mostSteps = 100;
  const FloorModel model(run, candidate);
  float trial = 8;  // first guess of the longest span, in metres
  for (int step = 0; step < mostSteps; ++step) {
    const float next = model.For(trial).span;
    if (!(std::fabs(next - trial) > GetEdition().vibrationSpanTolerance / 1000)) break;
    trial = next;
  }
  CompositeJoist joist = model.For(trial);
  if (model.HasIncrease()) joist.increase = 0.05f * joist.span;
  joist.span += joist.increase;
  return joist;
}

bool CheckJoistVibration(const DesignRun& run, const Candidate& candidate, MemberDesignData& results) {
  if (!VibrationApplies(run, candidate)) return true;
  VibrationResults& vibration = results.vibration;
  if (UsesVibrationTable(run, candidate)) {
    vibration.span = run.member.Length();
    vibration.limit = TabulatedSpan(run, candidate);
  } else {
    const CompositeJoist joist = FindCompositeJoist(run, candidate);
    vibration.span = LongestSpan(run.member);
    vibration.limit = joist.span * 1000;
    vibration.stiffness = joist.EIeff;
    vibration.linearMass = joist.linearMass;
    vibration.ktss = joist.Ktss;
  }
  vibration.ratio = vibration.limit > 0 ? vibration.span / vibration.limit : NoResistance;
  return vibration.passed = !run.Exceeds(vibration.ratio);
}
