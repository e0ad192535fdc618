#include "member/checks/Fire.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "common/edition/EditionRules.h"
#include "common/units/Lengths.h"
#include "common/units/UnitConversion.h"
#include "member/checks/csa/MaterialFactors.h"
#include "member/checks/shared/PanelSection.h"
#include "member/checks/shared/SectionValues.h"
#include "member/checks/tqr/DesignValues.h"
#include "member/model/BucklingLength.h"

namespace {

constexpr float Nothing = 0.00001f;

size_t At(FireSide side) {
  return static_cast<size_t>(side);
}

// Returns the char rate in mm/min, O86 annex B. It is lower if only one side burns,
// since the fire then rounds off no corners.
float CanadianCharRate(const DesignRun& run, MaterialType type) {
  const ServiceConditions& service = run.member.service;
  const bool framed = !service.IsPanel() && !service.IsBeam() && service.usage != Usage::Column;
  if (service.IsPanel() || (framed && run.member.fire.exposedSides == 1)) return 0.65f;
  switch (type) {
    case MaterialType::Sawn:
    case MaterialType::MSR: return 0.8f;
    case MaterialType::Glulam: return run.member.fire.exposedSides == 1 ? 0.65f : 0.7f;
    case MaterialType::CLT: return HasO86FireDesign(run.gravity) ? 0.65f : 0.7f;
    default: return 0.7f;
  }
}

// Returns the thickness of the heated wood behind the char, which has no strength left, O86 B.5.
float ZeroStrengthLayer(float minutes) {
  return Millimetres(7) * std::min(1.0f, minutes / 20);
}

// Returns the depth of char and of the heated wood behind it, TQR 16.2.
float EffectiveCharDepth(float hours) {
  return hours > 0 ? 1.2f * ToInternalLength(1.5f, Imperial, Scale::Inch) * std::pow(hours, 0.813f) : 0;
}

// Returns the char depth of a panel, TQR 16.2.1. Its laminations fall off one
// after another when they have charred through.
float EffectivePanelCharDepth(float hours, const std::vector<PanelLayer>& fromTheFire) {
  const float rate = ToInternalLength(1.5f, Imperial, Scale::Inch);
  float charred = 0;
  for (const PanelLayer& layer : fromTheFire) {
    const float time = std::pow(layer.thickness / rate, 1.23f);
    if (hours + Nothing < time) break;
    hours = std::max(0.0f, hours - time);
    charred += layer.thickness;
  }
  return 1.2f * charred + EffectiveCharDepth(hours);
}

// Canada: returns the char rate of a panel, which is higher behind the first lamination.
float PanelCharRate(const DesignRun& run, float minutes, float firstLamination, float rate) {
  constexpr float fast = 0.8f;
  const bool through = Millimetres(rate) * minutes >= firstLamination - Nothing;
  return HasO86FireDesign(run.gravity) && !run.gravity.UseO862024Fire && through ? fast : rate;
}

bool IsEnough(float left, float least) {
  return left > Nothing && left >= least - Nothing;
}

void SetRectangle(DBSection& section, float b, float d, float E) {
  section.b = std::max(0.0f, b);
  section.d = std::max(0.0f, d);
  section.S = section.b * section.d * section.d / 6;
  section.I = section.S * section.d / 2;
  section.EI = section.I * E;
}

bool IsEnoughLeft(const FireExposure& fire, const DBSection& left) {
  const float lamination =
      fire.thinLaminationsCount && left.laminationThickness > 0 ? left.laminationThickness : INFINITY;
  return IsEnough(left.b, std::min(fire.leastWidth, lamination)) &&
         IsEnough(left.d, std::min(fire.leastDepth, lamination));
}

bool BendsFlatwise(const DesignRun& run, const Candidate& candidate) {
  return candidate.Is(MaterialType::CLT) && !IsPanelOnEdge(run.member.service, candidate);
}

// Returns the flatwise strength of the plies that a fire left, as a share of that of equal plies. All plies bend alike,
// so the thickest one has the highest stress.
float GetFlatwiseShare(const Candidate& candidate, const CharDepths& lost) {
  const float ply = candidate.PlyWidth(), from = lost.Of(FireSide::Right),
              to = candidate.section.b - lost.Of(FireSide::Left);
  if (candidate.plies < 2 || to <= from) return 1;
  float cubes = 0, thickest = 0;
  for (int i = 0; i < candidate.plies; ++i) {
    const float at = static_cast<float>(i) * ply, left = std::max(0.0f, std::min(at + ply, to) - std::max(at, from));
    cubes += left * left * left;
    thickest = std::max(thickest, left);
  }
  const float count = static_cast<float>(candidate.plies), mean = (to - from) / count;
  return std::min(1.0f, cubes / thickest / (count * mean * mean));
}

bool IsByHandbook(const DesignRun& run) {
  return IsCanada() && !HasO86FireDesign(run.gravity);
}

// Checks how long the joints between panels keep the fire back, as it passes a joint sooner than
// the panel itself. CLT Handbook chapter 8.
void CheckSeparation(const FireExposure& exposure, float thickness, FireResults& fire) {
  constexpr float charRate = 0.65f, halfLapJoint = 0.35f;
  fire.separationMinutes = thickness / Millimetres(charRate) * (exposure.unprotectedJoints ? halfLapJoint : 1);
  fire.separationPassed = fire.separationMinutes >= exposure.minutes - 0.001f;
}

// Returns the section modulus that the fire leaves. The thin rest of a charred layer adds little stiffness, but has the
// highest stress. Once this rest is torn, the layers behind it may resist more.
float GetResidualModulus(const PanelSection& panel, bool topBurns, bool bottomBurns) {
  float largest = panel.ComputeBending(true).S;
  for (const auto& [top, bottom] : {std::pair(topBurns, false), {false, bottomBurns}, {topBurns, bottomBurns}})
    largest = std::max(largest, panel.WithoutOuterLayer(top, bottom).ComputeBending(true).S);
  return largest;
}

// Computes the panel after the fire. Bending resistance follows from the layers that are left, shear
// resistance from the thickness that is left.
void CharPanel(const DesignRun& run, const CharDepths& lost, Candidate& charred, FireResults& fire) {
  const ServiceConditions& service = run.member.service;
  DBSection& section = charred.section;
  if (!service.IsPanel()) section.d = std::max(0.0f, section.d - lost.Vertical());
  PanelSection panel(charred, service);
  const auto [first, last] = GetFacesOfPanel(service.IsPanel());
  const float from = lost.Of(first), to = panel.Thickness() - lost.Of(last);
  fire.panelWidth = panel.Width();
  fire.panelDepth = panel.Thickness();
  if (service.IsPanel() && IsByHandbook(run)) CheckSeparation(run.member.fire, section.d, fire);
  panel.CutTo(from, std::max(from, to), HasO86FireDesign(run.gravity) ? 0 : Millimetres(2));
  const PanelSection::Bending bending = panel.ComputeBending(true);
  const float modulus = GetResidualModulus(panel, lost.Of(first) > 0, lost.Of(last) > 0);
  fire.centroidOffset = panel.Top() + bending.neutralAxis;

  const float strengthFactor = IsCanada() ? CSAFireStrengthFactor(charred, run.gravity) : 1;
  const float onBending = IsCanada() ? strengthFactor : TQRFactorsOf(TQRValue::Bending).fire;
  const float onShear = IsCanada() ? strengthFactor : TQRFactorsOf(TQRValue::PanelShear).fire;
  (service.IsPanel() ? section.d : section.b) = panel.Thickness();
  section.EI = bending.EI;
  section.I = bending.I;
  section.S = modulus;
  section.cltGA = panel.ComputeShearStiffness();
  section.cltEffectiveArea = panel.ThicknessAlongSpan() * panel.Width();
  section.Mr = panel.BendingStrength() * panel.LayupFactor() * onBending * modulus;
  section.Vr = panel.ShearStrength() * onShear * 2 / 3 * section.b * section.d;
  if (const float solid = charred.grade.E * panel.Width() * std::pow(panel.Thickness(), 3.0f) / 12;
      IsByHandbook(run) && solid > 0)
    section.Vr *= bending.EI / solid;
  fire.momentResistance = section.Mr;
  fire.shearResistance = section.Vr;
  fire.bendingStiffness = section.EI;
  fire.shearStiffness = section.cltGA;
}

// --- Fire resistance by the load ratio ---

struct LoadRatio {
  float value = 0;
  FireLoadKind kind = FireLoadKind::None;
};

LoadRatio FindLoadRatio(const MemberDesignData& results, int entry) {
  if (entry >= std::ssize(results.critical)) return {};
  const CriticalPlaces& places = results.critical[entry];
  const float bending = std::max(places.moment[0].ratio, places.moment[1].ratio);
  return places.axial > bending ? LoadRatio{places.axial, FireLoadKind::Axial}
                                : LoadRatio{bending, FireLoadKind::Bending};
}

// Returns the factor f of NBC D-2.11.2, by which a member with a low load ratio resists a fire for longer.
float FireLoadFactor(float ratio, bool stockyColumn) {
  const float least = stockyColumn ? 0.9f : 0.7f;
  return ratio >= 0.5f ? least + 0.3f / ratio : least + 0.6f;
}

// Canada: true if the effective lengths of a column are less than 12 times its sides in both directions.
bool IsStockyColumn(const DesignedMember& member, const DBSection& section) {
  const auto isShort = [&](float spacing, float factor, float side) {
    const float height = member.Length();
    return FindBucklingLength(std::min(spacing, height), factor, height, member.endConditions).GetProduct() <
           12 * side - Nothing;
  };
  const LateralSupports& lateral = member.lateral;
  return isShort(lateral.width, lateral.widthLengthFactor, section.b) &&
         isShort(lateral.depth, lateral.depthLengthFactor, section.d);
}

// Returns the fire resistance of a solid member without protection, in minutes. NBC D-2.11.2.
float ResistanceOfSection(const DesignRun& run, float loadFactor, float b, float d) {
  const int sides = run.member.fire.exposedSides;
  const float k = (IsCanada() ? 0.1f : 2.54f) * loadFactor;
  if (sides != 3 && sides != 4) return 0;
  if (run.member.service.IsBeam()) return std::max(0.0f, k * b * (4 - (sides == 4 ? 2 : 1) * b / d));
  if (run.member.service.usage != Usage::Column) return 0;
  return std::max(0.0f, k * b * (3 - (sides == 4 ? 1 : 0.5f) * b / d));
}

float LeastProtection(const FireExposure& fire) {
  float least = INFINITY;
  for (FireSide side : {FireSide::Bottom, FireSide::Right, FireSide::Left, FireSide::Top})
    if (side != FireSide::Top || fire.IsExposed(side)) least = std::min(least, fire.protection[At(side)]);
  return least;
}

float ResistanceInMinutes(const DesignRun& run, const Candidate& candidate, float loadFactor) {
  const FireExposure& fire = run.member.fire;
  const ServiceConditions& service = run.member.service;
  if (fire.method == FireMethod::Assembly) return fire.assemblyMinutes(candidate.section);
  const DBSection& section = candidate.section;
  if (IsCanada() && service.IsPanel() && candidate.Is(MaterialType::Glulam))
    return (section.b >= Millimetres(89) - Nothing ? 30 : 0) + fire.protection[At(FireSide::Bottom)];
  if (!service.IsBeam() && service.usage != Usage::Column) return 0;
  const bool sorted = IsCanada() || service.usage == Usage::Column;
  const auto [least, largest] = std::minmax(section.b, section.d);
  const float minutes = sorted ? ResistanceOfSection(run, loadFactor, least, largest)
                               : ResistanceOfSection(run, loadFactor, section.b, section.d);
  return minutes + LeastProtection(fire);
}

}  // namespace

