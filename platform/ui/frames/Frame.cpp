#include "platform/ui/Frame.h"

#include <QCloseEvent>
#include <QDropEvent>
#include <QMdiArea>
#include <QMdiSubWindow>
#include <QMenuBar>
#include <QMimeData>
#include <QScreen>
#include <QStatusBar>
#include <QStatusTipEvent>
#include <QThread>
#include <algorithm>

#include "platform/core/Text.h"
#include "platform/ui/App.h"
#include "platform/ui/CommandWatch.h"
#include "platform/ui/frames/FrameParts.h"
#include "platform/ui/frames/LogOut.h"
#include "platform/ui/qt/DialogPlace.h"
#include "platform/ui/qt/Events.h"
#include "platform/ui/qt/Posted.h"

void FrameParts::FitToolbar() {
  if (!toolbar || !toolbarItem) return;
  constexpr const char* below = "below";  // marks bars that this function has put into a row of their own
  std::vector<QToolBar*> beside;
  int room = window->width();
  for (QToolBar* other : window->findChildren<QToolBar*>(Qt::FindDirectChildrenOnly)) {
    if (other == toolbar || other->isHidden() || window->toolBarArea(other) != Qt::TopToolBarArea ||
        (window->toolBarBreak(other) && !other->property(below).toBool()))
      continue;
    beside.push_back(other);
    room -= other->sizeHint().width();
  }
  const auto commands =
      std::ranges::count_if(toolbar->actions(), [](const QAction* action) { return action->isVisible(); });
  const std::tuple<const ResourceItem*, int, long> now{toolbarItem, room, commands};
  if (std::exchange(fitted, now) == now) return;
  toolbar->setToolButtonStyle(toolbarItem->Has("captions") ? Qt::ToolButtonTextUnderIcon
                                                           : Qt::ToolButtonTextBesideIcon);
  if (toolbar->sizeHint().width() > room) toolbar->setToolButtonStyle(Qt::ToolButtonIconOnly);
  const bool tooWide = toolbar->sizeHint().width() > room;
  for (QToolBar* other : beside) {
    if (other->property(below).toBool() == tooWide) continue;
    other->setProperty(below, tooWide);
    tooWide ? window->insertToolBarBreak(other) : window->removeToolBarBreak(other);
  }
}

FrameWidget::FrameWidget(CFrameWnd& frame, QWidget* parent) : QMainWindow(parent), frame_(frame) {
  setContextMenuPolicy(Qt::NoContextMenu);
}

void FrameWidget::closeEvent(QCloseEvent* event) {
  if (frame_.parts_->closing) return event->accept();
  // The user wants to close the window just before a message opens in front of it.
  if (event->spontaneous() && ArePostedActionsHeld()) return event->ignore();
  const QuestionAtOnce closing;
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
  // The program from which the files come waits until the drop has been handled.
  frame_.Post([&frame = frame_, paths] {
    if (CommitInput()) frame.OnDropFiles(paths);
  });
}

bool FrameWidget::event(QEvent* event) {
  if (event->type() == QEvent::StatusTip && frame_.parts_->message) {
    const QString tip = static_cast<QStatusTipEvent*>(event)->tip();
    QLabel& line = *frame_.parts_->message;
    line.setProperty("tip", tip);
    line.setText(tip.isEmpty() ? line.property("message").toString() : tip);
    return true;
  }
  if (event->type() == QEvent::WindowActivate || event->type() == QEvent::WindowDeactivate)
    frame_.OnActivate(event->type() == QEvent::WindowActivate);
  const bool done = QMainWindow::event(event);
  if (event->type() == QEvent::Resize) frame_.parts_->FitToolbar();
  if (event->type() == QEvent::ModifiedChange && isWindow()) KeepModifiedMark();
  return done;
}

