#include "building/lateral/Discontinuity.h"

#include <algorithm>
#include <cmath>

#include "building/lateral/SheathedLength.h"
#include "building/structure/PieceRulesOnLine.h"
#include "building/structure/PlanShape.h"
#include "building/walls/PostReach.h"
#include "common/geometry/PlanSegments.h"
#include "common/units/Tolerances.h"

namespace {

// Returns the places where earthquakes pull and press on a wall: at the ends of each segment that counts. A perforated
// or force-transfer wall has them only at its own ends.
std::vector<float> GetPlacesOfEndForces(const WShearWall& wall, const PieceRules& rules) {
  if (wall.IsProprietary()) return {wall.GetStart(), wall.GetEnd()};
  if (const std::optional<CountedExtent> whole = GetCountedExtent(wall, WForceGroup::Seismic, rules))
    return {whole->start, whole->end};
  std::vector<float> places;
  for (const WallPiece& piece : GetPieces(wall))
    if (GetBuiltLength(wall, piece, WForceGroup::Seismic, rules) > 0)
      places.insert(places.end(), {piece.start, piece.end});
  return places;
}

bool StandsOnWall(float place, const std::vector<const WShearWall*>& below) {
  const float reach = GetPostReach() + GetPlanResolution();
  return std::ranges::any_of(below, [&](const WShearWall* wall) {
    return std::ranges::any_of(GetPieces(*wall), [&](const WallPiece& piece) {
      return piece.length > 0 && place >= piece.start - reach && place <= piece.end + reach;
    });
  });
}

}  // namespace

bool HasWallEndAboveNoWall(const WStructure& structure, const LayoutDesignSettings& settings) {
  const int category = GetWallCategory(structure.site, settings);
  for (int line = 0; line < std::ssize(structure.lines); ++line) {
    std::vector<const WShearWall*> below;
    for (int level = 1; level <= structure.GetLevelCount(); ++level) {
      const PieceRules rules = GetPieceRules(structure, settings, category, line, level);
      std::vector<const WShearWall*> walls = GetWallsInEarthquakes(structure, rules, line, level);
      for (const WShearWall* wall : walls) {
        std::vector<const WShearWall*> carrying = below;
        std::erase_if(carrying, [&](const WShearWall* lower) {
          return IsFarBeside(structure, *wall, std::abs(lower->GetPlaneCoordinate() - wall->GetPlaneCoordinate()));
        });
        const auto stands = [&](float place) { return StandsOnWall(place, carrying); };
        if (level > 1 && !std::ranges::all_of(GetPlacesOfEndForces(*wall, rules), stands)) return true;
      }
      below = std::move(walls);
    }
  }
  return false;
}

std::string DescribeShape(const WStructure& structure, const LayoutDesignSettings& settings) {
  const std::vector<LevelOutline> outlines = FindOutlines(structure);
  if (HasReentrantCorner(outlines)) return "Irregular (re-entrant corner)";
  if (HasSetback(outlines)) return "Irregular (setback)";
  if (HasEndingLine(structure, settings)) return "Irregular (out-of-plane offset)";
  return HasWallEndAboveNoWall(structure, settings) ? "Irregular (in-plane discontinuity)" : "Regular";
}
