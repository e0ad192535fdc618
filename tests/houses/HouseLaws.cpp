// Draws ordinary houses at random, and checks rules that apply to every house. Usage:
//   house_laws us|canada FIRST LAST
// Walls that are entered as they were designed must give the same result. A window that is moved slightly must give
// nearly the same result, and more wind or stronger earthquakes must never give a better one. Prints each violation.
#include "tests/houses/RandomHouse.h"

namespace {

struct Uses {
  double walls = 0, ends = 0, redundancy = 1;
  bool passed = false;
};

Uses GetUses(const RunReport& run, const BuildingDesignResults& design) {
  Uses uses{.redundancy = design.redundancy.GetLargest(), .passed = run.passed};
  for (const WallResults& wall : design.walls)
    for (const WallDesign& each : wall.designs) uses.walls = std::max<double>(uses.walls, each.ratio);
  for (const HolddownResult& each : design.holddowns)
    uses.ends = std::max<double>({uses.ends, each.tension.ratio, each.compression.ratio});
  return uses;
}

class LawfulHouse {
 public:
  LawfulHouse(HouseDriver& driver, int seed) : driver_(driver), seed_(seed) {}

  // Returns the number of rules that the house violates.
  int Check() {
    house_ = RandomHouse(driver_, unsigned(seed_)).Draw();
    const std::optional<Uses> designed = Run(false);
    const std::optional<Uses> entered = designed ? Run(true) : std::nullopt;
    if (!entered) return Tell("not designed", {}, {});
    if (designed->passed != entered->passed || entered->redundancy > designed->redundancy + 0.001)
      Tell("walls entered as designed", *designed, *entered);
    const Uses before = *entered;
    if (MoveWindow()) {
      const Uses moved = Run(false).value_or(Uses());
      if (!AreClose(before.walls, moved.walls) || !AreClose(before.ends, moved.ends))
        Tell("a window moved by a hair", before, moved);
    }
    const Uses still = Run(false).value_or(Uses());
    AddWind();
    const Uses windy = Run(false).value_or(Uses());
    if (IsBetter(windy, still)) Tell("more wind", still, windy);
    ShakeMore();
    const Uses shaken = Run(false).value_or(Uses());
    if (IsBetter(shaken, windy)) Tell("stronger earthquakes", windy, shaken);
    return breaches_;
  }

 private:
  static bool AreClose(double a, double b) { return std::abs(a - b) <= 0.02 * std::max(a, b); }
  static bool IsBetter(const Uses& now, const Uses& before) {
    constexpr double rounding = 0.995;
    return (now.passed && !before.passed) || now.walls < rounding * before.walls || now.ends < rounding * before.ends;
  }

  std::optional<Uses> Run(bool enterWalls) {
    const RunReport run = enterWalls ? driver_.DesignAccepted("") : driver_.Design("");
    const auto design = driver_.GetEditor().GetResults().design;
    return design ? std::optional(GetUses(run, *design)) : std::nullopt;
  }

  int Tell(const char* law, const Uses& before, const Uses& after) {
    std::cout << Format("%4d %s: %s walls %.3f ends %.3f rho %.1f -> %s walls %.3f ends %.3f rho %.1f  %s\n", seed_,
                        law, before.passed ? "PASS" : "FAIL", before.walls, before.ends, before.redundancy,
                        after.passed ? "PASS" : "FAIL", after.walls, after.ends, after.redundancy, house_)
              << std::flush;
    return ++breaches_;
  }

  // Moves a window of the highest level by 1/4 in or 6 mm, so that it is slightly out of line with the
  // windows below. False if no wall has a window.
  bool MoveWindow() {
    const WWallArray& walls = driver_.GetStructure().walls;
    for (int i = walls.GetSize() - 1; i >= 0; --i) {
      if (walls[i]->openings.empty()) continue;
      const double hair = IsUSA() ? 0.25 : 6, start = walls[i]->openings[0].GetStart() - walls[i]->GetStart() + hair;
      driver_.GetEditor().SetAction(LayoutAction::Openings);
      driver_.GetEditor().Select({.walls = {i}, .opening = 0});
      return driver_.Set(driver_.GetOpenings(), OpeningForm::Start, Format("%.4f", start / HouseDriver::GetUnit()));
    }
    return false;
  }
  void AddWind() {
    const WWindData& wind = driver_.GetStructure().site.wind;
    driver_.Set(HouseDriver::GetSite(GetWindRows), IsUSA() ? SiteForm::Speed : SiteForm::Pressure,
                IsUSA() ? wind.speed + 10.0 : 0.6);
  }
  void ShakeMore() {
    driver_.Set(HouseDriver::GetSite(GetSeismicRows), SiteForm::Sa02,
                1.1 * driver_.GetStructure().site.seismic.acceleration[0]);
  }

  HouseDriver& driver_;
  const int seed_;
  std::string house_;
  int breaches_ = 0;
};

}  // namespace

int main(int count, char** arguments) {
  if (count < 4) return std::cerr << "house_laws us|canada FIRST LAST\n", 2;
  HouseDriver driver(std::string(arguments[1]) == "us" ? REGION::USA : REGION::Canada);
  int breaches = 0;
  for (int seed = std::stoi(arguments[2]); seed <= std::stoi(arguments[3]); ++seed)
    breaches += LawfulHouse(driver, seed).Check();
  std::cout << breaches << " breaches\n";
  return breaches == 0 ? 0 : 1;
}
