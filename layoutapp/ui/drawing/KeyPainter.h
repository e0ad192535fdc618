#pragma once
// Arranges and draws the texts above or below a drawing.
#include <string>
#include <vector>

#include "common/ui/ModelWindow.h"
#include "layoutapp/drawing/ShownShapes.h"
#include "platform/ui/DC.h"

class KeyPainter {
 public:
  KeyPainter(CDC& dc, const ShownKey& key, double width);  // uses the font of `dc`; `key` must outlive the painter
  double GetHeight() const { return height_; }             // 0: the key is empty
  void Draw(CPoint corner) const;                          // `corner`: the upper left corner of the key

 private:
  struct Placed {
    const KeyEntry* entry;
    std::string line;  // one line of the text, which is broken at the width of the drawing
    bool isFirst;
    CSize place;  // distance from the corner of the key
  };
  struct Broken {
    std::vector<std::string> lines;
    double width = 0;  // width of the lines and the sign before them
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
