#include "building/capacity/SideStrength.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "building/framing/Fasteners.h"
#include "building/framing/ServiceFactors.h"
#include "building/framing/SheathingTables.h"
#include "common/connections/DowelDesign.h"
#include "common/connections/DowelGroups.h"
#include "common/geometry/PlanSegments.h"
#include "common/materials/DerivedValues.h"
#include "common/settings/layout/LayoutDesignSettings.h"
#include "common/units/AreaLoads.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"

namespace {
using enum SheathingMaterial;
constexpr auto InService = LayoutDesignSettings::InService, AtFabrication = LayoutDesignSettings::AtFabrication;

float FromPlf(float value) {
  return ToInternalForcePerLength(value, Imperial, Scale::Pound, Scale::Foot);
}
float FromKilonewtonsPerMetre(float value) {
  return ToInternalForcePerLength(value, Metric, Scale::Kilonewton, Scale::Metre);
}
float GetServiceFactor(const LayoutDesignSettings& settings, NailStrength strength) {
  return GetNailServiceFactor(settings.IsDry(InService), settings.IsDry(AtFabrication), strength);
}

// LTRP 4.3.3: returns the factor for studs with a specific gravity below 0.50, in which nails resist less.
float GetGravityFactor(const ISheathing& sheathing, const SideConditions& conditions) {
  const SheathingClass design = sheathing.GetDesignClass();
  if (design != SheathingClass::WoodPanel && design != SheathingClass::Fibreboard) return 1;
  const float gravity = conditions.framingGravity;
  if (conditions.settings.designCode == LateralCode::UBC) {
    if (design != SheathingClass::WoodPanel || gravity > 0.49f - DefaultTolerance) return 1;
    return gravity > 0.42f - DefaultTolerance ? 0.82f : 0.65f;
  }
  return gravity < 0.5f - DefaultTolerance ? std::min(1.0f, 0.5f + gravity) : 1;
}

// Returns the factor by which a wood panel is weaker if its edges aren't blocked. It depends on the stud spacing
// and on the nail spacing in the field: LTRP table 4.3.3.2 and O86 table 11.4.3 for studs at 12, 16, 20 and 24 in.
// The US factor for 19.2 in is interpolated.
float GetUnblockedFactor(const SheathingSide& side, float studSpacing, LateralCode code) {
  const bool panel = side.sheathing.GetDesignClass() == SheathingClass::WoodPanel;
  if (side.fastening.blocked || !panel || code == LateralCode::UBC) return 1;
  struct Table {
    std::array<float, 5> studSpacings;
    // Nails in the field of the panel are called close if their spacing is at most this.
    float closeNails;
    // The factors on the strength of an unblocked panel, one for each of `studSpacings`: if nails in the field
    // are close, and if they are further apart.
    std::array<float, 5> withClose, withWide;
  };
  static constexpr Table us{.studSpacings = {12, 16, 19.2f, 20, 1e6f},
                            .closeNails = 6,
                            .withClose = {1, 0.8f, 0.64f, 0.6f, 0.5f},
                            .withWide = {0.8f, 0.6f, 0.52f, 0.5f, 0.4f}};
  static constexpr Table canada{.studSpacings = {305, 407, 508, 508, 1e6f},
                                .closeNails = 153,
                                .withClose = {1, 0.8f, 0.6f, 0.6f, 0.5f},
                                .withWide = {0.8f, 0.6f, 0.5f, 0.5f, 0.4f}};
  const Table& table = IsCanada() ? canada : us;
  const auto column = std::find_if(table.studSpacings.begin(), table.studSpacings.end(),
                                   [&](float each) { return studSpacing <= each + DefaultTolerance; }) -
                      table.studSpacings.begin();
  const bool close = side.fastening.fieldSpacing <= table.closeNails + DefaultTolerance;
  return (close ? table.withClose : table.withWide)[static_cast<size_t>(column)];
}

SideDesign GetUsStrength(const SheathingSide& side, float studSpacing, const SideConditions& conditions) {
  SideDesign design;
  const bool panel = side.sheathing.GetDesignClass() == SheathingClass::WoodPanel;
  design.speciesFactor = GetGravityFactor(side.sheathing, conditions);
  // UBC: studs of a light species weaken the nails. Then the strength is that of Structural I panels, whatever the
  // panel is, multiplied by the factor for the species.
  SheathingSide tabulated = side;
  if (panel && conditions.settings.designCode == LateralCode::UBC && design.speciesFactor < 1)
    tabulated.sheathing.material = StructuralI;
  // UBC has a value for 4 x 8 ft gypsum sheathing of 1/2 in only. Thicker boards are at
  // least as strong, so they get that value.
  if (conditions.settings.designCode == LateralCode::UBC && side.sheathing.material == GypsumSheathing4x8)
    tabulated.sheathing.thickness = std::min(side.sheathing.thickness, 0.5f);
  const std::optional<PublishedShear> published = FindUsUnitShear(tabulated, studSpacing);
  const bool nailedToWood = panel || side.sheathing.GetDesignClass() == SheathingClass::Fibreboard;
  if (!published || (nailedToWood && conditions.framingGravity <= 0)) {
    design.noPublishedValue = true;
    return design;
  }
  const bool seismic = conditions.group == WForceGroup::Seismic;
  design.notes = published->notes;
  design.tableValue = FromPlf(seismic ? published->seismic : published->wind);
  design.unblockedFactor = GetUnblockedFactor(side, studSpacing, conditions.settings.designCode);
  if (design.speciesFactor < 1) design.notes |= Bit(SideNote::LightFraming);
  // In earthquakes, strong panels need wide studs where two panels meet, since both are nailed to the same stud. LTRP
  // 4.3.7.1 asks for this above an allowable strength of 350 lb/ft (nominal 700) in seismic design categories D to F.
  // By UBC, it applies in zones 3 and 4.
  constexpr float strongPanel = 350;
  const int calm = conditions.settings.designCode == LateralCode::UBC ? 3 : 2;
  if (seismic && panel && published->seismic > strongPanel + DefaultTolerance && conditions.seismicCategory > calm)
    design.notes |= Bit(SideNote::WideFraming);
  const bool structural = side.sheathing.material == StructuralI || side.sheathing.material == StructuralSheathing;
  design.otherFactors =
      conditions.settings.capacityFactor[conditions.group] * GetServiceFactorOfWalls(conditions.settings);
  if (structural && side.fastening.size >= 10 && !(published->notes & Bit(SideNote::AsThickerPanel))) {
    design.otherFactors *= 0.92f;
    design.notes |= Bit(SideNote::LongNails);
  }
  design.capacity = design.tableValue * design.speciesFactor * design.unblockedFactor * design.otherFactors;
  return design;
}

// The next functions and factors are for Canada. They give the shear strength of the sheathing on one side of a wall.

constexpr float LoadDuration = 1.15f;     // KD for wind and earthquakes
constexpr float PanelResistance = 0.8f;   // resistance factor phi of wood panels
constexpr float GypsumResistance = 0.7f;  // resistance factor phi of gypsum board
constexpr float NailGroupFactor = 1.3f;   // JD for nails in diaphragms and shear walls, as in O86 11.5.1.2

// The part of their strength that nails keep if they pass through gypsum board below the panel. O86 has no rule for
// such nails. By LTRP table 4.3A they keep at least 0.82, so 0.75 is on the safe side.
constexpr float ThroughGypsum = 0.75f;
float GetUnderlayFactor(const SheathingSide& side) {
  return side.sheathing.underlayThickness > DefaultTolerance ? ThroughGypsum : 1;
}

// The least and the greatest nail spacing at panel edges in mm, O86 11.5.2.
constexpr float ClosestNails = 50, WidestNails = 150;

// Returns the relative density of a panel, on which the strength of its nails depends. From O86-19 on the user may
// choose to use the density of Douglas fir plywood for all panels.
float GetPanelGravity(SheathingMaterial material, const LayoutDesignSettings& settings) {
  const bool always = settings.douglasFirPlywood && settings.IsO86AtLeast(2019);
  return always || material == DouglasFirPlywood ? 0.49f : 0.42f;
}

NailMode FindGoverningMode(const std::array<float, 7>& modes) {
  return static_cast<NailMode>(std::min_element(modes.begin(), modes.end()) - modes.begin() + 1);
}
bool IsDuctile(NailMode mode) {
  return mode == NailMode::C || mode == NailMode::D || mode == NailMode::E || mode == NailMode::G;
}

NailShear GetNailShear(const SheathingSide& side, const SideConditions& conditions) {
  NailShear nail;
  nail.diameter = GetFastenerDiameter(side.fastening);
  nail.penetration = GetPenetration(side);
  if (nail.diameter <= 0 || nail.penetration <= 0 || conditions.framingGravity <= 0) return nail;
  const float panelGravity = nail.panelGravity = GetPanelGravity(side.sheathing.material, conditions.settings);
  CSADowel dowel =
      MakeNail(nail.diameter, side.sheathing.thickness, nail.penetration, panelGravity, conditions.framingGravity);
  dowel.sideStrength = 104 * panelGravity * (1 - 0.1f * nail.diameter);
  nail.panelEmbedding = dowel.sideStrength;
  nail.framingEmbedding = dowel.mainStrength;
  nail.framingBending = dowel.mainPerpendicular;
  nail.steelYield = dowel.steelYield;
  nail.modes = GetYieldModes(dowel);
  nail.governing = FindGoverningMode(nail.modes);
  nail.strength = std::ranges::min(nail.modes) * GetUnderlayFactor(side);
  nail.serviceFactor = GetServiceFactor(conditions.settings, NailStrength::Lateral);
  nail.resistance = nail.strength * LoadDuration * nail.serviceFactor;
  // Closer edge nails don't make an unblocked panel stronger. So its strength is
  // computed for the widest permitted nail spacing.
  nail.spacing =
      side.fastening.blocked ? side.fastening.edgeSpacing : std::max(WidestNails, side.fastening.edgeSpacing);
  if (nail.spacing < ClosestNails - DefaultTolerance) return nail;
  nail.unitShear = nail.resistance / nail.spacing;
  if (nail.spacing <= WidestNails) nail.spacingFactor = 1 - std::pow((WidestNails - nail.spacing) / WidestNails, 4.2f);
  return nail;
}

unsigned GetPanelNotes(const SheathingSide& side, const SideConditions& conditions) {
  const LayoutDesignSettings& settings = conditions.settings;
  const float edge = side.fastening.edgeSpacing, diameter = GetFastenerDiameter(side.fastening);
  unsigned notes = 0;
  if (edge <= 50 + DefaultTolerance)
    notes |= Bit(SideNote::FramingAt50);
  else if (AreEqual(diameter, 3.76f) && edge <= 75 + DefaultTolerance && GetPenetration(side) > 41)
    notes |= Bit(SideNote::FramingAt75);
  if (conditions.otherSideSheathed && edge < 150 - DefaultTolerance) notes |= Bit(SideNote::BothFaces);
  if (side.sheathing.material == Osb) notes |= Bit(SideNote::Osb);
  if (GetUnderlayFactor(side) < 1) notes |= Bit(SideNote::OverGypsum);
  if (side.sheathing.material == Osb && settings.IsO86AtLeast(2019) && side.sheathing.panelMark == 1 &&
      conditions.hasCladdingWind && conditions.exterior)
    notes |= Bit(SideNote::MarkAgainstWind);
  if (settings.o86Edition < 2019) {
    if (diameter > 3.66f + DefaultTolerance) notes |= Bit(SideNote::ThickNails);
    if (diameter > 3.26f && diameter < 3.33f) notes |= Bit(SideNote::BetweenDiameters);
  }
  return notes;
}

// O86 12.9.4 and 11.5.2: returns the strength of a side with wood panels, from the lateral strength of one nail.
SideDesign GetNailedStrength(const SheathingSide& side, float studSpacing, const SideConditions& conditions) {
  SideDesign design;
  design.nail = GetNailShear(side, conditions);
  const float spacing = design.nail.spacing;
  design.noPublishedValue =
      conditions.framingGravity <= 0 || (spacing > 0 && spacing < ClosestNails - DefaultTolerance);
  const float diameter = design.nail.diameter;
  design.thinPanel = side.sheathing.thickness < (conditions.settings.IsO86AtLeast(2019) ? 2.5f : 3) * diameter;
  design.shortPenetration = design.nail.penetration < 5 * diameter;
  if (design.nail.unitShear <= 0 || design.thinPanel || design.shortPenetration) return design;
  design.tableValue = design.nail.unitShear;
  design.unblockedFactor = GetUnblockedFactor(side, studSpacing, conditions.settings.designCode);
  const float plain = PanelResistance * NailGroupFactor * design.nail.spacingFactor;
  design.otherFactors = plain * conditions.settings.capacityFactor[conditions.group];
  design.capacity = design.tableValue * design.unblockedFactor * design.otherFactors;
  design.plainCapacity = design.nail.strength / spacing * design.unblockedFactor * plain;
  design.notes = GetPanelNotes(side, conditions);
  design.brittle = conditions.brittleFails && !IsDuctile(design.nail.governing);
  return design;
}

// Power-driven nails may be thinner than the nails in the table. Returns the factor by
// which this reduces the strength of a side.
float GetDiameterFactor(const INailing& nailing) {
  if (nailing.kind != FastenerKind::PowerDrivenNail) return 1;
  // The nail diameters in the table of O86-09, each with the slightly greater diameter of a standard common nail, in
  // mm. A nail between these two diameters has the full strength of the table.
  constexpr std::array<std::pair<float, float>, 3> diameters{{{2.84f, 2.87f}, {3.25f, 3.33f}, {3.66f, 3.76f}}};
  const float diameter = GetFastenerDiameter(nailing);
  for (const auto& [tabulated, common] : diameters) {
    if (diameter < 0.8f * tabulated || diameter > common + DefaultTolerance) continue;
    return diameter < tabulated - DefaultTolerance ? diameter * diameter / (common * common) : 1;
  }
  return 1;
}

// Returns the strength of a side with wood panels from the table that O86 had before 2014.
SideDesign GetTabulatedStrength(const SheathingSide& side, float studSpacing, const SideConditions& conditions) {
  SideDesign design;
  const std::optional<float> published = FindPanelShear2009(side);
  design.noPublishedValue = !published;
  if (!published) return design;
  design.tableValue = FromKilonewtonsPerMetre(*published);
  design.speciesFactor = conditions.framingFactor;
  design.unblockedFactor = GetUnblockedFactor(side, studSpacing, conditions.settings.designCode);
  design.diameterFactor = GetDiameterFactor(side.fastening);
  const float service = GetServiceFactor(conditions.settings, NailStrength::Lateral),
              nails = design.diameterFactor * GetUnderlayFactor(side);
  design.otherFactors = 0.7f * LoadDuration * service * nails * conditions.settings.capacityFactor[conditions.group];
  design.capacity = design.tableValue * design.speciesFactor * design.unblockedFactor * design.otherFactors;
  design.plainCapacity = design.tableValue * design.speciesFactor * design.unblockedFactor * nails;
  design.notes = GetPanelNotes(side, conditions);
  if (side.fastening.kind == FastenerKind::PowerDrivenNail) design.notes |= Bit(SideNote::PowerDriven);
  return design;
}

SideDesign GetGypsumStrength(const SheathingSide& side, float studSpacing, const SideConditions& conditions) {
  SideDesign design;
  const std::optional<float> published = FindGypsumShear(side, studSpacing);
  design.noPublishedValue = !published;
  design.shortPenetration = GetPenetration(side) < LeastGypsumPenetration - DefaultTolerance;
  design.notes = Bit(SideNote::Gypsum);
  if (!published || design.shortPenetration) return design;
  design.tableValue = design.plainCapacity = FromKilonewtonsPerMetre(*published);
  design.otherFactors = GypsumResistance * conditions.settings.capacityFactor[conditions.group];
  design.capacity = design.tableValue * design.otherFactors;
  return design;
}
}  // namespace

