#include "platform/ui/Frame.h"

#include <QAbstractEventDispatcher>
#include <QCloseEvent>
#include <QDockWidget>
#include <QDropEvent>
#include <QMenuBar>
#include <QMimeData>
#include <QSplitter>
#include <QStatusBar>
#include <QStatusTipEvent>
#include <QTabBar>
#include <QVBoxLayout>
#include <algorithm>
#include <set>

#include "platform/core/Path.h"
#include "platform/core/Text.h"
#include "platform/ui/App.h"
#include "platform/ui/CommandWatch.h"
#include "platform/ui/Controls.h"
#include "platform/ui/qt/Events.h"
#include "platform/ui/qt/FormBuilder.h"
#include "platform/ui/qt/FrameParts.h"

// --- keeping bars up to date ---

// Asks the update handlers of all visible bars when the program comes to rest after something happened.
class CommandWatch : public QObject {
 public:
  static CommandWatch& Get() {
    static auto* watch = new CommandWatch;
    return *watch;
  }
  bool eventFilter(QObject*, QEvent* event) override {
    switch (event->type()) {
      case QEvent::KeyRelease:
      case QEvent::MouseButtonRelease:
      case QEvent::MouseButtonDblClick:
      case QEvent::FocusIn:
      case QEvent::WindowActivate:
      case QEvent::Shortcut: changed = true; break;
      default: break;
    }
    return false;
  }
  void Update() {
    if (!changed || updating_) return;
    changed = false;
    updating_ = true;
    const std::set<CFrameWnd*> all = frames;
    for (CFrameWnd* frame : all)
      if (frames.contains(frame)) frame->UpdateCommands();
    updating_ = false;
  }

  std::set<CFrameWnd*> frames;
  bool changed = true;

 private:
  CommandWatch() {
    Toolkit().installEventFilter(this);
    connect(QAbstractEventDispatcher::instance(), &QAbstractEventDispatcher::aboutToBlock, this, [this] { Update(); });
  }
  bool updating_ = false;
};

void CommandsChanged() {
  CommandWatch::Get().changed = true;
}
void UpdateCommandsNow() {
  CommandsChanged();
  CommandWatch::Get().Update();
}

// --- the window ---

FrameWidget::FrameWidget(CFrameWnd& frame, QWidget* parent) : QMainWindow(parent), frame_(frame) {
  setContextMenuPolicy(Qt::NoContextMenu);
}

void FrameWidget::closeEvent(QCloseEvent* event) {
  if (frame_.parts_->closing) return event->accept();
  if (!frame_.OnClose()) return event->ignore();
  event->accept();
  frame_.DestroyFrame();
}

void FrameWidget::keyPressEvent(QKeyEvent* event) {
  if (event->key() != Qt::Key_F1 || !HelpKey::Pressed()) QMainWindow::keyPressEvent(event);
}

void FrameWidget::dragEnterEvent(QDragEnterEvent* event) {
  if (event->mimeData()->hasUrls()) event->acceptProposedAction();
}
void FrameWidget::dropEvent(QDropEvent* event) {
  std::vector<std::string> paths;
  for (const QUrl& url : event->mimeData()->urls())
    if (url.isLocalFile()) paths.push_back(S(url.toLocalFile()));
  // The program that the files come from waits until the drop is done with.
  frame_.Post([&frame = frame_, paths] { frame.OnDropFiles(paths); });
}

bool FrameWidget::event(QEvent* event) {
  if (event->type() == QEvent::StatusTip && frame_.parts_->message) {
    const QString tip = static_cast<QStatusTipEvent*>(event)->tip();
    QLabel& line = *frame_.parts_->message;
    line.setText(tip.isEmpty() ? line.property("message").toString() : tip);
    return true;
  }
  if (event->type() == QEvent::WindowActivate || event->type() == QEvent::WindowDeactivate)
    frame_.OnActivate(event->type() == QEvent::WindowActivate);
  return QMainWindow::event(event);
}

CFrameWnd::CFrameWnd() : parts_(std::make_unique<FrameParts>()) {
  CommandWatch::Get().frames.insert(this);
  AddBarCommand(ID_VIEW_TOOLBAR, [](const FrameParts& parts) -> QWidget* { return parts.toolbar; });
  AddBarCommand(ID_VIEW_STATUS_BAR, [](const FrameParts& parts) -> QWidget* {
    return parts.message ? parts.message->parentWidget() : nullptr;
  });
}

