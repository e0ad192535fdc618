#pragma once
#include <array>

#include "member/results/MemberCodes.h"

class CArchive;

// A panel on joists: subfloor, overlay or reinforcement.
struct WSSheathing {
  int kind = -1;            // Canada: CSP plywood, DFP plywood, OSB; US: plywood, plywood floor, OSB, OSB floor
  int thicknessIndex = -1;  // index in Thicknesses
  float thickness = 0;
  PanelAttachment attachment = PanelAttachment::NotSet;
  bool structural1 = false;
  int plies = -1;
  float compositeAction = 0;

  static constexpr std::array<float, 12> Thicknesses{12.0f, 12.5f, 15.0f, 15.5f, 18.0f, 18.5f,
                                                     20.5f, 22.0f, 22.5f, 25.5f, 28.5f, 31.5f};  // mm
  static float GetStandardThickness(int index);  // in stored units; 0 if the list has no such index
  void SetThicknessIndex(int index);

  bool operator==(const WSSheathing&) const = default;
  void Serialize(CArchive& archive);
};
