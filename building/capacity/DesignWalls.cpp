// Designs the walls of a level, and checks them again with their final forces.
#include <algorithm>
#include <array>
#include <cmath>

#include "building/capacity/CapacitySteps.h"
#include "building/capacity/PanelTables.h"
#include "building/capacity/WallSearch.h"
#include "building/capacity/WallShares.h"
#include "building/lateral/FindingCode.h"
#include "building/lateral/UnitShears.h"
#include "building/walls/ForceTransfer.h"
#include "common/text/NameList.h"
#include "common/units/Tolerances.h"

namespace {
class LineDesign {
 public:
  LineDesign(LateralRun& run, int line, int level, DesignRow row, WDiaphragmMode diaphragm)
      : run_(run),
        line_(line),
        level_(level),
        row_(row),
        diaphragm_(diaphragm),
        walls_(run.GetShearWalls(line, level)) {}

  void Run() {
    if (walls_.empty()) return;
    // In the first pass the stiffness of the segments isn't known yet. From the second pass on, segments get force by
    // their stiffness, and the walls are designed for this force.
    if (run_.now.redesign && !run_.now.lastCycle && run_.Settings().calculateDeflection &&
        run_.Settings().DistributesByStiffness())
      DistributeForceToSegments(run_, line_, level_, row_, diaphragm_, SegmentSharing::ByStiffness);
    DesignUntilSettled();
    if (run_.now.lastCycle) return;
    for (auto next : GetArrangementsToTry(run_, HolddownArrangement::WhereRequired))
      if (RaiseArrangements(next)) DesignUntilSettled();
    const bool alike = run_.Settings().sameMaterials || !run_.input.features.designsEachWall;
    if (alike) TakeStrongest();
  }

 private:
  WallDesign& Get(int wall) { return run_.results.walls[wall].designs(row_, diaphragm_); }

  void DesignAll() {
    for (int wall : walls_) {
      WallDesign& design = Get(wall);
      WallCheck check(run_, wall, row_, diaphragm_, design.parts);
      const WallConstruction construction =
          run_.now.lastCycle ? design.construction : FindConstruction(check, Open(wall, design), run_.Settings());
      if (run_.now.lastCycle) check.Check(construction);
      check.Store(construction, design);
      check.StorePieces(run_.results.walls[wall]);
    }
  }
  // Returns the construction as the user entered it, but with the hold-downs that the design has added so far.
  WallConstruction Open(int wall, const WallDesign& design) const {
    WallConstruction construction = GetConstruction(*run_.structure.walls.GetAt(wall));
    construction.holddownArrangement = design.construction.holddownArrangement;
    return construction;
  }

  int CountPieces() const {
    size_t pieces = 0;
    for (int wall : walls_) pieces += run_.results.walls[wall].segments.size();
    return static_cast<int>(pieces);
  }

  // Designs the walls of the line. If segments share the force by their strength, each new design changes their forces.
  // So the design is repeated until the strengths stay the same.
  void DesignUntilSettled() {
    constexpr int MostPasses = 5;
    for (int pass = 0; pass < MostPasses; ++pass) {
      std::vector<float> before;
      for (int wall : walls_) before.push_back(Get(wall).resistance);
      DesignAll();
      if (run_.Settings().distribution != ForceSharing::ByCapacity || CountPieces() < 2) return;
      bool settled = pass > 0;
      for (size_t i = 0; i < walls_.size(); ++i) settled &= RelativeEqual(before[i], Get(walls_[i]).resistance);
      if (settled) return;
      DistributeForceToSegments(run_, line_, level_, row_, diaphragm_, SegmentSharing::ByStrength);
    }
  }

  bool RaiseArrangements(HolddownArrangement next) {
    bool raised = false;
    for (int wall : walls_) {
      WallDesign& design = Get(wall);
      HolddownArrangement& own = design.construction.holddownArrangement;
      if (design.shear != CheckStatus::Failed || own <= next) continue;
      own = next;
      raised = true;
    }
    return raised;
  }

