#pragma once
// The factors that turn a tabulated design value into the adjusted one, for each
// design procedure: TQR 2.3.5, 2.3.6 and 16.2.2.

enum class TQRValue : int { Bending, Shear, CompressionParallel, CompressionPerp, Tension, Stability, PanelShear };

struct TQRValueFactors {
  float formatConversion;  // KF, for load and resistance factor design
  float resistance;        // resistance factor phi
  float fire;              // from the allowable stress to the strength in a fire
};

inline constexpr TQRValueFactors TQRFactorsOf(TQRValue value) {
  constexpr TQRValueFactors table[] = {
      {2.54f, 0.85f, 2.85f},  // for Fb
      {2.88f, 0.75f, 2.75f},  // for Fv
      {2.40f, 0.90f, 2.58f},  // for Fc
      {1.67f, 0.90f, 1.67f},  // for Fc perpendicular to grain
      {2.70f, 0.80f, 2.85f},  // for Ft
      {1.76f, 0.85f, 2.03f},  // for Emin
      {2.00f, 0.75f, 2.75f},  // for Fs of cross-laminated panels
  };
  return table[static_cast<int>(value)];
}

enum class TQRProcedure { ASD, LRFD, Fire };

// Returns the factor from a tabulated value to the value that the procedure uses. It is 1 for ASD, since tabulated
// values are allowable stresses. Fire design starts from allowable stresses even if the other checks use LRFD.
inline constexpr float TQRProcedureFactor(TQRValue value, TQRProcedure procedure) {
  const TQRValueFactors factors = TQRFactorsOf(value);
  switch (procedure) {
    case TQRProcedure::LRFD: return factors.formatConversion * factors.resistance;
    case TQRProcedure::Fire: return factors.fire;
    case TQRProcedure::ASD: break;
  }
  return 1;
}
