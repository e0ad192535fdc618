#pragma once
#include <memory>
#include <vector>

#include "platform/ui/Geometry.h"

class QRegion;

// An area on a grid of whole numbers, put together from polygons.
class CRgn {
 public:
  CRgn();
  // With `winding` all that the outline runs around is inside; else parts that it runs around twice are holes.
  explicit CRgn(const std::vector<CPoint>& outline, bool winding = false);
  ~CRgn();
  CRgn(const CRgn& other);
  CRgn& operator=(const CRgn& other);

  CRgn operator|(const CRgn& other) const;  // either
  CRgn operator&(const CRgn& other) const;  // both
  CRgn operator-(const CRgn& other) const;  // this without the other
  bool operator==(const CRgn& other) const;

  bool IsEmpty() const;
  bool PtInRegion(CPoint point) const;
  CRect GetRgnBox() const;

 private:
  explicit CRgn(const QRegion& region);
  std::unique_ptr<QRegion> region_;
};
