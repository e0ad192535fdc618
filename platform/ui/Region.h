#pragma once
#include <memory>
#include <vector>

#include "platform/ui/Geometry.h"

class QRegion;

// An area on a grid of whole numbers, made from polygons.
class CRgn {
 public:
  CRgn();
  // With `winding`, everything that the outline encloses is inside. Otherwise, parts that it encloses twice are holes.
  explicit CRgn(const std::vector<CPoint>& outline, bool winding = false);
  ~CRgn();
  CRgn(const CRgn& other);
  CRgn& operator=(const CRgn& other);

  CRgn operator|(const CRgn& other) const;  // what is in either area
  CRgn operator&(const CRgn& other) const;  // what is in both areas
  CRgn operator-(const CRgn& other) const;  // what is only in this area
  bool operator==(const CRgn& other) const;

  bool IsEmpty() const;
  bool PtInRegion(CPoint point) const;
  CRect GetRgnBox() const;

 private:
  explicit CRgn(const QRegion& region);
  std::unique_ptr<QRegion> region_;
};
