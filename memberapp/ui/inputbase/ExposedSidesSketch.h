#pragma once
// The section between the check boxes of its sides, with those that burn marked.
#include <array>

#include "platform/ui/Wnd.h"

class WMember;

class ExposedSidesSketch : public CWnd {
 public:
  void Show(const WMember& member);

 protected:
  void OnPaint(CDC& dc) override;

 private:
  std::array<bool, 4> exposed_{};  // by FireSide
  bool flat_ = false;
};
