#include "member/checks/shared/RecordReferenceValues.h"

#include "member/checks/shared/BearingLengths.h"
#include "member/checks/shared/PanelSection.h"
#include "member/checks/shared/SectionValues.h"

namespace {

void RecordPanelValues(const ServiceConditions& service, const Candidate& candidate, ReferenceValues& values) {
  const PanelSection panel(candidate, service);
  const PanelLayer along{.alongSpan = true}, across{.alongSpan = false};
  ReferenceValues::Axis& axis = values.axes[values.loadedAxis];
  axis.bending.fill(panel.BendingStrength());
  axis.shear = panel.ShearStrength();
  axis.modulus = panel.Modulus(along);
  values.panel.sectionModulus = candidate.section.S;
  if (IsPanelOnEdge(service, candidate)) {
    axis.shear = GetEdgewiseShearStrength(candidate.section, service.outerLayers);
    values.panel.bendingBreadth = GetBendingBreadth(service, candidate);
    return;
  }
  values.panel.layupFactor = panel.LayupFactor();
  values.panel.modulusAcross = panel.Modulus(across) / 30;
  values.panel.shearModulus = panel.ShearModulus(along);
  values.panel.rollingShearModulus = panel.ShearModulus(across);
}

}  // namespace

void RecordSectionValues(const DesignRun& run, const Candidate& candidate, ReferenceValues& values) {
  const ServiceConditions& service = run.member.service;
  values.loadedAxis = service.bendsAboutWeakAxis;
  values.area = GetGrossArea(service, candidate);
  values.compressionPerp = CompressionPerpValue(candidate, service.orientationAngle, true);
  const DBSection& section = candidate.section;
  const float inertia[] = {section.I,
                           candidate.Is(MaterialType::Steel) ? section.Iy : GetWeakAxisInertia(service, candidate)};
  for (const int i : {0, 1}) {
    ReferenceValues::Axis& axis = values.axes[i];
    axis.stiffness = axis.modulus * axis.wideFaceFactor * inertia[i];
    if (candidate.HasProductResistance()) axis.stiffness = section.EI;
    if (candidate.Is(MaterialType::Steel) && section.I > 0) axis.stiffness *= inertia[i] / section.I;
    axis.stiffness *= candidate.compositeGain;
  }
  if (!candidate.HasProductResistance()) return;
  values.momentResistance = section.Mr;
  values.shearResistance = section.Vr;
  values.shearConstant = section.K / static_cast<float>(candidate.plies);
  if (candidate.Is(MaterialType::CLT)) RecordPanelValues(service, candidate, values);
}
