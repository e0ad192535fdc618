#include "platform/ui/App.h"

#include <QGridLayout>
#include <QMessageBox>
#include <QScreen>
#include <algorithm>
#include <cstdio>
#include <cstdlib>

#include "platform/core/Errors.h"
#include "platform/core/Path.h"
#include "platform/core/Text.h"
#include "platform/ui/CommandWatch.h"
#include "platform/ui/frames/LogOut.h"
#include "platform/ui/qt/DialogPlace.h"
#include "platform/ui/qt/Posted.h"
#include "platform/ui/qt/Toolkit.h"

namespace {

CWinApp* running = nullptr;

// A message box is at most half as wide as the screen. If a long text would push its buttons off a
// small screen, the box gets the whole width.
void KeepOnScreen(QMessageBox& box) {
  const QSize screen = box.screen()->availableSize();
  // Width of the icon and the margins; also used as the height of the title bar and the buttons.
  const int beside = LineUnit(&box, 6);
  const QRect room(0, 0, std::min(screen.width() / 2, 500) - beside, 0);
  if (box.fontMetrics().boundingRect(room, Qt::TextWordWrap, box.text()).height() < screen.height() - beside) return;
  auto* layout = static_cast<QGridLayout*>(box.layout());
  layout->addItem(new QSpacerItem(screen.width() - LineUnit(&box, 2), 0), layout->rowCount(), 0, 1,
                  layout->columnCount());
}

// Text from a file can have any length, and a box with megabytes of text takes gigabytes of memory.
QString Shorten(const std::string& text) {
  constexpr int most = 5000;
  const QString all = Q(text.substr(0, 4 * most));
  return all.size() <= most ? all : all.left(most) + "...";
}

// Asks the user in message boxes.
class WindowsUser : public UserPort {
 public:
  Answer Ask(const UserQuestion& question) override {
    static constexpr struct {
      QMessageBox::StandardButton button;
      Answer answer;
    } answers[] = {{QMessageBox::Ok, Answer::Ok},        {QMessageBox::Cancel, Answer::Cancel},
                   {QMessageBox::Yes, Answer::Yes},      {QMessageBox::No, Answer::No},
                   {QMessageBox::Retry, Answer::Retry},  {QMessageBox::Abort, Answer::Abort},
                   {QMessageBox::Ignore, Answer::Ignore}};
    static constexpr QMessageBox::Icon icons[] = {QMessageBox::Information, QMessageBox::Question, QMessageBox::Warning,
                                                  QMessageBox::Critical};
    // A posted action might close the window that asks this question.
    HoldPostedActions();
    QWidget* owner = FindDialogOwner();
    WaitUntilRestored(owner);
    QMessageBox box(icons[int(question.severity)],
                    Q(question.caption.empty() ? CWinApp::Get()->GetName() : question.caption), Shorten(question.text),
                    ButtonsOf(question.buttons), owner);
    box.setTextFormat(Qt::PlainText);
    KeepOnScreen(box);
    // Without a default button, Enter would choose the first one, and some desktops put Cancel first.
    for (const auto& [button, answer] : answers)
      if (answer == question.PresetAnswer()) box.setDefaultButton(button);
    QApplication::setOverrideCursor(Qt::ArrowCursor);  // a long run may show the waiting cursor
    const int chosen = RunDialog(box);
    ReleasePostedActions();
    QApplication::restoreOverrideCursor();
    for (const auto& [button, answer] : answers)
      if (button == chosen) return answer;
    return question.SafeAnswer();
  }

 private:
  static QMessageBox::StandardButtons ButtonsOf(Buttons buttons) {
    switch (buttons) {
      case Buttons::OkCancel: return QMessageBox::Ok | QMessageBox::Cancel;
      case Buttons::YesNo: return QMessageBox::Yes | QMessageBox::No;
      case Buttons::YesNoCancel: return QMessageBox::Yes | QMessageBox::No | QMessageBox::Cancel;
      case Buttons::RetryCancel: return QMessageBox::Retry | QMessageBox::Cancel;
      case Buttons::AbortRetryIgnore: return QMessageBox::Abort | QMessageBox::Retry | QMessageBox::Ignore;
      default: return QMessageBox::Ok;
    }
  }
};

bool HasDisplay() {
  return getenv("DISPLAY") || getenv("WAYLAND_DISPLAY") || getenv("QT_QPA_PLATFORM");
}

constexpr const char* recentSection = "Recent File List";
constexpr int recentMost = 16;

}  // namespace

