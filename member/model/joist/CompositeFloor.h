#pragma once
// What the running edition counts of the sheathing on a joist when it finds the joist's deflection.
#include "member/model/joist/PanelStiffness.h"

class WMember;

enum GluedDeck : int { NoDeck = 0, Deck19 = 1, Deck23 = 2 };  // WIJoist::sheathingChoice; 32nds of an inch

inline constexpr float GluedShare = 0.45f;  // of full composite action

struct CompositeFloor {
  enum class Source {
    None,
    OwnSheathing,     // the panel of the joist's details
    Subfloor,         // of its floor assembly
    Deck,             // one of two glued decks
    GainByDepth,      // a maker's table, in place of the calculation
    ListedStiffness,  // a maker's table of the EI of joist and floor, which the program does not hold
  };
  Source source = Source::None;
  bool glued = false;
  float share = 0;  // of full composite action; 0 where a table stands for it
  float thickness = 0;
  PanelAlongJoists panel{};
};
CompositeFloor GetCompositeFloor(const WMember& member);
const char* DescribeGluedDeck(const WMember& member);  // as the trade rounds it

// One edition in Canada: without any help of the floor an I-joist deflects no more than this under live load.
inline constexpr float BareJoistLimit = 360;
bool HasBareJoistLimit(Usage usage, MaterialType type);
