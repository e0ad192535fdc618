// Computes the resistance of plates under the end studs of walls.
#include "building/overturning/StudBearing.h"

#include "building/framing/ServiceFactors.h"
#include "building/framing/StudSpecies.h"
#include "building/lateral/PieceEnds.h"
#include "member/checks/shared/BearingLengths.h"

namespace {
float GetBearing(const LateralRun& run, const WShearWall& wall, float area) {
  if (wall.IsProprietary()) return 0;
  const IProduct& stud = wall.studModel.data.product;
  const BearingFactors factors = GetBearingFactors(run.Settings());
  const float bearing = GetPlateStrength(stud) * area * factors.moisture * factors.temperature;
  if (!run.canada) return bearing;
  constexpr float resistance = 0.8f, shortTerm = 1.15f, flatLumber = 1.15f;  // the factors phi, KD and KZcp of O86
  const bool composite = stud.GetMaterial() && stud.GetMaterial()->materialType == MaterialType::SCL;
  return bearing * resistance * shortTerm * (composite ? 1 : flatLumber);
}
}  // namespace

float GetEndStudBearing(const LateralRun& run, int wall, int segment, int end, WForceGroup group) {
  const WShearWall& own = *run.structure.walls.GetAt(wall);
  const PieceEnd place = GetPieceEnd(run, wall, segment, end, group);
  // A short bearing resists more if the plate continues beside it, which it does below a window.
  const bool besideWindow = place.opening >= 0 && own.openings[place.opening].GetBottomOffset(own) > 0.001f;
  const float factor = besideWindow ? BearingAreaFactor(place.postWidth) : 1;
  return factor * GetBearing(run, own, place.postWidth * place.postDepth);
}

float GetRodPlateBearing(const LateralRun& run, int wall, const IBearingPlate& plate) {
  return GetBearing(run, *run.structure.walls.GetAt(wall), plate.width * plate.length);
}
