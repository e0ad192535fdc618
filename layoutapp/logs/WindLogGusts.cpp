// The gust effect factor of flexible buildings, by the dynamic procedure of the NBC.
#include <algorithm>

#include "building/generation/wind/WindLoads.h"
#include "layoutapp/logs/LogTable.h"
#include "layoutapp/logs/WindLogParts.h"

namespace {

constexpr const char* Legend = R"(

Gust Effect Factor Legend:
Cg - Gust effect factor                       K - Factor for the roughness of the terrain
H - Height of the building                    CeH - Exposure factor at the height H
B - Background turbulence factor              w - Effective width
s - Size reduction factor                     fnD - Natural frequency in each direction
fn - Lowest natural frequency                 VH - Mean wind speed at the height H
Vbar - Reference wind speed at 10 m           F - Gust energy ratio
b - Critical damping ratio                    sig/u - Coefficient of variation
gp - Peak factor                              v - Average fluctuation rate
T - Duration, 3600 s                          Q - Air density, 1.2929 kg/m^3

Gust Factor Equations from 4.1.7.8:
Cg = 1 + gp (sig/u)
sig/u = ( K / CeH (B + s F / b) )^0.5
B = 4/3 integral from 0 to 914/H of (1 / (1 + xH/457)) (1 / (1 + xw/122)) (x / (1 + x^2)^(4/3)) dx
s = pi/3 (1 / (1 + 8 fn H / (3 VH))) (1 / (1 + 10 fn w / VH))
F = x0^2 / (1 + x0^2)^(4/3), x0 = 1220 fn / VH
gp = (2 ln(v T))^0.5 + 0.577 / (2 ln(v T))^0.5
v = fn ( s F / (s F + b B) )^0.5
VH = Vbar CeH^0.5, Vbar = (2 Iw q / Q)^0.5

)";

constexpr const char* Headings[] = {"Block", "Dir",  "    H",  "    w", "  CeH", "   VH", "   B",
                                    "   s",  "   F", " sig/u", "   v",  "   gp", "   Cg"};

}  // namespace

std::string WriteDynamicGustTable(const WindLogInput& log) {
  if (log.settings.windMethod != WWindMethod::General || !log.wind.dynamic) return {};
  const std::vector<std::array<DynamicGust, 2>> gusts = GetDynamicGusts(log.structure, log.settings);
  if (gusts.empty()) return {};
  std::string headings;
  for (size_t i = 0; i < std::size(Headings); ++i)
    headings += Format(i == 1 ? "%-3s " : i == 0 || i == 2 || i == 3 ? "%-7s " : "%-6s ", Headings[i]);
  const std::string rule = std::string(headings.size(), '-') + "\n";
  std::string text = Legend + Format("K = %4.2f   fn = %4.2f  Vbar = %.1f m/s\n", gusts[0][0].terrain,
                                     std::min(log.wind.frequency[0], log.wind.frequency[1]), gusts[0][0].reference);
  text += rule + headings + "\n" + rule;
  for (size_t block = 0; block < gusts.size(); ++block)
    for (const size_t direction : {0, 1}) {
      const bool whole = log.settings.wholeBuilding[direction];
      if (whole && block > 0) continue;  // the first block represents the whole building
      const DynamicGust& gust = gusts[block][direction];
      const auto write = [](float metres) {
        return LogUnits().WriteLength(ToInternalLength(metres, Metric, Scale::Metre));
      };
      text += Format("%-7s %-3s %7s %7s", whole ? "Struct" : "  " + std::to_string(block + 1),
                     direction == 0 ? "N-S" : "E-W", write(gust.height), write(gust.width));
      for (const float value : {gust.exposure, gust.top, gust.background, gust.size, gust.energy, gust.variation,
                                gust.rate, gust.peak, gust.factor})
        text += Format(" %6.2f", value);
      text += "\n";
    }
  return text;
}
