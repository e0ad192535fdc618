#pragma once
#include <array>

// The factors that turn the tabulated values of a candidate into its design values. Each standard uses some of them.
struct ModificationFactors {
  // CSA O86. The enums say which strength or modulus each value of KH and KS is for. KS and KT also depend on the size
  // of the section. Their last index is 0 for a least dimension up to 89 mm, and 1 for larger ones.
  enum SystemFactorKind { BendingAndShear = 0, Compression = 1, Tension = 2 };
  enum ServiceFactorKind {
    Bending = 0,
    Shear = 1,
    CompressionParallel = 2,
    CompressionPerp = 3,
    TensionParallel = 4,
    TensionPerp = 5,
    Modulus = 6
  };
  std::array<float, 3> KH{1, 1, 1};
  std::array<float, 2> KTStrength{1, 1}, KTModulus{1, 1};
  std::array<std::array<float, 2>, 7> KS{{{1, 1}, {1, 1}, {1, 1}, {1, 1}, {1, 1}, {1, 1}, {1, 1}}};

  // US adjustment factors.
  float FlatUseFactor = 1, WideFaceFactorE = 1;
  // Factor on the Emin of a beam or stringer that is used as a column, for buckling in the direction of its smaller
  // dimension. In this direction its modulus is lower, also if the loads act on the narrow face and so don't bend it
  // that way. If they act on the wide face, WideFaceFactorE is used instead and this factor stays 1.
  float FlatBucklingFactor = 1;
  float RepetitiveMemberFactor = 1, StudRepetitiveFactor = 1;
  bool UsesStudRepetitiveFactor = false;
  float WetServiceFb = 1, WetServiceFt = 1, WetServiceFv = 1, WetServiceFcPerp = 1, WetServiceFc = 1, WetServiceE = 1,
        WetServiceEmin = 1;
  float SizeFactorFb = 1, SizeFactorFbWeak = 1, SizeFactorFt = 1, SizeFactorFc = 1;
  float SectionShearFactor = 1;
  float TemperatureFactorE = 1, TemperatureFactor = 1;
  float FireRetardantFactor = 1;
  enum GlulamFactorKind { WaneFactor = 0, NonEdgeBondedFactor = 1, DeepBendingFactor = 2, ShearReductionFactor = 3 };
  std::array<float, 4> GlulamFactors{1, 1, 1, 1};
  float IncisingFactor = 1, IncisingFactorE = 1;
};
