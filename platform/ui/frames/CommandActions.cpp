#include <QApplication>
#include <QMenuBar>

#include "platform/core/Path.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"
#include "platform/ui/App.h"
#include "platform/ui/Menu.h"
#include "platform/ui/frames/FrameParts.h"

namespace {

void Fill(QMenu& menu, const std::vector<MenuEntry>& entries) {
  for (const MenuEntry& entry : entries) {
    if (entry.text.empty()) {
      menu.addSeparator();
      continue;
    }
    QAction* action = nullptr;
    if (entry.entries.empty()) {
      action = menu.addAction(Q(entry.text));
    } else {
      QMenu* below = menu.addMenu(Q(entry.text));
      Fill(*below, entry.entries);
      action = below->menuAction();
    }
    action->setData(entry.id);
    action->setEnabled(entry.enabled);
    action->setCheckable(entry.checked);
    action->setChecked(entry.checked);
  }
}

}  // namespace

int TrackPopupMenu(const std::vector<MenuEntry>& entries, CPoint screenPoint) {
  Toolkit();
  QMenu menu;
  Fill(menu, entries);
  const QAction* chosen = menu.exec(QPointF(screenPoint.x, screenPoint.y).toPoint());
  return chosen ? CommandNumber(*chosen) : 0;
}

namespace {

constexpr const char* captionProperty = "caption";

// Two help texts of a command: `prompt` for the status bar, and `tip` for the toolbar. The string
// table has both in one text of two lines.
struct CommandHelp {
  std::string prompt, tip;
};

// True if one of the program's dialogs is open: it gets all keys and clicks until it is closed.
bool IsBehindDialog(const QWidget& frame) {
  const QWidget* dialog = QApplication::activeModalWidget();
  return dialog && WindowOf(dialog) && dialog != frame.window() && !dialog->isAncestorOf(&frame);
}
CommandHelp HelpFor(const ResourceItem* command, int number) {
  const std::string* text = ProgramStrings().Find(number);
  const std::vector<std::string> parts = Split(text ? *text : "", '\n');
  CommandHelp help{parts.empty() ? "" : parts[0], parts.size() > 1 ? parts[1] : ""};
  if (command && command->Has("prompt")) help.prompt = command->TextAfter("prompt");
  if (command && command->Has("tip")) help.tip = command->TextAfter("tip");
  return help;
}

QString WithKey(const QString& caption, const QString& key) {
  return key.isEmpty() ? caption : caption + '\t' + key;
}

}  // namespace

int CommandNumber(const QAction& action) {
  return action.data().toInt();
}

QAction* CommandActions::Find(const std::string& command, const std::string& text) {
  long long number = 0;
  ParseInteger(command, number);
  QAction*& action = actions_[int(number)];
  if (action) return action;
  const ResourceItem* item = resources_.FindCommand(int(number));
  action = new QAction(frame_.GetWidget());
  action->setData(int(number));
  const QStringList caption = Q(text.empty() && item ? item->text : text).split('\t');
  action->setProperty(captionProperty, caption[0]);
  action->setProperty("key", caption.size() > 1 ? caption[1] : item ? Q(item->TextAfter("key")) : QString());
  action->setText(WithKey(caption[0], action->property("key").toString()));
  const CommandHelp help = HelpFor(item, int(number));
  action->setStatusTip(Q(help.prompt));
  QString plain = caption[0];
  plain.remove('&').remove("...");
  const QString tip = help.tip.empty() ? plain : Q(help.tip).trimmed();
  const QString key = action->property("key").toString();
  action->setToolTip(key.isEmpty() ? tip : QString("%1 (%2)").arg(tip, key));
  // A toolbar shows only the icon, unless the command has a short name for it: `button "Run"`.
  const bool named = item && item->Has("button");
  action->setIconText(named ? Q(item->TextAfter("button")) : plain);
  if (!named && item && item->Has("icon")) action->setPriority(QAction::LowPriority);
  if (item && item->Has("icon")) action->setIcon(FindIcon(item->TextAfter("icon")));
  // Some desktops show the menu outside the window. Then the program gets no click that would finish an entry.
  QObject::connect(action, &QAction::triggered, action, [this, number] {
    if (CommitInput()) frame_.SendCommand(int(number));
  });
  return action;
}

