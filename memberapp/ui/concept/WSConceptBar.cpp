#include "memberapp/ui/concept/WSConceptBar.h"

#include "memberapp/concept/editor/ConceptBarFields.h"
#include "memberapp/ui/app/WSApp.h"
#include "memberapp/ui/app/WSMainFrame.h"
#include "memberapp/ui/concept/WSConceptDoc.h"
#include "memberapp/ui/concept/WSConceptView.h"
#include "platform/ui/Controls.h"

namespace {

// Binds fields to the open concept. There may be no open concept, since the bar exists longer than the documents.
// Before each entry, sets `changesSelection` to true if it is for selected objects.
BoundField Bind(FieldStates (*describe)(const PlanEditor&), Refusal (*apply)(PlanEditor&, const FieldEntry&),
                bool& changesSelection) {
  return {.describe =
              [describe] {
                WSConceptDoc* document = WSConceptDoc::Find();
                return document ? describe(document->GetEditor()) : FieldStates();
              },
          .apply =
              [apply, &changesSelection](const FieldEntry& entry) {
                WSConceptDoc* document = WSConceptDoc::Find();
                if (!document) return Refusal();
                changesSelection = !document->GetEditor().GetSelection().empty();
                return apply(document->GetEditor(), entry);
              }};
}

}  // namespace

WSConceptBar::WSConceptBar()
    : CDialogBar(ConceptBarForm::Form), fields_(*this, [this] {
        hasChangedSelection_ = changesSelection_;
        Post([this] { hasChangedSelection_ = false; });
        if (WSConceptDoc* document = WSConceptDoc::Find()) document->SelectionChanged();
      }) {
  using namespace ConceptBarForm;
  fields_.Add(Bind(DescribeConceptBar, ApplyConceptBar, changesSelection_));
  fields_.Add(Bind(DescribePlanLoads, ApplyPlanLoads, changesSelection_));
  for (const int edit : {Name, Position, Elevation, Loads, Magnitude})
    On(edit, Notify::Return, &WSConceptBar::FocusPlanView);
}

WSConceptBar& WSConceptBar::Get() {
  WSMainFrame& main = WSApp::Get().GetMainFrame();
  if (!main.GetConceptBar()) main.SetConceptBar(std::make_unique<WSConceptBar>());
  return static_cast<WSConceptBar&>(*main.GetConceptBar());
}

// Updates the fields, and disables the bar if the plan isn't the front window. The bar stays visible: if it vanished
// and came back, the plan would move while the user clicks on it.
void WSConceptBar::RefreshFromSelection(bool planInFront) {
  fields_.Show();
  EnableWindow(planInFront);
}

void WSConceptBar::FocusMagnitude() {
  Control<CWnd>(ConceptBarForm::Magnitude).SetFocus();
}

bool WSConceptBar::CommitBeforeClick() {
  return CommitInput() && !hasChangedSelection_;
}

void WSConceptBar::FocusPlanView() {
  if (const WSConceptDoc* document = WSConceptDoc::Find(); document && CommitInput())
    document->GetPlanView()->SetFocus();
}
