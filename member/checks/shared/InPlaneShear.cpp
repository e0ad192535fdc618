#include "member/checks/shared/InPlaneShear.h"

#include <algorithm>
#include <cmath>

#include "analysis/Importance.h"
#include "common/errors/ErrorCodes.h"
#include "platform/core/StringTable.h"

namespace {

constexpr int UnlistedText = 64870;
constexpr WMemberLoadType inPlaneTypes[] = {WMemberLoadType::Wind, WMemberLoadType::Seismic,
                                            WMemberLoadType::Hydrostatic};

// Returns the duration factor for a load type. The factor for wind is also used for earthquakes.
float GetDuration(const WAnalysisSettings& settings, WMemberLoadType type) {
  return settings.DurationFactors[type == WMemberLoadType::Hydrostatic ? 0 : 3];
}

// Returns the load factor by NBC 4.1.3.2. Only Canada needs one, since the listed resistance is a factored one there.
float GetLoadFactor(const WMember& member, WMemberLoadType type) {
  if (!IsCanada()) return 1;
  const float importance = GetStrengthImportance(member.data.importanceCategory, type);
  return importance * (type == WMemberLoadType::Wind ? 1.4f : type == WMemberLoadType::Hydrostatic ? 1.5f : 1);
}

}  // namespace

bool CountsInPlane(const WLoad& load) {
  const WMemberLoadType type = load.GetMemberLoadType();
  return std::ranges::count(inPlaneTypes, type) > 0 && !(type == WMemberLoadType::Hydrostatic && IsUSA());
}

InPlaneForces DescribeInPlaneForces(const WMember& member) {
  InPlaneForces forces{};
  const float length = member.column ? member.column->panelLength : 0;
  for (const WLoad* load : member.data.inPlaneLoads) {
    const WMemberLoadType type = load->GetMemberLoadType();
    if (CountsInPlane(*load))
      forces[static_cast<int>(type)] += GetLoadFactor(member, type) * std::fabs(load->GetTotal());
  }
  for (float& force : forces)
    if (force > 0) force = length > 0.001f ? force / length : INFINITY;
  return forces;
}

bool CheckInPlaneShear(const DesignRun& run, const Candidate& candidate, MemberDesignData& results) {
  auto& found = results.inPlane;
  const float earth = run.member.inPlaneForces[static_cast<int>(WMemberLoadType::Hydrostatic)];
  for (WMemberLoadType type : inPlaneTypes) {
    float force = run.member.inPlaneForces[static_cast<int>(type)];
    if (force <= 0) continue;
    if (type != WMemberLoadType::Hydrostatic) force += earth;  // earth pressure acts too, NBC 4.1.3.2
    found.present = true;
    const float duration = GetDuration(run.settings, type);
    const float resistance = duration * candidate.section.cltInPlaneVr;
    const float ratio = resistance > 0.00001f && std::isfinite(force) ? force / resistance : NoResistance;
    if (run.Exceeds(ratio)) found.passed = false;
    if (ratio <= found.ratio) continue;
    found.force = force;
    found.durationFactor = duration;
    found.resistance = resistance;
    found.ratio = ratio;
    found.loadType = static_cast<int>(type);
  }
  if (found.present && !(candidate.section.cltInPlaneVr > 0) && !run.searching)
    results.AddMessage(ErrorCode::Unspecified, LoadText(UnlistedText));
  return found.passed;
}
