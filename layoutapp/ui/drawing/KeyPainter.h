#pragma once
// Lays out what stands above or below a drawing, and paints it.
#include <string>
#include <vector>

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
    std::string line;  // of its text, which breaks where it is longer than the drawing is wide
    bool isFirst;
    CSize place;  // from the corner
  };
  struct Broken {
    std::vector<std::string> lines;
    double width = 0;  // with the sign
  };
  Broken Break(const KeyEntry& entry) const;
  void Place(const KeyEntry& entry, const Broken& text, CSize place);
  void PlaceInRow(const KeyBlock& block);
  void PlaceColumns(const ShownKey& key, size_t first, size_t last);
  void DrawSign(const KeyEntry& entry, CPoint corner) const;

  CDC& dc_;
  const double width_, line_, pitch_;
  double height_ = 0;
  std::vector<Placed> placed_;
};
