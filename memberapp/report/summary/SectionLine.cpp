// The line of the summary that names the section: material, species, grade, size and plies, as each edition words it.
#include <cmath>

#include "common/edition/CustomerOptions.h"
#include "common/edition/EditionRules.h"
#include "common/edition/EditionTable.h"
#include "common/edition/EditionTraits.h"
#include "common/text/NameList.h"
#include "common/text/TextTools.h"
#include "common/units/Lengths.h"
#include "member/model/EditionMembers.h"
#include "memberapp/report/ReportInput.h"
#include "memberapp/report/ReportText.h"
#include "memberapp/report/sections/SectionSizeText.h"
#include "memberapp/report/summary/SummaryPanels.h"

namespace {

bool IsAbout(float length, float other) {
  return std::fabs(length - other) <= Millimetres(1);
}
std::string Size(float length, bool label) {
  return Trim(FormatSizeText(length, {.truncation = TRUNCATION_STYLE::RemoveZeros, .label = label}));
}
// Returns breadth by depth. Each inch value has its mark, while "mm" is written once.
std::string BreadthByDepth(float b, float d) {
  return Size(b, !IsMetric()) + "x" + Size(d, true);
}
bool IsNotApplicable(const std::string& name) {
  return EqualNoCase(name, "N/A");
}
bool IsHeader(const ReportInput& input) {
  return GetEdition().joistHeaders && input.member.iJoist.header;
}

class SectionLine {
 public:
  explicit SectionLine(const ReportInput& input)
      : input_(input), member_(input.member), section_(input.section), product_(member_.data.product) {}

  std::string Describe() const {
    return JoinTexts({GetTitle(), input_.IsEditionIJoistMember() ? DescribeIJoist() : DescribeOther()}, " ");
  }

 private:
  std::string GetTitle() const {
    if (!customer_.memberTitle) return "";
    const Usage usage = input_.GetUsage();
    const std::string title = IsHeader(input_)             ? "HEADER"
                              : usage == Usage::Column     ? "COLUMN"
                              : usage == Usage::WallStud   ? "WALL"
                              : input_.IsBeamUsage()       ? "BEAM"
                              : usage == Usage::FloorJoist ? "FLOOR JOIST"
                              : usage == Usage::RoofJoist  ? "ROOF JOIST"
                                                           : "";
    return JoinTexts({title, input_.IsEditionIJoistMember() ? "" : "SECTION"}, " ") + ":";
  }

  std::string Listed(const std::vector<std::string>& fields) const {
    return JoinTexts(fields, customer_.plainSeparators ? " " : ", ");
  }

  std::string Capitalized(const std::string& name) const {
    return input_.Is(ProductCode::PernholmSCL) ? CapitalizeWords(name, 4) : name;
  }

  std::string GetMaterial() const {
    if (!customer_.materialInSectionLine && !(customer_.sclNamedAsProduct && input_.Is(MaterialType::SCL))) return "";
    if (input_.Is(ProductCode::TessalineLVL)) return input_.IsBuiltUp() ? "Tessaline® LVL Built-Up" : "Tessaline® LVL";
    const std::string name = product_.GetMaterialName();
    return name == "Pemrose Decking" && IsLamSlab() ? "Pemrose Lam Decking" : Capitalized(name);
  }

  std::string GetGrade() const { return IsNotApplicable(product_.GetGradeName()) ? "" : product_.GetGradeName(); }
  bool IsLamSlab() const { return member_.IsGlulamSlab() && IsPemroseLamMember(member_); }

  std::string GetPlies() const {
    const int plies = input_.designData.plies;
    const bool singleJoist = plies == 1 && input_.IsEditionIJoistMember() && !member_.iJoist.header;
    if (!input_.HasBuiltUpFastener() || plies < 1 || singleJoist) return "";
    if (customer_.plainSeparators && (plies == 2 || plies == 3)) return plies == 2 ? "Double" : "Triple";
    return Format("%d-ply", plies);
  }

  // --- Descriptions of I-joists ---

