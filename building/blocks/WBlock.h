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
  int side = -1;     // of the first block: the one that faces the other; -2 when two sides reach into it
  WPoint low, high;  // of what both cover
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
// numbering: 0 at high y, 1 at high x, 2 at low y, 3 at low x; side i runs from corner i to the next.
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
  std::array<WRoofPanel, 4> panels;
  std::array<WBuildingFace, 4> buildingFaces;

  // The roof: panels, and
  WRidge ridge = WRidge::AlongY;
  float ridgeOffset = 0;  // from the middle of the block, towards high coordinates
  float rise = 48;        // from eave to ridge
  std::array<float, 4> rememberedSlopes;

  // Plan.
  static int GetOppositeSide(int side) { return (side + 2) % 4; }
  WPoint GetOrigin() const { return GetVertex(3); }
  float GetWidthX() const { return GetVertex(2).x - GetVertex(3).x; }
  float GetDepthY() const { return GetVertex(0).y - GetVertex(3).y; }
  float GetPlanArea() const { return GetWidthX() * GetDepthY(); }
  float GetSideCoordinate(int side) const;
  float GetSideLength(int side) const { return side % 2 == 0 ? GetWidthX() : GetDepthY(); }
  void MoveSideTo(int side, float coordinate);
  void MoveTo(float x, float y);  // the low corner
  bool SetUp(const WPoint& corner, const WPoint& opposite, const WStoreyArray& newStoreys, int storeyCount,
             const WRoofDefaults& roof);
  bool IsEqual(const WBlock& other) const;
  WBlockMeeting Classify(const WBlock& other) const;
  // The side of this block on which the other one stands as a wing; below 0 when that is as wide (`lenient`: wider).
  int GetAbutmentSide(const WBlock& other, bool lenient = false) const;
  int GetContactSide(const WBlock& other) const;  // -1 when they neither touch nor overlap

  // Storeys.
  int GetTopStoreyIndex() const { return storeys.GetTopIndex(); }
  float GetEaveElevation() const { return storeys.empty() ? 0 : storeys.back().elevation; }
  int GetGroupCount() const;
  int GetGroupIndex(int storey) const;
  struct PlanExtent {
    float start = 0, end = 0, length = 0;
  };
  PlanExtent GetExtentAlong(int face) const;   // between the outermost walls, as the wind on the face sees it
  PlanExtent GetExtentBeside(int face) const;  // of both faces beside it; the longer one's length
  bool IsGableWallBelow(const WLine& wallLine, int side, float wallHeight) const;
  void UpdateBuildingFaces();

  // Roof.
  float GetRidgeElevation() const { return GetEaveElevation() + rise; }
  float GetRoofHeight(WRoofHeight which) const;
  float GetRidgeCoordinate() const;
  void SetRidgeCoordinate(float coordinate);
  bool IsFlatRoof() const;
  bool HasHip() const;
  bool HasVerticalPlane() const;
  bool IsPlaneSide(int side) const { return (side % 2 == 0) == (ridge == WRidge::AlongX); }
  bool HasEave(int side) const;
  bool IsShedSlope(int side) const;                         // the sloped plane of a roof whose other plane is vertical
  float GetRun(int side) const;                             // horizontal, from the eave to the ridge's height
  std::optional<float> GetDistanceToRidge(int side) const;  // of plane sides
  void ApplyDefaultRoof(const WRoofDefaults& defaults);
  void SetRidge(WRidge direction);
  void SetFlatRoof(bool flat);
  void RecomputePlaneSlopes();
  bool SetRiseFromSlope(int side);
  bool PlaceRidgeBySlopes(int side);
  float GetMinHipSlope(int side, bool halve) const;
  std::optional<float> AdjustHipSlope(int side, bool useAdjacent);
  void MatchHipEaves(int side);
  void BuildRoofPanels();
  float GetRoofArea() const;  // of the sloped surfaces, without overhangs

  void FollowPoints(WPointArray& copy) override;
  void Serialize(CArchive& archive) override;

 private:
  float GetTolerance() const;
  // Eave and ridge points by corner, and how far the eaves reach out, by side and its two corners.
  struct RoofPoints {
    std::array<WPoint, 4> eave, ridge;
    std::array<std::array<WPoint, 2>, 4> overhang;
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

  std::vector<WBlock*> GetSideNeighbours(const WBlock& block, int side) const;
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
  void SetRiseAndUpdate(WBlock& block, float rise, int side);
  bool ChangePanelType(WBlock& block, int side, WRoofPanelType type, bool vertical);
  bool CanJoinEnd(const WBlock& block, int side) const;
  // The roof of a wing runs on over its parent.
  bool JoinRoofTo(WBlock& wing, WBlock& parent, bool turnRidge, bool matchEaves);
  void JoinRoofs(bool onlyJoined);
  float GetTotalRoofArea() const;

  void Serialize(CArchive& archive);

 private:
  bool JoinPanel(WBlock& block, int side, bool vertical, WBlock* neighbour);
  void JoinChildRoofs(WBlock& block, bool onlyJoined, std::vector<const WBlock*>& joined);
  WBlock* GetFirstNeighbour(const WBlock& block, int side) const;
};
