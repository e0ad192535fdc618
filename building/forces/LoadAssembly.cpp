// Assigns the loads of the model to faces and shear lines, and merges them into load profiles.
#include "building/forces/LoadAssembly.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <set>
#include <tuple>

#include "building/forces/ForceSteps.h"
#include "building/forces/LineForces.h"
#include "building/lateral/FindingCode.h"
#include "building/lateral/PartialWind.h"
#include "building/lines/LineQueries.h"
#include "building/walls/WallFraming.h"
#include "common/geometry/PlanSegments.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"

namespace {
// True if a load may be at any distance from its line. Loads that were entered on a line stay behind when its walls are
// moved, so a large distance is an error. Masses count wherever they are, since seismic loads are made from them.
bool BelongsAnywhere(const WLoad& load) {
  if (load.GetLoadType() == WLoadType::BuildingMass) return true;
  const bool entered = load.GetOrigin() == WLoadOrigin::Entered && load.GetExtentKind() != WExtentKind::RoofPanel;
  return !entered && !IsLateral(load.GetLoadType()) && load.GetLoadType() != WLoadType::WindCladding;
}

bool ActsInAny(const WLoad& load, std::vector<LateralLoadCase> cases) {
  return std::any_of(cases.begin(), cases.end(), [&](LateralLoadCase& which) {
    which.diaphragm = load.GetDiaphragm() == WDiaphragmMode::Rigid ? WDiaphragmMode::Rigid : WDiaphragmMode::Flexible;
    return ActsIn(load, which);
  });
}

// Returns the directions in which wind meets a roof slope. The envelope methods assume one ridge, but wind may meet the
// slopes of one block and the gables of another. Both loads then act together, although their patterns differ.
std::array<bool, Directions> FindSlopesMet(const WStructure& structure) {
  std::array<bool, Directions> met{};
  for (const WLoad* load : structure.loads)
    if (IsLateral(load->GetLoadType()) && load->GetPattern() == WLoadPattern::A1)
      met[static_cast<size_t>(GetForceDirection(*load))] = true;
  return met;
}

// Splits the uplift of a flat roof in two halves for the walls on opposite sides, since the generated load is all on
// one side. Returns nothing for other loads.
std::vector<std::unique_ptr<WLoad>> ShareFlatRoof(const WStructure& structure, const WLoad& load) {
  const bool generated = load.GetOrigin() == WLoadOrigin::Generated && load.GetExtentKind() == WExtentKind::RoofPanel;
  const WBlock* block = generated ? structure.blocks[load.GetBlockIndex()] : nullptr;
  if (load.GetLoadType() != WLoadType::WindUplift || load.GetFace() == WFaceIndex::None || !block ||
      !block->IsFlatRoof())
    return {};
  std::vector<std::unique_ptr<WLoad>> halves;
  const Side side = load.GetFace();
  for (const Side each : {side, Opposite(side)}) {
    WLoad& half = *halves.emplace_back(load.Clone());
    half.SetMagnitudes(load.GetMagnitude(WLoadEnd::Start) / 2, load.GetMagnitude(WLoadEnd::End) / 2);
    half.SetConstant(block->GetSideCoordinate(each));
  }
  return halves;
}

WLoad& AddToLine(RunLoads& loads, int line, const WLoad& load) {
  WLoad& copy = *loads.lines[line].forces.AddCopy(load, true);
  copy.SetStage(WLoadStage::Given);
  return copy;
}
}  // namespace

int FindLineOfLoad(const WStructure& structure, const WLoad& load) {
  return FindLineOfPlane(structure.lines, structure.walls, load.GetLineOrientation(), load.GetConstant());
}

