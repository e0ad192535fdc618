// Writes the results of a design into the answer, as its element OutputData.
#include <algorithm>

#include "common/base/SetRevert.h"
#include "common/units/QuantityText.h"
#include "common/units/UnitConversion.h"
#include "member/checks/fastening/Fastening.h"
#include "member/design/Reactions.h"
#include "member/design/input/MemberAnalysis.h"
#include "member/results/WDesign.h"
#include "member/texts/SizeTexts.h"
#include "memberapp/transfer/TransferSubjects.h"
#include "platform/core/Text.h"

namespace {

TransferFields AddElement(XmlNode parent, const char* tag) {
  return TransferFields::Writing(parent.AppendChild(tag), TransferFields::LowerValue);
}

// Writes actual sizes, as a request has them, but steel beams by their nominal sizes.
void WriteProduct(TransferFields& fields, const WMember& member, const WProduct& product) {
  const bool steel = member.IsSteel();
  const auto size = [&](const char* key, float value) {
    fields.Add(key, FormatTransferNumber(value / GetShortLengthUnit(), IsMetric() ? 1 : 3));
  };
  const SectionEntry& section = *product.GetSection();
  fields.Add(steel ? "Strength" : "Species", product.GetSpeciesName());
  fields.Add(steel ? "Shape" : "Grade", product.GetGradeName());
  const bool hollow = steel && member.IsColumnLike();
  if (!steel || hollow) size("Width", product.GetActualWidth());
  const WidthEntry& width = *product.GetWidthRecord();
  if (steel && !hollow)
    fields.Add("Depth", FormatTransferNumber(IsMetric() ? width.groupD : width.groupNominalD, 0));
  else
    size("Depth", section.d);
  if (hollow) {
    constexpr float newtonsInKilogram = 9.80665f;
    const float weight = product.GetWeightPerLength() /
                         ToInternalForcePerLength(1, DisplayUnitSystem, 1, IsMetric() ? Scale::Metre : Scale::Foot);
    const SetRevert noFractions(Formats.FractionFormat, FRACTION_FORMAT::Decimal);
    fields.Add("Wall Thickness", Trim(FormatSize(member, SizeKind::Wall, section.listedT)));
    fields.Add("Mass", FormatTransferNumber(IsMetric() ? weight / newtonsInKilogram : weight, 1));
  } else if (steel) {
    fields.Add("Mass", FormatTransferNumber(IsMetric() ? section.nominalMass : section.nominalWeight, 0));
  }
  if (product.plies > 0) fields.Add("Plies", std::to_string(product.plies));
}

void WriteRatios(TransferFields& fields, const MemberDesignData& design, bool axial) {
  const auto ratio = [&](const char* check, float value) {
    fields.Add(Format("Analysis/Design Ratio-%s", check), FormatTransferNumber(value, 3));
  };
  constexpr float notChecked = 0.001f;
  ratio("Shear", std::max(design.shear.ratio, design.shear.ratioCombined));  // ratioCombined is for rotated members
  ratio("Bending", std::max(design.bending.sign[0].ratio, design.bending.sign[1].ratio));
  if (axial) {
    const CombinedResults& combined = design.combined;
    ratio("Axial", design.axial.ratio);
    ratio("Combined Axial+Bending", combined.ratio > notChecked ? combined.ratio : combined.ratioEccentric);
  }
  ratio("Deflection Total", design.deflection.worst[TotalDeflection].ratio);
  ratio("Deflection Live", design.deflection.worst[LiveDeflection].ratio);
}

// Writes what the design left unchecked, such as a hanger that isn't in the
// table. No ratio and no exit code shows that.
void WriteWarnings(TransferFields& fields, const MemberDesignData& design, const std::string& general) {
  std::string text = general.empty() ? "" : general + " ";
  for (const DesignMessage& message : design.messages)
    if (const std::string line = ReplaceAll(message.text, "\n", " ");
        message.NeedsWarning() && text.find(line) == std::string::npos)
      text += line + " ";
  // The nails, screws or bolts that join the plies have no ratio in the answer. So this text has to say if they fail.
  if (design.fastening.status != FasteningStatus::Good) text += DescribeFasteningFault(design.fastening.status);
  if (!text.empty()) fields.Add("Warning", Trim(text));
}

// Returns the self-weight per length; for panels that of the strip that is designed.
float GetOwnWeight(const WMember& member, const WProduct& product) {
  if (!member.IsSlab()) return product.GetWeightPerLength();
  const DBSection& section = *product.GetSection();
  return product.GetWeightPerLength() * GetUnitWidth() / (member.IsGlulamSlab() ? section.d : section.b);
}

void WriteReactions(TransferFields fields, const WMember& member, const WAnalysis& analysis) {
  const SetRevert zeroAsNumber(Formats.ShowZeroAsText, false);
  const auto force = [&](const std::string& key, float value) { fields.Add(key, Trim(FormatForce(value))); };
  // Programs that read the file expect the reactions of a roof panel under the names for a wall.
  const bool lateral = member.IsColumnLike() || member.data.usage == Usage::RoofPanel;
  for (size_t i = 0; i < analysis.supports.size(); ++i) {
    force(Format(lateral ? "Lateral Reaction Pos-Support %d" : "Downward Reaction-Support %d", i),
          analysis.supports[i].maximum);
    force(Format(lateral ? "Lateral Reaction Neg-Support %d" : "Uplift Reaction-Support %d", i),
          analysis.supports[i].uplift);
  }
  if (!lateral) return;
  force("Axial Compression", analysis.axial.maximum);
  force("Axial Tension", analysis.axial.uplift);
}

void WriteSuggestedSection(XmlNode outputData, const WMember& member, const WProduct& product,
                           const WAnalysis& analysis, const AnswerRemarks& remarks) {
  const MemberDesignData* design = product.GetDesignResults(WDesignResults::Governing);
  if (!design || !product.GetSection() || !product.GetWidthRecord()) return;
  TransferFields fields = AddElement(outputData, "SuggestedSection");
  WriteProduct(fields, member, product);
  WriteRatios(fields, *design, member.IsColumnLike());
  WriteWarnings(fields, *design, remarks.warnings);
  if (!remarks.toConfirm.empty()) fields.Add("Confirm", remarks.toConfirm);
  WriteReactions(AddElement(fields.GetElement(), "Reactions"), member, analysis);
}

// Analyses the column again for another section. Its size changes the eccentricity of axial loads,
// and so the moment that the supports resist.
WAnalysis AnalyzeColumnOf(const WProduct& section, const WMember& designed, const DesignSettings& settings) {
  WMember column = designed;
  column.data.product.CopySelection(section);
  column.UpdateColumnLoads(true, settings.gravity);
  column.PlaceLoadsForAnalysis();
  return AnalyzeMember(column, settings);
}

}  // namespace

void WriteOutputData(XmlNode outputData, const WMember& designed, const DesignSettings& settings,
                     const AnswerRemarks& remarks) {
  const WAnalysis* analysed = designed.GetCurrentAnalysis();
  if (!analysed) return;
  if (!designed.results.designMode) {
    WProduct product = designed.data.product;
    if (const MemberDesignData* design = product.GetDesignResults(WDesignResults::Governing))
      product.plies = design->plies;
    return WriteSuggestedSection(outputData, designed, product, *analysed, remarks);
  }
  // The reactions of the analysis include the weight of the best section. For every other section its
  // own weight replaces that of the best one.
  WAnalysis analysis = *analysed;
  DesignCurves curves = CollectDesignCurves(analysis);
  for (const WProduct& candidate : designed.results.candidates) {
    if (designed.HasAutoEccentricityLoad()) {
      analysis = AnalyzeColumnOf(candidate, designed, settings);
      curves = CollectDesignCurves(analysis);
    }
    AddSelfWeightToReactions(analysis, curves,
                             settings.analysis.ManualSelfWeight ? 0 : GetOwnWeight(designed, candidate));
    WriteSuggestedSection(outputData, designed, candidate, analysis, remarks);
  }
}
