#include "layoutapp/editor/FramingTools.h"

#include <algorithm>
#include <cmath>

#include "common/units/Numerics.h"
#include "common/units/QuantityText.h"
#include "layoutapp/editor/PlanPicking.h"
#include "platform/core/Text.h"

namespace {

float GetThickness(const LayoutEditor& editor) {
  return editor.GetContent().settings.buildingDefaults.wallThickness;
}

FramingModels GetModels(const LayoutEditor& editor) {
  return editor.getFramingModels ? editor.getFramingModels() : FramingModels();
}

WPoint Snap(const LayoutEditor& editor, const PlanMouse& pointer) {
  return SnapToFraming(editor.GetContent(), pointer.position, pointer.tolerance);
}

std::vector<WPoint> GetRectangle(const WPoint& from, const WPoint& to) {
  return {{from.x, from.y}, {to.x, from.y}, {to.x, to.y}, {from.x, to.y}};
}

// Returns the end of a new beam. If the form fixes an angle, the beam runs at this angle or
// perpendicular to it, whichever is nearer.
WPoint GetBeamEnd(const LayoutEditor& editor, const WPoint& from, const WPoint& to) {
  const DrawnAngle angle = GetModels(editor).beamAngle;
  if (!angle.kept) return to;
  const float cosine = std::cos(DegreesToRadians(angle.degrees)), sine = std::sin(DegreesToRadians(angle.degrees));
  const WPoint way = to - from;
  const float along = way.x * cosine + way.y * sine, across = way.y * cosine - way.x * sine;
  if (std::fabs(along) >= std::fabs(across)) return {from.x + along * cosine, from.y + along * sine, to.z};
  return {from.x - across * sine, from.y + across * cosine, to.z};
}

// The rectangle of a joist area, turned by the angle in the form.
struct AreaRectangle {
  std::vector<WPoint> corners;
  float length = 0, width = 0;
};
AreaRectangle GetAreaRectangle(const LayoutEditor& editor, const WPoint& from, const WPoint& to) {
  const float angle = GetModels(editor).areaAngle.degrees;
  if (angle == 0) return {GetRectangle(from, to), std::fabs(to.x - from.x), std::fabs(to.y - from.y)};
  const WPoint diagonal = to - from;
  const float cosine = std::cos(DegreesToRadians(angle)), sine = std::sin(DegreesToRadians(angle));
  const float along = diagonal.x * cosine + diagonal.y * sine, across = diagonal.y * cosine - diagonal.x * sine;
  return {{{from.x, from.y},
           {from.x + along * cosine, from.y + along * sine},
           {to.x, to.y},
           {from.x - across * sine, from.y + across * cosine}},
          std::fabs(along),
          std::fabs(across)};
}

void ShowLength(PlanPreview& preview, const WPoint& from, const WPoint& to) {
  preview.outlines.push_back({from, to});
  preview.text = FormatLength((to - from).GetPlanLength(), {.label = true});
  preview.textAt = (from + to) / 2;
}

}  // namespace

std::vector<FramingPart> GetSelectedParts(const LayoutSelection& selection) {
  std::vector<FramingPart> parts;
  for (const auto& [kind, positions] : {std::pair(FramingKind::Beam, &selection.beams),
                                        {FramingKind::Column, &selection.columns},
                                        {FramingKind::JoistArea, &selection.joistAreas},
                                        {FramingKind::Wall, &selection.walls}})
    for (const int position : *positions) parts.push_back({kind, position});
  return parts;
}

Refusal ChangeFraming(LayoutEditor& editor, FramingGesture gesture, const std::string& name,
                      const LayoutEditor::Edit& edit) {
  const char* pattern = gesture == FramingGesture::Movement ? "Movement of %s" : "Deletion of %s";
  return editor.Change(LayoutHint::ModelChanged, edit, Format(pattern, name));
}

// --- what the tools for beams, columns and joist areas share ---

std::vector<int> FramingTool::GetSelected() const {
  return editor_.GetSelection().*GetFramingList(kind_);
}

void FramingTool::Select(std::vector<int> positions) {
  LayoutSelection selection;
  selection.*GetFramingList(kind_) = std::move(positions);
  editor_.Select(std::move(selection));
}

