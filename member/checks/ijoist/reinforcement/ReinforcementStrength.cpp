#include "member/checks/ijoist/reinforcement/ReinforcementStrength.h"

#include <algorithm>
#include <cmath>
#include <span>

#include "common/connections/DowelDesign.h"
#include "common/connections/DowelGroups.h"
#include "common/edition/CustomerOptions.h"
#include "common/units/Lengths.h"
#include "member/checks/ijoist/JoistSeries.h"
#include "member/checks/ijoist/JoistUnits.h"
#include "member/checks/ijoist/reinforcement/CantileverRules.h"

namespace {

using namespace JoistUnits;
using Kind = ReinforcementKind;
using Reinforced = const ReinforcedJoist&;

constexpr float RatedPanel = 0.71875f;  // thickness of a rated panel, 23/32 in
constexpr float phi = 0.95f;            // O86, resistance factor of panels

bool IsJoist(Reinforced joint) {
  return joint.piece.kind == Kind::IJoist;
}
bool IsFloorPanel(Reinforced joint) {
  return joint.piece.kind == Kind::PanelOneSide24 || joint.piece.kind == Kind::PanelTwoSides24;
}
float Sides(Reinforced joint) {
  return joint.piece.kind == Kind::PanelTwoSides || joint.piece.kind == Kind::PanelTwoSides24 ? 2 : 1;
}
float OfOnePly(Reinforced joint, float value) {
  return value / static_cast<float>(joint.candidate.plies);
}
float Depth(Reinforced joint) {
  return joint.candidate.section.d;
}
float Thickness(Reinforced joint) {
  return WSSheathing::GetStandardThickness(joint.piece.thicknessIndex);
}
float ByDepth(Reinforced joint, std::initializer_list<float> row) {
  const std::optional<int> index = GetDepthIndex(Depth(joint), row.size() > 4);
  return index ? row.begin()[*index] : 0;
}
float PoundsPerInch(float value) {
  return Pounds(value) / Inches(1);
}

// --- a panel as a nailed cantilever ---

// The resistance of one panel on edge: bending and shear per depth, and the capacity of all its nails.
struct PanelStrength {
  float bending = 0, shear = 0, nails = 0;
};

float MomentOf(Reinforced joint, float bending) {
  return bending * Depth(joint) * Depth(joint) / 6;
}

ReinforcementShear GetPanelResistance(Reinforced joint, const PanelStrength& panel) {
  using enum ReinforcementMode;
  if (IsJoist(joint)) return {OfOnePly(joint, joint.candidate.section.Vr)};
  const float bending = joint.piece.lever > 0 ? MomentOf(joint, panel.bending) / joint.piece.lever : INFINITY;
  const ReinforcementShear least =
      std::ranges::min({ReinforcementShear{panel.shear * Depth(joint) * 2 / 3, ShearStrength},
                        {bending, BendingShear},
                        {panel.nails * 2 / 3, Nailing}},
                       {}, &ReinforcementShear::resistance);
  return {least.resistance * Sides(joint), least.mode};
}

// Returns the strength of 23/32 in OSB or 5/8 in plywood with 16 nails.
PanelStrength GetRegionalPanel(Reinforced) {
  if (IsCanada()) return {phi * 71, phi * 38, 16 * 462};
  return {RatedPanel * 600, 220, 16 * 66};
}

// Returns the strength of a panel that is fixed with at most 16 nails, 3 in apart.
PanelStrength GetCloselyNailedPanel(Reinforced joint) {
  const float nails = std::clamp(std::floor(joint.piece.length / Inches(3) + 0.001f), 4.0f, 16.0f);
  if (IsCanada()) return {PoundsPerInch(RatedPanel * 1000.7606f), PoundsPerInch(206.131f), Pounds(nails * 80)};
  return {RatedPanel * 600, 126.5f, nails * 66};
}

// --- sheathing plywood of 1/2, 5/8 and 3/4 in ---

struct Plywood {
  int thicknessIndex;
  float canadianShear, canadianRigidity;  // strength and rigidity of the panel in shear, N/mm
  float shearThickness, thickness;        // US: inches of the panel that count for strength, for rigidity
};
constexpr Plywood Plywoods[] = {
    {1, 30, 5700, 0.298f, 0.5f}, {3, 38, 7100, 0.319f, 0.625f}, {5, 46, 8600, 0.445f, 0.75f}};
constexpr float PlywoodShear = 120, PlywoodRigidity = 68000;  // US: shear strength and shear rigidity, psi

// Returns the plywood of this thickness. Each thickness has two indexes, as the
// plywood is also made half a millimetre thinner.
const Plywood& FindPlywood(int thicknessIndex) {
  return Plywoods[std::clamp(thicknessIndex / 2, 0, 2)];
}

// Returns the shear resistance that plywood adds to a joist: that of the plywood, multiplied by the ratio of
// its shear rigidity to that of the joist.
ReinforcementShear GetShearByRigidity(Reinforced joint) {
  const Plywood& plywood = FindPlywood(joint.piece.thicknessIndex);
  const float joist = 0.15f * joint.candidate.section.K * 1e6f;
  if (!(joist > 0)) return {};
  const float strength = IsCanada() ? phi * plywood.canadianShear : PlywoodShear * plywood.shearThickness;
  const float rigidity = IsCanada() ? plywood.canadianRigidity : PlywoodRigidity * plywood.thickness;
  return {strength * Depth(joint) * 2 / 3 * rigidity * Depth(joint) / joist};
}

// --- the panel that the user chose ---

// A panel that the user can choose, with its strengths by thickness; 0: the panel isn't made in this thickness.
// Thicknesses beyond the end of the list have the last strength.
struct ChosenPanel {
  int material;      // WSSheathing::kind
  int speciesGroup;  // number of the group in GetSpecificGravity
  std::span<const float> strengths;
};
constexpr float SoftwoodPlywood[] = {0, 30, 0, 38, 0, 46, 51};  // bending and shear strength by thickness, N/mm
constexpr float PlywoodSheathing[] = {1250, 1250, 1650};        // tensile strength by thickness, lb/ft
constexpr ChosenPanel CanadianPanels[] = {{0, 5, SoftwoodPlywood}}, AmericanPanels[] = {{0, 5, PlywoodSheathing}};

const ChosenPanel* FindChosenPanel(const WSSheathing& panel) {
  const std::span<const ChosenPanel> panels = IsCanada() ? CanadianPanels : AmericanPanels;
  const auto found = std::ranges::find(panels, std::max(panel.kind, 0), &ChosenPanel::material);
  return found == panels.end() ? nullptr : &*found;
}

// Returns the resistance of a 2-1/2 in nail through the panel into a flange.
float GetNailResistance(float diameter, float panelThickness, int speciesGroup) {
  constexpr int panelMaterial = 6;
  const float gravity = GetSpecificGravity(panelMaterial, speciesGroup), penetration = Inches(2.5f) - panelThickness;
  if (IsCanada()) return 0.8f * CSAUnitLateralYield(MakeNail(diameter, panelThickness, penetration, gravity, gravity));
  TQRDowel nail;
  nail.diameter = diameter;
  nail.bendingYield = GetNailBendingYield(diameter);
  nail.mainStrength = nail.sideStrength = DowelBearingStrength(gravity, diameter, GrainAngle::Perpendicular);
  nail.sideBearing = panelThickness;
  nail.mainBearing = penetration;
  return YieldLimitValue(nail);
}

PanelStrength GetChosenPanel(Reinforced joint) {
  const WReinforcement& entered = joint.joist.reinforcement;
  const ChosenPanel* chosen = FindChosenPanel(entered.panel);
  if (!chosen || joint.piece.thicknessIndex < 0) return {};
  const float listed = chosen->strengths[std::min<size_t>(joint.piece.thicknessIndex, chosen->strengths.size() - 1)];
  const float gaps = entered.nailSpacing > 0 ? std::ceil(joint.piece.length / entered.nailSpacing - 0.5f) : 0;
  const float nails =
      std::max(4.0f, 2 * (gaps + 1)) * GetNailResistance(entered.nailDiameter, Thickness(joint), chosen->speciesGroup);
  if (IsCanada()) return {phi * listed, phi * listed, nails};
  // A panel on edge bends by tension in its plane. Its tensile strength increases with the number of plies.
  // Structural 1 panels are stronger only in shear.
  constexpr float byPlies[] = {1, 1, 1.3f}, structural1 = 1.5f;  // 3 plies, 4 plies, 5 and more
  const float shear = PlywoodShear * FindPlywood(joint.piece.thicknessIndex).shearThickness;
  return {listed / 12 * byPlies[std::clamp(entered.panel.plies, 0, 2)],
          shear * (entered.panel.structural1 ? structural1 : 1), nails};
}

// --- moment resistance that the reinforcement adds ---

float GetMomentByDepth(Reinforced joint) {
  return Sides(joint) * (IsCanada() ? ByDepth(joint, {655000, 1023000, 1117000, 1117000}) : 336 * 12);
}
float GetCanadianMomentByDepth(Reinforced joint) {
  return IsCanada() ? GetMomentByDepth(joint) : 0;
}
float GetMomentOfRatedPanels(Reinforced joint) {
  if (IsJoist(joint)) return OfOnePly(joint, joint.candidate.section.Mr);
  return Sides(joint) * MomentOf(joint, PoundsPerInch(RatedPanel * (IsFloorPanel(joint) ? 250 : 260)));
}
// Returns the moment resistance that the reinforcement adds, as listed with the joist's section:
// values for a panel on the first side of the web, for a panel on the second side, and for a piece of
// I-joist. In the US they are listed in lb.ft.
float GetMomentOfSection(Reinforced joint) {
  const auto [first, second, joist] = joint.candidate.section.reinforcementMoment;
  const float listed = IsJoist(joint) ? joist : Sides(joint) > 1 ? first + second : first;
  return IsCanada() ? listed : 12 * listed;
}
float GetMomentOfChosenPanels(Reinforced joint) {
  if (IsJoist(joint)) return OfOnePly(joint, joint.candidate.section.Mr);
  return Sides(joint) * MomentOf(joint, GetChosenPanel(joint).bending);
}

// --- shear resistance and stiffness that the reinforcement adds ---

// Returns the shear resistance that panels add, by the depth of the joist. It is the same
// for panels on one side and on both sides.
ReinforcementShear GetShearByDepth(Reinforced joint) {
  return {IsCanada() ? ByDepth(joint, {5800, 7000, 7000, 7000}) : ByDepth(joint, {633, 736, 736, 736})};
}
ReinforcementShear GetShearOfSeries(Reinforced joint) {
  if (IsJoist(joint)) return {OfOnePly(joint, joint.candidate.section.Vr)};
  return {Sides(joint) * Pounds(IsFloorPanel(joint) ? ByDepth(joint, {594, 610, 762, 899, 1027, 1156})
                                                    : ByDepth(joint, {603, 619, 774, 912, 1043, 1173}))};
}
ReinforcementShear GetShearOfChosenPanels(Reinforced joint) {
  return GetPanelResistance(joint, GetChosenPanel(joint));
}
ReinforcementShear GetShearOfProfile(Reinforced joint) {
  if (IsJoist(joint)) return {OfOnePly(joint, joint.candidate.section.Vr)};
  return {Newtons(joint.joist.editionValues.ReinforcementShear * Depth(joint) / Millimetres(1))};
}

float GetStiffnessOfJoist(Reinforced joint) {
  return IsJoist(joint) ? OfOnePly(joint, joint.candidate.section.EI) : 0;
}
float GetStiffnessByDepth(Reinforced joint) {
  if (IsJoist(joint)) return GetStiffnessOfJoist(joint);
  return Sides(joint) * (IsCanada() ? ByDepth(joint, {1.344e10f, 2.625e10f, 4.302e10f, 6.422e10f})
                                    : ByDepth(joint, {4.1e7f, 8.0e7f, 1.32e8f, 1.96e8f}));
}

// --- the functions for the strength of reinforcement, by rule set ---

// Functions that return what the reinforcement adds to the joist, for one rule set. Null:
// the reinforcement doesn't add such a value.
struct RuleSet {
  int set;  // number of the rule set in CustomerOptions::ijoistRuleSet
  float (*moment)(Reinforced);
  ReinforcementShear (*shear)(Reinforced);
  float (*stiffness)(Reinforced);
  PanelStrength (*panel)(Reinforced);  // used if CantileverRules::byPanelResistance is set
};
constexpr RuleSet RuleSets[] = {
    {-1, nullptr, nullptr, GetStiffnessOfJoist, GetRegionalPanel},
    {0, GetMomentByDepth, GetShearByDepth, GetStiffnessByDepth, GetRegionalPanel},
    {1, GetMomentOfRatedPanels, GetShearOfSeries, nullptr, GetRegionalPanel},
    {2, GetCanadianMomentByDepth, nullptr, GetStiffnessOfJoist, GetRegionalPanel},
    {3, GetMomentOfSection, nullptr, GetStiffnessOfJoist, GetCloselyNailedPanel},
    {4, nullptr, GetShearByRigidity, GetStiffnessOfJoist, GetRegionalPanel},
    {5, GetMomentOfRatedPanels, nullptr, GetStiffnessOfJoist, GetRegionalPanel},
    {7, GetMomentOfChosenPanels, GetShearOfChosenPanels, GetStiffnessOfJoist, GetChosenPanel}};

const RuleSet& GetRuleSet() {
  const auto found = std::ranges::find(RuleSets, GetEdition().ijoistRuleSet, &RuleSet::set);
  return found == std::end(RuleSets) ? RuleSets[0] : *found;
}

bool IsFitted(Reinforced joint) {
  return joint.piece.kind > Kind::PanelSidesUnknown;
}

}  // namespace

