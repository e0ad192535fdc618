#pragma once
// How an edition lays out the reinforcement of I-joists, and what it counts in bearing.

struct CantileverRules {
  int kind;  // CustomerOptions::cantileverRuleSet
  enum Layout {
    ThreeFeetOut,  // 3 ft towards the load, 4 ft of an I-joist, and 1 ft back
    ToTheLoad,     // as far as the load, and back to make 1 ft, 4 ft or twice that far
    FourFeet,      // the cantilever, and back to make 4 ft
    AsEntered      // a cantilever of 5 to 24 in, and back as the user says
  } layout;
  // Whether a piece is fitted where the joist would do without it.
  enum Fitting { ChosenKindAtCantilevers, ChosenKind, WhereNeeded, AsAsked } fitting;
  enum Bearing { ByLength, ByPanelsOfMaker, ByChosenPanel } bearing;
  float canadianPanel;          // inches, of the maker's panels
  bool byPanelResistance;       // the shear of panels, in place of that of the rule set
  bool blendsShortCantilevers;  // their support bears between an end and an interior one
};

const CantileverRules& GetCantileverRules();  // of the running edition
