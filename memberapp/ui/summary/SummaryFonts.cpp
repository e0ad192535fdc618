#include "memberapp/ui/summary/SummaryFonts.h"

CFont GetSummaryFont(ReportFont kind, double points) {
  switch (kind) {
    case ReportFont::Heading: return {.points = points + 2, .weight = 700};
    case ReportFont::MediumBold: return {.points = points + 1, .weight = 700};
    case ReportFont::Caption: return {.points = points, .weight = 700};
    case ReportFont::Table:  // its letters are wider than those of other fonts
      return {.face = "Courier New", .points = 0.9 * points};
    case ReportFont::Body: break;
  }
  return {.points = points};
}
