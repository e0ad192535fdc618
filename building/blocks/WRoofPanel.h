#pragma once
#include <array>

#include "building/blocks/Side.h"
#include "building/framing/WDiaphragm.h"

class WBlock;

enum class WRoofPanelType : int {
  None = -1,   // the roof is flat here
  Gable = 0,   // vertical, over a gable wall
  Hip = 1,     // sloping end of a roof
  Joined = 2,  // the roof continues over a neighbouring block
  Plane = 3,   // from an eave to the ridge; vertical: the high side of a shed roof
};

// The part of a panel between two adjacent corners along one axis. Its extent
// along another axis changes linearly there.
struct WPanelStretch {
  float start = 0, end = 0;
  float atStart = 0, atEnd = 0;  // extent at the start and at the end
  float low = 0;                 // lowest coordinate of the extent
};

// One plane of a block's roof, over one side of the block. Its vertices are the start of the eave,
// the start of the ridge, the end of the ridge and the end of the eave, as seen along the side.
// Slopes are in degrees from the horizontal.
class WRoofPanel : public WDiaphragm {
  RUNTIME_CLASS_OF(WRoofPanel)
 public:
  static constexpr float Vertical = 90;

  WRoofPanel() = default;

  float slope = Vertical;
  float overhang = 0;  // of the eave, horizontally beyond the block's side
  // The overhang for the other kind of roof: it takes effect if a sloped roof becomes flat, or a flat one sloped.
  float rememberedOverhang = 0;
  struct Raised {
    float from = 0, to = 0;
  } raised;  // entered and actual slope of a hip that had no room for the entered one; not in files
  WRoofPanelType type = WRoofPanelType::Hip;
  Side side = Side::None;   // side of the block on which the panel lies
  WBlock* block = nullptr;  // the block that owns this panel

  void UpdateFramingMembers() override {}  // rafters are not laid out
  bool IsVertical() const;
  void SetPointsAndOrder(const WPointArray& points);

  WLineOrientation GetEaveOrientation() const;
  float GetEaveCoordinate() const { return Across(0); }
  float GetRidgeCoordinate() const { return type == WRoofPanelType::Plane ? Across(1) : Along(1); }
  float GetEaveStart() const { return Along(0); }
  float GetEaveEnd() const { return Along(3); }
  float GetRidgeStart() const { return type == WRoofPanelType::Plane ? Along(1) : Across(1); }
  float GetRidgeEnd() const { return type == WRoofPanelType::Plane ? Along(2) : Across(2); }
  float GetEaveLength() const { return Along(3) - Along(0); }
  float GetRidgeLength() const { return Along(2) - Along(1); }
  float GetRise() const { return Height(1) - Height(0); }
  float GetRun() const { return std::abs(Across(1) - Across(0)); }
  float GetRafterLength() const;
  float GetProjectedArea() const { return (GetEaveLength() + GetRidgeLength()) / 2 * GetRise(); }
  // Return the angles at which the panel's edges rise from the eave to the ridge,
  // at its start and at its end, in radians.
  float GetStartHipAngle() const;
  float GetEndHipAngle() const;
  float GetOverhangDrop() const;
  // Returns the mean height of the panel's outline above the top of a wall, over the length of that wall.
  float GetMeanHeightAboveWall(float wallTop, const WLine& wallLine) const;
  // Divides the panel at its corners along `axis`, and returns the extent of each
  // part along `measured`. Axes: 0 x, 1 y, 2 z.
  std::vector<WPanelStretch> GetStretches(int axis, int measured) const;

  void Serialize(CArchive& archive) override;

 private:
  int AlongAxis() const { return Axis(side); }
  float Get(int vertex, int axis) const { return GetPoint(vertex) ? GetVertex(vertex)[axis] : 0; }
  float Along(int vertex) const { return Get(vertex, AlongAxis()); }
  float Across(int vertex) const { return Get(vertex, 1 - AlongAxis()); }
  float Height(int vertex) const { return Get(vertex, 2); }
};
