#pragma once
// The additional data of members that are made of I-joists.
#include <array>
#include <string>

#include "member/model/joist/WFloor.h"
#include "member/model/joist/WReinforcement.h"

struct WIJoist {
  WIJoist();  // takes web stiffeners and load sharing from the running edition, and the first floor of the library

  // As entered: [0] for end supports, [1] for interior ones; the rest is unused.
  std::array<float, MaxSupports> bearingLengths{};
  WebStiffeners webStiffeners = WebStiffeners::Unknown;
  std::string floorName;  // floor assembly of the library; empty: the joist's own floor
  WFloor ownFloor;
  bool loadSharing = false, header = false;
  int plies = 1;
  WReinforcement reinforcement;
  int sheathingChoice = 0;          // a GluedDeck that stiffens the joist; only one firm's edition uses it
  bool reinforcedOpenings = false;  // the member's rectangular openings are reinforced

  // Returns the joist's own floor if `hasOwnFloor`, otherwise the library floor
  // that it names, or null if that is missing.
  const WFloor* GetFloor(bool hasOwnFloor) const;

  bool IsSameInput(const WIJoist& other, bool hasOwnFloor) const;

  static const CRuntimeClass& Class();
  void Serialize(CArchive& archive, bool hasOwnFloor);
};