std::array<FireSide, 2> GetFacesOfPanel(bool slab) {
  if (slab) return {FireSide::Top, FireSide::Bottom};
  return {FireSide::Right, FireSide::Left};
}

CharDepths ComputeCharDepths(const DesignRun& run, const Candidate& candidate) {
  const FireExposure& fire = run.member.fire;
  const bool isPanel = BendsFlatwise(run, candidate);
  const std::vector<PanelLayer> layers =
      isPanel ? PanelSection(candidate, run.member.service).Layers() : std::vector<PanelLayer>();
  const std::array<FireSide, 2> faces = GetFacesOfPanel(run.member.service.IsPanel());
  CharDepths lost;
  for (size_t side = 0; side < fire.sides.size(); ++side) {
    const float minutes = fire.sides[side] ? std::max(0.0f, fire.minutes - fire.protection[side]) : 0;
    const bool layered = !layers.empty() && (side == At(faces[0]) || side == At(faces[1]));
    if (IsCanada()) {
      lost.rates[side] = CanadianCharRate(run, candidate.material.materialType);
      if (layered) lost.rates[side] = PanelCharRate(run, minutes, layers[0].thickness, lost.rates[side]);
      lost.depths[side] = Millimetres(lost.rates[side]) * minutes;
      lost.zeroStrength[side] = ZeroStrengthLayer(minutes);
    } else {
      lost.rates[side] = 1.5f;
      lost.depths[side] = layered ? EffectivePanelCharDepth(minutes / 60, layers) : EffectiveCharDepth(minutes / 60);
    }
  }
  return lost;
}

