#include "building/deflection/SideStiffness.h"

#include <algorithm>
#include <array>

#include "building/capacity/PanelTables.h"
#include "building/framing/Fasteners.h"
#include "building/framing/ServiceFactors.h"
#include "building/framing/SheathingTables.h"
#include "building/framing/StandardSizes.h"
#include "building/lateral/StepFunctions.h"
#include "building/site/WSeismicSite.h"
#include "common/units/Tolerances.h"

namespace {
using enum SheathingMaterial;

// LTRP table C4.2.2A, lb/in: by plies (3, 4, 5) and OSB, by span rating.
using StiffnessTable = std::array<std::array<float, 6>, 4>;
constexpr StiffnessTable StructuralOnePanels{{{32500, 35000, 35000, 37000, 40500, 32500},
                                              {42500, 45500, 45500, 48000, 52500, 42500},
                                              {41500, 44500, 44500, 47500, 51000, 41500},
                                              {77500, 83500, 83500, 88500, 96000, 77500}}},
    OtherPanels{{{25000, 27000, 27000, 28500, 31000, 25000},
                 {32500, 35000, 35000, 37000, 40500, 32500},
                 {37500, 40500, 40500, 43000, 46500, 37500},
                 {77500, 83500, 83500, 88500, 96000, 77500}}};

std::optional<float> GetUsPanelStiffness(const ISheathing& sheathing) {
  if (sheathing.material != StructuralI && sheathing.material != StructuralSheathing) {
    switch (sheathing.GetDesignClass()) {
      case SheathingClass::None: return {};
      case SheathingClass::Gypsum: return 40000.0f;
      default: return 25000.0f;
    }
  }
  const int rating = GetSpanRating(sheathing);
  if (rating < 0) return {};
  constexpr size_t osb = 3;
  const size_t row = sheathing.variant ? osb : static_cast<size_t>(std::clamp(sheathing.plies, 1, 3) - 1);
  return (sheathing.material == StructuralI ? StructuralOnePanels : OtherPanels)
      .at(row)
      .at(static_cast<size_t>(rating));
}

// Canada: of a nail at the edge of a panel; the slip of unblocked ones is that of nails at 150 mm.
float GetNailSpacing(const SheathingSide& side) {
  const bool loose = side.sheathing.GetDesignClass() == SheathingClass::WoodPanel && !side.fastening.blocked;
  if (IsCanada()) return loose ? 150 : side.fastening.edgeSpacing;
  return loose ? std::max(side.fastening.edgeSpacing, 6.0f) : side.fastening.edgeSpacing;
}

// Through gypsum board below the panel nails slip as the next thinner ones do that hold it straight on the studs: so
// LTRP table 4.3A has it, and O86 has nothing of its own.
int GetSlippingPennyweight(const SheathingSide& side) {
  const int size = side.fastening.size;
  if (side.sheathing.underlayThickness <= DefaultTolerance) return size;
  return size > 8 ? 8 : std::min(size, 6);  // 12d are longer than 10d, not thicker
}
float GetSlippingDiameter(const SheathingSide& side) {
  constexpr float thinner = 0.86f;  // 6d to 8d
  return GetFastenerDiameter(side.fastening) * (side.sheathing.underlayThickness > DefaultTolerance ? thinner : 1);
}

// Other materials than wood panels slip so far at their strength.
float GetSlipAtStrength(const SheathingSide& side, bool canada, bool since2014) {
  if (canada) return since2014 ? 0.76f : 0.762f;
  const SheathingClass material = side.sheathing.GetDesignClass();
  return material == SheathingClass::Fibreboard || material == SheathingClass::Lumber ? 0.07f : 0.03f;
}

// US: allowable strengths of earthquakes are those of a lower force than deflections are for.
constexpr float StrengthLevel = 1.4f;

// Canada: of forces without their load and importance factors.
float GetServiceStrength(const LateralRun& run, float strength, DesignRow row) {
  if (!IsSeismic(row)) return ToDeflectionLevel(run, WForceGroup::Wind, strength);
  const WSeismicSite site(run.structure.site, run.Settings(), run.input.seismicRun);
  return strength / std::max(site.GetImportanceFactorByCode(), 1.0f);
}

float GetStrengthForStiffness(const LateralRun& run, const SheathingSide& side, const SideDesign& design,
                              const SideBehaviour& behaviour, DesignRow row, DeflectionUse use) {
  if (run.canada) return behaviour.capacity;
  const SheathingClass material = side.sheathing.GetDesignClass();
  const bool gypsum = material == SheathingClass::Gypsum, panel = material == SheathingClass::WoodPanel;
  float strength = behaviour.capacity / behaviour.unblockedFactor;
  // LTRP table 4.3A has one Ga for all framing: what reduces the strength of nails makes no wall stiffer.
  if (panel) strength = std::max(strength, design.tableValue);
  if (IsSeismic(row)) return strength * StrengthLevel * (gypsum ? StrengthLevel : 1);
  if (use == DeflectionUse::Drift && panel) return strength * GetShareOfServiceWind(run.structure.site, run.Settings());
  return strength * (gypsum ? StrengthLevel : 1);
}
}  // namespace