void FramingTool::Press(const PlanMouse& pointer) {
  remark_.clear();
  grip_ = Grip::New;
  if (!pointer.shift) return;
  const int part = FindAt(pointer);
  grip_ = part == -1 ? Grip::Nothing : FindGrip(part, pointer);
  if (part != -1) Select({part});
}

void FramingTool::Finish(const PlanDrag& drag) {
  const Grip grip = std::exchange(grip_, Grip::Nothing);
  const std::vector<int> selected = GetSelected();
  if (drag.HasMoved()) {
    if (grip == Grip::New) return Draw(drag);
    if (selected.empty()) return;
    if (grip == Grip::Whole) Move(selected.front(), drag);
    if (grip == Grip::Part) Reshape(selected.front(), drag);
    return;
  }
  if (grip != Grip::New) return;
  const int part = FindAt(drag.to);
  if (part == -1) return selected.empty() ? ClickBeside(drag.to) : drag.to.ctrl ? void() : Select({});
  std::vector<int> now = selected;
  if (!drag.to.ctrl)
    now = {part};
  else if (std::erase(now, part) == 0)
    now.push_back(part);
  if (now == selected) return ClickAgain(part, drag.to);
  Select(std::move(now));
}

PlanCursor FramingTool::GetCursor(const PlanMouse& pointer, bool pressed) const {
  if (pressed ? grip_ == Grip::New : !pointer.shift) return PlanCursor::Draw;
  return pressed || FindAt(pointer) != -1 ? PlanCursor::MoveAnywhere : PlanCursor::Arrow;
}

bool FramingTool::CanDelete() const {
  return !GetSelected().empty();
}

void FramingTool::Delete() {
  std::vector<FramingPart> parts;
  for (const int position : GetSelected()) parts.push_back({kind_, position});
  ChangeFraming(editor_, FramingGesture::Deletion, DescribePart(editor_.GetStructure(), parts.front()),
                [&](LayoutContent& content) -> Refusal {
                  RemoveParts(content.structure, parts);
                  editor_.Select({});
                  return {};
                });
}

void FramingTool::SelectAll() {
  editor_.Select(SelectLevel(editor_.GetContent()));
}

// --- the tool for beams ---

int BeamTool::FindAt(const PlanMouse& pointer) const {
  return FindBeamAt(editor_.GetStructure(), editor_.GetContent().level, pointer.position,
                    pointer.tolerance + GetThickness(editor_) / 2);
}

FramingTool::Grip BeamTool::FindGrip(int beam, const PlanMouse& pointer) const {
  const WMember& member = *editor_.GetStructure().beams.GetAt(beam);
  const double reach = std::max(pointer.tolerance, GetThickness(editor_));
  const bool atEnd = std::min(PlanDistance(member.GetPoint1(), pointer.position),
                              PlanDistance(member.GetPoint2(), pointer.position)) <= reach;
  return atEnd ? Grip::Part : Grip::Whole;
}

PlanPreview BeamTool::GetPreview(const PlanDrag& drag) const {
  PlanPreview preview;
  if (!drag.HasMoved() || grip_ == Grip::Nothing) return preview;
  if (grip_ == Grip::New) {
    const WPoint from = Snap(editor_, drag.from);
    ShowLength(preview, from, GetBeamEnd(editor_, from, Snap(editor_, drag.to)));
    return preview;
  }
  const WMember* selected = GetSelected().empty() ? nullptr : editor_.GetStructure().beams[GetSelected().front()];
  if (!selected) return preview;
  WBeam beam;
  beam.WLine::operator=(WLine(selected->GetPoint1(), selected->GetPoint2()));
  if (grip_ == Grip::Whole)
    MoveBeamAcross(beam, Snap(editor_, drag.to));
  else
    preview.allowed = MoveBeamEnd(beam, drag.from.position, Snap(editor_, drag.to));
  ShowLength(preview, beam.GetPoint1(), beam.GetPoint2());
  return preview;
}

void BeamTool::Draw(const PlanDrag& drag) {
  const WPoint from = Snap(editor_, drag.from), to = GetBeamEnd(editor_, from, Snap(editor_, drag.to));
  editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
    const int made =
        AddBeam(content.structure, content.level, from, to, GetModels(editor_).beam, GetThickness(editor_));
    if (made == -1) return "";
    Select({made});
    return {};
  });
}

