#pragma once
// Rules of an edition for the reinforcement of I-joists: where it is placed, and what it adds to the bearing.

struct CantileverRules {
  int kind;  // number of these rules in CustomerOptions::cantileverRuleSet
  // How far the reinforcement reaches from the support, towards the load or cantilever and to the other side.
  enum Layout {
    ThreeFeetOut,  // 3 ft towards the load, or 4 ft for a piece of I-joist; 1 ft to the other side
    // Up to the load or the end of the cantilever. The total length is 1 ft if this distance is at most 6 in, 4 ft if
    // it is at most 2 ft, and otherwise twice this distance.
    ToTheLoad,
    FourFeet,  // along the cantilever, and on the other side to a total of 4 ft
    AsEntered  // for cantilevers of 5 to 24 in; the user enters the length on the other side
  } layout;
  // When reinforcement is fitted even if the joist doesn't need it. WhereNeeded: never. ChosenKind: if the user chose a
  // kind of reinforcement. ChosenKindAtCantilevers: like ChosenKind, but only in editions that reinforce joists only at
  // cantilevers. AsAsked: unless the user asked for reinforcement only where needed.
  enum Fitting { ChosenKindAtCantilevers, ChosenKind, WhereNeeded, AsAsked } fitting;
  enum Bearing { ByLength, ByPanelsOfMaker, ByChosenPanel } bearing;
  float canadianPanel;     // thickness of the maker's panels in Canada, inches
  bool byPanelResistance;  // shear resistance is computed for the panel, not by the rule set
  // True: next to a short cantilever, the resistance of a support lies between
  // those of an end support and an interior one.
  bool blendsShortCantilevers;
};

const CantileverRules& GetCantileverRules();  // returns the rules of the running edition
