#include "platform/ui/Print.h"

#include <sys/mman.h>
#include <unistd.h>

#include <QBuffer>
#include <QGraphicsItem>
#include <QGraphicsView>
#include <QPageSetupDialog>
#include <QPainter>
#include <QPdfWriter>
#include <QPrintPreviewWidget>
#include <QPrinter>
#include <QPrinterInfo>
#include <QVBoxLayout>
#include <algorithm>
#include <cmath>

#include "platform/core/AskUser.h"
#include "platform/core/File.h"
#include "platform/core/Text.h"
#include "platform/ui/App.h"
#include "platform/ui/DC.h"
#include "platform/ui/Dialog.h"
#include "platform/ui/Frame.h"
#include "platform/ui/View.h"
#include "platform/ui/drawing/PrinterDialog.h"
#include "platform/ui/forms/OwnForms.h"
#include "platform/ui/qt/DialogPlace.h"

namespace {

constexpr double marginMm = 10.16;  // 0.4 in

// Returns Letter for the US and for Canada, and if the system names no country; otherwise A4.
QPageSize UsualPaper() {
  const QLocale::Territory land = QLocale().territory();
  const bool letter = land == QLocale::UnitedStates || land == QLocale::Canada || land == QLocale::AnyTerritory;
  return letter ? QPageSize::Letter : QPageSize::A4;
}

QPageLayout& Layout() {
  static QPageLayout layout(UsualPaper(), QPageLayout::Portrait, QMarginsF(marginMm, marginMm, marginMm, marginMm),
                            QPageLayout::Millimeter);
  return layout;
}

bool& AreMarginsChosen() {
  static bool chosen = false;
  return chosen;
}

QPageLayout GetLayoutOfJob(const std::optional<PageMargins>& own) {
  QPageLayout layout = Layout();
  if (!own || AreMarginsChosen()) return layout;
  layout.setUnits(QPageLayout::Millimeter);
  layout.setMargins({own->left, own->top, own->right, own->bottom});
  return layout;
}

// Returns the size inside the margins in pixels. It isn't rounded, so that pages break at the same line on the screen,
// in files and on paper.
CSize GetPaintedSize(const QPageLayout& layout, double dpi) {
  constexpr double MmInInch = 25.4;
  const QRectF painted = layout.paintRect(QPageLayout::Millimeter);
  return {painted.width() / MmInInch * dpi, painted.height() / MmInInch * dpi};
}

QString GetJobTitle(const CView& view) {
  const CFrameWnd* frame = view.GetParentFrame();
  return frame ? Q(frame->GetJobTitle()) : Toolkit().applicationName();
}

}  // namespace

// Prepares a print job, and paints its pages.
class PageRun {
 public:
  static bool Prepare(CView& view, CPrintInfo& info) { return view.OnPreparePrinting(info); }

  // Counts the pages on the paper that the user has chosen for the job.
  static int CountPages(CView& view, CPrintInfo info, const QPagedPaintDevice& device) {
    const int dpi = device.logicalDpiY();
    CMeasureDC dc(GetPaintedSize(device.pageLayout(), dpi), dpi);
    view.OnBeginPrinting(dc, info);
    view.OnEndPrinting(dc, info);
    return info.lastPage;
  }

  // Paints the pages from `first` to `last`; 0: there is no limit.
  static bool Paint(CView& view, CPrintInfo info, QPagedPaintDevice& device, int first = 0, int last = 0) {
    QPainter painter;
    if (!painter.begin(&device)) return false;
    painter.setRenderHint(QPainter::LosslessImageRendering);
    const int dpi = device.logicalDpiY();
    CDC dc(&painter, device, dpi, GetPaintedSize(device.pageLayout(), dpi), true);
    view.OnBeginPrinting(dc, info);
    bool begun = false;
    for (int page = std::max(first, 1); page <= info.lastPage && (last == 0 || page <= last); ++page) {
      if (std::exchange(begun, true) && !device.newPage()) return false;
      const CSavedDC saved(dc);
      info.currentPage = page;
      info.drawRect = {CPoint(0, 0), dc.GetDeviceSize()};
      view.OnPrepareDC(dc, &info);
      view.OnPrint(dc, info);
    }
    view.OnEndPrinting(dc, info);
    return painter.end();
  }
};

namespace {

// A file in memory, to which Qt can write by its path.
class MemoryFile {
 public:
  MemoryFile() : file_(memfd_create("pages", MFD_CLOEXEC)) {}
  ~MemoryFile() { close(file_); }
  MemoryFile(const MemoryFile&) = delete;
  MemoryFile& operator=(const MemoryFile&) = delete;
  std::string GetPath() const { return Format("/proc/self/fd/%d", file_); }

