#pragma once
#include <optional>

#include "layoutapp/choices/loads/LoadList.h"
#include "layoutapp/ui/input/LayoutInputView.h"

class CListCtrl;

// The loads of the building, next to the plan: a list, and the values of the selected load.
class WLLoadEditView : public LayoutInputView {
 public:
  WLLoadEditView();
  void OnUpdate(CView* sender, int hint, CObject* object) override;
  std::any GetChoices() const override { return Choices(view_, last_); }
  void SetChoices(const std::any& choices) override;

 private:
  using Choices = std::pair<LoadListView, std::optional<WLoad>>;
  void BindSubjects() override;
  CListCtrl& GetList() const;
  void ShowList();
  void ShowColumns(const std::vector<std::string>& columns);
  void SelectInList();
  void TakeSelection();
  void TakeName();
  void AddLoad();

  LoadListView view_;
  std::optional<WLoad> last_;  // the last added load: the next one is like it
  // The next members hold the contents of the list of loads on the screen: its rows and columns.
  std::vector<int> shown_;  // indices of loads in the building
  std::vector<LoadOnPart> onMembers_;
  std::vector<std::vector<std::string>> rows_;
  std::vector<std::string> columns_;
  bool showing_ = false;
};