void CFrameWnd::AddBarCommand(int id, QWidget* (*bar)(const FrameParts& parts)) {
  OnCommand(
      id,
      [this, bar] {
        if (QWidget* found = bar(*parts_)) found->setVisible(found->isHidden());
      },
      [this, bar](CCmdUI& ui) {
        const QWidget* found = bar(*parts_);
        ui.Enable(found);
        ui.SetCheck(found && !found->isHidden());
      });
}

void CFrameWnd::OnDropFiles(const std::vector<std::string>& paths) {
  for (const std::string& path : paths) CWinApp::Get()->OpenDocumentFile(path);
}

CFrameWnd::~CFrameWnd() {
  CommandWatch::Get().frames.erase(this);
  activeView_ = nullptr;
  parts_->closing = true;
  client_.reset();
  parts_->bars.clear();
}

QWidget* CFrameWnd::CreateFrameWidget() {
  return new FrameWidget(*this, GetParent() ? GetParent()->GetWidget() : nullptr);
}

void CFrameWnd::LoadFrame(int resource, const CreateContext& context) {
  resource_ = resource;
  QWidget* widget = CreateFrameWidget();
  parts_->window = static_cast<FrameWidget*>(widget);
  Attach(widget, true);
  parts_->actions = std::make_unique<CommandActions>(*this, GetResources());
  if (widget->isWindow()) {
    SetMenu(resource);
    SetToolbar(resource);
    parts_->message = new QLabel(widget);
    parts_->window->statusBar()->addWidget(parts_->message, 1);
    parts_->window->statusBar()->setSizeGripEnabled(false);
    parts_->window->statusBar()->setContentsMargins(LineUnit(widget, 0.5), 0, LineUnit(widget, 0.5), 0);
    SetMessageText("Ready");
    widget->resize(LineUnit(widget, 62), LineUnit(widget, 42));
    widget->setAcceptDrops(true);
  }
  OnCreate();
  OnCreateClient(context);
  UpdateFrameTitle();
}

bool CFrameWnd::OnCreateClient(const CreateContext& context) {
  if (context.makeView) SetClientView(context.makeView(), context.document);
  return true;
}

void CFrameWnd::SetClient(std::unique_ptr<CWnd> client) {
  client->SetParent(this);
  parts_->window->setCentralWidget(client->GetOuterWidget());
  if (client_) DeleteLater(std::move(client_));
  client_ = std::move(client);
}

void CFrameWnd::SetClientView(std::unique_ptr<CView> view, CDocument* document) {
  CView* made = view.get();
  made->Create(*this, parts_->window, document);
  SetClient(std::move(view));
  if (!activeView_) SetActiveView(made);
}

std::vector<CView*> CFrameWnd::GetViews() const {
  std::vector<CView*> views;
  if (auto* view = dynamic_cast<CView*>(client_.get())) views.push_back(view);
  if (auto* splitter = dynamic_cast<CSplitterWnd*>(client_.get()))
    for (const auto& view : splitter->views_)
      if (view) views.push_back(view.get());
  return views;
}

void CFrameWnd::SetActiveView(CView* view) {
  if (view == activeView_) return;
  CView* former = std::exchange(activeView_, view);
  if (former) former->OnActivateView(false, view, former);
  if (view && view == activeView_) view->OnActivateView(true, view, former);
  CommandsChanged();
}

void CFrameWnd::ForgetView(const CView& view) {
  if (activeView_ == &view) activeView_ = nullptr;
}

CDocument* CFrameWnd::GetActiveDocument() const {
  if (activeView_) return activeView_->GetDocument();
  for (const CView* view : GetViews())
    if (view->GetDocument()) return view->GetDocument();
  return nullptr;
}

void CFrameWnd::InitialUpdateFrame(bool visible) {
  for (CView* view : GetViews()) view->OnInitialUpdate();
  UpdateFrameTitle();
  if (visible) ActivateFrame();
}

// --- status bar ---

void CFrameWnd::SetMessageText(std::string_view text) {
  QLabel* line = parts_->message;
  if (!line) {
    if (CFrameWnd* outer = GetParentFrame()) outer->SetMessageText(text);
    return;
  }
  line->setText(Q(text));
  line->setProperty("message", Q(text));
}
std::string CFrameWnd::GetMessageText() const {
  return parts_->message ? S(parts_->message->text()) : std::string();
}

