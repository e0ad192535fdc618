#pragma once
#include "member/checks/shared/SectionValues.h"
#include "member/checks/tqr/DesignValues.h"

// The factors that turn the tabulated values of a candidate into adjusted ones, for one combination.
class TQRCase {
 public:
  TQRCase(const DesignRun& run, const Candidate& candidate, int entry);

  const DesignRun& run;
  const Candidate& candidate;
  const WAnalysisResults& combination;
  const TQRProcedure procedure;
  const int entry;

  bool IsFire() const { return procedure == TQRProcedure::Fire; }
  // Return tabulated values for bending about this axis. The bending strength is that of the face in tension.
  float BendingValue(SectionAxis axis, bool positiveMoment) const;
  float ShearValue(SectionAxis axis) const;
  float CompressionValue() const;
  float TensionValue() const;
  float Modulus(SectionAxis axis) const;
  // Returns Cfu for the bending strength; 1 on edge. WideFaceFactor is its equivalent for the modulus.
  float FlatUseFactor(SectionAxis axis) const;
  float WideFaceFactor(SectionAxis axis) const;

  // Returns the factor for load duration, service conditions, treatment and design procedure. Factors for
  // size, flat use and stability are separate.
  float Adjust(TQRValue value) const;
  // Returns the factor for load duration, service conditions, treatment and design procedure on the listed resistance
  // of a product. In a fire that resistance is the one of the residual section, which already includes the fire factor.
  float AdjustProduct(TQRValue value) const;
  // Returns the service factors on the modulus for deflections.
  float StiffnessFactor() const;
  // Returns Cr. `stiffness`: only the part that also applies to deflections.
  float RepetitiveFactor(bool stiffness = false) const;

  // Return the modulus for buckling about an axis: the tabulated Emin, and the adjusted Emin'.
  float MinimumModulus(SectionAxis axis) const;
  float AdjustedMinimumModulus(SectionAxis axis) const;
};

// Keeps the Emin that the stability factors use, for the report.
void RecordMinimumModulus(const TQRCase& design, SectionAxis axis, BendingResults& bending);

// Returns the modulus of a grade. One line of glulam products has a lower one for deep members.
float TQRGlulamModulus(const Candidate& candidate);
bool IsSpecialGlulam(const DBMaterial& material);
bool IsSpecialGlulamGrade(const DBMaterial& material, const std::string& grade);
