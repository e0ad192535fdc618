#pragma once
#include <array>
#include <optional>
#include <string>
#include <vector>

#include "building/blocks/WBuildingFace.h"
#include "building/blocks/WRoofPanel.h"
#include "building/blocks/WStorey.h"
#include "common/base/Arrays.h"

// How two blocks lie relative to each other in plan.
enum class WBlockRelation : int {
  Apart = 0,
  Overlap = 1,
  Contact = 2,  // the blocks touch along a side
  Corner = 3,
  Contained = 4,
  StaggeredOverlap = 5,
  StaggeredContact = 6,
};

struct WBlockMeeting {
  WBlockRelation relation = WBlockRelation::Apart;
  Side side = Side::None;  // side of the first block that faces the second; None if two sides reach into it
  WPoint low, high;        // corners of the area that both blocks cover
  bool Overlaps() const { return relation == WBlockRelation::Overlap || relation == WBlockRelation::StaggeredOverlap; }
  bool Touches() const { return relation == WBlockRelation::Contact || relation == WBlockRelation::StaggeredContact; }
  bool IsStaggered() const {
    return relation == WBlockRelation::StaggeredOverlap || relation == WBlockRelation::StaggeredContact;
  }
};

enum class WRidge : int { AlongY = 0, AlongX = 1 };
enum class WRoofStyle : int { Gable = 0, Hip = 1, Flat = 2 };
enum class WRoofHeight : int { Eave = 0, Mean = 1, Ridge = 2 };

struct WRoofDefaults {
  WRoofStyle style = WRoofStyle::Gable;
  float slope = 30;  // slope of the roof in degrees
  float overhang = 0;
};

// A block of a building: a rectangle in plan, parallel to the axes, with storeys and a roof. `Side` numbers its sides,
// its roof panels and its building faces. A side runs from the corner with its own number to the next one.
class WBlock : public CObject, public WQuadrilateral {
  RUNTIME_CLASS_OF(WBlock)
 public:
  explicit WBlock(float roofSlope = 30);
  WBlock(const WBlock& other);
  WBlock& operator=(const WBlock& other);

  std::string name;
  bool skipGableEnds = false;  // without effect, kept for older files: gables always count
  // True: the user says that the roof also covers ground without walls, as over a porch. Otherwise that ground is open.
  bool coversOpenGround = false;
  std::array<int, 8> storeyGroups{1};
  WStoreyArray storeys;  // from the lowest up; the last one is the roof level
  AtSides<WRoofPanel> panels;
  AtSides<WBuildingFace> buildingFaces;

  // Data of the roof as a whole. Its panels have data of their own.
  WRidge ridge = WRidge::AlongY;
  float ridgeOffset = 0;  // distance of the ridge from the middle of the block, positive towards higher coordinates
  float rise = 48;        // height from eave to ridge
  AtSides<float> rememberedSlopes;

  // Corners and dimensions of the block in plan.
  const WPoint& GetLow() const { return GetVertex(3); }   // south-west corner
  const WPoint& GetHigh() const { return GetVertex(1); }  // north-east corner
  WPoint GetOrigin() const { return GetLow(); }
  float GetWidthX() const { return GetHigh().x - GetLow().x; }
  float GetDepthY() const { return GetHigh().y - GetLow().y; }
  float GetPlanArea() const { return GetWidthX() * GetDepthY(); }
  float GetSideCoordinate(Side side) const;
  float GetSideLength(Side side) const { return Axis(side) == 0 ? GetWidthX() : GetDepthY(); }
  void MoveSideTo(Side side, float coordinate);
  // Moves the block in plan, so that its south-west corner comes to `x` and `y`.
  void MoveTo(float x, float y);
  bool SetUp(const WPoint& corner, const WPoint& opposite, const WStoreyArray& newStoreys, int storeyCount,
             const WRoofDefaults& roof);
  bool IsEqual(const WBlock& other) const;
  WBlockMeeting Classify(const WBlock& other) const;
  // Returns the side of this block on which the other one stands as a wing, or None. A wing is narrower than this
  // block; with `lenient` it may be as wide.
  Side GetAbutmentSide(const WBlock& other, bool lenient = false) const;
  // Returns the side at which the other block touches or overlaps this one; None if they don't meet.
  Side GetContactSide(const WBlock& other) const;

  // Functions for the storeys of the block.
  int GetTopStoreyIndex() const { return storeys.GetTopIndex(); }
  float GetEaveElevation() const { return storeys.empty() ? 0 : storeys.back().elevation; }
  int GetGroupCount() const;
  int GetGroupIndex(int storey) const;
  struct PlanExtent {
    float start = 0, end = 0, length = 0;
  };
  // Returns the extent of the block along a side, between the outermost walls: what the wind on this side meets.
  PlanExtent GetExtentAlong(Side side) const;
  // Returns the range from the lowest start to the highest end of the two sides next to `side`. `length`:
  // that of the longer one of these two sides.
  PlanExtent GetExtentBeside(Side side) const;
  bool IsGableWallBelow(const WLine& wallLine, Side side, float wallHeight) const;
  void UpdateBuildingFaces();