float CombineSides(SideRule rule, float first, float second) {
  if (rule == SideRule::Sum) return first + second;
  const float larger = std::max(first, second);
  return rule == SideRule::LargerOrTwiceSmaller ? std::max(larger, 2 * std::min(first, second)) : larger;
}

float GetFramingFactor(const IProduct& stud) {
  constexpr std::array<float, 8> byGroup{1, 0.9f, 0.8f, 0.7f, 1, 0.67f, 0.5f, 0.4f};
  const int group = GetSpeciesGroup(stud);
  if (group < 0 || group >= std::ssize(byGroup)) return byGroup.back();
  constexpr int SprucePineFir = 2;
  if (stud.GetMaterial()->materialType != MaterialType::MSR || group != SprucePineFir)
    return byGroup[static_cast<size_t>(group)];
  const float E = stud.GetGrade() ? stud.GetGrade()->E : 0;
  return E >= 13800 ? 1 : E >= 12400 ? 0.9f : 0.8f;
}

bool MustStayDry(const ISheathing& sheathing) {
  if (IsCanada()) return sheathing.material == Osb || sheathing.material == GypsumBoardTypeX;
  switch (sheathing.GetDesignClass()) {
    case SheathingClass::Gypsum:
    case SheathingClass::Fibreboard: return true;
    case SheathingClass::WoodPanel: return sheathing.variant;
    default: return false;
  }
}

