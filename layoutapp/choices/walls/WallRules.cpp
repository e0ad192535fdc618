#include "layoutapp/choices/walls/WallRules.h"

#include <algorithm>
#include <numeric>

#include "building/capacity/PanelTables.h"
#include "building/capacity/SideStrength.h"
#include "building/capacity/WallCandidates.h"
#include "building/framing/Fasteners.h"
#include "building/framing/SheathingTables.h"
#include "building/framing/StandardSizes.h"
#include "building/walls/WallLimits.h"
#include "common/settings/layout/LayoutDesignSettings.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"

namespace {

using enum SheathingMaterial;

bool IsLumber(const ISheathing& sheathing) {
  return sheathing.GetDesignClass() == SheathingClass::Lumber;
}
bool IsPlywoodOrOsb(const ISheathing& sheathing) {  // US: true for panels that can be plywood or OSB
  return IsUSA() && (sheathing.material == StructuralI || sheathing.material == StructuralSheathing);
}
bool IsCanadianOsb(const ISheathing& sheathing) {
  return IsCanada() && sheathing.material == Osb;
}

template <class Value>
bool Holds(const std::vector<Value>& offered, Value value) {
  return std::ranges::any_of(offered, [&](Value each) {
    if constexpr (std::is_same_v<Value, float>)
      return AreEqual(each, value);
    else
      return each == value;
  });
}

}  // namespace

std::vector<SheathingOrientation> GetOrientationsFor(const ISheathing& sheathing) {
  using enum SheathingOrientation;
  if (IsLumber(sheathing)) return {Horizontal, Vertical, Diagonal, DoubleDiagonal};
  if (sheathing.IsPlaster() || (IsUSA() && sheathing.material == GypsumSheathing2x8)) return {Horizontal};
  return {Horizontal, Vertical};
}

std::vector<int> GetPliesFor(const ISheathing& sheathing) {
  if (IsPlywoodOrOsb(sheathing)) return sheathing.variant ? std::vector<int>() : std::vector{1, 2, 3};
  if (IsUSA() || !sheathing.IsWoodPanel() || sheathing.material == Osb) return {};
  struct Panel {
    float thickness;  // mm; a typed thickness has the plies of the next thinner panel
    int fewest, most;
  };
  static constexpr Panel panels[] = {{7.5f, 1, 1},  {12, 2, 3},    {12.5f, 1, 3}, {15, 2, 3},
                                     {15.5f, 2, 4}, {15.9f, 3, 5}, {20.5f, 3, 6}, {22.5f, 4, 7},
                                     {25.5f, 5, 8}, {28.5f, 6, 9}, {31.5f, 6, 10}};
  std::vector<int> plies;
  for (const Panel& panel : panels) {
    if (panel.thickness > sheathing.thickness + 0.2f) break;
    plies.resize(static_cast<size_t>(panel.most - panel.fewest + 1));
    std::iota(plies.begin(), plies.end(), panel.fewest);
  }
  return plies;
}

std::vector<int> GetPanelMarksFor(const ISheathing& sheathing) {
  if (!IsCanadianOsb(sheathing)) return {};
  std::vector<int> marks{0, 1, 2, 3, 4, 5, 6, 7};
  if (sheathing.panelMark > marks.back()) marks.push_back(sheathing.panelMark);  // keeps a mark that is for floors
  return marks;
}

std::vector<int> GetSpanRatingsFor(const ISheathing& sheathing) {
  if (!IsPlywoodOrOsb(sheathing)) return {};
  const auto ratings = GetSpanRatingsOfThickness(FindStandardThicknessIndex(sheathing.thickness));
  return {ratings.begin(), ratings.end()};
}

bool MayHold(const ISheathing& sheathing, float nailDiameter, int o86Edition) {
  if (IsUSA() || o86Edition < 2014 || !sheathing.IsWoodPanel() || sheathing.thickness <= 0) return true;
  const float least = (o86Edition < 2019 ? 3 : 2.5f) * nailDiameter;
  return sheathing.thickness >= least - DefaultTolerance;
}

static std::vector<float> GetDiametersMade(const SheathingSide& side) {
  const INailing& nailing = side.fastening;
  if (IsUSA() || nailing.kind == FastenerKind::DrywallScrew || nailing.kind == FastenerKind::DrywallNail) return {};
  if (nailing.kind == FastenerKind::PowerDrivenNail) {
    const float length = nailing.size > 0 ? GetLengthOfFastenerRow(nailing.size) : nailing.customLength;
    const std::vector<float> made = GetFastenerDiameters(nailing.kind, length);
    return made.empty() ? GetFastenerDiameters(nailing.kind) : made;  // no listed nail has the typed length
  }
  std::vector<float> made;
  INailing sized = nailing;
  for (const int size : GetFastenerSizesFor(side)) {
    sized.size = size;
    const float diameter = GetFastenerDiameter(sized);
    if (diameter > 0 && !Holds(made, diameter)) made.push_back(diameter);
  }
  return made;
}

