#include "building/capacity/SideStiffness.h"

#include <algorithm>
#include <array>

#include "building/capacity/PanelTables.h"
#include "building/framing/Fasteners.h"
#include "building/framing/ServiceFactors.h"
#include "building/framing/SheathingTables.h"
#include "building/framing/StandardSizes.h"
#include "building/site/WSeismicSite.h"
#include "common/units/Tolerances.h"

namespace {
using enum SheathingMaterial;

// The shear stiffness of wood panels through their thickness, Gvtv, in lb per inch of panel width, from LTRP table
// C4.2.2A. Rows: plywood of 3, 4 and 5 plies, and OSB. Columns: span ratings.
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

// Returns the spacing of nails at panel edges from which their slip is computed. The strength of an unblocked panel is
// a share of the strength of a blocked panel with nails at 6 in (Canada: 150 mm). So its nails are assumed to slip like
// those of this blocked panel, even if they are closer.
float GetNailSpacing(const SheathingSide& side) {
  const bool loose = side.sheathing.GetDesignClass() == SheathingClass::WoodPanel && !side.fastening.blocked;
  if (IsCanada()) return loose ? 150 : side.fastening.edgeSpacing;
  return loose ? std::max(side.fastening.edgeSpacing, 6.0f) : side.fastening.edgeSpacing;
}

// Returns the nail size that determines the slip. Nails through gypsum board below the panel slip like the next thinner
// nails without it: LTRP table 4.3A is based on that, and O86 has no rule of its own.
int GetSlippingPennyweight(const SheathingSide& side) {
  const int size = side.fastening.size;
  if (side.sheathing.underlayThickness <= DefaultTolerance) return size;
  // 10d and 12d nails are equally thick, so 8d is the next thinner size for both.
  return size > 8 ? 8 : std::min(size, 6);
}
float GetSlippingDiameter(const SheathingSide& side) {
  constexpr float thinner = 0.86f;  // diameter of 6d nails over that of 8d nails
  return GetFastenerDiameter(side.fastening) * (side.sheathing.underlayThickness > DefaultTolerance ? thinner : 1);
}

// Returns the slip of nails when the side reaches its full strength, for materials other than wood panels.
float GetSlipAtStrength(const SheathingSide& side, bool canada, bool since2014) {
  if (canada) return since2014 ? 0.76f : 0.762f;
  const SheathingClass material = side.sheathing.GetDesignClass();
  return material == SheathingClass::Fibreboard || material == SheathingClass::Lumber ? 0.07f : 0.03f;
}

// US: seismic strengths are allowable ones, and deflections are computed at
// strength level, which is this many times higher.
constexpr float StrengthLevel = 1.4f;

// Canada: converts a strength to the level of the forces from which deflections are computed. These forces have
// no load factors and no importance factor.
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
  // LTRP table 4.3A has one Ga for all framing, so framing that reduces the
  // strength of nails must not make a wall stiffer.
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

// Returns the factor k of nail slip in the term k h en. US: 0.75 h en with h in feet.
// Canada: 0.0025 H en with H in millimetres.
float GetSlipFactor() {
  return IsCanada() ? 0.0025f : 0.75f / 12;
}

namespace {
// Returns how one side of a wall behaves under shear. `dry`: the studs are dry when the panels are nailed to them.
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
    // Canada: `full` is the slip at the full strength of the sheathing. A wall without hold-downs only resists the
    // share Jhd of this strength. Its nails are assumed to slip by `full` when the wall reaches that lower strength.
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

// Returns Ga of one side, by which forces are shared. LTRP 4.3.3.3.1 uses tabulated stiffness for that, which
// is the stiffness of walls with dry studs.
float GetSideApparentStiffness(const LateralRun& run, int, const WallDesign& design, int side, DesignRow row) {
  return FindBehaviour(run, design, side, row, DeflectionUse::Sharing, true).apparentStiffness;
}
