#pragma once
#include <array>
#include <optional>
#include <string>
#include <vector>

#include "building/blocks/WBuildingFace.h"
#include "building/blocks/WRoofPanel.h"
#include "building/blocks/WStorey.h"
#include "common/base/Arrays.h"

// How two blocks lie to each other in plan.
enum class WBlockRelation : int {
  Apart = 0,
  Overlap = 1,
  Contact = 2,  // along a side
  Corner = 3,
  Contained = 4,
  StaggeredOverlap = 5,
  StaggeredContact = 6,
};

struct WBlockMeeting {
  WBlockRelation relation = WBlockRelation::Apart;
  Side side = Side::None;  // of the first block: the one that faces the other; none where two sides reach into it
  WPoint low, high;        // of what both cover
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
  float slope = 30;  // degrees
  float overhang = 0;
};

// A rectangle in plan, parallel to the axes, with storeys and a roof. Sides, roof panels and building faces share one
// numbering, that of `Side`. A side runs from its own corner to that of the next side.
class WBlock : public CObject, public WQuadrilateral {
  RUNTIME_CLASS_OF(WBlock)
 public:
  explicit WBlock(float roofSlope = 30);
  WBlock(const WBlock& other);
  WBlock& operator=(const WBlock& other);

  std::string name;
  bool skipGableEnds = false;  // an older choice, kept for its files alone: gables count
  // The user says that the roof is there also where no walls stand, as over a porch. Else that ground is open.
  bool coversOpenGround = false;
  std::array<int, 8> storeyGroups{1};
  WStoreyArray storeys;  // from the lowest; the last one is the roof level
  AtSides<WRoofPanel> panels;
  AtSides<WBuildingFace> buildingFaces;

  // The roof: panels, and
  WRidge ridge = WRidge::AlongY;
  float ridgeOffset = 0;  // from the middle of the block, towards high coordinates
  float rise = 48;        // from eave to ridge
  AtSides<float> rememberedSlopes;

  // Plan.
  const WPoint& GetLow() const { return GetVertex(3); }   // the corner in the south-west
  const WPoint& GetHigh() const { return GetVertex(1); }  // in the north-east
  WPoint GetOrigin() const { return GetLow(); }
  float GetWidthX() const { return GetHigh().x - GetLow().x; }
  float GetDepthY() const { return GetHigh().y - GetLow().y; }
  float GetPlanArea() const { return GetWidthX() * GetDepthY(); }
  float GetSideCoordinate(Side side) const;
  float GetSideLength(Side side) const { return Axis(side) == 0 ? GetWidthX() : GetDepthY(); }
  void MoveSideTo(Side side, float coordinate);
  void MoveTo(float x, float y);  // the low corner
  bool SetUp(const WPoint& corner, const WPoint& opposite, const WStoreyArray& newStoreys, int storeyCount,
             const WRoofDefaults& roof);
  bool IsEqual(const WBlock& other) const;
  WBlockMeeting Classify(const WBlock& other) const;
  // The side of this block on which the other one stands as a wing; none when that is as wide (`lenient`: wider).
  Side GetAbutmentSide(const WBlock& other, bool lenient = false) const;
  Side GetContactSide(const WBlock& other) const;  // none when they neither touch nor overlap

  // Storeys.
  int GetTopStoreyIndex() const { return storeys.GetTopIndex(); }
  float GetEaveElevation() const { return storeys.empty() ? 0 : storeys.back().elevation; }
  int GetGroupCount() const;
  int GetGroupIndex(int storey) const;
  struct PlanExtent {
    float start = 0, end = 0, length = 0;
  };
  PlanExtent GetExtentAlong(Side side) const;   // between the outermost walls, as the wind on the face sees it
  PlanExtent GetExtentBeside(Side side) const;  // of both faces beside it; the longer one's length
  bool IsGableWallBelow(const WLine& wallLine, Side side, float wallHeight) const;
  void UpdateBuildingFaces();

  // Roof.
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
  bool IsShedSlope(Side side) const;                         // the sloped plane of a roof whose other plane is vertical
  float GetRun(Side side) const;                             // horizontal, from the eave to the ridge's height
  std::optional<float> GetDistanceToRidge(Side side) const;  // of plane sides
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
  float GetRoofArea() const;  // of the sloped surfaces, without overhangs

  void FollowPoints(WPointArray& copy) override;
  void Serialize(CArchive& archive) override;

 private:
  float GetTolerance() const;
  // Eave and ridge points by the side that begins at their corner, and how far the eaves reach out, by side and its two
  // corners.
  struct RoofPoints {
    AtSides<WPoint> eave, ridge;
    AtSides<std::array<WPoint, 2>> overhang;
  };
  RoofPoints ComputeRoofPoints() const;
  void AdoptParts();
};

// The blocks of a building. What needs a block's neighbours is asked here: they follow from the plan and are not kept.
class WBlockArray : public MPtrArray<WBlock> {
 public:
  // A new block, named "Block n". Null when others exist and it does not meet exactly one of them.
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
  std::vector<WBlock*> GetNeighbours(const WBlock& block, int level = 1) const;  // that reach this storey
  bool AreAllLinked() const;
  std::vector<WBlock*> GetChildren(const WBlock& block) const;  // its wings
  bool HasParents(const WBlock& block) const;
  // Brings the sides of a block to the outermost wall lines of its storeys, where no neighbour is lost or gained by it.
  // The faces must be up to date.
  void UpdateGeometry(WBlock& block, bool snap);

  // Roofs.
  float GetHighestRoof(WRoofHeight which) const;
  bool HasHipRoof() const;
  void SetRiseAndUpdate(WBlock& block, float rise, Side side);
  bool ChangePanelType(WBlock& block, Side side, WRoofPanelType type, bool vertical);
  bool CanJoinEnd(const WBlock& block, Side side) const;
  // The roof of a wing runs on over its parent.
  bool JoinRoofTo(WBlock& wing, WBlock& parent, bool turnRidge, bool matchEaves);
  void JoinRoofs(bool onlyJoined);
  float GetTotalRoofArea() const;

  void Serialize(CArchive& archive);

 private:
  bool JoinPanel(WBlock& block, Side side, bool vertical, WBlock* neighbour);
  void JoinChildRoofs(WBlock& block, bool onlyJoined, std::vector<const WBlock*>& joined);
  WBlock* GetFirstNeighbour(const WBlock& block, Side side) const;
};
