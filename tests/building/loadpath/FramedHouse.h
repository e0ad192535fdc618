#pragma once
// The small building with framing, in a program that designs framing. Use it in a RegionScope of the US.
#include "building/structure/SupportSearch.h"
#include "common/base/SetRevert.h"
#include "common/edition/Program.h"
#include "common/units/RegionScope.h"
#include "tests/building/SmallBuilding.h"

struct FramedHouse : SmallBuilding {
  explicit FramedHouse(int levels = 1) : SmallBuilding(levels) {}

  // Adds a beam at the top of the walls of `level`.
  WMember& AddBeam(const char* name, const WPoint& from, const WPoint& to, int level = 1, int order = 0) {
    const float z = GetCeilingElevation(structure, level);
    WMember& beam = *structure.beams.Add(std::make_unique<WBeam>(WPoint(from.x, from.y, z), WPoint(to.x, to.y, z)));
    beam.data.description = name;
    beam.data.level = level;
    beam.beam->beamOrder = order;
    return beam;
  }
  WMember& AddColumn(const char* name, const WPoint& at, int level = 1) {
    const float z = structure.GetStorey(level).elevation;
    WMember& column = *structure.columns.Add(
        std::make_unique<WColumn>(WPoint(at.x, at.y, z), WPoint(at.x, at.y, GetCeilingElevation(structure, level))));
    column.data.description = name;
    column.data.level = level;
    return column;
  }
  // Adds a joist area with these corners. Its joists run along the side from the first corner to the second.
  WDiaphragm& AddArea(const char* name, const std::vector<WPoint>& corners, int level = 1) {
    WDiaphragm& area = *structure.joistAreas.AddNew();
    WPointArray points(corners.begin(), corners.end());
    for (WPoint& point : points) point.z = structure.storeys.at(level).elevation;
    area.SetPoints(points);
    area.name = area.label = name;
    area.level = level;
    area.referenceEdge = 0;
    area.layout = WJoistLayout::Parallel;
    return area;
  }
  static void AddAreaLoad(WDiaphragm& area, WMemberLoadType type, float pressure) {
    WLoad& load = *area.loads.Add(std::make_unique<WLoad>(WLoadOrigin::Entered));
    load.SetName("Floor");
    load.SetMemberLoadType(type);
    load.SetDistribution(WDistribution::Area);
    load.SetMagnitudes(pressure);
    load.SetJoistArea(&area);
  }

 private:
  const SetRevert<ProgramId> program_{RunningProgram, ProgramId::ShearWalls};
};