std::vector<float> GetThicknessesFor(SheathingSide side) {
  side.sheathing.panelMark = 0;
  return GetThicknessCandidates(side);
}

std::vector<int> GetFastenerSizesFor(const SheathingSide& side) {
  SheathingSide open = side;
  open.fastening.customLength = open.fastening.customDiameter = 0;
  return GetFastenerCandidates(open);
}

std::vector<float> GetDiametersFor(const SheathingSide& side, int o86Edition) {
  std::vector<float> made = GetDiametersMade(side);
  std::erase_if(made, [&](float diameter) { return !MayHold(side.sheathing, diameter, o86Edition); });
  return made;
}

std::vector<float> GetFieldSpacingsFor(const SheathingSide& side, float studSpacing) {
  std::vector<float> spacings = GetFieldSpacingCandidates(side, studSpacing);
  const FastenerKind kind = side.fastening.kind;
  const bool drywall = kind == FastenerKind::DrywallScrew || kind == FastenerKind::DrywallNail;
  if (IsCanada() && drywall) std::erase_if(spacings, [](float spacing) { return !AreEqual(spacing, 300); });
  return spacings;
}

bool HasVariant(const ISheathing& sheathing) {
  return IsPlywoodOrOsb(sheathing) || (IsUSA() && sheathing.material == GypsumLathAndPlaster);
}

bool MayHaveRingShank(const INailing& nailing) {
  return IsUSA() && (nailing.kind == FastenerKind::CommonNail || nailing.kind == FastenerKind::BoxNail ||
                     nailing.kind == FastenerKind::CasingNail);
}

bool MayBeOverGypsum(const ISheathing& sheathing) {
  return sheathing.IsWoodPanel();
}

std::optional<bool> GetFixedBlocking(const SheathingSide& side, float wallHeight) {
  const ISheathing& sheathing = side.sheathing;
  const bool high = wallHeight > GetGreatestUnblockedHeight() + DefaultTolerance;
  if (IsCanada()) return high ? std::optional(true) : std::nullopt;
  switch (sheathing.GetDesignClass()) {
    case SheathingClass::WoodPanel:
      if (sheathing.underlayThickness > DefaultTolerance || high) return true;
      return {};
    case SheathingClass::Fibreboard: return true;
    case SheathingClass::Lumber: return sheathing.material == VerticalLumber;
    case SheathingClass::Gypsum: return GetTabulatedBlocking(side);
    default: return {};
  }
}

