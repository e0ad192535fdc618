#pragma once
#include <functional>

#include "building/framing/JoistLayout.h"
#include "building/framing/WFrame.h"
#include "common/loads/WLoadArray.h"

// Types of joist areas: Floor and Roof are the first two of the standard areas.
inline constexpr int NoStandardArea = -1, FloorArea = 0, RoofArea = 1;

// A joist area: a floor or roof area of one storey with three or four corners, framed by joists.
class WDiaphragm : public WFrame {
  RUNTIME_CLASS_OF(WDiaphragm)
 public:
  explicit WDiaphragm(int standardArea = NoStandardArea);
  WDiaphragm(const WDiaphragm& other);  // copies everything
  WDiaphragm& operator=(const WDiaphragm& other);
  // Makes this area like `other`, another area of the model. Framing members and loads stay.
  void CopyFrom(const WDiaphragm& other);

  float keyValue = 0;                                                 // compared by IsEqual, otherwise unused
  WLineOrientation supportOrientation = WLineOrientation::ConstantX;  // direction of the lines on which the joists rest
  std::string label;
  // The result of the last search for supports of the joists, and that of the search
  // before; NotChecked if the area has no joists.
  SupportState supportStatus = SupportState::NotSearched, previousSupportStatus = SupportState::Supported;
  bool shapeValid = true;
  WLoadArray loads;
  int standardArea = NoStandardArea;
  bool flagged = false;
  int cornerCount = 4;
  int referenceEdge = -1;
  WJoistLayout layout = WJoistLayout::Unset;

  WJoist& GetJoistModel() { return joistModel_; }  // all joists have its material, section and settings
  const WJoist& GetJoistModel() const { return joistModel_; }
  WMember* GetMemberModel() override { return &joistModel_; }
  void BuildMemberModel(const WMember* member) override;
  void UpdateFramingMembers() override;
  void RebuildFraming();  // lays out the joists again in every program; UpdateFramingMembers does this only in some

  std::vector<WLine> GetEdges() const override;  // edges between the first `cornerCount` points
  WPointArray GetCorners() const;                // the first `cornerCount` points
  bool IsEqual(const WDiaphragm& other) const;

  // Dimensions in plan. The span runs from support to support, and the width perpendicular to it.
  float GetSpan() const;
  float GetWidth() const;
  float GetPlanArea() const { return GetSpan() * GetWidth(); }
  float GetWidthStart() const;
  float GetSpanLow() const;
  float GetSpanHigh() const;
  bool IsLargeEnough() const;
  std::optional<WLine> GetReferenceEdge() const;
  bool SelectReferenceEdgeAt(const WPoint& point);
  // Returns the direction of the joists in radians: below pi, or with `fullCircle` below 2 pi.
  float GetJoistAngle(bool fullCircle) const;
  bool HasEdgeAt(const WPoint& point, float tolerance) const;
  bool HasCornerAt(const WPoint& point, float tolerance) const;
  // Returns the depth of the joists; that of the storey's floor if the joists
  // have no section, or if `useStorey` is set.
  float GetFloorDepth(float storeyDepth, bool useStorey) const;
  // Returns a vector straight up through the floor, even a sloped one: its z is the vertical depth.
  WPoint GetReferencePoint(float storeyDepth, bool useStorey) const;
  bool IsSloped() const;
  bool IsValidShape() const { return cornerCount == 3 || PassesShapeTest(); }
  // Update the remembered state of the shape, and that of the supports. Return false if the shape has just become
  // invalid, or if the joists have just lost their supports.
  bool UpdateShapeFlag();
  bool UpdateStatusFlag();

  // Functions with which the user reshapes the area in plan. They are in JoistAreaEditing.cpp.
  bool ValidateDrawnShape(bool fixCrossing);
  void MoveCorners(const WPoint& offset);
  void MoveCorner(const WPoint& dragPoint, const WPoint& displacement);
  int FindNearestEdge(const WPoint& point) const;
  bool WouldCrossOppositeEdge(const WPoint& dragPoint, const WPoint& displacement) const;
  // Moves the edge that is nearest to `dragPoint`, and rounds its new coordinates to `increment`. If the area grows,
  // edges of `neighbours` on the same line move too: WDiaphragmArray::FindSharingEdge finds these areas.
  void MoveEdge(const WPoint& dragPoint, const WPoint& displacement, float increment,
                const std::vector<WDiaphragm*>& neighbours);
  // Tries each edge as reference edge, with each layout, until `isSupported` returns true. If no layout is supported,
  // the joists run parallel to the first edge.
  bool FindSupportedLayout(const std::function<bool(WDiaphragm&)>& isSupported);

  void FollowPoints(WPointArray& copy) override;
  void Serialize(CArchive& archive) override;

 private:
  WJoist MakeJoist(const JoistPlace& place, const std::string& name) const;
  using CornerMoves = std::vector<std::pair<WPoint*, WPoint>>;
  void PlanEdgeMove(int edge, const WPoint& move, float increment, CornerMoves& moves);

  WJoist joistModel_;
};

// The message that the joists of an area lack supports. Holds a copy of the area, since it
// may be shown after the model has changed.
class WDiaphragmSupportError : public MError {
 public:
  WDiaphragmSupportError(RaisedCode raised, SupportState state, const WDiaphragm& area);
  bool IsSupportError() const override { return true; }

  SupportState state;
  const WDiaphragm area;
};
// Returns the message for a state of the supports, or null if that state is no error.
std::unique_ptr<MError> MakeSupportError(const WDiaphragm& area, SupportState state);

std::string GetAreaTypeName(int standardArea);

class WDiaphragmArray : public MPtrArray<WDiaphragm> {
 public:
  WDiaphragmArray FindBySupportOrientation(WLineOrientation orientation) const;
  WDiaphragmArray FindByLevel(int level) const;
  WDiaphragmArray FindByMemberCode(int code) const;
  // Finds the areas of this type. `standard`: also finds areas without a type that equal this one.
  WDiaphragmArray FindByAreaType(int standardArea, const WDiaphragm* standard = nullptr) const;
  float GetTotalArea() const;
  bool NameExists(const std::string& name) const;
  std::string MakeUniqueName(int standardArea) const;
  // Names all areas again, j1, j2 and so on: by storey, and within a storey by the position of their plane.
  void RenumberLabels();
  // True if another area on the same level, with the same direction of supports, covers part of this one.
  bool HasOverlap(const WDiaphragm& area) const;
  // Returns the areas of this level that have an edge on this line.
  std::vector<WDiaphragm*> FindSharingEdge(const WLine& edge, int level) const;
  // Adds a rectangular area that is otherwise like `model`. Returns null if it would have
  // no extent or would overlap another area.
  WDiaphragm* AddRectangularArea(const WPoint& corner, const WPoint& opposite, const WDiaphragm& model);
};
