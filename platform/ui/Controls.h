#pragma once
// Controls of forms. They are made by the form that holds them; a control object only speaks for the widget behind it.
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "platform/ui/Wnd.h"

class CStatic : public CWnd {
 public:
  void SetIcon(std::string_view name);  // of the icon set, or a picture file's path
};

class CButton : public CWnd {
 public:
  // 0 off, 1 on, 2 neither (three-state boxes only).
  int GetCheck() const;
  void SetCheck(int state);
  bool IsRadio() const;
  void SetIcon(std::string_view name);
  void SetDefault();  // answers Enter
  void Click();       // as the user would
};

class CEdit : public CWnd {
 public:
  void SetReadOnly(bool readOnly = true);
  void LimitText(int characters);
  void SetSel(int start = 0, int end = -1);  // -1: to the end of the text
  // The Delete key does this, if it is the next one here.
  void OnNextDelete(std::function<void()> act);
};

class CComboBox : public CWnd {
 public:
  int AddString(std::string_view text, int64_t data = 0);
  int InsertString(int index, std::string_view text, int64_t data = 0);
  void ResetContent();
  int GetCount() const;
  int GetCurSel() const;  // -1 none
  void SetCurSel(int index);
  std::string GetLBText(int index) const;
  int64_t GetItemData(int index) const;
  // Without regard to case, after `after` and on from the top; -1 when there is none.
  int FindString(std::string_view start, int after = -1) const;
  int FindStringExact(std::string_view text, int after = -1) const;
  void SetEditable(bool editable);
};

enum class Align { Left, Right, Center };
struct ListColumn {
  std::string title;
  Align align = Align::Left;
  int width = 0;  // characters; 0: as its texts need
};

// A list box, or a report with several columns: rows that the user selects, ticks or edits in place.
class CListCtrl : public CWnd {
 public:
  void SetColumns(const std::vector<ListColumn>& columns);
  int GetColumnCount() const;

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

  int GetCurSel() const;    // the first selected row, -1 none
  void SetCurSel(int row);  // that row alone
  std::vector<int> GetSelItems() const;
  int GetSelCount() const { return int(GetSelItems().size()); }
  void SetSel(int row, bool select = true);
  void EnsureVisible(int row);
  int FindStringExact(std::string_view text, int column = 0) const;

  // Ticks beside the rows.
  bool GetCheck(int row) const;
  void SetCheck(int row, bool on);

  // Cells of an editable column open on F2, typing or, but in the first, a click. With entries: from a list.
  void SetColumnEditable(int column, bool editable = true, const std::vector<std::string>& entries = {});
  void EditCell(int row, int column);
  // Asked for each new text; where it says false the cell stays open, until a text that it takes or Escape.
  void SetCellCheck(std::function<bool(int row, int column, const std::string& text)> check);
  bool IsEditing() const;
  // The cell that the last Notify::Edited was about, with its former text.
  struct Edit {
    int row = -1, column = -1;
    std::string former;
  };
  Edit GetLastEdit() const;
  int GetClickedColumn() const;  // of the last Notify::ColumnClicked

  // The new order as row numbers of the old one.
  void Reorder(const std::vector<int>& order);
};
using CListBox = CListCtrl;

class CTreeCtrl : public CWnd {
 public:
  using Item = int64_t;  // 0: none, or the root
  Item InsertItem(std::string_view text, Item parent = 0, int64_t data = 0);
  void DeleteItem(Item item);
  void DeleteAllItems();
  std::string GetItemText(Item item) const;
  void SetItemText(Item item, std::string_view text);
  int64_t GetItemData(Item item) const;
  void SetItemData(Item item, int64_t data);
  void SetItemIcon(Item item, std::string_view name);
  void SetItemBold(Item item, bool bold);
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
  int InsertItem(int index, std::string_view text);  // an empty page
  void DeleteItem(int index);
};

// Two small arrows that count the number in the edit beside them up and down.
class CSpinButtonCtrl : public CWnd {
 public:
  void SetRange(int lowest, int highest);
  int GetPos() const;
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
    int color = 0x000000;  // 0xRRGGBB; black follows the window's own text colour
    double points = 0;     // 0: as the rest
    std::string face;      // empty: as the rest
  };
  void Clear();
  void Append(std::string_view text, const Style& style);
  void Append(std::string_view text) { Append(text, Style{}); }
};

// Opens its address in the desktop's browser unless the form handles Notify::Clicked.
class CLinkCtrl : public CWnd {
 public:
  void SetLink(std::string_view text, std::string_view address);
  std::string GetAddress() const;
  void Open() const;
};
