#include "platform/ui/drawing/PrinterDialog.h"

#include <QAbstractButton>
#include <QChildEvent>
#include <QComboBox>
#include <QDoubleSpinBox>
#include <QKeyEvent>
#include <QLineEdit>
#include <QPrintDialog>
#include <QPrinter>
#include <algorithm>

#include "platform/core/Path.h"
#include "platform/ui/FileDialog.h"
#include "platform/ui/Print.h"
#include "platform/ui/qt/DialogPlace.h"

namespace {

// Returns the chosen margins, each at least as large as the smallest one of the printer. The printer states these for
// the upright sheet. Those of a turned one lie at other sides.
QMarginsF LimitMargins(const QMarginsF& chosen, const QMarginsF& least, QPageLayout::Orientation orientation) {
  const double turned =
      orientation == QPageLayout::Landscape ? std::max({least.left(), least.top(), least.right(), least.bottom()}) : 0;
  const auto limit = [&](double margin, double smallest) { return std::max({margin, smallest, turned}); };
  return {limit(chosen.left(), least.left()), limit(chosen.top(), least.top()), limit(chosen.right(), least.right()),
          limit(chosen.bottom(), least.bottom())};
}

}  // namespace

// Sets one after the other: Qt refuses a layout as a whole if a single margin is smaller than the printer's smallest,
// and would print on the paper that the printer usually has.
void LayOutPages(QPrinter& printer, const QPageLayout& chosen) {
  if (printer.outputFormat() == QPrinter::PdfFormat) return void(printer.setPageLayout(chosen));  // has no such limits
  printer.setPageSize(chosen.pageSize());
  printer.setPageOrientation(chosen.orientation());
  QPageLayout own = printer.pageLayout();
  own.setUnits(QPageLayout::Millimeter);
  printer.setPageMargins(
      LimitMargins(chosen.margins(QPageLayout::Millimeter), own.minimumMargins(), chosen.orientation()),
      QPageLayout::Millimeter);
}

namespace {

// Shows a layout in the properties of a printer.
void ShowLayout(const QDialog& properties, const QPageLayout& layout) {
  auto* sizes = properties.findChild<QComboBox*>("pageSizeCombo");
  const auto* units = properties.findChild<QComboBox*>("unitCombo");
  auto* turned =
      properties.findChild<QAbstractButton*>(layout.orientation() == QPageLayout::Landscape ? "landscape" : "portrait");
  const auto margin = [&](const char* name) { return properties.findChild<QDoubleSpinBox*>(name); };
  auto *left = margin("leftMargin"), *top = margin("topMargin"), *right = margin("rightMargin"),
       *bottom = margin("bottomMargin");
  if (!sizes || !units || !turned || !left || !top || !right || !bottom) return;
  for (int i = 0; i < sizes->count(); ++i)
    if (sizes->itemData(i).value<QPageSize>().isEquivalentTo(layout.pageSize())) {
      sizes->setCurrentIndex(i);
      break;
    }
  turned->click();
  const QMarginsF margins =
      LimitMargins(layout.margins(units->currentData().value<QPageLayout::Unit>()),
                   {left->minimum(), top->minimum(), right->minimum(), bottom->minimum()}, layout.orientation());
  left->setValue(margins.left());
  top->setValue(margins.top());
  right->setValue(margins.right());
  bottom->setValue(margins.bottom());
}

// The print dialog. The properties of a printer, behind a button, begin with the layout of the job: Qt would show the
// paper that the printer usually has, and print on it as soon as the user confirms any other property.
class PrinterDialog : public QPrintDialog {
 public:
  PrinterDialog(QPrinter& printer, const QPageLayout& chosen, QWidget* owner)
      : QPrintDialog(&printer, owner), chosen_(chosen) {
    // Qt refuses every entry in the field "Pages", such as 3,5, and prints in the usual order despite "Reverse". The
    // fields "Pages from" and "to" work.
    for (const char* name : {"pagesRadioButton", "pagesLineEdit", "reverse"})
      if (auto* control = findChild<QWidget*>(name)) control->hide();
    if (const auto* button = findChild<QAbstractButton*>("properties"))
      connect(button, &QAbstractButton::clicked, this, [this] { FollowProperties(); });
    auto* printers = findChild<QComboBox*>("printers");
    if (!printers) return;
    connect(printers, &QComboBox::currentIndexChanged, this, [this] { hasOwnLayout_ = false; });
    UseOwnFileDialog(*printers);
  }

