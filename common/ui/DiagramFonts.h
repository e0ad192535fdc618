#pragma once
// The fonts of diagrams and result texts. The format settings define their sizes for screen and printer.
#include "platform/ui/DC.h"

struct WFormatSettings;

enum class FontKind { DiagramFixed = 0, Diagram = 1, Results = 2 };

CFont GetFontDescription(FontKind kind, double points = 10);
int GetFontPointSize(const WFormatSettings& format, FontKind kind, bool printing);
CFont CreateMFont(const CDC& dc, const WFormatSettings& format, FontKind kind);
