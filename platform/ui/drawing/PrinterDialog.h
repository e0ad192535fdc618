#pragma once
// The dialogs of Qt that choose a printer and its paper.
#include <QPageLayout>

class QPrinter;
class QWidget;
struct CPrintInfo;

// Gives a printer the chosen paper, orientation and margins, as far as it can print there.
void LayOutPages(QPrinter& printer, const QPageLayout& chosen);

// Lets the user choose the printer, or a file, and the pages. They have the chosen layout, unless the user confirms
// another one in the properties of the printer. Returns false if the user cancels.
bool ChoosePrinter(QPrinter& printer, const CPrintInfo& info, const QPageLayout& chosen, QWidget* owner);

// Accepts a comma as well as a point as the decimal mark of all numbers in a dialog. Qt would skip the mark that isn't
// usual in the language of the system, and take 25.4 for 254.
void AcceptBothDecimalMarks(QWidget& dialog);
