#pragma once
// What the checks of a given section started from, so that a report can be followed with a calculator: the tabulated
// values that hold for it, and its section values. Of all plies, of the strip of a panel, and in the results of a fire
// of the residual section.
#include <array>

#include "member/results/ModificationFactors.h"

struct ReferenceValues {
  struct Axis {
    std::array<float, 2> bending{};  // positive and negative moment
    float shear = 0, modulus = 0;
    float stiffness = 0;                          // EI with the floor's help, before service conditions
    float flatUseFactor = 1, wideFaceFactor = 1;  // US: on bending; on the modulus
    ModificationFactors factors;
    int sizeColumn = 0;     // Canada: of KS and KT
    bool asLumber = false;  // Canada: glulam without values of its own about this axis
  };
  std::array<Axis, 2> axes;  // strong, weak
  int loadedAxis = 0;        // of a column
  float compression = 0, tension = 0, compressionPerp = 0;
  float stabilityModulus = 0;  // Canada: E05, in a fire the mean
  float area = 0;
  // Products: as listed, in a fire with the factor on strength in them.
  float momentResistance = 0, shearResistance = 0;
  float shearConstant = 0;                         // I-joists: K of one ply
  std::array<float, 2> taperedMomentResistance{};  // where the depth changes: at the governing moment of each sign
  float MomentResistance(int sign) const {
    return taperedMomentResistance[sign] > 0 ? taperedMomentResistance[sign] : momentResistance;
  }
  struct Panel {
    float sectionModulus = 0, layupFactor = 1;
    float bendingBreadth = 0;    // beams: of the layers along the span
    float minimumStiffness = 0;  // US walls: EIapp-min
    float modulusAcross = 0, shearModulus = 0, rollingShearModulus = 0;
  } panel;
};
