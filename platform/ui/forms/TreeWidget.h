#pragma once
#include <unordered_map>

#include "platform/ui/forms/SelectingTree.h"
#include "platform/ui/qt/Toolkit.h"

// The tree of CTreeCtrl. Its items have numbers, so that the number of a deleted item finds nothing.
class TreeWidget : public SelectingTree {
 public:
  explicit TreeWidget(QWidget* parent) : SelectingTree(parent) {
    setHeaderHidden(true);
    setUniformRowHeights(true);
  }
  QSize sizeHint() const override {
    return {CharacterUnit(this, wantedCharacters.width()), LineUnit(this, wantedCharacters.height() * 1.2)};
  }
  QTreeWidgetItem* Find(int64_t number) const {
    auto found = items.find(number);
    return found == items.end() ? nullptr : found->second;
  }
  static constexpr int Number = Qt::UserRole + 1;

  QSize wantedCharacters{24, 10};
  std::unordered_map<int64_t, QTreeWidgetItem*> items;
  int64_t lastNumber = 0;
};
