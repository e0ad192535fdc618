// Follows the advice on houses that fail, and designs them again. Usage: advised_houses us|canada FIRST LAST, or
// advised_houses us|canada FILE... Prints a line for each house that fails: ADVICE PASSES, ADVICE FAILS (a fault of the
// program), or NO ADVICE. The random houses are those of random_houses.
#include <ctime>

#include "tests/houses/FollowAdvice.h"
#include "tests/houses/RandomHouse.h"

namespace {

// Returns what became of the advice in the message; empty if the house passes at once.
std::string Follow(HouseDriver& driver, const RunReport& first) {
  if (first.passed) return "";
  const std::string& message = first.message;
  if (message.find("building then passes") == std::string::npos) return "NO ADVICE";
  AdviceFollower follower(driver.GetEditor(), driver.GetWorkspace());
  bool loads = follower.DrawWalls(message) > 0;
  if (message.find("tick \"1a Torsional\"") != std::string::npos) {
    loads = true;
    driver.GetEditor().Change(LayoutHint::ModelChanged, [](LayoutContent& content) -> Refusal {
      content.structure.site.seismic.torsionByProgram = false;
      content.structure.site.seismic.SetIrregularity(SiteIrregularity::Torsional);
      return {};
    });
  }
  const bool joins = message.find("form one line") != std::string::npos,
             changesWind = std::regex_search(message, std::regex("(passes\\): |If you )choose the wind method"));
  if (joins || changesWind) {
    loads |= changesWind;
    driver.GetEditor().Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
      LayoutSavedSettings settings = content.settings;
      if (joins) settings.design.lineTolerance = ToInternalLength(4, Imperial, Scale::Foot);
      if (changesWind) settings.design.windMethod = IsUSA() ? WWindMethod::AsceGeneral : WWindMethod::General;
      ApplySettings(content, settings, [](const std::string&) {});
      return {};
    });
  }
  if (message.find("To enter it") != std::string::npos && !follower.EnterChanges(message)) return "CAN'T BE ENTERED";
  const RunReport again = driver.DesignAgain(loads);
  if (!again.passed) std::cerr << again.message << '\n';
  return again.passed ? "ADVICE PASSES" : "ADVICE FAILS";
}

}  // namespace

int main(int count, char** arguments) {
  if (count < 3) return std::cerr << "advised_houses us|canada FIRST LAST | FILE...\n", 2;
  HouseDriver driver(std::string(arguments[1]) == "us" ? REGION::USA : REGION::Canada);
  const bool ofFiles = std::filesystem::exists(arguments[2]);
  bool allRight = true;
  const auto run = [&](const std::string& name, const std::function<RunReport()>& design) {
    const clock_t start = clock();
    const RunReport first = design();
    const double seconds = static_cast<double>(clock() - start) / CLOCKS_PER_SEC;
    const std::string result = Follow(driver, first);
    allRight &= result.empty() || result == "ADVICE PASSES" || result == "NO ADVICE";
    if (!result.empty()) std::cout << Format("%s  %.1f s  %s\n", name, seconds, result);
    if (!result.empty() && getenv("ADVICE_TEXT")) std::cout << first.message << "\n\n";
    std::cout.flush();
  };
  if (ofFiles)
    for (int file = 2; file < count; ++file) run(arguments[file], [&] { return driver.DesignFile(arguments[file]); });
  else
    for (int seed = std::stoi(arguments[2]); seed <= std::stoi(arguments[3]); ++seed)
      run(std::to_string(seed), [&] {
        RandomHouse(driver, unsigned(seed)).Draw();
        return driver.Design("");
      });
  return allRight ? 0 : 1;
}