void AssignLoadsTo(RunLoads& loads, const WStructure& structure, const LayoutDesignSettings& settings,
                   RunFindings& findings) {
  const int levels = structure.GetLevelCount();
  loads.faces.resize(static_cast<size_t>(levels));
  loads.lines.resize(structure.lines.size());
  loads.walls.resize(static_cast<size_t>(structure.walls.GetSize()));
  for (int wall = 0; wall < structure.walls.GetSize(); ++wall)
    loads.walls[wall].openings.resize(structure.walls.GetAt(wall)->openings.size());

  const float tolerance =
      IsNearZero(settings.lineTolerance) ? ToInternalLength(40, Imperial, Scale::Foot) : settings.lineTolerance;
  // If all loads have to be generated again, naming single generated loads would only hide that.
  const bool outdated = std::ranges::any_of(findings, [](const RunFinding& finding) {
    return finding.code == FindingCode::LoadsOutdated || finding.code == FindingCode::BuildingChanged;
  });
  const auto lose = [&](FindingCode code, const WLoad& load, float distance) {
    if (outdated && load.GetOrigin() == WLoadOrigin::Generated) return;
    RunFinding finding;
    finding.code = code;
    finding.severity = RunFinding::Severity::Failure;
    finding.level = load.GetLevel();
    finding.values = {load.GetTotal(), distance};
    finding.subject = load.GetName();
    AddFinding(findings, finding);
  };
  const std::array<bool, Directions> slopesMet = FindSlopesMet(structure);
  const auto joinsSlopes = [&](const WLoad& load) {
    return load.GetPattern() == WLoadPattern::B2 && slopesMet[static_cast<size_t>(GetForceDirection(load))];
  };
  const std::set<const WLoad*> withPartialLoads = FindWindWithPartialLoads(structure.loads);
  const auto assign = [&](const WLoad& load) {
    const auto mark = [&](WLoad& copy) {
      if (withPartialLoads.contains(&load)) copy.EditForce().caseLoadMark = true;
    };
    const bool lateral = IsLateral(load.GetLoadType());
    const bool inBuilding = load.GetLevel() >= 1 && load.GetLevel() <= levels;
    if (lateral && !inBuilding) return lose(FindingCode::LoadWithoutLine, load, 0);
    if (lateral && load.GetForceKind() == WForceKind::Intensity && load.GetFace() != WFaceIndex::None) {
      if (!std::ranges::count(GetFaces(GetForceDirection(load)), load.GetFace()))
        return lose(FindingCode::LoadWithoutLine, load, 0);
      RunLoads::Face& face = loads.GetFace(load.GetLevel(), load.GetFace());
      WLoad& copy = *face.all.AddCopy(load, true);
      copy.SetStage(WLoadStage::Given);
      mark(copy);
      if (joinsSlopes(load)) copy.SetPattern(WLoadPattern::A2);
      if (load.GetOrigin() == WLoadOrigin::Generated) face.generated.AddCopy(load, true);
      return;
    }
    if (!lateral && load.GetLineOrientation() == WLineOrientation::Skew) return;  // skew walls are on no shear line
    const int line = FindLineOfLoad(structure, load);
    if (line < 0) return lose(FindingCode::LoadWithoutLine, load, 0);
    const float distance = GetDistance(structure.lines[line], load.GetConstant());
    if (distance > tolerance + GetPlanResolution() && !BelongsAnywhere(load))
      lose(FindingCode::LoadFarFromLines, load, distance);
    mark(AddToLine(loads, line, load));
  };
  for (const WLoad* load : structure.loads) {
    const auto halves = ShareFlatRoof(structure, *load);
    if (halves.empty()) assign(*load);
    for (const auto& half : halves) assign(*half);
  }
  for (int wall = 0; wall < structure.walls.GetSize(); ++wall) {
    const int line = FindLineOfWall(structure.lines, wall);
    for (const WLoad* load : GetLoadsOnLine(*structure.walls.GetAt(wall))) {
      if (line >= 0)
        AddToLine(loads, line, *load);
      else if (IsLateral(load->GetLoadType()))  // only lateral loads need a shear line
        lose(FindingCode::LoadWithoutLine, *load, 0);
    }
  }
  loads.cases = FindLoadCases(loads);
  for (const WLoad* load : structure.loads)
    if (IsLateral(load->GetLoadType()) && !joinsSlopes(*load) &&
        !ActsInAny(*load, loads.cases[GetForceDirection(*load)]))
      lose(FindingCode::LoadWithoutCase, *load, 0);
}

void AssignLoadsToShearLines(LateralRun& run) {
  run.loads = {};
  AssignLoadsTo(run.loads, run.structure, run.Settings(), run.results.findings);
}

// Fails if a load would be lost: it was entered for one kind of diaphragm, only the other kind is analysed, and
// no load was entered for that kind instead.
void FindLoadsOfOtherDiaphragms(LateralRun& run) {
  const auto counts = [&](const WLoad& load) {
    const WForceGroup group = load.GetLoadType() == WLoadType::Seismic ? WForceGroup::Seismic : WForceGroup::Wind;
    return std::ranges::any_of(Diaphragms, [&](WDiaphragmMode diaphragm) {
      return ActsOn(load, diaphragm) && run.IsAnalysed(group, diaphragm);
    });
  };
  for (const WLoad* load : run.structure.loads) {
    const bool ofBoth = ActsOn(*load, WDiaphragmMode::Flexible) && ActsOn(*load, WDiaphragmMode::Rigid);
    if (!IsLateral(load->GetLoadType()) || ofBoth || counts(*load) || load->GetCaseSlot() == WLateralCase::Partial)
      continue;
    const auto standsFor = [&](const WLoad& other) {
      return other.GetLoadType() == load->GetLoadType() && other.GetLevel() == load->GetLevel() &&
             GetForceDirection(other) == GetForceDirection(*load) && counts(other);
    };
    if (!run.structure.loads.FindMatch(standsFor))
      run.Fail({.code = FindingCode::LoadOfOtherDiaphragm,
                .level = load->GetLevel(),
                .values = {std::abs(load->GetTotal())}});
  }
}

namespace {
// Adds a load with the largest pressures of `members`: wind pressures on components and cladding don't add up.
void AddEnvelope(WLoadArray& loads, const WLoadArray& members, WLoadStage stage) {
  WLoad& envelope = *loads.AddCopy(*members.GetAt(0));
  envelope.SetStage(stage);
  for (const WLoad* load : members) {
    if (load->GetBlockIndex() != envelope.GetBlockIndex()) envelope.SetBlockIndex(-1);
    for (WLoadEnd end : {WLoadEnd::Start, WLoadEnd::End})
      if (std::abs(load->GetMagnitude(end)) > std::abs(envelope.GetMagnitude(end)))
        envelope.SetMagnitude(end, load->GetMagnitude(end));
  }
  envelope.SetStart(members.GetExtent().low);
  envelope.SetEnd(members.GetExtent().high);
}
}  // namespace

