#pragma once
// The member as a plane frame of straight spans. Lengths are measured along the member, and forces are in stored units.
// Signs: x to the right, y upwards, moments counterclockwise; within a span sagging moments are positive.
#include <array>
#include <vector>

#include "analysis/AnalysisEngine.h"

// The places of a span where forces and deflections are found. Between two of them no
// load starts or ends, and no point load acts.
struct SpanGrid {
  std::vector<double> x;
  // By interval: rotation and displacement caused by unit moments and shears at its ends (M, V, M, V).
  std::vector<std::array<double, 4>> rotation, displacement;
};

struct GridForces {
  struct At {
    double shear = 0, moment = 0;
  };
  std::vector<At> left, right;  // values to the left and to the right of each place
  void Reset(size_t count) {
    left.assign(count, {});
    right.assign(count, {});
  }
};

// A load on a span, in the axes of the member.
struct SpanLoad {
  double start = 0, end = 0;        // equal for a force or moment at one place
  double across1 = 0, across2 = 0;  // perpendicular to the member, downwards: per length at start and end, or the force
  double along1 = 0, along2 = 0;    // along the member, towards the right node
  double moment = 0;
};

// A load on a node, in global axes.
struct NodeLoad {
  double x = 0, y = 0, moment = 0;
};

struct LoadSystem {
  std::vector<std::vector<SpanLoad>> spans;
  std::vector<NodeLoad> nodes;
  explicit LoadSystem(size_t spanCount) : spans(spanCount), nodes(spanCount + 1) {}
};

struct MemberResponse {
  std::vector<GridForces> forces;
  std::vector<std::vector<double>> displacement;  // perpendicular to the member, positive upwards
  // Vertical reactions, positive upwards: of supports that only resist vertical forces, and of supports
  // that also resist forces along the slope.
  std::vector<double> uprightReaction, heldReaction;
  double axialForce = 0;  // at the first node; tension is positive
};

class MemberModel {
 public:
  MemberModel(const AnalysisInput& input, std::vector<NodeSupportType> supports);

  bool IsStable() const { return stable_; }
  int SpanCount() const { return static_cast<int>(spans_.size()); }
  double SpanLength(int span) const { return spans_[span].length; }  // length along the member
  double SpanStart(int span) const { return spans_[span].start; }
  double TotalLength() const { return spans_.back().start + spans_.back().length; }
  double Cosine() const { return cosine_; }
  double Sine() const { return sine_; }
  NodeSupportType Support(int node) const { return supports_[node]; }
  const std::vector<NodeSupportType>& Supports() const { return supports_; }
  bool IsFree(int node) const { return supports_[node] == NodeSupportType::Free; }
  bool HoldsRotation(int node) const;
  // Returns the EI of a span, not reduced for web openings.
  double GrossStiffness(int span) const { return spans_[span].stiffness / spans_[span].openings; }
  // Returns the factor that converts deflections to those for the reference stiffness.
  double ReferenceFactor() const { return reference_; }

  SpanGrid MakeGrid(int span, std::vector<double> places) const;
  MemberResponse Analyze(const std::vector<SpanGrid>& grids, const LoadSystem& loads) const;

 private:
  struct Span {
    double start = 0, length = 0;
    double openings = 1;                                 // factor on the stiffness for web openings
    double stiffness = 0;                                // EI; that of a tapered section is a multiple of this
    std::array<std::array<double, 2>, 2> flexibility{};  // rotation and displacement of the right end by unit M and V
    std::array<std::array<double, 6>, 6> matrix{};       // stiffness matrix, in the axes of the member
  };
  struct End {
    double rotation = 0, displacement = 0;
  };
  double TaperFactor(int span, double x, float TaperedSection::*value) const;
  void FormStiffness(Span& span, int index) const;
  void Assemble();
  bool Factorise();
  void Solve(std::vector<double>& vector) const;
  bool IsRestrained(int freedom) const;
  std::array<double, 6> ToMember(const std::vector<double>& global, int span) const;
  End Integrate(const SpanGrid& grid, const GridForces& forces, End start, std::vector<double>* displacement) const;
  static std::array<double, 2> EndForcesAgainst(const Span& span, End gap);

  std::vector<Span> spans_;
  std::vector<NodeSupportType> supports_;
  std::vector<std::array<double, 6>> band_;  // upper half of the symmetric stiffness matrix, diagonal first
  double cosine_ = 1, sine_ = 0;
  double shearStiffness_ = 0;  // 0: shear deformation is neglected
  double reference_ = 1;
  std::vector<TaperedSection> taper_;
  bool stable_ = false;
};