  std::string DescribeIJoist() const {
    const std::string species = product_.GetSpeciesName(), grade = GetGrade(), depth = GetJoistDepth();
    if (customer_.plainSeparators) {
      const char* shape = member_.data.tapered ? "Tapered" : member_.data.pitched ? "Pitched" : "";
      const bool graded = !grade.empty() && !customer_.sclNamedAsProduct;
      return Listed({GetPlies(), depth, shape, GetMaterial(), species, graded ? "(" + grade + ")" : ""});
    }
    if (EditionHas(EditionTrait::OwnJoistNames))
      return JoinTexts(
          {GetMaterial(), depth, species, grade.empty() ? "" : GetFlange(), GetPlies(), DescribeSpacing(input_)}, " ");
    if (grade.empty()) return Listed({species, depth, GetFlange(), GetPlies()});
    if (IsStandardEdition()) return Listed({GetMaterial(), species, grade, depth, GetFlange(), GetPlies()});
    if (customer_.sclNamedAsProduct || IsMorvikJoist())
      return Listed({GetMaterial(), depth + " " + GetJoistName(), GetFlange(), GetPlies()});
    return Listed({GetMaterial(), grade, depth, species, GetFlange(), GetPlies()});
  }

  std::string GetJoistDepth() const {
    if (member_.data.tapered || member_.data.pitched) return FormatChangingDepth(member_);
    if (!customer_.plainSeparators && !customer_.sclNamedAsProduct && !EditionHas(EditionTrait::OwnJoistNames) &&
        !IsStandardEdition() && !IsMorvikJoist())
      return Size(section_.d, true) + " Depth (d)";
    return Size(section_.d, true);
  }

  // True if the file of the material names Morvik as its edition.
  bool IsMorvikJoist() const { return input_.material.edition == static_cast<int>(OXRCustomer::Morvik); }

  std::string GetJoistName() const {
    if (!IsMorvikJoist()) return GetGrade();
    return Format("%s%.0f%s MorvikJoist", product_.GetSpeciesName() == "With Morvik Window" ? "A3" : "B3",
                  std::ceil(section_.d / Inches(1) - 0.001f), product_.GetGradeName() == "MSR" ? "M" : "E");
  }

  // Returns the size by which a firm names the flange. For flanges of lumber this is the nominal size in inches.
  float NameFlangeSize(float size) const {
    constexpr struct { float actual, nominal; } lumber[] = {{38.1f, 50.8f}, {63.5f, 76.2f}, {88.9f, 101.6f}};
    if (IsStandardEdition() || input_.Is(ProductCode::IJoist7) || IsMetric()) return size;
    for (const auto& each : lumber)
      if (IsAbout(size, Millimetres(each.actual))) return Millimetres(each.nominal);
    return size;
  }

  std::string GetFlange() const {
    if (!(section_.flangeThickness > 0)) return "";
    const auto [thin, wide] = std::minmax(section_.flangeThickness, section_.b);
    return BreadthByDepth(NameFlangeSize(thin), NameFlangeSize(wide)) + " flange";
  }

  // --- Descriptions of sections of all other materials ---

  std::string DescribeOther() const {
    const bool unnamedSpecies = input_.Is(MaterialType::SCL) && IsNotApplicable(product_.GetSpeciesName());
    const bool withMaterial = !customer_.plainSeparators && (!unnamedSpecies || input_.Is(ProductCode::SCL18));
    const std::string material = withMaterial ? GetMaterial() : "";
    const std::string grade = member_.IsCLT() ? DescribeLayup() : GetGrade();
    const std::string name = HasOwnName()
                                 ? JoinTexts({material, GetPanelTitle()}, " ")
                                 : Listed({material, unnamedSpecies ? "" : Capitalized(product_.GetSpeciesName())});
    return JoinTexts({Listed({name, grade, FormatSize(), GetPlies()}), FormatBuiltUpSize()}, " ");
  }

  // True for products that are named without a species.
  bool HasOwnName() const {
    return member_.IsCLT() || IsPemroseLamMember(member_) || input_.Is(ProductCode::TessalineLVL) ||
           (EditionHas(EditionTrait::OwnJoistNames) && input_.Is(ProductCode::LVL14));
  }

  std::string GetPanelTitle() const {
    if (!member_.IsCLT() && !IsLamSlab()) return "";
    const Usage usage = input_.GetUsage();
    const char* title = usage == Usage::RoofPanel    ? "Roof Panel"
                        : usage == Usage::FloorPanel ? "Floor Panel"
                        : usage == Usage::WallPanel  ? "Wall Panel"
                                                     : "Beam";
    return JoinTexts({member_.IsCLT() && EditionHas(EditionTrait::OwnPanels) ? product_.GetSpeciesName() : "", title},
                     " ");
  }

