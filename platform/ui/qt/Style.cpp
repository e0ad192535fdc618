#include "platform/ui/qt/Style.h"

#include <QAbstractItemView>
#include <QApplication>
#include <QComboBox>
#include <QFontDatabase>
#include <QPainter>
#include <QPainterPath>
#include <QProxyStyle>
#include <QStyleFactory>
#include <QStyleOption>
#include <QTabBar>
#include <QToolBar>

namespace {

const QColor paper(0xffffff), panel(0xf5f6f8), bar(0xfbfcfd), ink(0x1f2933), quiet(0x6b7684), faint(0x9aa5b1);
const QColor rule(0xdde1e7), edge(0xb9c1cb), hover(0xeef3f8), pressed(0xdfe8f1), stripe(0xf8f9fb);
const QColor accent(0x1f6fb2), accentDark(0x185a92), chosen(0xd3e5f5);

QPalette Colours() {
  QPalette colours{panel, panel};
  colours.setColor(QPalette::Base, paper);
  colours.setColor(QPalette::AlternateBase, stripe);
  colours.setColor(QPalette::Highlight, chosen);
  colours.setColor(QPalette::HighlightedText, ink);
  colours.setColor(QPalette::Inactive, QPalette::Highlight, QColor(0xe4e9ef));
  colours.setColor(QPalette::Link, accent);
  colours.setColor(QPalette::ToolTipBase, ink);
  colours.setColor(QPalette::ToolTipText, paper);
  colours.setColor(QPalette::PlaceholderText, faint);
  for (QPalette::ColorRole role : {QPalette::WindowText, QPalette::Text, QPalette::ButtonText}) {
    colours.setColor(role, ink);
    colours.setColor(QPalette::Disabled, role, faint);
  }
  colours.setColor(QPalette::Disabled, QPalette::Base, panel);
  return colours;
}

struct Look {
  explicit Look(const QStyleOption& option)
      : enabled(option.state & QStyle::State_Enabled),
        focused(enabled && option.state & QStyle::State_HasFocus),
        hovered(enabled && option.state & QStyle::State_MouseOver),
        down(enabled && option.state & QStyle::State_Sunken),
        on(option.state & QStyle::State_On) {}
  bool enabled, focused, hovered, down, on;
};

// Draws a box with round corners and a thin line around it. Without a colour for the line, there is none.
void Box(QPainter& painter, const QRect& area, const QColor& fill, const QColor& line, double radius = 3.5) {
  painter.save();
  painter.setRenderHint(QPainter::Antialiasing);
  painter.setPen(line.isValid() ? QPen(line, 1) : QPen(Qt::NoPen));
  painter.setBrush(fill.isValid() ? QBrush(fill) : QBrush(Qt::NoBrush));
  const double inset = line.isValid() ? 0.5 : 0;
  painter.drawRoundedRect(QRectF(area).adjusted(inset, inset, -inset, -inset), radius, radius);
  painter.restore();
}

void Field(QPainter& painter, const QRect& area, const Look& state, bool readOnly = false) {
  Box(painter, area, state.enabled && !readOnly ? paper : panel, state.focused ? accent : state.enabled ? edge : rule);
  if (state.focused)
    Box(painter, area.adjusted(1, 1, -1, -1), {}, QColor(accent.red(), accent.green(), accent.blue(), 90), 2.5);
}

// Draws an arrow head that points down, turned to the left by so many degrees.
void Chevron(QPainter& painter, const QStyleOption& option, const QRectF& area, double turned = 0) {
  const double half = std::min(option.fontMetrics.height() / 4.0, area.height() / 3);
  painter.save();
  painter.setRenderHint(QPainter::Antialiasing);
  painter.translate(area.center());
  painter.rotate(-turned);
  painter.setPen(QPen(option.state & QStyle::State_Enabled ? quiet : faint, std::max(1.3, half / 3), Qt::SolidLine,
                      Qt::RoundCap, Qt::RoundJoin));
  painter.drawPolyline(QPolygonF{{-half, -half / 2}, {0, half / 2}, {half, -half / 2}});
  painter.restore();
}

// Returns the icon of a message box.
QIcon Sign(const QColor& color, const QString& sign) {
  constexpr int side = 128;
  QPixmap drawn(side, side);
  drawn.fill(Qt::transparent);
  QPainter painter(&drawn);
  Box(painter, drawn.rect().adjusted(4, 4, -4, -4), color, {}, side / 2.0);
  QFont font = QApplication::font();
  font.setPixelSize(side * 2 / 3);
  font.setBold(true);
  painter.setFont(font);
  painter.setPen(paper);
  painter.drawText(drawn.rect(), Qt::AlignCenter, sign);
  return QIcon(drawn);
}

class SuiteStyle : public QProxyStyle {
 public:
  SuiteStyle() : QProxyStyle(QStyleFactory::create("Fusion")) {}

