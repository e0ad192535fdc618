#include "building/lateral/LateralRun.h"

#include "building/site/SiteWind.h"
#include "building/site/WSeismicSite.h"
#include "building/structure/GableHeight.h"
#include "building/structure/PieceRulesOnLine.h"
#include "common/units/Units.h"

namespace {
BuildingDesignResults StartResults(const WStructure& structure, const LayoutDesignSettings& settings) {
  const auto designed = std::make_shared<WStructure>(structure);
  // A force-transfer wall without openings is designed as a segmented one, with the usual reduction for its
  // slenderness. So is a perforated wall by the UBC, which has no such walls.
  const bool ubc = IsUSA() && settings.designCode == LateralCode::UBC;
  for (WShearWall* wall : designed->walls) {
    const bool asSegments =
        wall->type == WallType::ForceTransfer ? wall->openings.empty() : ubc && wall->type == WallType::Perforated;
    if (asSegments) wall->type = WallType::Segmented;
  }
  BuildingDesignResults results;
  results.structure = designed;
  return results;
}
}  // namespace

LateralRun::LateralRun(const WStructure& structure, const DesignInput& input, WProgress& progress)
    : results(StartResults(structure, input.settings.design)),
      structure(*results.structure),
      outlines(FindOutlines(structure)),
      input(input),
      progress(progress),
      canada(IsCanada()),
      seismicCategory(WSeismicSite(this->structure.site, input.settings.design, input.seismicRun).GetDesignCategory()) {
  const size_t levels = static_cast<size_t>(std::max(this->structure.GetLevelCount(), 0));
  results.storeys.resize(levels);
  results.lines.resize(this->structure.lines.size());
  for (LineResults& line : results.lines) {
    line.levels.resize(levels);
    line.torsion.resize(levels);
  }
  results.walls.resize(static_cast<size_t>(this->structure.walls.GetSize()));
  for (WallResults& wall : results.walls) wall.rigidityFactors.Fill(1);
  linesOfWalls_.assign(results.walls.size(), -1);
  for (const WShearLine& line : this->structure.lines) {
    for (const int wall : line.walls)
      if (int& own = linesOfWalls_.at(static_cast<size_t>(wall)); own < 0) own = static_cast<int>(stretches_.size());
    std::vector<Stretch>& own = stretches_.emplace_back();
    for (int level = 0; level <= static_cast<int>(levels) + 1; ++level) own.push_back(MakeStretch(line, level));
  }
}

LateralRun::Stretch LateralRun::MakeStretch(const WShearLine& line, int level) const {
  Stretch stretch;
  double moment = 0, length = 0;
  for (const int index : line.walls) {
    const WShearWall& wall = *structure.walls.GetAt(index);
    if (wall.level != level) continue;
    stretch.walls.push_back(index);
    if (!wall.IsShearWall()) continue;
    stretch.shearWalls.push_back(index);
    moment += static_cast<double>(wall.GetPlaneCoordinate()) * wall.GetLength();
    length += wall.GetLength();
  }
  stretch.location = length > 0 ? static_cast<float>(moment / length) : line.GetConstant();
  return stretch;
}

const LateralRun::Stretch& LateralRun::GetStretch(int line, int level) const {
  const std::vector<Stretch>& levels = stretches_.at(static_cast<size_t>(line));
  return level < 0 || level >= std::ssize(levels) ? levels.front() : levels[static_cast<size_t>(level)];
}

bool LateralRun::IsAnalysed(WForceGroup group, WDiaphragmMode diaphragm) const {
  return diaphragm == WDiaphragmMode::Rigid ? structure.rigidAnalysis && results.rigidPossible[group]
                                            : structure.flexibleAnalysis;
}

std::vector<int> LateralRun::GetLines(int direction) const {
  std::vector<int> found;
  for (int line = 0; line < static_cast<int>(structure.lines.size()); ++line)
    if (structure.lines[line].GetOrientation() == GetLineOrientation(direction)) found.push_back(line);
  return found;
}

float LateralRun::GetGableHeight(const WShearWall& wall, float start, float end, bool inWind) const {
  const auto [known, isNew] = gables_.try_emplace({&wall, start, end, inWind});
  if (isNew) known->second = ::GetGableHeight(structure, wall, start, end, inWind);
  return known->second;
}

PieceRules LateralRun::GetPieceRules(int line, int level) const {
  const int category = GetWallCategory(structure.site, Settings(), seismicCategory);
  return ::GetPieceRules(structure, Settings(), category, line, level);
}

void LateralRun::Fail(RunFinding finding) {
  finding.severity = RunFinding::Severity::Failure;
  AddFinding(results.findings, std::move(finding));
}

void LateralRun::Warn(RunFinding finding) {
  finding.severity = RunFinding::Severity::Warning;
  AddFinding(results.findings, std::move(finding));
}

bool HasTightShears(const LateralRun& run, HolddownState holddowns) {
  return run.now.lastCycle && (run.now.finalPass || holddowns == HolddownState::Tight) &&
         run.Settings().distribution == ForceSharing::ByStiffness;
}

float ToDeflectionLevel(const LateralRun& run, WForceGroup group, float value, float redundancy) {
  const LayoutDesignSettings& settings = run.Settings();
  if (group == WForceGroup::Seismic) return run.canada ? value : value / settings.seismicLoadFactor / redundancy;
  if (!run.canada) return value / settings.windLoadFactor;
  const Importance importance = run.structure.site.general.importance;
  return value * GetWindImportance(importance, LimitState::Service) /
         (settings.windLoadFactor * GetWindImportance(importance, LimitState::Ultimate));
}
