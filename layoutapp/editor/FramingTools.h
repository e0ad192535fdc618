#pragma once
// Tools that edit beams, columns and joist areas with the mouse. A drag draws a new part; with Shift it
// moves or reshapes an existing one. A click selects a part, with Ctrl several. After each gesture a message
// names the parts that lost their supports.
#include "building/structure/FramingEdits.h"
#include "layoutapp/editor/LayoutEditor.h"
#include "layoutapp/editor/PlanTool.h"

// What ChangeFraming does to a part, for the message to the user.
enum class FramingGesture { Movement, Deletion };
// Makes one change, and then tells the user which members have lost their supports.
// `name`: name of the moved or deleted part.
Refusal ChangeFraming(LayoutEditor& editor, FramingGesture gesture, const std::string& name,
                      const LayoutEditor::Edit& edit);

// Returns the selected beams, columns, joist areas and walls.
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
  // Returns what a drag from the pointer would do: move the whole part, or change only its end or edge.
  virtual Grip FindGrip(int part, const PlanMouse& pointer) const = 0;
  virtual void ClickBeside(const PlanMouse&) {}      // a click where nothing is, with nothing selected
  virtual void ClickAgain(int, const PlanMouse&) {}  // a click on the only selected part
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

// Draws joist areas. A drag draws a rectangle. Other shapes are drawn by clicking their corners; a fourth corner, or a
// click on the first one, completes the area.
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
  void ClickAgain(int area, const PlanMouse& pointer) override;  // selects a single joist of the area
  void Draw(const PlanDrag& drag) override;
  void Move(int area, const PlanDrag& drag) override;
  void Reshape(int area, const PlanDrag& drag) override;
  void Create(const std::vector<WPoint>& corners);
  bool CanAdd(const std::vector<WPoint>& corners) const;

  std::vector<WPoint> corners_;
};
