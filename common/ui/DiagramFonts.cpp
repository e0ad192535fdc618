#include "common/ui/DiagramFonts.h"

#include "common/settings/FormatSettings.h"

CFont GetFontDescription(FontKind kind, double points) {
  return {.face = kind == FontKind::Diagram ? "Arial" : "Courier New", .points = points};
}

int GetFontPointSize(const WFormatSettings& format, FontKind kind, bool printing) {
  return format.GetFontSize(kind == FontKind::Results ? WFormatSettings::Results : WFormatSettings::Diagrams,
                            printing ? WFormatSettings::Printer : WFormatSettings::Screen);
}

CFont CreateMFont(const CDC& dc, const WFormatSettings& format, FontKind kind) {
  return GetFontDescription(kind, GetFontPointSize(format, kind, dc.IsPrinting()));
}
