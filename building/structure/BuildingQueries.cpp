#include "building/structure/BuildingQueries.h"

#include <algorithm>

#include "building/blocks/BlockContacts.h"
#include "building/blocks/BlockPieces.h"
#include "building/site/SiteTexts.h"
#include "building/structure/LevelOutline.h"
#include "building/walls/WallQueries.h"
#include "common/settings/layout/LayoutDesignSettings.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"

namespace {

const WStorey* FindStorey(const WStructure& structure, int level) {
  return level >= 1 && level <= structure.GetLevelCount() ? &structure.GetStorey(level) : nullptr;
}

float Feet(float feet) {
  return ToInternalLength(feet, Imperial, Scale::Foot);
}

// Returns the coordinate of a face: that of its wall line or, if the face is open, of the farthest end of the walls
// next to it. If all walls of one orientation stand on one line, only one of the two opposite faces is closed.
float GetFacePlace(const WStructure& structure, const WStorey& storey, Side face) {
  const auto line = storey.faces[face].GetWallLine();
  if (line && line != storey.faces[Opposite(face)].GetWallLine()) return *line;
  const bool high = Sign(face) > 0;
  std::optional<float> place = line;
  for (const Side beside : {Next(face), Previous(face)})
    for (const int index : storey.faces[beside].GetWalls()) {
      const WShearWall& wall = *structure.walls.GetAt(index);
      const float end = high ? wall.GetEnd() : wall.GetStart();
      if (!place || (high ? end > *place : end < *place)) place = end;
    }
  return place.value_or(0);
}

}  // namespace

float GetStoreyHeight(const WStructure& structure, int level) {
  const WStorey* storey = FindStorey(structure, level);
  return storey ? storey->height : ToInternalLength(96, Imperial, Scale::Inch);
}

float GetStoreyElevation(const WStructure& structure, int level) {
  const WStorey* storey = FindStorey(structure, level);
  return storey ? storey->elevation : 0;
}

float GetFloorDepthAbove(const WStructure& structure, int level) {
  const WStorey* above = FindStorey(structure, level + 1);
  return above ? above->floorDepth : 0;
}

float GetHeightToNextFloor(const WStructure& structure, int level, FloorOf floor) {
  // The depth of a floor is stored with the storey that stands on it. Above the
  // top level that storey is the roof level.
  const auto index = static_cast<size_t>(floor == FloorOf::Above ? level : level - 1);
  const float depth = index < structure.storeys.size() ? structure.storeys[index].floorDepth : 0;
  return GetStoreyHeight(structure, level) + depth;
}

float GetHeightInWind(const WStructure& structure, int level) {
  const float above = level < structure.GetLevelCount() ? GetStoreyHeight(structure, level + 1) : 0;
  return GetHeightToNextFloor(structure, level, FloorOf::Above) + (above - GetStoreyHeight(structure, level)) / 2;
}

float GetFloorArea(const WStructure& structure, int level) {
  const std::vector<LevelOutline> outlines = FindOutlines(structure);
  return level >= 1 && level <= std::ssize(outlines) ? outlines[static_cast<size_t>(level - 1)].GetArea() : 0;
}

float GetMinFloorDepth(const WStructure& structure, int level, int other) {
  const int low = std::max(std::min(level, other), 1),
            high = std::min(std::max(level, other), structure.GetLevelCount());
  if (low >= high) return FindStorey(structure, low) ? structure.GetStorey(low).floorDepth : 0;
  float least = std::abs(structure.GetStorey(low + 1).floorDepth);
  for (int i = low + 2; i <= high; ++i) least = std::min(least, std::abs(structure.GetStorey(i).floorDepth));
  return least;
}

float GetFaceDistance(const WStructure& structure, int level, int direction) {
  const WStorey& storey = structure.GetStorey(level);
  const Side high = GetHighSide(direction);
  return std::abs(GetFacePlace(structure, storey, high) - GetFacePlace(structure, storey, Opposite(high)));
}

