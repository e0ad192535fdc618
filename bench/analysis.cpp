// Measures the analysis time per load combination, for a beam of six spans with all its combinations.
#include <chrono>
#include <cstdio>

#include "analysis/AnalysisEngine.h"
#include "common/units/RegionScope.h"

namespace {
LOAD Uniform(float intensity, int type, bool patterned = false) {
  LOAD load;
  load.loadType = type;
  load.startMagnitude = load.endMagnitude = intensity;
  load.patterned = patterned;
  return load;
}

void Measure(const char* name, REGION region, DesignProcedure procedure, int spans) {
  RegionScope scope(region);
  AnalysisInput input;
  input.beam.spanCount = spans;
  for (int i = 0; i <= spans; ++i) input.beam.locations[i] = static_cast<float>(i * (IsCanada() ? 6000 : 240));
  input.loads = {Uniform(10, LoadCode::Dead), Uniform(20, LoadCode::Live, true), Uniform(15, LoadCode::Snow),
                 Uniform(-5, LoadCode::Wind)};
  input.options.standard = IsCanada() ? OXRDesignCode::CSA : OXRDesignCode::TQR;
  input.procedure = procedure;
  const AnalysisEngine engine(input);

  using Clock = std::chrono::steady_clock;
  size_t combinations = 0;
  double best = 1e9;
  for (int run = 0; run < 50; ++run) {
    const Clock::time_point start = Clock::now();
    combinations = engine.AnalyzeBeamUnderGeneratedLoads().results.size();
    best = std::min(best, std::chrono::duration<double, std::micro>(Clock::now() - start).count());
  }
  std::printf("%-14s %d spans %5zu combinations %8.0f us %6.2f us each\n", name, spans, combinations, best,
              best / combinations);
}
}  // namespace

int main() {
  for (int spans : {1, 3, 6}) {
    Measure("Canada", REGION::Canada, DesignProcedure::ASD, spans);
    Measure("US, ASD", REGION::USA, DesignProcedure::ASD, spans);
    Measure("US, LRFD", REGION::USA, DesignProcedure::LRFD, spans);
  }
}