  // The colours of an icon have a meaning, so a selected row must not change them.
  QPixmap generatedIconPixmap(QIcon::Mode mode, const QPixmap& pixmap, const QStyleOption* option) const override {
    return mode == QIcon::Selected ? pixmap : QProxyStyle::generatedIconPixmap(mode, pixmap, option);
  }

  QIcon standardIcon(StandardPixmap icon, const QStyleOption* option, const QWidget* widget) const override {
    switch (icon) {
      case SP_MessageBoxInformation: return Sign(accent, "i");
      case SP_MessageBoxQuestion: return Sign(accent, "?");
      case SP_MessageBoxWarning: return Sign(QColor(0xd08700), "!");
      case SP_MessageBoxCritical: return Sign(QColor(0xc43131), "!");
      default: return QProxyStyle::standardIcon(icon, option, widget);
    }
  }

  int styleHint(StyleHint hint, const QStyleOption* option, const QWidget* widget,
                QStyleHintReturn* data) const override {
    switch (hint) {
      case SH_EtchDisabledText: return 0;
      case SH_UnderlineShortcut: return 1;
      case SH_ComboBox_Popup: return 0;
      case SH_DialogButtonBox_ButtonsHaveIcons: return 0;
      case SH_ToolTip_WakeUpDelay: return 500;
      case SH_ItemView_ShowDecorationSelected: return 1;
      default: return QProxyStyle::styleHint(hint, option, widget, data);
    }
  }

  // Returns the sizes of check boxes, icons, scroll bars and gaps. They depend on the
  // font, so that they fit the text next to them.
  int pixelMetric(PixelMetric metric, const QStyleOption* option, const QWidget* widget) const override {
    const int line = widget ? widget->fontMetrics().height() : QFontMetrics(QApplication::font()).height();
    switch (metric) {
      case PM_IndicatorWidth:
      case PM_IndicatorHeight:
      case PM_ExclusiveIndicatorWidth:
      case PM_ExclusiveIndicatorHeight: return line * 9 / 10 | 1;
      case PM_CheckBoxLabelSpacing:
      case PM_RadioButtonLabelSpacing: return line / 2;
      case PM_ScrollBarExtent: return std::max(12, line * 3 / 4);
      case PM_ScrollBarSliderMin: return line * 2;
      case PM_HeaderMargin:
      case PM_FocusFrameHMargin: return line / 3;  // aligns the texts of a list with their titles
      case PM_TabBarTabHSpace: return line * 3 / 2;
      case PM_TabBarTabVSpace: return line * 3 / 4;
      case PM_TabBarTabShiftVertical: return 0;
      case PM_TabCloseIndicatorWidth:
      case PM_TabCloseIndicatorHeight: return line;
      case PM_MessageBoxIconSize: return line * 5 / 2;
      case PM_SmallIconSize:
      case PM_ButtonIconSize: return line;
      case PM_ToolBarIconSize: return line * 5 / 4;
      case PM_ToolBarItemMargin: return line / 5;
      case PM_ToolBarItemSpacing: return 2;
      case PM_ToolBarFrameWidth: return 1;
      case PM_ButtonShiftHorizontal:
      case PM_ButtonShiftVertical: return 0;
      case PM_DefaultFrameWidth: return widget && widget->inherits("QMenu") ? 4 : 1;
      default: return QProxyStyle::pixelMetric(metric, option, widget);
    }
  }

