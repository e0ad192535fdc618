#include "layoutapp/ui/input/LayoutInputView.h"

#include "layoutapp/choices/blocks/BlockInput.h"
#include "layoutapp/ui/app/LayoutViews.h"
#include "layoutapp/ui/app/Prompts.h"
#include "layoutapp/ui/app/WLApp.h"
#include "layoutapp/ui/app/WLDocument.h"
#include "layoutapp/ui/app/WLMainFrame.h"
#include "layoutapp/ui/input/TiedownDetailsDlg.h"
#include "layoutapp/ui/plan/WLPlanView.h"
#include "platform/core/StringTable.h"

WLDocument& LayoutInputView::GetDoc() const {
  return WLDocument::Of(*this);
}

CCmdTarget* LayoutInputView::GetNextTarget() {
  WLPlanView* plan = GetDocument() ? WLPlanView::Find(GetDoc()) : nullptr;
  return plan ? plan : WLInputView::GetNextTarget();
}

Refusal LayoutInputView::WithInput(const std::function<Refusal(LayoutInput&)>& action) const {
  const LayoutSettings settings = GetDoc().GetSettings();
  const AppliedSettings applied(settings);
  LayoutInput input{GetDoc().GetEditor(), settings, GetLayoutFeatures()};
  return action(input);
}

void LayoutInputView::Bind(std::function<FieldStates(const LayoutInput&)> describe,
                           std::function<Refusal(LayoutInput&, const FieldEntry&)> apply) {
  fields_.Add({.describe =
                   [this, describe] {
                     FieldStates fields;
                     WithInput([&](LayoutInput& input) -> Refusal {
                       fields = describe(input);
                       return {};
                     });
                     return fields;
                   },
               .apply =
                   [this, apply](const FieldEntry& entry) {
                     return WithInput([&](LayoutInput& input) { return apply(input, entry); });
                   },
               .changesContent = false});  // LayoutEditor reports changes of the building
}

void LayoutInputView::Bind(const LayoutSubject& subject) {
  Bind(subject.describe, subject.apply);
}

void LayoutInputView::PressOnReturn(int field, int button) {
  Listen(field, Notify::Return, [this, button] {
    // The click on the button may close the form, so it follows after the key press was handled.
    if (fields_.Commit()) Post([this, button] { fields_.Enter({.control = button}); });
  });
}

void LayoutInputView::AddPrompt(int control, int text) {
  ::AddPrompt(*this, {control, text});
}

void LayoutInputView::AddDialogButton(int control, LayoutDialog dialog) {
  Listen(control, Notify::Clicked, [this, dialog] {
    RunLayoutDialog(dialog, &GetDoc());
    fields_.Show();  // the user may have changed products in the dialog, so the lists are updated
  });
}

void LayoutInputView::AddTiedownButtons(std::span<const int> controls, bool ofOpening) {
  for (const size_t side : {0u, 1u})
    OnCommand(controls[side], [this, side, ofOpening] {  // with OnCommand, the bound fields ignore this button
      const WStructure& structure = GetDoc().GetEditor().GetStructure();
      const LayoutSelection& selection = GetDoc().GetEditor().GetSelection();
      const int index = selection.GetReferenceWall();
      if (index < 0 || (ofOpening && selection.opening < 0)) return;
      const WShearWall& wall = *structure.walls.GetAt(index);
      const WOpeningSide& held = ofOpening ? wall.openings[selection.opening].sides[side] : wall.ends[side];
      if (const std::optional<TiedownEdit> edit = FindTiedown(structure, held, wall.level))
        EditTiedownOf(GetDoc(), *edit, ofOpening ? std::nullopt : std::optional(side));
    });
}

void LayoutInputView::AddOutlinePrompts() {
  AddPrompt(BlockForm::OriginX, 20314);
  AddPrompt(BlockForm::OriginY, 20315);
  AddPrompt(BlockForm::WidthX, 20316);
  AddPrompt(BlockForm::DepthY, 20317);
}

void LayoutInputView::OnInitialUpdate() {
  if (!std::exchange(bound_, true)) BindSubjects();
  WLInputView::OnInitialUpdate();
}

void LayoutInputView::OnUpdate(CView*, int, CObject*) {
  if (bound_) fields_.Show();
}