 private:
  int file_;
};

// Saves the pages that `paint` returns as a file; without pages, it has failed. The pages are painted in memory,
// because Qt does not report a full disk. Returns false if this fails, after telling the user.
bool SavePages(const std::string& path, const std::function<std::vector<uint8_t>()>& paint) {
  try {
    const std::vector<uint8_t> pages = paint();
    if (pages.empty()) throw SuiteError(Format("Cannot write '%s'.", path));
    SaveFile(path, pages);
    return true;
  } catch (const SuiteError& error) {
    TellUser(error.what(), Severity::Error);
    return false;
  }
}

}  // namespace

bool PrintView(CView& view, bool direct) {
  CPrintInfo info{.direct = direct};
  if (!PageRun::Prepare(view, info)) return false;
  QPrinter printer(QPrinter::HighResolution);
  const QPageLayout chosen = GetLayoutOfJob(info.margins);
  LayOutPages(printer, chosen);
  const QString title = GetJobTitle(view);
  printer.setDocName(title + ".pdf");  // the dialog suggests this name for a file, up to its last point
  const bool asks = !direct || QPrinterInfo::availablePrinterNames().isEmpty();  // the dialog can also print to a file
  if (asks && !ChoosePrinter(printer, info, chosen, view.GetWidget())) return false;
  printer.setDocName(title);
  if (const int first = printer.fromPage(); first > 1)
    if (const int pages = PageRun::CountPages(view, info, printer); first > pages) {
      TellUser(Format("There is no page %d. The last page is %d.", first, pages));
      return false;
    }
  const auto paint = [&] { return PageRun::Paint(view, info, printer, printer.fromPage(), printer.toPage()); };
  if (printer.outputFormat() == QPrinter::PdfFormat) {
    const std::string path = S(printer.outputFileName());
    const MemoryFile pages;
    printer.setOutputFileName(Q(pages.GetPath()));
    return SavePages(path, [&] { return paint() ? ReadFile(pages.GetPath()) : std::vector<uint8_t>(); });
  }
  if (paint()) return true;
  TellUser("The printer does not accept the pages.", Severity::Error);
  return false;
}

namespace {

// The preview of a print job. The user can turn its pages before printing them.
class PreviewDialog : public CDialog {
 public:
  PreviewDialog(CView& view, const CPrintInfo& info)
      : CDialog(OwnForm::Preview, &view), view_(view), info_(info), printer_(QPrinter::HighResolution) {
    printer_.setOutputFormat(QPrinter::PdfFormat);  // without the paper and the margins of a printer
    printer_.setPageLayout(GetLayoutOfJob(info.margins));
    On(print, Notify::Clicked, [this] {
      if (PrintView(view_)) EndDialog(IDOK);
    });
    On(previous, Notify::Clicked, [this] { Turn(-1); });
    On(next, Notify::Clicked, [this] { Turn(1); });
    On(smaller, Notify::Clicked, [this] { Zoom(&QPrintPreviewWidget::zoomOut); });
    On(larger, Notify::Clicked, [this] { Zoom(&QPrintPreviewWidget::zoomIn); });
    On(whole, Notify::Clicked, [this] { ShowWholePage(); });
  }

 protected:
  void CreateContent(QWidget* widget) override {
    BuildForm(OwnForms(), OwnForm::Preview, widget);
    SetWindowText(S(GetJobTitle(view_)));
    QWidget* place = GetDlgItem(20)->GetWidget();
    auto* layout = new QVBoxLayout(place);
    layout->setContentsMargins(0, 0, 0, 0);
    pages_ = new QPrintPreviewWidget(&printer_, place);
    layout->addWidget(pages_);
    desk_ = pages_->findChild<QGraphicsView*>();
    if (desk_) desk_->setBackgroundBrush(QColor(0xd5dae0));
    showsPairs_ = fitsPair_ = desk_ && info_.previewPages == 2 && info_.lastPage > 1;
    if (showsPairs_)
      pages_->setAllPagesViewMode();  // not the facing pages of Qt: there, the first page stands alone, as in a book
    QObject::connect(pages_, &QPrintPreviewWidget::paintRequested, pages_,
                     [this](QPrinter* pages) { PageRun::Paint(view_, info_, *pages); });
    QObject::connect(pages_, &QPrintPreviewWidget::previewChanged, pages_, [this] {
      ShowPage();
      Post([this] { FitPair(); });
    });
  }
  void OnSize(CSize) override {
    Post([this] { FitPair(); });
  }

 private:
  enum { print = 10, previous, next, page, smaller, larger, whole };
  static constexpr double zoomStep = 1.25;

