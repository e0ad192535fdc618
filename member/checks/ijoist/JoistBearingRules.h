#pragma once
// Further rules of a maker for the bearing of its I-joists. No edition asks for one of them so far.

struct JoistBearingRules {
  bool stiffenersFrom16Inches = false;      // of depth, whatever the user chose
  bool quarterInchFirstStep = false;        // at ends, where lengths are tried by a formula
  bool endsFromIntermediate = false;        // the intermediate length is the least that is asked for at an end
  bool requiredLengthOfJoistAlone = false;  // not lengthened for the panels beside it
  // What the shear resistance of the section allows of a reaction.
  enum Cap { NoCap, ShearOfEachSpan, ShearOfOneSpan } cap = NoCap;
};

JoistBearingRules& GetJoistBearingRules();  // of the running edition
