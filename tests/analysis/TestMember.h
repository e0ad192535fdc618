#pragma once
// Small members for the tests, in mm and N.
#include <cmath>
#include <initializer_list>
#include <vector>

#include "analysis/AnalysisEngine.h"
#include "common/units/RegionScope.h"

inline LOAD Uniform(float w, int type = LoadCode::Dead) {
  LOAD load;
  load.distribution = LoadCode::FullLine;
  load.loadType = type;
  load.startMagnitude = load.endMagnitude = w;
  return load;
}
inline LOAD Partial(float w, float start, float end, int type = LoadCode::Dead) {
  LOAD load = Uniform(w, type);
  load.distribution = LoadCode::PartialLine;
  load.start = start;
  load.end = end;
  return load;
}
inline LOAD Trapezoid(float w1, float w2, float start, float end, int type = LoadCode::Dead) {
  LOAD load = Partial(w1, start, end, type);
  load.distribution = LoadCode::Trapezoid;
  load.endMagnitude = w2;
  return load;
}
inline LOAD Point(float force, float x, int type = LoadCode::Dead) {
  LOAD load = Partial(force, x, x, type);
  load.distribution = LoadCode::Point;
  return load;
}
inline LOAD Moment(float moment, float x, int type = LoadCode::Dead) {
  LOAD load = Point(moment, x, type);
  load.distribution = LoadCode::Moment;
  return load;
}
inline LOAD Patterned(LOAD load) {
  load.patterned = true;
  return load;
}

struct TestMember : AnalysisInput {
  TestMember(std::initializer_list<float> spans, std::initializer_list<LOAD> memberLoads = {}) {
    beam.name = "B1";
    beam.spanCount = 0;
    for (float span : spans) {
      beam.locations[beam.spanCount + 1] = beam.locations[beam.spanCount] + span;
      ++beam.spanCount;
    }
    loads = memberLoads;
    selfWeight = 0;
  }
  WAnalysis Analyze() const { return AnalysisEngine(*this).AnalyzeBeamUnderGeneratedLoads(); }
};

// The index of the result for dead loads alone, which has no load factors with ASD.
inline constexpr int DeadOnly = 1;

inline float MomentAt(const WAnalysisResults& results, int span, float x) {
  const std::vector<CurvePoint>& moments = results.spans[span].moments;
  for (size_t i = 1; i < moments.size(); ++i) {
    if (moments[i].x < x) continue;
    const CurvePoint &a = moments[i - 1], &b = moments[i];
    return b.x == a.x ? a.value : a.value + (b.value - a.value) * (x - a.x) / (b.x - a.x);
  }
  return moments.back().value;
}
inline float Extreme(const SpanResults& span, int index) {
  return index < 0 ? 0 : span.moments[index].value;
}