float GetCLTLaminationCharRate(float thickness) {
  return std::pow(0.65f, std::min(1.0f, thickness / Millimetres(35)));
}

LaminationChar GetCLTCharDepth(float minutes, const std::vector<float>& thicknessesFromTheFire) {
  if (!(minutes > 0)) return {};
  LaminationChar lost;
  float left = minutes;
  for (const float thickness : thicknessesFromTheFire) {
    const float rate = Millimetres(GetCLTLaminationCharRate(thickness));
    // A lamination falls off when the heated wood reaches its glue line.
    const float time = std::max(0.0f, thickness - ZeroStrengthLayer(left)) / rate;
    if (left + Nothing < time) {
      lost.depth += rate * left;
      lost.zeroStrength = ZeroStrengthLayer(left);
      break;
    }
    left = std::max(0.0f, left - time);
    lost.depth += thickness;
  }
  lost.rate = lost.depth / Millimetres(minutes);
  return lost;
}

Candidate MakeCharredCandidate(const DesignRun& run, const Candidate& candidate, FireResults& fire) {
  const CharDepths lost = ComputeCharDepths(run, candidate);
  const bool standingLaminations = candidate.Is(MaterialType::Glulam) && run.member.service.IsPanel();
  const bool isPanel = BendsFlatwise(run, candidate);
  Candidate charred = candidate;
  charred.unburnt = std::make_shared<const Candidate>(candidate);
  if (isPanel)
    CharPanel(run, lost, charred, fire);
  else
    SetRectangle(charred.section, candidate.section.b - (standingLaminations ? lost.Vertical() : lost.Horizontal()),
                 candidate.section.d - (standingLaminations ? lost.Horizontal() : lost.Vertical()), candidate.grade.E);

  const DBSection& left = charred.section;
  charred.flatwiseShare = GetFlatwiseShare(candidate, lost);
  fire.sectionComputed = true;
  fire.charRates = lost.rates;
  fire.charDepths = lost.depths;
  fire.zeroStrengthDepths = lost.zeroStrength;
  if (IsCanada()) fire.strengthFactor = CSAFireStrengthFactor(candidate, run.gravity);
  fire.residualWidth = left.b;
  fire.residualDepth = left.d;
  fire.area = candidate.Is(MaterialType::CLT) ? left.cltEffectiveArea : left.b * left.d;
  fire.sectionModulus = left.S;
  fire.sectionModulusWeak = left.d * left.b * left.b / 6;
  fire.passed = IsEnoughLeft(run.member.fire, left);
  if (candidate.HasProductResistance() && !isPanel) {  // no maker states the strength of a burnt section
    charred.section.Mr = charred.section.Vr = charred.section.EI = 0;
    fire.passed = false;
  }
  return charred;
}

