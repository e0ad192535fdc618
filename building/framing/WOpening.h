#pragma once
#include <array>
#include <optional>
#include <vector>

#include "building/anchorage/WOverturningRestraint.h"
#include "building/anchorage/WTiedownConfiguration.h"
#include "common/geometry/WQuadrilateral.h"
#include "platform/core/Fields.h"

enum class EndRestraint : int { Holddown = 1, Tiedown = 2 };

// How the wall is held down at one side of an opening. Products are named by their
// reference numbers in the lists of the structure.
struct WOpeningSide {
  explicit WOpeningSide(int level = 0) : tiedown(level) {}
  int endStuds = 2;
  int holddown = NoRestraint;
  int attachmentCode = 1;  // 2: by an anchor bolt that goes through the floor to the storey below; 1: in any other way
  EndRestraint restraint = EndRestraint::Holddown;
  int tiedownComponents = NoRestraint;
  WTiedownConfiguration tiedown;
};

enum class WOpeningDimension : int { Width = 0, Height = 1, StartOffset = 2, BottomOffset = 3 };

// A door or window. Its wall owns it, and functions that measure from the start of the wall get the wall as an
// argument. Side 0 of an opening is its start side, and side 1 its end side.
class WOpening : public WQuadrilateral {
 public:
  explicit WOpening(int level = 0) : sides{WOpeningSide(level), WOpeningSide(level)} {}

  std::array<WOpeningSide, 2> sides;
  bool excluded = false;  // doesn't count in the opening areas that decide whether the building is enclosed or open

  float GetStartOffset(const WQuadrilateral& wall) const { return GetStart() - wall.GetStart(); }
  float GetEndOffset(const WQuadrilateral& wall) const { return GetEnd() - wall.GetStart(); }
  float GetBottomOffset(const WQuadrilateral& wall) const { return GetBaseElevation() - wall.GetBaseElevation(); }
  float GetOpeningArea() const { return GetSpan() * GetHeight(WHeightOf::Mean); }
  // Returns two diagonal corners of the opening after a change of one dimension: the top of the
  // start side and the bottom of the end side.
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

// The openings of one wall, in the order of their start.
class WOpeningArray : public std::vector<WOpening> {
 public:
  using std::vector<WOpening>::vector;
  void SortByStart();
  // Returns the index of the first opening whose end (side 1) is just before the position, or whose start (side
  // 0) is just after it; -1 if there is none.
  int FindOpeningAt(int side, float position, float tolerance) const;
  float GetOpeningArea() const;  // total area, without excluded openings
  void Serialize(CArchive& archive);
};
