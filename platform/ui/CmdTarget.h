#pragma once
// Commands. Menu entries, toolbar buttons, keys and the program's own code name a command by its number.
// The first object that has a handler for it carries it out. The order is: active view, its document,
// its child frame, main frame, application.
//
//   CMyView::CMyView() {
//     OnCommand(57603, &CMyView::OnSave, &CMyView::CanSave);
//   }
//
// A command without a handler is disabled. A command with a handler is enabled, unless an update handler disables it.
#include <functional>
#include <string>
#include <vector>

#include "platform/core/Object.h"

// How menus and toolbars show a command. The update handler of the command sets this.
class CCmdUI {
 public:
  explicit CCmdUI(int id) : id(id) {}
  void Enable(bool on = true) { enabled = on; }
  void SetCheck(bool on = true) { checked = on, checkable = true; }
  void SetRadio(bool on = true) { SetCheck(on), radio = true; }
  void SetText(std::string_view caption) { text = caption; }  // with '&', but without the shortcut key
  void Show(bool on = true) { visible = on; }

  const int id;
  bool enabled = true, visible = true, checked = false, checkable = false, radio = false;
  std::string text;      // caption of the command; empty: that in the command table
  bool handled = false;  // true if an object has a handler for the command
};

class CCmdTarget : public CObject {
 public:
  CCmdTarget() = default;
  CCmdTarget(const CCmdTarget&) = delete;
  CCmdTarget& operator=(const CCmdTarget&) = delete;

  // Sends a command to the object that has a handler for it. False if there is none, or if the command is disabled.
  bool SendCommand(int id);
  // Asks the update handler how a command is to be shown. The command is disabled if no object has a handler for it.
  CCmdUI QueryCommand(int id);

 protected:
  // Adds a handler for a command. It replaces former ones, so a derived class can replace that of its base.
  template <class T>
  void OnCommand(int id, void (T::*action)()) {
    AddCommand({id, id, [this, action](int) { (static_cast<T*>(this)->*action)(); }, {}});
  }
  template <class T, class U>
  void OnCommand(int id, void (T::*action)(), U update) {
    AddCommand({id, id, [this, action](int) { (static_cast<T*>(this)->*action)(); }, Updater<T>(update)});
  }
  template <class T>
  void OnCommandRange(int first, int last, void (T::*action)(int)) {
    AddCommand({first, last, [this, action](int id) { (static_cast<T*>(this)->*action)(id); }, {}});
  }
  template <class T, class U>
  void OnCommandRange(int first, int last, void (T::*action)(int), U update) {
    AddCommand({first, last, [this, action](int id) { (static_cast<T*>(this)->*action)(id); }, Updater<T>(update)});
  }
  void OnCommand(int id, std::function<void()> action, std::function<void(CCmdUI&)> update = {}) {
    AddCommand({id, id, [action = std::move(action)](int) { action(); }, std::move(update)});
  }

  // Returns the object that gets the commands for which this one has no handler.
  virtual CCmdTarget* GetNextTarget() { return nullptr; }
  // Returns the object that is asked before this one, such as the active view of a frame.
  virtual CCmdTarget* GetFirstTarget() { return nullptr; }
  // Returns the object that is asked directly after this one, such as the document of a view.
  virtual CCmdTarget* GetPartner() { return nullptr; }
  bool HasCommand(int id) const { return FindCommand(id) != nullptr; }
  // Returns the first object that is asked for a handler if `target` receives a command.
  static CCmdTarget* GetInnermost(CCmdTarget* target);

 private:
  struct Command {
    int first, last;
    std::function<void(int)> action;
    std::function<void(CCmdUI&)> update;
  };
  std::vector<Command> commands_;

  void AddCommand(Command command) { commands_.push_back(std::move(command)); }
  const Command* FindCommand(int id) const;
  // Returns the handler of the first object that has one for this command, or null.
  const Command* RouteCommand(int id);

  template <class T>
  std::function<void(CCmdUI&)> Updater(void (T::*update)(CCmdUI&)) {
    return [this, update](CCmdUI& ui) { (static_cast<T*>(this)->*update)(ui); };
  }
  template <class T>
  std::function<void(CCmdUI&)> Updater(bool (T::*enabled)() const) {
    return [this, enabled](CCmdUI& ui) { ui.Enable((static_cast<T*>(this)->*enabled)()); };
  }
};

// Deletes an object as soon as none of its handlers can be running. A window disappears at once.
void DeleteLater(std::unique_ptr<CObject> object);