void LengthenBurntNotches(const DesignRun& run, MemberDesignData& burnt) {
  const CharDepths lost{burnt.fire.charRates, burnt.fire.charDepths, burnt.fire.zeroStrengthDepths};
  const bool onItsSide = IsNotchedOnWideFace(run.member.service);
  for (size_t i = 0; i < burnt.notch.supports.size(); ++i) {
    const DesignSupport& at = run.member.supports[i];
    if (!at.HasNotch() || at.notch.tapered) continue;
    const bool atTop = at.notch.face == NotchKind::Top;
    const FireSide face = onItsSide ? atTop ? FireSide::Left : FireSide::Right
                          : atTop   ? FireSide::Top
                                    : FireSide::Bottom;
    NotchResults::Support& notch = burnt.notch.supports[i];
    for (const auto& [extent, added] :
         {std::pair(&notch.extentLeft, &notch.burntLeft), {&notch.extentRight, &notch.burntRight}})
      if (*extent > 0 || (atTop && *extent == 0)) *extent += *added = lost.Of(face);
  }
}

// Returns how far a fire shifts the centre of the section: in the plane of bending, and perpendicular to it. Wall
// panels char at their faces, and bend perpendicular to these faces.
std::array<float, 2> GetAxisShift(const DesignRun& run, const Candidate& candidate, const FireResults& fire) {
  const ServiceConditions& service = run.member.service;
  if (!service.IsVertical()) return {};
  const CharDepths lost{fire.charRates, fire.charDepths, fire.zeroStrengthDepths};
  const float acrossDepth = std::fabs(lost.Of(FireSide::Bottom) - lost.Of(FireSide::Top)) / 2,
              acrossWidth = std::fabs(lost.Of(FireSide::Right) - lost.Of(FireSide::Left)) / 2;
  if (BendsFlatwise(run, candidate))
    return {std::fabs(fire.panelDepth / 2 - fire.centroidOffset), service.IsPanel() ? 0 : acrossDepth};
  if (service.IsPanel()) return {acrossDepth, 0};
  if (service.bendsAboutWeakAxis) return {acrossWidth, acrossDepth};
  return {acrossDepth, acrossWidth};
}

