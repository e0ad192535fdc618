#pragma once
// How the sheathing on a joist reduces its deflection, by the rules of the running edition.
#include "member/model/joist/PanelStiffness.h"

class WMember;
struct WFloor;
struct WGravityDesignSettings;

// The values of WIJoist::sheathingChoice: two glued decks, named by their thickness in 1/32 in.
enum GluedDeck : int { NoDeck = 0, Deck19 = 1, Deck23 = 2 };

// The share of full composite action of joist and deck that glue provides, unless the user enters another one. With a
// larger share, the calculated deflection of the joists would be smaller.
inline constexpr float GluedShare = 0.45f;

struct CompositeFloor {
  enum class Source {
    None,
    OwnSheathing,     // the panel in the joist's details
    Subfloor,         // the subfloor of the joist's floor assembly
    Deck,             // the glued deck that the user chose, 19/32 or 23/32 in thick; `share` is GluedShare
    GainByDepth,      // a maker's table lists how much the floor stiffens joists of each depth
    ListedStiffness,  // the EI of joist and floor is in a maker's table that the program lacks
  };
  Source source = Source::None;
  bool glued = false;
  float share = 0;  // share of full composite action; 0 if a maker's table replaces the calculation
  float thickness = 0;
  PanelAlongJoists panel{};
};
CompositeFloor GetCompositeFloor(const WMember& member, const WGravityDesignSettings& gravity);

// True if the vibration check of I-joists uses their whole floor assembly.
bool DesignsByFloorAssembly(const WGravityDesignSettings& gravity);
// True for an I-joist of a Canadian floor whose vibration check uses the whole floor
// assembly. This assembly comes from the library.
bool UsesLibraryFloor(const WMember& member, const WGravityDesignSettings& gravity);
// Returns the share of full composite action that the fasteners of a library floor allow.
float GetCompositeShare(const WFloor& floor);

// Returns the name of the joist's glued deck. It has the rounded thickness that the trade uses: 5/8
// in for 19/32 in, and 3/4 in for 23/32 in.
const char* DescribeGluedDeck(const WMember& member);

// One firm's Canadian edition checks the live load deflection of an I-joist twice: against the entered limit with
// composite action of joist and floor, and against this limit of L/360 for the joist alone.
inline constexpr float BareJoistLimit = 360;
bool HasBareJoistLimit(Usage usage, MaterialType type);
