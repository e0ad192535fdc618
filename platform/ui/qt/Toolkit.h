#pragma once
// For the sources of platform/ui only: what stands between the layer and Qt.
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

// The one application object of Qt, made at first use.
QApplication& Toolkit();

// An icon of the set, in the colours of the palette; a file when the name is a path; empty when there is none.
QIcon FindIcon(std::string_view name);

// Distances that follow the font: half a line between things, a character's width.
int LineUnit(const QWidget* widget, double lines);
int CharacterUnit(const QWidget* widget, double characters);

// The window that speaks for a widget, or null.
CWnd* WindowOf(const QWidget* widget);
void SetWindowOf(QWidget* widget, CWnd* window);

// The widget behind a control.
template <class T>
T& As(const CWnd* control) {
  return *static_cast<T*>(control->GetWidget());
}

std::string TextOf(const QWidget* widget);
void SetTextOf(QWidget* widget, const QString& text);
