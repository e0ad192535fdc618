// Draws ordinary houses at random and designs them. Usage: random_houses us|canada FIRST LAST [FOLDER]. Prints a line
// for each seed, with its verdict and the largest ratios. Writes building, report and results to the folder. Walls that
// are accepted as they were designed must give the same verdict.
#include "tests/houses/RandomHouse.h"

int main(int count, char** arguments) {
  if (count < 4) return std::cerr << "random_houses us|canada FIRST LAST [FOLDER]\n", 2;
  const std::string country = arguments[1];
  HouseDriver driver(country == "us" ? REGION::USA : REGION::Canada);
  if (count > 4) std::filesystem::create_directories(arguments[4]);
  bool allRight = true;
  for (int seed = std::stoi(arguments[2]); seed <= std::stoi(arguments[3]); ++seed) {
    const std::string house = RandomHouse(driver, unsigned(seed)).Draw();
    const std::string base = count > 4 ? Format("%s/%s-%d", arguments[4], country, seed) : "";
    const RunReport run = driver.Design(base);
    const auto design = driver.GetEditor().GetResults().design;
    const bool same = design && driver.DesignAccepted(base.empty() ? "" : base + "-accepted").passed == run.passed;
    allRight &= same;
    std::cout << Format("%4d %s  %s  %s", seed, run.passed ? "PASS" : "FAIL",
                        design ? DescribeRatios(*design) : run.message, house)
              << (same ? "" : "  ANOTHER VERDICT ONCE ACCEPTED") << std::endl;
  }
  return allRight ? 0 : 1;
}
