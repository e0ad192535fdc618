#pragma once
// The fonts of diagrams and result texts, in the sizes that the format settings give for screen and paper.
#include "platform/ui/DC.h"

struct WFormatSettings;

enum class FontKind { DiagramFixed = 0, Diagram = 1, Results = 2 };

CFont GetFontDescription(FontKind kind, double points = 10);
int GetFontPointSize(const WFormatSettings& format, FontKind kind, bool printing);
CFont CreateMFont(const CDC& dc, const WFormatSettings& format, FontKind kind);
