#include "platform/ui/Controls.h"

#include <QAbstractButton>
#include <QButtonGroup>
#include <QCheckBox>
#include <QComboBox>
#include <QDesktopServices>
#include <QLabel>
#include <QLineEdit>
#include <QPlainTextEdit>
#include <QProgressBar>
#include <QPushButton>
#include <QTabBar>
#include <QTabWidget>
#include <QTextEdit>
#include <QUrl>

#include "platform/core/Text.h"
#include "platform/ui/forms/Widgets.h"
#include "platform/ui/qt/Entry.h"

void CStatic::SetIcon(std::string_view name) {
  auto& label = As<QLabel>(this);
  const int size = LineUnit(&label, 2.4);
  label.setPixmap(FindIcon(name).pixmap(size, size));
}

int CButton::GetCheck() const {
  if (auto* check = dynamic_cast<QCheckBox*>(GetWidget()); check && check->checkState() == Qt::PartiallyChecked)
    return 2;
  return As<QAbstractButton>(this).isChecked();
}

bool CButton::IsRadio() const {
  return GetWidget()->inherits("QRadioButton");
}
void CButton::SetCheck(int state) {
  auto& button = As<QAbstractButton>(this);
  const QSignalBlocker quiet(&button);
  if (auto* check = dynamic_cast<QCheckBox*>(&button)) {
    check->setCheckState(state == 2 ? Qt::PartiallyChecked : state ? Qt::Checked : Qt::Unchecked);
    return;
  }
  if (dynamic_cast<QPushButton*>(&button) && state) button.setCheckable(true);
  // The last checked radio button of a group can only be cleared if the group is not exclusive.
  QButtonGroup* group = button.group();
  if (group && !state) group->setExclusive(false);
  button.setChecked(state != 0);
  if (group && !state) group->setExclusive(true);
}

void CButton::SetIcon(std::string_view name) {
  As<QAbstractButton>(this).setIcon(FindIcon(name));
}
void CButton::SetDefault() {
  if (auto* button = dynamic_cast<QPushButton*>(GetWidget())) button->setDefault(true);
}
void CButton::Click() {
  As<QAbstractButton>(this).click();
}

void CEdit::SetReadOnly(bool readOnly) {
  if (auto* lines = dynamic_cast<QPlainTextEdit*>(GetWidget())) {
    lines->setReadOnly(readOnly);
  } else {
    As<QLineEdit>(this).setReadOnly(readOnly);
  }
}
void CEdit::LimitText(int characters) {
  if (auto* line = dynamic_cast<QLineEdit*>(GetWidget())) line->setMaxLength(characters);
}
namespace {
class NextDelete : public QObject {
 public:
  NextDelete(QWidget* edit, std::function<void()> act) : QObject(edit), act_(std::move(act)) {
    edit->installEventFilter(this);
  }
  bool eventFilter(QObject* edit, QEvent* event) override {
    const QEvent::Type type = event->type();
    if (type != QEvent::KeyPress && type != QEvent::FocusOut && type != QEvent::MouseButtonPress) return false;
    edit->removeEventFilter(this);
    deleteLater();
    if (type != QEvent::KeyPress || !static_cast<QKeyEvent*>(event)->matches(QKeySequence::Delete)) return false;
    act_();
    return true;
  }

 private:
  std::function<void()> act_;
};
}  // namespace

void CEdit::OnNextDelete(std::function<void()> act) {
  new NextDelete(GetWidget(), std::move(act));
}

int CComboBox::AddString(std::string_view text, int64_t data) {
  auto& combo = As<QComboBox>(this);
  int index = combo.count();
  if (combo.property("sorted").toBool())
    for (index = 0; index < combo.count() && CompareNoCase(GetLBText(index), text) <= 0;) ++index;
  return InsertString(index, text, data);
}

int CComboBox::InsertString(int index, std::string_view text, int64_t data) {
  auto& combo = As<QComboBox>(this);
  const QSignalBlocker quiet(&combo);
  const FieldWriter writer(combo);
  const int selected = combo.currentIndex();
  const QString shown = combo.currentText();
  combo.insertItem(index, Q(text), qlonglong(data));
  // Qt selects the first entry by itself. Here nothing is selected until the user or the program does it.
  combo.setCurrentIndex(selected < 0 ? -1 : selected + (index <= selected));
  if (combo.isEditable()) combo.setEditText(shown);
  return index;
}
void CComboBox::ResetContent() {
  const QSignalBlocker quiet(GetWidget());
  const FieldWriter writer(*GetWidget());
  As<QComboBox>(this).clear();
}
int CComboBox::GetCount() const {
  return As<QComboBox>(this).count();
}
int CComboBox::GetCurSel() const {
  const auto& combo = As<QComboBox>(this);
  // If the user has typed a text, an entry is selected only if it has exactly this text.
  if (combo.isEditable() && combo.currentText() != combo.itemText(combo.currentIndex())) return -1;
  return combo.currentIndex();
}
void CComboBox::SetCurSel(int index) {
  auto& combo = As<QComboBox>(this);
  const QSignalBlocker quiet(&combo);
  const FieldWriter writer(combo);
  combo.setCurrentIndex(index);
  if (combo.isEditable()) combo.setEditText(index < 0 ? QString() : combo.itemText(index));
}
std::string CComboBox::GetLBText(int index) const {
  return S(As<QComboBox>(this).itemText(index));
}
int64_t CComboBox::GetItemData(int index) const {
  return As<QComboBox>(this).itemData(index).toLongLong();
}

