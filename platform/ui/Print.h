#pragma once
#include <optional>
#include <string>

#include "platform/ui/Geometry.h"

class CView;

// The margins around the printed part of a page, in millimetres.
struct PageMargins {
  double left = 0, top = 0, right = 0, bottom = 0;
};

// One print job, from its start to its last page.
struct CPrintInfo {
  int currentPage = 1;
  int lastPage = 1;      // number of the last page; the view sets this while it prepares or begins the job
  CRect drawRect = {};   // part of the page that the view may use, in pixels; a page header makes it smaller
  bool preview = false;  // the job starts with a preview on the screen
  int previewPages = 1;  // 2: the preview starts with two pages side by side
  bool direct = false;   // prints without the dialog
  std::optional<PageMargins> margins = {};  // margins of this job, until the user chooses some in the page setup
};

// Print a view, show a preview of it, or save it as a PDF file. False if the user cancelled, or if it
// failed; the user has then got a message.
bool PrintView(CView& view, bool direct = false);
bool PreviewView(CView& view);
bool SaveViewAsPdf(CView& view, const std::string& path);

// Lets the user choose paper, margins and orientation for all print jobs. `own`: margins of a job, as in CPrintInfo.
void ChoosePageSetup(bool inInches = false, const std::optional<PageMargins>& own = {});
void SetPageLandscape(bool landscape);
enum class PaperSize { Letter, A4 };
void SetPaperSize(PaperSize size);
// Returns the size of the page inside the margins. It is used to count the pages before a job begins.
CSize GetPrintableSize(double dpi, const std::optional<PageMargins>& own = {});
// The chosen paper, as it lies in front of the reader, in millimetres.
struct PageSheet {
  double width = 0, height = 0;
  PageMargins margins;
};
PageSheet GetPageSheet(const std::optional<PageMargins>& own = {});
