#pragma once
#include <QColor>

class QApplication;
// Sets the look that all programs share.
void ApplyStyle(QApplication& application);
QColor IconColor();
