#include "member/checks/tqr/AdjustmentFactors.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "common/edition/CustomerOptions.h"
#include "common/edition/EditionRules.h"
#include "common/materials/GradeSizes.h"
#include "common/materials/WLMaterialData.h"
#include "common/units/Tolerances.h"
#include "member/checks/ijoist/SystemFactor.h"
#include "member/checks/shared/ListedSizes.h"
#include "member/checks/tqr/SizeFactors.h"
#include "member/checks/tqr/Stability.h"
#include "member/results/SharingSpacing.h"
#include "platform/core/Text.h"

namespace {

constexpr float Near = 0.01f;  // tolerance for nominal sizes, in inches
constexpr bool IsSouthernPine(const DBSpecies& species) {
  return species.speciesGroup == 1;
}

// Sets the temperature factor Ct, TQR table 2.3.3.
void SetTemperatureFactors(const ServiceConditions& service, ModificationFactors& factors) {
  // Each row has the factors for wet and dry service in one temperature range.
  constexpr float strength[3][2] = {{1, 1}, {0.7f, 0.8f}, {0.5f, 0.7f}};
  const int range = std::clamp(static_cast<int>(service.temperature), 0, 2);
  factors.TemperatureFactor = strength[range][service.dryService];
  factors.TemperatureFactorE = range == 0 ? 1 : 0.9f;
}

// Returns the nominal sizes, which the tables use. An entered size that isn't a
// dressed size counts as its own nominal size.
std::pair<float, float> NominalSizes(const Candidate& candidate) {
  const DBSection& section = candidate.section;
  if (!section.custom || !candidate.IsLumber()) return {section.nominalB, section.nominalD};
  return {GetNominalLumberSize(section.nominalB), GetNominalLumberSize(section.nominalD)};
}

float GetDepthInLaminations(const Candidate& candidate) {
  constexpr float standard[] = {1.5f, 1.375f, 1.5f};  // thickness of a lamination in inches, by species group
  const DBSection& section = candidate.section;
  const float thickness = section.custom || !(section.laminationThickness > 0)
                              ? standard[std::clamp(candidate.species.speciesGroup, 0, 2)]
                              : section.laminationThickness;
  return candidate.section.d / thickness;
}

// Returns the factor on shear strength about the weak axis for laminations of several pieces that aren't glued
// edge to edge. TQR tables 5A to 5D, notes.
float NonEdgeBonded(GlulamTable table, int laminations) {
  if (table == GlulamTable::TableBOrD && laminations == 3) return 0.33f;
  return laminations == 5 || laminations == 7 || laminations == 9 ? 0.4f : 0.5f;
}

// Sets the factors in the notes of TQR tables 5A to 5D.
void SetLayupFactors(const ServiceConditions& service, const Candidate& candidate, ModificationFactors& factors) {
  const GlulamTable table = candidate.material.glulamTable;
  if (candidate.grade.CanContainWane() && service.wane > Wane::None)
    factors.GlulamFactors[ModificationFactors::WaneFactor] = service.wane == Wane::OneSide ? 0.83f : 0.67f;
  // Without special tension laminations, the tabulated values hold only for beams up to 15 in deep.
  if (table == GlulamTable::TableBOrD && candidate.section.d > 15.00001f)
    factors.GlulamFactors[ModificationFactors::DeepBendingFactor] = 0.88f;
  if (candidate.PlyWidth() > service.bondedWidth + DefaultTolerance) {
    // A depth between two whole numbers of laminations was planed down from the greater number.
    const float laminations = std::ceil(GetDepthInLaminations(candidate) - 0.05f);
    factors.GlulamFactors[ModificationFactors::NonEdgeBondedFactor] =
        NonEdgeBonded(table, static_cast<int>(laminations));
  }
}

// Sets the factors that apply only to glulam, TQR 5.3.
void SetGlulamFactors(const ServiceConditions& service, const Candidate& candidate, const DesignRun& run,
                      const DBSection* listed, ModificationFactors& factors) {
  // The tables don't apply to glulam products whose maker lists other values.
  if (!HasEditionProductFlag(&candidate.material, false)) SetLayupFactors(service, candidate, factors);
  // The lowest factors of all grades in TQR table 5B for three laminations. They are used if the catalogue has no such
  // section, for example because the user ignores it.
  static const DBSection lowestFactors{.CFv = 0.95f, .CFt = 0.86f, .CFc = 0.6f};
  if (!listed && service.usage == Usage::Column && HasFewLaminations(run.catalogue, candidate)) listed = &lowestFactors;
  if (listed) factors.SizeFactorFc = listed->CFc;
  if (service.usage == Usage::Column) {  // columns: the catalogue stores the weak-axis factors as CFt and CFv
    if (service.bendsAboutWeakAxis && listed) {
      factors.SizeFactorFb = factors.SizeFactorFbWeak = listed->CFt;
      factors.SectionShearFactor = listed->CFv;
      // The catalogue has no sections of two laminations. By table 5B, their factors are at least 0.79
      // and 0.88 times those for three laminations.
      if (candidate.section.custom && GetDepthInLaminations(candidate) < 2.999f) {
        factors.SizeFactorFb = factors.SizeFactorFbWeak *= 0.79f;
        factors.SectionShearFactor *= 0.88f;
      }
    }
  } else if (listed) {
    factors.SizeFactorFt = listed->CFt;
    factors.SectionShearFactor = listed->CFv;
  }

  if (!service.dryService) {
    factors.WetServiceFb = factors.WetServiceFt = 0.8f;
    factors.WetServiceFv = 0.875f;
    factors.WetServiceFcPerp = 0.53f;
    factors.WetServiceFc = 0.73f;
    factors.WetServiceE = factors.WetServiceEmin = 0.833f;
  }
  if (service.bendsAboutWeakAxis || service.IsTurned()) {
    const bool limited = IsPemroseLamMaterial(&candidate.material, false);
    factors.FlatUseFactor = TQRGlulamFlatUseFactor(std::max(candidate.PlyWidth(), limited ? 3.0f : 0.0f));
  }
}

// True for joists and studs close enough to share loads. California's rules for
// schools don't permit the factor for this.
bool IsRepeated(const ServiceConditions& service, const DesignRun& run) {
  return (service.IsJoist() || service.usage == Usage::WallStud) && IsSpacingForSharing(service.spacing) &&
         !run.gravity.CaliforniaDsaCheck;
}

void SetCompositeLumberFactors(const ServiceConditions& service, const Candidate& candidate, const DesignRun& run,
                               ModificationFactors& factors) {
  const ProductCode product = candidate.material.productCode;
  const DBGrade& grade = candidate.grade;
  const auto factorOf = [&](float depth) {
    return TQRCompositeLumberDepthFactor(product, depth, grade.referenceDepth,
                                         FindDepthExponent(run.catalogue, candidate, depth));
  };
  if (candidate.section.custom) factors.SizeFactorFb = factors.SizeFactorFbWeak = factorOf(candidate.section.d);
  if (IsFlatCompositeLumber(candidate.material, candidate.section, candidate.plies)) {
    factors.SizeFactorFb = std::min(1.0f, factors.SizeFactorFb);
    // The piece stands on edge if it bends about its weak axis.
    factors.SizeFactorFbWeak = std::min(factors.SizeFactorFbWeak, factorOf(candidate.PlyWidth()));
  }
  factors.SizeFactorFt *=
      TQRCompositeLumberLengthFactor(product, service.length / 12, grade.referenceLength / 12, grade.lengthExponent);
  const bool manyPlies = (service.IsBeam() || service.usage == Usage::Column) && candidate.plies > 2;
  if (service.loadSharing != LoadSharing::None && (IsRepeated(service, run) || manyPlies) &&
      !GetEdition().noSystemFactorOfSCL)
    factors.RepetitiveMemberFactor = factors.StudRepetitiveFactor = 1.04f;
}

// Returns Cr, TQR 4.3.9, 8.3.7. The listed values of I-joists include it.
float RepetitiveFactor(const ServiceConditions& service, const Candidate& candidate, const DesignRun& run) {
  const bool isProduct = candidate.Is(MaterialType::IJoist) && GetEdition().ijoistProductData;
  if (service.loadSharing == LoadSharing::None || candidate.Is(MaterialType::CLT)) return 1;
  if (isProduct && !service.IsJoist()) return 1;
  if (service.IsBeam() || service.usage == Usage::Column) {
    return candidate.plies > 2 || service.fastener == BuiltUpFastener::NoPlies ? 1.15f : 1;
  }
  if (!IsRepeated(service, run)) return 1;
  if (isProduct)
    return GetEdition().systemFactorOfIJoists && service.loadSharing != LoadSharing::JoistHeader ? 1.07f : 1;
  return 1.15f;
}

void SetRepetitiveFactors(const ServiceConditions& service, const Candidate& candidate, const DesignRun& run, float b,
                          float d, ModificationFactors& factors) {
  if (b <= 4 + Near) factors.RepetitiveMemberFactor = RepetitiveFactor(service, candidate, run);
  factors.StudRepetitiveFactor = factors.RepetitiveMemberFactor;
  if (service.usage == Usage::WallStud && service.loadSharing != LoadSharing::None &&
      IsSpacingForSharing(service.spacing) && service.sheathedBothSides && std::fabs(b - 2) < Near &&
      run.settings.DesignCode != BuildingCode::UBC && !run.gravity.CaliforniaDsaCheck) {
    factors.UsesStudRepetitiveFactor = true;
    factors.StudRepetitiveFactor = TQRWallStudRepetitiveFactor(d);
  }
}

// Returns the lesser of the size factors in the catalogue and in the tables of the standard. A user's own
// catalogue may have a factor of 1 for every size.
TQRSizeFactors TakeLesser(const TQRSizeFactors& listed, const TQRSizeFactors& table) {
  return {std::min(listed.Fb, table.Fb), std::min(listed.Ft, table.Ft), std::min(listed.Fc, table.Fc)};
}

// True if the section of a user's list has only the size factor for bending, as lists of beams and joists do. This
// factor then also applies to tension and compression, since these strengths are lower too for deep lumber and utility
// grades.
bool HasFactorOfBendingAlone(const DBSection& section) {
  return section.CFb < 1 && section.CFt == 1 && section.CFc == 1;
}

void SetSawnSizeFactors(const Candidate& candidate, const DBSection* listed, ModificationFactors& factors) {
  const auto [b, d] = NominalSizes(candidate);
  const float thickness = std::min(b, d), width = std::max(b, d);
  const bool isOwn = candidate.material.custom;
  if (thickness <= 4 + Near) {
    TQRSizeFactors size{factors.SizeFactorFb, factors.SizeFactorFt, factors.SizeFactorFc};
    if (IsSouthernPine(candidate.species)) {
      size = TQRSouthernPineSizeFactors(size, thickness, width);
    } else if (candidate.section.custom || isOwn) {
      const TQRSizeFactors table = TQRDimensionLumberSizeFactors(candidate.grade.name, thickness, width);
      size = isOwn ? TakeLesser(size, table) : table;
    }
    factors.SizeFactorFb = factors.SizeFactorFbWeak = size.Fb;
    factors.SizeFactorFt = size.Ft;
    factors.SizeFactorFc = size.Fc;
    return;
  }
  // TQR 4.3.6 reduces only the bending strength of timbers. A user's list may have lower factors, but not higher ones.
  const TQRSizeFactors own =
      isOwn && listed ? TakeLesser({listed->CFb, listed->CFt, listed->CFc}, {}) : TQRSizeFactors();
  factors.SizeFactorFb = std::min(own.Fb, TQRTimberSizeFactor(d));
  factors.SizeFactorFbWeak = std::min(own.Fb, TQRTimberSizeFactor(b));
  factors.SizeFactorFt = own.Ft;
  factors.SizeFactorFc = own.Fc;
}

// Sets CM. The tabulated values of Southern Pine timbers already hold for wet service. TQR 4.3.3.
void SetLumberWetService(const Candidate& candidate, float thickness, ModificationFactors& factors) {
  if (thickness > 4 + Near) {
    if (IsSouthernPine(candidate.species)) return;
    factors.WetServiceFcPerp = 0.67f;
    factors.WetServiceFc = 0.91f;
    return;
  }
  const bool lowBending = candidate.grade.Fb * factors.SizeFactorFb <= 1150;
  const bool lowCompression = candidate.Is(MaterialType::Sawn) && candidate.grade.Fc * factors.SizeFactorFc <= 750;
  factors.WetServiceFb = lowBending ? 1 : 0.85f;
  factors.WetServiceFv = 0.97f;
  factors.WetServiceFcPerp = 0.67f;
  factors.WetServiceFc = lowCompression ? 1 : 0.8f;
  factors.WetServiceE = factors.WetServiceEmin = 0.9f;
}

void SetLumberFactors(const ServiceConditions& service, const Candidate& candidate, const DesignRun& run,
                      const DBSection* listed, ModificationFactors& factors) {
  const auto [b, d] = NominalSizes(candidate);
  const auto [thickness, width] = std::minmax(b, d);
  SetRepetitiveFactors(service, candidate, run, b, d, factors);
  if (candidate.IsLumber() && service.incised) {
    factors.IncisingFactor = service.incisingFactor;
    factors.IncisingFactorE = service.incisingFactorE;
  }
  const bool onWideFace = service.IsTurned() || (b > d) != service.bendsAboutWeakAxis;
  if (onWideFace) factors.FlatUseFactor = TQRLumberFlatUseFactor(thickness, width);
  if (candidate.Is(MaterialType::Sawn)) {
    SetSawnSizeFactors(candidate, listed, factors);
    // For an entered size, the size class shows whether the piece is a beam or stringer. Its nominal sizes may be half
    // an inch wrong, if the entered size isn't exactly a dressed one.
    const DBSection& section = candidate.section;
    const bool isOblong =
        section.custom ? section.sizeClass == SizeClass::BeamsAndStringers : width - thickness > 2 + Near;
    const bool isBeamOrStringer = thickness > 4 + Near && isOblong;
    if (isBeamOrStringer && !IsSouthernPine(candidate.species) && !IsRedwoodOrCypress(candidate.species.name)) {
      const TQRWideFaceFactors wideFace = TQRBeamsAndStringersOnWideFace(candidate.grade.name);
      if (onWideFace) {
        factors.FlatUseFactor *= wideFace.Fb;
        factors.WideFaceFactorE = wideFace.E;
      } else if (service.usage == Usage::Column) {
        factors.FlatBucklingFactor = wideFace.E;
      }
    }
  }
  if (!service.dryService) SetLumberWetService(candidate, thickness, factors);
}

// True for a user's own material of this type. Its file may have size factors from a time when it was visually graded
// lumber. Only that has the size factor CF (TQR 4.3.6); composite lumber has a volume factor in bending.
bool IsOwn(const Candidate& candidate, MaterialType type) {
  return candidate.material.custom && candidate.Is(type);
}

}  // namespace

