#pragma once
#include <chrono>
#include <string>

#include "platform/ui/Dialog.h"

// The window for a long run, which uses the only thread of the program. It shows the progress and lets the user cancel.
// While it is open, other windows take no input, and actions that they have posted wait until it is closed.
//
//   CProgressDialog progress("Designing", this);
//   progress.Open(int(members.size()), "Determining sections for each group...");
//   for (WMember* member : members) {
//     member->Design();
//     if (!progress.Step()) return false;
//   }
class CProgressDialog : public CDialog {
 public:
  // Describes a form that replaces the usual one: its number, and those of its controls.
  struct Layout {
    int form, text, bar, cancel;
  };
  explicit CProgressDialog(std::string caption, CWnd* parent = nullptr);
  explicit CProgressDialog(const Layout& layout, CWnd* parent = nullptr);
  ~CProgressDialog() override { Close(); }

  void Open(int total, std::string_view text = {});  // opens no window in a hidden run
  void SetText(std::string_view text);
  // Moves the progress forward. False once the user has cancelled.
  bool Step(int amount = 1) { return SetPosition(position_ + amount); }
  bool SetPosition(int position);
  bool IsCancelled() const { return cancelled_; }
  void Close();

 protected:
  void CreateContent(QWidget* widget) override;
  void OnCancel() override { cancelled_ = true; }
  void OnOK() override {}

 private:
  void Pump();

  Layout layout_;
  std::string caption_;
  int total_ = 0, position_ = 0;
  bool open_ = false, cancelled_ = false;
  std::chrono::steady_clock::time_point lastPump_;
};
