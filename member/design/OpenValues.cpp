#include "member/design/OpenValues.h"

#include <algorithm>
#include <cmath>

#include "common/edition/EditionRules.h"
#include "common/materials/LumberSizeFactor.h"
#include "common/materials/WLMaterialData.h"
#include "common/units/Lengths.h"
#include "common/units/QuantityText.h"
#include "common/units/Units.h"
#include "member/checks/csa/AdjustedValues.h"
#include "member/checks/csa/SizeFactors.h"
#include "member/checks/shared/ListedSizes.h"
#include "member/checks/tqr/AdjustedValues.h"
#include "member/checks/tqr/SizeFactors.h"
#include "member/design/ShearStiffness.h"
#include "member/model/PanelLayers.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

constexpr int NoWeightText = 7604, NoShearConstantText = 7605, ReplacedText = 7607, LayersText = 7608,
              SizeFactorText = 7609, DepthFactorText = 7612, WidthRatioText = 7670, NoLaminationFactorsText = 7674,
              OpenLaminationFactorsText = 7675, LiesFlatText = 7676, GlulamOnItsSideText = 7677,
              NoFlatStrengthText = 7678, NoTensionText = 65071;

// True if the grade has no tension strength, and the member needs one: on a slope, the part below an interior support
// hangs from it.
bool LacksTensionStrength(const DesignRun& run, const Candidate& candidate) {
  const DesignedMember& member = run.member;
  const bool hangs = !member.service.IsVertical() && std::fabs(member.slopeAngle) > 0.001f && member.spans.size() > 1;
  if (!hangs || candidate.Is(MaterialType::IJoist) || candidate.Is(MaterialType::Steel)) return false;
  const float strength =
      IsUSA() ? TQRCase(run, candidate, 0).TensionValue() : CSACase(run, candidate, 0).TensionStrength();
  return !(strength > 0);
}

float SumOfLayers(const DBSection& section) {
  float sum = 0;
  for (int i = 0; i < section.cltLayers; ++i) sum += GetPanelLayerThickness(i, section);
  return sum;
}

bool HasOwnWeakAxis(const Candidate& candidate) {
  return candidate.Is(MaterialType::SCL) ||
         (candidate.Is(MaterialType::Glulam) && HasWeakAxisProperties(&candidate.material));
}

bool HasTwoFaces(const Candidate& candidate) {
  const DatabaseType list = candidate.material.databaseType;
  return candidate.Is(MaterialType::Glulam) && list != DatabaseType::Column && list != DatabaseType::Wall;
}

bool LiesFlat(const DesignBearing& bearing) {
  return bearing.type == SupportType::SillPlate || bearing.type == SupportType::Wall;
}

bool LacksFlatBearing(const Candidate& wood) {
  return HasOwnWeakAxis(wood) && !(wood.grade.Fcpy > 0);
}

constexpr float ThickestLumber = 4.01f;  // nominal inches; pieces thicker than 4 in are timbers

// True for southern pine lumber. Its grades list the strengths of one width only, and
// size factors convert these to other widths.
bool HasValuesOfOneWidth(const Candidate& candidate) {
  constexpr int southernPine = 1;
  return IsUSA() && candidate.species.speciesGroup == southernPine &&
         std::min(candidate.section.nominalB, candidate.section.nominalD) < ThickestLumber;
}

// True if a size factor of this grade isn't 1. If all of them are 1, users may have forgotten to enter them.
bool HasSizeFactors(const GradeEntry* grade) {
  return grade && std::ranges::any_of(grade->GetWidths(), [](const WidthEntry& width) {
           return std::ranges::any_of(width.sections, [](const SectionEntry& size) { return size.CFb != 1; });
         });
}

// Returns the size factor CF of the bending strength of US lumber and timbers for their nominal size.
float GetUSLumberFactor(const Candidate& candidate) {
  const auto [b, d] = std::minmax(candidate.section.nominalB, candidate.section.nominalD);
  return b < ThickestLumber ? TQRDimensionLumberSizeFactors(candidate.grade.name, b, d).Fb
                            : TQRTimberSizeFactor(candidate.section.nominalD);
}

