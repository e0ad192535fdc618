#pragma once
#include <optional>
#include <string>

#include "platform/ui/Geometry.h"

class CView;

// Around the printed part of a page, in millimetres.
struct PageMargins {
  double left = 0, top = 0, right = 0, bottom = 0;
};

// One print job, from its start to its last page.
struct CPrintInfo {
  int currentPage = 1;
  int lastPage = 1;        // set it while preparing, or while measuring at the start of the job
  CRect drawRect = {};     // pixels of the page that the view may use; a page header takes its part away
  bool preview = false;    // on the screen first
  int previewPages = 1;    // 2: it begins with two pages side by side
  bool direct = false;     // without the dialog
  std::string title = {};  // of the job; empty: that of the document
  std::optional<PageMargins> margins = {};  // of its own, until the user chooses some in the page setup
};

// The same painting on paper, in the preview and in a file. False when the user went back or it failed, which he was
// told.
bool PrintView(CView& view, bool direct = false);
bool PreviewView(CView& view);
bool SaveViewAsPdf(CView& view, const std::string& path);

// Paper, margins and direction, for all jobs of the program. `own`: margins of a job as in CPrintInfo.
void ChoosePageSetup(bool inInches = false, const std::optional<PageMargins>& own = {});
void SetPageLandscape(bool landscape);
enum class PaperSize { Letter, A4 };
void SetPaperSize(PaperSize size);
// Inside the margins, to count pages before a job begins.
CSize GetPrintableSize(double dpi, const std::optional<PageMargins>& own = {});
