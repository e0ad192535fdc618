// Loads that nobody generated or entered, or that can't be meant as they were.
#include <algorithm>
#include <array>
#include <cmath>

#include "building/generation/wind/MissingWind.h"
#include "building/lateral/DesignSteps.h"
#include "building/lateral/GeneratedLoads.h"
#include "building/lateral/StepFunctions.h"
#include "common/units/AreaLoads.h"
#include "common/units/Lengths.h"
#include "common/units/Tolerances.h"

namespace {

// Where loads are generated for some levels or sides alone.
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

// Whoever generates loads for one of them alone has a building that passes without the other.
void TellOfMissingForces(LateralRun& run) {
  const WLoadArray& loads = run.structure.loads;
  if (!run.input.features.holddowns) return;  // by rules that ask for no loads
  const auto tellWithout = [&](WLoadType kind, FindingCode code) {
    if (loads.HasLoadType(kind) || run.structure.generation.missing[static_cast<size_t>(kind)]) return;  // a failure
    run.Warn({.code = code});
  };
  tellWithout(WLoadType::WindShear, FindingCode::WindMissing);
  if (loads.HasLoadType(WLoadType::WindShear)) tellWithout(WLoadType::WindCladding, FindingCode::CladdingWindMissing);
  if (loads.HasLoadType(WLoadType::WindCladding)) TellOfBareCladding(run);
  tellWithout(WLoadType::Seismic, FindingCode::EarthquakesMissing);
}

// Generated loads reach all lines. Of forces that are entered for each line one is easily forgotten.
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

// How far a wall may be from the side of its block.
float GetMostFromSide() {
  return Inches(24);
}

// Shear lines below a roof on which uplift was entered. `across`: the axis on which they have their places.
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

// Its trusses and rafters pull at both of their ends: at two parallel walls.
bool IsLifted(const LateralRun& run, const WBlock& block) {
  return std::ranges::any_of(std::array{0, 1},
                             [&](int across) { return FindLiftedLines(run, block, across).size() > 1; });
}

// Where uplift was entered on one side of a roof alone, the line on the other side; else -1.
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

// Generation makes none for a design, and what is not entered pulls at no hold-down. Who has entered some learns what
// is still missing.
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
  if (!entered) return run.Warn({.code = FindingCode::UpliftMissing, .detail = FindingDetail::AllRoofs});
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

// A parapet of 3 ft may catch more wind than the storey below it, and none can be drawn. Who enters wind on a face of
// his own knows it.
void TellOfParapets(LateralRun& run) {
  const auto isEntered = [](const WLoad* load) {
    return load->GetLoadType() == WLoadType::WindShear && load->GetOrigin() == WLoadOrigin::Entered;
  };
  if (HasGenerated(run.structure, WLoadType::WindShear) &&
      std::ranges::any_of(run.structure.blocks, &WBlock::IsFlatRoof) &&
      std::ranges::none_of(run.structure.loads, isEntered))
    run.Warn({.code = FindingCode::ParapetsLeftOut});
}

// NBC 4.1.7.9: the wind may miss a part of the building and turn it, which from the edition of 2020 on is a load case.
// Flexible diaphragms give each line as much from the full wind.
void TellOfWindOnAPart(LateralRun& run) {
  const LayoutDesignSettings& settings = run.Settings();
  if (run.canada && !settings.IsEnvelope() && !settings.HasWindCases() && !run.structure.flexibleAnalysis &&
      run.structure.loads.HasLoadType(WLoadType::WindShear))
    run.Warn({.code = FindingCode::PartialWindLeftOut});
}

// As wooden storeys on one of concrete are drawn: the ground is taken to shake them there. In the US a lower one
// may be that of cripple walls, which fail first where earthquakes are strong.
void TellOfStoreyBelow(LateralRun& run) {
  const WStorey& lowest = run.structure.GetStorey(1);
  const float foundation = lowest.elevation - lowest.floorDepth;
  constexpr int categoryD = 3;
  const bool onCrippleWalls = !run.canada && run.seismicCategory >= categoryD;
  const float most = onCrippleWalls ? Inches(36) : ToInternalLength(2, Metric, Scale::Metre);
  if (HasGenerated(run.structure, WLoadType::Seismic) && foundation > most + DefaultTolerance)
    run.Warn({.code = FindingCode::StoreyBelowFoundation, .values = {foundation}});
}

// Forms refuse them, files may hold them.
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

// Earthquakes shake masonry veneer with the walls, so it is entered with their weight. But it stands on the foundation,
// and none of it holds a wall down. Without it wooden walls weigh up to half of this limit.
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
