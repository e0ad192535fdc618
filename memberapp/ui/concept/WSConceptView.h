#pragma once
#include "memberapp/concept/editor/PlanEditor.h"
#include "memberapp/ui/concept/ConceptDrawingView.h"

// The plan of one level. The view passes mouse events to the document's PlanEditor, and draws what the editor contains.
class WSConceptView : public ConceptDrawingView {
 public:
  WSConceptView();
  WPoint GetViewingArea() const override;

 protected:
  WPoint GetExtent() const override;
  WPoint GetScrollExtent() const override;
  bool DrawContent(CDC& dc, const ModelWindow& window) override;
  std::string GetPrintTitle() const override;
  std::string GetPrintFootnote(bool complete) const override;
  std::vector<std::string> GetPrintAppendix() const override;
  void Refit() override;

  void OnLButtonDown(const MousePress& mouse) override;
  void OnLButtonUp(const MousePress& mouse) override;
  void OnLButtonDblClk(const MousePress& mouse) override;
  void OnMouseMove(const MousePress& mouse) override;
  void OnMouseLeave() override;
  void OnRButtonDown(const MousePress& mouse) override;

 private:
  PlanEditor& GetEditor() const;
  void AddEditCommand(int command, std::function<void(PlanEditor&)> action,
                      std::function<bool(const PlanEditor&)> enabled = {});
  PlanPointer MakePointer(const MousePress& mouse) const;
  void HandOver(void (PlanEditor::*event)(const PlanPointer&), const MousePress& mouse);

  std::optional<MousePress> mouse_;  // last position of the mouse; empty if it isn't over the plan
};
