#pragma once
// A group of shear plates in its place: what fits there, what it resists, and the search for one that suffices.
// The classes of the load directions give the place, the resistance and the inner levels of the search.
#include "connection/module/dowels/IBolt.h"
#include "connection/module/shearplates/ShearPlateTask.h"

// What all groups resist, kN. A value that is empty was not checked.
struct ShearPlateResistance {
  float CD = 1, CM = 1, Ct = 1, Cft = 1, Cst = 1, Cdelta = 1, Cg = 1;
  float parallel = 0, perpendicular = 0;  // P', Q'
  float capacity = 0;                     // in the direction of the load
  bool metalGoverns = false;
  std::optional<float> netTension = {}, rowTearOut = {}, groupTearOut = {};

  float GetFactorProduct() const { return CD * CM * Ct * Cft * Cdelta; }
};

struct ShearPlateSelection {
  JointRefusal refusal;  // then there is none
  ShearPlateLayout layout;
  ShearPlateResistance resistance;
  std::optional<MemberShearCheck> shear;  // under a load across the grain
  bool adequate = false;
  bool steelHolds = false;  // the bolts, in a plate that has room for its weld
};

class IShearPlate {
 public:
  static constexpr int MostTotal = 30, MostRows = 15;  // that are searched or offered

  explicit IShearPlate(const ShearPlateTask& task);
  virtual ~IShearPlate() = default;
  const ShearPlateTask task;
  const float tolerance;  // of lengths

  // Can the member take shear plates at all?
  virtual JointRefusal CheckConnection() const { return CheckMember(0); }
  // What the seed leaves at 0 is chosen: the smallest size, then the fewest shear plates, then the fewest rows.
  ShearPlateSelection SelectFasteners(const ShearPlateLayout& seed) const;

  // In these a value of 0, or one that is too small, stands for the least.
  ShearPlateLayout WithLeastValues(ShearPlateLayout layout) const;
  bool Fits(const ShearPlateLayout& layout) const { return HasRoom(WithLeastValues(layout)); }
  bool FitsInAnyRows(ShearPlateLayout layout) const;  // where the rows are unknown

  // For the full design value.
  float GetOptimalSpacingInRow(const ShearPlateSize& size) const { return GetFullSpacing(size, 0, 1); }
  float GetOptimalRowSpacing(const ShearPlateSize& size) const { return GetFullSpacing(size, 1, 0); }

 protected:
  using Level = SearchLevel<ShearPlateLayout>;
  struct Span {
    float least, most;
  };

  virtual bool HasRoom(const ShearPlateLayout& layout) const = 0;
  virtual std::vector<Level> GetSearchOrder() const = 0;  // inside size, total and rows
  virtual bool TriesMostRowsFirst() const { return false; }
  virtual ShearPlateResistance ComputeResistance(const ShearPlateLayout& layout) const = 0;
  virtual float GetSteelRatio(const ShearPlateLayout&) const { return 0; }  // of the bolts
  virtual std::optional<MemberShearCheck> CheckMemberShear(const ShearPlateLayout&) const { return {}; }

  JointRefusal CheckMember(float depthKeptFree) const;

  // One step of a search level: the value that is given, else from one end of `tried` to the other in equal steps.
  SearchStep StepThrough(ShearPlateLayout& trial, float ShearPlateLayout::*field, int index, int steps, Span tried,
                         float leastAllowed) const;
  SearchStep StepSpacingInRow(ShearPlateLayout& trial, int index, Span tried) const;
  SearchStep StepRowSpacing(ShearPlateLayout& trial, int index, Span tried) const;

  // With the factors of the member, and `distanceFactor` or the spacing factor, whichever is less.
  ShearPlateResistance GetFactors(const ShearPlateLayout& layout, float distanceFactor) const;
  float GetEdgeFactor(const ShearPlateLayout& layout, float distance, WoodEdge edge) const;
  float GetGroupWidth(const ShearPlateLayout& layout) const;  // of the wood that takes part across the grain

  // Cg of the full and of the short rows.
  struct RowFactors {
    float full, shortRow;
  };
  RowFactors GetGroupActionFactors(const ShearPlateLayout& layout, float woodWidth) const;
  // What one group carries, from what one shear plate carries in a full and in a short row.
  static float SumOverRows(const ShearPlateLayout& layout, float inFullRow, float inShortRow);
  // Sets Cg and the capacity, for a load in one direction: the metal limits each row by itself.
  void AddUpRows(const ShearPlateLayout& layout, float unitValue, float woodWidth, ShearPlateResistance& r) const;

  float GetRequiredDepth() const { return requiredDepth_; }
  MemberShearCheck MakeShearCheck(float effectiveDepth, DepthCase depthCase) const;

 private:
  std::vector<int> GetSizes(int given) const;
  Level Rows() const;
  float GetFullSpacing(const ShearPlateSize& size, float acrossRows, float alongRow) const;  // in that direction
  float GetGroupSpacingFactor(const ShearPlateLayout& layout) const;
  float GetRatio(const ShearPlateResistance& resistance) const;

  const float requiredDepth_, thinnestPlate_;
  const float sine_, cosine_;                     // of the load's angle
  const FullShearPlateSpacings fullSpacings_[2];  // small, large
};
