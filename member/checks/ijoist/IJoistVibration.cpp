#include "member/checks/ijoist/IJoistVibration.h"

#include <algorithm>
#include <cmath>

#include "common/edition/CustomerOptions.h"
#include "common/units/UnitConversion.h"
#include "member/checks/ijoist/BearingTable.h"
#include "member/checks/ijoist/DesignedJoist.h"

namespace {

constexpr const char* MissingFloor =
    "Unable to do a vibration criterion check. Your database of floor assemblies may be corrupted.\nTry deleting the "
    "file "
    "floor.qss in your installation directory";
constexpr int MostSteps = 100;
constexpr float FirstSpan = 8000;  // mm

// A product whose formulas are rounded as its maker publishes them.
bool IsRoundedProduct(const Candidate& candidate) {
  return candidate.material.productCode == ProductCode::TessalineLVL;
}

// The web counts in the modulus of the flanges. Lengths in mm, moduli in MPa: this is a Canadian check.
struct IJoistProfile {
  float flanges = 0, web = 0;  // areas
  float flangeE = 0;

  IJoistProfile(const Candidate& candidate) {
    const CustomerOptions& customer = GetCustomer();
    const DBSection& section = candidate.section;
    const float b = candidate.PlyWidth(), groove = customer.ijoistValueC, thickness = customer.ijoistValueD;
    flanges = 2 * (section.flangeThickness * b - groove * thickness);
    web = (section.d - 2 * (section.flangeThickness - groove)) * thickness;
    flangeE = customer.jointOption && candidate.grade.flangeE > 0 ? candidate.grade.flangeE : candidate.species.flangeE;
  }
  float TransformedArea() const { return flanges + (flangeE > 0 ? web * GetCustomer().ijoistValueA / flangeE : 0); }
  float AxialStiffness(const Candidate& candidate) const {
    const bool second = candidate.material.productCode == ProductCode::IJoist7;
    return flanges * flangeE + web * (second ? GetCustomer().ijoistValueB : GetCustomer().ijoistValueA);
  }
};

FloorJoists DescribeFloorJoists(const DesignRun& run, const Candidate& candidate, float span) {
  const float plies = static_cast<float>(candidate.plies);
  const DBSection& section = candidate.section;
  const IJoistProfile profile(candidate);
  FloorJoists joists;
  joists.span = span;
  joists.spacing = run.member.service.spacing;
  joists.depth = section.d;
  joists.spanCount = static_cast<int>(
      std::ranges::count_if(run.member.spans, [](const DesignSpan& each) { return !each.IsCantilever(); }));
  joists.EI = GetApparentStiffness(section, span);
  joists.EA = plies * (GetCustomer().ijoistOptionN ? section.EA : profile.AxialStiffness(candidate));
  joists.area = plies * profile.TransformedArea();
  joists.flangeWidth = candidate.PlyWidth();
  joists.flangeThickness = section.flangeThickness;
  joists.bracedOverDepth = IsRoundedProduct(candidate);
  joists.codeEdition = run.gravity.O86Version;
  return joists;
}

// The largest span that one of the three forms of the criterion allows.
float CriterionSpan(float systemEI, float fraction, bool rounded) {
  const CustomerOptions& customer = GetCustomer();
  rounded = rounded || customer.ijoistOptionF;
  struct Form {
    double factor, exponent, roundedExponent;
  };
  constexpr Form forms[] = {{6.46, 1 / 4.3, 0.2326}, {0.307, 1 / 3.0, 0.33333}, {1.86, 1 / 3.63, 0.2755}};
  double longest = 0;
  for (const Form& form : forms) {
    if (&form == &forms[2] && customer.ijoistOptionL) break;
    longest =
        std::max(longest, form.factor * std::pow(systemEI / fraction, rounded ? form.roundedExponent : form.exponent));
  }
  return static_cast<float>(longest);
}

}  // namespace

