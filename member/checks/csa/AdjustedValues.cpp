#include "member/checks/csa/AdjustedValues.h"

#include <algorithm>
#include <cmath>

#include "common/edition/CustomerOptions.h"
#include "common/edition/EditionRules.h"
#include "common/materials/GradeSizes.h"
#include "common/materials/LumberSizeFactor.h"
#include "common/materials/WLMaterialData.h"
#include "member/checks/csa/MaterialFactors.h"
#include "member/checks/csa/SizeFactors.h"
#include "member/checks/shared/ListedSizes.h"
#include "member/checks/shared/SectionValues.h"
#include "platform/core/Text.h"

namespace {

constexpr const char* LaminationGrade = "No.1/No.2";

// Returns the weakest species. It is used for species that the lumber list lacks, such as those that users add: only
// the weakest one is certainly no stronger than these.
const SpeciesEntry* FindWeakest(const MaterialEntry& lumber) {
  const SpeciesEntry* weakest = nullptr;
  const DBGrade* least = nullptr;
  for (const SpeciesEntry& species : lumber.GetSpecies()) {
    const DBGrade* grade = species.FindGrade(LaminationGrade);
    if (grade && (!least || grade->Fb < least->Fb)) weakest = &species, least = grade;
  }
  return weakest;
}

}  // namespace

const SpeciesEntry* FindLaminationSpecies(const WLMaterialData* catalogue, const std::string& species) {
  const auto* materials = catalogue ? catalogue->GetMaterials(DatabaseType::Column) : nullptr;
  const auto builtUp = materials ? materials->find("Built-up") : WLMaterialData::Materials::const_iterator();
  if (materials == nullptr || builtUp == materials->end()) return nullptr;
  const MaterialEntry& lumber = *builtUp->second;
  if (StartsWithNoCase(species, "D")) return lumber.FindSpecies("D.Fir-L");
  for (const char* spruce : {"Spruce", "S-P", "SPF"})
    if (StartsWithNoCase(species, spruce)) return lumber.FindSpecies("S-P-F");
  const SpeciesEntry* own = lumber.FindSpecies(species);
  return own ? own : FindWeakest(lumber);
}

const DBGrade* FindLaminationGrade(const WLMaterialData* catalogue, const std::string& species) {
  const SpeciesEntry* entry = FindLaminationSpecies(catalogue, species);
  return entry ? entry->FindGrade(LaminationGrade) : nullptr;
}

namespace {

std::optional<Candidate> MakeLumber(const DesignRun& run, const Candidate& given, SectionAxis axis) {
  if (axis == SectionAxis::Strong) return std::nullopt;
  ServiceConditions service = run.member.service;
  service.bendsAboutWeakAxis = true;
  if (!IsGlulamAsLumber(service, given)) return std::nullopt;
  Candidate lumber = given;
  const DBGrade* grade = FindLaminationGrade(run.catalogue, given.species.name);
  lumber.grade = grade ? *grade : DBGrade();  // no strength, so nothing passes
  lumber.factors = ComputeCSAFactors(service, given);
  return lumber;
}

bool IsAcrossLayers(const CSACase& design) {
  return StandsOnCrossLayers(design.run.member.service, design.candidate);
}

}  // namespace

// Returns the size factor that a user entered for lumber, if it is lower than that of the tables. Users enter 1 for
// light framing lumber that they add under another name.
std::optional<float> FindLowerSizeFactor(const DesignRun& run, const Candidate& asBuilt) {
  if (!asBuilt.Is(MaterialType::Sawn) || !asBuilt.material.custom) return std::nullopt;
  const DBSection* listed = FindListedSize(run.catalogue, asBuilt);
  const float factor = listed ? listed->CFbCanada : 0;
  const bool lower = factor > 0.001f && factor < CSALumberSizeFactor(asBuilt.PlyWidth(), asBuilt.section.d) - 0.001f;
  return lower ? std::optional(factor) : std::nullopt;
}

CSACase::CSACase(const DesignRun& run, const Candidate& given, int entry)
    : CSACase(run, given, entry, run.member.service.LoadedAxis()) {}

CSACase::CSACase(const DesignRun& run, const Candidate& given, int entry, SectionAxis axis)
    : lumber_(MakeLumber(run, given, axis)),
      run(run),
      candidate(lumber_ ? *lumber_ : given),
      combination(run.Combination(entry)),
      entry(entry),
      axis(axis),
      sizeColumn(lumber_ ? 0 : CSASizeColumn(run.member.service, given.AsBuilt())) {}

bool CSACase::IsFlatGlulam() const {
  const Candidate& built = candidate.AsBuilt();
  return built.PlyWidth() > built.section.d && IsGlulamOnItsSide(run.catalogue, built);
}

float CSACase::SystemFactor(ModificationFactors::SystemFactorKind kind) const {
  return IsFire() ? 1 : candidate.factors.KH[kind];
}

