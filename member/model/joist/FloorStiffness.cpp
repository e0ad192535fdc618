// Calculates the stiffness of a floor for the vibration check of its joists, by CSA
// O86 annex A. All values are in N and mm.
#include <algorithm>
#include <cmath>
#include <span>

#include "common/edition/CustomerOptions.h"
#include "common/units/Lengths.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "member/model/joist/WFloor.h"

namespace {

// Returns the index of the thickest listed panel that is no thicker than `thickness`, or -1 if all are thicker. Each
// panel is listed in inches and in millimetres, and the smaller of the two sizes counts.
int FindPanel(float thickness, std::span<const float> inches, std::span<const float> millimetres) {
  int found = -1;
  for (size_t i = 0; i < inches.size(); ++i) {
    const float size = std::min(Inches(inches[i]), Millimetres(millimetres[i]));
    if (thickness > size || AreEqual(thickness, size)) found = static_cast<int>(i);
  }
  return found;
}

constexpr float plywoodInches[] = {0.5f, 0.625f, 0.71875f, 0.8125f, 0.875f, 1, 1.125f};
constexpr float plywoodMillimetres[] = {12.5f, 15.5f, 18.5f, 20.5f, 22.5f, 25.5f, 28.5f};
constexpr float osbInches[] = {0.5f, 0.59375f, 0.625f, 0.71875f, 0.75f, 0.875f, 1, 1.125f};
constexpr float osbMillimetres[] = {12.5f, 15, 15.5f, 18, 18.5f, 22, 25, 28.5f};

// The stiffness per width of CSP plywood, DFP plywood and OSB, for each listed thickness. The first two numbers are EI
// perpendicular and parallel to the joists, in 10^6 N mm. The last two are EA in the same directions, in 10^6 N/mm.
constexpr LayerStiffness subfloors[3][8] = {{{1.2982f, 0.36963f, 0.0767f, 0.05305f},
                                             {2.46759f, 0.76943f, 0.0767f, 0.05305f},
                                             {4.24145f, 1.6315f, 0.10261f, 0.07917f},
                                             {3.99966f, 1.9004f, 0.09999f, 0.047f},
                                             {6.10005f, 2.49922f, 0.11f, 0.07499f},
                                             {8.69983f, 4.09909f, 0.10988f, 0.11001f},
                                             {12.0001f, 5.70008f, 0.13001f, 0.0499f}},
                                            {{1.63489f, 0.44177f, 0.09652f, 0.06171f},
                                             {3.10595f, 0.89484f, 0.09652f, 0.06171f},
                                             {5.3374f, 1.89814f, 0.12914f, 0.0921f},
                                             {5.90007f, 2.05519f, 0.13f, 0.07539f},
                                             {8.36088f, 2.70034f, 0.14849f, 0.08734f},
                                             {12.0001f, 4.43691f, 0.13f, 0.10999f},
                                             {16.0009f, 6.16558f, 0.16001f, 0.09501f}},
                                            {{1.33548f, 0.53688f, 0.07636f, 0.05333f},
                                             {2.2371f, 0.89823f, 0.09072f, 0.0634f},
                                             {2.60882f, 1.0485f, 0.09544f, 0.06666f},
                                             {3.96803f, 1.59422f, 0.1098f, 0.07671f},
                                             {4.50809f, 1.81115f, 0.11453f, 0.07999f},
                                             {7.15872f, 2.87659f, 0.13362f, 0.09332f},
                                             {10.8861f, 4.29352f, 0.15271f, 0.10665f},
                                             {15.2157f, 6.11361f, 0.1718f, 0.11998f}}};

struct Concrete {
  float strength, modulus;
};
constexpr Concrete concretePsi[] = {{3000, 3.16e6f}, {3600, 3.46e6f}, {4300, 3.78e6f}, {5000, 4.07e6f}};
constexpr Concrete concreteMegapascals[] = {{20, 21400}, {25, 23900}, {30, 26200}, {35, 28300}};

// Returns the effect of a row of bracing at this distance from the support, relative to a row at midspan.
float WeightAt(float distance, float span) {
  return std::pow(2 * distance / span, 1.71f);
}

float BracingWeights(const WBracing& bracing, float span) {
  const float half = span / 2, apart = Inches(12);
  if (bracing.doubleRow && bracing.rows == 1 && span >= 2 * apart - DefaultTolerance)
    return 2 * WeightAt(half - apart, span);
  float sum = 0;
  for (int row = 1; row <= bracing.rows; ++row) {
    const float x = row * span / (bracing.rows + 1);
    sum += WeightAt(std::min(x, span - x), span);
  }
  return sum;
}

float BracingStiffness(const WBracing& bracing, const FloorJoists& joists, bool stiffenedUnderside) {
  // The stiffness of a row of bracing is this factor times the area of the bracing, divided by the joist spacing. Rows
  // of the table: none, blocking, bridging. Columns: the underside of the floor is open, or stiffened.
  constexpr float factors[3][2] = {{0, 0}, {10.3f, 20.7f}, {6.9f, 13.8f}};
  const float width = Inches(1.5f);
  const float depth = std::clamp(joists.depth - bracing.endOffset, 0.0f, joists.depth);
  float area = joists.area;
  if (area <= DefaultTolerance)
    area = bracing.type == BracingType::Bridging ? depth * width : 2 * joists.flangeWidth * joists.flangeThickness;
  if (joists.bracedOverDepth) area = width * joists.depth;
  return factors[static_cast<int>(bracing.type)][stiffenedUnderside] * area / joists.spacing *
         BracingWeights(bracing, joists.span);
}

// Returns the stiffness that a row of straps or strongbacks across the joists adds to the floor. The nearer the row is
// to midspan, the more it adds. `EI`: bending stiffness of the strap or strongback. `x`: distance of the row from
// either support.
float RowStiffness(float EI, const FloorJoists& joists, float x) {
  const float nearer = std::max(0.0f, std::min(x, joists.span - x));
  return EI * WeightAt(nearer, joists.span) / (joists.spacing * joists.spacing * joists.spacing);
}

float StrappingStiffness(const WStrapping& strapping, const FloorJoists& joists) {
  const IProduct strap = strapping.GetProduct();
  if (!strap.GetSection() || !strap.GetGrade() || strapping.spacing <= 0) return 0;
  const float b = strap.GetSection()->b, d = strap.GetSection()->d;
  const float EI = strap.GetGrade()->E * d * b * b * b / 12;
  float sum = 0;
  if (GetEdition().strapsFromFirstSupport) {
    for (float x = joists.span - strapping.spacing; x > d; x -= strapping.spacing) sum += RowStiffness(EI, joists, x);
    return sum;
  }
  const float middle = joists.span / 2;
  for (float x = middle - strapping.spacing; x > d; x -= strapping.spacing) sum += 2 * RowStiffness(EI, joists, x);
  return middle > d ? sum + RowStiffness(EI, joists, middle) : 0;
}

// An opening in the joists has an upright on either side, with places for strongbacks. Returns the stiffness that these
// strongbacks add. The first one stands at the upright that is nearest to midspan.
float StrongbackStiffness(const WStrapping& strapping, const FloorJoists& joists) {
  if (!joists.opening) return 0;
  const FloorJoists::Opening& opening = *joists.opening;
  const float w = opening.uprightSpacing, e = opening.uprightWidth, half = joists.span / 2;
  const float places[] = {-w / 2, -(w / 2 + e), w / 2 - e, w / 2};
  // The order in which strongbacks are added, as indices in `places`. The first row is for an opening before
  // midspan, the second row for one behind midspan.
  constexpr int order[2][4] = {{2, 1, 3, 0}, {1, 2, 0, 3}};
  const bool behind = half <= opening.position + DefaultTolerance;
  const float depth = Inches(strapping.strongback2x6 ? 5.5f : 3.5f);
  const float EI = 6498.31f * Inches(1.5f) * depth * depth * depth / 12;
  float sum = 0;
  for (int row = 0; row < strapping.strongbackRows; ++row) {
    sum += RowStiffness(EI, joists, opening.position + places[row < 4 ? order[behind][row] : 0]);
  }
  return sum;
}

// Returns the EA of a floor layer that is interrupted by gaps, such as joints between panels. At the gaps the force
// passes through the fasteners. They slip, so the layer is less stiff than without gaps.
float GapReducedEA(float EA, float spacing, float fastenerStiffness, float gap) {
  return spacing * EA / (1 + 10 * spacing * EA / (fastenerStiffness * gap * gap));
}

// Returns the topping, or none in editions that ignore it.
WConcrete CountedTopping(const WFloor& floor) {
  return GetEdition().noTopping ? WConcrete() : floor.topping;
}

// Returns the stiffness of the floor perpendicular to its joists, in N/mm for each joist. The greater
// it is, the more of the load on one joist goes to its neighbours. The layers of the floor, its
// straps and its strongbacks all add to it.
float TransverseStiffness(const WFloor& floor, const FloorJoists& joists) {
  const LayerStiffness subfloor = floor.subfloor.GetStiffness();
  float EI = subfloor.EIAcross;
  if (const WConcrete concrete = CountedTopping(floor); concrete.thickness > 0) {
    const float arm = (floor.subfloor.thickness + concrete.thickness) / 2, EA = concrete.GetEA();
    EI += concrete.GetEI();
    if (EA > 0) EI += arm * arm * subfloor.EAAcross * EA / (subfloor.EAAcross + EA);
  }
  const float s = joists.spacing, perEI = 0.585f * joists.span / (s * s * s);
  float stiffness = perEI * (EI + floor.ceiling.GetStiffness().EIAcross);
  if (floor.strapping.present) stiffness += StrappingStiffness(floor.strapping, joists);
  if (GetEdition().strongbacks) stiffness += StrongbackStiffness(floor.strapping, joists);
  return stiffness;
}

}  // namespace

