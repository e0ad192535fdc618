#pragma once
#include <array>

#include "member/MemberCodes.h"
#include "member/WSSheathing.h"

struct CRuntimeClass;

enum class ReinforcementKind : int {
  None = 0, PanelSidesUnknown = 1, PanelOneSide = 2, PanelTwoSides = 3, PanelOneSide24 = 4, PanelTwoSides24 = 5, IJoist = 6
};

// What strengthens an I-joist beside a cantilever.
struct WReinforcement {
  WReinforcement();

  WSSheathing panel;
  bool iJoistCutoff = false;  // a piece of I-joist instead of panels
  float backSpanLength = 0;   // on the other side of the support
  float nailSpacing = 0;
  bool onlyIfNeeded = false;
  float nailDiameter = 0;
  ReinforcementKind kind = ReinforcementKind::None;

  // Found by the design, by support.
  std::array<ReinforcementKind, MaxSupports> supportKinds{};
  std::array<int, MaxSupports> sides{};  // where it may lie: 0 nowhere, -1 left, 1 right, 2 both
  std::array<int, MaxSupports> thicknessIndices;

  static const CRuntimeClass& Class();
  void Serialize(CArchive& archive);
};