void BeamTool::Move(int beam, const PlanDrag& drag) {
  const WPoint to = Snap(editor_, drag.to);
  ChangeFraming(editor_, FramingGesture::Movement, DescribePart(editor_.GetStructure(), {kind_, beam}),
                [&](LayoutContent& content) -> Refusal {
                  MoveBeamAcross(*content.structure.beams.GetAt(beam), to);
                  return {};
                });
}

void BeamTool::Reshape(int beam, const PlanDrag& drag) {
  const WPoint to = Snap(editor_, drag.to);
  ChangeFraming(editor_, FramingGesture::Movement, DescribePart(editor_.GetStructure(), {kind_, beam}),
                [&](LayoutContent& content) -> Refusal {
                  return MoveBeamEnd(*content.structure.beams.GetAt(beam), drag.from.position, to) ? Refusal()
                                                                                                   : Refusal("");
                });
}

// --- the tool for columns ---

int ColumnTool::FindAt(const PlanMouse& pointer) const {
  return FindColumnAt(editor_.GetStructure(), editor_.GetContent().level, pointer.position,
                      pointer.tolerance + GetThickness(editor_) / 2);
}

PlanPreview ColumnTool::GetPreview(const PlanDrag& drag) const {
  if (grip_ != Grip::Whole || !drag.HasMoved()) return {};
  const float half = GetThickness(editor_) / 2;
  const WPoint at = Snap(editor_, drag.to);
  return {.outlines = {GetRectangle(at - WPoint(half, half), at + WPoint(half, half))}};
}

void ColumnTool::ClickBeside(const PlanMouse& pointer) {
  const WPoint at = Snap(editor_, pointer);
  editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
    Select({AddColumn(content.structure, content.level, at, GetModels(editor_).column)});
    return {};
  });
}

void ColumnTool::Move(int column, const PlanDrag& drag) {
  const WPoint to = Snap(editor_, drag.to);
  ChangeFraming(editor_, FramingGesture::Movement, DescribePart(editor_.GetStructure(), {kind_, column}),
                [&](LayoutContent& content) -> Refusal {
                  MoveColumn(*content.structure.columns.GetAt(column), to);
                  return {};
                });
}

// --- the tool for joist areas ---

// Returns the joist area under the pointer. Edges belong to an area only while Shift is
// pressed: otherwise a new area may begin there.
int JoistAreaTool::FindAt(const PlanMouse& pointer) const {
  const WStructure& structure = editor_.GetStructure();
  const int area = FindJoistAreaAt(structure, editor_.GetContent().level, pointer.position);
  const float reach = std::max(pointer.tolerance, GetThickness(editor_));
  const bool onEdge = area != -1 && structure.joistAreas.GetAt(area)->HasEdgeAt(pointer.position.InPlan(), reach);
  return corners_.empty() && (pointer.shift || !onEdge) ? area : -1;
}

FramingTool::Grip JoistAreaTool::FindGrip(int area, const PlanMouse& pointer) const {
  const float reach = std::max(pointer.tolerance, GetThickness(editor_));
  return editor_.GetStructure().joistAreas.GetAt(area)->HasEdgeAt(pointer.position, reach) ? Grip::Part : Grip::Whole;
}

bool JoistAreaTool::CanAdd(const std::vector<WPoint>& corners) const {
  const WStructure& structure = editor_.GetStructure();
  WDiaphragm area;
  area.level = editor_.GetContent().level;
  const float elevation = GetJoistElevation(structure, area.level);
  WPointArray points;
  for (const WPoint& corner : corners) points.push_back({corner.x, corner.y, elevation});
  SetCorners(area, std::move(points));
  return area.IsValidShape() && area.IsLargeEnough() && !structure.joistAreas.HasOverlap(area);
}