  QSize sizeFromContents(ContentsType type, const QStyleOption* option, const QSize& contents,
                         const QWidget* widget) const override {
    QSize size = QProxyStyle::sizeFromContents(type, option, contents, widget);
    const int line = option ? option->fontMetrics.height() : 16;
    switch (type) {
      // Controls in one row have the same height.
      case CT_LineEdit:
      case CT_ComboBox:
      case CT_PushButton: size.setHeight(std::max(line * 17 / 10, contents.height() + 4)); break;
      case CT_ItemViewItem: size.setHeight(std::max(size.height(), line * 15 / 10)); break;
      case CT_MenuItem: {
        const auto* item = qstyleoption_cast<const QStyleOptionMenuItem*>(option);
        if (item && item->menuItemType != QStyleOptionMenuItem::Separator)
          size = QSize(size.width() + line, std::max(size.height(), line * 17 / 10));
        break;
      }
      case CT_MenuBarItem: size += QSize(line / 2, line / 3); break;
      default: break;
    }
    if (type == CT_PushButton) size.rwidth() += line / 2;
    return size;
  }

  void drawPrimitive(PrimitiveElement element, const QStyleOption* option, QPainter* painter,
                     const QWidget* widget) const override {
    const Look state(*option);
    const QRect& area = option->rect;
    switch (element) {
      case PE_PanelLineEdit: {
        const auto* frame = qstyleoption_cast<const QStyleOptionFrame*>(option);
        const bool inside = widget && (qobject_cast<const QComboBox*>(widget->parentWidget()));
        if (inside) return;
        if (frame && frame->lineWidth > 0) return Field(*painter, area, state, option->state & State_ReadOnly);
        painter->fillRect(area, paper);  // a cell of a list that is being edited
        return;
      }
      case PE_FrameLineEdit: return;
      case PE_Frame: {
        if (widget && widget->inherits("QComboBoxPrivateContainer")) break;
        // Fills the area with the colour of the frame, then all but its edge with that of the background. At 150 %, a
        // line of one pixel would fall between the pixels of the screen.
        painter->fillRect(area, state.focused ? accent : edge);
        return painter->fillRect(area.adjusted(1, 1, -1, -1), option->palette.base());
      }
      case PE_PanelButtonCommand: return DrawButton(*option, *painter);
      case PE_FrameDefaultButton: return;
      case PE_PanelButtonTool:
        if (state.down || state.on) return Box(*painter, area, pressed, state.on ? accent : QColor());
        if (state.hovered || !(option->state & State_AutoRaise)) Box(*painter, area, hover, {});
        return;
      case PE_FrameFocusRect:
        if (!widget || qobject_cast<const QAbstractItemView*>(widget) || !(option->state & State_KeyboardFocusChange))
          return;
        return Box(*painter, area, {}, accent);
      case PE_IndicatorCheckBox:
      case PE_IndicatorItemViewItemCheck: return DrawCheck(*option, *painter);
      case PE_IndicatorRadioButton: return DrawRadio(*option, *painter);
      case PE_FrameGroupBox: return Box(*painter, area, QColor(255, 255, 255, 150), rule, 5);
      case PE_FrameTabWidget: return Box(*painter, area, paper, rule, 5);
      case PE_FrameTabBarBase:
        painter->setPen(rule);
        painter->drawLine(area.bottomLeft(), area.bottomRight());
        return;
      case PE_IndicatorArrowDown: return Chevron(*painter, *option, area);
      case PE_IndicatorArrowRight: return Chevron(*painter, *option, area, 90);
      case PE_IndicatorArrowUp: return Chevron(*painter, *option, area, 180);
      case PE_IndicatorArrowLeft: return Chevron(*painter, *option, area, 270);
      case PE_IndicatorTabClose: return DrawClose(*option, *painter);
      case PE_FrameStatusBarItem: return;
      case PE_PanelMenu:
        painter->fillRect(area, paper);
        painter->setPen(edge);
        painter->drawRect(area.adjusted(0, 0, -1, -1));
        return;
      case PE_FrameMenu: return;
      case PE_FrameWindow:
        painter->setPen(rule);
        painter->setBrush(Qt::NoBrush);
        painter->drawRect(area.adjusted(0, 0, -1, -1));
        return;
      case PE_PanelStatusBar:
      case PE_PanelMenuBar: return;
      default: break;
    }
    QProxyStyle::drawPrimitive(element, option, painter, widget);
  }

