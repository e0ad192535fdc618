#pragma once
// A US member on two or more supports. Formulas give the effects of its loads.
#include <gtest/gtest.h>

#include <cmath>

#include "common/units/RegionScope.h"
#include "member/checks/DesignRun.h"

class TQRDesign : public testing::Test {
 protected:
  static constexpr int Points = 40;  // intervals per span; moment, shear and deflection are known at their ends

  TQRDesign() {
    analysis_.results.resize(2);
    run_.analysis = &analysis_;
    run_.gravity.LuZeroMoment = false;
    candidate_.material.materialType = MaterialType::Sawn;
    candidate_.material.coeffVarE = 0.25f;
  }

  // Sets up a simple span with two load combinations: combination 0 has a line load of 1
  // lb/in, and combination 1 has `load` in lb/in.
  void LoadSimpleBeam(float length, float load) {
    run_.member.spans = {{0, length}};
    run_.member.supports = {{0}, {length}};
    run_.member.service.length = length;
    analysis_.spanStiffness.assign(1, {});
    analysis_.results[0].spans = {UniformLoad(length, 1, analysis_.spanStiffness[0])};
    analysis_.spanStiffness.assign(1, {});
    analysis_.results[1].spans = {UniformLoad(length, load, analysis_.spanStiffness[0])};
    for (int entry : {0, 1}) {
      const float perLength = entry == 0 ? 1 : load, total = perLength * length;
      analysis_.results[entry].factors[0] = 1;
      analysis_.results[entry].loads = {
          {{{-1, LoadCode::FullLine, LoadCode::Live, 0, length, perLength, perLength}}, {}}};
      analysis_.results[entry].zeroMoments = {0, length};
      analysis_.results[entry].supports.assign(2, {});
      for (auto& support : analysis_.results[entry].supports) support.reaction = total / 2;
    }
    Prepare();
  }
  void Prepare() {
    analysis_.combinationCount = static_cast<int>(analysis_.results.size());
    run_.curves = CollectDesignCurves(analysis_);
  }

  static SpanResults UniformLoad(float length, float load, std::vector<float>& stiffness) {
    constexpr float EI = 3.41e12f;
    SpanResults span;
    for (int i = 0; i <= Points; ++i) {
      const float x = length * i / Points;
      const float deflection = -load * x * (std::pow(length, 3.0f) - 2 * length * x * x + x * x * x) / (24 * EI);
      span.shear.push_back({x, load * (length / 2 - x), 0});
      span.moments.push_back({x, load * x * (length - x) / 2});
      span.deflections.push_back({x, deflection});
      stiffness.push_back(EI);
    }
    return span;
  }

  void SetSection(float b, float d) {
    DBSection& section = candidate_.section;
    section.b = b;
    section.d = d;
    section.S = b * d * d / 6;
    section.I = b * d * d * d / 12;
  }

  RegionScope usa_{REGION::USA};
  WAnalysis analysis_;
  DesignRun run_;
  Candidate candidate_;
  MemberDesignData results_;
};
