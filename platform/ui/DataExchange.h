#pragma once
// Moves values between controls and members. The same lines serve both directions:
//
//   void DBGradeDlg::DoDataExchange(CDataExchange& exchange) {
//     exchange.Text(201, name_, 15);
//     exchange.Number(218, modulus_, {0, 1e6});
//     exchange.Check(230, canContainWane_);
//     exchange.Radio(236, sizeClass_);
//   }
//
// Reading stops at the first value that isn't allowed. The user gets a message, the control gets the focus, and
// UpdateData returns false. Members whose controls come later keep their values.
#include <string>
#include <string_view>

#include "platform/ui/Wnd.h"

class CDataExchange {
 public:
  CDataExchange(CWnd& window, bool saveAndValidate) : saving(saveAndValidate), window_(window) {}

  const bool saving;         // true: from the controls into the members
  bool skipMissing = false;  // ignores controls that the form lacks; off: they are a fault
  bool Has(int control) const { return window_.GetDlgItem(control) != nullptr; }

  CWnd* GetControl(int control);  // null if the control is ignored

  void Text(int control, std::string& value, int maxCharacters = 0);

  struct Range {
    double lowest, highest;
  };
  // Exchanges a number with the text of a control. Refuses an empty or unreadable text, and a number outside the
  // range. The range {1, 0} allows every number.
  template <Number T>
  void Number(int control, T& value, const Range& range = {1, 0}) {
    double number = double(value);
    if (Exchange(control, number, std::integral<T>, std::is_same_v<T, float>, range)) value = T(number);
  }

  void Check(int control, bool& value);
  void Check(int control, int& value);       // 0: off; 1: on; 2: neither
  void Radio(int firstControl, int& value);  // position of the selected radio button in its group; -1: none
  void Index(int control, int& value);       // position of the selected entry in a combo box, a list or tabs; -1: none
  // Exchange the text of the selected entry. Writing selects the entry that equals the text. If there is none, ListText
  // selects the first entry of a combo box that begins with the text. Upper and lower case count as equal.
  void ListText(int control, std::string& value);
  void ListTextExact(int control, std::string& value);
  // Exchanges the text of an editable list, even if it isn't an entry of the list.
  void ShownText(int control, std::string& value);

  // Refuses the value of a control, and ends the exchange.
  [[noreturn]] void Fail(int control, const std::string& message);

 private:
  friend class CWnd;
  struct Failed {};

  template <class T>
  T* Find(int control);
  bool Exchange(int control, double& value, bool whole, bool single, const Range& range);

  CWnd& window_;
};
