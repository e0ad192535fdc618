#include "building/overturning/WallEndForces.h"

#include <algorithm>
#include <cmath>

#include "building/lateral/Overstrength.h"
#include "building/overturning/AnchorForces.h"
#include "building/site/WSeismicSite.h"
#include "common/units/Tolerances.h"
#include "common/units/Units.h"

namespace {

class ForceFinder {
 public:
  ForceFinder(const BuildingDesignResults& results, const LayoutDesignSettings& settings)
      : results_(results),
        structure_(*results.structure),
        settings_(settings),
        category_(WSeismicSite(structure_.site, settings).GetDesignCategory()) {}

  void Add(int direction, DesignRow row, WDiaphragmMode diaphragm, std::vector<WallEndForces>& found) const {
    WallEndForces ends{.direction = direction, .row = row, .diaphragm = diaphragm};
    LoadsOnWalls pull;
    for (size_t line = 0; line < results_.loads.lines.size(); ++line) {
      if (GetDirection(structure_.lines[line].GetOrientation()) != direction) continue;
      int level = 0;
      for (const LevelAnchorage& anchorage : results_.loads.lines[line].anchorage) {
        const AnchoredForces& forces = anchorage.Get(row, diaphragm, AnchorageUse::Strength);
        ++level;
        for (const AnchorPlace& place : forces.places) AddEnd(place, ends);
        for (const SpreadLoad& load : forces.spread) AddPull(load, structure_.lines[line], level, ends, pull);
      }
    }
    if (ends.forces.empty()) return;
    ends.vertical = GetVerticalShare(ends);
    found.push_back(ends);
    if (!pull.empty()) found.push_back(WithPull(ends, pull));
  }

 private:
  WMemberLoadType GetType(const WallEndForces& ends) const {
    return IsSeismic(ends.row) ? WMemberLoadType::Seismic : WMemberLoadType::Wind;
  }
  float GetLoadFactor(const WallEndForces& ends) const {
    return IsSeismic(ends.row) ? settings_.seismicLoadFactor : settings_.windLoadFactor;
  }
  bool HasOverstrength(const WallEndForces& ends) const { return IsUSA() && IsSeismic(ends.row) && category_ > 0; }
  // Returns the overstrength factor divided by the redundancy factor. By ASCE 7 12.3.4.1 the redundancy factor doesn't
  // apply together with overstrength. But the forces have already been multiplied by it, so it is divided out here.
  float GetOverstrength(const WallEndForces& ends) const {
    if (!HasOverstrength(ends)) return 1;
    return GetOverstrengthFactor(structure_.site.seismic.system, ends.diaphragm) /
           std::max(results_.redundancy(ends.direction, ends.diaphragm), 1.0f);
  }
  float GetVerticalShare(const WallEndForces& ends) const {
    // ASCE 7 12.4.2.2: there is no vertical seismic load in categories A and B, which come before `categoryC`.
    constexpr int categoryC = 2;
    if (!HasOverstrength(ends) || category_ < categoryC || settings_.designCode == LateralCode::UBC) return 0;
    return 0.2f * GetDesignSDS(structure_, settings_, ends.direction);
  }

  void AddEnd(const AnchorPlace& place, WallEndForces& ends) const {
    if (place.IsPost() || IsNearZero(place.overturning.own)) return;
    const WShearWall& wall = *structure_.walls.GetAt(place.wall);
    const double at = place.position - wall.GetStart(), unfactored = -place.overturningFactor / GetLoadFactor(ends);
    const auto force = [&](double value) { return CarriedLoad::Force("wall " + wall.name, GetType(ends), at, value); };
    AddCarriedLoad(ends.forces[place.wall], force(place.overturning.own * unfactored));
    AddCarriedLoad(ends.strong[place.wall], force(place.asStrongAsWall.own * unfactored * GetOverstrength(ends)));
  }

  // Adds `load` to `pull` if it is the upward pull of a perforated wall on this level. The forces
  // of a level also contain the pull of perforated walls above. It isn't added again here, since
  // each wall gets its pull on its own level.
  void AddPull(const SpreadLoad& load, const WShearLine& line, int level, const WallEndForces& ends,
               LoadsOnWalls& pull) const {
    if (load.kind != SpreadLoad::Kind::Shear) return;
    for (const int index : line.walls) {
      const WShearWall& wall = *structure_.walls.GetAt(index);
      const float from = load.start - wall.GetStart(), to = load.end - wall.GetStart();
      if (wall.level != level || wall.type != WallType::Perforated ||
          !AreEqual(wall.GetPlaneCoordinate(), load.plane) || from < -DefaultTolerance ||
          to > wall.GetLength() + DefaultTolerance)
        continue;
      const double force = -load.atStart / GetLoadFactor(ends);
      AddCarriedLoad(pull[index], CarriedLoad::Line("wall " + wall.name, GetType(ends), from, to, force, force));
    }
  }
  WallEndForces WithPull(WallEndForces ends, const LoadsOnWalls& pull) const {
    ends.pulling = true;
    for (const auto& [wall, loads] : pull)
      for (CarriedLoad load : loads) {
        AddCarriedLoad(ends.forces[wall], load);
        load.first = load.last = load.first * GetOverstrength(ends);
        AddCarriedLoad(ends.strong[wall], load);
      }
    return ends;
  }

  const BuildingDesignResults& results_;
  const WStructure& structure_;
  const LayoutDesignSettings& settings_;
  const int category_;
};

}  // namespace

std::vector<WallEndForces> FindWallEndForces(const BuildingDesignResults& results,
                                             const LayoutDesignSettings& settings) {
  std::vector<WallEndForces> found;
  if (!results.structure) return found;
  const ForceFinder finder(results, settings);
  for (int direction = 0; direction < Directions; ++direction)
    for (const DesignRow row : DesignRows)
      for (const WDiaphragmMode diaphragm : Diaphragms) finder.Add(direction, row, diaphragm, found);
  return found;
}
