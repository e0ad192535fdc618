#pragma once
// The values that the checks of a given section start from, so that a report can be followed with a
// calculator: tabulated values and section values. They are for all plies, or for the strip of a panel. In the
// results of a fire they are for the residual section.
#include <array>

#include "member/results/ModificationFactors.h"

struct ReferenceValues {
  struct Axis {
    std::array<float, 2> bending{};  // strength for positive and for negative moment
    float shear = 0, modulus = 0;
    float stiffness = 0;                          // EI including the floor, without service factors
    float flatUseFactor = 1, wideFaceFactor = 1;  // US: factors on the bending strength and on the modulus
    ModificationFactors factors;
    int sizeColumn = 0;     // Canada: index in KS and KT of `factors`: 0 for thin wood, 1 for thick wood and glulam
    bool asLumber = false;  // Canada: glulam that has no values for this axis counts as lumber
  };
  std::array<Axis, 2> axes;  // the strong axis, then the weak one
  int loadedAxis = 0;        // index in `axes`: the axis about which the loads bend a column
  float compression = 0, tension = 0, compressionPerp = 0;
  float stabilityModulus = 0;  // Canada: E05; in a fire the mean modulus
  float area = 0;
  // Engineered products: the listed resistances. In a fire they include the factor on strength.
  float momentResistance = 0, shearResistance = 0;
  float shearConstant = 0;                         // I-joists: K of one ply
  std::array<float, 2> taperedMomentResistance{};  // members of changing depth: at the governing moment of each sign
  float MomentResistance(int sign) const {
    return taperedMomentResistance[sign] > 0 ? taperedMomentResistance[sign] : momentResistance;
  }
  struct Panel {
    float sectionModulus = 0, layupFactor = 1;
    float bendingBreadth = 0;    // CLT beams: total thickness of the layers along the span
    float minimumStiffness = 0;  // US walls: EIapp-min
    float modulusAcross = 0, shearModulus = 0, rollingShearModulus = 0;
  } panel;
};
