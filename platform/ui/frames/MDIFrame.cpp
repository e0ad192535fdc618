#include <QKeyEvent>
#include <QMdiArea>
#include <QTabBar>
#include <algorithm>

#include "platform/ui/App.h"
#include "platform/ui/CommandWatch.h"
#include "platform/ui/Frame.h"
#include "platform/ui/frames/FrameParts.h"

namespace {

// A child window that keeps its focus while it is behind another tab. Qt would move the focus to the next
// control each time the user leaves the tab.
class ChildWindow : public QMdiSubWindow {
 protected:
  bool focusNextPrevChild(bool next) override { return isVisible() && QMdiSubWindow::focusNextPrevChild(next); }
};

// The area of the child windows. If a window is closed shortly after Ctrl+Tab, Qt would still mark it with a
// frame. This class then cancels the mark.
class ChildArea : public QMdiArea {
 public:
  using QMdiArea::QMdiArea;

 protected:
  bool viewportEvent(QEvent* event) override {
    if (event->type() == QEvent::ChildRemoved) {
      QKeyEvent cancel(QEvent::KeyPress, Qt::Key_Escape, Qt::ControlModifier);
      eventFilter(viewport(), &cancel);
    }
    return QMdiArea::viewportEvent(event);
  }
};

// Size of a child window without a tab, as a share of the room for all child windows. Qt would make a
// window tiny if its view asks for no size.
constexpr double LooseWindowShare = 0.85;

void PlaceLoosely(QWidget& window, const QMdiArea& area) {
  const QSize room = area.viewport()->size(), size = room * LooseWindowShare;
  window.setGeometry({QPoint(room.width() - size.width(), room.height() - size.height()) / 2, size});
}

QList<QMdiSubWindow*> FindIcons(const QMdiArea& area) {
  QList<QMdiSubWindow*> icons = area.subWindowList(QMdiArea::CreationOrder);
  icons.removeIf([](const QMdiSubWindow* window) { return !window->isMinimized(); });
  return icons;
}

// Places the icons side by side from the lower left corner, then in rows above.
void ArrangeIcons(const QMdiArea& area) {
  const QSize room = area.viewport()->size();
  int x = 0, bottom = room.height();
  for (QMdiSubWindow* icon : FindIcons(area)) {
    if (x > 0 && x + icon->width() > room.width()) x = 0, bottom -= icon->height();
    icon->move(x, bottom - icon->height());
    x += icon->width();
  }
}

void ShowTabs(QMdiArea& area) {
  area.setViewMode(QMdiArea::TabbedView);
  if (auto* tabs = area.findChild<QTabBar*>()) tabs->setExpanding(false);
}

// Fills the area with the current tab. Qt does so when the tab changes, but not after one was removed.
void FillWithCurrentTab(QMdiArea& area) {
  QMdiSubWindow* window = area.currentSubWindow();
  if (window && area.viewMode() == QMdiArea::TabbedView && !window->isMaximized()) window->showMaximized();
}

}  // namespace

CMDIFrameWnd* CMDIChildWnd::GetMDIFrame() const {
  return dynamic_cast<CMDIFrameWnd*>(GetParent());
}

QWidget* CMDIChildWnd::CreateFrameWidget() {
  auto* widget = new FrameWidget(*this, nullptr);
  widget->setWindowFlags(Qt::Widget);
  QMdiArea* area = GetMDIFrame()->parts_->children;
  auto* window = new ChildWindow;
  window->setFocusPolicy(Qt::ClickFocus);  // the Tab key goes to its controls
  window->setAttribute(Qt::WA_DeleteOnClose);
  window->setWidget(widget);
  area->addSubWindow(window);
  window->setSystemMenu(nullptr);  // the keys of this menu would hide those of the program's own commands
  QObject::connect(window, &QMdiSubWindow::windowStateChanged, area, [this](Qt::WindowStates, Qt::WindowStates now) {
    QMdiArea& area = *GetMDIFrame()->parts_->children;
    if (!(now & Qt::WindowMaximized) || area.viewMode() != QMdiArea::SubWindowView) return;
    ShowTabs(area);
    GetMDIFrame()->NameTabs();
  });
  SetOuterWidget(window);
  return widget;
}