void AssembleLoads(WLoadArray& loads, const LoadAssembly& what) {
  const auto isOf = [&](const WLoad& load, WLoadStage stage) {
    return load.GetLevel() == what.level && load.GetForceKind() == what.forceKind && load.GetStage() == stage &&
           (what.diaphragm == WDiaphragmMode::Both || load.GetDiaphragm() == what.diaphragm);
  };
  for (int i = loads.GetSize() - 1; i >= 0; --i)
    if (isOf(*loads.GetAt(i), what.to)) loads.DeleteAt(i);
  const auto getGroup = [](const WLoad& load) {
    return std::tuple(load.GetLoadType(), load.GetWindSide(), load.GetCaseSlot(), load.GetPattern(),
                      load.GetDiaphragm(), load.GetForceGroup(), load.GetForce().forceLevel, load.GetWallPartFlag(),
                      load.IsCarried());
  };
  std::map<decltype(getGroup(*loads.GetAt(0))), WLoadArray> groups;
  for (WLoad* load : loads)
    if (isOf(*load, what.from)) groups[getGroup(*load)].AddReference(load);
  for (const auto& [group, members] : groups) {
    if (std::get<0>(group) == WLoadType::WindCladding) {
      AddEnvelope(loads, members, what.to);
      continue;
    }
    WLoadArray lineLoads;
    lineLoads.AppendCopies(members, true);
    lineLoads.ConvertAreaToLineAll();
    for (const WLoad* merged : lineLoads.MergeOverlappingLoads()) loads.AddCopy(*merged)->SetStage(what.to);
  }
}

namespace {
// Adds the load profile of a face in one load case, merged from all loads that act in it.
void AssembleFace(WLoadArray& loads, WFaceIndex face, const LateralLoadCase& which, WDiaphragmMode diaphragm) {
  WLoadArray acting;
  for (WLoad* load : loads) {
    if (load->GetStage() != WLoadStage::Given || !ActsIn(*load, which)) continue;
    const bool exact = load->GetSourceKind() != WLoadSource::LineAbove || BelongsTo(*load, which);
    if (exact) acting.AddReference(load);
  }
  const bool turned = face == WFaceIndex::North || face == WFaceIndex::East;
  const WWindSide side = (which.side == WWindSide::Side1) != turned ? WWindSide::Side1 : WWindSide::Side0;
  for (const WLoad* merged : acting.MergeOverlappingLoads()) {
    WLoad& profile = *loads.AddCopy(*merged);
    profile.SetStage(WLoadStage::Assembled);
    profile.SetSourceKind(WLoadSource::None);
    profile.SetDiaphragm(diaphragm);
    profile.SetWindSide(side);
    profile.SetCaseSlot(which.ownSlot ? which.lateral : WLateralCase::None);
    profile.SetPattern(which.pattern);
  }
}

bool DependsOnDiaphragm(const WLoadArray& loads) {
  return std::any_of(loads.begin(), loads.end(), [](const WLoad* load) {
    return load->GetDiaphragm() == WDiaphragmMode::Flexible || load->GetDiaphragm() == WDiaphragmMode::Rigid;
  });
}
}  // namespace

void AssembleFaceAndLineLoads(LateralRun& run, int level) {
  for (int direction : {0, 1}) {
    for (WFaceIndex face : GetFaces(direction)) {
      WLoadArray& loads = run.loads.GetFace(level, face).all;
      for (int i = loads.GetSize() - 1; i >= 0; --i)
        if (loads.GetAt(i)->GetStage() == WLoadStage::Assembled) loads.DeleteAt(i);
      const bool perDiaphragm = DependsOnDiaphragm(loads);
      for (WDiaphragmMode diaphragm : Diaphragms) {
        if (!perDiaphragm && diaphragm == WDiaphragmMode::Rigid) continue;
        for (const LateralLoadCase& which : GetCases(run, direction, diaphragm))
          AssembleFace(loads, face, which, perDiaphragm ? diaphragm : WDiaphragmMode::Both);
      }
    }
  }
  for (RunLoads::Line& line : run.loads.lines) AssembleLoads(line.forces, {.level = level});
}

void MergeRoofUplift(LateralRun& run) {
  std::map<std::pair<int, WFaceIndex>, WLoadArray> panels;  // uplift loads by block and side
  for (WLoad* load : run.structure.loads)
    if (load->GetLoadType() == WLoadType::WindUplift && load->GetExtentKind() == WExtentKind::RoofPanel)
      panels[{load->GetBlockIndex(), load->GetFace()}].AddReference(load);
  run.loads.roofUplift = {};
  for (const auto& [panel, loads] : panels)
    for (const WLoad* merged : loads.MergeOverlappingLoads()) run.loads.roofUplift.AddCopy(*merged);
}
