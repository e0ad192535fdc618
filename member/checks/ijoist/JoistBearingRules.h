#pragma once
// Further rules that a maker may have for the bearing of its I-joists. No edition uses any of them so far.

struct JoistBearingRules {
  bool stiffenersFrom16Inches = false;      // joists of this depth and more need web stiffeners
  bool quarterInchFirstStep = false;        // end supports: the search for a length begins with a step of 1/4 in
  bool endsFromIntermediate = false;        // end supports need at least the intermediate listed length
  bool requiredLengthOfJoistAlone = false;  // panels beside the joist don't increase the required length
  // How the shear resistance of the section limits the reaction.
  enum Cap { NoCap, ShearOfEachSpan, ShearOfOneSpan } cap = NoCap;
};

JoistBearingRules& GetJoistBearingRules();  // returns the rules of the running edition
