#pragma once
// Functions for all houses that are drawn at random: a grid, blocks, openings, walls and a site.
#include <iostream>
#include <random>

#include "tests/houses/HouseDriver.h"

class HouseDrawing {
 public:
  HouseDrawing(HouseDriver& driver, unsigned seed) : driver_(driver), random_(seed) {}

 protected:
  int Between(int first, int last) { return first + int(random_() % unsigned(std::max(1, last - first + 1))); }
  template <class T>
  T Pick(std::initializer_list<T> values) {
    return values.begin()[Between(1, int(values.size())) - 1];
  }
  // Houses are drawn on a grid of 1 ft, in Canada of 300 mm.
  static double GetGrid() { return IsUSA() ? 1 : 0.3; }
  static int ToGrid(float length) { return int(std::lround(length / HouseDriver::GetUnit() / GetGrid())); }
  void Drag(int x1, int y1, int x2, int y2, bool shift = false) {
    driver_.Drag(x1 * GetGrid(), y1 * GetGrid(), x2 * GetGrid(), y2 * GetGrid(), shift);
  }
  template <class Value>
  void Set(const HouseDriver::Form& form, int control, const Value& value) {
    if (!driver_.Set(form, control, value)) std::cerr << "not taken: " << control << ' ' << value << '\n';
  }

  void AddBlock(int x, int y, int width, int depth, int levels) {
    Drag(x, y, x + width, y + depth);
    driver_.GetEditor().Select({.block = driver_.GetStructure().blocks.GetSize() - 1});
    Set({LevelInput.describe, LevelInput.apply}, BlockForm::Levels, levels);
  }

  void AddOpening(int wall, double start, double width, double sill, double height) {
    const HouseDriver::Form form = driver_.GetOpenings();
    driver_.GetEditor().SetAction(LayoutAction::Openings);
    driver_.GetEditor().Select({.walls = {wall}});
    Set(form, OpeningForm::Bottom, sill * GetGrid()), Set(form, OpeningForm::Height, height * GetGrid());
    Set(form, OpeningForm::Start, start * GetGrid()), Set(form, OpeningForm::Width, width * GetGrid());
    Set(form, OpeningForm::Add, "");
  }

  void SetWalls() {
    const int spacing = Pick({0, 6, 4, 3});  // of the nails; 0: the design finds it
    driver_.GetEditor().SetAction(LayoutAction::Walls);
    driver_.SelectWalls([](const WShearWall& wall) { return !wall.IsInterior(); });
    const char* type = IsUSA() ? Pick({"Segmented", "Segmented", "Perforated"})
                               : Pick({"Hold-downs on all", "Hold-downs on all", "Where required"});
    Set(driver_.GetWalls(), WallForm::Type, type);
    if (spacing > 0) Set(driver_.GetWalls(), WallForm::EdgeSpacing, IsUSA() ? spacing : 25 * spacing);
    driver_.SelectWalls([](const WShearWall&) { return true; });
    if (Between(1, 3) > 1) Set(driver_.GetWalls(), WallForm::StudSpecies, "S-P-F");
  }

  void SetSite() {
    const HouseDriver::Form wind = HouseDriver::GetSite(GetWindRows), seismic = HouseDriver::GetSite(GetSeismicRows);
    const std::string terrain = IsUSA() ? Pick({"Exposure B", "Exposure C"}) : Pick({"Rough", "Open"});
    const double speed = Pick({105, 110, 115, 120, 130, 140}), pressure = Pick({0.38, 0.42, 0.45, 0.5, 0.57}),
                 quake = Pick({0.1, 0.2, 0.3, 0.5, 0.8});
    Set(wind, SiteForm::Exposure, terrain);
    Set(wind, IsUSA() ? SiteForm::Speed : SiteForm::Pressure, IsUSA() ? speed : pressure);
    Set(seismic, SiteForm::Sa02, quake), Set(seismic, SiteForm::Sa10, 0.4 * quake);
    if (IsCanada())
      Set(seismic, SiteForm::Sa05, 0.7 * quake), Set(seismic, SiteForm::Sa20, 0.2 * quake),
          Set(seismic, SiteForm::Sa50, 0.05 * quake);
  }

  HouseDriver& driver_;
  std::mt19937 random_;
};

inline std::string DescribeRatios(const BuildingDesignResults& design) {
  double shear = 0, ends = 0, drift = 0;
  for (const WallResults& wall : design.walls)
    for (const WallDesign& each : wall.designs) shear = std::max<double>(shear, each.ratio);
  for (const HolddownResult& each : design.holddowns)
    ends = std::max<double>({ends, each.tension.ratio, each.compression.ratio});
  for (const StoreyResults& storey : design.storeys)
    for (const StoreyDrift& each : storey.drifts)
      if (IsSeismic(each.force.lateral)) drift = std::max<double>(drift, each.GetRatio());
  return Format("walls %.2f  ends %.2f  drift %.2f  findings %d", shear, ends, drift, int(design.findings.size()));
}
