#pragma once
// What a member of I-joists needs beyond the ordinary member.
#include <array>
#include <string>

#include "member/model/joist/WFloor.h"
#include "member/model/joist/WReinforcement.h"

struct WIJoist {
  WIJoist();  // the choices of the running edition

  std::array<float, MaxSupports> bearingLengths{};  // [0] entered at end supports, [1] at interior ones
  WebStiffeners webStiffeners = WebStiffeners::Unknown;
  std::string floorName;  // floor assembly of the library; empty: the joist's own floor
  WFloor ownFloor;
  bool loadSharing = false, header = false;
  int plies = 1;
  WReinforcement reinforcement;
  int sheathingChoice = 0;          // one firm's edition
  bool reinforcedOpenings = false;  // the member's rectangular openings are reinforced

  // `hasOwnFloor`: the joist carries its floor instead of naming one of the library. Null when that lacks it.
  const WFloor* GetFloor(bool hasOwnFloor) const;

  bool IsSameInput(const WIJoist& other, bool hasOwnFloor) const;

  static const CRuntimeClass& Class();
  void Serialize(CArchive& archive, bool hasOwnFloor);
};
