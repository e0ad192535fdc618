#include "member/design/ShearStiffness.h"

#include "common/units/Units.h"
#include "member/checks/ijoist/BearingTable.h"
#include "member/checks/shared/Deflection.h"
#include "member/checks/shared/SectionValues.h"

namespace {

// Returns the stiffness of a rectangular section of structural composite lumber in bending and in shear. As the reports
// state, its shear modulus G is taken as E / 16. 1.2 is the form factor of any rectangular section in shear.
ExplicitStiffness OfCompositeLumber(const ServiceConditions& service, const Candidate& candidate) {
  const DBSection& section = candidate.section;
  const DBGrade& grade = candidate.grade;
  const float share = grade.E2 > 0 && grade.E > 0 ? grade.E2 / grade.E : 1;  // E about the weak axis, as a part of E
  const float strong = grade.ETrue * section.I;
  const float weak = grade.ETrue * share * GetWeakAxisInertia(service, candidate);
  const float EI = service.bendsAboutWeakAxis ? weak : GetStiffnessOfTurned(strong, weak, service.orientationAngle);
  const bool bendsAcross = service.bendsAboutWeakAxis || service.IsTurned();
  const float G = grade.ETrue * (bendsAcross ? share : 1) / 16;
  return {EI, section.b * section.d * G / 1.2f};
}

// Returns the form factor of panels. TQR 10.4.1 and O86-14 list the shear stiffness of the layers, so the factor 1.2 is
// still missing. Other issues of O86 include it in their values.
float PanelFormFactor(const WGravityDesignSettings& gravity) {
  const bool byO86of2014 = gravity.IsCodeEditionAtLeast(2014) && !gravity.IsCodeEditionAtLeast(2019);
  return IsUSA() || byO86of2014 ? 1.2f : 1;
}

bool HasShearConstant(const Candidate& candidate) {
  return !HasOpenWeb(candidate) && candidate.section.K > 0;
}

}  // namespace

bool LacksTrueModulus(const Candidate& candidate, const WGravityDesignSettings& gravity) {
  return candidate.Is(MaterialType::SCL) && gravity.SclModulusTrueE && !(candidate.grade.ETrue > 0.00001f);
}

bool LacksShearConstant(const Candidate& candidate) {
  return candidate.Is(MaterialType::IJoist) && !HasOpenWeb(candidate) && !(candidate.section.K > 0);
}

std::optional<ExplicitStiffness> GetExplicitStiffness(const DesignedMember& member, const Candidate& candidate,
                                                      const WGravityDesignSettings& gravity) {
  ExplicitStiffness stiffness;
  switch (candidate.material.materialType) {
    case MaterialType::SCL:
      if (!gravity.SclModulusTrueE || LacksTrueModulus(candidate, gravity)) return {};
      stiffness = OfCompositeLumber(member.service, candidate);
      break;
    case MaterialType::IJoist:
      if (!HasShearConstant(candidate) && !member.changingDepth) return {};
      stiffness = {candidate.section.EI, candidate.section.K * 1e6f / 8};
      break;
    case MaterialType::CLT:
      stiffness = {candidate.section.EI, candidate.section.cltGA / PanelFormFactor(gravity)};
      break;
    default: return {};
  }
  stiffness.EI *= candidate.compositeGain;
  if (!(stiffness.EI > 0) || !(stiffness.GA > 0)) return {};
  return stiffness;
}