int WSubfloor::GetThicknessIndex() const {
  return kind == SubfloorKind::OSB ? FindPanel(thickness, osbInches, osbMillimetres)
                                   : FindPanel(thickness, plywoodInches, plywoodMillimetres);
}

int WSubfloor::GetStandardThicknessIndex() const {
  constexpr float inches[] = {0.59375f, 0.625f, 0.71875f, 0.75f, 0.875f, 1}, tolerance = 0.01f;
  return static_cast<int>(
             std::ranges::count_if(inches, [&](float size) { return thickness >= Inches(size) - tolerance; })) -
         1;
}

bool WSubfloor::IsThickerThanFiveEighths() const {
  return thickness > Inches(0.625f) + DefaultTolerance;
}

LayerStiffness WSubfloor::GetStiffness() const {
  const int index = GetThicknessIndex();
  if (index < 0 || kind < SubfloorKind::CSPlywood || kind > SubfloorKind::OSB) return {};
  const LayerStiffness& listed = subfloors[static_cast<int>(kind)][index];
  constexpr float million = 1e6f;
  return {listed.EIAcross * million, listed.EIAlong * million, listed.EAAcross * million, listed.EAAlong * million};
}

float WSubfloor::GetFastenerStiffness() const {
  return fastening == PanelAttachment::NailedAndGlued ? 344.7f : 4.14f;
}