  // Returns true if the user has confirmed a layout in the properties of the printer.
  bool HasOwnLayout() const { return hasOwnLayout_; }

 protected:
  void childEvent(QChildEvent* event) override {
    QPrintDialog::childEvent(event);
    auto* opened = event->polished() ? qobject_cast<QDialog*>(event->child()) : nullptr;
    if (!opened) return;
    AcceptBothDecimalMarks(*opened);
    ShowLayout(*opened, chosen_);
  }

 private:
  // Called after the properties have closed. If the user has cancelled, they show the printer's usual paper again.
  void FollowProperties() {
    const auto* properties = findChild<QDialog*>();
    if (!properties) return;
    hasOwnLayout_ |= properties->result() == QDialog::Accepted;
    if (!hasOwnLayout_) ShowLayout(*properties, chosen_);
  }

  // Lets the user choose the file in the same file dialog as elsewhere. That of Qt would take quotes for separators:
  // 8" wall.pdf would become wall.pdf.
  void UseOwnFileDialog(QComboBox& printers) {
    auto* browse = findChild<QAbstractButton*>("fileBrowser");
    auto* path = findChild<QLineEdit*>("filename");
    if (!browse || !path) return;
    disconnect(browse, &QAbstractButton::clicked, nullptr, nullptr);
    connect(browse, &QAbstractButton::clicked, this, [path, &printers] {
      FileChoice choice{.caption = "Print to File",
                        .folder = GetFolder(S(path->text())),
                        .name = GetFileName(S(path->text())),
                        .filters = {"PDF files (*.pdf)"},
                        .callerAsks = true};
      const std::string chosen = ChooseFileToSave(choice);
      if (chosen.empty()) return;
      path->setText(Q(chosen));
      printers.setCurrentIndex(printers.count() - 1);  // "Print to File (PDF)"
    });
  }

  const QPageLayout chosen_;
  bool hasOwnLayout_ = false;
};

// Types the decimal mark of a field's language, whichever the user types.
class DecimalMark : public QObject {
 public:
  using QObject::QObject;

 private:
  bool eventFilter(QObject* field, QEvent* event) override {
    if (event->type() != QEvent::KeyPress) return false;
    const auto* press = static_cast<QKeyEvent*>(event);
    const QString mark = static_cast<QWidget*>(field)->locale().decimalPoint();
    if (press->text() == mark || (press->text() != "," && press->text() != ".")) return false;
    QKeyEvent meant(QEvent::KeyPress, press->key(), press->modifiers(), mark);
    QCoreApplication::sendEvent(field, &meant);
    return true;
  }
};

}  // namespace

bool ChoosePrinter(QPrinter& printer, const CPrintInfo& info, const QPageLayout& chosen, QWidget* owner) {
  PrinterDialog dialog(printer, chosen, owner);
  dialog.setOption(QAbstractPrintDialog::PrintPageRange, info.lastPage != 1);
  if (RunDialog(dialog) != QDialog::Accepted) return false;
  // The dialog has replaced the layout by the usual one of the printer, unless the user has confirmed another there.
  if (!dialog.HasOwnLayout()) LayOutPages(printer, chosen);
  return true;
}

void AcceptBothDecimalMarks(QWidget& dialog) {
  auto* mark = new DecimalMark(&dialog);
  for (auto* field : dialog.findChildren<QDoubleSpinBox*>()) field->installEventFilter(mark);
}