float GetShareOfServiceWind(const WBuildingSite& site, const LayoutDesignSettings& settings) {
  return std::min(site.wind.GetSpeedRatio() / settings.windLoadFactor, 1.0f);
}

std::optional<float> GetPanelShearStiffness(const ISheathing& sheathing) {
  if (IsUSA()) return GetUsPanelStiffness(sheathing);
  if (sheathing.GetDesignClass() == SheathingClass::Gypsum) return 7000.0f;
  return FindPanelRigidity(sheathing);
}

// 0.75 h en with h in feet, 0.0025 H en with H in millimetres.
float GetSlipFactor() {
  return IsCanada() ? 0.0025f : 0.75f / 12;
}

namespace {
// `dry`: the studs were, when the panels were nailed to them.
SideBehaviour FindBehaviour(const LateralRun& run, const WallDesign& design, int side, DesignRow row, DeflectionUse use,
                            bool dry) {
  const SheathingSide& built = design.construction.sides[side];
  const SideDesign& strength = design.sides[side];
  SideBehaviour behaviour;
  if (!built.HasSheathing() || strength.excluded || strength.capacity <= 0) return behaviour;
  behaviour.acts = true;
  behaviour.capacity = strength.capacity;
  behaviour.unblockedFactor = strength.unblockedFactor > 0 ? strength.unblockedFactor : 1;
  const LayoutDesignSettings& settings = run.Settings();
  behaviour.panelStiffness = GetPanelShearStiffness(built.sheathing);
  if (behaviour.panelStiffness) *behaviour.panelStiffness *= GetServiceStiffness(settings).panels;
  behaviour.nailSpacing = GetNailSpacing(built);
  if (built.sheathing.GetDesignClass() == SheathingClass::WoodPanel) {
    const float spacing = behaviour.nailSpacing;
    const float diameter = run.canada ? GetSlippingDiameter(built) : 0;
    const int size = GetSlippingPennyweight(built), edition = settings.o86Edition;
    const bool canada = run.canada, structuralOne = built.sheathing.material == StructuralI;
    behaviour.slip = [=](float unitShear) {
      const float load = unitShear * spacing;
      std::optional<NailSlip> nail =
          canada ? GetCanadianNailSlip(diameter, load, dry, edition) : GetUsNailSlip(size, load, dry, structuralOne);
      if (nail) nail->slope *= spacing;
      return nail;
    };
  } else {
    const float full = GetSlipAtStrength(built, run.canada, settings.IsO86AtLeast(2014));
    // Canada: without hold-downs a wall is as strong as its nails leave it (Jhd), and slips as far by then.
    const float held = design.holddownFactor > 0 ? design.holddownFactor : 1;
    const float atStrength =
        run.canada ? GetServiceStrength(run, held * behaviour.capacity, row)
                   : behaviour.capacity / behaviour.unblockedFactor * (IsSeismic(row) ? StrengthLevel : 1);
    const bool growing = settings.fourTerm;
    behaviour.slip = [=](float unitShear) -> std::optional<NailSlip> {
      if (!growing) return NailSlip{full, 0, false};
      return NailSlip{full * unitShear / atStrength, full / atStrength, false};
    };
  }
  if (!behaviour.panelStiffness) return behaviour;
  const float shear = GetStrengthForStiffness(run, built, strength, behaviour, row, use);
  if (const std::optional<NailSlip> nail = behaviour.slip(shear))
    behaviour.apparentStiffness = shear / (shear / *behaviour.panelStiffness + GetSlipFactor() * nail->slip);
  return behaviour;
}
}  // namespace

SideBehaviour GetSideBehaviour(const LateralRun& run, const WallDesign& design, int side, DesignRow row,
                               DeflectionUse use) {
  return FindBehaviour(run, design, side, row, use, run.Settings().IsDry(LayoutDesignSettings::AtFabrication));
}

// LTRP 4.3.3.3.1 shares by tabulated values, which are those of dry studs.
float GetSideApparentStiffness(const LateralRun& run, int, const WallDesign& design, int side, DesignRow row) {
  return FindBehaviour(run, design, side, row, DeflectionUse::Sharing, true).apparentStiffness;
}