float WConcrete::GetModulus() const {
  for (const Concrete& listed : concreteMegapascals)
    if (AreEqual(strength, listed.strength)) return listed.modulus;
  float modulus = 0;
  for (const Concrete& listed : concretePsi) {
    if (AreEqual(strength, PsiToMegapascals(listed.strength))) return PsiToMegapascals(listed.modulus);
    if (!IsMetricBasis() && strength > PsiToMegapascals(listed.strength)) modulus = PsiToMegapascals(listed.modulus);
  }
  if (IsMetricBasis())
    for (const Concrete& listed : concreteMegapascals)
      if (strength > listed.strength) modulus = listed.modulus;
  return modulus;
}
float WConcrete::GetEI() const {
  return GetModulus() * thickness * thickness * thickness / 12;
}
float WConcrete::GetEA() const {
  return GetModulus() * thickness;
}

int WCeiling::GetPlyCount() const {
  return GetEdition().twoPlyCeilings && thickness > Inches(0.625f) + DefaultTolerance ? 2 : 1;
}

LayerStiffness WCeiling::GetStiffness() const {
  const int plies = GetPlyCount();
  const float ply = thickness / plies + DefaultTolerance;
  if (ply >= Inches(0.625f)) return {757000.0f * plies, 678000.0f * plies, 32200.0f * plies, 32200.0f * plies};
  if (ply >= Inches(0.5f)) return {300000.0f * plies, 255000.0f * plies, 19000.0f * plies, 19000.0f * plies};
  return {};
}