float GetGreatestUnblockedHeight() {
  return IsCanada() ? 4880 : 192;
}

SideDesign GetSideStrength(const SheathingSide& side, float studSpacing, const SideConditions& conditions) {
  const bool loose = side.sheathing.GetDesignClass() == SheathingClass::WoodPanel && !side.fastening.blocked;
  const bool tooHigh = loose && conditions.wallHeight > GetGreatestUnblockedHeight() + GetPlanResolution();
  const bool tooWet = !conditions.settings.IsDry(InService) && MustStayDry(side.sheathing);
  if (tooHigh || tooWet || !MaySpan(side, studSpacing)) {
    SideDesign unknown;
    unknown.noPublishedValue = true;
    return unknown;
  }
  if (IsUSA()) return GetUsStrength(side, studSpacing, conditions);
  if (side.sheathing.GetDesignClass() == SheathingClass::Gypsum)
    return GetGypsumStrength(side, studSpacing, conditions);
  if (conditions.settings.IsO86AtLeast(2014)) return GetNailedStrength(side, studSpacing, conditions);
  return GetTabulatedStrength(side, studSpacing, conditions);
}

std::optional<PanelBuckling> GetPanelBuckling(const ISheathing& sheathing, float pieceLength, float height,
                                              bool dryService) {
  const SheathingStiffness stiffness = FindSheathingStiffness(sheathing);
  if (!stiffness.along || !stiffness.across || !stiffness.rigidity) return {};
  PanelBuckling panel;
  constexpr float panelLength = 2400, panelWidth = 1200;
  const bool vertical = sheathing.orientation == SheathingOrientation::Vertical;
  const float along = std::min(pieceLength, vertical ? panelWidth : panelLength),
              up = std::min(height, vertical ? panelLength : panelWidth);
  panel.longer = std::max(along, up);
  panel.shorter = std::min(along, up);
  panel.thickness = sheathing.thickness;
  panel.alongGrain = *stiffness.along;
  panel.acrossGrain = *stiffness.across;
  panel.shear = *stiffness.rigidity;
  panel.substituted = stiffness.substituted;
  const double Ba0 = panel.alongGrain, Ba90 = panel.acrossGrain, t = panel.thickness;
  const double alpha = panel.longer / panel.shorter * std::pow(Ba90 / Ba0, 0.25);
  const double eta = 2 * panel.shear / std::sqrt(Ba0 * Ba90);
  const double coefficient = 1.7 * (eta + 1) * std::exp(-alpha / (0.05 * eta + 0.75)) + 0.5 * eta + 0.8;
  const double strength = coefficient * std::numbers::pi * std::numbers::pi * t * t / (3000 * panel.shorter) *
                          std::pow(Ba0 * Ba90 * Ba90 * Ba90, 0.25);
  const float service = dryService || sheathing.material == Osb ? 1 : 0.8f;
  panel.alpha = static_cast<float>(alpha);
  panel.eta = static_cast<float>(eta);
  panel.coefficient = static_cast<float>(coefficient);
  panel.strength = FromKilonewtonsPerMetre(static_cast<float>(strength));
  panel.resistance = PanelResistance * panel.strength * LoadDuration * service;
  return panel;
}

