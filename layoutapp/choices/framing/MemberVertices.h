#pragma once
// The dialog for typing all corners of one beam, column, joist area or wall together. It edits a draft, which
// changes the building when the user accepts it.
#include "building/structure/SupportSearch.h"
#include "layoutapp/choices/LayoutInput.h"

namespace VerticesForm {
// Order: only for beams, which are supported by beams of a lower order.
enum : int { Form = 20200, Order = 21449 };
inline constexpr int Labels[] = {21433, 21434, 21435, 21436};
// For each corner the fields for x, y and z.
inline constexpr int Points[4][3] = {
    {21440, 21441, 21442}, {21443, 21444, 21445}, {21446, 21447, 21448}, {21452, 21453, 21454}};
}  // namespace VerticesForm

class MemberVertices {
 public:
  MemberVertices(const LayoutInput& input, const FramingPart& part);

  FieldStates Describe() const;
  Refusal Apply(const FieldEntry& entry);
  Refusal PutInto(LayoutEditor& editor) const;

 private:
  bool MayChange(int corner, int axis) const;
  bool Follows(int corner, int changed, int axis) const;
  Refusal Place(LayoutEditor& editor, LayoutContent& content) const;
  Refusal PlaceWall(LayoutEditor& editor, LayoutContent& content) const;

  const LayoutInput& input_;
  const FramingPart part_;
  WPointArray corners_;  // of a wall: clockwise from the upper left corner
  int order_ = 0;
};