CWinApp::CWinApp(std::string name) : name_(std::move(name)) {
  running = this;
  OnCommand(ID_APP_EXIT, &CWinApp::OnAppExit);
  OnCommand(ID_FILE_PRINT_SETUP, [] { ChoosePageSetup(); });
  OnCommandRange(ID_FILE_RECENT, ID_FILE_RECENT + recentMost - 1, &CWinApp::OnRecentFile, &CWinApp::UpdateRecentFile);
}

CWinApp::~CWinApp() {
  Exit();
  running = nullptr;
}

CWinApp* CWinApp::Get() {
  return running;
}

// Returns the exit code if the options don't start the program; else -1.
int CWinApp::CheckOptions(const std::vector<std::string>& arguments, const std::string& program) const {
  for (const std::string& word : arguments) {
    if (!word.starts_with('-') || IsKnownOption(word)) continue;
    const bool asked = word == "-h" || word == "--help";
    FILE* stream = asked ? stdout : stderr;
    if (!asked) fprintf(stream, "%s has no option %s.\n", name_.c_str(), word.c_str());
    fprintf(stream, "Usage:\n");
    for (const std::string& way : Split(GetUsage(), '\n')) fprintf(stream, "  %s %s\n", program.c_str(), way.c_str());
    return asked ? 0 : 2;
  }
  return -1;
}

int CWinApp::Run(int argc, char** argv) {
  std::vector<std::string> arguments(argv + 1, argv + argc);
  if (const int code = CheckOptions(arguments, GetFileName(argv[0])); code >= 0) return code;
  const bool hidden = IsHiddenStart(arguments);
  if (!HasDisplay()) {
    if (!hidden) {
      fprintf(stderr, "%s needs a display.\n", name_.c_str());
      return 2;
    }
    setenv("QT_QPA_PLATFORM", "offscreen", 1);
  }
  if (!Start(std::move(arguments))) return 1;
  if (!hidden && mainFrame_) QApplication::exec();
  return Exit();
}

bool CWinApp::Start(std::vector<std::string> arguments) {
  arguments_ = std::move(arguments);
  Toolkit().setApplicationName(Q(name_));
  Toolkit().setApplicationDisplayName(QString());
  Toolkit().setQuitOnLastWindowClosed(false);
  LogOut::Watch();
  if (!IsHiddenStart(arguments_) && IsHiddenRun()) {
    windows_ = std::make_unique<WindowsUser>();
    windowsScope_ = std::make_unique<UserPortScope>(*windows_);
  }
  try {
    return InitInstance();
  } catch (const SuiteError& error) {  // for example because of a profile that cannot be read
    RecordFailure();
    TellUser(error.what(), Severity::Error);
    return false;
  }
}

int CWinApp::Exit() {
  if (running != this || !qApp) return 0;
  const int result = ExitInstance();
  running = nullptr;
  mainFrame_.reset();
  templates_.clear();
  QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
  windowsScope_.reset();
  return result;
}

void CWinApp::SetMainFrame(std::unique_ptr<CFrameWnd> frame) {
  mainFrame_ = std::move(frame);
}

CDocTemplate& CWinApp::AddDocTemplate(std::unique_ptr<CDocTemplate> added) {
  templates_.push_back(std::move(added));
  return *templates_.back();
}

CDocument* CWinApp::OpenDocumentFile(const std::string& path) {
  CDocTemplate* best = nullptr;
  for (const auto& each : templates_) {
    if (CDocument* open = each->FindDocument(path)) {
      if (!open->GetViews().empty()) open->GetViews().front()->GetParentFrame()->ActivateFrame();
      CDocument* again = open->GivesWayToFile() ? each->OpenDocumentFile(path) : nullptr;
      if (!again || again == open) return open;  // a program with only one document reads the file into that
      open->OnCloseDocument();
      return again;
    }
    if (each->MatchDocType(path) > (best ? best->MatchDocType(path) : 0)) best = each.get();
  }
  if (!best && templates_.size() == 1) best = templates_[0].get();
  if (best) return best->OpenDocumentFile(path);
  TellUser(Format("%s is not a file of this program.", GetFileName(path)));
  return nullptr;
}

