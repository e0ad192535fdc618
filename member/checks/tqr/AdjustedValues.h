#pragma once
#include "member/checks/shared/SectionValues.h"
#include "member/checks/tqr/DesignValues.h"

// One candidate under one combination: the factors that turn its tabulated values into adjusted ones.
class TQRCase {
 public:
  TQRCase(const DesignRun& run, const Candidate& candidate, int entry);

  const DesignRun& run;
  const Candidate& candidate;
  const WAnalysisResults& combination;
  const TQRProcedure procedure;
  const int entry;

  bool IsFire() const { return procedure == TQRProcedure::Fire; }
  // Tabulated values about an axis. Bending: of the face in tension.
  float BendingValue(SectionAxis axis, bool positiveMoment) const;
  float ShearValue(SectionAxis axis) const;
  float CompressionValue() const;
  float TensionValue() const;
  float Modulus(SectionAxis axis) const;
  // Cfu on bending and on the modulus; 1 on edge.
  float FlatUseFactor(SectionAxis axis) const;
  float WideFaceFactor(SectionAxis axis) const;

  // Duration, service conditions, treatment and procedure. Size, flat use and stability come on top.
  float Adjust(TQRValue value) const;
  // The same on a product's resistance. In a fire it is that of the residual section, with the fire factor in it.
  float AdjustProduct(TQRValue value) const;
  // The same on moduli in deflections.
  float StiffnessFactor() const;
  // Cr. `stiffness`: its part that also holds for deflections.
  float RepetitiveFactor(bool stiffness = false) const;

  // The modulus against buckling about an axis: Emin of the tables, and Emin'.
  float MinimumModulus(SectionAxis axis) const;
  float AdjustedMinimumModulus(SectionAxis axis) const;
};

// Keeps for the report which Emin entered the stability factors.
void RecordMinimumModulus(const TQRCase& design, SectionAxis axis, BendingResults& bending);

// Modulus of a grade: one glulam product line lowers it for deep members.
float TQRGlulamModulus(const Candidate& candidate);
bool IsSpecialGlulam(const DBMaterial& material);
bool IsSpecialGlulamGrade(const DBMaterial& material, const std::string& grade);
