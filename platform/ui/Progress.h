#pragma once
#include <chrono>
#include <string>

#include "platform/ui/Dialog.h"

// The window of a long run, which stays on the one thread: it shows how far the run is and lets the user stop it.
// While it is open nothing else takes input, and actions that windows posted wait until it has closed.
//
//   CProgressDialog progress("Designing", this);
//   progress.Open(int(members.size()), "Determining sections for each group...");
//   for (WMember* member : members) {
//     member->Design();
//     if (!progress.Step()) return false;
//   }
class CProgressDialog : public CDialog {
 public:
  // A form of the program's own, and the numbers of its parts.
  struct Layout {
    int form, text, bar, cancel;
  };
  explicit CProgressDialog(std::string caption, CWnd* parent = nullptr);
  explicit CProgressDialog(const Layout& layout, CWnd* parent = nullptr);
  ~CProgressDialog() override { Close(); }

  void Open(int total, std::string_view text = {});  // opens nothing in a hidden run
  void SetText(std::string_view text);
  // Moves on; false once the user cancelled.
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
