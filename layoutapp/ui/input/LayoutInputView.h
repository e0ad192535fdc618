#pragma once
// The base of the forms beside the plan. It joins the subjects of layoutapp/choices to the controls, and holds no rule
// itself.
#include <any>
#include <span>

#include "common/ui/BoundField.h"
#include "common/ui/WLInputView.h"
#include "layoutapp/choices/LayoutInput.h"

class WLDocument;
enum class LayoutDialog;

class LayoutInputView : public WLInputView {
 public:
  using WLInputView::WLInputView;
  void OnInitialUpdate() override;
  void OnUpdate(CView* sender, int hint, CObject* object) override;
  // What the user chose in the form for itself, not for the building: the next one of its kind begins with that.
  virtual std::any GetChoices() const { return {}; }
  virtual void SetChoices(const std::any&) {}  // of such a form, before its first update
  // Whether a standard wall or member is edited, until it is saved or given up. What is picked in the plan would not be
  // shown.
  virtual bool EditsLibrary() const { return false; }
  virtual bool MayDesign() { return true; }  // asks where the form shows what the building lacks

 protected:
  virtual void BindSubjects() = 0;  // once the form is built
  void Bind(const LayoutSubject& subject);
  // Enter in the field takes what was typed, then clicks the button. Once the form shows its fields.
  void PressOnReturn(int field, int button);
  void Bind(std::function<FieldStates(const LayoutInput&)> describe,
            std::function<Refusal(LayoutInput&, const FieldEntry&)> apply);
  // Says at the foot of the main window what a control is for, while it has the focus.
  void AddPrompt(int control, int text);
  void AddPrompt(std::span<const int> controls, int text) {
    for (const int control : controls) AddPrompt(control, text);
  }
  void AddDialogButton(int control, LayoutDialog dialog);  // opens the dialog with a click
  // For the rods at the two ends of the selected wall, or at the two sides of its selected opening.
  void AddTiedownButtons(std::span<const int> controls, bool ofOpening);
  void AddOutlinePrompts();  // of a block, in the forms of the structure and of roofs
  WLDocument& GetDoc() const;
  CCmdTarget* GetNextTarget() override;  // the plan: its commands hold while the form is used
  // Under the units and formats of the building.
  Refusal WithInput(const std::function<Refusal(LayoutInput&)>& action) const;

 private:
  BoundFields fields_{*this};
  bool bound_ = false;
};
