// Warns of loads that are missing, or that can't be meant as they were entered.
#include <algorithm>
#include <array>
#include <cmath>

#include "building/forces/LineForces.h"
#include "building/generation/wind/MissingWind.h"
#include "building/lateral/FindingCode.h"
#include "building/lateral/GeneratedLoads.h"
#include "building/review/ReviewSteps.h"
#include "building/review/RoofUplift.h"
#include "common/units/AreaLoads.h"
#include "common/units/Lengths.h"
#include "common/units/Tolerances.h"

namespace {

// Warns of exterior walls without wind on their cladding, which happens if loads are
// generated only for some levels or sides.
void TellOfBareCladding(LateralRun& run) {
  constexpr std::array<float, 2> none{};
  bool noWind = false, noSuction = false;
  for (int index = 0; index < run.structure.walls.GetSize(); ++index) {
    const WShearWall& wall = *run.structure.walls.GetAt(index);
    const int line = run.GetLineOf(index);
    if (line < 0 || wall.IsInterior() || !wall.IsShearWall()) continue;
    const auto& [suction, largest] = run.results.At(line, wall.level).claddingPressure;
    noWind |= largest == none;
    noSuction |= largest != none && suction == none;
  }
  if (noWind) run.Warn({.code = FindingCode::CladdingWithoutWind});
  if (noSuction) run.Warn({.code = FindingCode::CladdingWithoutSuction});
}

// Warns if there are no wind loads or no seismic loads: a building may pass only because one of them is missing.
void TellOfMissingForces(LateralRun& run) {
  const WLoadArray& loads = run.structure.loads;
  if (!run.input.features.holddowns) return;  // rules for braced walls need no loads
  const auto tellWithout = [&](WLoadType kind, FindingCode code) {
    // Loads that generation should have made, but didn't, are reported as a failure elsewhere.
    if (loads.HasLoadType(kind) || run.structure.generation.missing[static_cast<size_t>(kind)]) return;
    run.Warn({.code = code});
  };
  tellWithout(WLoadType::WindShear, FindingCode::WindMissing);
  if (loads.HasLoadType(WLoadType::WindShear)) tellWithout(WLoadType::WindCladding, FindingCode::CladdingWindMissing);
  if (loads.HasLoadType(WLoadType::WindCladding)) TellOfBareCladding(run);
  tellWithout(WLoadType::Seismic, FindingCode::EarthquakesMissing);
}

// Warns of lines without any force. Generated loads reach all lines, but if forces are
// entered for each line, one is easily forgotten.
void TellOfLinesWithoutForce(LateralRun& run) {
  constexpr WDiaphragmMode Flexible = WDiaphragmMode::Flexible;
  const float least = ToInternalForce(1, Imperial, Scale::Pound);
  for (const WLoadType kind : {WLoadType::WindShear, WLoadType::Seismic}) {
    const WForceGroup group = kind == WLoadType::Seismic ? WForceGroup::Seismic : WForceGroup::Wind;
    if (!run.structure.loads.HasLoadType(kind) || HasGenerated(run.structure, kind) || !run.IsAnalysed(group, Flexible))
      continue;
    for (int level = 1; level <= run.GetLevelCount(); ++level)
      for (const int direction : {0, 1})
        for (const int line : FindResistingLines(run, direction, level, group)) {
          const auto isLoaded = [&](DesignRow row) {
            return GetGroup(row) == group && std::abs(run.results.At(line, level).force(row, Flexible)) >= least;
          };
          if (std::ranges::none_of(DesignRows, isLoaded))
            run.Warn(
                {.code = FindingCode::LineNotReached, .level = level, .line = line, .subject = GetLoadKindName(kind)});
        }
  }
}

// Returns the shear lines below a roof on which uplift was entered. `across`: the axis perpendicular to these lines.
std::vector<int> FindLiftedLines(const LateralRun& run, const WBlock& block, int across) {
  const int along = 1 - across;
  const WPoint &low = block.GetLow(), &high = block.GetHigh();
  const float slack = GetMostFromSide();
  const auto lifts = [&](const WLoad* load) {
    return load->GetLoadType() == WLoadType::WindUplift && load->GetLevel() == block.GetTopStoreyIndex() &&
           (load->GetLineOrientation() == WLineOrientation::ConstantX) == (across == 0) &&
           load->GetConstant() > low[across] - slack && load->GetConstant() < high[across] + slack &&
           std::max(load->GetStart(), load->GetEnd()) > low[along] + slack && load->GetStart() < high[along] - slack;
  };
  std::vector<int> lines;
  for (int line = 0; line < std::ssize(run.loads.lines); ++line)
    if (std::ranges::any_of(run.loads.lines[static_cast<size_t>(line)].forces, lifts)) lines.push_back(line);
  return lines;
}

// True if uplift acts on two parallel walls below the roof, since trusses and rafters pull at both of their ends.
bool IsLifted(const LateralRun& run, const WBlock& block) {
  return std::ranges::any_of(std::array{0, 1},
                             [&](int across) { return FindLiftedLines(run, block, across).size() > 1; });
}

// Returns the line on the other side of a roof if uplift was entered on one side only; otherwise -1.
int FindLineWithoutUplift(const LateralRun& run, const WBlock& block) {
  for (const int across : {1, 0}) {
    const std::vector<int> lifted = FindLiftedLines(run, block, across);
    if (lifted.size() != 1) continue;
    const float low = block.GetLow()[across], high = block.GetHigh()[across];
    const WShearLine& known = run.structure.lines[static_cast<size_t>(lifted.front())];
    const float other = known.GetConstant() - low < high - known.GetConstant() ? high : low;
    for (const int line : run.GetLines(GetDirection(known.GetOrientation())))
      if (line != lifted.front() && !run.GetWalls(line, block.GetTopStoreyIndex()).empty() &&
          std::abs(run.structure.lines[static_cast<size_t>(line)].GetConstant() - other) < GetMostFromSide())
        return line;
  }
  return -1;
}

// Warns of roofs for which no uplift was entered, and says how large it is if the wind of the site is known. Programs
// that design hold-downs don't generate uplift, so without an entry the hold-downs are designed without it. If some
// roofs have uplift, names those that lack it.
void TellOfRoofUplift(LateralRun& run) {
  constexpr WLoadType Uplift = WLoadType::WindUplift;
  const WLoadArray& loads = run.structure.loads;
  if (!run.input.features.holddowns || !loads.HasLoadType(WLoadType::WindShear) ||
      HasGenerated(run.structure, Uplift) ||
      std::ranges::all_of(run.structure.blocks, [&](const WBlock* block) { return IsLifted(run, *block); }))
    return;
  const bool entered = std::ranges::any_of(run.loads.lines, [](const RunLoads::Line& line) {
    return std::ranges::any_of(line.forces, [](const WLoad* load) { return load->GetLoadType() == Uplift; });
  });
  if (!entered) {
    const float uplift = IsWindKnown(run) ? GetRoofUplift(run.structure, run.Settings()) : 0;
    if (uplift <= 0) return run.Warn({.code = FindingCode::UpliftMissing, .detail = FindingDetail::NotKnown});
    return run.Warn({.code = FindingCode::UpliftMissing, .values = {uplift}, .detail = FindingDetail::AllRoofs});
  }
  for (int index = 0; index < run.structure.blocks.GetSize(); ++index) {
    const WBlock& block = *run.structure.blocks.GetAt(index);
    if (!IsLifted(run, block))
      run.Warn({.code = FindingCode::UpliftMissing,
                .level = block.GetTopStoreyIndex(),
                .line = FindLineWithoutUplift(run, block),
                .values = {GetRoofUplift(run.structure, run.Settings(), index)},
                .subject = block.name});
  }
}

// Warns that wind on parapets is left out, since parapets can't be drawn. One of 3 ft may catch more wind than the
// storey below. Users who enter wind loads themselves know about this.
void TellOfParapets(LateralRun& run) {
  const auto isEntered = [](const WLoad* load) {
    return load->GetLoadType() == WLoadType::WindShear && load->GetOrigin() == WLoadOrigin::Entered;
  };
  if (HasGenerated(run.structure, WLoadType::WindShear) &&
      std::ranges::any_of(run.structure.blocks, &WBlock::IsFlatRoof) &&
      std::ranges::none_of(run.structure.loads, isEntered))
    run.Warn({.code = FindingCode::ParapetsLeftOut});
}

// NBC 4.1.7.9: warns that wind on a part of the building is left out, which may cause torsion. From the 2020 edition on
// it is a load case. With flexible diaphragms, the full wind gives each line as much force.
void TellOfWindOnAPart(LateralRun& run) {
  const LayoutDesignSettings& settings = run.Settings();
  if (run.canada && !settings.IsEnvelope() && !settings.HasWindCases() && !run.structure.flexibleAnalysis &&
      run.structure.loads.HasLoadType(WLoadType::WindShear))
    run.Warn({.code = FindingCode::PartialWindLeftOut});
}

// Warns if the lowest storey stands high above the ground, as if the concrete storey below hadn't been drawn.
// Seismic loads are calculated as if the ground were at the lowest storey. In the US there may be cripple walls
// below it, which fail first in strong earthquakes.
void TellOfStoreyBelow(LateralRun& run) {
  const WStorey& lowest = run.structure.GetStorey(1);
  const float foundation = lowest.elevation - lowest.floorDepth;
  constexpr int categoryD = 3;
  const bool onCrippleWalls = !run.canada && run.seismicCategory >= categoryD;
  const float most = onCrippleWalls ? Inches(36) : ToInternalLength(2, Metric, Scale::Metre);
  if (HasGenerated(run.structure, WLoadType::Seismic) && foundation > most + DefaultTolerance)
    run.Warn({.code = FindingCode::StoreyBelowFoundation, .values = {foundation}});
}

// Reports negative uplift and negative seismic loads as failures. Forms refuse them, but files may contain them.
void TellOfNegativeLoads(LateralRun& run) {
  const auto tell = [&](bool (*isNegative)(const WLoad&), FindingCode code) {
    const auto hasAny = [&](const WLoadArray& loads) {
      return std::ranges::any_of(
          loads, [&](const WLoad* load) { return load->GetOrigin() == WLoadOrigin::Entered && isNegative(*load); });
    };
    if (hasAny(run.structure.loads) ||
        std::ranges::any_of(run.structure.walls, [&](const WShearWall* wall) { return hasAny(wall->loads); }))
      run.Fail({.code = code});
  };
  tell(IsNegativeUplift, FindingCode::UpliftNegative);
  tell(IsNegativeEarthquake, FindingCode::EarthquakesNegative);
}

}  // namespace

