#include "layoutapp/editor/OpeningTool.h"

#include <algorithm>

#include "building/walls/WallBand.h"
#include "common/units/QuantityText.h"
#include "layoutapp/editor/OpeningEdits.h"
#include "layoutapp/editor/PlanPicking.h"
#include "platform/core/AskUser.h"
#include "platform/core/StringTable.h"

namespace {

constexpr int DraggedOpening = 62191;

int FindWall(const LayoutContent& content, const PlanMouse& at) {
  return FindWallAt(content.structure, content.level, at.position,
                    at.tolerance + content.settings.buildingDefaults.wallThickness / 2);
}

}  // namespace

void OpeningTool::Press(const PlanMouse& pointer) {
  remark_.clear();
  wall_ = FindWall(editor_.GetContent(), pointer);
  if (pointer.shift) {
    TellUser(ChooseWallsFirst);
    wall_ = -1;
  }
}

std::optional<OpeningTool::Place> OpeningTool::FindPlace(const PlanDrag& drag) const {
  const LayoutContent& content = editor_.GetContent();
  const WShearWall* wall = content.structure.walls[wall_];
  if (!wall || !MayHaveOpenings(*wall) || !drag.HasMoved()) return {};
  const int axis = wall->GetAlongAxis();
  const WPoint low = wall->GetLowEnd().InPlan(), direction = wall->GetBaseDirection().InPlan();
  const auto onWall = [&](const WPoint& point) {
    const float along =
        std::clamp(SnapToGrid(content, point, drag.to.tolerance)[axis], wall->GetStart(), wall->GetEnd());
    return low + direction * ((along - low[axis]) / direction[axis]);
  };
  const Place place{onWall(drag.from.position), onWall(drag.to.position)};
  if (place.from.IsEqualInPlan(place.to)) return {};
  return place;
}

PlanPreview OpeningTool::GetPreview(const PlanDrag& drag) const {
  const LayoutContent& content = editor_.GetContent();
  const std::optional<Place> place = FindPlace(drag);
  if (!place) return {};
  const auto [from, to] = GetNewOpeningCorners(*content.structure.walls.GetAt(wall_), place->from, place->to,
                                               content.settings.buildingDefaults);
  return {.outlines = {GetWallBand(WQuadrilateral(place->from, place->to + WPoint(0, 0, 100)),
                                   content.settings.buildingDefaults.wallThickness)},
          .text = FormatLength((place->to - place->from).GetPlanLength(), {.label = true}),
          .textAt = (place->from + place->to) / 2,
          .allowed = content.structure.walls.GetAt(wall_)->CanPlaceOpening(from, to)};
}

void OpeningTool::Finish(const PlanDrag& drag) {
  const int wall = wall_;
  LayoutSelection selection;
  if (wall != -1) selection.walls = {wall};
  if (!drag.HasMoved()) {
    const WShearWall* clicked = editor_.GetContent().structure.walls[wall];
    if (clicked && clicked->IsProprietary()) return;
    if (clicked) selection.opening = FindOpeningAt(*clicked, drag.to.position);
    if (selection != editor_.GetSelection()) editor_.Select(selection);
    return;
  }
  const std::optional<Place> place = FindPlace(drag);
  wall_ = -1;
  const WShearWall* under = editor_.GetContent().structure.walls[wall];
  if (const int opening = under ? FindOpeningAt(*under, drag.from.position) : -1; opening != -1) {
    selection.opening = opening;
    editor_.Select(selection);
    remark_ = LoadText(DraggedOpening);
    return;
  }
  if (!place) return;
  if (const Refusal refusal = CutOpening(editor_, wall, place->from, place->to)) remark_ = *refusal;
}

PlanCursor OpeningTool::GetCursor(const PlanMouse& pointer, bool pressed) const {
  return pressed || FindWall(editor_.GetContent(), pointer) != -1 ? PlanCursor::Draw : PlanCursor::Arrow;
}

bool OpeningTool::CanDelete() const {
  return GetSelectedOpening(editor_) != nullptr;
}

void OpeningTool::Delete() {
  DeleteSelectedOpening(editor_);
}
