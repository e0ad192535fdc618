#pragma once
// What the design of one candidate found.
#include <array>
#include <vector>

#include "common/materials/MaterialRecords.h"
#include "member/results/MemberCodes.h"
#include "member/results/MemberDesignData.h"
#include "member/results/ModificationFactors.h"
#include "member/results/Remedies.h"

struct WDesignResults {
  static constexpr int Governing = -99;  // key of the results without fire
  static constexpr int Fire = -98;       // key of the results for a fire
  int key = -1;
  MemberDesignData data;
};

struct WDesign {
  int key = -1;  // key of the analysis that the results belong to
  std::vector<WDesignResults> results;
  ModificationFactors factors;
  DBGrade grade;                    // the grade whose values were used; stud grade that is too wide gets those of No.3
  bool lengthWithinLimit = true;    // true if the section is sold in the length of the member
  bool needsBothEdgesHeld = false;  // studs and posts: the section only passes if both edges are held
  GoverningCriterion governingCriterion = GoverningCriterion::None;
  float governingRatio = 0;
  Remedies remedies;  // if the section fails: entries with which it passes, as far as FindRemedies was called

  // The results of a span table for one spacing.
  struct SpanTableColumn {
    std::vector<float> spanLengths, bearingLengths;
    bool uplift = false;
    std::vector<WebStiffeners> bearingCodes;  // I-joists: web stiffeners at each support
  };
  std::vector<SpanTableColumn> spanTable;

  // A hole of one size in a table of permitted holes. `webHoles` has two such tables: [0] for round holes, [1] for duct
  // chases (I-joists) or rectangular openings (glulam).
  struct WebHole {
    float distance = -1;  // I-joists: from the face of a support to the centre of the hole; below 0: does not fit
    struct Segment {
      float start = 0, end = 0;
    };
    std::vector<Segment> segments{};  // glulam: where the centre of the hole may lie, from the left end
  };
  std::array<std::vector<WebHole>, 2> webHoles;

  const MemberDesignData* GetResults(int resultsKey) const;  // null if there are no results with this key
  MemberDesignData* GetResults(int resultsKey);
};