PlanPreview JoistAreaTool::GetPreview(const PlanDrag& drag) const {
  PlanPreview preview = GetUnfinished();
  if (!drag.HasMoved() || grip_ == Grip::Nothing) return preview;
  const WPoint from = Snap(editor_, drag.from), to = Snap(editor_, drag.to);
  preview.textAt = to;
  if (grip_ == Grip::New) {
    const AreaRectangle area = GetAreaRectangle(editor_, from, to);
    preview.outlines.push_back(area.corners);
    preview.allowed = CanAdd(area.corners);
    preview.text = FormatLength(area.length, {.label = true}) + " x " + FormatLength(area.width, {.label = true});
    return preview;
  }
  const WDiaphragm* selected =
      GetSelected().empty() ? nullptr : editor_.GetStructure().joistAreas[GetSelected().front()];
  if (!selected) return preview;
  WStructure tried;  // a structure with joist areas only, to test the drag
  tried.joistAreas = editor_.GetStructure().joistAreas;
  const int area = GetSelected().front();
  const float reach = std::max(drag.from.tolerance, GetThickness(editor_));
  preview.allowed = grip_ == Grip::Whole
                        ? !MoveJoistArea(tried, area, to - from)
                        : !ReshapeJoistArea(tried, area, drag.from.position, to - drag.from.position, reach);
  preview.outlines.push_back(tried.joistAreas.GetAt(area)->GetCorners());
  return preview;
}

PlanPreview JoistAreaTool::GetUnfinished() const {
  return corners_.empty() ? PlanPreview() : PlanPreview{.outlines = {corners_}};
}

bool JoistAreaTool::GiveUp() {
  return !std::exchange(corners_, {}).empty();
}

void JoistAreaTool::ClickAgain(int area, const PlanMouse& pointer) {
  const WDiaphragm& clicked = *editor_.GetStructure().joistAreas.GetAt(area);
  LayoutSelection selection{.joistAreas = {area}};
  selection.framed = FindFramedAt(clicked, pointer.position, pointer.tolerance);
  remark_ = DescribePicked(clicked, selection.framed);
  editor_.Select(std::move(selection));
}

void JoistAreaTool::ClickBeside(const PlanMouse& pointer) {
  const WPoint corner = Snap(editor_, pointer).InPlan();
  const double reach = std::max(pointer.tolerance, GetThickness(editor_));
  // A double click adds only one corner.
  if (!corners_.empty() && PlanDistance(corners_.back(), corner) <= reach) return;
  const bool closes = corners_.size() == 3 && PlanDistance(corners_.front(), corner) <= reach;
  if (!closes) corners_.push_back(corner);
  remark_ = Format("Corner %d of a joist area", static_cast<int>(corners_.size()));
  if (closes || corners_.size() == 4) Create(std::exchange(corners_, {}));
}

void JoistAreaTool::Create(const std::vector<WPoint>& corners) {
  const Refusal refusal = editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
    if (Refusal reason = AddJoistArea(content.structure, content.level, corners, GetModels(editor_).joistArea))
      return reason;
    const int added = content.structure.joistAreas.GetSize() - 1;
    if (!content.structure.joistAreas.GetAt(added)->IsLargeEnough()) return TooNarrowArea;
    Select({added});
    return {};
  });
  remark_ = refusal.value_or("");
}

void JoistAreaTool::Draw(const PlanDrag& drag) {
  corners_.clear();
  const WPoint from = Snap(editor_, drag.from), to = Snap(editor_, drag.to);
  const AreaRectangle area = GetAreaRectangle(editor_, from, to);
  if (std::min(area.length, area.width) > drag.from.tolerance) Create(area.corners);
}

void JoistAreaTool::Move(int area, const PlanDrag& drag) {
  const WPoint offset = Snap(editor_, drag.to) - Snap(editor_, drag.from);
  remark_ = ChangeFraming(editor_, FramingGesture::Movement, DescribePart(editor_.GetStructure(), {kind_, area}),
                          [&](LayoutContent& content) { return MoveJoistArea(content.structure, area, offset); })
                .value_or("");
}

void JoistAreaTool::Reshape(int area, const PlanDrag& drag) {
  const WPoint offset = Snap(editor_, drag.to) - drag.from.position;
  const float reach = std::max(drag.from.tolerance, GetThickness(editor_));
  remark_ = ChangeFraming(editor_, FramingGesture::Movement, DescribePart(editor_.GetStructure(), {kind_, area}),
                          [&](LayoutContent& content) {
                            return ReshapeJoistArea(content.structure, area, drag.from.position, offset, reach);
                          })
                .value_or("");
}
