#pragma once
// What the running edition counts of the sheathing on a joist when it finds the joist's deflection.
#include "member/model/joist/PanelStiffness.h"

class WMember;
struct WFloor;
struct WGravityDesignSettings;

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
CompositeFloor GetCompositeFloor(const WMember& member, const WGravityDesignSettings& gravity);

// The vibration method for I-joists that knows the whole floor assembly.
bool DesignsByFloorAssembly(const WGravityDesignSettings& gravity);
// A Canadian floor of I-joists that is checked by that method: its assembly is one of the library.
bool UsesLibraryFloor(const WMember& member, const WGravityDesignSettings& gravity);
// The share of full composite action that the fasteners of a library floor leave.
float GetCompositeShare(const WFloor& floor);

const char* DescribeGluedDeck(const WMember& member);  // as the trade rounds it

// One edition in Canada: without any help of the floor an I-joist deflects no more than this under live load.
inline constexpr float BareJoistLimit = 360;
bool HasBareJoistLimit(Usage usage, MaterialType type);
