#pragma once
#include <string>
#include <vector>

#include "member/model/joist/WSSheathing.h"
#include "member/results/MemberCodes.h"

struct CRuntimeClass;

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

  bool Differs(const WReinforcement& other) const;  // in what the user chose

  // The rules of its form. A piece of I-joist lies on one side and has no thickness.
  std::vector<ReinforcementKind> GetOfferedKinds() const;
  std::vector<int> GetOfferedThicknesses() const;  // indices into WSSheathing::Thicknesses
  void TakeKind(ReinforcementKind chosen);         // of a piece of I-joist every side is the same
  float GetLeastBackSpanLength() const;
  std::string RaiseBackSpanLength();  // to the least; says so when it was less

  static const CRuntimeClass& Class();
  void Serialize(CArchive& archive);
};
