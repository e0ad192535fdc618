#include "member/design/GradeOfSize.h"

#include <algorithm>
#include <optional>

#include "common/edition/EditionRules.h"
#include "common/settings/GravityDesignSettings.h"
#include "common/units/Lengths.h"
#include "member/checks/DesignRun.h"
#include "member/checks/csa/AdjustedValues.h"
#include "member/checks/csa/SizeFactors.h"
#include "member/checks/shared/ListedSizes.h"
#include "member/checks/tqr/SizeFactors.h"
#include "member/model/DesignCases.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

constexpr int MisfitText = 7613, OtherGradeText = 7614, OtherMaterialText = 7615, EnterTimbersText = 7616,
              EnterLumberText = 7617, StudText = 7618, EmptyClassText = 7671, UnlistedWidthText = 7672,
              BoardText = 7673, TooFewLaminationsText = 27107, TooFewOnTheirSideText = 7679;

const GradeEntry* FindNo3Grade(const SpeciesEntry& species) {
  const auto found =
      std::ranges::find_if(species.grades, [](const GradeEntry& grade) { return IsNo3Grade(grade.name); });
  return found == species.grades.end() ? nullptr : &*found;
}

bool IsWideStud(const GradedPiece& piece) {
  return IsUSA() && piece.type == MaterialType::Sawn && !piece.ofTimbers &&
         IsTooWideForStudGrade(piece.grade, std::max(piece.b, piece.d));
}

// True if the piece is thinner than the lumber for which the standards have strengths: 2 in nominal (TQR 4.1.3) or 38
// mm. In Canada, this holds for machine-graded lumber too. Users may list the strengths of such boards in materials of
// their own.
bool IsBoard(const DBMaterial& material, const GradedPiece& piece) {
  const float thinnest = Millimetres(37.4f);  // sizes are typed to the whole millimetre
  const bool isLumber = piece.type == MaterialType::Sawn || (IsCanada() && piece.type == MaterialType::MSR);
  return isLumber && !piece.ofTimbers && !material.custom && std::min(piece.b, piece.d) < thinnest;
}

// A grade that exists in the size of the member.
struct FittingGrade {
  const MaterialEntry* material = nullptr;
  const GradeEntry* grade = nullptr;
  int rank = 0;  // the greater, the more the grade is like the one that the user chose
};

// Finds a grade that the program can suggest if the chosen one doesn't exist in the size of the member. Looks for the
// species of `piece` in all lists of sawn wood that are for the same kind of member as the list `given`. Prefers grades
// in `given` itself, then grades with the name of the chosen one, then grade No.2.
FittingGrade FindFittingGrade(const WLMaterialData& catalogue, const DBMaterial& given, GradedPiece piece) {
  FittingGrade best;
  const std::string_view wanted = piece.grade;
  const int multiPly = given.materialType == MaterialType::Sawn ? given.multiPly : 0;
  piece.type = MaterialType::Sawn;
  for (const MaterialEntry* material : catalogue.GetMaterialsInOrder(given.databaseType)) {
    const SpeciesEntry* species =
        material->materialType == MaterialType::Sawn ? material->FindSpecies(piece.species) : nullptr;
    if (!species) continue;
    for (const GradeEntry& grade : species->grades) {
      piece.grade = grade.name;
      piece.ofTimbers = HasLargeSections(grade);
      if (CompareWithGrade(piece, IsCanada()) != GradeFit::Fits || IsWideStud(piece)) continue;
      const int rank = 1 + 8 * (material->name == given.name) + 4 * (material->multiPly == multiPly) +
                       2 * EqualNoCase(grade.name, wanted) + (grade.name.find("No.2") != std::string::npos);
      if (rank > best.rank) best = {material, &grade, rank};
    }
  }
  return best;
}