// True for the controls of a child window that is behind another one.
static bool IsBehind(const QWidget& control) {
  for (const QWidget* around = &control; around; around = around->parentWidget())
    if (const auto* child = dynamic_cast<const QMdiSubWindow*>(around); child && child->mdiArea())
      return child != child->mdiArea()->currentSubWindow();
  return false;
}

// Lets the Tab key go from a document to the bars and back. Qt would also go to documents behind the one in front.
bool FrameWidget::focusNextPrevChild(bool next) {
  QWidget* from = focusWidget();
  if (!isWindow() || !from) return QMainWindow::focusNextPrevChild(next);
  const auto step = [next](const QWidget* at) { return next ? at->nextInFocusChain() : at->previousInFocusChain(); };
  for (QWidget* to = step(from); to != from; to = step(to)) {
    const bool stops = to->focusPolicy() & Qt::TabFocus && !to->focusProxy() && to->isVisible() && to->isEnabled();
    if (!stops || IsBehind(*to)) continue;
    to->setFocus(next ? Qt::TabFocusReason : Qt::BacktabFocusReason);
    return true;
  }
  return false;
}

// When a main window with several documents is minimised, Qt removes the mark of unsaved changes.
void FrameWidget::KeepModifiedMark() {
  const CDocument* document = frame_.GetActiveDocument();
  if (document && document->IsModified() != isWindowModified()) setWindowModified(document->IsModified());
}

CFrameWnd::CFrameWnd() : parts_(std::make_unique<FrameParts>()) {
  WatchCommands(*this);
  AddBarCommand(ID_VIEW_TOOLBAR, [](const FrameParts& parts) -> QWidget* { return parts.toolbar; });
  AddBarCommand(ID_VIEW_STATUS_BAR, [](const FrameParts& parts) -> QWidget* {
    return parts.message ? parts.message->parentWidget() : nullptr;
  });
}

void CFrameWnd::AddBarCommand(int id, QWidget* (*bar)(const FrameParts& parts)) {
  const auto find = [this, bar] {  // a child uses the bars of its main frame
    const CFrameWnd* main = dynamic_cast<CMDIFrameWnd*>(GetParent());
    return bar(*(main ? main : this)->parts_);
  };
  OnCommand(
      id,
      [find] {
        if (QWidget* found = find()) found->setVisible(found->isHidden());
      },
      [find](CCmdUI& ui) {
        const QWidget* found = find();
        ui.Enable(found);
        ui.SetCheck(found && !found->isHidden());
      });
}

void CFrameWnd::OnDropFiles(const std::vector<std::string>& paths) {
  for (const std::string& path : paths) CWinApp::Get()->OpenDocumentFile(path);
}

