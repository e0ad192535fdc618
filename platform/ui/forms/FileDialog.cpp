#include "platform/ui/FileDialog.h"

#include <QDialogButtonBox>
#include <QFileDialog>
#include <QFileInfo>
#include <QHeaderView>
#include <QLineEdit>
#include <QPushButton>
#include <QScreen>
#include <QTreeView>
#include <algorithm>

#include "platform/core/AskUser.h"
#include "platform/core/Path.h"
#include "platform/core/Text.h"
#include "platform/ui/App.h"
#include "platform/ui/qt/DialogPlace.h"

namespace {

ScriptedFiles* script = nullptr;

// Returns ".qzb" for "Beam files (*.qzb *.qzbu)"; empty if any name is possible.
std::string FirstExtension(const std::string& filter) {
  const size_t star = filter.find("*.");
  if (star == filter.npos) return {};
  const std::string extension = filter.substr(star + 1, filter.find_first_of(" );", star) - star - 1);
  return extension == ".*" ? "" : extension;
}

// Returns ".qzb" and ".qzbu" for "Beam files (*.qzb *.qzbu)".
std::vector<std::string> GetExtensions(const std::string& filter) {
  std::vector<std::string> extensions;
  for (size_t star = filter.find("*."); star != filter.npos; star = filter.find("*.", star + 1))
    extensions.push_back(filter.substr(star + 1, filter.find_first_of(" );", star) - star - 1));
  return extensions;
}

// Returns the file that the user means by a name without its extension: first one of the chosen filter, then of the
// others. If there is none, returns the typed path.
std::string FindTyped(const std::string& typed, const std::string& chosenFilter,
                      const std::vector<std::string>& filters) {
  if (typed.empty() || !FindPath(typed).empty()) return typed;
  std::vector<std::string> all{chosenFilter};
  all.insert(all.end(), filters.begin(), filters.end());
  for (const std::string& filter : all)
    for (const std::string& extension : GetExtensions(filter))
      if (FileExists(typed + extension)) return FindPath(typed + extension);
  return typed;
}

// A file dialog that also accepts names with quotes, such as Wall 12".qzbu. Qt's own dialog takes
// quotes for separators between several files.
class FilePicker : public QFileDialog {
 public:
  FilePicker(QWidget* parent, const QString& caption, const QString& folder)
      : QFileDialog(parent, caption, folder), field_(findChild<QLineEdit*>("fileNameEdit")) {
    if (IsOfDesktop()) return;
    connect(field_, &QLineEdit::textChanged, this, [this](const QString& name) {
      quoted_ = name.contains('"') ? directory().absoluteFilePath(name) : QString();
      if (acceptMode() == AcceptOpen && !QFileInfo(quoted_).isFile()) quoted_.clear();
      if (quoted_.isEmpty()) return;
      for (QAbstractButton* button : findChild<QDialogButtonBox*>("buttonBox")->buttons()) button->setEnabled(true);
    });
  }
  // True if the desktop has its own dialog, which Qt then shows.
  bool IsOfDesktop() const { return !field_; }
  void accept() override {
    CompleteName();
    quoted_.isEmpty() ? QFileDialog::accept() : QDialog::accept();
  }
  QStringList GetChosen() const { return quoted_.isEmpty() ? selectedFiles() : QStringList(quoted_); }

 private:
  // Completes a typed name to that of an existing file, if only its extension is missing.
  void CompleteName() {
    if (IsOfDesktop() || acceptMode() != AcceptOpen || !quoted_.isEmpty() || field_->text().isEmpty()) return;
    std::vector<std::string> filters;
    for (const QString& filter : nameFilters()) filters.push_back(S(filter));
    const std::string typed = S(directory().absoluteFilePath(field_->text()));
    const std::string found = FindTyped(typed, S(selectedNameFilter()), filters);
    if (found != typed) field_->setText(Q(found));
  }

