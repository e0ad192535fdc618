// Distributes vertical loads to the segments of walls, to openings and to gaps between walls, for the views.
#include "building/overturning/FoundationLoads.h"
#include "building/overturning/OverturningSteps.h"
#include "building/overturning/StandingWalls.h"

namespace {
WLoad& AddPart(WLoadArray& loads, const WLoad& whole, const SpreadLoad& part) {
  WLoad& load = *loads.AddCopy(whole);
  load.SetStart(part.start);
  load.SetEnd(part.end);
  load.SetMagnitudes(part.atStart, part.atEnd);
  load.EditForce().forceLevel = whole.GetForce().forceLevel;
  return load;
}

template <class Give>
void ForEachLine(LateralRun& run, int level, Give&& give) {
  for (int line = 0; line < static_cast<int>(run.structure.lines.size()); ++line)
    give(line, StandingWalls(run, line, level, DesignRow::WindSide1, WDiaphragmMode::Flexible));
}
}  // namespace

void PlaceGravityLoadsOnWalls(LateralRun& run, int level) {
  for (int wall = 0; wall < run.structure.walls.GetSize(); ++wall) {
    if (run.structure.walls.GetAt(wall)->level != level) continue;
    run.loads.walls[wall].gravity = {};
    for (RunLoads::Opening& opening : run.loads.walls[wall].openings) opening.gravity = {};
  }
  ForEachLine(run, level, [&](int line, const StandingWalls& walls) {
    for (const WLoad* load : run.loads.lines[line].forces) {
      const bool vertical = load->GetLoadType() == WLoadType::Dead || load->GetLoadType() == WLoadType::WindUplift ||
                            load->GetLoadType() == WLoadType::Live;
      if (!vertical || load->GetLevel() != level || load->GetStage() != WLoadStage::Given ||
          load->GetForceKind() != WForceKind::Intensity)
        continue;
      const SpreadLoad whole{.plane = load->GetConstant(),
                             .start = load->GetStart(),
                             .end = load->GetDistribution() == WDistribution::Point ? load->GetStart() : load->GetEnd(),
                             .atStart = load->GetMagnitude(WLoadEnd::Start),
                             .atEnd = load->GetMagnitude(WLoadEnd::End)};
      const auto place = [&](const StandingWalls::Region* region, const SpreadLoad& part) {
        if (!region) return;
        RunLoads::Wall& wall = run.loads.walls[region->wall];
        WLoad& placed = AddPart(region->opening ? wall.openings[region->index].gravity : wall.gravity, *load, part);
        placed.SetConstant(region->plane);
        placed.SetSourceKind(region->opening ? WLoadSource::OverOpening : load->GetSourceKind());
      };
      for (const SpreadLoad& part : ReduceAtDoors(run, line, *load, whole)) walls.ForEachPart(part, place);
    }
  });
}

// Stores where the pull of perforated walls on the level above acts on no segment of this level, but
// on an opening or on a gap between walls.
void BuildGapAndOpeningLoads(LateralRun& run, int level) {
  for (int wall = 0; wall < run.structure.walls.GetSize(); ++wall)
    if (run.structure.walls.GetAt(wall)->level == level)
      for (RunLoads::Opening& opening : run.loads.walls[wall].openings) opening.transfer = {};
  for (RunLoads::Line& line : run.loads.lines)
    for (int i = line.gaps.GetSize() - 1; i >= 0; --i)
      if (line.gaps.GetAt(i)->GetLevel() == level) line.gaps.DeleteAt(i);
  if (level == run.GetLevelCount()) return;
  ForEachLine(run, level, [&](int line, const StandingWalls& walls) {
    for (DesignRow row : DesignRows) {
      for (WDiaphragmMode diaphragm : Diaphragms) {
        WLoad pull;
        pull.SetName("Line " + run.structure.lines[line].name);
        pull.SetLoadType(IsSeismic(row) ? WLoadType::Seismic : WLoadType::WindShear);
        pull.SetForceGroup(GetGroup(row));
        pull.SetForceKind(WForceKind::AlongLine);
        pull.SetDistribution(WDistribution::Line);
        pull.SetExtentKind(WExtentKind::ShearLine);
        pull.SetLevel(level);
        pull.SetWindSide(GetSide(row));
        pull.SetDiaphragm(diaphragm);
        pull.SetSourceKind(WLoadSource::OverOpening);
        pull.EditForce().forceLevel = WForceLevel::Design;
        const AnchoredForces& above =
            run.loads.lines[line].anchorage.at(level).Get(row, diaphragm, AnchorageUse::Strength);
        for (const SpreadLoad& load : above.spread) {
          if (load.kind != SpreadLoad::Kind::Shear) continue;
          pull.GetLine().Set(run.structure.lines[line].GetOrientation(), load.plane, load.start, load.end);
          walls.ForEachPart(load, [&](const StandingWalls::Region* region, const SpreadLoad& part) {
            if (!region)
              AddPart(run.loads.lines[line].gaps, pull, part);
            else if (region->opening)
              AddPart(run.loads.walls[region->wall].openings[region->index].transfer, pull, part);
          });
        }
      }
    }
  });
}

// Subtracts the uplift on a wall from its dead loads, for the views.
void SplitShearLineLoads(LateralRun& run) {
  for (RunLoads::Wall& wall : run.loads.walls)
    wall.vertical = SubtractUplift(wall.gravity.FindByStage(WLoadStage::Assembled));
}