FaceDistances GetFaceDistances(const WStructure& structure, int direction) {
  FaceDistances distances;
  const int levels = structure.GetLevelCount();
  float sum = 0, weightedSum = 0, weights = 0;
  for (int level = 1; level <= levels; ++level) {
    const float distance = GetFaceDistance(structure, level, direction);
    const float weight = GetStoreyElevation(structure, level) + GetHeightToNextFloor(structure, level);
    if (level > 1 && !AreEqual(distance, distances.largest)) distances.vary = true;
    distances.largest = std::max(distances.largest, distance);
    if (distance > 0) distances.smallest = distances.smallest > 0 ? std::min(distances.smallest, distance) : distance;
    sum += distance;
    weightedSum += weight * distance;
    weights += weight;
  }
  if (levels > 0) distances.average = sum / static_cast<float>(levels);
  if (weights > 0) distances.weighted = weightedSum / weights;
  return distances;
}

WPoint GetCornerPoint(const WStructure& structure, int level, bool low) {
  const WStorey& storey = structure.GetStorey(level);
  const auto getPlace = [&](int axis) {
    return GetFacePlace(structure, storey, low ? GetLowSide(axis) : GetHighSide(axis));
  };
  return {getPlace(0), getPlace(1), storey.elevation};
}

namespace {

// Returns the lowest start and the highest end of the line's walls on this level, or nothing if it has none there.
std::optional<std::pair<float, float>> GetReach(const WStructure& structure, const WShearLine& line, int level) {
  std::optional<std::pair<float, float>> reach;
  for (const int index : line.walls) {
    const WShearWall& wall = *structure.walls.GetAt(index);
    if (wall.level != level) continue;
    if (!reach) reach = {wall.GetStart(), wall.GetEnd()};
    reach = {std::min(reach->first, wall.GetStart()), std::max(reach->second, wall.GetEnd())};
  }
  return reach;
}

}  // namespace

std::vector<int> GetLinesOnLevel(const WStructure& structure, int level, WLineOrientation orientation) {
  std::vector<int> found;
  const auto& lines = structure.lines;
  for (size_t i = 0; i < lines.size(); ++i) {
    if (lines[i].GetOrientation() == orientation && GetReach(structure, lines[i], level))
      found.push_back(static_cast<int>(i));
  }
  const auto place = [&](int line) { return lines[static_cast<size_t>(line)].GetConstant(); };
  std::ranges::stable_sort(found, {}, place);
  return found;
}

std::optional<std::pair<int, int>> GetOuterShearLines(const WStructure& structure, int level,
                                                      WLineOrientation orientation) {
  const std::vector<int> lines = GetLinesOnLevel(structure, level, orientation);
  return lines.size() < 2 ? std::nullopt : std::optional(std::pair(lines.front(), lines.back()));
}

float GetShearLineSpread(const WStructure& structure, int level, WLineOrientation orientation) {
  const std::vector<int> lines = GetLinesOnLevel(structure, level, orientation);
  if (lines.empty()) return 0;
  float low = std::numeric_limits<float>::max(), high = std::numeric_limits<float>::lowest();
  for (const int line : lines) {
    const auto reach = *GetReach(structure, structure.lines[static_cast<size_t>(line)], level);
    low = std::min(low, reach.first);
    high = std::max(high, reach.second);
  }
  return high - low;
}

bool IsShearLineSpacingWithinLimit(const WStructure& structure) {
  const float limit = Feet(40) + DefaultTolerance;
  for (int level = 1; level <= structure.GetLevelCount(); ++level) {
    for (const auto orientation : {WLineOrientation::ConstantX, WLineOrientation::ConstantY}) {
      const std::vector<int> lines = GetLinesOnLevel(structure, level, orientation);
      const auto place = [&](int line) { return structure.lines[static_cast<size_t>(line)].GetConstant(); };
      const auto apart = [&](int a, int b) { return place(b) - place(a) > limit; };
      if (std::ranges::adjacent_find(lines, apart) != lines.end()) return false;
    }
  }
  return true;
}

bool HasWoodPanelWalls(const WStructure& structure, int level, WLineOrientation orientation) {
  const auto isPanel = WallWhere::HasClass(SheathingClass::WoodPanel);
  return structure.walls.FindMatch([&](const WShearWall& wall) {
    return wall.level == level && wall.GetOrientation() == orientation && isPanel(wall);
  });
}