  QLineEdit* field_;
  QString quoted_;
};

// Returns the folder in which a dialog opens: the given one, or else that of the last used file.
std::string GetFirstFolder(const FileChoice& choice) {
  const CWinApp* app = CWinApp::Get();
  if (!choice.folder.empty() || !app || app->GetRecentFiles().empty()) return choice.folder;
  return GetFolder(app->GetRecentFiles().front());
}

std::vector<std::string> Choose(FileChoice& choice, CWnd* parent, QFileDialog::FileMode mode) {
  const bool saving = mode == QFileDialog::AnyFile;
  std::vector<std::string> chosen;
  if (script) {
    if (const std::string answer = script->Next(choice); !answer.empty()) chosen.push_back(answer);
  } else if (!IsHiddenRun()) {
    FilePicker dialog(parent && parent->GetWidget() ? parent->GetWidget()->window() : FindDialogOwner(),
                      Q(choice.caption), Q(GetFirstFolder(choice)));
    QStringList filters;
    for (const std::string& filter : choice.filters) filters << Q(filter);
    dialog.setAcceptMode(saving ? QFileDialog::AcceptSave : QFileDialog::AcceptOpen);
    dialog.setFileMode(mode);
    dialog.setOption(QFileDialog::DontConfirmOverwrite, choice.callerAsks);
    dialog.setNameFilters(filters);
    if (choice.filter < filters.size()) dialog.selectNameFilter(filters[choice.filter]);
    // Lets Qt add the extension to a typed name, but only in Qt's own dialog, which then asks whether to replace the
    // file with the complete name. A dialog of the desktop would ask for the name without the extension.
    const auto suffix = [&] { dialog.setDefaultSuffix(Q(FirstExtension(S(dialog.selectedNameFilter()))).mid(1)); };
    if (saving && !dialog.IsOfDesktop()) {
      QObject::connect(&dialog, &QFileDialog::filterSelected, &dialog, suffix);
      suffix();
    }
    if (!choice.name.empty()) dialog.selectFile(Q(choice.name));
    // This list exists only in Qt's dialog, which is shown if the desktop has no dialog of its own.
    if (auto* list = dialog.findChild<QTreeView*>("treeView"))
      list->header()->setSectionResizeMode(QHeaderView::ResizeToContents);
    // Leaves room for the title bar.
    const QSize screen = dialog.screen()->availableSize() - QSize(0, LineUnit(&dialog, 2));
    dialog.resize(QSize(LineUnit(&dialog, 48), LineUnit(&dialog, 30)).boundedTo(screen));
    if (dialog.exec() == QDialog::Accepted)
      for (const QString& path : dialog.GetChosen()) chosen.push_back(S(path));
    // If the dialog closes directly after asking whether to replace a file, no window may have the keyboard.
    if (QWidget* window = dialog.parentWidget()) window->activateWindow();
    choice.filter = std::max(0, int(filters.indexOf(dialog.selectedNameFilter())));
  }
  if (!saving)
    for (std::string& path : chosen)
      path = FindTyped(path, choice.filter < std::ssize(choice.filters) ? choice.filters[choice.filter] : "",
                       choice.filters);
  return chosen;
}

// Adds the extension if it is missing. "House v1.2" has none: an extension that is in no
// filter begins with a letter and is short.
std::string AddExtension(const std::string& path, const FileChoice& choice) {
  const std::string extension = ToLower(GetExtension(path));
  const auto names = [&](const std::string& filter) {
    const size_t found = ToLower(filter).find('*' + extension);
    const size_t end = found + 1 + extension.size();
    return found != filter.npos && (end >= filter.size() || std::string(" );").find(filter[end]) != std::string::npos);
  };
  constexpr size_t longest = 5;  // length of the longest usual extension, with its dot
  const auto isLetterOrDigit = [](char c) { return (c >= 'a' && c <= 'z') || (c >= '0' && c <= '9'); };
  const bool usual = extension.size() > 1 && extension.size() <= longest && extension[1] >= 'a' &&
                     extension[1] <= 'z' && std::all_of(extension.begin() + 1, extension.end(), isLetterOrDigit);
  const bool known = usual || (!extension.empty() && std::ranges::any_of(choice.filters, names));
  if (path.empty() || known || choice.filter >= int(choice.filters.size())) return path;
  return path + FirstExtension(choice.filters[choice.filter]);
}

// Asks whether to replace a file whose name differs only in case, which is the same file for the suite. The file dialog
// itself asks only for exactly the typed name, and not if that has quotes.
bool MayReplace(const std::string& old) {
  const std::string question = Format("%s already exists.\nDo you want to replace it?", GetFileName(old));
  return AskUser({question, Severity::Warning, Buttons::YesNo}) == Answer::Yes;
}

std::string OnlyOne(const std::vector<std::string>& paths) {
  return paths.empty() ? std::string() : paths[0];
}

}  // namespace

std::string ChooseFileToOpen(FileChoice& choice, CWnd* parent) {
  return OnlyOne(Choose(choice, parent, QFileDialog::ExistingFile));
}
std::vector<std::string> ChooseFilesToOpen(FileChoice& choice, CWnd* parent) {
  return Choose(choice, parent, QFileDialog::ExistingFiles);
}
std::string ChooseFileToSave(FileChoice& choice, CWnd* parent) {
  for (;;) {
    const std::string typed = OnlyOne(Choose(choice, parent, QFileDialog::AnyFile));
    const std::string path = AddExtension(typed, choice);
    const std::string old = FindPath(path);
    const bool asked = old == typed && GetFileName(typed).find('"') == typed.npos;
    if (old.empty() || asked) return path;
    if (choice.callerAsks) return old;
    if (MayReplace(old)) return old;
  }
}

ScriptedFiles::ScriptedFiles(std::initializer_list<std::string> answers) : answers_(answers), previous_(script) {
  script = this;
}
ScriptedFiles::~ScriptedFiles() {
  script = previous_;
}
std::string ScriptedFiles::Next(const FileChoice& choice) {
  asked.push_back(choice);
  if (answers_.empty()) return {};
  std::string answer = answers_.front();
  answers_.pop_front();
  return answer;
}
