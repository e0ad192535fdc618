#pragma once
// A Canadian member with load combinations, whose effects the analysis engine calculates. Units: mm, N, MPa.
#include <gtest/gtest.h>

#include <cmath>

#include "member/checks/DesignRun.h"
#include "tests/analysis/TestMember.h"

class CanadianDesign : public testing::Test {
 protected:
  static constexpr int DeadAlone = 1, WithLive = 2;  // numbers of the load combinations 1.4 D and 1.25 D + 1.5 L

  // The member is of S-P-F No.1/No.2.
  CanadianDesign() {
    candidate_.material.materialType = MaterialType::Sawn;
    candidate_.species.name = "S-P-F";
    DBGrade& grade = candidate_.grade;
    grade.name = "No.1/No.2";
    grade.Fb = 11.8f;
    grade.Fv = 1.5f;
    grade.Fc = 11.5f;
    grade.Fcp = 5.3f;
    grade.Ft = 5.5f;
    grade.E = 9500;
    grade.E05 = 6500;
    SetSection(38, 235);
  }

  void SetSection(float b, float d, int plies = 1) {
    DBSection one;
    one.b = b;
    one.d = d;
    one.S = b * d * d / 6;
    one.I = b * d * d * d / 12;
    one.EI = one.I * candidate_.grade.E;
    candidate_.plies = plies;
    candidate_.section = one.ForPlies(plies);
  }

  void Analyse(std::initializer_list<float> spans, std::initializer_list<LOAD> loads) {
    TestMember member(spans, loads);
    Analyse(member);
  }
  void Analyse(TestMember& member) {
    member.settings = AnalysisSettings(run_.settings);
    member.options.standard = OXRDesignCode::CSA;
    member.selfWeight = 1;
    member.usage = run_.member.service.usage;
    analysis_ = member.Analyze();
    ASSERT_FALSE(analysis_.Failed());
    run_.analysis = &analysis_;
    run_.curves = CollectDesignCurves(analysis_);

    const BEAM& beam = member.beam;
    run_.member.spans.clear();
    run_.member.supports.assign(beam.spanCount + 1, {});
    for (int i = 0; i < beam.spanCount; ++i) {
      run_.member.spans.push_back({beam.locations[i], beam.locations[i + 1] - beam.locations[i],
                                   i == 0 && HasFirst(beam.cantilevers),
                                   i + 1 == beam.spanCount && HasLast(beam.cantilevers)});
      run_.member.supports[i + 1].location = beam.locations[i + 1];
    }
    run_.member.service.length = run_.member.Length();
  }

  RegionScope canada_{REGION::Canada};
  WAnalysis analysis_;
  DesignRun run_;
  Candidate candidate_;
  MemberDesignData results_;
};
