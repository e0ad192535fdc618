#pragma once
#include <QLabel>
#include <QMainWindow>
#include <QMdiArea>
#include <QMdiSubWindow>
#include <QMenu>
#include <QPointer>
#include <QShortcut>
#include <QToolBar>
#include <map>
#include <memory>
#include <tuple>
#include <vector>

#include "platform/ui/Form.h"
#include "platform/ui/Frame.h"
#include "platform/ui/qt/Toolkit.h"

class FrameWidget : public QMainWindow {
 public:
  FrameWidget(CFrameWnd& frame, QWidget* parent);

 protected:
  void closeEvent(QCloseEvent* event) override;
  void keyPressEvent(QKeyEvent* event) override;
  void dragEnterEvent(QDragEnterEvent* event) override;
  void dropEvent(QDropEvent* event) override;
  bool event(QEvent* event) override;
  bool focusNextPrevChild(bool next) override;
  QMenu* createPopupMenu() override { return nullptr; }

 private:
  void KeepModifiedMark();
  CFrameWnd& frame_;
};

// Menus and toolbars of one frame, built from the resources. Each action is for one command.
class CommandActions {
 public:
  CommandActions(CFrameWnd& frame, const CResources& resources) : frame_(frame), resources_(resources) {}

  QAction* Find(const std::string& command, const std::string& text = {});
  void FillMenu(QMenu& menu, const std::vector<ResourceItem>& items);
  void AddPopup(QMenu& popup, const ResourceItem& item);
  void UpdatePopups(const QWidget& menu);
  void FillToolbar(QToolBar& bar, const ResourceItem& toolbar);
  void Update(QAction& action);

 private:
  void AddSpecial(QMenu& menu, const std::string& kind);

  CFrameWnd& frame_;
  const CResources& resources_;
  std::map<int, QAction*> actions_;
};

struct FrameParts {
  QPointer<FrameWidget> window;  // may be deleted before the frame
  std::unique_ptr<CommandActions> actions;
  QToolBar* toolbar = nullptr;
  // The resources from which the menu and the toolbar were made.
  const ResourceItem *menu = nullptr, *toolbarItem = nullptr;
  QLabel* message = nullptr;
  CWnd messageWindow;
  std::vector<QLabel*> panes;
  std::vector<QShortcut*> keys;
  std::vector<std::unique_ptr<CDialogBar>> bars;
  QMdiArea* children = nullptr;
  bool closing = false;

  // Shows names next to the toolbar's icons if there is room for all of them, and other bars next
  // to the toolbar if there is room for those.
  void FitToolbar();
  // Toolbar, room for it and number of its commands at the last call of FitToolbar.
  std::tuple<const ResourceItem*, int, long> fitted;
};

int CommandNumber(const QAction& action);
