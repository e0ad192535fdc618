#pragma once
// A group of shear plates on a member: checks whether a layout has room, computes its resistance, and searches
// a layout that suffices. The search first chooses the size of the shear plates, their number and the number
// of rows. There is a derived class for each direction of the load. It places the group, computes its
// resistance, and chooses the spacings and distances.
#include "connection/module/dowels/IBolt.h"
#include "connection/module/shearplates/ShearPlateTask.h"

// The resistance of the shear plates of all steel plates together, in kN. An empty value wasn't checked.
struct ShearPlateResistance {
  float CD = 1, CM = 1, Ct = 1, Cft = 1, Cst = 1, Cdelta = 1, Cg = 1;
  float parallel = 0, perpendicular = 0;  // resistances P' and Q'
  float capacity = 0;                     // resistance in the direction of the load
  bool metalGoverns = false;
  std::optional<float> netTension = {}, rowTearOut = {}, groupTearOut = {};

  float GetFactorProduct() const { return CD * CM * Ct * Cft * Cdelta; }
};

struct ShearPlateSelection {
  JointRefusal refusal;  // if set, no layout was found
  ShearPlateLayout layout;
  ShearPlateResistance resistance;
  std::optional<MemberShearCheck> shear;  // only under a load perpendicular to the grain
  bool adequate = false;
  // False if the bolts are too weak. A plate without room for its weld counts as too weak as well, so that the search
  // goes on to other layouts.
  bool steelHolds = false;
};

class IShearPlate {
 public:
  static constexpr int MostTotal = 30, MostRows = 15;  // largest numbers that the search tries and forms offer

  explicit IShearPlate(const ShearPlateTask& task);
  virtual ~IShearPlate() = default;
  const ShearPlateTask task;
  const float tolerance;  // for comparing lengths

  // Returns a refusal if the member can't take any shear plates.
  virtual JointRefusal CheckConnection() const { return CheckMember(0); }
  // Searches a layout. Values of `seed` that are 0 are chosen: the smallest size first, then the
  // fewest shear plates, then the fewest rows.
  ShearPlateSelection SelectFasteners(const ShearPlateLayout& seed) const;

  // WithLeastValues replaces values of 0, and spacings that are too small, by the least
  // permitted ones. Fits tests the layout with these.
  ShearPlateLayout WithLeastValues(ShearPlateLayout layout) const;
  bool Fits(const ShearPlateLayout& layout) const { return HasRoom(WithLeastValues(layout)); }
  // True if the layout fits. If its number of rows is still open (0), one number that fits is enough.
  bool FitsInAnyRows(ShearPlateLayout layout) const;

  // Return the spacings at which the shear plates have their full design value.
  float GetOptimalSpacingInRow(const ShearPlateSize& size) const { return GetFullSpacing(size, 0, 1); }
  float GetOptimalRowSpacing(const ShearPlateSize& size) const { return GetFullSpacing(size, 1, 0); }

 protected:
  using Level = SearchLevel<ShearPlateLayout>;
  struct Span {
    float least, most;
  };

  virtual bool HasRoom(const ShearPlateLayout& layout) const = 0;
  // Returns the inner levels of the layout search (see LayoutSearch.h). The outer levels, which are the same for all
  // groups, choose the size, the total and the number of rows.
  virtual std::vector<Level> GetSearchOrder() const = 0;
  virtual bool TriesMostRowsFirst() const { return false; }
  virtual ShearPlateResistance ComputeResistance(const ShearPlateLayout& layout) const = 0;
  virtual float GetSteelRatio(const ShearPlateLayout&) const { return 0; }  // load to resistance ratio of the bolts
  virtual std::optional<MemberShearCheck> CheckMemberShear(const ShearPlateLayout&) const { return {}; }

  JointRefusal CheckMember(float depthKeptFree) const;

  // Takes one step of the search for a length, such as a spacing. If the user has given this length, only that is
  // tried. Otherwise the steps go from one end of `tried` to the other.
  SearchStep StepThrough(ShearPlateLayout& trial, float ShearPlateLayout::*field, int index, int steps, Span tried,
                         float leastAllowed) const;
  SearchStep StepSpacingInRow(ShearPlateLayout& trial, int index, Span tried) const;
  SearchStep StepRowSpacing(ShearPlateLayout& trial, int index, Span tried) const;

  // Returns the adjustment factors for this layout. The geometry factor Cdelta is the lesser of
  // `distanceFactor` and the spacing factor.
  ShearPlateResistance GetFactors(const ShearPlateLayout& layout, float distanceFactor) const;
  float GetEdgeFactor(const ShearPlateLayout& layout, float distance, WoodEdge edge) const;
  // Returns the width of wood, perpendicular to the grain, that resists together with the group.
  float GetGroupWidth(const ShearPlateLayout& layout) const;

  // The group action factor Cg of full rows, and of short rows. A short row has fewer shear plates than the others,
  // since the total number can't always be divided evenly.
  struct RowFactors {
    float full, shortRow;
  };
  RowFactors GetGroupActionFactors(const ShearPlateLayout& layout, float woodWidth) const;
  // Adds up the strength of one group. `inFullRow` and `inShortRow`: the strength of one shear
  // plate in a full row, and in a short one.
  static float SumOverRows(const ShearPlateLayout& layout, float inFullRow, float inShortRow);
  // Sets Cg and the capacity for a load parallel or perpendicular to the grain. The strength
  // of the metal limits each row separately.
  void AddUpRows(const ShearPlateLayout& layout, float unitValue, float woodWidth, ShearPlateResistance& r) const;

  float GetRequiredDepth() const { return requiredDepth_; }
  MemberShearCheck MakeShearCheck(float effectiveDepth, DepthCase depthCase) const;

 private:
  std::vector<int> GetSizes(int given) const;
  Level Rows() const;
  // Returns the spacing that two neighbours need for their full design value. `acrossRows` and
  // `alongRow`: the direction from one to the other.
  float GetFullSpacing(const ShearPlateSize& size, float acrossRows, float alongRow) const;
  float GetGroupSpacingFactor(const ShearPlateLayout& layout) const;
  float GetRatio(const ShearPlateResistance& resistance) const;

  const float requiredDepth_, thinnestPlate_;
  const float sine_, cosine_;                     // of the angle between load and grain
  const FullShearPlateSpacings fullSpacings_[2];  // for small and for large shear plates
};
