#include "layoutapp/ui/products/HolddownProductsDlg.h"

#include "building/structure/ProjectProducts.h"
#include "building/structure/Restraints.h"
#include "layoutapp/ui/app/WLApp.h"
#include "layoutapp/ui/app/WLDocument.h"
#include "layoutapp/ui/app/WLMainFrame.h"
#include "platform/core/AskUser.h"
#include "platform/core/StringTable.h"
#include "platform/data/Recordset.h"
#include "platform/ui/Controls.h"

namespace {

// True if the dialog may close. If a product is incomplete, asks the user first: it
// isn't in the file yet, and would get lost.
bool MayClose(const std::string& fault) {
  constexpr int GiveUpEntries = 20659;
  return fault.empty() ||
         AskUser({fault + "\n\n" + LoadText(GiveUpEntries), Severity::Warning, Buttons::YesNo}) == Answer::Yes;
}

std::string GetSelectedHolddown(const LayoutEditor& editor) {
  const LayoutSelection& selection = editor.GetSelection();
  const WShearWall* wall = editor.GetStructure().walls[selection.GetReferenceWall()];
  if (!wall) return {};
  const bool ofOpening = selection.opening >= 0 && selection.opening < std::ssize(wall->openings);
  const WOpeningSide& held = ofOpening ? wall->openings[selection.opening].sides[0] : wall->ends[0];
  const WHolddown* own = FindHolddown(editor.GetStructure(), held.holddown);
  return own ? own->name : std::string();
}

}  // namespace

HolddownProductsDlg::HolddownProductsDlg(CWnd* parent, ProductDatabase& file, HolddownProducts products,
                                         std::string_view first)
    : CDialog(ProductForm::Form, parent), editor_(file, std::move(products), first) {
  fields_.Add({.describe = [this] { return editor_.Describe(); },
               .apply = [this](const FieldEntry& entry) { return editor_.Apply(entry); }});
  OnCommand(EditTiedowns, std::function<void()>([this] {
              if (fields_.Commit() && editor_.GetFault().empty()) EndDialog(EditTiedowns);
            }));
  // "Add" is disabled until the new product is complete. It would hand the focus to "Delete" beside it, which the space
  // bar presses. So the user goes on in the first field that has to be filled in.
  for (const auto& [button, field] :
       {std::pair<int, int>{ProductForm::Add, ProductForm::Name}, {ProductForm::AddPost, ProductForm::PostDepth}})
    On(button, Notify::Clicked, [this, button, field] {
      if (fields_.Enter({button})) Control<CWnd>(field).SetFocus();
    });
}

bool HolddownProductsDlg::OnInitDialog() {
  std::vector<ListColumn> columns{{"Depth"}, {"Width"}, {"Capacity"}, {"Capacity SPF"}, {"Displacement"}};
  if (IsUSA()) columns.push_back({"At strength level"});
  Control<CListCtrl>(ProductForm::Posts).SetColumns(columns);
  fields_.Show();
  GetDlgItem(EditTiedowns)->ShowWindow(GetLayoutFeatures().tiedowns);
  return CDialog::OnInitDialog();
}

void HolddownProductsDlg::OnCancel() {
  if (fields_.Commit() && MayClose(editor_.GetFault())) CDialog::OnCancel();
}

TiedownProductsDlg::TiedownProductsDlg(CWnd* parent, ProductDatabase& file, HolddownProducts products)
    : CDialog(TiedownForm::Form, parent), editor_(file, std::move(products)) {
  fields_.Add({.describe = [this] { return editor_.Describe(); },
               .apply = [this](const FieldEntry& entry) { return editor_.Apply(entry); }});
  using namespace TiedownForm;
  for (const auto& [button, field] : {std::pair<int, int>{Add, Name},
                                      {AddDevice, FirstOfDevice + ToModel},
                                      {AddRod, FirstOfRod + ToModel},
                                      {AddPlate, FirstOfPlate + ToModel}})
    On(button, Notify::Clicked, [this, button, field] {
      if (fields_.Enter({button})) Control<CWnd>(field).SetFocus();
    });
}

bool TiedownProductsDlg::OnInitDialog() {
  fields_.Show();
  return CDialog::OnInitDialog();
}

void TiedownProductsDlg::OnCancel() {
  if (!fields_.Commit()) return;
  // Without tie-downs there is no incomplete product that could get lost.
  const std::string fault = editor_.GetProducts().tiedowns.empty() ? std::string() : editor_.GetFault();
  if (MayClose(fault)) CDialog::OnCancel();
}

void EditHolddownProducts(WLDocument* document) {
  WLApp& app = WLApp::Get();
  LayoutWorkspace& workspace = app.GetWorkspace();
  ProductDatabase& file = workspace.GetProductFile();
  if (!file.AllowChanges()) return TellUser(file.Explain(DatabaseReadOnly("")));
  workspace.FollowProducts();
  const HolddownProducts before = workspace.GetProducts();
  const AppliedSettings units(document ? document->GetSettings() : workspace.settings);
  const std::string first = document ? GetSelectedHolddown(document->GetEditor()) : std::string();
  bool changed = false;
  for (bool more = true; more;) {
    HolddownProductsDlg dialog(&app.GetMainFrame(), file, workspace.GetProducts(), first);
    more = dialog.DoModal() == HolddownProductsDlg::EditTiedowns;
    workspace.SetProducts(dialog.GetProducts());
    changed |= more || dialog.HasChanged();
    if (!more) break;
    TiedownProductsDlg tiedowns(&app.GetMainFrame(), file, workspace.GetProducts());
    tiedowns.DoModal();
    workspace.SetProducts(tiedowns.GetProducts());
  }
  if (!document || !changed) return;
  document->Change(LayoutHint::ProductsChanged, [&](LayoutContent& content) -> Refusal {
    FollowCatalogue(content.structure, before, workspace.GetProducts());
    workspace.AdoptUsualProducts(content.structure);
    return {};
  });
}