  // Gives all walls of the line the sheathing and stud spacing of the strongest wall. This is done if the settings
  // require the same materials along a line, or if the program designs each line as one wall. If an exterior wall and
  // an interior wall are equally strong, the exterior one is copied.
  void TakeStrongest() {
    const auto strongest = std::max_element(walls_.begin(), walls_.end(), [&](int a, int b) {
      const auto sum = [](const WallDesign& design) { return design.sides[0].capacity + design.sides[1].capacity; };
      const float first = sum(Get(a)), second = sum(Get(b));
      if (!RelativeEqual(first, second)) return first < second;
      return run_.structure.walls.GetAt(a)->IsInterior() && !run_.structure.walls.GetAt(b)->IsInterior();
    });
    const WallConstruction common = Get(*strongest).construction;
    for (int wall : walls_) {
      WallDesign& design = Get(wall);
      if (run_.structure.walls.GetAt(wall)->IsProprietary() || common.type == WallType::Proprietary) continue;
      WallConstruction construction = design.construction;
      construction.sides = common.sides;
      construction.studSpacing = common.studSpacing;
      construction.stud = common.stud;
      WallCheck check(run_, wall, row_, diaphragm_, design.parts);
      check.Check(construction);
      check.Store(construction, design);
      check.StorePieces(run_.results.walls[wall]);
    }
  }

