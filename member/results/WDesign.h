#pragma once
// What the design of one candidate found.
#include <array>
#include <vector>

#include "common/materials/MaterialRecords.h"
#include "member/results/MemberCodes.h"
#include "member/results/MemberDesignData.h"
#include "member/results/ModificationFactors.h"

struct WDesignResults {
  static constexpr int Governing = -99;  // results of the candidate
  static constexpr int Fire = -98;       // the same checks under the fire combinations; only with fire exposure
  int key = -1;
  MemberDesignData data;
};

struct WDesign {
  int key = -1;  // of the analysis that it belongs to
  std::vector<WDesignResults> results;
  ModificationFactors factors;
  DBGrade grade;                  // in force; may be the reference grade
  bool lengthWithinLimit = true;  // of the lengths in which the section is made
  GoverningCriterion governingCriterion = GoverningCriterion::None;
  float governingRatio = 0;

  // Span tables, by spacing column.
  struct SpanTableColumn {
    std::vector<float> spanLengths, bearingLengths;
    bool uplift = false;
    std::vector<WebStiffeners> bearingCodes;  // I-joists, by support
  };
  std::vector<SpanTableColumn> spanTable;

  // Web-hole tables: [0] round holes, [1] duct chases, by size.
  struct WebHole {
    float distance = -1;  // below 0: does not fit
    float designResult = -1;
    struct Segment {
      float start = -1, end = -1;  // start below 0 or end from 1e10 on: none
    };
    std::vector<std::array<Segment, 2>> segments;  // by span and side
  };
  std::array<std::vector<WebHole>, 2> webHoles;

  const MemberDesignData* GetResults(int resultsKey) const;  // null when there is no such record
  MemberDesignData* GetResults(int resultsKey);
};
