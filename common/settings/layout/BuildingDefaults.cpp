#include "common/settings/layout/BuildingDefaults.h"

#include "common/edition/Program.h"
#include "common/units/UnitConversion.h"

namespace {

float Inches(float length) {
  return ToInternalLength(length, Imperial, Scale::Inch);
}
float Millimetres(float length) {
  return ToInternalLength(length, Metric, Scale::Millimetre);
}
float PoundsPerSquareFoot(float load) {
  return ToInternalAreaLoad(load, Imperial, Scale::Pound, Scale::Foot);
}
float Kilopascals(float load) {
  return ToInternalAreaLoad(load, Metric, Scale::Kilonewton, Scale::Metre);
}

}  // namespace

BuildingDefaults::BuildingDefaults()
    : wallThickness(Inches(5.5f)), floorDepth(Inches(10)), openingHeight(Inches(36)), sillHeight(Inches(30)) {
  const bool braced = GetProgramId() == ProgramId::Strutwell;
  if (IsCanada()) {
    roofOverhang = Millimetres(300);
    wallHeight = leastWallHeight = Millimetres(2400), greatestWallHeight = Millimetres(3600);
    if (braced) wallThickness = Millimetres(150);
    gravity = {.floor = Kilopascals(0.5f),
               .exteriorWall = Kilopascals(braced ? 0.32f : 0.5f),
               .interiorWall = Kilopascals(braced ? 0.5f : 0.3f),
               .ceiling = Kilopascals(0.3f),
               .roof = Kilopascals(0.5f),
               .floorLive = Kilopascals(0.5f),
               .snowShare = 0.25f,
               .area = ToInternalArea(1, Metric, Scale::Metre)};
    location = FindLocation("Vancouver (City Hall)");
    FollowLocation();
  } else {
    roofOverhang = Inches(12);
    wallHeight = leastWallHeight = Inches(96), greatestWallHeight = Inches(120);
    gravity = {.floor = PoundsPerSquareFoot(10),
               .exteriorWall = PoundsPerSquareFoot(braced ? 6.68f : 10),
               .interiorWall = PoundsPerSquareFoot(braced ? 10 : 6),
               .ceiling = PoundsPerSquareFoot(6),
               .roof = PoundsPerSquareFoot(10),
               .snow = PoundsPerSquareFoot(40),
               .snowShare = 0.2f,
               .area = ToInternalArea(10, Imperial, Scale::Foot)};
    exposure = 2;
    windSpeed = ToInternalLength(130, Imperial, Scale::Mile) / 3600;
  }
}

float BuildingDefaults::GetLocationWind(int nbcEdition) const {
  return GetSiteValue(location, SiteValue::WindPressure, nbcEdition).value_or(0);
}

void BuildingDefaults::FollowLocation() {
  if (const auto snow = GetRoofSnow(location)) gravity.snow = Kilopascals(*snow);
}