  void drawControl(ControlElement element, const QStyleOption* option, QPainter* painter,
                   const QWidget* widget) const override {
    const QRect& area = option->rect;
    switch (element) {
      case CE_PushButtonLabel: {
        const auto* button = qstyleoption_cast<const QStyleOptionButton*>(option);
        if (!button || !IsDefault(*button)) break;
        QStyleOptionButton light = *button;
        light.palette.setColor(QPalette::ButtonText, paper);
        return QProxyStyle::drawControl(element, &light, painter, widget);
      }
      case CE_TabBarTabShape: return DrawTab(*option, *painter);
      case CE_HeaderSection:
      case CE_HeaderEmptyArea:
        painter->fillRect(area, panel);
        painter->setPen(rule);
        painter->drawLine(area.bottomLeft(), area.bottomRight());
        if (const auto* header = qstyleoption_cast<const QStyleOptionHeader*>(option);
            header &&
            (header->position == QStyleOptionHeader::Beginning || header->position == QStyleOptionHeader::Middle))
          painter->drawLine(area.topRight() + QPoint(0, area.height() / 4),
                            area.bottomRight() - QPoint(0, area.height() / 4));
        return;
      case CE_HeaderLabel: {
        const auto* header = qstyleoption_cast<const QStyleOptionHeader*>(option);
        if (!header) break;
        QStyleOptionHeader plain = *header;
        plain.palette.setColor(QPalette::ButtonText, quiet);
        return QProxyStyle::drawControl(element, &plain, painter, widget);
      }
      case CE_ProgressBarGroove: return Box(*painter, Thin(*option), rule, {}, 3);
      case CE_ProgressBarContents: return DrawProgress(*option, *painter);
      case CE_ProgressBarLabel: return;
      case CE_MenuBarEmptyArea: painter->fillRect(area, bar); return;
      case CE_MenuBarItem: {
        painter->fillRect(area, bar);
        const auto* item = qstyleoption_cast<const QStyleOptionMenuItem*>(option);
        const bool active = option->state & (State_Selected | State_Sunken);
        if (active) Box(*painter, area.adjusted(1, 2, -1, -2), pressed, {});
        drawItemText(painter, area, Qt::AlignCenter | Qt::TextShowMnemonic | Qt::TextSingleLine, option->palette,
                     option->state & State_Enabled, item ? item->text : QString(), QPalette::ButtonText);
        return;
      }
      case CE_ToolBar:
        painter->fillRect(area, bar);
        painter->setPen(rule);
        painter->drawLine(area.bottomLeft(), area.bottomRight());
        return;
      case CE_Splitter:
        painter->fillRect(area, panel);
        painter->setPen(rule);
        if (option->state & State_Horizontal) {
          painter->drawLine(area.center().x(), area.top(), area.center().x(), area.bottom());
        } else {
          painter->drawLine(area.left(), area.center().y(), area.right(), area.center().y());
        }
        return;
      default: break;
    }
    QProxyStyle::drawControl(element, option, painter, widget);
  }