  LateralRun& run_;
  int line_, level_;
  DesignRow row_;
  WDiaphragmMode diaphragm_;
  std::vector<int> walls_;
};

// Adds a finding about a wall. If the wall already has the same finding for another force, the two become
// one, with the values of the worse force.
void TellWorst(LateralRun& run, const RunFinding& finding) {
  const auto getRatio = [](const std::vector<float>& values) { return values[1] > 0 ? values[0] / values[1] : 1e6f; };
  const auto isSame = [&](const RunFinding& known) { return known.wall == finding.wall && known.IsSameKind(finding); };
  for (RunFinding& known : run.results.findings) {
    if (!isSame(known)) continue;
    known.cases.Add(finding.cases);
    if (getRatio(known.values) < getRatio(finding.values)) known.values = finding.values;
    return;
  }
  AddFinding(run.results.findings, finding);
}

const char* DescribeTransferFault(const LateralRun& run, int line, const WShearWall& wall, WForceGroup group) {
  const std::optional<ForceTransferFault> fault = CheckForceTransfer(wall, run.GetPieceRules(line, wall.level), group);
  if (!fault) return nullptr;
  switch (*fault) {
    case ForceTransferFault::NearEdge: return "an opening is too close to the top or the bottom of the wall";
    case ForceTransferFault::PierTooSlender: return "a segment beside an opening is too high for its width";
    default: return "a segment beside an opening is too narrow";
  }
}

// Returns why part of a wall's sheathing adds no strength, for instance because its
// panels are too thin or its nails too short.
FindingDetail FindMissingStrength(const WallDesign& design) {
  bool hasStrength = false, shortFasteners = false;
  for (const int side : {0, 1}) {
    const SideDesign& own = design.sides[side];
    hasStrength |= own.capacity > 0;
    shortFasteners |= own.shortPenetration;
    if (design.construction.sides[side].sheathing.GetDesignClass() != SheathingClass::WoodPanel) continue;
    if (own.thinPanel) return FindingDetail::ThinPanels;
    if (own.shortPenetration) return FindingDetail::ShortNails;
  }
  if (design.resistance > 0) return FindingDetail::None;
  if (hasStrength) return design.holddownFactor <= 0 ? FindingDetail::Uplift : FindingDetail::None;
  return shortFasteners ? FindingDetail::ShortFasteners : FindingDetail::NotCounted;
}

// Canada: the strength of a plywood panel may be known only for other numbers of plies than the user entered. Returns
// these other numbers, as in "3 or 5", or an empty text if the number of plies isn't the reason for a missing strength.
std::string ListKnownPlies(const WallDesign& design) {
  std::vector<std::string> numbers;
  for (const int side : {0, 1}) {
    const ISheathing& sheathing = design.construction.sides[side].sheathing;
    const bool isPlywood = sheathing.material == SheathingMaterial::DouglasFirPlywood ||
                           sheathing.material == SheathingMaterial::SoftwoodPlywood;
    if (!isPlywood || !design.sides[side].noPublishedValue || FindSheathingStiffness(sheathing).along) continue;
    for (const int plies : FindPliesWithStiffness(sheathing)) numbers.push_back(std::to_string(plies));
    break;
  }
  return JoinTexts(numbers, " or ");
}

void TellVerdict(LateralRun& run, int line, int wall, const WallDesign& design, WForceGroup group,
                 WDiaphragmMode diaphragm) {
  const FindingCases cases(group, diaphragm);
  const CladdingDesign& cladding = design.cladding;
  const WShearWall& own = *run.structure.walls.GetAt(wall);
  using enum RunFinding::Severity;
  const auto tellWorst = [&](FindingCode code, float demand, float resistance,
                             FindingDetail detail = FindingDetail::None, RunFinding::Severity severity = Failure,
                             const std::string& subject = "") {
    TellWorst(run, {.code = code,
                    .severity = severity,
                    .level = own.level,
                    .line = line,
                    .wall = wall,
                    .values = {demand, resistance},
                    .detail = detail,
                    .subject = subject,
                    .cases = cases});
  };
  if (own.IsProprietary() && own.proprietary.notDesigned && Includes(design.parts, DesignParts::Shear))
    run.Warn({.code = FindingCode::WallUnchecked,
              .level = own.level,
              .line = line,
              .wall = wall,
              .cases = cases});  // warns that nobody checked a proprietary wall which the user left out of the design
  const bool unknown = design.sides[0].noPublishedValue || design.sides[1].noPublishedValue;
  // O86 had other strengths before 2014. Of these the program only knows the shear strength of the thinnest panel. So
  // for other panels the finding says that the strength by O86-09 is unknown.
  const bool isOf2009 = run.canada && !run.Settings().IsO86AtLeast(2014) && Includes(design.parts, DesignParts::Shear);
  const auto isUnknown = [&](SheathingClass material) {
    return std::ranges::any_of(std::array{0, 1}, [&](int side) {
      return design.sides[side].noPublishedValue &&
             design.construction.sides[side].sheathing.GetDesignClass() == material;
    });
  };
  const bool isPanelUnknown = isUnknown(SheathingClass::WoodPanel),
             isSidingUnknown = !isPanelUnknown && isUnknown(SheathingClass::Lumber);
  const char* transferFault = DescribeTransferFault(run, line, own, group);
  if (design.shear == CheckStatus::Failed && transferFault)
    run.Fail({.code = FindingCode::TransferForbidden,
              .level = own.level,
              .line = line,
              .wall = wall,
              .subject = transferFault,
              .cases = cases});
  else if (design.shear == CheckStatus::Failed && unknown) {
    const std::string plies = isOf2009 ? "" : ListKnownPlies(design);
    using Missing = std::pair<FindingDetail, std::string>;
    const std::optional<PerforationFault> perforated = FindPerforationFault(run.structure, own);
    const auto [missing, name] =
        perforated == PerforationFault::TooHigh
            ? Missing(FindingDetail::StrengthOfHighPerforated, "shear strength of perforated walls above 20 ft")
        : perforated == PerforationFault::SlopingTop ? Missing(FindingDetail::StrengthOfSlopingPerforated,
                                                               "shear strength of perforated walls with a sloping top")
        : isOf2009 && isPanelUnknown                 ? Missing(FindingDetail::ByO86Of2009, "shear strength by O86-09")
        : !plies.empty()                             ? Missing(FindingDetail::StrengthOfPlies, plies)
        : isSidingUnknown ? Missing(FindingDetail::StrengthOfSiding, "shear strength of lumber siding")
                          : Missing(FindingDetail::ShearStrength, "shear strength");
    tellWorst(FindingCode::NoPublishedValue, design.unitShear, 0, missing, Failure, name);
  } else if (design.shear == CheckStatus::Failed && design.ratio <= 1 + DefaultTolerance)
    run.Fail({.code = design.needsHolddowns ? FindingCode::WallStandsFree : FindingCode::WallBrittle,
              .level = own.level,
              .line = line,
              .wall = wall,
              .cases = cases});
  else if (design.shear == CheckStatus::Failed) {
    const bool ofPart = design.partStrength > 0;  // the part of a force-transfer wall with the highest ratio
    tellWorst(FindingCode::WallFailed, ofPart ? design.maxUnitShear : design.unitShear,
              ofPart ? design.partStrength : design.resistance,
              own.IsProprietary() ? FindingDetail::None : FindMissingStrength(design));
  }
  const float pressure = std::max(std::abs(cladding.pressure[0]), std::abs(cladding.pressure[1]));
  if (design.outOfPlane == CheckStatus::NotChecked && pressure > 0)
    tellWorst(FindingCode::CladdingUnchecked, pressure, 0,
              own.IsProprietary() ? FindingDetail::OfMaker : FindingDetail::NothingOutside, Warning);
  if (design.outOfPlane == CheckStatus::Failed && cladding.noPublishedValue)
    tellWorst(FindingCode::CladdingUnchecked, pressure, 0, isOf2009 ? FindingDetail::ByO86Of2009 : FindingDetail::None);
  else if (design.outOfPlane == CheckStatus::Failed)
    tellWorst(FindingCode::CladdingFailed, pressure, cladding.capacity);
  // True if the strengths against wind of both the panels and their nails are unknown. The finding on the panels
  // reports this, so the nails get no finding of their own.
  const bool knowsNothing = cladding.noPublishedValue && cladding.withdrawalCapacity <= 0;
  if (design.withdrawal == CheckStatus::Failed && !knowsNothing)
    tellWorst(FindingCode::NailsPulled, std::max(cladding.withdrawal[0], cladding.withdrawal[1]),
              cladding.withdrawalCapacity);
}
// Designs the exterior walls that aren't shear walls: their sheathing still has to resist the wind.
void DesignCladding(LateralRun& run, int line, int level) {
  for (int wall : run.GetWalls(line, level)) {
    WallDesign& design = run.results.walls[wall].cladding;
    if (design.parts == DesignParts::None) continue;
    WallCheck check(run, wall, DesignRow::WindSide1, WDiaphragmMode::Flexible, DesignParts::OutOfPlane);
    const WallConstruction construction =
        FindConstruction(check, GetConstruction(*run.structure.walls.GetAt(wall)), run.Settings());
    check.Store(construction, design);
    if (run.now.lastCycle) TellVerdict(run, line, wall, design, WForceGroup::Wind, WDiaphragmMode::Both);
  }
}
}  // namespace