  void Turn(int steps) {
    pages_->setCurrentPage(std::min(pages_->currentPage() + steps * (showsPairs_ ? 2 : 1), pages_->pageCount()));
    ShowPage();
  }
  void ShowPage() {
    const int now = pages_->currentPage(), count = pages_->pageCount(), last = now + (showsPairs_ && now < count);
    SetDlgItemText(page,
                   last > now ? Format("Pages %d-%d of %d", now, last, count) : Format("Page %d of %d", now, count));
    EnableDlgItem(previous, now > 1);
    EnableDlgItem(next, last < count);
  }
  void Zoom(void (QPrintPreviewWidget::*zoom)(qreal)) {
    fitsPair_ = false;
    (pages_->*zoom)(zoomStep);
  }
  void ShowWholePage() {
    const int now = pages_->currentPage();
    if (std::exchange(showsPairs_, false)) pages_->setSinglePageViewMode();
    fitsPair_ = false;
    pages_->setCurrentPage(now);
    pages_->fitInView();
    ShowPage();
  }
  // Zooms so that two pages side by side fill the window.
  void FitPair() {
    const QList<QGraphicsItem*> sheets =
        fitsPair_ ? desk_->scene()->items(Qt::AscendingOrder) : QList<QGraphicsItem*>();
    if (sheets.size() < 2) return;
    const QRectF pair = sheets[0]->sceneBoundingRect() | sheets[1]->sceneBoundingRect();
    const QSizeF room = desk_->viewport()->size();
    const double scale = std::min(room.width() / pair.width(), room.height() / pair.height());
    pages_->setZoomFactor(scale * printer_.logicalDpiY() / desk_->logicalDpiY());
  }

  CView& view_;
  const CPrintInfo info_;
  QPrinter printer_;
  QPrintPreviewWidget* pages_ = nullptr;
  QGraphicsView* desk_ = nullptr;  // the area on which the pages lie
  bool showsPairs_ = false;
  bool fitsPair_ = false;  // true until the user zooms
};

}  // namespace

bool PreviewView(CView& view) {
  CPrintInfo info{.preview = true};
  if (!PageRun::Prepare(view, info)) return false;
  PreviewDialog(view, info).DoModal();
  return true;
}

bool SaveViewAsPdf(CView& view, const std::string& path) {
  CPrintInfo info{.direct = true};
  if (!PageRun::Prepare(view, info)) return false;
  QBuffer pages;
  pages.open(QIODevice::WriteOnly);
  QPdfWriter writer(&pages);
  writer.setPageLayout(GetLayoutOfJob(info.margins));
  writer.setTitle(GetJobTitle(view));
  writer.setResolution(600);
  return SavePages(path, [&]() -> std::vector<uint8_t> {
    if (!PageRun::Paint(view, info, writer)) return {};
    return {pages.data().begin(), pages.data().end()};
  });
}

void ChoosePageSetup(bool inInches, const std::optional<PageMargins>& own) {
  QPrinter printer(QPrinter::HighResolution);
  QPageLayout shown = GetLayoutOfJob(own);
  shown.setUnits(inInches ? QPageLayout::Inch : QPageLayout::Millimeter);
  printer.setOutputFormat(QPrinter::PdfFormat);  // otherwise the dialog shows the usual layout of the printer
  printer.setPageLayout(shown);
  QPageSetupDialog dialog(&printer, FindDialogOwner());
  AcceptBothDecimalMarks(dialog);
  FitScreen(&dialog);
  if (RunDialog(dialog) != QDialog::Accepted) return;
  const QMarginsF before = shown.margins(QPageLayout::Millimeter), former = Layout().margins(QPageLayout::Millimeter);
  Layout() = printer.pageLayout();
  const QMarginsF change = Layout().margins(QPageLayout::Millimeter) - before;
  constexpr double rounding = 0.2;  // mm: smaller changes come from rounding in the dialog
  if (std::max({std::abs(change.left()), std::abs(change.top()), std::abs(change.right()), std::abs(change.bottom())}) >
      rounding) {
    AreMarginsChosen() = true;
    return;
  }
  Layout().setUnits(QPageLayout::Millimeter);
  Layout().setMargins(former);
}

void SetPageLandscape(bool landscape) {
  Layout().setOrientation(landscape ? QPageLayout::Landscape : QPageLayout::Portrait);
}

void SetPaperSize(PaperSize size) {
  Layout().setPageSize(QPageSize(size == PaperSize::Letter ? QPageSize::Letter : QPageSize::A4));
}

CSize GetPrintableSize(double dpi, const std::optional<PageMargins>& own) {
  return GetPaintedSize(GetLayoutOfJob(own), dpi);
}

PageSheet GetPageSheet(const std::optional<PageMargins>& own) {
  const QPageLayout layout = GetLayoutOfJob(own);
  const QRectF sheet = layout.fullRect(QPageLayout::Millimeter);
  const QMarginsF margins = layout.margins(QPageLayout::Millimeter);
  return {sheet.width(), sheet.height(), {margins.left(), margins.top(), margins.right(), margins.bottom()}};
}
