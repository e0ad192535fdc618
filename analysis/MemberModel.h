#pragma once
// The member as a plane frame of straight spans. Lengths along the member, forces in stored units, all signs those of
// statics: x to the right, y up, moments counterclockwise; inside a span sagging moments are positive.
#include <array>
#include <vector>

#include "analysis/AnalysisEngine.h"

// Places of a span at which forces and deflections are known. Between neighbours no load begins, ends or stands alone.
struct SpanGrid {
  std::vector<double> x;
  // By interval: what the moments and shears at its ends (M, V, M, V) add to rotation and to displacement.
  std::vector<std::array<double, 4>> rotation, displacement;
};

struct GridForces {
  struct At {
    double shear = 0, moment = 0;
  };
  std::vector<At> left, right;  // on both sides of each place
  void Reset(size_t count) {
    left.assign(count, {});
    right.assign(count, {});
  }
};

// A load on a span in the member's own axes.
struct SpanLoad {
  double start = 0, end = 0;        // the same: a force or moment at one place
  double across1 = 0, across2 = 0;  // towards the ground: per length at start and end, or the force
  double along1 = 0, along2 = 0;    // towards the right node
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
  std::vector<std::vector<double>> displacement;  // across the member, up positive
  // Vertical, up positive; of supports that answer straight up, and of those that hold along the slope as well.
  std::vector<double> uprightReaction, heldReaction;
  double axialForce = 0;  // at the first node; tension positive
};

class MemberModel {
 public:
  MemberModel(const AnalysisInput& input, std::vector<NodeSupportType> supports);

  bool IsStable() const { return stable_; }
  int SpanCount() const { return static_cast<int>(spans_.size()); }
  double SpanLength(int span) const { return spans_[span].length; }  // along the member
  double SpanStart(int span) const { return spans_[span].start; }
  double TotalLength() const { return spans_.back().start + spans_.back().length; }
  double Cosine() const { return cosine_; }
  double Sine() const { return sine_; }
  NodeSupportType Support(int node) const { return supports_[node]; }
  const std::vector<NodeSupportType>& Supports() const { return supports_; }
  bool IsFree(int node) const { return supports_[node] == NodeSupportType::Free; }
  bool HoldsRotation(int node) const;
  double GrossStiffness(int span) const { return spans_[span].stiffness / spans_[span].openings; }  // EI
  double ReferenceFactor() const { return reference_; }  // what brings deflections to the reference stiffness

  SpanGrid MakeGrid(int span, std::vector<double> places) const;
  MemberResponse Analyze(const std::vector<SpanGrid>& grids, const LoadSystem& loads) const;

 private:
  struct Span {
    double start = 0, length = 0;
    double openings = 1;                                 // what they leave of the stiffness
    double stiffness = 0;                                // EI; the sections of a taper are multiples of it
    std::array<std::array<double, 2>, 2> flexibility{};  // rotation and displacement of the right end, by M and V
    std::array<std::array<double, 6>, 6> matrix{};       // in the member's axes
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
  std::vector<std::array<double, 6>> band_;  // upper half of the symmetric matrix, diagonal first
  double cosine_ = 1, sine_ = 0;
  double shearStiffness_ = 0;  // 0: none counted
  double reference_ = 1;
  std::vector<TaperedSection> taper_;
  bool stable_ = false;
};