CFrameWnd::~CFrameWnd() {
  ForgetCommands(*this);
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
  if (widget->isWindow() && !GetParent()) {
    SetMenu(resource);
    SetToolbar(resource);
    parts_->message = new QLabel(widget);
    parts_->window->statusBar()->addWidget(parts_->message, 1);
    parts_->window->statusBar()->setSizeGripEnabled(false);
    parts_->window->statusBar()->setContentsMargins(LineUnit(widget, 0.5), 0, LineUnit(widget, 0.5), 0);
    SetMessageText("Ready");
    // Leaves room for the title bar.
    const QSize room = widget->screen()->availableSize() - QSize(0, LineUnit(widget, 2));
    widget->resize(QSize(LineUnit(widget, 62), LineUnit(widget, 42)).boundedTo(room));
    widget->setAcceptDrops(true);
  } else if (widget->isWindow()) {
    SetKeys(resource);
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
  parts_->window->takeCentralWidget();  // the former widget is deleted with its window object, which owns it
  parts_->window->setCentralWidget(client->GetOuterWidget());
  if (client_) DeleteLater(std::move(client_));
  client_ = std::move(client);
}

void CFrameWnd::SetClientView(std::unique_ptr<CView> view, CDocument* document) {
  CView* made = view.get();
  if (auto* former = dynamic_cast<CView*>(client_.get())) {
    ForgetView(*former);
    former->LeaveDocument();
  }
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

void CFrameWnd::SetMessageText(std::string_view text) {
  QLabel* line = parts_->message;
  if (!line) {
    if (CFrameWnd* outer = GetParentFrame()) outer->SetMessageText(text);
    return;
  }
  line->setText(Q(text));
  line->setProperty("message", Q(text));
}
// Returns the message that the program has set, even while the status bar shows
// the prompt of a command under the mouse.
std::string CFrameWnd::GetMessageText() const {
  if (!parts_->message) return {};
  const QLabel& line = *parts_->message;
  const QString tip = line.property("tip").toString();
  return S(!tip.isEmpty() && line.text() == tip ? line.property("message").toString() : line.text());
}

void CFrameWnd::SetMessageLines(int count) {
  QLabel* line = parts_->message;
  if (!line) return;
  line->setWordWrap(count > 1);
  line->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Fixed);
  line->setFixedHeight(count * line->fontMetrics().lineSpacing() + 2);
}

CWnd* CFrameWnd::GetStatusBarWindow() const {
  if (parts_->message && !parts_->messageWindow.GetWidget()) parts_->messageWindow.Attach(parts_->message, false);
  return parts_->message ? &parts_->messageWindow : nullptr;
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

namespace {

// Returns the popups of a menu. `include N` stands for those of another menu.
std::vector<const ResourceItem*> PopupsOf(const CResources& resources, const ResourceItem& menu) {
  std::vector<const ResourceItem*> popups;
  for (const ResourceItem& item : menu.items) {
    if (item.kind != "include") {
      popups.push_back(&item);
    } else if (const ResourceItem* other = resources.FindMenu(item.number)) {
      for (const ResourceItem& popup : other->items) popups.push_back(&popup);
    }
  }
  return popups;
}

}  // namespace

void CFrameWnd::SetMenu(int resource) {
  const ResourceItem* menu = GetResources().FindMenu(resource);
  if (!menu) return;
  if (std::exchange(parts_->menu, menu) == menu) return;
  QMenuBar* bar = parts_->window->menuBar();
  bar->clear();
  // The entry that called this may be in one of these menus, which is still in use.
  for (QMenu* former : bar->findChildren<QMenu*>(Qt::FindDirectChildrenOnly)) former->deleteLater();
  for (const ResourceItem* popup : PopupsOf(GetResources(), *menu))
    parts_->actions->AddPopup(*bar->addMenu(Q(popup->text)), *popup);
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
  parts_->actions->FillToolbar(*parts_->toolbar, *toolbar);
  parts_->FitToolbar();
}

// Sets the keys of all commands in the menu, and those of the frame's own table, which has priority.
void CFrameWnd::SetKeys(int resource) {
  std::map<QString, int> commands;
  const auto take = [&](auto& self, const ResourceItem& item) -> void {
    long long number = 0;
    if (ParseInteger(item.kind, number))
      if (const ResourceItem* command = GetResources().FindCommand(int(number)); command && command->Has("key"))
        for (const std::string& key : command->TextsAfter("key")) commands[Q(key)] = int(number);
    for (const ResourceItem& below : item.items) self(self, below);
  };
  if (const ResourceItem* menu = GetResources().FindMenu(resource))
    for (const ResourceItem* popup : PopupsOf(GetResources(), *menu)) take(take, *popup);
  if (const ResourceItem* keys = GetResources().FindKeys(resource))
    for (const ResourceItem& key : keys->items) commands[Q(key.kind)] = key.number;
  // Deleted later, because Qt may be going through the children of the window, for example to hide them.
  for (QShortcut* key : parts_->keys) {
    key->setEnabled(false);
    key->deleteLater();
  }
  parts_->keys.clear();
  for (const auto& [key, number] : commands) {
    auto* shortcut = new QShortcut(QKeySequence(key), parts_->window);
    // If a caption of the form has the same key as a command, pressing it repeatedly
    // alternates between the control and the command.
    for (const auto signal : {&QShortcut::activated, &QShortcut::activatedAmbiguously})
      QObject::connect(shortcut, signal, shortcut, [this, number = number] { SendCommand(number); });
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
  parts_->FitToolbar();
}

void CFrameWnd::TrackPopupMenu(int menu, CPoint screenPoint) {
  const ResourceItem* items = GetResources().FindMenu(menu);
  if (!items) return;
  QMenu popup(parts_->window);
  // If a menu has only one popup, its entries are used.
  const bool wrapped = items->items.size() == 1 && items->items[0].kind == "popup";
  parts_->actions->FillMenu(popup, wrapped ? items->items[0].items : items->items);
  popup.exec(QPointF(screenPoint.x, screenPoint.y).toPoint());
}

std::string CFrameWnd::GetJobTitle() const {
  const CDocument* document = GetActiveDocument();
  return document ? document->GetTitleWithoutExtension() : GetProgramTitle();
}
std::string CFrameWnd::GetContentTitle(const CDocument& document) const {
  return document.GetTitle();
}
std::string CFrameWnd::GetProgramTitle() const {
  return CWinApp::Get() ? CWinApp::Get()->GetName() : std::string();
}

void CFrameWnd::UpdateFrameTitle() {
  if (!parts_->window) return;
  const CDocument* document = GetActiveDocument();
  // Qt replaces "[*]" with a star while the window is modified.
  std::string title = document ? GetContentTitle(*document) + "[*]" : "";
  if (GetWidget()->isWindow()) title += (title.empty() ? "" : " - ") + GetProgramTitle();
  parts_->window->setWindowTitle(Q(title));
  parts_->window->setWindowModified(document && document->IsModified());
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

// Gives the focus to a view, unless it has it already. In a window that opens, Qt has given it to the first control.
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
  if (!document || LogOut::IsAnswered()) return true;
  const std::vector<CView*>& views = document->GetViews();
  const bool last =
      std::all_of(views.begin(), views.end(), [this](CView* view) { return view->GetParentFrame() == this; });
  return !last || document->SaveModified();
}

void CFrameWnd::DestroyFrame() {
  parts_->closing = true;
  ShowWindow(false);
  // Ends the program. quit() would ask all windows first, and the help or another open window may refuse. Outside the
  // event loop, exit() would only keep later message boxes from appearing.
  const bool isMain = CWinApp::Get() && CWinApp::Get()->GetMainWnd() == this;
  if (isMain && QThread::currentThread()->loopLevel() > 0) QCoreApplication::exit();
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
  minimised ? GetOuterWidget()->showMinimized() : Restore(*GetOuterWidget());
}

CRect CFrameWnd::GetNormalRect() const {
  const QRect area = GetWidget()->normalGeometry().isValid() ? GetWidget()->normalGeometry() : GetWidget()->geometry();
  return {CPoint(area.x(), area.y()), CSize(area.width(), area.height())};
}
void CFrameWnd::SetNormalRect(const CRect& area) {
  if (!GetWidget()->isWindow()) return MoveWindow(area);
  // The screen on which the window was may no longer exist, or may be smaller now.
  QRect place = QRectF(area.left, area.top, area.Width(), area.Height()).toRect();
  const QScreen* screen = QGuiApplication::screenAt(place.center());
  QRect room = (screen ? screen : QGuiApplication::primaryScreen())->availableGeometry();
  if (const int titleBar = LineUnit(GetWidget(), 2); place.height() > room.height() - titleBar)
    room.setTop(room.top() + titleBar);
  place.setSize(place.size().boundedTo(room.size()));
  place.moveLeft(std::clamp(place.left(), room.left(), room.right() + 1 - place.width()));
  place.moveTop(std::clamp(place.top(), room.top(), room.bottom() + 1 - place.height()));
  GetWidget()->setGeometry(place);
}
