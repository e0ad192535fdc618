#pragma once
// The base of the forms next to the plan. It connects the controls of a form to
// their rules, which are in layoutapp/choices.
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
  // Returns what the user chose for the form, not for the building. The next
  // form of its kind begins with these choices.
  virtual std::any GetChoices() const { return {}; }
  // Restores the choices of an earlier form. Called before the first update.
  virtual void SetChoices(const std::any&) {}
  // True while a standard wall or member is edited, until the user saves or cancels it. Then the form
  // wouldn't show what is selected in the plan.
  virtual bool EditsLibrary() const { return false; }
  // True if a design may begin. Asks the user first if the form has entries that aren't in the building yet.
  virtual bool MayDesign() { return true; }

 protected:
  virtual void BindSubjects() = 0;  // connects the controls to their rules, once the form is built
  void Bind(const LayoutSubject& subject);
  // Pressing Enter in the field accepts the entry, then clicks the button. Has to be
  // called after the form has shown its fields.
  void PressOnReturn(int field, int button);
  void Bind(std::function<FieldStates(const LayoutInput&)> describe,
            std::function<Refusal(LayoutInput&, const FieldEntry&)> apply);
  // Explains a control in the status bar of the main window while it has the focus.
  void AddPrompt(int control, int text);
  void AddPrompt(std::span<const int> controls, int text) {
    for (const int control : controls) AddPrompt(control, text);
  }
  void AddDialogButton(int control, LayoutDialog dialog);  // a click on the button opens the dialog
  // Adds buttons for the rods at both ends of the selected wall, or on both sides of its selected opening.
  void AddTiedownButtons(std::span<const int> controls, bool ofOpening);
  // Explains the fields for the outline of a block in the status bar, in the forms of the structure and of roofs.
  void AddOutlinePrompts();
  WLDocument& GetDoc() const;
  CCmdTarget* GetNextTarget() override;  // returns the plan, so that its commands work in the form
  // Runs the action with the units and formats of the building.
  Refusal WithInput(const std::function<Refusal(LayoutInput&)>& action) const;

 private:
  BoundFields fields_{*this};
  bool bound_ = false;
};