// Returns the number of laminations of a section of US glulam, if its design values only hold for four
// laminations or more. Otherwise returns nothing.
std::optional<LaminationCount> CountRequiredLaminations(const DBMaterial& material, const DBSpecies& species,
                                                        const GradeEntry* grade, const DBSection& ply) {
  const bool lies = material.databaseType == DatabaseType::Slab || material.databaseType == DatabaseType::WallSlab;
  if (!IsUSA() || lies || material.materialType != MaterialType::Glulam ||
      material.glulamTable != GlulamTable::TableAOrC)
    return {};
  DBSection upright = ply;
  if (IsFlatGlulam(material, species, grade, ply)) upright.d = ply.b;
  return ply.laminationThickness > 0 ? GetLaminationCount(upright)
                                     : GetLaminationCount(upright.d, species.speciesGroup);
}

bool HasTooFewLaminations(const DBMaterial& material, const DBSpecies& species, const GradeEntry* grade,
                          const DBSection& ply) {
  constexpr int fewest = 4;  // the values of TQR table 5A hold from this number on
  const auto laminations = CountRequiredLaminations(material, species, grade, ply);
  return laminations && laminations->count < fewest;
}

bool IsBeyondList(const DBMaterial& material, const GradeEntry* grade, const DBSection& section) {
  if (!grade || !material.custom || !section.custom || material.materialType != MaterialType::Sawn ||
      IsLargeSection(section.b, section.d, 1, IsCanada()))
    return false;
  const float width = std::max(section.b, section.d);
  if (!FindNextWidth(grade, width)) return true;
  const DBSection* narrowest = FindNextWidth(grade, 0);
  const float tolerance = Millimetres(0.6f);
  return width < std::max(narrowest->b, narrowest->d) - tolerance;
}

// A section that lies flat has the lower strengths about its weak axis. If a user's list has no such strengths, the
// section has none, as if it was turned by 90 degrees.
void TakeFlatValues(DBGrade& grade) {
  grade.Fb = std::min(grade.Fb, grade.Fby);
  grade.FbComp = std::min(grade.FbComp, grade.Fby);
  grade.Fv = std::min(grade.Fv, grade.Fvy);
  if (grade.Fcpy > 0) grade.Fcp = std::min(grade.Fcp, grade.Fcpy);
  if (!(grade.E2 > 0 && grade.E2 < grade.E)) return;
  const float share = grade.E2 / grade.E;
  for (float* modulus : {&grade.E, &grade.ETrue, &grade.E05}) *modulus *= share;
}

// Canada: glulam that bends on the wide faces of its laminations has the bending and shear strength of their lumber.
// Its size factor follows from the width of the laminations, which is the depth of the section. Columns keep the
// modulus, which determines their buckling.
void TakeLaminationValues(DBGrade& grade, const DBGrade* lumber, float depth, bool isColumn) {
  const DBGrade values = lumber ? *lumber : DBGrade();  // no strength, so nothing passes
  const float bending = values.Fb * CSALaminationSizeFactor(depth);
  grade.Fb = std::min(grade.Fb, bending);
  grade.FbComp = std::min(grade.FbComp, bending);
  grade.Fv = std::min(grade.Fv, values.Fv);
  if (!isColumn) grade.E = std::min(grade.E, values.E);
}

// Writes a limit in the unit in which the standard has it.
std::string WriteLimit(float limit) {
  return Format("%.0f %s", limit, IsCanada() ? "mm" : "in");
}

std::string DescribeSizes(GradeFit fit) {
  const std::string limit = WriteLimit(GetLimitOfGrade(fit, IsCanada()));
  switch (fit) {
    case GradeFit::TooWideForLightFraming: return Format("up to %s wide", limit);
    case GradeFit::TooThinForTimbers:
      return Format(IsCanada() ? "in thicknesses of %s and more" : "in thicknesses above %s", limit);
    case GradeFit::TooThickForLumber:
      if (IsCanada()) return Format("in thicknesses below %s", limit);
      [[fallthrough]];
    default: return Format("up to %s thick", limit);
  }
}

}  // namespace

GradedPiece GetGradedPiece(const Candidate& candidate) {
  return {candidate.material.materialType, candidate.species.name, candidate.grade.name,
          candidate.ofTimberGrade,         candidate.PlyWidth(),   candidate.section.d};
}