  QRect subElementRect(SubElement element, const QStyleOption* option, const QWidget* widget) const override {
    const QRect area = QProxyStyle::subElementRect(element, option, widget);
    const int room = option->fontMetrics.height() / 5;
    return element == SE_LineEditContents ? area.adjusted(room, 0, -room, 0) : area;
  }

  QRect subControlRect(ComplexControl control, const QStyleOptionComplex* option, SubControl part,
                       const QWidget* widget) const override {
    if (control == CC_ScrollBar) return ScrollBarPart(*static_cast<const QStyleOptionSlider*>(option), part, widget);
    if (control == CC_GroupBox) return GroupPart(*static_cast<const QStyleOptionGroupBox*>(option), part);
    const QRect area = QProxyStyle::subControlRect(control, option, part, widget);
    if (control != CC_ComboBox) return area;
    const int line = option->fontMetrics.height(), arrow = option->rect.right() - line * 3 / 2;
    if (part == SC_ComboBoxArrow) return option->rect.adjusted(arrow - option->rect.left(), 0, 0, 0);
    if (part != SC_ComboBoxEditField) return area;
    // The text of a list begins at the same place as that of an edit.
    const bool editable = static_cast<const QStyleOptionComboBox*>(option)->editable;
    return QRect(QPoint(option->rect.left() + (editable ? 1 : 2 + line / 5), area.top()), QPoint(arrow, area.bottom()));
  }

  void drawComplexControl(ComplexControl control, const QStyleOptionComplex* option, QPainter* painter,
                          const QWidget* widget) const override {
    switch (control) {
      case CC_ComboBox: {
        const Look state(*option);
        Field(*painter, option->rect, state);
        const QRect arrow = subControlRect(CC_ComboBox, option, SC_ComboBoxArrow, widget);
        return Chevron(*painter, *option, arrow);
      }
      case CC_ScrollBar: {
        const Look state(*option);
        painter->fillRect(option->rect, panel);
        QRect handle = subControlRect(CC_ScrollBar, option, SC_ScrollBarSlider, widget).adjusted(3, 3, -3, -3);
        if (state.enabled)
          Box(*painter, handle, state.down || state.hovered ? faint : edge, {},
              std::min(handle.width(), handle.height()) / 2.0);
        return;
      }
      case CC_TitleBar: return DrawTitleBar(*static_cast<const QStyleOptionTitleBar*>(option), *painter, widget);
      case CC_GroupBox: return DrawGroup(*static_cast<const QStyleOptionGroupBox*>(option), *painter, widget);
      default: break;
    }
    QProxyStyle::drawComplexControl(control, option, painter, widget);
  }

 private:
  static bool IsDefault(const QStyleOptionButton& button) {
    return button.features & QStyleOptionButton::DefaultButton && button.state & State_Enabled;
  }

  static void DrawButton(const QStyleOption& option, QPainter& painter) {
    const Look state(option);
    const auto* button = qstyleoption_cast<const QStyleOptionButton*>(&option);
    if (button && IsDefault(*button)) {
      Box(painter, option.rect, state.down || state.hovered ? accentDark : accent, accentDark);
    } else {
      Box(painter, option.rect,
          !state.enabled           ? panel
          : state.down || state.on ? pressed
          : state.hovered          ? hover
                                   : paper,
          state.enabled ? edge : rule);
    }
    if (state.focused && option.state & State_KeyboardFocusChange)
      Box(painter, option.rect.adjusted(2, 2, -2, -2), {}, button && IsDefault(*button) ? paper : accent, 2.5);
  }

