#include "member/checks/ijoist/IJoistVibration.h"

#include <algorithm>
#include <cmath>

#include "common/edition/CustomerOptions.h"
#include "common/units/UnitConversion.h"
#include "member/checks/ijoist/BearingTable.h"
#include "member/checks/ijoist/DesignedJoist.h"
#include "member/checks/openings/DesignedHole.h"

namespace {

constexpr const char* MissingFloor =
    "Vibration cannot be checked, because the floor assembly of this joist is not in the library. Choose another floor "
    "assembly.";
constexpr int MostSteps = 100;
constexpr float FirstSpan = 8000;  // mm; the search begins with this span

// True for the product whose maker publishes the formulas for the vibration span with rounded exponents.
bool IsRoundedProduct(const Candidate& candidate) {
  return candidate.material.productCode == ProductCode::TessalineLVL;
}

// The parts of the section. Lengths in mm and moduli in MPa, as this is a Canadian check. The area of the web is
// converted to the modulus of the flanges.
struct IJoistProfile {
  float flanges = 0, web = 0;  // areas of their cross-sections
  float flangeE = 0;

  IJoistProfile(const Candidate& candidate) {
    const CustomerOptions& customer = GetEdition();
    const DBSection& section = candidate.section;
    const float b = candidate.PlyWidth(), groove = customer.webGroove, thickness = customer.webThickness;
    flanges = 2 * (section.flangeThickness * b - groove * thickness);
    web = (section.d - 2 * (section.flangeThickness - groove)) * thickness;
    flangeE = customer.flangeModulusByGrade && candidate.grade.flangeE > 0 ? candidate.grade.flangeE
                                                                           : candidate.species.flangeE;
  }
  float TransformedArea() const { return flanges + (flangeE > 0 ? web * GetEdition().webModulus / flangeE : 0); }
  float AxialStiffness(const Candidate& candidate) const {
    const bool second = candidate.material.productCode == ProductCode::IJoist7;
    return flanges * flangeE + web * (second ? GetEdition().webModulusInSecondFormula : GetEdition().webModulus);
  }
};

bool UsesRoundedMethod(const Candidate& candidate) {
  return IsRoundedProduct(candidate) || GetEdition().roundedVibrationMethod;
}

// Returns the first window of a span, which is an opening that the factory cuts and reinforces; nothing if the product
// is made without windows. Strongbacks are fastened to the uprights of a window.
std::optional<FloorJoists::Opening> FindWindow(const DesignRun& run, const DBGrade& grade, int span) {
  const DesignedOpenings* openings = run.member.openings.get();
  if (!openings || !(grade.windowLength > 0)) return {};
  for (const DesignedHole& hole : openings->holes)
    if (hole.IsWindow() && openings->site.SpanOf(hole.x) == static_cast<size_t>(span))
      return FloorJoists::Opening{hole.x - run.member.spans[span].start, grade.uprightWidth, grade.uprightSpacing};
  return {};
}

FloorJoists DescribeFloorJoists(const DesignRun& run, const Candidate& candidate, float length, int span) {
  const float plies = static_cast<float>(candidate.plies);
  const DBSection& section = candidate.section;
  const IJoistProfile profile(candidate);
  FloorJoists joists;
  joists.span = length;
  joists.spacing = run.member.service.spacing;
  joists.depth = section.d;
  joists.spanCount = static_cast<int>(
      std::ranges::count_if(run.member.spans, [](const DesignSpan& each) { return !each.IsCantilever(); }));
  joists.EI = GetApparentStiffness(section, length);
  joists.EA = plies * (GetEdition().axialStiffnessOfSection ? section.EA : profile.AxialStiffness(candidate));
  joists.area = plies * profile.TransformedArea();
  joists.flangeWidth = candidate.PlyWidth();
  joists.flangeThickness = section.flangeThickness;
  joists.bracedOverDepth = UsesRoundedMethod(candidate);
  joists.opening = FindWindow(run, candidate.grade, span);
  joists.codeEdition = run.gravity.O86Version;
  return joists;
}

// Returns the longest span that the vibration criterion allows: the largest result of its three formulas.
float CriterionSpan(float systemEI, float fraction, bool rounded) {
  const CustomerOptions& customer = GetEdition();
  struct Form {
    double factor, exponent, roundedExponent;
  };
  constexpr Form forms[] = {{6.46, 1 / 4.3, 0.2326}, {0.307, 1 / 3.0, 0.33333}, {1.86, 1 / 3.63, 0.2755}};
  double longest = 0;
  for (const Form& form : forms) {
    if (&form == &forms[2] && customer.twoVibrationFormulas) break;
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
         (GetEdition().ijoistProductData || GetEdition().floorLibrary) &&
         run.gravity.GetVibrationMethodForMaterial(MaterialType::IJoist) > 0 &&
         run.gravity.GetVibrationCheck(service.usage, MaterialType::IJoist, candidate.material.productCode);
}

float GetApparentStiffness(const DBSection& section, float span) {
  if (section.K < 1 || section.EI <= 0 || span <= 0) return section.EI;
  return span * span / (span * span / section.EI + 96 / (section.K * 1e6f));
}

float FindVibrationSpan(const DesignRun& run, const Candidate& candidate, int span) {
  if (!run.member.joist || !run.member.joist->floor) return 0;
  const WFloor& floor = *run.member.joist->floor;
  const CustomerOptions& customer = GetEdition();
  const float tolerance = ToInternalLength(customer.vibrationSpanTolerance, Metric, Scale::Millimetre);
  const float deducted =
      customer.vibrationSpanLessBearing ? GetEndValue(candidate, BearingPlace::Exterior, BearingLimit::Minimum) : 0;
  float length = FirstSpan;
  for (int step = 0; step < MostSteps; ++step) {
    const FloorJoists joists = DescribeFloorJoists(run, candidate, length, span);
    const float systemEI = floor.GetSystemEI(joists), fraction = floor.GetLoadFraction(joists, systemEI);
    const float next = CriterionSpan(systemEI, fraction, UsesRoundedMethod(candidate)) - deducted;
    const float change = std::fabs(next - length);
    length = next;
    if (change <= tolerance) break;
  }
  if (IsRoundedProduct(candidate)) return length;
  if (customer.vibrationSpanRounding == 1) return length + 25.4f;
  return customer.vibrationSpanRounding == 2 ? 25.4f * std::ceil(length / 25.4f) : length;
}

float GetPointLoadDeflection(const DesignRun& run, const Candidate& candidate, float length, int span) {
  if (!run.member.joist || !run.member.joist->floor) return 0;
  const FloorJoists joists = DescribeFloorJoists(run, candidate, length, span);
  const float systemEI = run.member.joist->floor->GetSystemEI(joists);
  return run.member.joist->floor->GetLoadFraction(joists, systemEI) * 1000 * length * length * length / (48 * systemEI);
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
  const bool clear = GetEdition().vibrationByClearSpan || IsRoundedProduct(candidate);
  float limit = 0;
  int governing = -1;
  for (int i = 0; i < std::ssize(run.member.spans); ++i) {
    if (run.member.spans[i].IsCantilever()) continue;
    if (limit <= 0 || run.member.openings) limit = FindVibrationSpan(run, candidate, i);
    if (!(limit > 0)) {
      results.AddMessage(1, MissingFloor);
      return vibration.passed = false;
    }
    float length = run.member.spans[i].length;
    if (clear && i + 1 < std::ssize(results.bearing.supports))
      length -= (results.bearing.supports[i].length + results.bearing.supports[i + 1].length) / 2;
    if (governing >= 0 && length / limit <= vibration.ratio) continue;
    vibration.ratio = length / limit;
    vibration.span = length;
    vibration.limit = limit;
    governing = i;
  }
  if (governing < 0) return true;
  vibration.deflection = GetPointLoadDeflection(run, candidate, vibration.span, governing);
  vibration.deflectionLimit = GetDeflectionLimit(vibration.span);
  const bool tooSoft =
      GetEdition().floorDeflectionCheck && run.Exceeds(vibration.deflection / vibration.deflectionLimit);
  return vibration.passed = !run.Exceeds(vibration.ratio) && !tooSoft;
}
