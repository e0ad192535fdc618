#pragma once
// Only for the sources of platform/ui: functions that connect the classes there with Qt.
#include <QApplication>
#include <QIcon>
#include <QPointer>
#include <QString>
#include <QWidget>
#include <memory>
#include <string>
#include <string_view>

#include "platform/ui/Geometry.h"
#include "platform/ui/Wnd.h"

inline QString Q(std::string_view text) {
  return QString::fromUtf8(text.data(), qsizetype(text.size()));
}
inline std::string S(const QString& text) {
  return text.toStdString();
}

// Returns Qt's only application object, which is created at the first call.
QApplication& Toolkit();

// Returns an icon of the set, in the colours of the palette. `name` may be the path of a file. Empty if there is none.
QIcon FindIcon(std::string_view name);

// Return the height of so many lines, and the width of so many characters, in pixels and in the font of the widget.
int LineUnit(const QWidget* widget, double lines);
int CharacterUnit(const QWidget* widget, double characters);

// Returns the window object of a widget, or null.
CWnd* WindowOf(const QWidget* widget);
void SetWindowOf(QWidget* widget, CWnd* window);

// Returns the widget of a control.
template <class T>
T& As(const CWnd* control) {
  return *static_cast<T*>(control->GetWidget());
}

std::string TextOf(const QWidget* widget);
void SetTextOf(QWidget* widget, const QString& text);