  // Returns the number of this panel among those with the same thickness and layers, from 1.
  int GetLayupVersion() const {
    const WidthEntry* width = member_.GetWidthRecord();
    int version = 1;
    for (int before = 0; width && before < member_.data.sectionOccurrence; ++before)
      if (const SectionEntry* other = width->FindSectionByDepth(section_.d, Millimetres(0.5f), before))
        version += other->cltLayers == section_.cltLayers && other->cltDoubleOuter == section_.cltDoubleOuter;
    return version;
  }

  std::string DescribeLayup() const {
    const std::string grade = product_.GetGradeName(), layup = grade.substr(0, grade.find(','));
    const float thickness = (member_.IsSlab() ? section_.d : section_.b) / Millimetres(1);
    const std::string designation = Format("%s %.0f-%d", layup, thickness, section_.cltLayers);
    if (EditionHas(EditionTrait::OwnPanels))
      return designation + Trim(grade.substr(std::min(layup.size() + 1, grade.size())));
    if (input_.Is(ProductCode::CLT28)) {
      const int version = GetLayupVersion();
      return designation + (section_.cltDoubleOuter ? "ss-TL" : "s-TL") + (version > 1 ? Format("-v%d", version) : "");
    }
    return Format("%s, %s, %d layers%s", product_.GetSpeciesName(), layup, section_.cltLayers,
                  input_.Is(ProductCode::CLT29) && section_.cltDoubleOuter ? " XL" : "");
  }

  // True if the actual size of the section is its nominal size.
  bool HasWholeSizes() const {
    return IsAbout(section_.b, Inches(section_.nominalB)) && IsAbout(section_.d, Inches(section_.nominalD));
  }
  bool IsNamedByNominalSize() const {
    return !IsMetric() && !member_.IsSlab() && !member_.data.customSize && !HasWholeSizes() && section_.nominalB > 0;
  }

  std::string FormatSize() const {
    if (member_.IsSteel() || IsNamedByNominalSize()) return Trim(FormatSectionSize(input_, &section_));
    if (member_.IsGlulamSlab()) return Format("%s (%s width)", Size(section_.b, true), Size(section_.d, true));
    if (member_.IsSlab()) return Format("%s (%s width)", Size(section_.d, true), Size(GetUnitWidth(), true));
    const auto isWholeInches = [](float size) { return IsAbout(size, Inches(std::round(size / Inches(1)))); };
    const bool readsAsNominal =
        member_.data.customSize && !IsMetric() && isWholeInches(section_.b) && isWholeInches(section_.d);
    return BreadthByDepth(section_.b, section_.d) + (readsAsNominal ? " actual" : "");
  }

  std::string FormatBuiltUpSize() const {
    if (member_.IsSteel() || input_.Is(MaterialType::IJoist) || (!input_.IsBuiltUp() && !IsNamedByNominalSize()))
      return "";
    const int plies = input_.IsBuiltUp() ? input_.designData.plies : 1;
    return "(" + BreadthByDepth(section_.b * static_cast<float>(plies), section_.d) + ")";
  }

  const ReportInput& input_;
  const WMember& member_;
  const DBSection& section_;
  const WProduct& product_;
  const CustomerOptions& customer_ = GetEdition();
};

}  // namespace

std::string DescribeSectionLine(const ReportInput& input) {
  return SectionLine(input).Describe();
}

std::string DescribeSpacing(const ReportInput& input) {
  const Usage usage = input.GetUsage();
  if ((!input.IsJoistUsage() && usage != Usage::WallStud) || IsHeader(input)) return "";
  const std::string spacing = Size(input.member.GetSpacing(), true);
  if (EditionHas(EditionTrait::OwnJoistNames) && input.IsEditionIJoistMember()) return Format("@ %s o.c.", spacing);
  const char* start = usage == Usage::FloorJoist  ? "Floor joist spaced"
                      : usage == Usage::RoofJoist ? "Roof joist spaced"
                                                  : "Spaced";
  return Format("%s at %s %s", start, spacing, GetEdition().signedUplift ? "o/c" : "c/c");
}
