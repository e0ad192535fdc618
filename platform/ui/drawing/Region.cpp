#include "platform/ui/Region.h"

#include <QPolygon>
#include <QRegion>
#include <cmath>

namespace {

QPoint Cell(CPoint point) {
  return {int(std::floor(point.x)), int(std::floor(point.y))};
}

}  // namespace

CRgn::CRgn() : region_(std::make_unique<QRegion>()) {}
CRgn::CRgn(const std::vector<CPoint>& outline, bool winding) {
  QPolygon polygon;
  for (const CPoint& corner : outline) polygon << QPoint(int(std::lround(corner.x)), int(std::lround(corner.y)));
  region_ = std::make_unique<QRegion>(polygon, winding ? Qt::WindingFill : Qt::OddEvenFill);
}
CRgn::CRgn(const QRegion& region) : region_(std::make_unique<QRegion>(region)) {}
CRgn::~CRgn() = default;
CRgn::CRgn(const CRgn& other) : CRgn(*other.region_) {}
CRgn& CRgn::operator=(const CRgn& other) {
  *region_ = *other.region_;
  return *this;
}

CRgn CRgn::operator|(const CRgn& other) const {
  return CRgn(region_->united(*other.region_));
}
CRgn CRgn::operator&(const CRgn& other) const {
  return CRgn(region_->intersected(*other.region_));
}
CRgn CRgn::operator-(const CRgn& other) const {
  return CRgn(region_->subtracted(*other.region_));
}
bool CRgn::operator==(const CRgn& other) const {
  return *region_ == *other.region_;
}

bool CRgn::IsEmpty() const {
  return region_->isEmpty();
}
bool CRgn::PtInRegion(CPoint point) const {
  return region_->contains(Cell(point));
}
CRect CRgn::GetRgnBox() const {
  const QRect box = region_->boundingRect();
  return {CPoint(box.x(), box.y()), CSize(box.width(), box.height())};
}