void CMDIChildWnd::DestroyFrame() {
  if (std::exchange(parts_->closing, true)) return;
  CDocument* document = GetActiveDocument();
  GetMDIFrame()->RemoveChild(*this);
  if (document && document->GetViews().empty()) document->OnCloseDocument();
}

void CMDIChildWnd::UpdateFrameTitle() {
  CFrameWnd::UpdateFrameTitle();
  GetMDIFrame()->NameTabs();
  GetMDIFrame()->UpdateFrameTitle();
}

void CMDIChildWnd::ActivateFrame() {
  CView* view = GetActiveView();
  if (IsIconic()) SetIconic(false);
  ShowWindow();
  GetMDIFrame()->MDIActivate(*this);
  FocusView(view);
}

CMDIFrameWnd::CMDIFrameWnd() {
  const auto any = [this](CCmdUI& ui) { ui.Enable(!children_.empty()); };
  OnCommand(
      ID_WINDOW_CASCADE, [this] { MDICascade(); }, any);
  OnCommand(
      ID_WINDOW_TILE_HORZ, [this] { MDITile(true); }, any);
  OnCommand(
      ID_WINDOW_TILE_VERT, [this] { MDITile(false); }, any);
  OnCommand(
      ID_WINDOW_ARRANGE, [this] { ArrangeIcons(*parts_->children); },
      [this](CCmdUI& ui) { ui.Enable(!FindIcons(*parts_->children).empty()); });
  OnCommand(
      ID_WINDOW_NEW, [this] { OnNewWindow(); }, any);
}
CMDIFrameWnd::~CMDIFrameWnd() {
  if (parts_->children) parts_->children->disconnect();
  active_ = nullptr;
  children_.clear();
}

bool CMDIFrameWnd::OnCreateClient(const CreateContext&) {
  auto* area = new ChildArea(parts_->window);
  parts_->children = area;
  area->setTabsClosable(true);
  area->setTabsMovable(true);
  area->setDocumentMode(true);
  area->setBackground(parts_->window->palette().brush(QPalette::Window));
  ShowTabs(*area);
  area->setActivationOrder(QMdiArea::ActivationHistoryOrder);
  parts_->window->setCentralWidget(area);
  const auto key = [&](const char* keys, auto action) {
    auto* shortcut = new QShortcut(QKeySequence(keys), parts_->window);
    QObject::connect(shortcut, &QShortcut::activated, area, action);
  };
  key("Ctrl+F4", [this] {
    if (active_) active_->CloseWindow();
  });
  key("Ctrl+F6", [area] { area->activateNextSubWindow(); });
  key("Ctrl+Shift+F6", [area] { area->activatePreviousSubWindow(); });
  QObject::connect(area, &QMdiArea::subWindowActivated, area, [this](QMdiSubWindow* window) {
    auto* child = window ? dynamic_cast<CMDIChildWnd*>(WindowOf(window->widget())) : nullptr;
    // Qt has no active child while another program is in front, or while this window is minimised. Commands are
    // still for the last one.
    if (!window && !children_.empty()) return;
    if (child == active_) return;
    CMDIChildWnd* former = std::exchange(active_, child);
    if (former && former->activeView_) former->activeView_->OnActivateView(false, nullptr, former->activeView_);
    if (child && child->activeView_) child->activeView_->OnActivateView(true, child->activeView_, nullptr);
    OnChildActivated(child);
  });
  return true;
}

void CMDIFrameWnd::OnChildActivated(CMDIChildWnd* child) {
  const int resource = child ? child->GetResource() : GetResource();
  SetMenu(GetResources().FindMenu(resource) ? resource : GetResource());
  SetToolbar(GetResources().FindToolbar(resource) ? resource : GetResource());
  UpdateFrameTitle();
  CommandsChanged();
}

CMDIChildWnd& CMDIFrameWnd::AddChild(std::unique_ptr<CMDIChildWnd> child, const CreateContext& context, int resource) {
  CMDIChildWnd& added = *child;
  children_.push_back(std::move(child));
  added.SetParent(this);
  added.LoadFrame(resource, context);
  if (parts_->children->viewMode() == QMdiArea::SubWindowView) PlaceLoosely(*added.GetOuterWidget(), *parts_->children);
  return added;
}

