#pragma once
// Lays out what stands above or below a drawing, and paints it.
#include "common/ui/ModelWindow.h"
#include "layoutapp/drawing/ShownShapes.h"
#include "platform/ui/DC.h"

class KeyPainter {
 public:
  KeyPainter(CDC& dc, const ShownKey& key, double width);  // with the font of the context; the key must outlive it
  double GetHeight() const { return height_; }             // 0 for an empty one
  void Draw(CPoint corner) const;                          // the upper left one

 private:
  struct Placed {
    const KeyEntry* entry;
    CSize place;  // from the corner
  };
  double GetWidth(const KeyEntry& entry) const;
  void PlaceInRow(const KeyBlock& block);
  void PlaceColumns(const ShownKey& key, size_t first, size_t last);
  void DrawSign(const KeyEntry& entry, CPoint corner) const;

  CDC& dc_;
  const double width_, line_, pitch_;
  double height_ = 0;
  std::vector<Placed> placed_;
};