void CFrameWnd::SetPaneCount(int count) {
  while (int(parts_->panes.size()) > count) {
    delete parts_->panes.back();
    parts_->panes.pop_back();
  }
  while (int(parts_->panes.size()) < count) {
    parts_->panes.push_back(new QLabel(parts_->window));
    parts_->window->statusBar()->addPermanentWidget(parts_->panes.back());
  }
}

void CFrameWnd::SetPaneText(int pane, std::string_view text, int widthInCharacters) {
  if (pane < 1 || pane > int(parts_->panes.size())) return;
  QLabel* label = parts_->panes[pane - 1];
  label->setText(Q(text));
  if (widthInCharacters) label->setMinimumWidth(CharacterUnit(label, widthInCharacters));
}
std::string CFrameWnd::GetPaneText(int pane) const {
  return pane < 1 || pane > int(parts_->panes.size()) ? std::string() : S(parts_->panes[pane - 1]->text());
}

// --- menus, bars, keys ---

void CFrameWnd::SetMenu(int resource) {
  const ResourceItem* menu = GetResources().FindMenu(resource);
  if (!menu) return;
  if (std::exchange(parts_->menu, menu) == menu) return;
  QMenuBar* bar = parts_->window->menuBar();
  bar->clear();
  qDeleteAll(bar->findChildren<QMenu*>(Qt::FindDirectChildrenOnly));
  for (const ResourceItem& popup : menu->items) parts_->actions->AddPopup(*bar->addMenu(Q(popup.text)), popup);
  SetKeys(resource);
}

void CFrameWnd::SetToolbar(int resource) {
  const ResourceItem* toolbar = GetResources().FindToolbar(resource);
  if (!toolbar || std::exchange(parts_->toolbarItem, toolbar) == toolbar) return;
  if (!parts_->toolbar) {
    parts_->toolbar = parts_->window->addToolBar("Toolbar");
    parts_->toolbar->setMovable(false);
    const int size = LineUnit(parts_->window, 1.25);
    parts_->toolbar->setIconSize({size, size});
  }
  parts_->toolbar->clear();
  parts_->toolbar->setToolButtonStyle(toolbar->Has("captions") ? Qt::ToolButtonTextUnderIcon : Qt::ToolButtonIconOnly);
  parts_->actions->FillToolbar(*parts_->toolbar, *toolbar);
}

// The keys of all commands that the menu shows, and those of the frame's own table, which win.
void CFrameWnd::SetKeys(int resource) {
  std::map<QString, int> commands;
  const auto take = [&](auto& self, const ResourceItem& item) -> void {
    long long number = 0;
    if (ParseInteger(item.kind, number))
      if (const ResourceItem* command = GetResources().FindCommand(int(number)); command && command->Has("key"))
        for (const std::string& key : command->TextsAfter("key")) commands[Q(key)] = int(number);
    for (const ResourceItem& below : item.items) self(self, below);
  };
  if (const ResourceItem* menu = GetResources().FindMenu(resource)) take(take, *menu);
  if (const ResourceItem* keys = GetResources().FindKeys(resource))
    for (const ResourceItem& key : keys->items) commands[Q(key.kind)] = key.number;
  for (QShortcut* key : parts_->keys) delete key;
  parts_->keys.clear();
  for (const auto& [key, number] : commands) {
    auto* shortcut = new QShortcut(QKeySequence(key), parts_->window);
    QObject::connect(shortcut, &QShortcut::activated, shortcut, [this, number = number] { SendCommand(number); });
    parts_->keys.push_back(shortcut);
  }
}

void CFrameWnd::UpdateCommands() {
  if (!parts_->window || !parts_->window->isVisible()) return;
  if (parts_->toolbar)
    for (QAction* action : parts_->toolbar->actions())
      if (CommandNumber(*action) > 0) parts_->actions->Update(*action);
  parts_->actions->UpdatePopups(*parts_->window->menuBar());
  for (const auto& bar : parts_->bars) bar->UpdateCommands();
}

