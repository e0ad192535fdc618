#include "platform/ui/driver/Pictures.h"

#include <QImage>

#include "platform/core/Errors.h"
#include "platform/ui/qt/Toolkit.h"

namespace {

constexpr int square = 10;   // side in pixels of the squares whose average grey values are compared
constexpr int visible = 60;  // smallest difference between two grey values (0 to 255) that counts

QImage Load(const std::string& path) {
  const QImage picture(Q(path));
  if (picture.isNull()) throw SuiteError("Cannot read " + path);
  return picture.convertToFormat(QImage::Format_Grayscale8);
}

}  // namespace

double ComparePictures(const std::string& first, const std::string& second, int margin) {
  const QImage one = Load(first), whole = Load(second);
  const QImage other = whole.copy(whole.rect().adjusted(margin, margin, -margin, -margin));
  const QSize size = one.size() / square;
  const auto small = [&](const QImage& picture) {
    return picture.scaled(size, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
  };
  const QImage a = small(one), b = small(other);
  int different = 0;
  for (int y = 0; y < size.height(); ++y)
    for (int x = 0; x < size.width(); ++x) different += std::abs(qGray(a.pixel(x, y)) - qGray(b.pixel(x, y))) > visible;
  return double(different) / (size.width() * size.height());
}