namespace {

template <class Matches>
int FindAround(int count, int after, Matches matches) {
  for (int step = 1; step <= count; ++step) {
    const int index = (std::max(after, -1) + step) % count;
    if (matches(index)) return index;
  }
  return -1;
}

}  // namespace

int CComboBox::FindString(std::string_view start, int after) const {
  return FindAround(GetCount(), after, [&](int i) { return StartsWithNoCase(GetLBText(i), start); });
}
int CComboBox::FindStringExact(std::string_view text, int after) const {
  return FindAround(GetCount(), after, [&](int i) { return EqualNoCase(GetLBText(i), text); });
}
void CComboBox::SetEditable(bool editable) {
  auto& combo = As<QComboBox>(this);
  const QSignalBlocker quiet(&combo);
  if (combo.isEditable() == editable) return;
  combo.setEditable(editable);
  combo.setFocusPolicy(Qt::StrongFocus);  // the mouse wheel doesn't give it the focus
  if (!editable) return;
  combo.setInsertPolicy(QComboBox::NoInsert);
  combo.setCompleter(nullptr);
  combo.lineEdit()->setAcceptDrops(false);
}

int CTabCtrl::GetItemCount() const {
  return As<QTabWidget>(this).count();
}
int CTabCtrl::GetCurSel() const {
  return As<QTabWidget>(this).currentIndex();
}
void CTabCtrl::SetCurSel(int index) {
  // A signal of the tab bar changes the pages, so only the signals of the tabs are blocked.
  const QSignalBlocker quiet(GetWidget());
  As<QTabWidget>(this).setCurrentIndex(index);
}
void CTabCtrl::SetItemText(int index, std::string_view text) {
  As<QTabWidget>(this).setTabText(index, Q(text));
}
std::string CTabCtrl::GetItemText(int index) const {
  return S(As<QTabWidget>(this).tabText(index));
}
void CTabCtrl::ShowItem(int index, bool show) {
  As<QTabWidget>(this).setTabVisible(index, show);
}
int CTabCtrl::InsertItem(int index, std::string_view text) {
  const QSignalBlocker quiet(GetWidget());
  return As<QTabWidget>(this).insertTab(index, new QWidget, Q(text));
}
void CTabCtrl::DeleteItem(int index) {
  const QSignalBlocker quiet(GetWidget());
  delete As<QTabWidget>(this).widget(index);
}

void CSpinButtonCtrl::SetRange(int lowest, int highest) {
  auto& spin = As<SpinWidget>(this);
  spin.lowest = lowest;
  spin.highest = highest;
}
void CSpinButtonCtrl::SetPos(int position) {
  As<SpinWidget>(this).Place(position);
}
void CProgressCtrl::SetRange(int lowest, int highest) {
  As<QProgressBar>(this).setRange(lowest, highest);
}
void CProgressCtrl::SetPos(int position) {
  As<QProgressBar>(this).setValue(position);
}
void CRichEditCtrl::Clear() {
  As<QTextEdit>(this).clear();
}
void CRichEditCtrl::Append(std::string_view text, const Style& style) {
  auto& edit = As<QTextEdit>(this);
  QTextCharFormat format;
  format.setFontWeight(style.bold ? QFont::Bold : QFont::Normal);
  format.setFontItalic(style.italic);
  format.setFontUnderline(style.underline);
  if (style.color) format.setForeground(QColor(QRgb(style.color)));
  if (style.points > 0) format.setFontPointSize(style.points);
  if (!style.face.empty()) format.setFontFamilies({Q(style.face)});
  // Appending a text doesn't move the user's cursor. In a control that was empty, the cursor stays at the
  // beginning, so the user sees the first lines.
  QTextCursor place = edit.textCursor();
  const int position = place.position();
  QTextCursor end(edit.document());
  end.movePosition(QTextCursor::End);
  end.insertText(Q(text), format);
  place.setPosition(position);
  edit.setTextCursor(place);
}

void CLinkCtrl::SetLink(std::string_view text, std::string_view address) {
  GetWidget()->setProperty("address", Q(address));
  SetWindowText(text);
}
std::string CLinkCtrl::GetAddress() const {
  return S(GetWidget()->property("address").toString());
}
void CLinkCtrl::Open() const {
  if (const std::string address = GetAddress(); !address.empty()) QDesktopServices::openUrl(QUrl(Q(address)));
}