bool AllLevelsHaveWoodPanelWalls(const WStructure& structure, WLineOrientation orientation) {
  for (int level = 1; level <= structure.GetLevelCount(); ++level)
    if (!HasWoodPanelWalls(structure, level, orientation)) return false;
  return true;
}

namespace {

struct SurfaceAreas {
  float openings = 0, gross = 0;
};

void Add(SurfaceAreas& areas, const WShearWall& wall) {
  areas.openings += wall.openings.GetOpeningArea();
  areas.gross += wall.GetArea();
}

SurfaceAreas GetOuterWallAreas(const WStructure& structure) {
  SurfaceAreas areas;
  for (const WShearWall* wall : structure.walls)
    if (!wall->IsInterior()) Add(areas, *wall);
  return areas;
}

SurfaceAreas GetFaceAreas(const WStructure& structure, size_t face) {
  SurfaceAreas areas;
  for (int level = 1; level <= structure.GetLevelCount(); ++level) {
    for (const int wall : structure.GetStorey(level).faces[face].GetWalls()) Add(areas, *structure.walls.GetAt(wall));
  }
  return areas;
}

// Limits for the openings of one wall, from which the enclosure category follows. They depend on the kind of code.
struct EnclosureRules {
  // A wall makes the building partially enclosed if its openings exceed this many
  // times the openings of all other surfaces.
  float excess = 1.1f;
  float openShare = 0.8f;  // a wall counts as open if openings take up more than this share of its area
  float smallShare = 0.01f;
  float smallArea = 0;
  float othersShare = 0.2f;
};

enum : int { OldLowRise = 1, NormalForce = 2, VelocityPressure = 3, Asce = 5 };

EnclosureRules GetEnclosureRules(int siteKind) {
  constexpr float unlimited = 1000000;
  EnclosureRules rules{.smallArea = Feet(2) * Feet(2)};
  if (siteKind == OldLowRise) rules.excess = 1, rules.smallShare = 0.05f, rules.smallArea = unlimited;
  if (siteKind == NormalForce) rules.openShare = 0.85f;
  if (siteKind == VelocityPressure) rules = {1.05f, unlimited, 0.01f, unlimited, unlimited};
  return rules;
}

}  // namespace

float GetTotalOpeningArea(const WStructure& structure) {
  return GetOuterWallAreas(structure).openings;
}

float GetEnvelopeArea(const WStructure& structure) {
  return GetOuterWallAreas(structure).gross + structure.blocks.GetTotalRoofArea();
}

float GetHighestOpeningLevel(const WStructure& structure) {
  float highest = 0;
  for (const WShearWall* wall : structure.walls) {
    for (const WOpening& opening : wall->openings)
      highest = std::max(highest, opening.GetBaseElevation() + opening.GetHeight(WHeightOf::Lower) / 2);
  }
  return highest;
}

// Classifies the enclosure by ASCE 7 26.2, or by the earlier rules of other codes.
std::optional<int> ClassifyEnclosure(const WStructure& structure) {
  const float totalOpenings = GetTotalOpeningArea(structure), envelope = GetEnvelopeArea(structure);
  if (GetOuterWallAreas(structure).gross <= 0) return {};
  const int kind = GetSiteKind(structure.site);
  const EnclosureRules rules = GetEnclosureRules(kind);
  bool allOpen = true, small = true, partial = false;
  for (size_t face = 0; face < 4; ++face) {
    const SurfaceAreas own = GetFaceAreas(structure, face);
    const float otherOpenings = totalOpenings - own.openings, others = envelope - own.gross;
    const float most = std::min(rules.smallShare * own.gross, rules.smallArea);
    const bool othersClosed = others > 0 && otherOpenings / others <= rules.othersShare;
    if (own.openings > most || !othersClosed) small = false;
    const bool exceeds = own.openings > rules.excess * otherOpenings && own.openings > most && othersClosed;
    if (exceeds) partial = true;
    if (exceeds || own.openings <= rules.openShare * own.gross) allOpen = false;
    if (exceeds && kind != VelocityPressure) break;
    if (!exceeds && kind == VelocityPressure) {
      if (own.gross > 0 && own.openings / own.gross > 0.2f) partial = false;
      break;
    }
  }
  if (kind == Asce) return small ? 0 : partial ? 1 : 2;
  return allOpen ? 3 : partial ? 1 : 0;
}

