#include "layoutapp/choices/loads/LoadPlaces.h"

#include <algorithm>

#include "building/lines/LineQueries.h"
#include "building/walls/WallFraming.h"
#include "common/units/Tolerances.h"
#include "platform/core/Text.h"

namespace {

constexpr const char* FaceNames[] = {"north", "east", "south", "west"};

WShearLinePlace GetLinePlace(const WStructure& structure, int line, int level) {
  const WShearLine& shearLine = structure.lines.at(line);
  WShearLinePlace place;
  place.orientation = shearLine.GetOrientation();
  place.constant = shearLine.GetConstant();
  place.faceConstants = {shearLine.GetConstant(), shearLine.farCoordinate};
  place.forceConstants.fill(shearLine.GetConstant());
  bool found = false;
  for (const int index : shearLine.walls) {
    const WShearWall& wall = *structure.walls.GetAt(index);
    if (wall.level != level) continue;
    const WLine base = wall.GetBaseLine();
    place.start = found ? std::min(place.start, base.GetStart()) : base.GetStart();
    place.end = found ? std::max(place.end, base.GetEnd()) : base.GetEnd();
    if (place.face == WFaceIndex::None) place.face = wall.GetStoreyWallIndex();
    found = true;
  }
  if (!found) place.start = shearLine.GetStart(), place.end = shearLine.GetEnd();
  place.forceStart = place.start, place.forceEnd = place.end;
  return place;
}

}  // namespace

WLoadListing GetLoadListing(const LayoutContent& content) {
  const LayoutDesignSettings& settings = content.settings.design;
  WLoadListing listing{
      .windMethod = settings.windMethod, .codeYear = settings.nbcEdition, .partialLoads = settings.windCase == 1};
  for (const WBlock* block : content.structure.blocks) listing.blockNames.push_back(block->name);
  return listing;
}

bool ActsOnFace(const WLoad& load) {
  return load.GetForceKind() == WForceKind::Intensity &&
         (load.GetLoadType() == WLoadType::WindShear || load.GetLoadType() == WLoadType::Seismic);
}

int FindLineAtLoad(const WStructure& structure, const WLoad& load) {
  const int line = FindLineOfPlane(structure.lines, structure.walls, load.GetLineOrientation(), load.GetConstant());
  return line != -1 && GetDistance(structure.lines[line], load.GetConstant()) <= DefaultTolerance ? line : -1;
}

std::string DescribeLoadPlace(const WStructure& structure, const WLoad& load) {
  const int line = FindLineAtLoad(structure, load);
  const bool onFace = ActsOnFace(load) && load.GetFace() != WFaceIndex::None;
  return Format("%s on %s, level %d", load.GetForceKind() == WForceKind::LineForce ? "Force" : "Load",
                onFace       ? Format("the %s face", FaceNames[static_cast<int>(load.GetFace())])
                : line == -1 ? "no shear line"
                             : "line " + structure.lines[line].name,
                load.GetLevel());
}

void PlaceOnShearLine(const WStructure& structure, WLoad& load, int line, bool setExtent) {
  if (line < 0 || line >= std::ssize(structure.lines)) return;
  const WShearLinePlace place = GetLinePlace(structure, line, load.GetLevel());
  load.SetFromShearLine(place, setExtent);
  // In the program that frames buildings, SetFromShearLine() doesn't change where the load starts and ends. So the load
  // may reach beyond the line, and is shortened here.
  const bool isBeyond =
      load.GetStart() < place.start - DefaultTolerance || load.GetEnd() > place.end + DefaultTolerance;
  if (!setExtent || !isBeyond || load.GetForceKind() != WForceKind::Intensity) return;
  load.SetStart(place.start);
  load.SetEnd(place.end);
}

bool CutToWalls(const WStructure& structure, WLoad& load) {
  const int line = FindLineAtLoad(structure, load);
  if (line == -1) return true;  // loads on skew walls lie on no shear line
  const auto isOnLevel = [&](int wall) { return structure.walls.GetAt(wall)->level == load.GetLevel(); };
  if (std::ranges::none_of(structure.lines[line].walls, isOnLevel)) return false;
  const WShearLinePlace place = GetLinePlace(structure, line, load.GetLevel());
  if (load.GetDistribution() == WDistribution::Point)
    return std::clamp(load.GetStart(), place.start, place.end) == load.GetStart();
  const float start = std::max(load.GetStart(), place.start), end = std::min(load.GetEnd(), place.end);
  if (end - start <= DefaultTolerance) return false;
  const float atStart = load.GetMagnitudeAt(start), atEnd = load.GetMagnitudeAt(end);
  load.SetStart(start);
  load.SetEnd(end);
  load.SetMagnitudes(atStart, atEnd);
  return true;
}

void PlaceOnFace(const WStructure& structure, WLoad& load, WFaceIndex face, bool setExtent) {
  if (face != WFaceIndex::None)
    load.PlaceOnLine(structure.GetStorey(load.GetLevel()).faces[static_cast<size_t>(face)], face, setExtent);
}

void PlaceOnRoof(const WBlock& block, WLoad& load, WFaceIndex side, bool setExtent) {
  if (side == WFaceIndex::None) return;
  const WBlock::PlanExtent extent = block.GetExtentAlong(side);
  WLine eave;
  eave.Set(Axis(side) == 0 ? WLineOrientation::ConstantY : WLineOrientation::ConstantX, block.GetSideCoordinate(side),
           extent.start, extent.end);
  load.PlaceOnLine(eave, side, setExtent);
}

void PlaceOnWall(const WStructure& structure, WLoad& load, int wall) {
  const WShearWall* found = structure.walls[wall];
  if (!found) return;
  WLine line = found->GetBaseLine();
  // Loads of a skew wall are stored as if the wall ran along x.
  if (found->GetOrientation() == WLineOrientation::Skew) {
    line = WLine();
    line.Set(WLineOrientation::ConstantY, GetLoadedPlane(*found), found->GetStart(), found->GetEnd());
  }
  load.PlaceOnLine(line, found->GetStoreyWallIndex(), true);
}
