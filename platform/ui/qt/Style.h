#pragma once
#include <QColor>

class QApplication;
// The look that all programs share.
void ApplyStyle(QApplication& application);
QColor IconColor();
