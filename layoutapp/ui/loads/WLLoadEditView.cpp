#include "layoutapp/ui/loads/WLLoadEditView.h"

#include <algorithm>
#include <iterator>

#include "common/base/SetRevert.h"
#include "layoutapp/choices/loads/LoadPlaces.h"
#include "layoutapp/choices/loads/MemberLoads.h"
#include "layoutapp/ui/app/WLApp.h"
#include "layoutapp/ui/app/WLDocument.h"
#include "layoutapp/ui/app/WLMainFrame.h"
#include "layoutapp/ui/loads/NewLoadDialog.h"
#include "platform/core/AskUser.h"
#include "platform/core/Folders.h"
#include "platform/ui/Controls.h"

namespace {

constexpr int Form = 20112;

struct IconRow {
  int id;
  const char* name;
};
constexpr IconRow Icons[] = {
    {20175, "cladding"},           {20165, "dead-area"},     {20173, "dead-line"},    {20174, "dead-point"},
    {20169, "seismic-force-line"}, {20170, "seismic-force"}, {20167, "seismic-line"}, {20168, "seismic-point"},
    {20162, "wind-area"},          {20164, "wind-line"},     {20163, "wind-point"},   {20130, "wind-force-line"},
    {20161, "wind-force"},         {20166, "uplift-area"},   {20172, "uplift-line"},  {20171, "uplift-point"}};

std::string GetIcon(const WLoad& load) {
  const auto* row = std::ranges::find(Icons, load.GetIconId(), &IconRow::id);
  if (row == std::end(Icons)) return {};
  const char* name = load.GetStage() == WLoadStage::Apart ? "wall-on-line" : row->name;
  return FindResource(std::string("tolvane/icons/loads/") + name + ".svg");
}

}  // namespace

WLLoadEditView::WLLoadEditView() : LayoutInputView(Form) {}

void WLLoadEditView::SetChoices(const std::any& choices) {
  const auto& [view, last] = *std::any_cast<Choices>(&choices);
  view_ = view;
  if (last) last_.emplace(*last);
}

CListCtrl& WLLoadEditView::GetList() const {
  return Control<CListCtrl>(LoadListForm::List);
}

void WLLoadEditView::BindSubjects() {
  CListCtrl& list = GetList();
  list.SetColumnEditable(static_cast<int>(WLoadColumn::Name));
  On(LoadListForm::List, Notify::Selected, [this] { TakeSelection(); });
  On(LoadListForm::List, Notify::Edited, [this] { TakeName(); });
  On(LoadListForm::List, Notify::ColumnClicked, [this] {
    view_.order = static_cast<WLoadAttribute>(GetList().GetClickedColumn());
    ShowList();
  });
  On(LoadListForm::Add, Notify::Clicked, [this] { AddLoad(); });
  On(LoadListForm::Rename, Notify::Clicked,
     [this] { GetList().EditCell(GetList().GetCurSel(), static_cast<int>(WLoadColumn::Name)); });
  Bind([this](const LayoutInput& input) { return DescribeLoadList(input, view_); },
       [this](LayoutInput& input, const FieldEntry& entry) {
         Refusal refusal = ApplyLoadList(input, view_, entry);
         ShowList();
         // A click on Delete may disable this button, and the next button would get the focus. That button deletes all
         // loads, so the list gets the focus instead.
         if (entry.control == LoadListForm::Delete) GetList().SetFocus();
         return refusal;
       });
  Bind(
      [this](const LayoutInput&) {
        return FieldStates{ShowCheck(LoadListForm::HoldForces, GetDoc().GetView().holdForces)};
      },
      [this](LayoutInput&, const FieldEntry& entry) -> Refusal {
        GetDoc().ChangeView([&](LayoutView& view) { view.holdForces = entry.checked; });
        return {};
      });
  AddPrompt(LoadForm::Start, 21651);
  AddPrompt(LoadForm::End, 21652);
  AddPrompt(LoadForm::Side, 21653);
  AddPrompt(LoadForm::StartMagnitude, 21654);
  AddPrompt(LoadForm::EndMagnitude, 21655);
  AddPrompt(LoadForm::TributaryWidth, 21656);
  AddPrompt(LoadForm::Diaphragm, 21657);
  ShowList();
}

void WLLoadEditView::OnUpdate(CView* sender, int hint, CObject* object) {
  LayoutInputView::OnUpdate(sender, hint, object);
  if (!showing_ && !columns_.empty()) ShowList();
}

// --- the list ---

