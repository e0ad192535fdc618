#include "member/results/MemberChecks.h"

#include <algorithm>

namespace {

float GetFireRatio(const FireResults& fire, float requiredMinutes) {
  const float minutes = fire.resistance;
  return minutes > 0.001f && minutes < UnlimitedFireMinutes && requiredMinutes > 0 ? requiredMinutes / minutes : 0;
}

float GetPointLoadRatio(const MemberDesignData::PointLoad& load) {
  if (load.allowed > 0) return load.largest / load.allowed;
  return load.exceeded ? NoResistance : 0;
}

std::string NameNotchRule(const NotchResults& notch) {
  if (!notch.depthPassed) return "notch depth";
  if (!notch.interiorPassed) return "notch at an interior support";
  if (!notch.interiorDepthPassed) return "notch depth";
  return notch.lengthPassed ? "notch" : "notch length";
}

// Adds the checks that are made for the whole section, and again for the section that remains after a fire.
void AddStrengthChecks(const MemberDesignData& design, bool inFire, std::vector<MemberCheck>& checks) {
  using Kind = MemberCheckKind;
  using enum GoverningCriterion;
  const auto add = [&](Kind kind, const char* name, GoverningCriterion criterion, bool passed, float ratio,
                       bool tooSlender = false) {
    checks.push_back({kind, name, criterion, passed || ratio <= 1, ratio, inFire, tooSlender && ratio > 1});
  };
  const auto& [positive, negative] = design.bending.sign;
  const BendingResults::Sign& bending = positive.ratio >= negative.ratio ? positive : negative;
  add(Kind::Bending, "bending", Bending, design.bending.passed, bending.ratio,
      IsTooSlender(bending) || bending.givesWay);
  add(Kind::Shear, "shear", Shear, design.shear.passed, GetShearRatio(design));
  // `axial.passed` is false if one of these fails: the axial force alone, the axial force together with
  // bending, or the bearing of the end grain.
  const AxialResults& axial = design.axial;
  add(Kind::Axial, "axial", Axial, axial.passed, axial.ratio, IsTooSlender(axial));
  add(Kind::Combined, "combined", Combined, axial.passed,
      std::max(design.combined.ratio, design.combined.ratioEccentric),
      IsTooSlender(axial) || IsTooSlender(design.combined));
}

}  // namespace

bool IsTooSlender(const BendingResults::Sign& bending) {
  return bending.stabilityFactor == InvalidSlenderness || bending.stabilityFactorWeak == InvalidSlenderness;
}

bool IsTooSlender(const AxialResults& axial) {
  return axial.stabilityFactor == InvalidSlenderness || axial.resistance == InvalidSlenderness;
}

bool IsTooSlender(const CombinedResults& combined) {
  return combined.stabilityFactor == InvalidSlenderness || combined.CL == InvalidSlenderness;
}

float GetShearRatio(const MemberDesignData& design) {
  return std::max({design.shear.ratio, design.shear.ratioWeak, design.shear.ratioCombined});
}

std::vector<MemberCheck> GetMemberChecks(const MemberDesignData& design, const MemberDesignData* charred,
                                         float requiredFireMinutes) {
  using Kind = MemberCheckKind;
  using enum GoverningCriterion;
  std::vector<MemberCheck> checks;
  AddStrengthChecks(design, false, checks);
  const MemberDesignData::WebHoles& holes = design.webHoles;
  const IJoistResults::Fasteners& fasteners = design.iJoist.fasteners;
  const bool joined = design.fastening.status == FasteningStatus::Good;
  checks.insert(
      checks.end(),
      {{Kind::Notch, NameNotchRule(design.notch), Shear, design.notch.accepted},
       {Kind::Opening, "opening", Shear, holes.Passed(), holes.ratio},
       {Kind::PointLoad, "largest point load", Shear, !design.pointLoad.exceeded, GetPointLoadRatio(design.pointLoad)},
       {Kind::PlyConnection, "connection of the plies", Unknown, joined},
       {Kind::Deflection, "deflection", Deflection, design.deflection.passed, design.deflection.ratio},
       {Kind::Vibration, "vibration", Vibration, design.vibration.passed, design.vibration.ratio},
       {Kind::Fire, "fire", Fire, design.fire.passed, GetFireRatio(design.fire, requiredFireMinutes)},
       {Kind::FireSeparation, "fire separation", Fire, design.fire.separationPassed},
       {Kind::ReinforcementFasteners, "fasteners of the reinforcement", Shear, fasteners.passed, fasteners.ratio},
       {Kind::InPlaneShear, "in-plane shear", Shear, design.inPlane.passed, design.inPlane.ratio}});
  if (charred) AddStrengthChecks(*charred, true, checks);
  return checks;
}

bool PassesMemberChecks(const MemberDesignData& design, const MemberDesignData* charred) {
  return std::ranges::all_of(GetMemberChecks(design, charred, 0), &MemberCheck::passed);
}

float FindRatio(const std::vector<MemberCheck>& checks, MemberCheckKind kind, bool inFire) {
  const auto found = std::ranges::find_if(
      checks, [&](const MemberCheck& check) { return check.kind == kind && check.inFire == inFire; });
  return found != checks.end() ? found->ratio : 0;
}
