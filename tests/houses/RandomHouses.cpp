// Ordinary houses, drawn at random and designed: random_houses us|canada FIRST LAST [FOLDER] prints a line for each
// seed, with its verdict and the largest ratios. Building, report and results go to the folder.
#include <iostream>
#include <random>

#include "tests/houses/HouseDriver.h"

namespace {

class RandomHouse {
 public:
  RandomHouse(HouseDriver& driver, unsigned seed) : driver_(driver), random_(seed) {}

  std::string Draw() {
    driver_.Begin();
    const int levels = Pick({1, 1, 2, 2, 2, 3});
    width_ = 2 * Between(14, 30), depth_ = 2 * Between(12, 18);
    hasGarage_ = Between(1, 3) == 1;
    const bool hasWing = !hasGarage_ && Between(1, 2) == 1;
    AddBlock(0, 0, width_, depth_, levels);
    const int partWidth = hasGarage_ ? Pick({12, 20, 24}) : 2 * Between(7, width_ / 4), partLevels = Pick({1, levels});
    if (hasGarage_) AddBlock(width_, 0, partWidth, 22, 1);
    if (hasWing) AddBlock(0, -12, partWidth, 12, partLevels);
    SetRoofs();
    driver_.GetEditor().SetAction(LayoutAction::Walls);
    AddInnerWalls();
    for (int wall = 0; wall < driver_.GetStructure().walls.GetSize(); ++wall) AddWindows(wall);
    for (int level = 1; level < levels; ++level) driver_.GetEditor().CopyLevelUp();
    SetWalls();
    SetSite();
    const char* part = hasGarage_ ? " with garage" : hasWing ? " with wing" : "";
    return Format("%d x %d, %d storeys%s", width_, depth_, levels, part);
  }

 private:
  int Between(int first, int last) { return first + int(random_() % unsigned(std::max(1, last - first + 1))); }
  template <class T>
  T Pick(std::initializer_list<T> values) {
    return values.begin()[Between(1, int(values.size())) - 1];
  }
  // Houses are drawn on a grid of a foot, in Canada of 300 mm.
  static double GetGrid() { return IsUSA() ? 1 : 0.3; }
  void Drag(int x1, int y1, int x2, int y2) {
    driver_.Drag(x1 * GetGrid(), y1 * GetGrid(), x2 * GetGrid(), y2 * GetGrid());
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

  void SetRoofs() {
    const HouseDriver::Form form{RoofInput.describe, RoofInput.apply};
    const int slope = Pick({18, 22, 27, 34, 40}), overhang = Between(0, 2), type = Pick({0, 0, 1});
    driver_.GetEditor().SetAction(LayoutAction::Roofs);
    for (int block = 0; block < driver_.GetStructure().blocks.GetSize(); ++block) {
      driver_.GetEditor().Select({.block = block});
      for (const auto& end : {RoofForm::FirstEndType, RoofForm::SecondEndType}) driver_.Set(form, end[type]);
      for (const int side : {0, 1}) {
        driver_.Set(form, RoofForm::Slope[side], slope);  // that of a gable is fixed
        Set(form, RoofForm::Overhang[side], overhang * GetGrid());
      }
    }
  }

  // Between the house and its other part, and inside.
  void AddInnerWalls() {
    for (const WBlock* block : driver_.GetStructure().blocks) {
      const auto toGrid = [](float length) { return int(std::lround(length / HouseDriver::GetUnit() / GetGrid())); };
      if (block->GetOrigin().y < 0) Drag(0, 0, toGrid(block->GetWidthX()), 0);
      if (block->GetOrigin().x > 0) Drag(width_, 0, width_, std::min(depth_, toGrid(block->GetDepthY())));
    }
    if (width_ >= 40) Drag(2 * (width_ / 4), 0, 2 * (width_ / 4), depth_);
    if (Between(1, 2) == 1) Drag(0, 2 * (depth_ / 4), width_, 2 * (depth_ / 4));
  }

  void AddOpening(int wall, double start, double width, double sill, double height) {
    const HouseDriver::Form form = driver_.GetOpenings();
    driver_.GetEditor().SetAction(LayoutAction::Openings);
    driver_.GetEditor().Select({.walls = {wall}});
    Set(form, OpeningForm::Bottom, sill * GetGrid()), Set(form, OpeningForm::Height, height * GetGrid());
    Set(form, OpeningForm::Start, start * GetGrid()), Set(form, OpeningForm::Width, width * GetGrid());
    Set(form, OpeningForm::Add, "");
  }
  // And the door in the front of a garage, over which nothing stands.
  void AddWindows(int index) {
    const WShearWall& wall = *driver_.GetStructure().walls[index];
    if (wall.IsInterior()) return;
    const int length = int(std::lround(wall.GetSpan() / HouseDriver::GetUnit() / GetGrid())), pier = Between(5, 12);
    if (hasGarage_ && wall.GetHighEnd().y < 1 &&
        wall.GetHighEnd().x > driver_.GetStructure().blocks[0]->GetWidthX() + 1)
      return AddOpening(index, length < 20 ? 1 : 2, length < 20 ? 9 : 16, 0, 7);
    for (int at = Between(3, 8), width = 0; at + (width = Between(2, 5)) < length - 3; at += width + pier)
      AddOpening(index, at, width, 3, 4);
  }

  void SetWalls() {
    const int spacing = Pick({0, 6, 4, 3});  // of the nails; 0: as the design finds it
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
  int width_ = 0, depth_ = 0;
  bool hasGarage_ = false;
};

std::string DescribeRatios(const BuildingDesignResults& design) {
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

}  // namespace

int main(int count, char** arguments) {
  if (count < 4) return std::cerr << "random_houses us|canada FIRST LAST [FOLDER]\n", 2;
  const std::string country = arguments[1];
  HouseDriver driver(country == "us" ? REGION::USA : REGION::Canada);
  if (count > 4) std::filesystem::create_directories(arguments[4]);
  bool allDesigned = true;
  for (int seed = std::stoi(arguments[2]); seed <= std::stoi(arguments[3]); ++seed) {
    const std::string house = RandomHouse(driver, unsigned(seed)).Draw();
    const RunReport run = driver.Design(count > 4 ? Format("%s/%s-%d", arguments[4], country, seed) : "");
    const auto design = driver.GetEditor().GetResults().design;
    allDesigned &= design != nullptr;
    std::cout << Format("%4d %s  %s  %s", seed, run.passed ? "PASS" : "FAIL",
                        design ? DescribeRatios(*design) : run.message, house)
              << std::endl;
  }
  return allDesigned ? 0 : 1;
}
