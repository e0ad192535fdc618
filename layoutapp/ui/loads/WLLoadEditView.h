#pragma once
#include "layoutapp/choices/loads/LoadList.h"
#include "layoutapp/ui/input/LayoutInputView.h"

class CListCtrl;

// The loads of the building, beside the plan: a list, and the values of the one that is selected in it.
class WLLoadEditView : public LayoutInputView {
 public:
  WLLoadEditView();
  void OnUpdate(CView* sender, int hint, CObject* object) override;

 private:
  void BindSubjects() override;
  CListCtrl& GetList() const;
  void ShowList();
  void SelectInList();
  void TakeSelection();
  void TakeName();
  void AddLoad();

  LoadListView view_;
  std::vector<int> shown_;  // positions of the loads, by row
  std::vector<std::vector<std::string>> rows_;
  std::vector<std::string> columns_;
  bool showing_ = false;
};
