#include "platform/ui/qt/Style.h"

#include <QApplication>
#include <QPainter>
#include <QPalette>
#include <QProxyStyle>
#include <QStyleFactory>
#include <QStyleOption>

namespace {

constexpr QRgb Paper = 0xffffff, Panel = 0xf4f5f7, Ink = 0x1f2933, Quiet = 0x8a94a0, Rule = 0xc9ced6, Accent = 0x1f6fb2;

QPalette Colours() {
  QPalette colours{QColor(Panel), QColor(Panel)};
  colours.setColor(QPalette::Base, QColor(Paper));
  colours.setColor(QPalette::AlternateBase, QColor(0xf8f9fb));
  colours.setColor(QPalette::Highlight, QColor(Accent));
  colours.setColor(QPalette::HighlightedText, QColor(Paper));
  colours.setColor(QPalette::Link, QColor(Accent));
  colours.setColor(QPalette::ToolTipBase, QColor(Ink));
  colours.setColor(QPalette::ToolTipText, QColor(Paper));
  colours.setColor(QPalette::PlaceholderText, QColor(Quiet));
  for (QPalette::ColorRole role : {QPalette::WindowText, QPalette::Text, QPalette::ButtonText}) {
    colours.setColor(role, QColor(Ink));
    colours.setColor(QPalette::Disabled, role, QColor(Quiet));
  }
  colours.setColor(QPalette::Disabled, QPalette::Base, QColor(Panel));
  return colours;
}

class SuiteStyle : public QProxyStyle {
 public:
  SuiteStyle() : QProxyStyle(QStyleFactory::create("Fusion")) {}

  int styleHint(StyleHint hint, const QStyleOption* option, const QWidget* widget,
                QStyleHintReturn* data) const override {
    switch (hint) {
      case SH_EtchDisabledText: return 0;
      case SH_UnderlineShortcut: return 1;
      case SH_ComboBox_Popup: return 0;
      case SH_DialogButtonBox_ButtonsHaveIcons: return 0;
      case SH_ToolTip_WakeUpDelay: return 500;
      default: return QProxyStyle::styleHint(hint, option, widget, data);
    }
  }
};

}  // namespace

QColor IconColor() {
  return QColor(0x33475b);
}

void ApplyStyle(QApplication& application) {
  application.setStyle(new SuiteStyle);
  application.setPalette(Colours());
}
