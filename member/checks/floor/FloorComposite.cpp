#include "member/checks/floor/FloorComposite.h"

#include "common/edition/CustomerOptions.h"
#include "member/checks/ijoist/DesignedJoist.h"
#include "member/model/joist/PanelStiffness.h"

namespace {

struct JoistStiffness {
  float EI = 0, EA = 0;
};

JoistStiffness StiffnessOf(const DesignRun& run, const Candidate& candidate) {
  const DBSection& section = candidate.section;
  if (candidate.Is(MaterialType::IJoist)) return {section.EI, section.EA * static_cast<float>(candidate.plies)};
  const DBGrade& grade = candidate.grade;
  float E = grade.E;
  if (candidate.Is(MaterialType::SCL) && run.gravity.SclModulusTrueE && grade.ETrue > 0) E = grade.ETrue;
  float b = section.b, d = section.d;
  if (run.member.service.orientationAngle > 89.999f) {  // on its side
    if (grade.E2 > 0 && grade.E > 0) E *= grade.E2 / grade.E;
    std::swap(b, d);
  }
  return {E * b * d * d * d / 12, E * b * d};
}

// Whether this section and sheathing are meant to act together.
bool ActsWithFloor(const DesignRun& run, const Candidate& candidate) {
  const CustomerOptions& customer = GetCustomer();
  if (!customer.vibrationOptionE || !run.member.joist || !run.member.service.IsJoist()) return false;
  if (customer.floorVibrationOption && run.member.service.usage == Usage::RoofJoist) return false;
  return candidate.IsLumber() || candidate.Is(MaterialType::Glulam) || candidate.Is(MaterialType::SCL) ||
         candidate.Is(MaterialType::IJoist);
}

}  // namespace

float GetCompositeGain(const DesignRun& run, const Candidate& candidate) {
  if (!ActsWithFloor(run, candidate)) return 1;
  const WSSheathing& sheathing = run.member.joist->floorData.sheathing;
  const float listed = GetCustomer().vibrationValueA, share = listed < 0 ? sheathing.compositeAction : listed;
  const JoistStiffness joist = StiffnessOf(run, candidate);
  const PanelAlongJoists panel = GetPanelAlongJoists(sheathing);
  const float spacing = run.member.service.spacing, panelEA = panel.EA * spacing;
  if (share <= 0 || joist.EI <= 0 || joist.EA <= 0 || panelEA <= 0) return 1;

  const float apart = (candidate.section.d + WSSheathing::GetStandardThickness(sheathing.thicknessIndex)) / 2;
  const float together = joist.EI + panel.EI * spacing + apart * apart * joist.EA * panelEA / (joist.EA + panelEA);
  return share * together / joist.EI + 1 - share;
}