DBGrade FindGradeOfSize(const CatalogueChoice& choice, const DesignRun& run) {
  const WGravityDesignSettings& gravity = run.gravity;
  DBGrade grade = *choice.grade;
  const DBSection& section = *choice.section;
  if (gravity.UseBeamStringerGrade && section.sizeClass != SizeClass::None)
    if (const GradeEntry* listed = choice.species->FindGrade(grade.name))
      grade = listed->ForSizeClass(SizeClass::BeamsAndStringers);
  const GradedPiece piece{choice.material->materialType,
                          choice.species->name,
                          choice.grade->name,
                          HasLargeSections(*choice.grade),
                          section.b,
                          section.d};
  const bool isWideStud = IsWideStud(piece);
  const GradeEntry* no3 = isWideStud ? FindNo3Grade(*choice.species) : nullptr;
  if (no3) grade = *no3;
  if ((isWideStud && !no3) || CompareWithGrade(piece, IsCanada()) != GradeFit::Fits ||
      IsBoard(*choice.material, piece) ||
      HasTooFewLaminations(*choice.material, *choice.species, choice.grade, section) ||
      IsBeyondList(*choice.material, choice.grade, section))
    grade.Fb = grade.FbComp = grade.Fby = grade.Ft = grade.Fc = 0;
  const bool flatGlulam = IsFlatGlulam(*choice.material, *choice.species, choice.grade, section);
  if (flatGlulam && IsCanada() && !HasWeakAxisProperties(choice.material))
    TakeLaminationValues(grade, FindLaminationGrade(run.catalogue, choice.species->name), section.d,
                         choice.material->databaseType == DatabaseType::Column);
  else if (flatGlulam || IsFlatCompositeLumber(*choice.material, section))
    TakeFlatValues(grade);
  return grade;
}

std::string DescribeThinGlulam(const DBMaterial& material, const DBSpecies& species, const GradeEntry* grade,
                               const DBSection& ply) {
  if (!HasTooFewLaminations(material, species, grade, ply)) return "";
  return Format(LoadText(IsFlatGlulam(material, species, grade, ply) ? TooFewOnTheirSideText : TooFewLaminationsText),
                CountRequiredLaminations(material, species, grade, ply)->leastDepth);
}

std::string DescribeUnlistedWidth(const DBMaterial& material, const GradeEntry* grade, const DBSection& section) {
  return IsBeyondList(material, grade, section) ? Format(LoadText(UnlistedWidthText), grade->name, material.name) : "";
}

std::string DescribeEmptyClass(const DBMaterial& material, const DBGrade& values, const DBSection& section) {
  const bool isEmpty = !(values.Fb > 0) && !(values.Fv > 0) && !(values.Fc > 0) && !(values.E > 0);
  if (!material.custom || material.materialType != MaterialType::Sawn || !isEmpty) return "";
  return Format(LoadText(EmptyClassText), values.name,
                section.sizeClass == SizeClass::BeamsAndStringers ? "Beams and Stringers" : "Posts and Timbers");
}

std::string DescribeMisfit(const WLMaterialData* catalogue, const DBMaterial& material, const GradedPiece& piece) {
  const GradeFit fit = CompareWithGrade(piece, IsCanada());
  if (IsBoard(material, piece))
    return Format(LoadText(MisfitText), std::string(piece.species), std::string(piece.grade),
                  IsCanada() ? "in thicknesses of 38 mm and more" : "in thicknesses of 1.5 in and more",
                  LoadText(BoardText));
  if (fit == GradeFit::Fits) return IsWideStud(piece) ? Format(LoadText(StudText), WriteLimit(6)) : "";
  const bool timber = IsLargeSection(piece.b, piece.d, 1, IsCanada());
  const FittingGrade other = catalogue ? FindFittingGrade(*catalogue, material, piece) : FittingGrade();
  const std::string species(piece.species), grade(piece.grade);
  const std::string advice = !other.grade ? Format(LoadText(timber ? EnterTimbersText : EnterLumberText), species)
                             : other.material->name == material.name
                                 ? Format(LoadText(OtherGradeText), other.grade->name)
                                 : Format(LoadText(OtherMaterialText), other.material->name, other.grade->name);
  return Format(LoadText(MisfitText), species, grade, DescribeSizes(fit), advice);
}
