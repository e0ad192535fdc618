#pragma once
// Moves values between controls and members, the same lines for both ways:
//
//   void DBGradeDlg::DoDataExchange(CDataExchange& exchange) {
//     exchange.Text(201, name_, 15);
//     exchange.Number(218, modulus_, {0, 1e6});
//     exchange.Check(230, canContainWane_);
//     exchange.Radio(236, sizeClass_);
//   }
//
// Reading stops at the first value that is not allowed: its message is shown, the control takes the focus, and
// UpdateData returns false. Members behind it keep their values.
#include <string>
#include <string_view>

#include "platform/ui/Wnd.h"

class CDataExchange {
 public:
  CDataExchange(CWnd& window, bool saveAndValidate) : saving(saveAndValidate), window_(window) {}

  const bool saving;         // from the controls into the members
  bool skipMissing = false;  // passes over controls that the form lacks, instead of calling that a fault
  bool Has(int control) const { return window_.GetDlgItem(control) != nullptr; }

  CWnd* GetControl(int control);  // null when it is skipped

  void Text(int control, std::string& value, int maxCharacters = 0);

  struct Range {
    double lowest, highest;
  };
  // Text as a number. An empty or unreadable one is refused, and one outside the range.
  template <Number T>
  void Number(int control, T& value, const Range& range = {1, 0}) {
    double number = double(value);
    if (Exchange(control, number, std::integral<T>, std::is_same_v<T, float>, range)) value = T(number);
  }

  void Check(int control, bool& value);
  void Check(int control, int& value);       // 0, 1, or 2 for neither
  void Radio(int firstControl, int& value);  // place in the group, -1 none
  void Index(int control, int& value);       // of a combo box, list or tabs; -1 none
  // The selected entry's text. Writing selects the entry that equals it, or the first that begins so, either without
  // regard to case.
  void ListText(int control, std::string& value);
  void ListTextExact(int control, std::string& value);
  // What stands in an editable list, whether it is an entry or not.
  void ShownText(int control, std::string& value);

  // Refuses the value of a control; does not return.
  [[noreturn]] void Fail(int control, const std::string& message);

 private:
  friend class CWnd;
  struct Failed {};

  template <class T>
  T* Find(int control);
  bool Exchange(int control, double& value, bool whole, bool single, const Range& range);

  CWnd& window_;
};