bool UsesIJoistVibrationCheck(const DesignRun& run, const Candidate& candidate) {
  const ServiceConditions& service = run.member.service;
  if (run.member.joist && run.member.joist->vibrationSwitchedOff) return false;
  return IsCanada() && candidate.Is(MaterialType::IJoist) && service.usage == Usage::FloorJoist &&
         service.spacing > 0 && candidate.material.productCode != ProductCode::PlatedTrussEndPosts &&
         (GetCustomer().ijoistDesign || GetCustomer().floorLibrary) &&
         run.gravity.GetVibrationMethodForMaterial(MaterialType::IJoist) > 0 &&
         run.gravity.GetVibrationCheck(service.usage, MaterialType::IJoist, candidate.material.productCode);
}

float GetApparentStiffness(const DBSection& section, float span) {
  if (section.K < 1 || section.EI <= 0 || span <= 0) return section.EI;
  return span * span / (span * span / section.EI + 96 / (section.K * 1e6f));
}

float FindVibrationSpan(const DesignRun& run, const Candidate& candidate) {
  if (!run.member.joist || !run.member.joist->floor) return 0;
  const WFloor& floor = *run.member.joist->floor;
  const CustomerOptions& customer = GetCustomer();
  const float tolerance = ToInternalLength(customer.ijoistLengthA, Metric, Scale::Millimetre);
  const float deducted =
      customer.ijoistOptionH ? GetEndValue(candidate, BearingPlace::Exterior, BearingLimit::Minimum) : 0;
  float span = FirstSpan;
  for (int step = 0; step < MostSteps; ++step) {
    const FloorJoists joists = DescribeFloorJoists(run, candidate, span);
    const float systemEI = floor.GetSystemEI(joists), fraction = floor.GetLoadFraction(joists, systemEI);
    const float next = CriterionSpan(systemEI, fraction, IsRoundedProduct(candidate)) - deducted;
    const float change = std::fabs(next - span);
    span = next;
    if (change <= tolerance) break;
  }
  if (IsRoundedProduct(candidate)) return span;
  if (customer.ijoistRuleKind == 1) return span + 25.4f;
  return customer.ijoistRuleKind == 2 ? 25.4f * std::ceil(span / 25.4f) : span;
}

float GetPointLoadDeflection(const DesignRun& run, const Candidate& candidate, float span) {
  if (!run.member.joist || !run.member.joist->floor) return 0;
  const FloorJoists joists = DescribeFloorJoists(run, candidate, span);
  const float systemEI = run.member.joist->floor->GetSystemEI(joists);
  return run.member.joist->floor->GetLoadFraction(joists, systemEI) * 1000 * span * span * span / (48 * systemEI);
}

float GetDeflectionLimit(float span) {
  const float metres = span / 1000;
  if (metres < 3.00001f) return 2;
  if (metres < 5.50001f) return 8 / std::pow(metres, 1.3f);
  return metres < 9.900009f ? 2.55f / std::pow(metres, 0.63f) : 0.6f;
}

bool CheckIJoistVibration(const DesignRun& run, const Candidate& candidate, MemberDesignData& results) {
  if (!UsesIJoistVibrationCheck(run, candidate)) return true;
  VibrationResults& vibration = results.vibration;
  vibration.limit = FindVibrationSpan(run, candidate);
  if (vibration.limit <= 0) {
    results.AddMessage(1, MissingFloor);
    return vibration.passed = false;
  }
  const bool clear = GetCustomer().designDriverOptionF || IsRoundedProduct(candidate);
  for (size_t i = 0; i < run.member.spans.size(); ++i) {
    const DesignSpan& span = run.member.spans[i];
    if (span.IsCantilever()) continue;
    float length = span.length;
    if (clear && i + 1 < results.bearing.supports.size())
      length -= (results.bearing.supports[i].length + results.bearing.supports[i + 1].length) / 2;
    if (length / vibration.limit > vibration.ratio) {
      vibration.ratio = length / vibration.limit;
      vibration.span = length;
    }
  }
  if (vibration.span > 0) {
    vibration.deflection = GetPointLoadDeflection(run, candidate, vibration.span);
    vibration.deflectionLimit = GetDeflectionLimit(vibration.span);
  }
  return vibration.passed = !run.Exceeds(vibration.ratio);
}
