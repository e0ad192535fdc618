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
  // Return the factors for a member that is loaded on its wide face: Cfu for the bending strength, and another one for
  // the modulus. Both are 1 for a member on edge.
  float FlatUseFactor(SectionAxis axis) const;
  float WideFaceFactor(SectionAxis axis) const;

  // Returns the factor for load duration, service conditions, treatment and design procedure. It doesn't include the
  // factors for size, flat use and stability.
  float Adjust(TQRValue value) const;
  // Returns the factor for load duration, service conditions, treatment and design procedure on the listed resistance
  // of a product. In a fire, the resistance of the residual section already includes the fire factor.
  float AdjustProduct(TQRValue value) const;
  // Returns the factor for service conditions and treatment on the modulus for deflections.
  float StiffnessFactor() const;
  // Returns Cr, the factor for members that share loads. `stiffness`: returns only
  // the part that also applies to deflections.
  float RepetitiveFactor(bool stiffness = false) const;

  // Return the modulus for buckling about an axis: the tabulated Emin, and the adjusted Emin'.
  float MinimumModulus(SectionAxis axis) const;
  float AdjustedMinimumModulus(SectionAxis axis) const;
};

// Records for the report which Emin the stability factors use.
void RecordMinimumModulus(const TQRCase& design, SectionAxis axis, BendingResults& bending);

// Returns the modulus of a grade. For one line of glulam products, deep members have a lower modulus.
float TQRGlulamModulus(const Candidate& candidate);
bool IsSpecialGlulam(const DBMaterial& material);
bool IsSpecialGlulamGrade(const DBMaterial& material, const std::string& grade);
