#pragma once
// The catalogue as a tree: main menus, sub-menus, topologies and their connectors.
#include "connection/app/hosting/ConnectorCatalogue.h"
#include "platform/ui/Controls.h"
#include "platform/ui/View.h"

namespace ConnectionTreeForm {
enum : int { Form = 50150, Tree = 50151 };
}

class ConnectionTree : public CFormView {
 public:
  ConnectionTree();
  void OnInitialUpdate() override;
  void ShowSelection();  // selects the item that the document has chosen

 private:
  struct Entry {
    CTreeCtrl::Item item;
    ConnectionChoice choice;
  };
  CTreeCtrl& GetTree() const { return Control<CTreeCtrl>(ConnectionTreeForm::Tree); }
  void FillTree();
  void InsertTopology(CTreeCtrl::Item parent, const ConnectionChoice& choice);
  CTreeCtrl::Item Insert(const std::string& text, CTreeCtrl::Item parent, const ConnectionChoice& choice);
  const Entry* GetSelected() const;
  void OnSelChanged();

  std::vector<Entry> entries_;
};