CDialogBar& CFrameWnd::AddDialogBar(std::unique_ptr<CDialogBar> bar, DockSide side) {
  CDialogBar& added = *bar;
  added.SetParent(this);
  auto* panel = new QWidget(parts_->window);
  added.Attach(panel, true);
  added.BuildForm(added.formNumber_, panel);
  const int margin = LineUnit(panel, 0.4);
  panel->layout()->setContentsMargins(margin, margin, margin, margin);
  if (side == DockSide::Top || side == DockSide::Bottom) {
    auto* holder = new QToolBar(parts_->window);
    holder->setMovable(false);
    holder->addWidget(panel);
    parts_->window->addToolBar(side == DockSide::Top ? Qt::TopToolBarArea : Qt::BottomToolBarArea, holder);
  } else {
    auto* holder = new QDockWidget(Q(added.GetFormCaption()), parts_->window);
    holder->setFeatures(QDockWidget::NoDockWidgetFeatures);
    holder->setWidget(panel);
    parts_->window->addDockWidget(side == DockSide::Left ? Qt::LeftDockWidgetArea : Qt::RightDockWidgetArea, holder);
  }
  parts_->bars.push_back(std::move(bar));
  added.OnCreate();
  return added;
}

void CDialogBar::UpdateCommands() {
  if (!IsWindowVisible()) return;
  for (CWnd* control : GetControls()) {
    auto* button = dynamic_cast<CButton*>(control);
    const int id = control->GetDlgCtrlID();
    if (!button || Handles(id, Notify::Clicked)) continue;
    const CCmdUI ui = QueryCommand(id);
    button->EnableWindow(ui.enabled);
    button->ShowWindow(ui.visible);
    if (ui.checkable) button->SetCheck(ui.checked);
    if (!ui.text.empty()) button->SetWindowText(ui.text);
  }
}

void CFrameWnd::TrackPopupMenu(int menu, CPoint screenPoint) {
  const ResourceItem* items = GetResources().FindMenu(menu);
  if (!items) return;
  QMenu popup(parts_->window);
  // A menu with one popup stands for that popup.
  const bool wrapped = items->items.size() == 1 && items->items[0].kind == "popup";
  parts_->actions->FillMenu(popup, wrapped ? items->items[0].items : items->items);
  popup.exec(QPointF(screenPoint.x, screenPoint.y).toPoint());
}

// --- title, place, end ---

void CFrameWnd::UpdateFrameTitle() {
  if (!parts_->window) return;
  const std::string program = CWinApp::Get() ? CWinApp::Get()->GetName() : std::string();
  const CDocument* document = GetActiveDocument();
  // Qt puts a star for "[*]" while the window counts as modified.
  std::string title = document ? document->GetTitle() + "[*]" : "";
  if (GetWidget()->isWindow()) title += (title.empty() ? "" : " - ") + program;
  parts_->window->setWindowTitle(Q(title));
  parts_->window->setWindowModified(document && document->IsModified());
}

void CMDIChildWnd::UpdateFrameTitle() {
  CFrameWnd::UpdateFrameTitle();
  GetMDIFrame()->UpdateFrameTitle();
}

void CMDIChildWnd::ActivateFrame() {
  CView* view = GetActiveView();
  ShowWindow();
  GetMDIFrame()->MDIActivate(*this);
  FocusView(view);
}

void CFrameWnd::ActivateFrame() {
  CView* view = activeView_;
  QWidget* window = GetWidget();
  if (IsIconic()) SetIconic(false);
  window->show();
  window->raise();
  window->activateWindow();
  FocusView(view);
}

// Qt gives the focus to whatever comes first in a window that opens; it belongs to the active view.
void CFrameWnd::FocusView(CView* view) {
  if (!view || view->HasFocus()) return;
  view->SetFocus();
  SetActiveView(view);
}

void CFrameWnd::CloseWindow() {
  GetWidget()->close();
}

bool CFrameWnd::OnClose() {
  CDocument* document = GetActiveDocument();
  if (!document) return true;
  const std::vector<CView*>& views = document->GetViews();
  const bool last =
      std::all_of(views.begin(), views.end(), [this](CView* view) { return view->GetParentFrame() == this; });
  return !last || document->SaveModified();
}

void CFrameWnd::DestroyFrame() {
  parts_->closing = true;
  ShowWindow(false);
  if (CWinApp::Get() && CWinApp::Get()->GetMainWnd() == this) QCoreApplication::quit();
}

CCmdTarget* CFrameWnd::GetNextTarget() {
  return GetParent() ? GetParent() : static_cast<CCmdTarget*>(CWinApp::Get());
}

bool CFrameWnd::IsZoomed() const {
  return GetWidget() && GetOuterWidget()->isMaximized();
}
bool CFrameWnd::IsIconic() const {
  return GetWidget() && GetOuterWidget()->isMinimized();
}
void CFrameWnd::SetZoomed(bool maximised) {
  maximised ? GetOuterWidget()->showMaximized() : GetOuterWidget()->showNormal();
}
void CFrameWnd::SetIconic(bool minimised) {
  minimised ? GetOuterWidget()->showMinimized() : GetOuterWidget()->showNormal();
}

