#pragma once
// A sketch of the member's section between the check boxes for its sides. It marks the sides that are exposed to fire.
#include <array>

#include "platform/ui/Wnd.h"

class WMember;

class ExposedSidesSketch : public CWnd {
 public:
  void Show(const WMember& member);

 protected:
  void OnPaint(CDC& dc) override;

 private:
  std::array<bool, 4> exposed_{};  // indexed by FireSide
  bool flat_ = false;
};
