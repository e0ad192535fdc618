#include "memberapp/report/sections/SectionSizeText.h"

#include <cmath>

#include "common/edition/CustomerOptions.h"
#include "common/units/UnitConversion.h"
#include "member/model/joist/DepthProfile.h"
#include "memberapp/report/ReportInput.h"
#include "memberapp/report/ReportText.h"

namespace {

// Formats a size: millimetres as they are, inches by their nominal value.
std::string Dimension(float actual, float nominalInches) {
  if (IsMetric()) return Format("%.0f", InReportUnit(ReportUnit::Size, actual));
  return Format("%g",
                std::round(1000 * (nominalInches > 0 ? nominalInches : InReportUnit(ReportUnit::Size, actual))) / 1000);
}

// Returns the size of flanges of lumber; null for other flanges.
const char* GetFlangeText(const DBSection& joist) {
  const auto measures = [&](float millimetres) {
    const auto is = [=](float size) {
      return std::fabs(FromInternalLength(size, Metric, Scale::Millimetre) - millimetres) <= 2;
    };
    return is(joist.b) || is(joist.flangeThickness);
  };
  if (measures(64)) return IsMetric() ? "38x64" : "2x3";
  return !measures(89) ? nullptr : IsMetric() ? "38x89" : "2x4";
}

}  // namespace

std::string FormatSectionSize(const DBSection* section, MaterialType type, bool steelColumn) {
  if (!section) return "";
  const std::string width = Dimension(section->b, section->nominalB), depth = Dimension(section->d, section->nominalD);
  if (type == MaterialType::IJoist && GetEdition().joistsNamedByDepth) return " " + depth;
  if (type == MaterialType::IJoist && GetEdition().productLine && GetFlangeText(*section))
    return Format(" %s %s", GetFlangeText(*section), depth);
  if (type == MaterialType::Steel && steelColumn)
    return Format(" %sx%sx%.3g", depth, width, IsMetric() ? section->listedT : section->nominalT);
  if (type == MaterialType::Steel)
    return Format(" %sx%.0f", depth, IsMetric() ? section->nominalMass : section->nominalWeight);
  return Format(" %sx%s", width, depth);
}

std::string FormatEditionSectionSize(const DBSection& section, MaterialType type) {
  const auto size = [](float length) { return FormatSizeText(length, {.label = !IsMetric()}); };
  return type == MaterialType::IJoist ? " " + size(section.d) : Format(" %s x %s", size(section.b), size(section.d));
}

std::string FormatChangingDepth(const WMember& member) {
  const DepthProfile depths(member);
  const auto size = [&](float depth) {
    const std::string number =
        Trim(FormatSizeText(depth, {.truncation = TRUNCATION_STYLE::RemoveZeros, .label = true}));
    return member.data.tapered && !IsMetric() ? Format("%.4g\"", InReportUnit(ReportUnit::Size, depth)) : number;
  };
  const float ridge = member.data.ridgeLocation / member.GetLength();
  const bool hasRidge = member.data.pitched && ridge > 0 && ridge < 1;
  return size(depths.GetDepthAt(0)) + (hasRidge ? " - " + size(depths.GetDepthAt(ridge)) : "") + " - " +
         size(depths.GetDepthAt(1));
}

std::string FormatSectionSize(const ReportInput& input, const DBSection* section) {
  if (section && HasChangingDepth(input.member)) return " " + FormatChangingDepth(input.member);
  const MaterialType type = input.material.materialType;
  if (section && IsTable(input.kind) && type != MaterialType::Steel) return FormatEditionSectionSize(*section, type);
  return FormatSectionSize(section, type, input.IsUpright());
}

float GetSlopedLength(const WMember& member) {
  return member.IsColumnLike() ? member.GetOverallLength() : member.GetOverallLength() / member.GetSlopeCosine();
}

std::string FormatPlies(const ReportInput& input) {
  const int plies = input.designData.plies;
  return plies > 1 || (input.HasBuiltUpFastener() && !GetEdition().ijoistProductData) ? Format(" %d-ply", plies) : "";
}
