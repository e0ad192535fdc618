#pragma once
#include <string>
#include <vector>

#include "member/model/joist/WSSheathing.h"
#include "member/results/MemberCodes.h"

struct CRuntimeClass;

// The reinforcement of an I-joist next to a cantilever.
struct WReinforcement {
  WReinforcement();

  WSSheathing panel;
  bool iJoistCutoff = false;  // a piece of I-joist instead of panels
  float backSpanLength = 0;   // length on the side of the support away from the cantilever
  float nailSpacing = 0;
  bool onlyIfNeeded = false;
  float nailDiameter = 0;
  ReinforcementKind kind = ReinforcementKind::None;

  bool Differs(const WReinforcement& other) const;  // true if the user's choices differ

  // Return the kinds and thicknesses that the form offers. A piece of I-joist is attached to
  // one side and has no thickness to choose.
  std::vector<ReinforcementKind> GetOfferedKinds() const;
  std::vector<int> GetOfferedThicknesses() const;  // indices into WSSheathing::Thicknesses
  // Sets `kind` to the choice of the user: for example, panels on one side of the joist or on both. If a piece of
  // I-joist is used instead of panels, either of these choices gives the kind IJoist.
  void TakeKind(ReinforcementKind chosen);
  float GetLeastBackSpanLength() const;
  std::string RaiseBackSpanLength();  // to the minimum; returns a message if it was less

  static const CRuntimeClass& Class();
  void Serialize(CArchive& archive);
};