float GetReinforcementMoment(Reinforced joint) {
  return IsFitted(joint) && GetRuleSet().moment ? GetRuleSet().moment(joint) : 0;
}

ReinforcementShear GetReinforcementShear(Reinforced joint) {
  const RuleSet& rules = GetRuleSet();
  if (!IsFitted(joint)) return {};
  if (GetCantileverRules().byPanelResistance && !IsFloorPanel(joint))
    return GetPanelResistance(joint, rules.panel(joint));
  if (GetEdition().reinforcementOfProfile && rules.shear != GetShearOfSeries) return GetShearOfProfile(joint);
  return rules.shear ? rules.shear(joint) : ReinforcementShear();
}

float GetReinforcementStiffness(Reinforced joint) {
  return IsFitted(joint) && GetRuleSet().stiffness ? GetRuleSet().stiffness(joint) : 0;
}

float GetReinforcementSupportShear(Reinforced joint) {
  if (!IsFitted(joint)) return 0;
  if (!IsJoist(joint))
    return Pounds(Sides(joint) > 1 ? ByDepth(joint, {463, 465, 487, 511, 536, 563})
                                   : ByDepth(joint, {239, 240, 251, 262, 274, 287}));
  return Pounds(GetSeriesIndex(joint.candidate.grade.name) == JoistSeries::Plain
                    ? ByDepth(joint, {625, 627, 643, 456, 462, 0})
                    : ByDepth(joint, {625, 448, 451, 456, 462, 0}));
}