ModificationFactors ComputeTQRAdjustmentFactors(const ServiceConditions& service, const Candidate& candidate,
                                                const DesignRun& run) {
  ModificationFactors factors;
  SetTemperatureFactors(service, factors);
  factors.FireRetardantFactor = service.fireRetardantFactor < 0.001f ? 1 : service.fireRetardantFactor;

  const DBSection* listed = FindListedSize(run.catalogue, candidate);
  const bool hasListedFactors = !candidate.Is(MaterialType::Glulam) && !candidate.Is(MaterialType::CLT);
  if (listed && hasListedFactors && !IsOwn(candidate, MaterialType::MSR)) {
    factors.SizeFactorFb = factors.SizeFactorFbWeak = listed->CFb;
    if (!IsOwn(candidate, MaterialType::SCL)) {
      factors.SizeFactorFt = listed->CFt;
      // The standard has no size factor for the shear strength of lumber, so a user's factor can only reduce it.
      factors.SectionShearFactor = IsOwn(candidate, MaterialType::Sawn) ? std::min(1.0f, listed->CFv) : listed->CFv;
    }
    if (candidate.material.materialType != MaterialType::SCL) factors.SizeFactorFc = listed->CFc;
    if (IsOwn(candidate, MaterialType::Sawn) && !candidate.ofTimberGrade && HasFactorOfBendingAlone(*listed))
      factors.SizeFactorFt = factors.SizeFactorFc = listed->CFb;
  }
  switch (candidate.material.materialType) {
    case MaterialType::Glulam: SetGlulamFactors(service, candidate, run, listed, factors); break;
    case MaterialType::SCL: SetCompositeLumberFactors(service, candidate, run, factors); break;
    default: SetLumberFactors(service, candidate, run, listed, factors);
  }
  if (const auto listed = GetIJoistSystemFactor(service, candidate); listed && !run.gravity.CaliforniaDsaCheck)
    factors.RepetitiveMemberFactor = factors.StudRepetitiveFactor = *listed;
  return factors;
}
