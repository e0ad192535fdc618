#pragma once
// A group of bolts or lag screws in its place: what fits there, what it resists, and the search for one that suffices.
// The classes of the load directions give the place and the order of the search.
#include <optional>
#include <vector>

#include "connection/module/dowels/LateralValue.h"
#include "connection/module/dowels/LayoutSearch.h"
#include "connection/module/plates/FacePull.h"

// Lateral and withdrawal load as one, on the screws that hold both: those that the side plates pull at. kN.
struct CombinedCheck {
  int screws = 0;  // of each plate
  float load = 0, resistance = 0;
  float angle = 0;              // to the face of the wood, radians
  bool withoutPullout = false;  // which would be held more easily, by its duration
};

// What all groups resist, kN. A value that is empty was not checked.
struct DowelResistance {
  YieldLimits yield;
  LateralValue lateral;
  float withdrawalLoad = 0;         // as if all screws that hold it were pulled like the uppermost
  std::optional<float> withdrawal;  // lag screws that are pulled out too
  std::optional<CombinedCheck> combined;
  std::optional<float> netTension, rowTearOut, groupTearOut;
};

// Where a group must stand for the member to resist the load in shear.
enum class DepthCase { AnyPlace = 1, AnySize = 2, SmallSizesOnly = 3, Unreachable = 4 };

struct MemberShearCheck {
  float effectiveDepth = 0, requiredDepth = 0;
  DepthCase depthCase = DepthCase::AnyPlace;
  float farFromEnd = 0, nearEnd = 0;  // kN; the first is the one that is judged
  float averageDepth = 0;             // of the effective depths, where the plates of one hanger differ in it
  float centreDepth = 0;              // of the fasteners' centre, on the plate where it is lowest
  bool Passes() const { return effectiveDepth >= requiredDepth * (1 - ModuleTolerance); }
};

MemberShearCheck CheckShearAtConnection(const IMember& member, float load, float effectiveDepth, DepthCase depthCase);

struct DowelSelection {
  JointRefusal refusal;  // then there is none
  DowelLayout layout;
  DowelResistance resistance;
  std::optional<MemberShearCheck> shear;  // under a load across the grain
  bool adequate = false;
  bool steelHolds = false;  // the fasteners themselves, in a plate that has room for its weld
};

class IBolt {
 public:
  static constexpr int MostRows = 20, MostPerRow = 50;  // that are searched or offered

  explicit IBolt(const DowelTask& task);
  virtual ~IBolt() = default;
  const DowelTask task;

  // Can the place take this kind of fastener at all?
  virtual JointRefusal CheckConnection() const = 0;
  // What the seed leaves at 0 is chosen. `smallerSizesToo`: after those from the first size up.
  virtual DowelSelection SelectFasteners(const DowelLayout& seed, bool smallerSizesToo = true) const;

  // Length that a row may have beside the other values of a complete layout; negative when the rows have no room.
  virtual float GetAvailableInRowLength(const DowelLayout& layout) const = 0;
  // In all of these a value of 0 stands for the least.
  bool Fits(const DowelLayout& layout) const;
  int GetMaxRows(DowelLayout layout) const;
  int GetMaxBoltsPerRow(DowelLayout layout) const;
  float GetMaxRowSpacing(DowelLayout layout) const;    // of two rows or more; 0 when the least does not fit
  float GetMaxSpacingInRow(DowelLayout layout) const;  // likewise

  DowelResistance ComputeResistance(const DowelLayout& layout, const FastenerPull& pull) const;
  float GetRatio(const DowelResistance& resistance) const;

 protected:
  using Level = SearchLevel<DowelLayout>;

  virtual float GetGroupLength(const DowelLayout& layout) const = 0;  // the plate's width across the rows
  // The levels inside those of plate thickness and diameter.
  virtual std::vector<Level> GetSearchOrder() const = 0;
  virtual int GetStartSizeIndex() const;
  virtual float GetLeastWasher(float /*diameter*/) const { return 0; }  // under a bolt that is pulled; 0 without one
  // The pull on the fasteners next to the side plate.
  virtual FastenerPull GetPull(const DowelLayout& layout) const { return GetEvenPull(layout.perRow); }
  FastenerPull GetEvenPull(int fasteners) const;  // of a pull-out load alone
  virtual void ComputeMemberResistance(const DowelLayout&, DowelResistance&) const {}
  virtual std::optional<MemberShearCheck> CheckMemberShear(const DowelLayout&) const { return {}; }

  Level Rows() const;
  Level PerRow() const;
  Level Spacings(int steps) const;  // from the least to the full spacing in a row
  Level RoomForWashers() const;     // spacings that leave it, then all
  // To save time: where the strongest choice of the inner levels carries less than half the load, it alone is tried.
  bool IsHopeless(const DowelLayout& strongest) const;
  Level FullRowsWhereHopeless() const;  // of the longest screws

  MemberShearCheck MakeShearCheck(float effectiveDepth, DepthCase depthCase) const;
  float GetRequiredDepth() const;
  JointRefusal CheckNetSection(float memberDepth, int text) const;
  float GetSmallestDiameter() const;
  float GetLargestDiameter() const;
  DowelResistance ComputeResistance(const DowelLayout& layout) const {
    return ComputeResistance(layout, GetPull(layout));
  }
  // Required to effective depth where the latter is too small; 0 where no layout would help.
  float GetMemberShearRatio(const DowelLayout& layout) const;
  // The ratio of the fasteners themselves, in shear and tension.
  virtual float GetSteelRatio(const DowelLayout& layout) const { return GetSteelRatio(layout, GetPull(layout)); }
  float GetSteelRatio(const DowelLayout& layout, const FastenerPull& pull) const;
  const float tolerance;  // of lengths

 private:
  DowelLayout WithLeastValues(DowelLayout layout) const;
  std::vector<float> GetThicknesses(const DowelLayout& seed) const;
  std::vector<float> GetDiameters(const DowelLayout& seed, bool smallerSizesToo) const;
  void AddWithdrawal(const DowelLayout& layout, const FastenerPull& pull, DowelResistance& resistance) const;
  CombinedCheck CheckCombinedLoad(const DowelLayout& layout, int pulled, const DowelResistance& resistance) const;
  float GetLargestThatFits(DowelLayout layout, float DowelLayout::*spacing, float least) const;
  // What one fastener has, whatever the count and the spacing.
  struct UnitValues {
    float diameter = 0, thickness = 0, screwLength = 0;
    YieldLimits yield;
    float withdrawal = 0;
  };
  mutable UnitValues known_;
};
