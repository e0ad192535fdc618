#pragma once
// The controls of forms. A form creates the widgets of its controls; a control object only gives access to its widget.
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "platform/ui/Wnd.h"

class CStatic : public CWnd {
 public:
  void SetIcon(std::string_view name);  // name in the icon set, or path of a picture file
};

class CButton : public CWnd {
 public:
  // 0: off; 1: on; 2: neither, which only boxes with three states have.
  int GetCheck() const;
  void SetCheck(int state);
  bool IsRadio() const;
  void SetIcon(std::string_view name);
  void SetDefault();  // the Enter key presses this button
  void Click();       // like a click of the user
};

class CEdit : public CWnd {
 public:
  void SetReadOnly(bool readOnly = true);
  void LimitText(int characters);
  // Runs `act` if the next key that the user presses in this control is Delete.
  void OnNextDelete(std::function<void()> act);
};

class CComboBox : public CWnd {
 public:
  int AddString(std::string_view text, int64_t data = 0);
  int InsertString(int index, std::string_view text, int64_t data = 0);
  void ResetContent();
  int GetCount() const;
  int GetCurSel() const;  // -1: none
  void SetCurSel(int index);
  std::string GetLBText(int index) const;
  int64_t GetItemData(int index) const;
  // Return the first entry that begins with the text, or the first one that equals it; -1 if there is none. Upper and
  // lower case count as equal. The search starts after the entry `after`, and continues from the top.
  int FindString(std::string_view start, int after = -1) const;
  int FindStringExact(std::string_view text, int after = -1) const;
  void SetEditable(bool editable);
};

enum class Align { Left, Right, Center };
struct ListColumn {
  std::string title;
  Align align = Align::Left;
  int width = 0;  // in characters; 0: as wide as its texts
};

// A list box, or a table with several columns. The user can select rows, tick them, and edit their cells in place.
class CListCtrl : public CWnd {
 public:
  void SetColumns(const std::vector<ListColumn>& columns);

  int AddString(std::string_view text, int64_t data = 0);
  int AddRow(const std::vector<std::string>& texts, int64_t data = 0);
  int InsertRow(int row, const std::vector<std::string>& texts, int64_t data = 0);
  void ResetContent();
  int GetCount() const;

  std::string GetText(int row, int column = 0) const;
  void SetText(int row, int column, std::string_view text);
  int64_t GetItemData(int row) const;
  void SetItemData(int row, int64_t data);
  void SetItemIcon(int row, std::string_view name, int column = 0);

  int GetCurSel() const;    // the first selected row; -1: none
  void SetCurSel(int row);  // selects only this row
  std::vector<int> GetSelItems() const;
  int GetSelCount() const { return int(GetSelItems().size()); }
  void SetSel(int row, bool select = true);
  void EnsureVisible(int row);
  int FindStringExact(std::string_view text, int column = 0) const;

  // The check box in front of a row.
  bool GetCheck(int row) const;
  void SetCheck(int row, bool on);

  // Lets the user edit a column. A cell opens when the user types or presses F2, and, except in the first column, after
  // a click. With `entries`, the user chooses from a list.
  void SetColumnEditable(int column, bool editable = true, const std::vector<std::string>& entries = {});
  void EditCell(int row, int column);
  // `check` gets each new text. If it returns false, the cell stays open until the
  // text is accepted or the user presses Escape.
  void SetCellCheck(std::function<bool(int row, int column, const std::string& text)> check);
  bool IsEditing() const;
  // The cell for which Notify::Edited was sent last, with its former text.
  struct Edit {
    int row = -1, column = -1;
    std::string former;
  };
  Edit GetLastEdit() const;
  int GetClickedColumn() const;  // of the last Notify::ColumnClicked

  // Sorts the rows. `order` has the former row number for each new row.
  void Reorder(const std::vector<int>& order);
};
using CListBox = CListCtrl;

class CTreeCtrl : public CWnd {
 public:
  using Item = int64_t;  // 0 stands for the root, or for no item
  Item InsertItem(std::string_view text, Item parent = 0, int64_t data = 0);
  void DeleteItem(Item item);
  void DeleteAllItems();
  std::string GetItemText(Item item) const;
  void SetItemText(Item item, std::string_view text);
  int64_t GetItemData(Item item) const;
  void SetItemData(Item item, int64_t data);
  void SetItemIcon(Item item, std::string_view name);
  Item GetSelectedItem() const;
  void SelectItem(Item item);
  std::vector<Item> GetChildren(Item item = 0) const;
  void Expand(Item item, bool expand = true);
  void EnsureVisible(Item item);
};

class CTabCtrl : public CWnd {
 public:
  int GetItemCount() const;
  int GetCurSel() const;
  void SetCurSel(int index);
  void SetItemText(int index, std::string_view text);
  std::string GetItemText(int index) const;
  void ShowItem(int index, bool show = true);
  int InsertItem(int index, std::string_view text);  // the new page is empty
  void DeleteItem(int index);
};

// Two small arrows that raise or lower the number in the edit next to them.
class CSpinButtonCtrl : public CWnd {
 public:
  void SetRange(int lowest, int highest);
  void SetPos(int position);
};

class CProgressCtrl : public CWnd {
 public:
  void SetRange(int lowest, int highest);
  void SetPos(int position);
};

class CRichEditCtrl : public CWnd {
 public:
  struct Style {
    bool bold = false, italic = false, underline = false;
    int color = 0x000000;  // 0xRRGGBB; black stands for the text colour of the window
    double points = 0;     // size of the letters; 0: that of the control
    std::string face;      // name of the font; empty: that of the control
  };
  void Clear();
  void Append(std::string_view text, const Style& style);
  void Append(std::string_view text) { Append(text, Style{}); }
};

// A link. A click opens its address in the browser, unless the form has a handler for Notify::Clicked.
class CLinkCtrl : public CWnd {
 public:
  void SetLink(std::string_view text, std::string_view address);
  std::string GetAddress() const;
  void Open() const;
};