namespace {

// Sets the material that belongs to the direction of the boards, since each direction has a material of its own.
void FollowBoards(ISheathing& sheathing) {
  if (!IsLumber(sheathing)) return;
  switch (sheathing.orientation) {
    case SheathingOrientation::Vertical: sheathing.material = VerticalLumber; break;
    case SheathingOrientation::Diagonal: sheathing.material = DiagonalLumber; break;
    case SheathingOrientation::DoubleDiagonal: sheathing.material = DoubleDiagonalLumber; break;
    default: sheathing.material = HorizontalLumber; break;
  }
}

// True if panels of this thickness exist. A typed thickness counts as the next thinner listed one.
bool IsThicknessSold(const SheathingSide& side) {
  const std::vector<float> offered = GetThicknessesFor(side);
  return !offered.empty() && side.sheathing.thickness >= offered.front() - DefaultTolerance;
}

bool IsTyped(const ISheathing& sheathing) {
  return std::ranges::none_of(GetStandardThicknesses(),
                              [&](float standard) { return AreEqual(standard, sheathing.thickness); });
}

void FitPanel(SheathingSide& side, WallChoice chosen) {
  ISheathing& sheathing = side.sheathing;
  if (!HasVariant(sheathing)) sheathing.variant = false;
  if (!MayBeOverGypsum(sheathing)) sheathing.underlayThickness = 0;
  const auto orientations = GetOrientationsFor(sheathing);
  if (!Holds(orientations, sheathing.orientation)) sheathing.orientation = orientations.front();
  FollowBoards(sheathing);

  const bool byMark = chosen == WallChoice::PanelMark && IsCanadianOsb(sheathing);
  const bool byList = byMark || (chosen == WallChoice::Material && !(sheathing.IsWoodPanel() && IsTyped(sheathing)));
  const bool listed = Holds(GetThicknessCandidates(side), sheathing.thickness);
  if (byList ? !listed : !IsThicknessSold(side)) sheathing.thickness = 0;
  if (!Holds(GetSpanRatingsFor(sheathing), sheathing.spanRating)) sheathing.spanRating = -1;
  if (IsUSA()) {
    if (!Holds({1, 2, 3}, sheathing.plies)) sheathing.plies = 1;
    return;
  }
  if (IsCanadianOsb(sheathing)) {
    const std::vector<PanelMark>& marks = GetPanelMarks();
    const bool known = sheathing.panelMark > 0 && sheathing.panelMark < std::ssize(marks);
    if (!known || (sheathing.thickness > 0 && !Holds(marks[sheathing.panelMark].thicknesses, sheathing.thickness)))
      sheathing.panelMark = 0;
  } else if (!Holds(GetPliesFor(sheathing), sheathing.plies)) {
    sheathing.plies = 0;
  }
  if (sheathing.thickness <= 0) return;
  ChoosePanel(sheathing);
  const std::vector<int> plies = GetPliesFor(sheathing);  // a typed thickness has the plies of the next thinner panel
  if (!plies.empty() && !Holds(plies, sheathing.plies)) sheathing.plies = plies.front();
}

void FitFastener(SheathingSide& side, WallChoice chosen, const LayoutDesignSettings& settings) {
  INailing& nailing = side.fastening;
  FitFastenerKind(side, settings.o86Edition);  // thicker panels may need another kind
  if (chosen == WallChoice::Fastener) nailing.customLength = nailing.customDiameter = 0;
  const bool typed = nailing.kind == FastenerKind::PowerDrivenNail && nailing.customLength > DefaultTolerance;
  if (!typed && !Holds(GetFastenerSizesFor(side), nailing.size)) nailing.size = INailing::UnknownSize;
  if (nailing.kind != FastenerKind::PowerDrivenNail) nailing.customLength = nailing.customDiameter = 0;
  const auto isHeld = [&] { return MayHold(side.sheathing, GetFastenerDiameter(nailing), settings.o86Edition); };
  if (!isHeld()) nailing.customDiameter = 0;
  if (!isHeld()) nailing.size = INailing::UnknownSize;  // the nail is too thick even with the usual diameter
  if (!MayHaveRingShank(nailing)) nailing.alternateDiameters = false;
}

void FitSpacings(SheathingSide& side, WallChoice chosen, float studSpacing, const LayoutDesignSettings& settings) {
  INailing& nailing = side.fastening;
  const bool isNew = chosen == WallChoice::Material;
  // In the US tables, nails in wallboard have the same spacing on all studs.
  const bool isNailedAlike = IsUSA() && side.sheathing.material == GypsumWallboard &&
                             nailing.kind != FastenerKind::DrywallScrew && nailing.edgeSpacing > 0;
  if (isNailedAlike && chosen == WallChoice::EdgeSpacing) nailing.fieldSpacing = nailing.edgeSpacing;
  const bool anySpacing = TakesTypedSpacings(settings.o86Edition) && (!isNew || side.sheathing.IsWoodPanel());
  const auto keep = [&](float& spacing, const std::vector<float>& offered, float mostTyped) {
    const bool typed = anySpacing && spacing > 0 && (!isNew || spacing <= mostTyped + DefaultTolerance);
    if (spacing < 0 || !(Holds(offered, spacing) || typed)) spacing = 0;
  };
  keep(nailing.edgeSpacing, GetEdgeSpacingCandidates(side), WallLimits::MostEdgeSpacing);
  keep(nailing.fieldSpacing, GetFieldSpacingsFor(side, studSpacing), WallLimits::MostFieldSpacing);
}

}  // namespace

void MakeConsistent(WallConstruction& construction, WallChoice chosen, const WallConsistency& rules) {
  for (SheathingSide& side : construction.sides) {
    if (!side.HasSheathing()) continue;
    FitFastenerKind(side, rules.settings.o86Edition);
    FitPanel(side, chosen);
    FitFastener(side, chosen, rules.settings);
    if (const auto blocked = GetFixedBlocking(side, rules.wallHeight)) side.fastening.blocked = *blocked;
    FitSpacings(side, chosen, construction.studSpacing, rules.settings);
    if (construction.type != WallType::NotShearWall) side.fastening.alternateDiameters = false;
    constexpr float strongSpacing = 100, strongNail = 3.33f;
    const INailing& nailing = side.fastening;
    const bool strong = (nailing.edgeSpacing > 0 && nailing.edgeSpacing < strongSpacing - DefaultTolerance) ||
                        GetFastenerDiameter(nailing) > strongNail + DefaultTolerance;
    const bool justChosen = chosen == WallChoice::EdgeSpacing || chosen == WallChoice::FastenerSize;
    if (rules.escalatesHolddowns && justChosen && strong && construction.type == WallType::Segmented)
      construction.holddownArrangement = HolddownArrangement::AllSegments;
  }
  const std::vector<float> spacings = GetStudSpacingCandidates(construction.sides);
  if (construction.studSpacing <= 0 || spacings.empty() || Holds(spacings, construction.studSpacing)) return;
  const auto closer = std::ranges::find_if(spacings, [&](float each) { return each <= construction.studSpacing; });
  construction.studSpacing = closer == spacings.end() ? spacings.back() : *closer;
}