void WLLoadEditView::ShowList() {
  const SetRevert showing(showing_, true);
  CListCtrl& list = GetList();
  std::vector<std::string> columns;
  std::vector<std::vector<std::string>> rows;
  std::vector<const WLoad*> loads;
  WithInput([&](LayoutInput& input) -> Refusal {
    const WStructure& structure = input.GetStructure();
    columns = view_.onMembers ? GetMemberLoadColumns() : GetLoadColumns(input);
    shown_ = view_.onMembers ? std::vector<int>() : GetShownLoads(input, view_);
    onMembers_ = view_.onMembers ? GetShownMemberLoads(input, view_) : std::vector<LoadOnPart>();
    const WLoadListing listing = GetLoadListing(input.GetContent());
    for (const int position : shown_) {
      loads.push_back(structure.loads[position]);
      rows.push_back(GetLoadRow(*loads.back(), listing));
    }
    for (const LoadOnPart& load : onMembers_) {
      loads.push_back(FindMemberLoad(structure, load));
      rows.push_back(GetMemberLoadRow(structure, load));
    }
    return {};
  });
  ShowColumns(columns);
  if (rows != rows_) {
    list.ResetContent();
    for (size_t row = 0; row < rows.size(); ++row) {
      list.AddRow(rows[row]);
      list.SetItemIcon(static_cast<int>(row), GetIcon(*loads[row]));
    }
    rows_ = std::move(rows);
  }
  SelectInList();
}

void WLLoadEditView::ShowColumns(const std::vector<std::string>& columns) {
  if (std::exchange(columns_, columns) == columns) return;
  // Widths of the columns in characters, in the list of loads on walls and in that of loads on members.
  static constexpr int Widths[] = {0, 7, 3, 6, 3, 4, 0, 6}, OnMembers[] = {0, 12, 3, 8, 8, 0};
  std::vector<ListColumn> titles;
  for (size_t i = 0; i < columns.size(); ++i)
    titles.push_back({.title = columns[i], .width = view_.onMembers ? OnMembers[i] : Widths[i]});
  GetList().SetColumns(titles);
  if (!view_.onMembers) GetList().SetColumnEditable(static_cast<int>(WLoadColumn::Name));
  GetList().ResetContent();
  rows_.clear();
}

void WLLoadEditView::SelectInList() {
  CListCtrl& list = GetList();
  const LayoutSelection& selection = GetDoc().GetEditor().GetSelection();
  std::vector<int> rows;
  for (int row = 0; row < std::ssize(rows_); ++row)
    if (view_.onMembers ? std::ranges::count(selection.memberLoads, onMembers_[row])
                        : std::ranges::count(selection.loads, shown_[row]))
      rows.push_back(row);
  if (rows == list.GetSelItems()) return;
  list.SetCurSel(rows.size() == 1 ? rows.front() : -1);  // the arrow keys start from the selected row
  for (const int row : rows) list.SetSel(row);
  if (!rows.empty()) list.EnsureVisible(rows.front());
}

void WLLoadEditView::TakeSelection() {
  if (showing_ || !CommitInput()) return;
  LayoutEditor& editor = GetDoc().GetEditor();
  std::vector<int> loads;
  std::vector<LoadOnPart> onMembers;
  for (const int row : GetList().GetSelItems())
    view_.onMembers ? onMembers.push_back(onMembers_.at(row)) : loads.push_back(shown_.at(row));
  // If one load is selected in the list, the plan changes to the level of this load. The plan stays on its level if
  // walls are selected, because the list then only has loads on these walls.
  if (loads.size() == 1 && editor.GetSelection().walls.empty()) {
    const SetRevert waiting(showing_, true);
    editor.SetLevel(editor.GetStructure().loads.GetAt(loads.front())->GetLevel());
  }
  LayoutSelection selection = editor.GetSelection();
  selection.loads = std::move(loads);
  selection.memberLoads = std::move(onMembers);
  editor.Select(std::move(selection));
}

void WLLoadEditView::TakeName() {
  const CListCtrl::Edit edit = GetList().GetLastEdit();
  const std::string name = GetList().GetText(edit.row, edit.column);
  const Refusal refusal = WithInput([&](LayoutInput& input) { return RenameLoad(input, shown_.at(edit.row), name); });
  if (refusal) {
    TellUser(*refusal);
    RefuseInput();
  }
  rows_.clear();
  ShowList();
}

void WLLoadEditView::AddLoad() {
  if (!CommitInput()) return;
  const Refusal refusal = WithInput([&](LayoutInput& input) -> Refusal {
    if (view_.onMembers) return AddMemberLoad(input);
    const std::vector<int>& selected = input.editor.GetSelection().loads;
    const auto getSelected = [&] { return selected.empty() ? nullptr : input.GetStructure().loads[selected.front()]; };
    const WLoad* last = getSelected();
    const ShownLevels levels = GetShownLevels(input.GetStructure(), view_);
    const int answer = NewLoadDialog(this, input, last || !last_ ? last : &*last_, levels).DoModal();
    if (const WLoad* added = getSelected(); added && answer == IDOK) {
      last_.emplace(*added);
      ShowLevelsOfSelected(input.GetStructure(), input.editor.GetSelection(), view_);
      OnUpdate(this, static_cast<int>(LayoutHint::SelectionChanged), nullptr);
    }
    WLApp::Get().GetMainFrame().ShowState();  // removes the dialog's prompt from the status bar
    return {};
  });
  if (refusal) TellUser(*refusal);
}
