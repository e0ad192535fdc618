#pragma once
// Beams, columns and joist areas under the mouse. With Shift what is there is moved or reshaped, without it something
// new is drawn; a click selects, with Ctrl several. What loses its supports by a gesture is named afterwards.
#include "building/structure/FramingEdits.h"
#include "layoutapp/editor/LayoutEditor.h"
#include "layoutapp/editor/PlanTool.h"

// One gesture, and then a notice about members that it has left without support. `name`: of what was moved or deleted.
enum class FramingGesture { Movement, Deletion };
Refusal ChangeFraming(LayoutEditor& editor, FramingGesture gesture, const std::string& name,
                      const LayoutEditor::Edit& edit);

// Beams, columns, joist areas and walls.
std::vector<FramingPart> GetSelectedParts(const LayoutSelection& selection);

class FramingTool : public PlanTool {
 public:
  FramingTool(LayoutEditor& editor, FramingKind kind) : PlanTool(editor), kind_(kind) {}

  void Press(const PlanMouse& pointer) override;
  void Finish(const PlanDrag& drag) override;
  void Abort() override { grip_ = Grip::Nothing; }
  PlanCursor GetCursor(const PlanMouse& pointer, bool pressed) const override;
  bool CanDelete() const override;
  void Delete() override;
  bool CanSelectAll() const override { return true; }
  void SelectAll() override;

 protected:
  enum class Grip { Nothing, New, Whole, Part };
  std::vector<int> GetSelected() const;
  void Select(std::vector<int> positions);

  virtual int FindAt(const PlanMouse& pointer) const = 0;
  virtual Grip FindGrip(int part, const PlanMouse& pointer) const = 0;  // of a part under the pointer
  virtual void ClickBeside(const PlanMouse&) {}                         // with nothing selected
  virtual void ClickAgain(int, const PlanMouse&) {}                     // on what alone is selected
  virtual void Draw(const PlanDrag& drag) = 0;
  virtual void Move(int part, const PlanDrag& drag) = 0;
  virtual void Reshape(int, const PlanDrag&) {}

  const FramingKind kind_;
  Grip grip_ = Grip::Nothing;
};

class BeamTool : public FramingTool {
 public:
  explicit BeamTool(LayoutEditor& editor) : FramingTool(editor, FramingKind::Beam) {}
  PlanPreview GetPreview(const PlanDrag& drag) const override;

 private:
  int FindAt(const PlanMouse& pointer) const override;
  Grip FindGrip(int beam, const PlanMouse& pointer) const override;
  void Draw(const PlanDrag& drag) override;
  void Move(int beam, const PlanDrag& drag) override;
  void Reshape(int beam, const PlanDrag& drag) override;
};

class ColumnTool : public FramingTool {
 public:
  explicit ColumnTool(LayoutEditor& editor) : FramingTool(editor, FramingKind::Column) {}
  PlanPreview GetPreview(const PlanDrag& drag) const override;

 private:
  int FindAt(const PlanMouse& pointer) const override;
  Grip FindGrip(int, const PlanMouse&) const override { return Grip::Whole; }
  void ClickBeside(const PlanMouse& pointer) override;
  void Draw(const PlanDrag& drag) override { ClickBeside(drag.to); }
  void Move(int column, const PlanDrag& drag) override;
};

// A drag draws a rectangle. Clicks set the corners of any other shape, one after the other: the fourth completes it, or
// the first one again.
class JoistAreaTool : public FramingTool {
 public:
  explicit JoistAreaTool(LayoutEditor& editor) : FramingTool(editor, FramingKind::JoistArea) {}
  PlanPreview GetPreview(const PlanDrag& drag) const override;
  PlanPreview GetUnfinished() const override;
  bool GiveUp() override;

 private:
  int FindAt(const PlanMouse& pointer) const override;
  Grip FindGrip(int area, const PlanMouse& pointer) const override;
  void ClickBeside(const PlanMouse& pointer) override;
  void ClickAgain(int area, const PlanMouse& pointer) override;  // picks one of its joists
  void Draw(const PlanDrag& drag) override;
  void Move(int area, const PlanDrag& drag) override;
  void Reshape(int area, const PlanDrag& drag) override;
  void Create(const std::vector<WPoint>& corners);
  bool CanAdd(const std::vector<WPoint>& corners) const;

  std::vector<WPoint> corners_;
};
