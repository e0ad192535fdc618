#pragma once
#include <optional>

#include "member/checks/DesignRun.h"

struct SpeciesEntry;

// Return the lumber of which glulam is made, or null if the catalogue lacks it. Glulam is designed as this lumber
// if it has no values of its own for a load.
const SpeciesEntry* FindLaminationSpecies(const WLMaterialData* catalogue, const std::string& species);
const DBGrade* FindLaminationGrade(const WLMaterialData* catalogue, const std::string& species);

// Returns the size factor that a user entered for lumber, if it is lower than that of the tables.
std::optional<float> FindLowerSizeFactor(const DesignRun& run, const Candidate& asBuilt);

// One candidate in one combination, bent about one axis. The functions return the strengths of the member, and the
// factors that lead to them. KD isn't included, since it also depends on the place.
class CSACase {
 public:
  CSACase(const DesignRun& run, const Candidate& given, int entry);  // the axis follows from the direction of the loads
  CSACase(const DesignRun& run, const Candidate& given, int entry, SectionAxis axis);
  CSACase(const CSACase&) = delete;

 private:
  // Set if glulam bends on the wide faces of its laminations and has no values for that:
  // it is designed as built-up lumber on edge.
  const std::optional<Candidate> lumber_;

 public:
  const DesignRun& run;
  const Candidate& candidate;  // with the grade and the factors for this axis
  const WAnalysisResults& combination;
  const int entry;
  const SectionAxis axis;
  const int sizeColumn;

  bool IsGlulamAsLumber() const { return lumber_.has_value(); }
  // True for a glulam beam or column whose size was typed with a width greater than its depth, so that it lies flat.
  // Its grade then has the lower strengths of lumber.
  bool IsFlatGlulam() const;
  bool IsFire() const { return combination.isFire; }
  float ResistanceFactor(float phi) const { return IsFire() ? 1 : phi; }
  float SystemFactor(ModificationFactors::SystemFactorKind kind) const;
  // Returns KS times KT. A fire dries the member: then only glulam keeps KS, and only fire-retardant wood keeps KT.
  float ServiceFactor(ModificationFactors::ServiceFactorKind kind) const;
  float FireFactor() const;
  // Returns KZb and KZv of sawn lumber. In a fire it is the lower one of the whole and of the residual section.
  float LumberSizeFactor() const;

  bool HasOwnWeakValues() const;  // true: the member bends about the weak axis, and its grade has values for that
  // Return the specified strengths and the modulus E for bending about this axis. The bending
  // strength is that of the face in tension.
  float BendingStrength(bool positiveMoment) const;
  float ShearStrength() const;
  float Modulus() const;
  // Returns E for deflections. For SCL this is the true modulus, without shear deformation, if the user chose it.
  float DeflectionModulus() const;
  float StabilityModulus() const;  // E for buckling: its fifth percentile, or in some cases of fire its mean
  float CompressionStrength() const;
  float TensionStrength() const;
  // Returns the factor for timbers that bend on their wide face: for strength, or for the modulus.
  float WideFaceFactor(bool ofModulus) const;
};