bool CWinApp::SaveAllModified() {
  if (LogOut::IsAnswered()) return true;
  for (const auto& each : templates_)
    for (size_t i = 0; i < each->GetDocuments().size(); ++i)
      if (!each->GetDocuments()[i]->SaveModified()) return false;
  return true;
}

void CWinApp::CloseAllDocuments() {
  for (const auto& each : templates_)
    while (!each->GetDocuments().empty()) {
      const CDocument* last = each->GetDocuments().back().get();
      each->GetDocuments().back()->OnCloseDocument();
      if (!each->GetDocuments().empty() && each->GetDocuments().back().get() == last) break;
    }
}

void CWinApp::SetIcon(std::string_view picture) {
  Toolkit().setWindowIcon(FindIcon(picture));
}

void CWinApp::OnFileNew() {
  if (!templates_.empty()) templates_[0]->OpenDocumentFile("");
}

void CWinApp::OnFileOpen() {
  FileChoice choice{.caption = "Open"};
  std::string all;
  for (const auto& each : templates_) {
    if (each->kind.filter.empty()) continue;
    choice.filters.push_back(each->kind.filter);
    for (const std::string& extension : each->kind.extensions) all += " *" + extension;
  }
  if (choice.filters.size() > 1) choice.filters.insert(choice.filters.begin(), "All documents (" + Trim(all) + ")");
  if (const std::string path = ChooseFileToOpen(choice, GetMainWnd()); !path.empty()) OpenDocumentFile(path);
}

void CWinApp::OnAppExit() {
  if (mainFrame_) mainFrame_->CloseWindow();
}

void CWinApp::LoadRecentFiles(Profile& profile, int count) {
  profile_ = &profile;
  recentCount_ = std::min(count, recentMost);
  ReadRecentFiles(profile);
}

void CWinApp::ReadRecentFiles(const Profile& profile) {
  recentFiles_.clear();
  for (int i = 1; i <= recentCount_; ++i)
    if (std::string path = profile.Get(recentSection, Format("File%d", i)); !path.empty())
      recentFiles_.push_back(std::move(path));
}

void CWinApp::AddToRecentFileList(const std::string& path) {
  ChangeRecentFiles([&] {
    std::erase(recentFiles_, path);
    recentFiles_.insert(recentFiles_.begin(), path);
    if (int(recentFiles_.size()) > recentCount_) recentFiles_.resize(recentCount_);
  });
}

// Changes the list in the profile as it is now: other windows may have opened files, too.
void CWinApp::ChangeRecentFiles(const std::function<void()>& change) {
  // The list is only a convenience: if the profile cannot be read or written, the file must still open.
  std::optional<Profile> now;
  try {
    if (profile_) ReadRecentFiles(now.emplace(profile_->GetPath()));
  } catch (const SuiteError&) {
  }
  change();
  if (!now) return;
  now->RemoveSection(recentSection);
  for (size_t i = 0; i < recentFiles_.size(); ++i)
    now->Set(recentSection, Format("File%d", int(i) + 1), recentFiles_[i]);
  try {
    now->Save();
  } catch (const SuiteError&) {
  }
}

void CWinApp::OnRecentFile(int id) {
  const std::string path = recentFiles_[id - ID_FILE_RECENT];
  if (!OpenDocumentFile(path) && !FileExists(path)) ChangeRecentFiles([&] { std::erase(recentFiles_, path); });
}

void CWinApp::UpdateRecentFile(CCmdUI& ui) {
  const size_t index = ui.id - ID_FILE_RECENT;
  ui.Enable(index < recentFiles_.size());
  if (ui.enabled) ui.SetText(Format("&%d %s", int(index) + 1, GetFileName(recentFiles_[index])));
}

CWaitCursor::CWaitCursor() {
  QApplication::setOverrideCursor(Qt::WaitCursor);
}
CWaitCursor::~CWaitCursor() {
  QApplication::restoreOverrideCursor();
}