std::array<float, 2> GetEccentricitiesInFire(const DesignRun& run, int entry, float shift) {
  const WAnalysisResults& combination = run.Combination(entry);
  const float given = combination.eccentricity;
  // Eccentric axial loads may act on either face of a wall. So the eccentricity is computed for both faces, and
  // the largest and the smallest value count.
  const float other = run.member.service.IsPanel() ? given - 2 * combination.onEitherSide : given;
  return {std::max(given, other) + shift, std::min(given, other) - shift};
}

bool CheckFireResistance(const DesignRun& run, const Candidate& candidate, int entry, MemberDesignData& results) {
  const FireExposure& exposure = run.member.fire;
  if (exposure.method != FireMethod::LoadRatio && exposure.method != FireMethod::Assembly) return true;
  if (IsCanada() && run.Combination(entry).flags.hasE) return true;  // fire and earthquake aren't combined
  const LoadRatio load = FindLoadRatio(results, entry);
  FireResults& fire = results.fire;
  const bool stocky =
      IsCanada() && run.member.service.usage == Usage::Column && IsStockyColumn(run.member, candidate.section);
  const float factor = FireLoadFactor(load.value, stocky);
  const float minutes = ResistanceInMinutes(run, candidate, factor);
  if (minutes < fire.resistance || (minutes == fire.resistance && load.value > fire.loadRatio)) {
    fire.resistance = minutes;
    fire.entry = entry;
    fire.loadRatio = load.value;
    fire.loadFactor = factor;
    fire.governingKind = load.kind;
  }
  const bool passed = minutes > 0 && exposure.minutes > 0 && !run.Exceeds(exposure.minutes / minutes);
  fire.passed = fire.passed && passed;
  return passed;
}