float GetReinforcementBearingAddition(Reinforced joint, float length, float resistance) {
  if (!GetEdition().reinforcementBears || !IsFitted(joint) || !(resistance > 0)) return 0;
  const float ply = OfOnePly(joint, resistance), width = joint.candidate.PlyWidth();
  if (IsJoist(joint)) return ply;
  if (GetEdition().reinforcementOfProfile)
    return Sides(joint) * Newtons(joint.joist.editionValues.ReinforcementBearing * length / Millimetres(1));
  const CantileverRules& rules = GetCantileverRules();
  const float share = Depth(joint) >= Inches(18) - Millimetres(1) ? 0.85f : 0.94f;
  switch (rules.bearing) {
    case CantileverRules::ByPanelsOfMaker:
      return Sides(joint) * share * ply * Inches(IsCanada() ? rules.canadianPanel : RatedPanel) / width;
    case CantileverRules::ByChosenPanel: return 0.94f * ply * Thickness(joint) / width;
    default: return Sides(joint) * PoundsPerInch(400) * length;
  }
}

std::vector<int> ListReinforcementThicknesses(const WReinforcement& reinforcement) {
  const int entered = reinforcement.panel.thicknessIndex;
  if (entered >= 0 || !GetEdition().searchesPanelThickness) return {entered};
  if (GetRuleSet().shear != GetShearByRigidity) return reinforcement.GetOfferedThicknesses();
  std::vector<int> thicknesses;
  for (const Plywood& plywood : Plywoods) thicknesses.push_back(plywood.thicknessIndex);
  return thicknesses;
}

bool HasReinforcementStrengths(const WReinforcement& reinforcement) {
  const bool panels =
      reinforcement.kind != Kind::None && reinforcement.kind != Kind::IJoist && !reinforcement.iJoistCutoff;
  return !panels || GetRuleSet().panel != GetChosenPanel || FindChosenPanel(reinforcement.panel);
}