float WCeiling::GetFastenerStiffness(float strapSpacing) const {
  return strapSpacing > DefaultTolerance ? 840 / strapSpacing : 1.79f;
}

bool WFloor::HasStiffenedUnderside() const {
  if (ceiling.thickness >= 12.5f) return true;
  if (GetEdition().strappingAtBracing && bracing.strapping) return true;
  if (!strapping.present) return false;
  const IProduct strap = strapping.GetProduct();
  return strap.GetSection() && strap.GetSection()->d >= 88.8f && strap.GetSection()->b >= 18.95f;
}

float WFloor::GetSystemEI(const FloorJoists& joists) const {
  const float s = joists.spacing, half = joists.depth / 2;
  const LayerStiffness panel = subfloor.GetStiffness(), gypsum = ceiling.GetStiffness();
  const WConcrete concrete = CountedTopping(*this);
  const float toppingEA = concrete.GetEA(), along = panel.EAAlong + toppingEA;

  // The distance between gaps in the layer above the joists, in mm. Panels are 1220 mm wide and lie with their long
  // side across the joists, so there is a gap every 1220 mm along a joist. A concrete topping has no gaps.
  const float gap = concrete.thickness > 0 ? joists.span : 1220;
  const float above = along > 0 ? GapReducedEA(along, s, subfloor.GetFastenerStiffness(), gap) : 0;
  const float fastener = ceiling.GetFastenerStiffness(strapping.present ? strapping.spacing : 0);
  const float below = GapReducedEA(gypsum.EAAlong, s, fastener, joists.span);

  const float panelArm = subfloor.thickness / 2, toppingArm = subfloor.thickness + concrete.thickness / 2;
  const float y1 = half + (along > 0 ? (panelArm * panel.EAAlong + toppingArm * toppingEA) / along : 0);
  const IProduct strap = strapping.present ? strapping.GetProduct() : IProduct();
  const float y2 = half + ceiling.thickness / 2 + (strap.GetSection() ? strap.GetSection()->b : 0);

  const float alone = (panel.EIAlong + concrete.GetEI() + gypsum.EIAlong) * s + joists.EI;
  const float total = joists.EA + above + below;
  const float axis = (y1 * above - y2 * below) / total;  // neutral axis, above the middle of the joist
  const float continuity = joists.spanCount <= 1 ? 1 : joists.codeEdition >= 2019 ? 1.2f : 1.4f;
  return continuity * (alone + above * y1 * y1 + below * y2 * y2 - total * axis * axis);
}

float WFloor::GetLoadFraction(const FloorJoists& joists, float systemEI) const {
  const float across = TransverseStiffness(*this, joists);
  const float bracingRatio = across > 0 ? BracingStiffness(bracing, joists, HasStiffenedUnderside()) / across : 0;
  const float joist = systemEI / (joists.span * joists.span * joists.span);
  const float k = joist / (joist + across), root = std::pow(k, 0.25f);
  const float unbraced = 0.0294f + 0.536f * root + 0.516f * std::sqrt(k) - 0.31f * std::pow(k, 0.75f);
  const float relief = -0.00253f - 0.0854f * root + 0.0797f * std::sqrt(bracingRatio) - 0.00327f * bracingRatio;
  return unbraced - std::max(0.0f, relief);
}