  static void DrawCheck(const QStyleOption& option, QPainter& painter) {
    const Look state(option);
    const bool half = option.state & State_NoChange, full = state.on || half;
    const QColor fill = full ? (state.enabled ? accent : faint) : state.enabled ? paper : panel;
    Box(painter, option.rect, state.down ? pressed : fill,
        full                             ? fill
        : state.hovered || state.focused ? accent
                                         : edge,
        3);
    if (!full) return;
    const QRectF area = option.rect;
    const double side = area.width();
    painter.save();
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(QPen(paper, std::max(1.6, side / 8), Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
    const auto at = [&](double x, double y) { return QPointF(area.left() + side * x, area.top() + side * y); };
    if (half) {
      painter.drawLine(at(0.27, 0.5), at(0.73, 0.5));
    } else {
      painter.drawPolyline(QPolygonF{at(0.25, 0.52), at(0.43, 0.7), at(0.76, 0.3)});
    }
    painter.restore();
  }

  static void DrawRadio(const QStyleOption& option, QPainter& painter) {
    const Look state(option);
    const double radius = option.rect.width() / 2.0;
    const QColor color = state.enabled ? accent : faint;
    Box(painter, option.rect, state.enabled ? paper : panel,
        state.on                         ? color
        : state.hovered || state.focused ? accent
                                         : edge,
        radius);
    const int inset = int(option.rect.width() * 0.27);
    if (state.on) Box(painter, option.rect.adjusted(inset, inset, -inset, -inset), color, {}, radius);
  }

  static void DrawClose(const QStyleOption& option, QPainter& painter) {
    DrawSign(painter, option.rect, SC_TitleBarCloseButton, Look(option).hovered);
  }

  // Draws the signs to close, minimise, maximise and restore with thin lines.
  static void DrawSign(QPainter& painter, const QRect& button, SubControl sign, bool hovered) {
    if (hovered) Box(painter, button, pressed, {});
    const double side = std::min(button.width(), button.height()) * 0.4;
    QRectF area(0, 0, side, side);
    area.moveCenter(QRectF(button).center());
    painter.save();
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(QPen(quiet, 1.4, Qt::SolidLine, Qt::RoundCap));
    painter.setBrush(Qt::NoBrush);
    if (sign == SC_TitleBarCloseButton) {
      painter.drawLine(area.topLeft(), area.bottomRight());
      painter.drawLine(area.topRight(), area.bottomLeft());
    } else if (sign == SC_TitleBarMinButton) {
      painter.drawLine(area.bottomLeft(), area.bottomRight());
    } else {
      painter.drawRect(area);
    }
    painter.restore();
  }

  // Draws the title bar of a child window.
  void DrawTitleBar(const QStyleOptionTitleBar& option, QPainter& painter, const QWidget* widget) const {
    const bool active = option.titleBarState & Qt::WindowActive;
    painter.fillRect(option.rect, active ? chosen : bar);
    const QRect title =
        option.rect.adjusted(option.fontMetrics.height() / 2, 0, 0, 0)
            .intersected(
                subControlRect(CC_TitleBar, &option, SC_TitleBarLabel, widget).adjusted(-option.rect.width(), 0, 0, 0));
    painter.setPen(active ? ink : quiet);
    painter.drawText(title, Qt::AlignLeft | Qt::AlignVCenter,
                     option.fontMetrics.elidedText(option.text, Qt::ElideRight, title.width()));
    for (const SubControl sign :
         {SC_TitleBarMinButton, SC_TitleBarMaxButton, SC_TitleBarNormalButton, SC_TitleBarCloseButton}) {
      const QRect button = subControlRect(CC_TitleBar, &option, sign, widget);
      if (button.isValid())
        DrawSign(painter, button, sign, option.activeSubControls & sign && option.state & State_MouseOver);
    }
  }

  static void DrawTab(const QStyleOption& option, QPainter& painter) {
    const Look state(option);
    const bool selected = option.state & State_Selected;
    if (state.hovered && !selected) Box(painter, option.rect.adjusted(1, 3, -1, -3), hover, {});
    if (selected)
      painter.fillRect(QRect(option.rect.left() + 4, option.rect.bottom() - 1, option.rect.width() - 8, 2), accent);
  }

  static QRect Thin(const QStyleOption& option) {
    const int height = std::max(6, option.fontMetrics.height() / 3);
    return {option.rect.left(), option.rect.center().y() - height / 2, option.rect.width(), height};
  }
  static void DrawProgress(const QStyleOption& option, QPainter& painter) {
    const auto& bar = static_cast<const QStyleOptionProgressBar&>(option);
    QRect done = Thin(option);
    const double part = double(bar.progress - bar.minimum) / std::max(1, bar.maximum - bar.minimum);
    done.setWidth(int(done.width() * std::clamp(part, 0.0, 1.0)));
    if (done.width() > 3) Box(painter, done, accent, {}, 3);
  }

  // Returns the place of a part of a group box. Its title is inside the frame, above the controls.
  static QRect GroupPart(const QStyleOptionGroupBox& group, SubControl part) {
    const int line = group.fontMetrics.height(), title = group.text.isEmpty() ? 0 : line * 3 / 2;
    switch (part) {
      case SC_GroupBoxLabel:
        return group.rect.adjusted(line * 7 / 10, line * 2 / 5, 0, 0)
            .intersected(QRect(group.rect.left(), group.rect.top(), group.rect.width(), title));
      case SC_GroupBoxContents: return group.rect.adjusted(1, 1 + title, -1, -1);
      case SC_GroupBoxFrame: return group.rect;
      default: return {};
    }
  }

  void DrawGroup(const QStyleOptionGroupBox& option, QPainter& painter, const QWidget* widget) const {
    if (option.subControls & SC_GroupBoxFrame) {
      QStyleOptionFrame frame;
      frame.QStyleOption::operator=(option);
      frame.rect = subControlRect(CC_GroupBox, &option, SC_GroupBoxFrame, widget);
      drawPrimitive(PE_FrameGroupBox, &frame, &painter, widget);
    }
    QRect title = subControlRect(CC_GroupBox, &option, SC_GroupBoxLabel, widget);
    painter.save();
    QFont font = painter.font();
    font.setWeight(QFont::DemiBold);
    painter.setFont(font);
    drawItemText(&painter, title, Qt::TextShowMnemonic | Qt::AlignLeft | Qt::AlignVCenter, option.palette,
                 option.state & State_Enabled, option.text, QPalette::WindowText);
    painter.restore();
  }

  // Returns the place of a part of a scroll bar. It has no arrows at its ends, so the handle uses the whole length.
  QRect ScrollBarPart(const QStyleOptionSlider& bar, SubControl part, const QWidget* widget) const {
    const bool across = bar.orientation == Qt::Horizontal;
    const int length = across ? bar.rect.width() : bar.rect.height();
    const int range = bar.maximum - bar.minimum;
    const int least = pixelMetric(PM_ScrollBarSliderMin, &bar, widget);
    const int handle = range > 0 ? std::clamp(int(double(length) * bar.pageStep / (range + bar.pageStep)),
                                              std::min(least, length), length)
                                 : length;
    const int start =
        sliderPositionFromValue(bar.minimum, bar.maximum, bar.sliderPosition, length - handle, bar.upsideDown);
    const auto piece = [&](int from, int size) {
      const QRect area = across ? QRect(bar.rect.left() + from, bar.rect.top(), size, bar.rect.height())
                                : QRect(bar.rect.left(), bar.rect.top() + from, bar.rect.width(), size);
      return visualRect(bar.direction, bar.rect, area);
    };
    switch (part) {
      case SC_ScrollBarGroove: return bar.rect;
      case SC_ScrollBarSlider: return piece(start, handle);
      case SC_ScrollBarSubPage: return piece(0, start);
      case SC_ScrollBarAddPage: return piece(start + handle, length - start - handle);
      default: return {};
    }
  }
};

}  // namespace

QColor IconColor() {
  return QColor(0x3b4a5a);
}

void ApplyStyle(QApplication& application) {
  application.setStyle(new SuiteStyle);
  application.setPalette(Colours());
  // Digits have the same width, so that numbers above one another can be compared.
  QFont font = application.font();
  font.setFamilies({"Roboto", font.family()});
  application.setFont(font);
}
