#pragma once
#include <array>
#include <optional>
#include <vector>

#include "building/anchorage/WOverturningRestraint.h"
#include "building/anchorage/WTiedownConfiguration.h"
#include "common/geometry/WQuadrilateral.h"
#include "platform/core/Fields.h"

enum class EndRestraint : int { Holddown = 1, Tiedown = 2 };

// How the wall beside one side of an opening is held down. Products are named by their reference number in the
// structure's lists.
struct WOpeningSide {
  explicit WOpeningSide(int level = 0) : tiedown(level) {}
  int endStuds = 2;
  int holddown = NoRestraint;
  int attachmentCode = 1;  // 2: an anchor bolt above the first level
  EndRestraint restraint = EndRestraint::Holddown;
  int tiedownComponents = NoRestraint;
  WTiedownConfiguration tiedown;
};

enum class WOpeningDimension : int { Width = 0, Height = 1, StartOffset = 2, BottomOffset = 3 };

// A door or window. The wall that it belongs to owns it and is named where offsets are wanted. Side 0 is its start
// side, side 1 its end side.
class WOpening : public WQuadrilateral {
 public:
  explicit WOpening(int level = 0) : sides{WOpeningSide(level), WOpeningSide(level)} {}

  std::array<WOpeningSide, 2> sides;
  bool excluded = false;  // from the opening areas that class a building as enclosed or open

  float GetStartOffset(const WQuadrilateral& wall) const { return GetStart() - wall.GetStart(); }
  float GetEndOffset(const WQuadrilateral& wall) const { return GetEnd() - wall.GetStart(); }
  float GetBottomOffset(const WQuadrilateral& wall) const { return GetBaseElevation() - wall.GetBaseElevation(); }
  float GetOpeningArea() const { return GetSpan() * GetHeight(WHeightOf::Mean); }
  // Diagonal corners after one dimension changed: top of the start side, bottom of the end side.
  std::array<WPoint, 2> GetCornersWith(WOpeningDimension dimension, float value, const WQuadrilateral& wall) const;

  static const CRuntimeClass& Class();
  template <class Self, class Visit>
  static void Fields(Self& o, Visit&& field) {
    field("Excluded", o.excluded, Since(1));
    for (auto& side : o.sides) {
      field("End studs", side.endStuds, Since(2));
      field("Hold-down", side.holddown, Since(3));
      field("Attachment", side.attachmentCode, Since(3));
    }
    for (auto& side : o.sides) {
      field("Restraint", side.restraint, Since(4));
      field("Tie-down components", side.tiedownComponents, Since(4));
      field("Tie-down", side.tiedown, Since(4));
    }
  }
  void Serialize(CArchive& archive);
};

// The openings of one wall, by their start along it.
class WOpeningArray : public std::vector<WOpening> {
 public:
  using std::vector<WOpening>::vector;
  void SortByStart();
  // The first opening that ends (side 1) just before the position or starts (side 0) just after it; -1 without one.
  int FindOpeningAt(int side, float position, float tolerance) const;
  float GetOpeningArea() const;  // of those that are not excluded
  void Serialize(CArchive& archive);
};