void CMDIFrameWnd::RemoveChild(CMDIChildWnd& child) {
  auto found = std::find_if(children_.begin(), children_.end(), [&](const auto& c) { return c.get() == &child; });
  if (found == children_.end()) return;
  std::unique_ptr<CMDIChildWnd> removed = std::move(*found);
  children_.erase(found);
  if (active_ == &child) active_ = nullptr;
  // The views of the removed window leave the document now. The objects are deleted when their handlers have ended.
  for (CView* view : removed->GetViews()) view->LeaveDocument();
  parts_->children->removeSubWindow(removed->GetOuterWidget());
  FillWithCurrentTab(*parts_->children);
  DeleteLater(std::move(removed));
  if (children_.empty()) OnChildActivated(nullptr);
  // While the main frame is minimised, Qt doesn't report which child is active now.
  if (!active_ && !children_.empty()) emit parts_->children->subWindowActivated(parts_->children->currentSubWindow());
}

CMDIChildWnd* CMDIFrameWnd::MDIGetActive() const {
  return active_;
}
void CMDIFrameWnd::MDIActivate(CMDIChildWnd& child) {
  parts_->children->setActiveSubWindow(static_cast<QMdiSubWindow*>(child.GetOuterWidget()));
  FillWithCurrentTab(*parts_->children);
}

void CMDIFrameWnd::OnNewWindow() {
  CDocument* document = GetActiveDocument();
  if (!document || !document->GetDocTemplate()) return;
  if (CFrameWnd* frame = document->GetDocTemplate()->CreateNewFrame(*document)) frame->InitialUpdateFrame();
}

void CMDIFrameWnd::LeaveTabs() {
  parts_->children->setViewMode(QMdiArea::SubWindowView);
  for (QMdiSubWindow* window : parts_->children->subWindowList()) window->showNormal();
  UpdateFrameTitle();  // Qt has given the main frame its title from before there were tabs
}

// Sets the names of the tabs. Whenever a window's title changes, Qt uses the title instead.
void CMDIFrameWnd::NameTabs() {
  auto* tabs = parts_->children->findChild<QTabBar*>();
  if (!tabs || parts_->children->viewMode() != QMdiArea::TabbedView) return;
  const QList<QMdiSubWindow*> windows = parts_->children->subWindowList(QMdiArea::CreationOrder);
  for (int i = 0; i < windows.size(); ++i) {
    const auto* child = windows[i]->widget() ? dynamic_cast<CMDIChildWnd*>(WindowOf(windows[i]->widget())) : nullptr;
    if (const std::string title = child ? child->GetTabTitle() : ""; !title.empty()) tabs->setTabText(i, Q(title));
  }
}

void CMDIFrameWnd::MDICascade() {
  LeaveTabs();
  parts_->children->cascadeSubWindows();
  for (QMdiSubWindow* window : parts_->children->subWindowList())
    window->resize(parts_->children->viewport()->size() * LooseWindowShare);
}

void CMDIFrameWnd::MDITile(bool horizontally, const std::vector<const CFrameWnd*>& only) {
  LeaveTabs();
  QList<QMdiSubWindow*> windows;
  QSize room = parts_->children->viewport()->size();
  int iconHeight = 0;
  for (QMdiSubWindow* window : parts_->children->subWindowList(QMdiArea::CreationOrder)) {
    const auto isShown = [&](const CFrameWnd* child) { return child->GetOuterWidget() == window; };
    if (only.empty() || std::any_of(only.begin(), only.end(), isShown)) {
      windows << window;
    } else {
      PlaceLoosely(*window, *parts_->children);  // the place that the window has when it is restored
      window->showMinimized();
      iconHeight = window->height();
    }
  }
  room.rheight() -= iconHeight;
  const int count = std::max<int>(int(windows.size()), 1);
  for (int i = 0; i < windows.size(); ++i) {
    const int from = (horizontally ? room.height() : room.width()) * i / count;
    const int to = (horizontally ? room.height() : room.width()) * (i + 1) / count;
    windows[i]->setGeometry(horizontally ? QRect(0, from, room.width(), to - from)
                                         : QRect(from, 0, to - from, room.height()));
  }
}
CDocument* CMDIFrameWnd::GetActiveDocument() const {
  return active_ ? active_->GetActiveDocument() : nullptr;
}
CCmdTarget* CMDIFrameWnd::GetFirstTarget() {
  return active_;
}

bool CMDIFrameWnd::OnClose() {
  if (!CWinApp::Get()->SaveAllModified()) return false;
  CWinApp::Get()->CloseAllDocuments();
  return true;
}