CRect CFrameWnd::GetNormalRect() const {
  const QRect area = GetWidget()->normalGeometry().isValid() ? GetWidget()->normalGeometry() : GetWidget()->geometry();
  return {CPoint(area.x(), area.y()), CSize(area.width(), area.height())};
}
void CFrameWnd::SetNormalRect(const CRect& area) {
  MoveWindow(area);
}

// --- several documents ---

namespace {

void ShowTabs(QMdiArea& area) {
  area.setViewMode(QMdiArea::TabbedView);
  if (auto* tabs = area.findChild<QTabBar*>()) tabs->setExpanding(false);
}

}  // namespace

CMDIFrameWnd* CMDIChildWnd::GetMDIFrame() const {
  return dynamic_cast<CMDIFrameWnd*>(GetParent());
}

QWidget* CMDIChildWnd::CreateFrameWidget() {
  auto* widget = new FrameWidget(*this, nullptr);
  widget->setWindowFlags(Qt::Widget);
  QMdiArea* area = GetMDIFrame()->parts_->children;
  QMdiSubWindow* window = area->addSubWindow(widget);
  QObject::connect(window, &QMdiSubWindow::windowStateChanged, area, [area](Qt::WindowStates, Qt::WindowStates now) {
    if (now & Qt::WindowMaximized && area->viewMode() == QMdiArea::SubWindowView) ShowTabs(*area);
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

CMDIFrameWnd::CMDIFrameWnd() {
  const auto any = [this](CCmdUI& ui) { ui.Enable(!children_.empty()); };
  OnCommand(
      ID_WINDOW_CASCADE, [this] { MDICascade(); }, any);
  OnCommand(
      ID_WINDOW_TILE_HORZ, [this] { MDITile(true); }, any);
  OnCommand(
      ID_WINDOW_TILE_VERT, [this] { MDITile(false); }, any);
  OnCommand(
      ID_WINDOW_NEW, [this] { OnNewWindow(); }, any);
}
CMDIFrameWnd::~CMDIFrameWnd() {
  if (parts_->children) parts_->children->disconnect();
  active_ = nullptr;
  children_.clear();
}

bool CMDIFrameWnd::OnCreateClient(const CreateContext&) {
  auto* area = new QMdiArea(parts_->window);
  parts_->children = area;
  area->setTabsClosable(true);
  area->setTabsMovable(true);
  area->setDocumentMode(true);
  area->setBackground(parts_->window->palette().brush(QPalette::Window));
  ShowTabs(*area);
  area->setActivationOrder(QMdiArea::ActivationHistoryOrder);
  parts_->window->setCentralWidget(area);
  QObject::connect(area, &QMdiArea::subWindowActivated, area, [this](QMdiSubWindow* window) {
    auto* child = window ? dynamic_cast<CMDIChildWnd*>(WindowOf(window->widget())) : nullptr;
    // While another program is in front no child is active for Qt; commands still mean the last one.
    if (!window && !children_.empty() && !parts_->window->isActiveWindow()) return;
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

void CMDIFrameWnd::AddChild(std::unique_ptr<CMDIChildWnd> child, const CreateContext& context, int resource) {
  CMDIChildWnd& added = *child;
  children_.push_back(std::move(child));
  added.SetParent(this);
  added.LoadFrame(resource, context);
}

void CMDIFrameWnd::RemoveChild(CMDIChildWnd& child) {
  auto found = std::find_if(children_.begin(), children_.end(), [&](const auto& c) { return c.get() == &child; });
  if (found == children_.end()) return;
  std::unique_ptr<CMDIChildWnd> removed = std::move(*found);
  children_.erase(found);
  if (active_ == &child) active_ = nullptr;
  // Its views leave the document now; the objects go when their handlers have ended.
  for (CView* view : removed->GetViews()) view->LeaveDocument();
  parts_->children->removeSubWindow(removed->GetOuterWidget());
  DeleteLater(std::move(removed));
}

CMDIChildWnd* CMDIFrameWnd::MDIGetActive() const {
  return active_;
}
void CMDIFrameWnd::MDIActivate(CMDIChildWnd& child) {
  parts_->children->setActiveSubWindow(static_cast<QMdiSubWindow*>(child.GetOuterWidget()));
}

void CMDIFrameWnd::OnNewWindow() {
  CDocument* document = GetActiveDocument();
  if (!document || !document->GetDocTemplate()) return;
  if (CFrameWnd* frame = document->GetDocTemplate()->CreateNewFrame(*document)) frame->InitialUpdateFrame();
}

void CMDIFrameWnd::LeaveTabs() {
  parts_->children->setViewMode(QMdiArea::SubWindowView);
  for (QMdiSubWindow* window : parts_->children->subWindowList()) window->showNormal();
}

void CMDIFrameWnd::MDICascade() {
  LeaveTabs();
  parts_->children->cascadeSubWindows();
}

void CMDIFrameWnd::MDITile(bool horizontally) {
  LeaveTabs();
  const QList<QMdiSubWindow*> windows = parts_->children->subWindowList(QMdiArea::CreationOrder);
  const QSize room = parts_->children->viewport()->size();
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

// --- splitter ---

CSplitterWnd& CSplitterWnd::CreateStatic(CFrameWnd& frame, int rows, int columns) {
  auto splitter = std::make_unique<CSplitterWnd>();
  CSplitterWnd& made = *splitter;
  made.rows_ = rows;
  made.columns_ = columns;
  made.views_.resize(size_t(rows) * columns);
  auto* below = new QSplitter(Qt::Vertical, frame.GetWidget());
  below->setChildrenCollapsible(false);
  for (int row = 0; row < rows; ++row) {
    auto* beside = new QSplitter(Qt::Horizontal);
    beside->setChildrenCollapsible(false);
    for (int column = 0; column < columns; ++column) beside->addWidget(new QWidget);
    below->addWidget(beside);
  }
  made.Attach(below, true);
  frame.SetClient(std::move(splitter));
  return made;
}

CView& CSplitterWnd::SetView(int row, int column, std::unique_ptr<CView> view, CDocument* document) {
  std::unique_ptr<CView>& place = views_.at(size_t(row) * columns_ + column);
  auto* line = static_cast<QSplitter*>(static_cast<QSplitter*>(GetWidget())->widget(row));
  const QList<int> sizes = line->sizes();
  QWidget* standing = line->widget(column);
  auto* frame = dynamic_cast<CFrameWnd*>(GetParent());
  const bool wasActive = place && frame->GetActiveView() == place.get();
  std::unique_ptr<CView> former = std::move(place);
  if (former) former->LeaveDocument();
  place = std::move(view);
  place->Create(*this, nullptr, document);
  line->insertWidget(column, place->GetOuterWidget());
  standing->setParent(nullptr);
  place->ShowWindow();
  // A form keeps the width that it needs, a drawing takes the rest.
  line->setStretchFactor(column, dynamic_cast<CFormView*>(place.get()) ? 0 : 1);
  if (former) {
    line->setSizes(sizes);
    DeleteLater(std::move(former));
  } else {
    delete standing;
  }
  if (wasActive || !frame->GetActiveView()) frame->SetActiveView(place.get());
  return *place;
}

CView* CSplitterWnd::GetView(int row, int column) const {
  if (row < 0 || row >= rows_ || column < 0 || column >= columns_) return nullptr;
  return views_[size_t(row) * columns_ + column].get();
}

namespace {

void SetSize(QSplitter& splitter, int index, int size) {
  splitter.widget(index)->setVisible(size > 0);
  QList<int> sizes = splitter.sizes();
  const int total = std::max(std::accumulate(sizes.begin(), sizes.end(), 0), size * 2);
  for (int i = 0; i < sizes.size(); ++i)
    sizes[i] = i == index ? size : std::max<int>((total - size) / std::max<qsizetype>(sizes.size() - 1, 1), 1);
  splitter.setSizes(sizes);
  splitter.setStretchFactor(index, 0);
  for (int i = 0; i < sizes.size(); ++i)
    if (i != index) splitter.setStretchFactor(i, 1);
}

}  // namespace

void CSplitterWnd::SetRowHeight(int row, int pixels) {
  SetSize(*static_cast<QSplitter*>(GetWidget()), row, pixels);
}
void CSplitterWnd::SetColumnWidth(int column, int pixels) {
  auto* below = static_cast<QSplitter*>(GetWidget());
  for (int row = 0; row < rows_; ++row) SetSize(*static_cast<QSplitter*>(below->widget(row)), column, pixels);
}
