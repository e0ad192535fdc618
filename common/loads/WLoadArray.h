#pragma once
#include <cstdint>
#include <vector>

#include "common/base/Arrays.h"
#include "common/loads/WLoad.h"

// A search for loads. The wanted values are set on the key, and the mask says which attributes are compared.
struct WLoadKey : WLoad {
  enum Attribute : uint32_t {
    Name = 0x1,
    LineOrientation = 0x2,
    MemberLoadType = 0x4,
    Constant = 0x8,
    Start = 0x20,
    End = 0x40,
    EndMagnitude = 0x80,
    Distribution = 0x100,
    WindSide = 0x200,
    Level = 0x400,
    ExtentKind = 0x800,
    Face = 0x2000,
    TributaryWidth = 0x8000,
    Diaphragm = 0x10000,
    Stage = 0x20000,
    ForceKind = 0x40000,
    OtherMemberLoadType = 0x80000,
    AnyFlagBit = 0x100000,
    SourceKind = 0x200000,
    Origin = 0x400000,
    Pattern = 0x800000,
    CaseSlot = 0x1000000,
    LoadType = 0x2000000,
    OtherLoadType = 0x4000000,
    Orientation = 0x8000000,
    Shape = 0x10000000,
    OtherDiaphragm = 0x20000000,
    EitherLocation = 0x40000000,
    Block = 0x80000000,
  };
  explicit WLoadKey(uint32_t mask) : mask(mask) {}
  uint32_t mask;
  WLoadShape shape = WLoadShape::None;
};

// The loads of a member, a wall, a joist area or a storey. Each entry knows whether the list owns it: search
// results only refer to loads of other lists.
class WLoadArray : public MPtrArray<WLoad, WLoadKey> {
 public:
  WLoad* AddCopy(const WLoad& load, bool keepOrigin = false);  // the origin of the copy is Copy, unless `keepOrigin`
  void AppendCopies(const WLoadArray& source, bool keepOrigin = false);

  // Return references to the loads that match.
  WLoadArray Find(const WLoadKey& key) const;
  WLoadArray FindByMemberLoadType(WMemberLoadType type) const;
  WLoadArray FindExceptMemberLoadType(WMemberLoadType type) const;
  WLoadArray FindByLoadType(WLoadType type) const;
  WLoadArray FindExceptLoadType(WLoadType type) const;
  WLoadArray FindByDistribution(WDistribution distribution) const;
  WLoadArray FindByForceKind(WForceKind kind) const;
  WLoadArray FindByStorey(int level) const;
  WLoadArray FindByWindSide(WWindSide side) const;
  WLoadArray FindBySourceKind(WLoadSource kind) const;
  WLoadArray FindByOrigin(WLoadOrigin origin) const;
  WLoadArray FindByStage(WLoadStage stage) const;
  WLoadArray FindByPattern(WLoadPattern pattern) const;
  WLoadArray FindByCaseSlot(WLateralCase slot) const;
  WLoadArray FindByLineOrientation(WLineOrientation orientation) const;
  WLoadArray FindByOrientation(WLoadOrientation orientation) const;
  WLoadArray FindByShapeCode(WLoadShape shape) const;
  WLoadArray FindByLocation(float start, float end) const;
  WLoadArray FindByBlock(int index) const;
  WLoadArray FindByFlags(unsigned bits) const;

  void SortByStart();
  void SortByLocation();  // loads at the same place are sorted by order index

  // Returns new loads that don't overlap, and whose sum is the same at every place. The forces of several wall ends may
  // act on one post. In their sum with overstrength, some count without it: these are divided by `endForceDivisor`.
  WLoadArray MergeOverlappingLoads(float endForceDivisor = 1) const;
  // Returns two lists with references to these loads. The second list has the loads with a negative intensity.
  std::pair<WLoadArray, WLoadArray> SplitBySign() const;

  void SetOwnerOfAll(WMember* owner);
  void SetSecondOwnerOfAll(WShearWall* wall);
  void SetJoistAreaOfAll(WDiaphragm* area);
  void SetLoadTypeOfAll(WLoadType type);
  void ConvertAreaToLineAll(bool onMember = false, float factor = 1);

  bool HasLoadType(WLoadType type) const;
  int Count(WLoadType type, WLoadOrigin origin) const;
  bool HasPartialWindCase() const;
  bool HasAxisLoads(WLineOrientation line, bool wind, bool seismic) const;
  // True if a combined hold-down force, or the force of a wall end, acts at the place of `load` in the case `inCase`.
  // `spacing`: distance from the end of the segment to its hold-down.
  bool HasUpliftDuplicate(const WLoad& load, WLateralCase inCase, WDiaphragmMode mode, bool overstrength,
                          float spacing) const;
  bool HasHolddownDuplicate(const WLoad& load, WLateralCase inCase, WDiaphragmMode mode, float spacing) const;

  struct Extent {
    float low = 1e10f, high = -1e10f;  // these values stay if there are no loads
  };
  Extent GetExtent() const;
  // Returns the distance of the resultant from a position. If the loads form a couple, it is the distance
  // for the loads with a positive moment alone.
  float GetResultantOffset(float position) const;
  // Intensities of lateral and of vertical loads for the scale of drawings, by distribution (point, line, area).
  struct Intensities {
    std::array<float, 3> lateral{}, vertical{};
  };
  // Raises each value in `ranges` that is below the range of the intensities in this list.
  void GetIntensityRanges(Intensities& ranges) const;
  // Lowers each value in `smallest` that is above the smallest intensity in this list.
  void GetSmallestIntensities(Intensities& smallest) const;

  float GetTotal() const;
  float GetStartSum() const;
  float GetMaxIntensity(WMemberLoadType type, WDistribution distribution) const;  // the largest intensity, at least 0
  float GetMinIntensity(WMemberLoadType type, WDistribution distribution) const;  // the smallest intensity, at most 0
  float GetMaxIntensityOfShape(WMemberLoadType type, WLoadShape shape) const;
  float GetMinIntensityOfShape(WMemberLoadType type, WLoadShape shape) const;
  float GetMinIntensityOfType(WLoadType type, WDistribution distribution) const;
};