void TellOfMissingLoads(LateralRun& run) {
  TellOfMissingForces(run);
  TellOfLinesWithoutForce(run);
  TellOfRoofUplift(run);
  TellOfParapets(run);
  TellOfWindOnAPart(run);
  TellOfStoreyBelow(run);
  TellOfNegativeLoads(run);
}

// Reports a failure if a wall is so heavy that its weight must include masonry veneer. Some users enter veneer with the
// weight of the wall, since it adds to the mass in earthquakes. But it stands on the foundation and holds no wall down.
// Wood walls without veneer weigh at most half of the limit used here.
void RefuseVeneerOnWalls(LateralRun& run) {
  const float heaviest = Psf(30);
  if (!run.input.features.holddowns) return;
  for (const WLoad* load : run.structure.loads) {
    if (load->GetOrigin() != WLoadOrigin::Generated || load->GetSourceKind() != WLoadSource::WallOnLine) continue;
    const auto isOfWood = [&](const WShearWall* wall) {
      return !wall->IsProprietary() && wall->level == load->GetLevel() && wall->GetStoreyWallIndex() == load->GetFace();
    };
    if (std::ranges::none_of(run.structure.walls, isOfWood)) continue;
    const float weight = load->GetMagnitude(WLoadEnd::Start) / run.structure.GetStorey(load->GetLevel()).height;
    if (weight > heaviest) run.Fail({.code = FindingCode::VeneerOnWalls, .values = {weight}});
  }
}
