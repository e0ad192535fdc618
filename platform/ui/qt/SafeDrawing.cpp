#include "platform/ui/qt/SafeDrawing.h"

#include <QBuffer>
#include <QImageReader>
#include <QRegularExpression>
#include <QStringConverter>
#include <QXmlStreamReader>
#include <QXmlStreamWriter>
#include <algorithm>

#include "platform/core/Errors.h"
#include "platform/core/Text.h"
#include "platform/core/XmlExcess.h"

namespace {

// Each rule of a style sheet is tried on each part of the drawing: 100 million trials take about ten seconds.
constexpr int64_t MostRules = 1000, MostTrials = 50'000'000, MostParts = 1'000'000;
// Qt compares each colour stop of a gradient with all others, also if the gradient takes them from another one.
constexpr int64_t MostStops = 1000, MostComparedStops = 2'000'000'000;
constexpr int64_t MostPixels = 100'000'000;  // sum for all pictures in a drawing; so many pixels take 400 MB

void RequireAtMost(int64_t count, int64_t most, const char* what) {
  if (count > most) throw SuiteError(Format("The drawing has more than %d %s, which is the limit.", most, what));
}

// Returns the format according to the content. A name or a declared type may be wrong, and Qt would
// also read a drawing or a compressed one.
QByteArray FormatOf(const QByteArray& picture) {
  return picture.startsWith("\x89PNG\r\n\x1A\n")                        ? "png"
         : picture.startsWith("\xFF\xD8\xFF")                           ? "jpeg"
         : picture.startsWith("GIF87a") || picture.startsWith("GIF89a") ? "gif"
                                                                        : "";
}

// Returns the text of a drawing, or an empty one if its encoding is unknown.
QString Decode(const QByteArray& drawing) {
  if (const auto encoding = QStringConverter::encodingForData(drawing, u'<'))
    return QStringDecoder(*encoding).decode(drawing);
  static const QRegularExpression declared(R"(^\s*<\?xml\s[^>]*\sencoding\s*=\s*["']([^"'>]*)["'])");
  const QString start = QString::fromLatin1(drawing.left(1000));
  const QRegularExpressionMatch found = declared.match(start);
  QStringDecoder decoder(found.hasMatch() ? found.captured(1).toLatin1().constData() : "UTF-8");
  return decoder.isValid() ? QString(decoder.decode(drawing)) : QString();
}

class SafeDrawing {
 public:
  explicit SafeDrawing(const QString& drawing) : reader_(drawing), writer_(&safe_) {}

  QByteArray Make() {
    bool isStyle = false;
    while (!reader_.atEnd()) {
      const QXmlStreamReader::TokenType token = reader_.readNext();
      if (reader_.hasError()) return {};
      // Leaves out references to style sheets elsewhere.
      if (token == QXmlStreamReader::ProcessingInstruction) continue;
      if (reader_.isStartElement()) {
        RequireAtMost(++parts_, MostParts, "parts");
        CountStops();
        if (reader_.name() == QLatin1String("image") && !IsImageSafe()) {
          reader_.skipCurrentElement();
          continue;
        }
      }
      if (reader_.isEndElement() && IsGradient()) --openGradients_;
      if (reader_.isStartElement() || reader_.isEndElement())
        isStyle = reader_.isStartElement() && reader_.name() == QLatin1String("style");
      if (isStyle && reader_.isCharacters()) CountRules();
      writer_.writeCurrentToken(reader_);
    }
    RequireAtMost(rules_ * parts_, MostTrials, "parts times style rules");
    RequireAtMost(gradients_ * mostStops_ * mostStops_, MostComparedStops, "comparisons of colour stops");
    return safe_;
  }

 private:
  bool IsGradient() const {
    return reader_.name() == QLatin1String("linearGradient") || reader_.name() == QLatin1String("radialGradient");
  }

  // Counts the colour stops of each gradient. Those of gradients within it count too.
  void CountStops() {
    if (IsGradient()) {
      ++gradients_;
      if (openGradients_++ == 0) stops_ = 0;
    }
    if (reader_.name() != QLatin1String("stop")) return;
    RequireAtMost(++stops_, MostStops, "colour stops in a gradient");
    mostStops_ = std::max(mostStops_, stops_);
  }

  void CountRules() {
    const QStringView text = reader_.text();
    rules_ += std::ranges::count_if(text, [](QChar c) { return c == u'{' || c == u','; });
    RequireAtMost(rules_, MostRules, "style rules");
  }

  bool IsImageSafe() {
    return std::ranges::all_of(reader_.attributes(), [this](const QXmlStreamAttribute& attribute) {
      return attribute.name() != QLatin1String("href") || IsPicture(attribute.value());
    });
  }

  // False for pictures that can't be read. They must be removed, as their data would be taken for a file name.
  bool IsPicture(QStringView address) {
    constexpr QLatin1String mark("base64,");
    const qsizetype start = address.lastIndexOf(mark);
    if (!address.startsWith(QLatin1String("data:")) || start < 0) return false;
    QByteArray data = QByteArray::fromBase64(address.mid(start + mark.size()).toLatin1());
    const QByteArray format = FormatOf(data);
    if (format.isEmpty()) return false;
    QBuffer buffer(&data);
    QImageReader picture(&buffer, format);
    pixels_ += int64_t{picture.size().width()} * picture.size().height();
    RequireAtMost(pixels_, MostPixels, "pixels in its pictures");
    return !picture.read().isNull();
  }

  QXmlStreamReader reader_;
  QByteArray safe_;
  QXmlStreamWriter writer_;
  int64_t parts_ = 0, rules_ = 0, pixels_ = 0;
  int64_t gradients_ = 0, openGradients_ = 0, stops_ = 0, mostStops_ = 0;
};

}  // namespace

QByteArray MakeSafeDrawing(const QByteArray& drawing) {
  constexpr int MostMegabytes = 100;
  RequireAtMost(drawing.size() / (1 << 20), MostMegabytes, "megabytes");
  const QString text = Decode(drawing);
  const std::string excess = FindXmlExcess(text.toStdString(), RepeatedNamespaces::Unlimited);
  if (!excess.empty()) throw SuiteError(excess);
  return SafeDrawing(text).Make();
}