  // Functions for the roof of the block.
  float GetRidgeElevation() const { return GetEaveElevation() + rise; }
  float GetRoofHeight(WRoofHeight which) const;
  float GetRidgeCoordinate() const;
  void SetRidgeCoordinate(float coordinate);
  bool IsFlatRoof() const;
  bool HasHip() const;
  bool HasVerticalPlane() const;
  Side GetFirstPlane() const { return ridge == WRidge::AlongX ? Side::North : Side::East; }
  bool IsPlaneSide(Side side) const { return (Axis(side) == 0) == (ridge == WRidge::AlongX); }
  bool HasEave(Side side) const;
  bool IsShedSlope(Side side) const;  // true for the sloping plane of a shed roof
  // Returns the horizontal distance from the eave on this side to the place where the roof is as high as the ridge.
  float GetRun(Side side) const;
  // Returns the horizontal distance from a side to the ridge; nothing for the two sides at the ends of the ridge.
  std::optional<float> GetDistanceToRidge(Side side) const;
  void ApplyDefaultRoof(const WRoofDefaults& defaults);
  void SetRidge(WRidge direction);
  void SetFlatRoof(bool flat);
  void RecomputePlaneSlopes();
  bool SetRiseFromSlope(Side side);
  bool PlaceRidgeBySlopes(Side side);
  float GetMinHipSlope(Side side, bool halve) const;
  std::optional<float> AdjustHipSlope(Side side, bool useAdjacent);
  void MatchHipEaves(Side side);
  void BuildRoofPanels();
  // Returns the total area of the roof surfaces, measured along their slopes and without overhangs.
  float GetRoofArea() const;

  void FollowPoints(WPointArray& copy) override;
  void Serialize(CArchive& archive) override;

 private:
  float GetTolerance() const;
  // `eave`, `ridge`: the points at each corner, which has the number of the side that begins there. `overhang`: how far
  // the eave of each side reaches out at its two corners.
  struct RoofPoints {
    AtSides<WPoint> eave, ridge;
    AtSides<std::array<WPoint, 2>> overhang;
  };
  RoofPoints ComputeRoofPoints() const;
  void SetPanelCorners();
  void AdoptParts();
};

// The blocks of a building. Functions that need the neighbours of a block are here:
// neighbours follow from the plan and aren't stored.
class WBlockArray : public MPtrArray<WBlock> {
 public:
  // Adds a block, named `Block n`. Returns null if there are other blocks and the
  // new one doesn't meet exactly one of them.
  WBlock* AddNewBlock(const WPoint& corner, const WPoint& opposite, const WStoreyArray& storeys, int storeyCount,
                      const WRoofDefaults& roof);
  WBlock* FindAtPoint(const WPoint& point, float tolerance, int level = -1) const;
  std::vector<WBlock*> FindAllAtPoint(const WPoint& point, float tolerance, int level = -1) const;
  struct Extents {
    WPoint low, high;
  };
  Extents GetExtents() const;
  int GetMaxTopStoreyIndex() const;
  int GetGroupIndexForLevel(int level) const;

  std::vector<WBlock*> GetSideNeighbours(const WBlock& block, Side side) const;
  // Returns the neighbours of a block that reach up to this level.
  std::vector<WBlock*> GetNeighbours(const WBlock& block, int level = 1) const;
  bool AreAllLinked() const;
  // Returns the wings of a block.
  std::vector<WBlock*> GetChildren(const WBlock& block) const;
  bool HasParents(const WBlock& block) const;
  // Moves the sides of a block to the outermost wall lines of its storeys, unless the block would lose or gain a
  // neighbour. The faces of the storeys must be up to date.
  void UpdateGeometry(WBlock& block, bool snap);

  // Functions for the roofs of all blocks.
  float GetHighestRoof(WRoofHeight which) const;
  bool HasHipRoof() const;
  void SetRiseAndUpdate(WBlock& block, float rise, Side side);
  bool ChangePanelType(WBlock& block, Side side, WRoofPanelType type, bool vertical);
  bool CanJoinEnd(const WBlock& block, Side side) const;
  // Continues the roof of a wing over its parent block. Returns false if that isn't possible.
  bool JoinRoofTo(WBlock& wing, WBlock& parent, bool turnRidge, bool matchEaves);
  void JoinRoofs(bool onlyJoined);
  float GetTotalRoofArea() const;

  void Serialize(CArchive& archive);

 private:
  bool JoinPanel(WBlock& block, Side side, bool vertical, WBlock* neighbour);
  void JoinChildRoofs(WBlock& block, bool onlyJoined, std::vector<const WBlock*>& joined);
  WBlock* GetFirstNeighbour(const WBlock& block, Side side) const;
};
