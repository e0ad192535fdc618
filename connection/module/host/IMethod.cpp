#include "connection/module/host/IMethod.h"

#include "connection/module/details/DowelChoices.h"
#include "connection/module/host/IDowel.h"
#include "connection/module/host/JointReport.h"
#include "connection/module/topology/IBeamToBeamSloped.h"

namespace {

namespace MethodText {
enum : int {
  CapacityExceeded = 80,
  StrongestFailed = 82,
  Warning = 83,
  FacePlates = 316,
  SidePlates = 317,
  AdjustmentFactors = 649,
  FactorsUS = 43,
  FactorValuesUS = 231,
  FactorsGlulam = 772,
  FactorValuesGlulam = 773,
  FactorsRivet = 17,
  FactorValuesCSA = 762,
  YieldLimits = 232,
  YieldModes = 293,
  SingleShearValues = 577,
  DoubleShearValues = 645,
};
}

std::string FormatFactor(std::optional<float> factor) {
  return factor ? Format("%4.2f", *factor) : " -  ";
}

std::string FormatFactorFine(std::optional<float> factor) {
  return factor ? Format("%5.3f", *factor) : " -  ";
}

void WriteFactorsUS(JointReport& report, int indent, const AdjustmentFactors& f, bool glulam) {
  report.Line(indent, glulam ? MethodText::FactorsGlulam : MethodText::FactorsUS);
  report.Line(indent, glulam ? MethodText::FactorValuesGlulam : MethodText::FactorValuesUS, FormatFactor(f.duration),
              FormatFactor(f.service), FormatFactor(f.temperature), FormatFactor(f.group), FormatFactorFine(f.geometry),
              FormatFactor(f.penetration), FormatFactor(f.sidePlate), FormatFactor(f.treatment), FormatFactor(f.shear));
}

// Writes the adjustment factors of CSA O86. The texts are those for timber rivets, the only
// fasteners that are designed by this code.
void WriteFactorsCSA(JointReport& report, int indent, const AdjustmentFactors& f) {
  report.Line(indent, MethodText::FactorsRivet);
  report.Line(indent, MethodText::FactorValuesCSA, FormatFactor(f.duration), FormatFactor(f.service),
              FormatFactor(f.treatment), FormatFactor(f.sidePlate), FormatFactor(f.material), FormatFactor(f.shear), "",
              "", "");
}

}  // namespace

const ModuleSettings& IMethod::GetSettings() const {
  return joint.settings;
}

const IMember& IMethod::GetMainMember() const {
  return IsSeismic() ? joint.purlin : joint.girder;
}

const std::string& IMethod::GetPlateName() const {
  return ModuleText(IsSeismic() ? MethodText::SidePlates : MethodText::FacePlates);
}

void IMethod::WriteFailure(JointReport& report) const {
  ReportCapacityWarning(report);
}

void IMethod::ReportCapacityWarning(JointReport& report) const {
  report.Write(6, ModuleText(MethodText::Warning) + GetPlateName() + ": " +
                      ModuleText(outcome.checkOnly ? MethodText::CapacityExceeded : MethodText::StrongestFailed));
}

void IMethod::WriteAdditionalData(JointReport& report, int indent) const {
  report.Line(indent, MethodText::AdjustmentFactors);
  if (GetSettings().IsUS())
    WriteFactorsUS(report, indent, outcome.factors, GetMainMember().IsGlulam());
  else
    WriteFactorsCSA(report, indent, outcome.factors);
}

void IDowel::WriteAdditionalData(JointReport& report, int indent) const {
  IMethod::WriteAdditionalData(report, indent);
  const ConnectorFormats& formats = report.settings.formats;
  report.NewLine();
  report.Line(indent, MethodText::YieldLimits, formats.GetForceUnit());
  report.Line(indent, MethodText::YieldModes);
  const auto mode = [&](int index) { return formats.BareForce(yieldValues[index]); };
  if (GetShearPlaneCount() == 1)
    report.Line(indent, MethodText::SingleShearValues, mode(0), mode(1), mode(2), mode(3), mode(4), mode(5));
  else
    report.Line(indent, MethodText::DoubleShearValues, mode(0), mode(1), mode(4), mode(5));
}

std::unique_ptr<DetailsChoices> IDowel::MakeChoices() {
  return MakeDowelChoices(*this);
}
