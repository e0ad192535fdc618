#include "connection/app/views/ConnectionTree.h"

#include "connection/app/views/CKrovelChildWnd.h"
#include "connection/app/views/CKrovelDoc.h"
#include "platform/core/StringTable.h"

namespace {

constexpr int AllGeometries = 6020;

}  // namespace

ConnectionTree::ConnectionTree() : CFormView(ConnectionTreeForm::Form) {
  // The selection is handled later: no question must open while the mouse button is still down in the tree.
  On(ConnectionTreeForm::Tree, Notify::Selected, [this] { Post([this] { OnSelChanged(); }); });
}

void ConnectionTree::OnInitialUpdate() {
  FillTree();
  ShowSelection();
}

CTreeCtrl::Item ConnectionTree::Insert(const std::string& text, CTreeCtrl::Item parent,
                                       const ConnectionChoice& choice) {
  return entries_.emplace_back(Entry{GetTree().InsertItem(text, parent), choice}).item;
}

void ConnectionTree::InsertTopology(CTreeCtrl::Item parent, const ConnectionChoice& choice) {
  const CTopologyDefn& topology = *CKrovelDoc::Of(*this).GetCatalogue().GetTopology(choice);
  const CTreeCtrl::Item item = Insert(topology.name, parent, choice);
  for (int n = 0; n < std::ssize(topology.connectors); ++n)
    Insert(topology.connectors[n].name, item, choice.WithConnector(n));
}

void ConnectionTree::FillTree() {
  const ConnectorCatalogue& catalogue = CKrovelDoc::Of(*this).GetCatalogue();
  GetTree().DeleteAllItems();
  entries_.clear();
  const CTreeCtrl::Item root = Insert(LoadText(AllGeometries), 0, {});
  for (int m = 0; m < std::ssize(catalogue.menus); ++m) {
    const CConnectorSubDefn& menu = catalogue.menus[m];
    const CTreeCtrl::Item menuItem = Insert(menu.name, root, {m});
    for (int s = 0; s < std::ssize(menu.subMenus); ++s) {
      // If the catalogue has no sub-menus for a main menu, the program creates one with the name of the main menu. The
      // tree leaves this sub-menu out, and shows its topologies directly below the main menu.
      const std::string& name = menu.subMenus[s].name;
      const CTreeCtrl::Item parent = name == menu.name ? menuItem : Insert(name, menuItem, {m, s});
      for (const ConnectionChoice& topology : catalogue.ListTopologies({m, s})) InsertTopology(parent, topology);
    }
  }
  for (const Entry& entry : entries_) GetTree().Expand(entry.item);
}

const ConnectionTree::Entry* ConnectionTree::GetSelected() const {
  for (const Entry& entry : entries_)
    if (entry.item == GetTree().GetSelectedItem()) return &entry;
  return nullptr;
}

void ConnectionTree::ShowSelection() {
  const CKrovelDoc& document = CKrovelDoc::Of(*this);
  const ConnectionChoice& choice = document.GetDesign().GetChoice();
  // If the selected item has a single child, the document has chosen the child. The item stays selected all the same:
  // otherwise the arrow keys could not move past it.
  if (GetSelected() && document.GetCatalogue().Complete(GetSelected()->choice) == choice) return;
  for (const Entry& entry : entries_)
    if (entry.choice == choice) GetTree().SelectItem(entry.item);
}

void ConnectionTree::OnSelChanged() {
  const CKrovelDoc& document = CKrovelDoc::Of(*this);
  const Entry* selected = GetSelected();
  if (selected && document.GetCatalogue().Complete(selected->choice) != document.GetDesign().GetChoice())
    CKrovelChildWnd::Of(*this).ApplySelection(selected->choice);
}
