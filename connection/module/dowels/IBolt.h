#pragma once
// A group of bolts or lag screws in its place: what fits there, its resistance, and the search for a layout that
// suffices. The derived classes for each load direction define the place and the order of the search.
#include <optional>
#include <vector>

#include "connection/module/dowels/LateralValue.h"
#include "connection/module/dowels/LayoutSearch.h"
#include "connection/module/plates/FacePull.h"

// Check of lateral and withdrawal load together, for the screws that carry both: those next to the side plates. kN.
struct CombinedCheck {
  int screws = 0;  // number of these screws in each plate
  float load = 0, resistance = 0;
  float angle = 0;  // angle of the load to the face of the wood, radians
  // True: the screws are nearer to failure without the pull-out load. Gravity lasts longer,
  // and wood resists less under lasting loads.
  bool withoutPullout = false;
};

// The resistances of a joint's fasteners, kN. Each plate has a group of fasteners, and each value is for all groups
// together. An empty value: this resistance wasn't checked.
struct DowelResistance {
  YieldLimits yield;
  LateralValue lateral;
  // Withdrawal load that is compared with the resistance. The uppermost screw is pulled most, so this is its pull
  // multiplied by the number of screws that are pulled.
  float withdrawalLoad = 0;
  std::optional<float> withdrawal;  // resistance of lag screws to the withdrawal load
  std::optional<CombinedCheck> combined;
  std::optional<float> netTension, rowTearOut, groupTearOut;
};

// The member resists more shear if its fasteners are farther from the loaded edge. This says which fasteners can be far
// enough from that edge: all sizes at any place, all sizes at the right place, only small sizes, or none.
enum class DepthCase { AnyPlace = 1, AnySize = 2, SmallSizesOnly = 3, Unreachable = 4 };

struct MemberShearCheck {
  float effectiveDepth = 0, requiredDepth = 0;
  DepthCase depthCase = DepthCase::AnyPlace;
  // Shear resistances of the member, in kN: if the joint is farther from the member's end than five times the member's
  // depth, and if it is nearer. The program doesn't know where along the member the joint is. So the design only fails
  // if the load exceeds the first resistance. If it exceeds the second one, a warning asks for this distance.
  float farFromEnd = 0, nearEnd = 0;
  float averageDepth = 0;  // the mean of the member's effective depths at the two face plates of a hanger
  // Distance of the fasteners' centre from the loaded edge of the member, on the plate where it is least.
  float centreDepth = 0;
  bool Passes() const { return effectiveDepth >= requiredDepth * (1 - ModuleTolerance); }
  // True if the load acts below mid-depth of the member, and so may split its wood (TQR table 12.5.1C, note 2).
  bool IsBelowMiddle(const ModuleSettings& settings, const IMember& member) const;
};

MemberShearCheck CheckShearAtConnection(const IMember& member, float load, float effectiveDepth, DepthCase depthCase);

struct DowelSelection {
  JointRefusal refusal;  // if set, the search found no layout, and the other fields have no meaning
  DowelLayout layout;
  DowelResistance resistance;
  std::optional<MemberShearCheck> shear;  // only under a load perpendicular to grain
  bool adequate = false;
  // False if the steel of the fasteners is too weak. A plate without room for its weld counts as too weak as well, so
  // that the search goes on to other layouts.
  bool steelHolds = false;
};

class IBolt {
 public:
  // The most rows, and the most fasteners in a row, that the search tries and forms offer. Both are estimates of ours:
  // larger numbers would only make the search slower.
  static constexpr int MostRows = 20, MostPerRow = 50;

  explicit IBolt(const DowelTask& task);
  virtual ~IBolt() = default;
  const DowelTask task;

  // Returns a refusal if this kind of fastener is impossible in this place.
  virtual JointRefusal CheckConnection() const = 0;
  // Searches a layout: chooses the values that are 0 in `seed`. The search begins with the usual diameter and goes on
  // to larger ones. `smallerSizesToo`: it then tries smaller ones.
  virtual DowelSelection SelectFasteners(const DowelLayout& seed, bool smallerSizesToo = true) const;

  // Returns how long a row of fasteners may be, with all other values as in `layout`. The result is negative if
  // there is no room for the rows side by side.
  virtual float GetAvailableInRowLength(const DowelLayout& layout) const = 0;
  // True if the fasteners of this layout fit in the joint. Here and in the next four functions, a value of 0 in the
  // layout stands for the least permitted one.
  bool Fits(const DowelLayout& layout) const;
  int GetMaxRows(DowelLayout layout) const;
  int GetMaxBoltsPerRow(DowelLayout layout) const;
  // These two functions return the greatest spacing that fits, for at least two rows or at least two fasteners in a
  // row. They return 0 if not even the least spacing fits.
  float GetMaxRowSpacing(DowelLayout layout) const;
  float GetMaxSpacingInRow(DowelLayout layout) const;

