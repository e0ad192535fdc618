#include <QPaintEngine>
#include <QPainter>

#include "platform/ui/driver/RandomUser.h"
#include "platform/ui/qt/Toolkit.h"

namespace {

class TextCollector : public QPaintEngine {
 public:
  TextCollector() : QPaintEngine(AllFeatures) {}
  bool begin(QPaintDevice*) override { return true; }
  bool end() override { return true; }
  Type type() const override { return User; }
  void updateState(const QPaintEngineState&) override {}
  void drawPath(const QPainterPath&) override {}
  void drawPixmap(const QRectF&, const QPixmap&, const QRectF&) override {}
  void drawImage(const QRectF&, const QImage&, const QRectF&, Qt::ImageConversionFlags) override {}
  void drawPolygon(const QPointF*, int, PolygonDrawMode) override {}
  void drawPolygon(const QPoint*, int, PolygonDrawMode) override {}
  void drawTextItem(const QPointF&, const QTextItem& item) override { text += S(item.text()) + "\n"; }
  std::string text;
};

class TextDevice : public QPaintDevice {
 public:
  explicit TextDevice(const QWidget& like) : like_(like) {}
  QPaintEngine* paintEngine() const override { return &collector; }
  mutable TextCollector collector;

 protected:
  int metric(PaintDeviceMetric asked) const override {
    switch (asked) {
      case PdmWidth: return like_.width();
      case PdmHeight: return like_.height();
      case PdmDepth: return like_.depth();
      case PdmDevicePixelRatio: return 1;
      case PdmDevicePixelRatioScaled: return int(devicePixelRatioFScale());
      default: return like_.logicalDpiY();
    }
  }

 private:
  const QWidget& like_;
};

}  // namespace

std::string ReadPaintedText(const CWnd& window) {
  QWidget& widget = *window.GetWidget();
  TextDevice device(widget);
  widget.render(&device);
  return device.collector.text;
}