bool CladdingWind::IsZero() const {
  return std::all_of(pressures.begin(), pressures.end(), IsNearZero);
}

namespace {
// US: false for nails and screws of gypsum board and plaster, which have no withdrawal strength.
bool ResistsWithdrawal(FastenerKind kind) {
  using enum FastenerKind;
  switch (kind) {
    case GypsumNail:
    case CoolerNail:
    case DrywallScrew:
    case GalvanisedNail:
    case GaugeNail:
    case CoolerNailsOfTwoPlies:
    case WallboardNailsOfTwoPlies:
    case WallboardNail: return false;
    default: return true;
  }
}

// Returns the withdrawal strength of a nail driven into side grain, per length of penetration; TQR 12.2-3, O86 12.9.5.
float GetWithdrawalStrength(const INailing& nailing, const IProduct& stud, const LayoutDesignSettings& settings,
                            CladdingDesign& design) {
  const float gravity = GetFramingGravity(stud), diameter = GetFastenerDiameter(nailing);
  design.wetFactor = GetServiceFactor(settings, NailStrength::Withdrawal);
  if (IsUSA()) {
    if (!ResistsWithdrawal(nailing.kind)) return 0;
    design.temperatureFactor = GetTemperatureFactor(settings.IsDry(InService), settings.temperatureRange);
    const bool ringShank = nailing.alternateDiameters;
    const float roofing = 0.12f, own = nailing.kind == FastenerKind::RoofingNail ? roofing : diameter;
    // TQR 12.2-3: withdrawal strength in lb per inch of penetration, for ring-shank nails and for smooth ones.
    const float strength = ringShank ? 1800 * gravity * gravity * own : 1380 * std::pow(gravity, 2.5f) * own;
    return strength * design.wetFactor * design.temperatureFactor;
  }
  // O86 of 2009 has a table of withdrawal strengths for common nails. It begins with nails of 2 in, which have size 6.
  constexpr int shortest = 6;
  if (settings.o86Edition != 2009 || nailing.size < shortest || nailing.customDiameter > 0)
    // The formula of O86 12.9.5, in N per mm of penetration.
    return 16.4f * std::pow(diameter, 0.82f) * std::pow(gravity, 2.2f) * design.wetFactor;
  // The table of O86-09, in N per mm of penetration: a row for each species group, a column for each nail length.
  static constexpr std::array<std::array<float, 11>, 4> tabulated{
      {{8, 8, 8.3f, 8.3f, 9, 9, 9, 9.9f, 9.9f, 10.8f, 12.5f},
       {7, 7, 7.2f, 7.2f, 7.8f, 7.8f, 7.8f, 8.6f, 8.6f, 9.4f, 10.9f},
       {5.7f, 5.7f, 5.9f, 5.9f, 6.4f, 6.4f, 6.4f, 7, 7, 7.7f, 8.9f},
       {3.8f, 3.8f, 4, 4, 4.3f, 4.3f, 4.3f, 4.7f, 4.7f, 5.1f, 6}}};
  const int group = GetSpeciesGroup(stud), row = nailing.size - shortest;
  if (group < 0 || group >= std::ssize(tabulated) || row >= 11) return 0;
  return tabulated[static_cast<size_t>(group)][static_cast<size_t>(row)] * design.wetFactor;
}

// US, TQR 12.2.5: returns the force in lb at which the head of a nail pulls through the
// panel, or nothing if its diameter is unknown.
std::optional<float> GetHeadStrength(const SheathingSide& side, const LayoutDesignSettings& settings) {
  const float head = GetNailHeadDiameter(side.fastening);
  if (head <= 0 || side.sheathing.GetDesignClass() != SheathingClass::WoodPanel) return {};
  const float gravity = side.sheathing.variant || side.sheathing.material == StructuralI ? 0.5f : 0.42f;
  const float thickness = std::min(side.sheathing.thickness, 2.5f * head);
  const float service = settings.IsDry(InService) ? 1 : 0.7f;
  return 690 * std::numbers::pi_v<float> * head * gravity * gravity * thickness * service *
         GetTemperatureFactor(settings.IsDry(InService), settings.temperatureRange);
}
// Returns the greatest area of sheathing that one nail holds against wind suction. In the field of a panel this is nail
// spacing times stud spacing. At an edge it is half of that, since the panel continues on one side of the nail only.
// US lumber boards: `fieldSpacing` is the number of nails that fix a board at each stud. Boards count as 1x8, the
// widest permitted ones. Vertical boards are nailed to blocks between the studs, up to 24 in apart (IRC R703.5.1).
float GetNailArea(const SheathingSide& side, float studSpacing) {
  constexpr float WidestBoard = 7.25f, BlockSpacing = 24;
  const INailing& nails = side.fastening;
  if (IsUSA() && side.sheathing.GetDesignClass() == SheathingClass::Lumber) {
    const bool diagonal = side.sheathing.material == DiagonalLumber || side.sheathing.material == DoubleDiagonalLumber;
    const float alongStud = diagonal ? WidestBoard * std::numbers::sqrt2_v<float> : WidestBoard;
    const float apart = side.sheathing.material == VerticalLumber ? BlockSpacing : studSpacing;
    return alongStud / std::max(nails.fieldSpacing, 1.0f) * apart;
  }
  return std::max(nails.fieldSpacing, nails.edgeSpacing / 2) * studSpacing;
}
}  // namespace