void DesignWalls(LateralRun& run, int level, WDiaphragmMode diaphragm) {
  for (int line = 0; line < static_cast<int>(run.structure.lines.size()); ++line) {
    for (DesignRow row : DesignRows) LineDesign(run, line, level, row, diaphragm).Run();
    DesignCladding(run, line, level);
  }
}

namespace {
// Some programs design each shear line as one wall. In these, the line gets the design of its wall
// with the highest ratio of force to strength.
void DesignAsOneWall(LateralRun& run, int line, int level, WDiaphragmMode diaphragm) {
  if (run.input.features.designsEachWall) return;
  std::optional<ByCase<WallDesign>>& design = run.At(line, level).design;
  if (!design) design.emplace();
  for (DesignRow row : DesignRows) {
    const int governing = FindGoverningWall(run.results, {line, level, row, diaphragm});
    if (governing >= 0) (*design)(row, diaphragm) = run.results.walls[governing].designs(row, diaphragm);
  }
}
}  // namespace

void CheckWallStrengths(LateralRun& run, int level, WDiaphragmMode diaphragm) {
  const bool final = run.now.lastCycle && run.now.finalPass;
  for (int line = 0; line < static_cast<int>(run.structure.lines.size()); ++line) {
    for (int wall : run.GetShearWalls(line, level)) {
      for (DesignRow row : DesignRows) {
        WallDesign& design = run.results.walls[wall].designs(row, diaphragm);
        const WallConstruction construction = design.construction;
        WallCheck check(run, wall, row, diaphragm, design.parts);
        check.Check(construction);
        check.Store(construction, design);
        check.StorePieces(run.results.walls[wall]);
        if (final) TellVerdict(run, line, wall, design, GetGroup(row), diaphragm);
      }
    }
    DesignAsOneWall(run, line, level, diaphragm);
  }
}