void CommandActions::Update(QAction& action) {
  const CCmdUI ui = frame_.QueryCommand(CommandNumber(action));
  action.setEnabled(ui.enabled && !IsBehindDialog(*frame_.GetWidget()));
  action.setVisible(ui.visible);
  action.setCheckable(ui.checkable);
  action.setChecked(ui.checked);
  const QString caption = ui.text.empty() ? action.property(captionProperty).toString() : Q(ui.text);
  if (!ui.text.empty()) action.setIconText(Q(ui.text).remove('&').remove("..."));
  action.setText(WithKey(caption, action.property("key").toString()));
}

void CommandActions::FillMenu(QMenu& menu, const std::vector<ResourceItem>& items) {
  for (const ResourceItem& item : items) {
    if (item.kind == "popup") {
      AddPopup(*menu.addMenu(Q(item.text)), item);
    } else if (item.kind == "-") {
      menu.addSeparator();
    } else if (item.kind == "recent" || item.kind == "windows") {
      AddSpecial(menu, item.kind);
    } else {
      menu.addAction(Find(item.kind, item.text));
    }
  }
  QObject::connect(&menu, &QMenu::aboutToShow, &menu, [this, &menu] {
    for (QAction* action : menu.actions())
      if (CommandNumber(*action) > 0) Update(*action);
    UpdatePopups(menu);
  });
}

// A popup with a number uses the update handler of that command, if there is one.
void CommandActions::AddPopup(QMenu& popup, const ResourceItem& item) {
  FillMenu(popup, item.items);
  if (item.number == ResourceItem::NoNumber) return;
  QAction* title = popup.menuAction();
  title->setProperty("popup", item.number);
  title->setProperty(captionProperty, Q(item.text));
}

void CommandActions::UpdatePopups(const QWidget& menu) {
  for (QAction* title : menu.actions()) {
    const int number = title->property("popup").toInt();
    if (number <= 0) continue;
    const CCmdUI ui = frame_.QueryCommand(number);
    if (!ui.handled) continue;
    title->setEnabled(ui.enabled);
    title->setVisible(ui.visible);
    title->setText(ui.text.empty() ? title->property(captionProperty).toString() : Q(ui.text));
  }
}

// Adds entries that depend on what is open. They are inserted at a hidden mark.
void CommandActions::AddSpecial(QMenu& menu, const std::string& kind) {
  QAction* mark = menu.addSeparator();
  mark->setVisible(false);
  auto entries = std::make_shared<std::vector<QPointer<QAction>>>();
  QObject::connect(&menu, &QMenu::aboutToShow, &menu, [this, &menu, mark, kind, entries] {
    for (const QPointer<QAction>& entry : *entries) delete entry;
    entries->clear();
    const auto add = [&](const std::string& text, auto chosen) {
      const int number = int(entries->size()) + 1;
      auto* entry =
          new QAction(Q(Format("%s%d %s", number < 10 ? "&" : "", number, ReplaceAll(text, "&", "&&"))), &menu);
      QObject::connect(entry, &QAction::triggered, entry, [chosen] {
        if (CommitInput()) chosen();
      });
      menu.insertAction(mark, entry);
      entries->push_back(entry);
    };
    if (kind == "recent") {
      int id = ID_FILE_RECENT;
      const auto& recent = CWinApp::Get()->GetRecentFiles();
      for (const std::string& path : recent) {
        const std::string name = GetFileName(path);
        // If several recent files have this name, the entry also shows the folder.
        const bool alone = std::ranges::count(recent, name, GetFileName) == 1;
        add(alone ? name : Format("%s (%s)", name, GetFolder(path)), [this, id = id++] { frame_.SendCommand(id); });
      }
      if (entries->empty()) {
        add("", [] {});
        entries->back()->setText("No recent files");
        entries->back()->setEnabled(false);
      }
    } else if (auto* main = dynamic_cast<CMDIFrameWnd*>(&frame_)) {
      for (const auto& child : main->GetChildren()) {
        add(child->GetWindowText(), [main, window = child.get()] { main->MDIActivate(*window); });
        entries->back()->setCheckable(true);
        entries->back()->setChecked(child.get() == main->MDIGetActive());
      }
    }
  });
}

void CommandActions::FillToolbar(QToolBar& bar, const ResourceItem& toolbar) {
  for (const ResourceItem& item : toolbar.items) {
    std::vector<std::string> words{item.kind};
    for (const ResourceWord& word : item.options) words.push_back(word.text);
    if (item.number != ResourceItem::NoNumber) words.insert(words.begin() + 1, std::to_string(item.number));
    for (const std::string& word : words) {
      if (word == "-") {
        bar.addSeparator();
      } else {
        bar.addAction(Find(word));
      }
    }
  }
  for (QAction* action : bar.actions())
    if (CommandNumber(*action) > 0) Update(*action);
}