CladdingDesign GetCladdingStrength(const SheathingSide& side, float studSpacing, const CladdingWind& wind,
                                   const IProduct& stud, const LayoutDesignSettings& settings) {
  CladdingDesign design;
  design.pressure = wind.pressures;
  const bool dry = settings.IsDry(InService);
  std::optional<float> published;
  if (dry || !MustStayDry(side.sheathing)) published = FindWindStrength(side.sheathing, studSpacing);
  // Wet plywood is weaker, by the factor KS of O86 or CM of TQR 9.3.3.
  if (published && !dry) *published *= IsCanada() ? 0.8f : 0.75f;
  design.noPublishedValue = !published;
  // LTRP 3.2.1: the allowable strength against wind is the nominal one divided by 1.6. `pressureFactor` is stored like
  // a setting, but it is always 1.6 in the US. So the last two factors cancel each other.
  if (published && IsUSA())
    design.capacity = Psf(*published / 1.6f * settings.pressureFactor / 1.6f);
  else if (published)
    design.capacity = Kilopascals(*published);
  float penetration = GetPenetration(side);
  if (IsUSA() && side.sheathing.material == DoubleDiagonalLumber)  // these nails pass through two layers of boards
    penetration = std::max(0.0f, penetration - side.sheathing.thickness);
  // A nail may be longer than the stud is deep. Only its length within the stud counts.
  if (const SectionEntry* section = stud.GetSection(); section && section->d > 0)
    penetration = std::min(penetration, section->d);
  if (IsUSA() && side.fastening.alternateDiameters)
    penetration = std::min(penetration, side.fastening.size >= 12 ? 2.25f : 1.5f);
  const float strength = GetWithdrawalStrength(side.fastening, stud, settings, design);
  design.withdrawalCapacity = penetration * strength;
  const std::optional<float> head = GetHeadStrength(side, settings);
  design.headGoverns = head && *head < design.withdrawalCapacity;
  if (design.headGoverns) design.withdrawalCapacity = *head;
  design.withdrawalCapacity *= IsCanada() ? 0.6f : settings.loadDuration;
  const float area = GetNailArea(side, studSpacing);
  for (size_t zone : {0u, 1u}) design.withdrawal[zone] = std::abs(wind.suctions[zone]) * area;
  return design;
}