  DowelResistance ComputeResistance(const DowelLayout& layout, const FastenerPull& pull) const;
  float GetRatio(const DowelResistance& resistance) const;

 protected:
  using Level = SearchLevel<DowelLayout>;

  // Returns the size of the steel plate that this group of fasteners needs, measured perpendicular to its rows.
  virtual float GetGroupLength(const DowelLayout& layout) const = 0;
  // Returns the inner levels of the search (see LayoutSearch.h), such as the numbers of rows and of fasteners in a row.
  // They depend on the kind of joint. The outer levels are plate thickness and diameter in every joint.
  virtual std::vector<Level> GetSearchOrder() const = 0;
  virtual int GetStartSizeIndex() const;
  // Returns the least size of the washer under a bolt of this diameter in tension, or 0 if no washer is needed.
  virtual float GetLeastWasher(float /*diameter*/) const { return 0; }
  // Returns the pull on the fasteners next to the side plate.
  virtual FastenerPull GetPull(const DowelLayout& layout) const { return GetEvenPull(layout.perRow); }
  FastenerPull GetEvenPull(int fasteners) const;  // pull on each fastener from a pull-out load alone
  virtual void ComputeMemberResistance(const DowelLayout&, DowelResistance&) const {}
  virtual std::optional<MemberShearCheck> CheckMemberShear(const DowelLayout&) const { return {}; }

  Level Rows() const;
  Level PerRow() const;
  // Returns the level of the layout search (see LayoutSearch.h) that chooses the spacing within a row. It begins with
  // the least permitted spacing, and ends with the one that gives the full design value.
  Level Spacings(int steps) const;
  // Returns a level of the layout search (see LayoutSearch.h). It first admits only spacings that leave
  // room for washers, and then all spacings.
  Level RoomForWashers() const;
  // True if even the strongest layout that the inner levels of the search could find resists less than half the load.
  // To save time, the search then tries only that layout. With a larger share than half, the search could miss layouts
  // that are a little stronger than expected.
  bool IsHopeless(const DowelLayout& strongest) const;
  // Returns a level of the layout search (see LayoutSearch.h) that chooses nothing, but saves time. If even full rows
  // with the longest screws resist less than half the load, it writes these rows and screws into the trial. The levels
  // inside it then have nothing left to try, and the search ends at once with the strongest layout, which the report
  // shows. Otherwise this level leaves the trial as it is.
  Level FullRowsWhereHopeless() const;

  MemberShearCheck MakeShearCheck(float effectiveDepth, DepthCase depthCase) const;
  float GetRequiredDepth() const;
  JointRefusal CheckNetSection(float memberDepth, int text) const;
  float GetSmallestDiameter() const;
  float GetLargestDiameter() const;
  DowelResistance ComputeResistance(const DowelLayout& layout) const {
    return ComputeResistance(layout, GetPull(layout));
  }
  // Returns the ratio of the required effective depth to the actual one. Returns 0 if the actual one suffices. Also
  // returns 0 if it is too small wherever the fasteners are, since the search then has nothing to improve.
  float GetMemberShearRatio(const DowelLayout& layout) const;
  // Returns the ratio of load to resistance for the steel of the fasteners, in shear and tension.
  virtual float GetSteelRatio(const DowelLayout& layout) const { return GetSteelRatio(layout, GetPull(layout)); }
  float GetSteelRatio(const DowelLayout& layout, const FastenerPull& pull) const;
  const float tolerance;  // tolerance in comparisons of lengths

 private:
  DowelLayout WithLeastValues(DowelLayout layout) const;
  std::vector<float> GetThicknesses(const DowelLayout& seed) const;
  std::vector<float> GetDiameters(const DowelLayout& seed, bool smallerSizesToo) const;
  void AddWithdrawal(const DowelLayout& layout, const FastenerPull& pull, DowelResistance& resistance) const;
  CombinedCheck CheckCombinedLoad(const DowelLayout& layout, int pulled, const DowelResistance& resistance) const;
  float GetLargestThatFits(DowelLayout layout, float DowelLayout::*spacing, float least) const;
  // Values of one fastener, which don't depend on count and spacing.
  struct UnitValues {
    float diameter = 0, thickness = 0, screwLength = 0;
    YieldLimits yield;
    float withdrawal = 0;
  };
  mutable UnitValues known_;
};
