// Measures the time of an analysis per load combination: once for finding the combinations and their reactions, and
// once including the shears, moments, deflections and loads of all of them, which are only calculated when they are
// read. Expected for each number of spans, with curves: Canada takes at most 1.5 times as long as the US.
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
  double found = 1e9, withCurves = 1e9;  // least times per combination, in microseconds
  size_t combinations = 0;
  for (int run = 0; run < 200; ++run) {
    const Clock::time_point start = Clock::now();
    const WAnalysis analysis = engine.AnalyzeBeamUnderGeneratedLoads();
    combinations = analysis.results.size();
    const auto getTime = [&] {
      return std::chrono::duration<double, std::micro>(Clock::now() - start).count() /
             static_cast<double>(combinations);
    };
    found = std::min(found, getTime());
    for (const WAnalysisResults& results : analysis.results)
      results.spans.Get(), results.loads.Get(), results.zeroMoments.Get();
    withCurves = std::min(withCurves, getTime());
  }
  std::printf("%-9s %d spans %5zu combinations, each %6.2f us, with curves %6.2f us\n", name, spans, combinations,
              found, withCurves);
}
}  // namespace

int main() {
  for (int spans : {1, 3, 6}) {
    Measure("Canada", REGION::Canada, DesignProcedure::ASD, spans);
    Measure("US, ASD", REGION::USA, DesignProcedure::ASD, spans);
    Measure("US, LRFD", REGION::USA, DesignProcedure::LRFD, spans);
  }
}
