#include "layoutapp/choices/framing/MemberVertices.h"

#include "building/structure/FramingEdits.h"
#include "building/structure/WallMoves.h"
#include "common/geometry/PlanShapes.h"
#include "common/text/UnknownControl.h"
#include "common/units/Tolerances.h"
#include "layoutapp/choices/TypedPlace.h"
#include "layoutapp/editor/FramingTools.h"
#include "layoutapp/editor/WallTool.h"

using namespace VerticesForm;

namespace {

const QuantityField Coordinate{.kind = Quantity::Length};
constexpr int MostOrder = 9;
constexpr char BothEndsAtOnePlace[] = "Both ends are at the same point.";

const char* GetLabel(FramingKind kind, int corner) {
  static constexpr const char* Names[][4] = {{"Start:", "End:", "", ""},
                                             {"Bottom:", "Top:", "", ""},
                                             {"Corner 1:", "Corner 2:", "Corner 3:", "Corner 4:"},
                                             {"T Left:", "T Right:", "B Right:", "B Left:"}};
  return Names[static_cast<int>(kind)][corner];
}

}  // namespace

MemberVertices::MemberVertices(const LayoutInput& input, const FramingPart& part) : input_(input), part_(part) {
  const WStructure& structure = input.GetStructure();
  if (part.kind == FramingKind::JoistArea) {
    corners_ = structure.joistAreas.GetAt(part.position)->GetCorners();
  } else if (part.kind == FramingKind::Wall) {
    for (int corner = 0; corner < 4; ++corner)
      corners_.push_back(structure.walls.GetAt(part.position)->GetVertex(corner));
  } else {
    const WMember& member = *(part.kind == FramingKind::Beam ? structure.beams : structure.columns)[part.position];
    corners_.push_back(member.GetPoint1());
    corners_.push_back(member.GetPoint2());
    if (member.beam) order_ = member.beam->beamOrder;
  }
}

// True if the user can type this coordinate. The program finds the lower end of a column and the heights of a wall.
bool MemberVertices::MayChange(int corner, int axis) const {
  if (corner >= std::ssize(corners_)) return false;
  return axis < 2 || (part_.kind == FramingKind::Column ? corner == 1 : part_.kind != FramingKind::Wall);
}

// True if `corner` takes over a coordinate that was typed for the corner `changed`. Columns and walls stay plumb, and
// walls along an axis stay parallel to it.
bool MemberVertices::Follows(int corner, int changed, int axis) const {
  if (corner == changed || (part_.kind == FramingKind::Column && axis < 2)) return true;
  if (part_.kind != FramingKind::Wall) return false;
  const WShearWall& wall = *input_.GetStructure().walls.GetAt(part_.position);
  return corner + changed == 3 || (wall.GetOrientation() != WLineOrientation::Skew && axis != wall.GetAlongAxis());
}

FieldStates MemberVertices::Describe() const {
  FieldStates fields;
  for (int corner = 0; corner < 4; ++corner) {
    fields.push_back(ShowText(Labels[corner], GetLabel(part_.kind, corner)));
    for (int axis = 0; axis < 3; ++axis) {
      const int control = Points[corner][axis];
      const bool used = corner < std::ssize(corners_);
      fields.push_back((used ? ShowQuantity(control, Coordinate, corners_[corner][axis]) : ShowText(control, ""))
                           .EnabledIf(MayChange(corner, axis)));
    }
  }
  const bool ordered = part_.kind == FramingKind::Beam;
  fields.push_back(ShowText(Order, ordered ? std::to_string(order_) : "").EnabledIf(ordered));
  return fields;
}

Refusal MemberVertices::Apply(const FieldEntry& entry) {
  if (entry.control == Order) return TakeQuantity(entry, {.atLeast = 0, .atMost = MostOrder}, order_);
  for (int corner = 0; corner < std::ssize(corners_); ++corner)
    for (int axis = 0; axis < 3; ++axis) {
      if (Points[corner][axis] != entry.control) continue;
      float value = corners_[corner][axis];
      if (const auto done = TakeChange(entry, Coordinate, value)) return *done;
      if (axis < 2) value = SnapTypedPlace(input_, Coordinate, value);
      for (int other = 0; other < std::ssize(corners_); ++other)
        if (Follows(other, corner, axis)) corners_[other][axis] = value;
      return {};
    }
  return ReportUnknownControl(entry.control);
}

Refusal MemberVertices::PutInto(LayoutEditor& editor) const {
  return ChangeFraming(editor, FramingGesture::Movement, DescribePart(editor.GetStructure(), part_),
                       [&](LayoutContent& content) { return Place(editor, content); });
}

Refusal MemberVertices::Place(LayoutEditor& editor, LayoutContent& content) const {
  WStructure& structure = content.structure;
  switch (part_.kind) {
    case FramingKind::Beam: {
      WMember& beam = *structure.beams.GetAt(part_.position);
      if (Distance(corners_[0], corners_[1]) <= GetPlanTolerance()) return BothEndsAtOnePlace;
      PlaceBeam(beam, corners_[0], corners_[1]);
      beam.beam->beamOrder = order_;
      return {};
    }
    case FramingKind::Column: {
      WMember& column = *structure.columns.GetAt(part_.position);
      MoveColumn(column, corners_[0]);
      return PlaceColumnTop(structure, column, corners_[1].z);
    }
    case FramingKind::JoistArea: return PlaceJoistArea(structure, part_.position, corners_);
    case FramingKind::Wall: return PlaceWall(editor, content);
  }
  return {};
}

Refusal MemberVertices::PlaceWall(LayoutEditor& editor, LayoutContent& content) const {
  const WWallArray& walls = content.structure.walls;
  const WShearWall& wall = *walls.GetAt(part_.position);
  const bool turned = wall.GetVertex(3).InPlan() != wall.GetLowEnd().InPlan();
  const WPoint &start = corners_[turned ? 2 : 3], &end = corners_[turned ? 3 : 2];
  if (wall.GetOrientation() == WLineOrientation::Skew) {
    const WallMoveRules rules = GetWallMoveRules(content.settings.design);
    if (Refusal refusal = MoveEndToPoint(content.structure, part_.position, WallEnd::Start, start, rules))
      return refusal;
    return MoveEndToPoint(content.structure, part_.position, WallEnd::End, end, rules);
  }
  const int along = wall.GetAlongAxis();
  if (!AreEqual(start[1 - along], wall.GetPlaneCoordinate()))
    if (Refusal refusal = MoveWallAcross(editor, content, part_.position, start[1 - along])) return refusal;
  for (const auto& [which, place] : {std::pair(WallEnd::Start, start[along]), {WallEnd::End, end[along]}}) {
    const int now = walls.IndexOf(&wall);  // earlier moves may have removed walls, even this one
    if (now == -1) return BothEndsAtOnePlace;
    if (AreEqual(place, which == WallEnd::Start ? wall.GetStart() : wall.GetEnd())) continue;
    if (Refusal refusal = MoveWallEnd(editor, content, now, which, place)) return refusal;
  }
  return walls.IndexOf(&wall) == -1 ? Refusal(BothEndsAtOnePlace) : Refusal();
}
