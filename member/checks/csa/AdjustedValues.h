#pragma once
#include <optional>

#include "member/checks/DesignRun.h"

struct SpeciesEntry;

// The lumber of which glulam is made, as whose it is designed where it has no values for its load. Null when the
// catalogue lacks it.
const SpeciesEntry* FindLaminationSpecies(const WLMaterialData* catalogue, const std::string& species);
const DBGrade* FindLaminationGrade(const WLMaterialData* catalogue, const std::string& species);

// The size factor that a user entered for his lumber, where it is lower than that of the tables.
std::optional<float> FindLowerSizeFactor(const Candidate& asBuilt);

// One candidate under one combination, bent about one axis: the factors that turn its specified strengths into those of
// the member. KD is not among them, since it depends on the place too.
class CSACase {
 public:
  CSACase(const DesignRun& run, const Candidate& given, int entry);  // about the axis in which it is loaded
  CSACase(const DesignRun& run, const Candidate& given, int entry, SectionAxis axis);
  CSACase(const CSACase&) = delete;

 private:
  // Glulam that bends on the wide faces of its laminations, without values for it: lumber on edge, built up.
  const std::optional<Candidate> lumber_;

 public:
  const DesignRun& run;
  const Candidate& candidate;  // with the grade and the factors that hold about the axis
  const WAnalysisResults& combination;
  const int entry;
  const SectionAxis axis;
  const int sizeColumn;

  bool IsGlulamAsLumber() const { return lumber_.has_value(); }
  bool IsFire() const { return combination.isFire; }
  float ResistanceFactor(float phi) const { return IsFire() ? 1 : phi; }
  float SystemFactor(ModificationFactors::SystemFactorKind kind) const;
  // KS and KT. A fire dries the member: only glulam and treated wood keep theirs.
  float ServiceFactor(ModificationFactors::ServiceFactorKind kind) const;
  float FireFactor() const;
  // KZb and KZv of sawn lumber. What a fire leaves of a thick section may have a lower one than the whole.
  float LumberSizeFactor() const;

  bool HasOwnWeakValues() const;  // the grade lists values about the weak axis, and it is that axis
  // Specified values about the axis. Bending: of the face in tension.
  float BendingStrength(bool positiveMoment) const;
  float ShearStrength() const;
  float Modulus() const;
  float DeflectionModulus() const;  // of SCL the true one, where the user chose so
  float StabilityModulus() const;   // the fifth percentile. In a fire the mean counts, when the user chose so
  float CompressionStrength() const;
  float TensionStrength() const;
  // For timbers on their wide face: the factor on strength, or on the modulus.
  float WideFaceFactor(bool ofModulus) const;
};