// Returns a sentence about the size factor of this section in the user's own material database, if the user should
// check it. For example, it may still be 1, as in a new section, or lower than the factor of the design standard.
// Otherwise returns an empty text.
std::string DescribeSizeFactor(const DesignRun& run, const Candidate& candidate) {
  const DBSection& section = candidate.section;
  if (run.member.service.usage == Usage::Column && HasFewLaminations(run.catalogue, candidate)) {
    const DBSection* listed = FindListedSize(run.catalogue, candidate);
    if (!listed) return LoadText(NoLaminationFactorsText);
    const bool isOpen = listed->CFt == 1 && listed->CFc == 1 && listed->CFv == 1;
    return isOpen ? LoadText(OpenLaminationFactorsText) : "";
  }
  if (!candidate.material.custom) return "";
  if (candidate.Is(MaterialType::Sawn) && HasValuesOfOneWidth(candidate) &&
      HasSizeFactors(FindCatalogueGrade(run.catalogue, candidate)))
    return candidate.factors.SizeFactorFb == 1
               ? ""
               : Format(LoadText(WidthRatioText), FormatStress(candidate.grade.Fb), candidate.factors.SizeFactorFb);
  if (section.custom) return "";
  if (candidate.Is(MaterialType::SCL)) {  // the manufacturers' size factors are below 1 for depths over 12 in
    const float factor = IsUSA() ? section.CFb : section.CFbCanada;
    return factor >= 1 && section.d > Inches(12.1f) ? Format(LoadText(DepthFactorText), factor) : "";
  }
  if (!candidate.Is(MaterialType::Sawn)) return "";
  if (const float factor = IsUSA() ? GetUSLumberFactor(candidate) : 0; section.CFb < factor - 0.001f)
    return Format(LoadText(SizeFactorText), section.CFb, factor, "TQR");
  if (const auto entered = IsCanada() ? FindLowerSizeFactor(run, candidate) : std::nullopt)
    return Format(LoadText(SizeFactorText), *entered, CSALumberSizeFactor(candidate.PlyWidth(), section.d), "O86");
  return "";
}

}  // namespace

std::vector<std::string> DescribeMissingValues(const DesignRun& run, const Candidate& candidate) {
  std::vector<std::string> missing;
  if (!run.settings.ManualSelfWeight && !(candidate.weight > 0)) missing.push_back(LoadText(NoWeightText));
  if (LacksTensionStrength(run, candidate)) missing.push_back(LoadText(NoTensionText));
  if (LacksShearConstant(candidate)) missing.push_back(LoadText(NoShearConstantText));
  if (candidate.Is(MaterialType::CLT)) {
    const float layers = SumOfLayers(candidate.section);
    const float thickness = run.member.service.IsPanel() ? candidate.section.d : candidate.PlyWidth();
    const NumberStyle style{.length = 1, .precision = IsMetric() ? 0 : 3, .label = true};
    if (layers > 0 && std::fabs(layers - thickness) > Millimetres(2))
      missing.push_back(Format(LoadText(LayersText), FormatLength(layers, style), FormatLength(thickness, style)));
  }
  return missing;
}

std::vector<std::string> DescribeReplacedValues(const DesignRun& run, const Candidate& candidate,
                                                const MemberDesignData& results) {
  const DBGrade& grade = candidate.grade;
  const ServiceConditions& service = run.member.service;
  const bool onEdge = !service.bendsAboutWeakAxis && service.orientationAngle < 89.999f;
  const bool balanced = candidate.material.glulamTable == GlulamTable::TableBOrD;
  bool flatBearing = service.orientationAngle > 0.001f && LacksFlatBearing(candidate);
  for (const DesignSupport& support : run.member.supports)
    flatBearing |= support.bearing.wood && LiesFlat(support.bearing) && LacksFlatBearing(*support.bearing.wood);

  const struct {
    bool replaced;
    const char *open, *taken;
  } values[] = {{candidate.Is(MaterialType::Glulam) && !(grade.FbComp > 0) && !balanced && onEdge &&
                     results.bending.sign[1].ratio > 0,
                 "Fb (comp)", "Fb"},
                {candidate.Is(MaterialType::Glulam) && HasOwnWeakAxis(candidate) && !(grade.E2 > 0), "Ey", "E"},
                {flatBearing, "Fcpy", "Fcp"},
                {HasTwoFaces(candidate) && !(grade.FcpComp > 0) && grade.Fcp > 0, "Fcp (comp)", "Fcp"},
                {HasTwoFaces(candidate) && !(grade.Fcp > 0) && grade.FcpComp > 0, "Fcp", "Fcp (comp)"}};
  std::vector<std::string> texts;
  for (const auto& [replaced, open, taken] : values)
    if (replaced) texts.push_back(Format(LoadText(ReplacedText), open, taken));
  const bool flatLumber = IsFlatCompositeLumber(candidate.material, candidate.section, candidate.plies);
  if (flatLumber) texts.push_back(LoadText(LiesFlatText));
  if (flatLumber && !(grade.Fby > 0 && grade.Fvy > 0)) texts.push_back(LoadText(NoFlatStrengthText));
  const bool lowered = candidate.PlyWidth() > candidate.section.d ||
                       (service.usage == Usage::Column && HasFewLaminations(run.catalogue, candidate));
  if (lowered && IsGlulamOnItsSide(run.catalogue, candidate)) texts.push_back(LoadText(GlulamOnItsSideText));
  if (const std::string factor = DescribeSizeFactor(run, candidate); !factor.empty()) texts.push_back(factor);
  return texts;
}
