#pragma once
// Commands: a menu entry, a toolbar button, a key or a program's own code names a command by number, and the first
// object that knows it acts: active view, its document, its child frame, the main frame, the application.
//
//   CMyView::CMyView() {
//     OnCommand(57603, &CMyView::OnSave, &CMyView::CanSave);
//   }
//
// A command that nobody handles is disabled. Without an update handler it is enabled.
#include <functional>
#include <string>
#include <vector>

#include "platform/core/Object.h"

// What an update handler decides about one command, wherever it is shown.
class CCmdUI {
 public:
  explicit CCmdUI(int id) : id(id) {}
  void Enable(bool on = true) { enabled = on; }
  void SetCheck(bool on = true) { checked = on, checkable = true; }
  void SetRadio(bool on = true) { SetCheck(on), radio = true; }
  void SetText(std::string_view caption) { text = caption; }  // with '&' and without the key
  void Show(bool on = true) { visible = on; }

  const int id;
  bool enabled = true, visible = true, checked = false, checkable = false, radio = false;
  std::string text;      // empty: as in the command table
  bool handled = false;  // somebody knows the command
};

class CCmdTarget : public CObject {
 public:
  CCmdTarget() = default;
  CCmdTarget(const CCmdTarget&) = delete;
  CCmdTarget& operator=(const CCmdTarget&) = delete;

  // Routes a command to its handler, here or further on; false when nobody has one, or it is disabled.
  bool SendCommand(int id);
  // Asks the handler of a command how it is to be shown; disabled when nobody has one.
  CCmdUI QueryCommand(int id);

 protected:
  // The entry made last wins, so that a derived class replaces its base's.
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

  // Where a command goes that this object does not know.
  virtual CCmdTarget* GetNextTarget() { return nullptr; }
  // Who is asked before this object: the active view of a frame.
  virtual CCmdTarget* GetFirstTarget() { return nullptr; }
  // Who is asked right after it: the document of a view.
  virtual CCmdTarget* GetPartner() { return nullptr; }
  bool HasCommand(int id) const { return FindCommand(id) != nullptr; }
  // Where the way of a command begins that this object receives.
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
  const Command* RouteCommand(int id);  // along the whole way

  template <class T>
  std::function<void(CCmdUI&)> Updater(void (T::*update)(CCmdUI&)) {
    return [this, update](CCmdUI& ui) { (static_cast<T*>(this)->*update)(ui); };
  }
  template <class T>
  std::function<void(CCmdUI&)> Updater(bool (T::*enabled)() const) {
    return [this, enabled](CCmdUI& ui) { ui.Enable((static_cast<T*>(this)->*enabled)()); };
  }
};

// Deletes an object as soon as no handler of it can be running any more. A window disappears at once.
void DeleteLater(std::unique_ptr<CObject> object);