bool IsEnclosureChosen(const WStructure& structure) {
  return structure.generation.enclosureClassified || structure.site.wind.openings != WWindData().openings;
}

bool IsEnclosureKept(const WStructure& structure) {
  return structure.generation.keptEnclosure == structure.site.wind.openings;
}

bool IsAcrossRidge(const WBlock& block, Side side) {
  return block.IsFlatRoof() || block.IsPlaneSide(side) || block.panels[side].type == WRoofPanelType::Hip;
}

bool HasMixedRoofOrientations(const WStructure& structure) {
  // `ridges`: true if a ridge runs along x, along y. `slopes`, `gables`: true if wind
  // along x, along y meets a slope or a gable.
  std::array<bool, 2> ridges{}, slopes{}, gables{};
  for (const WBlock* block : structure.blocks) {
    if (!block->IsFlatRoof()) ridges[block->ridge == WRidge::AlongX ? 0 : 1] = true;
    for (const Side side : {Side::North, Side::East})
      (IsAcrossRidge(*block, side) || IsAcrossRidge(*block, Opposite(side)) ? slopes : gables)[Axis(side)] = true;
  }
  return structure.blocks.HasHipRoof() || (ridges[0] && ridges[1]) || (slopes[0] && gables[0]) ||
         (slopes[1] && gables[1]);
}

bool HasEaveOnTop(const WBlock& block, const WShearWall& wall) {
  if (block.storeys.empty() || block.IsFlatRoof()) return false;
  const float eave = wall.GetBaseElevation() + wall.GetHeight(WHeightOf::Lower) + block.storeys.back().floorDepth;
  return AreEqual(block.GetEaveElevation(), eave, ToInternalLength(25, Metric, Scale::Millimetre));
}

bool StandsOnWall(const WRoofPanel& panel, const WBlock& block, const WShearWall& wall, float apart) {
  const float near = ToInternalLength(25, Metric, Scale::Millimetre);
  return panel.IsVertical() && HasEaveOnTop(block, wall) && panel.GetEaveOrientation() == wall.GetOrientation() &&
         AreEqual(panel.GetEaveCoordinate(), wall.GetPlaneCoordinate(), near + apart);
}

bool MayBePartition(const WStructure& structure, const WShearWall& wall) {
  const bool bearsOuterWall = std::ranges::any_of(structure.walls, [&](const WShearWall* above) {
    return above->level == wall.level + 1 && !above->IsInterior() && above->IsShearWall() &&
           above->GetOrientation() == wall.GetOrientation() &&
           AreEqual(above->GetPlaneCoordinate(), wall.GetPlaneCoordinate()) && above->GetStart() < wall.GetEnd() &&
           above->GetEnd() > wall.GetStart();
  });
  return wall.IsInterior() && !bearsOuterWall &&
         std::ranges::none_of(FindBlockContacts(structure.blocks, wall.level),
                              [&](const BlockContact& contact) { return contact.HasWall(wall); });
}

WallLimit GetWallLimitCase(const WStructure& structure, int level, WForceGroup force,
                           const LayoutDesignSettings& settings) {
  if (force == WForceGroup::Wind && settings.woodOnlyWind) return WallLimit::WindSetting;
  if (force == WForceGroup::Seismic && settings.woodOnlySeismic) return WallLimit::SeismicSetting;
  return GetGypsumLimit(structure, level, settings);
}

WallLimit GetGypsumLimit(const WStructure& structure, int level, const LayoutDesignSettings& settings) {
  constexpr int mostLevels = 4;
  constexpr float highestMetres = 3.6f;
  if (IsUSA()) return WallLimit::None;
  if (structure.GetLevelCount() > mostLevels) return WallLimit::ManyLevels;
  const float highest = ToInternalLength(highestMetres, Metric, Scale::Metre);
  if (GetHeightToNextFloor(structure, level, FloorOf::Above) > highest + DefaultTolerance) return WallLimit::HighLevel;
  const bool isWet = !settings.IsDry(LayoutDesignSettings::InService);
  return isWet && structure.walls.FindMatch(WallWhere::HasClass(SheathingClass::Gypsum)) ? WallLimit::WetGypsum
                                                                                         : WallLimit::None;
}