float CSACase::ServiceFactor(ModificationFactors::ServiceFactorKind kind) const {
  const ModificationFactors& factors = candidate.factors;
  const bool modulus = kind == ModificationFactors::Modulus;
  const float KT = (modulus ? factors.KTModulus : factors.KTStrength)[sizeColumn], KS = factors.KS[kind][sizeColumn];
  if (!IsFire()) return KS * KT;
  const bool retardant = run.member.service.treatment == Treatment::FireRetardant;
  return (retardant ? KT : 1) * (candidate.Is(MaterialType::Glulam) ? KS : 1);
}

float CSACase::FireFactor() const {
  return IsFire() ? CSAFireStrengthFactor(candidate, run.gravity) : 1;
}

float CSACase::LumberSizeFactor() const {
  if (IsLightFraming(candidate.grade.name)) return 1;
  const auto factorOf = [](const Candidate& size) { return CSALumberSizeFactor(size.PlyWidth(), size.section.d); };
  return std::min({factorOf(candidate), factorOf(candidate.AsBuilt()),
                   FindLowerSizeFactor(run, candidate.AsBuilt()).value_or(INFINITY)});
}

bool CSACase::HasOwnWeakValues() const {
  if (axis == SectionAxis::Strong) return false;
  if (candidate.Is(MaterialType::Glulam)) return HasWeakAxisProperties(&candidate.material);
  const bool offered =
      GetEdition().weakAxisOfSCLInCanada || candidate.material.productCode == ProductCode::TessalineLVL;
  // If a grade of SCL lists strengths for the weak axis, they are used in all editions of the program, even in those
  // that usually have no such values for SCL.
  const bool listed = candidate.grade.Fby > 0 && candidate.grade.Fvy > 0;
  return candidate.Is(MaterialType::SCL) && (offered || listed);
}

float CSACase::BendingStrength(bool positiveMoment) const {
  const DBGrade& grade = candidate.grade;
  if (HasOwnWeakValues()) return grade.Fby;
  if (IsAcrossLayers(*this)) return grade.Fb90;
  return positiveMoment || !(grade.FbComp > 0) ? grade.Fb : grade.FbComp;
}

float CSACase::ShearStrength() const {
  return HasOwnWeakValues() ? candidate.grade.Fvy : candidate.grade.Fv;
}

float CSACase::Modulus() const {
  const DBGrade& grade = candidate.grade;
  return HasOwnWeakValues() && grade.E2 > 0.001f ? grade.E2 : grade.E;  // some products list E only for the strong axis
}

float CSACase::DeflectionModulus() const {
  const DBGrade& grade = candidate.grade;
  const bool trueModulus = candidate.Is(MaterialType::SCL) && run.gravity.SclModulusTrueE;
  return trueModulus && grade.ETrue > 0 && grade.E > 0 ? Modulus() * grade.ETrue / grade.E : Modulus();
}

float CSACase::StabilityModulus() const {
  const DBGrade& grade = candidate.grade;
  const bool panel = candidate.Is(MaterialType::CLT), across = IsAcrossLayers(*this);
  const float mean = across ? grade.ET : Modulus();
  const float listed = across ? grade.E05T : HasOwnWeakValues() ? 0 : grade.E05;
  // A fifth percentile of E that isn't listed is estimated as a share of the mean E: 0.55 for sawn lumber and panels,
  // which is the lowest share in O86, 0.75 for machine-graded lumber, and 0.87 for other products.
  const bool mayBeLeast = candidate.Is(MaterialType::Sawn) || panel;
  const float part = mayBeLeast ? 0.55f : candidate.Is(MaterialType::MSR) ? 0.75f : 0.87f;
  // The setting for the method of fire design is only for glulam.
  const bool useMean = IsFire() && (!candidate.Is(MaterialType::Glulam) || run.gravity.FireMethod == 1);
  return useMean ? mean : listed > 0.001f ? listed : part * mean;
}

float CSACase::CompressionStrength() const {
  return IsAcrossLayers(*this) ? candidate.grade.Fc90 : candidate.grade.Fc;
}

float CSACase::TensionStrength() const {
  const bool laminated = candidate.Is(MaterialType::Glulam) && !IsGlulamAsLumber();
  return IsAcrossLayers(*this) ? candidate.grade.Ft90 : laminated ? candidate.grade.ftg : candidate.grade.Ft;
}

float CSACase::WideFaceFactor(bool ofModulus) const {
  const DBSection& section = candidate.AsBuilt().section;
  const bool onWideFace = (axis == SectionAxis::Weak) != (candidate.AsBuilt().PlyWidth() > section.d);
  if (!candidate.Is(MaterialType::Sawn) || !onWideFace) return 1;
  return HasLargeSizeClass(section.b, section.d, candidate.plies, true)
             ? GetGradeNameFactor(candidate.grade.name, ofModulus)
             : 1;
}
