#pragma once
#include <functional>

#include "building/framing/JoistLayout.h"
#include "building/framing/WFrame.h"
#include "common/loads/WLoadArray.h"

inline constexpr int NoStandardArea = -1, FloorArea = 0, RoofArea = 1;  // the first two of the standard joist areas

// A joist area: a floor or roof area of one storey with three or four corners, framed by joists.
class WDiaphragm : public WFrame {
  RUNTIME_CLASS_OF(WDiaphragm)
 public:
  explicit WDiaphragm(int standardArea = NoStandardArea);
  WDiaphragm(const WDiaphragm& other);  // complete
  WDiaphragm& operator=(const WDiaphragm& other);
  // For another area of the model: all but framing members and loads.
  void CopyFrom(const WDiaphragm& other);

  float keyValue = 0;                                                 // only compared
  WLineOrientation supportOrientation = WLineOrientation::ConstantX;  // of the supporting lines: joists run across
  std::string label;
  // What the last search for supports of the joists has found; NotChecked without joists.
  SupportState supportStatus = SupportState::NotSearched, previousSupportStatus = SupportState::Supported;
  bool shapeValid = true;
  WLoadArray loads;
  int standardArea = NoStandardArea;
  bool flagged = false;
  int cornerCount = 4;
  int referenceEdge = -1;
  WJoistLayout layout = WJoistLayout::Unset;

  WJoist& GetJoistModel() { return joistModel_; }  // its material, section and settings stand for every joist
  const WJoist& GetJoistModel() const { return joistModel_; }
  WMember* GetMemberModel() override { return &joistModel_; }
  void BuildMemberModel(const WMember* member) override;
  void UpdateFramingMembers() override;
  void RebuildFraming();  // whatever the program

  std::vector<WLine> GetEdges() const override;  // of the corners in use
  WPointArray GetCorners() const;                // likewise
  bool IsEqual(const WDiaphragm& other) const;

  // In plan; the span runs from support to support.
  float GetSpan() const;
  float GetWidth() const;
  float GetPlanArea() const { return GetSpan() * GetWidth(); }
  float GetWidthStart() const;
  float GetSpanLow() const;
  float GetSpanHigh() const;
  bool IsLargeEnough() const;
  std::optional<WLine> GetReferenceEdge() const;
  bool SelectReferenceEdgeAt(const WPoint& point);
  float GetJoistAngle(bool fullCircle) const;  // radians
  bool HasEdgeAt(const WPoint& point, float tolerance) const;
  bool HasCornerAt(const WPoint& point, float tolerance) const;
  // Depth of the joists; of the storey's floor where there is no section or that is asked for.
  float GetFloorDepth(float storeyDepth, bool useStorey) const;
  WPoint GetReferencePoint(float storeyDepth, bool useStorey) const;  // up through the sloped floor
  bool IsSloped() const;
  bool IsValidShape() const { return cornerCount == 3 || PassesShapeTest(); }
  // False when that has just been lost.
  bool UpdateShapeFlag();
  bool UpdateStatusFlag();

  // Editing in plan (JoistAreaEditing.cpp).
  bool ValidateDrawnShape(bool fixCrossing);
  void MoveCorners(const WPoint& offset);
  void MoveCorner(const WPoint& dragPoint, const WPoint& displacement);
  int FindNearestEdge(const WPoint& point) const;
  bool WouldCrossOppositeEdge(const WPoint& dragPoint, const WPoint& displacement) const;
  // Moves the nearest edge, and when the area grows also the edges of neighbours on its line
  // (WDiaphragmArray::FindSharingEdge). Coordinates are rounded.
  void MoveEdge(const WPoint& dragPoint, const WPoint& displacement, float increment,
                const std::vector<WDiaphragm*>& neighbours);
  // Tries the edges and layouts until `isSupported` says so.
  bool FindSupportedLayout(const std::function<bool(WDiaphragm&)>& isSupported);

  void FollowPoints(WPointArray& copy) override;
  void Serialize(CArchive& archive) override;

 private:
  WJoist MakeJoist(const JoistPlace& place, const std::string& name) const;
  using CornerMoves = std::vector<std::pair<WPoint*, WPoint>>;
  void PlanEdgeMove(int edge, const WPoint& move, float increment, CornerMoves& moves);

  WJoist joistModel_;
};

// Keeps the area as it was, to be shown after the model has changed.
class WDiaphragmSupportError : public MError {
 public:
  WDiaphragmSupportError(RaisedCode raised, SupportState state, const WDiaphragm& area);
  bool IsSupportError() const override { return true; }

  SupportState state;
  const WDiaphragm area;
};
std::unique_ptr<MError> MakeSupportError(const WDiaphragm& area, SupportState state);  // null for no error

std::string GetAreaTypeName(int standardArea);

class WDiaphragmArray : public MPtrArray<WDiaphragm> {
 public:
  WDiaphragmArray FindBySupportOrientation(WLineOrientation orientation) const;
  WDiaphragmArray FindByLevel(int level) const;
  WDiaphragmArray FindByMemberCode(int code) const;
  // `standard`: areas without a type count as this one's when they equal it.
  WDiaphragmArray FindByAreaType(int standardArea, const WDiaphragm* standard = nullptr) const;
  float GetTotalArea() const;
  bool NameExists(const std::string& name) const;
  std::string MakeUniqueName(int standardArea) const;
  void RenumberLabels();  // "j1" and on, by storey and plane
  // Another area of the same level and supports covers part of this one.
  bool HasOverlap(const WDiaphragm& area) const;
  // The areas of a level that have an edge on this line.
  std::vector<WDiaphragm*> FindSharingEdge(const WLine& edge, int level) const;
  // A rectangle like `model`; null when it has no extent or overlaps another area.
  WDiaphragm* AddRectangularArea(const WPoint& corner, const WPoint& opposite, const WDiaphragm& model);
};
