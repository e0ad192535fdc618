// Writes what the designer has to know about a section in addition to its checks.
#include <algorithm>
#include <cmath>

#include "common/edition/CustomerOptions.h"
#include "common/edition/EditionRules.h"
#include "common/edition/EditionTraits.h"
#include "common/errors/ErrorCodes.h"
#include "common/text/NameList.h"
#include "common/units/Lengths.h"
#include "common/units/QuantityText.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "member/model/DesignCases.h"
#include "member/results/WDesign.h"
#include "memberapp/report/checks/CheckSections.h"
#include "memberapp/report/checks/CheckedSection.h"
#include "memberapp/report/sections/FireAndFloor.h"
#include "memberapp/report/sections/MemberDescription.h"
#include "platform/core/StringTable.h"

namespace {

namespace Warning {
enum : int {
  FivePlies = 184,
  TwoPliesNeeded = 857,
  NoSteelResistance = 1746,
  DeflectionLimit = 1762,
  CustomSize = 2978,
  StockLength = 3005,
  DeepGlulam = 3061,
  ShearInSpan = 4188,
  LargeDeflection = 4272,
  ManufacturedLength = 4948,
  NotchStiffness = 7219,
  NoComponentAdditiveMethod = 7522,
  NoFireRetardantFactor = 64860,
};
// Numbers of the texts that warn of a design without the secondary moment, for O86-09, -14 and -19.
constexpr int NoSecondaryMoment[] = {2324, 2339, 1687};
}  // namespace Warning

constexpr float DeepestGlulam = 12;  // greatest ratio of depth to breadth that is recommended for glulam
constexpr int LeastTotalLimit = 180, LeastPermanentLimit = 360;

void WarnOfSizeClass(const CheckedSection& checked, ReportSection& out) {
  struct Texts {
    CustomSizeClass sizeClass;
    int us, of2009, of2014, from2019;
  };
  constexpr Texts table[] = {{CustomSizeClass::TooWideForMachineGraded, 1261, 1249, 1455, 1684},
                             {CustomSizeClass::TooSmallForTimber, 1260, 1255, 1457, 1685},
                             {CustomSizeClass::TooLargeForLumber, 1254, 1253, 1456, 1686}};
  for (const Texts& texts : table)
    if (texts.sizeClass == checked.data.sizeClass)
      out.AddParagraph(LoadText(IsUSA() ? texts.us : checked.ByO86Edition(texts.of2009, texts.of2014, texts.from2019)));
}

void WarnOfSection(const CheckedSection& checked, ReportSection& out) {
  const ReportInput& input = checked.input;
  const MemberDesignData& data = checked.data;
  const WMemberData& chosen = input.member.data;
  if (IsCanada() && !(data.notch.interiorDepthPassed && data.notch.lengthPassed))
    out.AddParagraph(LoadText(Warning::NotchStiffness));
  if (data.bending.steelLengthBeyondTable)
    out.AddParagraph(LoadText(Warning::NoSteelResistance), ReportColour::Warning);
  if (IsEditionDeepSCLSection(data.plies, input.section.nominalD, input.material.materialType))
    out.AddParagraph(LoadText(Warning::TwoPliesNeeded));
  if (data.plies > 4 && input.GetUsage() == Usage::Column &&
      (IsCanada() || chosen.builtUpFastener == BuiltUpFastener::Nailed))
    out.AddParagraph(LoadText(Warning::FivePlies));
  if (!chosen.customSize && !input.section.custom) return;

  if (GetEdition().warnsOfUnlistedSizes && !(input.Is(MaterialType::CLT) && input.IsBeamUsage()))
    out.AddParagraph(LoadText(Warning::CustomSize));
  WarnOfSizeClass(checked, out);
  const float width = input.section.b * static_cast<float>(data.plies);
  if (IsUSA() && input.Is(MaterialType::Glulam) && input.section.d > DeepestGlulam * width)
    out.AddParagraph(LoadText(Warning::DeepGlulam));
}

void WarnOfFire(const ReportInput& input, ReportSection& out) {
  if (IsCanada() && !input.IsComponentAdditiveUsable())
    out.AddParagraph(LoadText(Warning::NoComponentAdditiveMethod) + GetFireSeparationNote(input));
}

void WarnOfLength(const ReportInput& input, ReportSection& out) {
  if (input.design.lengthWithinLimit || !input.settings.preferences.StockLengthWarning) return;
  const float listed = input.section.stockLength;  // stock length; in feet in the US
  const float length = IsCanada() ? listed : ToInternalLength(listed, Imperial, Scale::Foot);
  const bool binding = EditionHas(EditionTrait::BindingStockLength);
  out.AddParagraph(Format(LoadText(binding ? Warning::ManufacturedLength : Warning::StockLength),
                          InReportUnit(ReportUnit::Length, length), GetUnitText(ReportUnit::Length)),
                   binding ? ReportColour::Warning : ReportColour::Plain);
}

void WarnOfResults(const CheckedSection& checked, ReportSection& out) {
  const ReportInput& input = checked.input;
  const auto& worst = checked.data.deflection.worst;
  const float largest = std::max(std::fabs(worst[LiveDeflection].value), std::fabs(worst[TotalDeflection].value));
  if (GetEdition().warnsOfLargeDeflection && largest > ToInternalLength(1, Imperial, Scale::Inch))
    out.AddParagraph(LoadText(Warning::LargeDeflection));
  WarnOfSecondaryMoment(checked, out);
  if (input.analysis.greatestShearInSpan) out.AddParagraph(LoadText(Warning::ShearInSpan), ReportColour::Warning);
}

// Warns if the member needs a bearing longer than a quarter of its span. The design increases the bearing length
// as needed, which shortens the span and removes loads from it. So even a load far beyond the strength of the
// member could pass. Usual bearings are much shorter than a quarter of the span. With a greater limit, more
// overloaded members would pass without a warning.
void WarnOfLongBearing(const ReportInput& input, ReportSection& out) {
  if (input.IsUpright()) return;
  const WMember& member = input.member;
  const std::vector<BearingResults::Support>& found = input.designData.bearing.supports;
  float longest = 0;
  for (int span = 0; span < member.GetSpanCount(); ++span)
    for (const int i : {span, span + 1}) {
      const WSupportingMember* at = member.GetSupportAt(i);
      if (member.GetSpanKind(span) != SpanKind::Ordinary || i >= std::ssize(found) || !at) continue;
      const bool searched = at->support.bearingLength == BearingLength::Unknown && found[i].hanger.empty();
      if (searched && !member.IsConnection(i) && found[i].length > member.GetSpanLength(span) / 4)
        longest = std::max(longest, found[i].length);
    }
  if (longest > 0)
    out.AddParagraph(Format("WARNING: This member needs a bearing length of %s, which is more than a quarter of its "
                            "span. Enter the actual bearing lengths.",
                            FormatLength(longest, {.label = true})),
                     ReportColour::Warning);
}

// Repeats messages of the design that no row shows: an opening that was left out or is misplaced, or a fire that can't
// be rated.
void RepeatDesignMessages(const ReportInput& input, ReportSection& out) {
  const std::string inFirstLines = input.designData.FindMessage(ErrorCode::GradeNotInSize);
  for (const DesignMessage& message : input.designData.messages)
    if (message.text != inFirstLines && (message.NeedsWarning() || message.code == ErrorCode::WebOpeningsRemoved))
      out.AddParagraph("WARNING: " + ReplaceAll(message.text, "\n", " "), ReportColour::Warning);
}

// Warns of hangers and connections that weren't checked. If a run finds no hanger in the table, its report has a
// message about that, and needs no warning here. The run also enters a hanger without a product at this support. Later
// runs have no message about it, so this warning takes its place.
void WarnOfUncheckedHangers(const ReportInput& input, ReportSection& out) {
  const WMember& member = input.member;
  const std::vector<BearingResults::Support>& found = input.designData.bearing.supports;
  std::string hangers, connections;
  for (int i = 0; i <= member.GetSpanCount(); ++i) {
    const WSupportingMember* at = member.GetSupportAt(i);
    if (!at || at->support.connection.design) continue;
    const int number = i + !member.HasStartCantilever();
    const bool isReported = i < std::ssize(found) && found[i].lacksHanger;
    if (at->support.type == SupportType::Hanger && !isReported) AppendToList(hangers, Format("support %d", number));
    if (at->support.type == SupportType::Connection) AppendToList(connections, Format("support %d", number));
  }
  if (!hangers.empty())
    out.AddParagraph(Format("WARNING: Hangers that have not been checked: %s. You must verify them.", hangers),
                     ReportColour::Warning);
  if (!connections.empty())
    out.AddParagraph(Format("WARNING: Connections that have not been designed: %s. You must design them.", connections),
                     ReportColour::Warning);
}

// Warns of deflections without a limit. Settings and old files may contain a limit of 0,
// for which the table has no ratio or no row.
void WarnOfMissingLimits(const CheckedSection& checked, ReportSection& out) {
  const WMemberData& data = checked.input.member.data;
  if (data.useAbsoluteLimit && data.absoluteDeflectionLimit > 0) return;
  const bool live = data.liveDeflectionLimit > 0, total = data.totalDeflectionLimit > 0 || checked.IsCambered();
  if (!live || !total)
    out.AddParagraph(
        Format("WARNING: %s has no limit, so it is not checked. Enter a limit.", live    ? "Total deflection"
                                                                                 : total ? "Live deflection"
                                                                                         : "Deflection"),
        ReportColour::Warning);
}

void WarnOfDeflectionLimits(const CheckedSection& checked, ReportSection& out) {
  const WMember& member = checked.input.member;
  WarnOfMissingLimits(checked, out);
  if (IsUSA() || checked.IsCambered()) return;
  const std::string& text = LoadText(Warning::DeflectionLimit);
  if (member.data.totalDeflectionLimit < LeastTotalLimit)
    out.AddParagraph(
        Format(text, "WARNING", "total", LeastTotalLimit, checked.ByO86Edition("4.4.2", "5.4.2", "5.4.2")));
  if (member.data.permanentDeflectionLimit < LeastPermanentLimit)
    out.AddParagraph(
        Format(text, "NOTE", "permanent", LeastPermanentLimit, checked.ByO86Edition("4.4.3", "5.4.3", "5.4.3")));
}

}  // namespace

void WarnOfTreatment(const ReportInput& input, ReportSection& out) {
  const float factor = input.member.data.fireRetardantFactor;  // old files may have 0, which the design treats as 1
  if (HasFireRetardantTreatment(input) && (IsNearZero(factor) || AreEqual(factor, 1)))
    out.AddParagraph(LoadText(Warning::NoFireRetardantFactor), ReportColour::Warning);
}

bool OmitsSecondaryMoment(const CheckedSection& checked) {
  return IsCanada() && checked.input.gravity.OmitSecondaryMoment && checked.HasCombined();
}

void WarnOfSecondaryMoment(const CheckedSection& checked, ReportSection& out) {
  if (OmitsSecondaryMoment(checked))
    out.AddParagraph(LoadText(Warning::NoSecondaryMoment[checked.ByO86Edition(0, 1, 2)]), ReportColour::Warning);
}

void PrintResultSummary(const ReportInput& input, ReportSection& out) {
  const CheckedSection checked{input, input.designData};
  WarnOfSection(checked, out);
  WarnOfTreatment(input, out);
  WarnOfFire(input, out);
  WarnOfLength(input, out);
  WarnOfResults(checked, out);
  WarnOfDeflectionLimits(checked, out);
  RepeatDesignMessages(input, out);
}

void WarnOfMember(const ReportInput& input, ReportSection& out) {
  WarnOfEntries(input, out);
  WarnOfLongBearing(input, out);
  WarnOfUncheckedHangers(input, out);
  if (!input.IsDesignMode()) out.AddParagraph(DescribeUnknownFasteners(input), ReportColour::Warning);
}

// True if a bearing is shorter than building codes permit on wood or steel, even if this length is enough for the
// loads. `found`: asks for lengths that the program found, instead of those that the user entered.
static bool HasShortBearing(const ReportInput& input, bool found) {
  const WMember& member = input.member;
  if (input.IsUpright() || member.IsSlab() || (IsCanada() && input.GetUsage() != Usage::FloorJoist)) return false;
  const std::vector<BearingResults::Support>& bearings = input.designData.bearing.supports;
  for (int i = 0; i < std::ssize(bearings); ++i) {
    const WSupportingMember* at = member.GetSupportAt(i);
    if (!at || member.IsFreeEnd(i) || member.IsConnection(i) || !bearings[i].hanger.empty()) continue;
    const bool isFound = at->support.bearingLength == BearingLength::Unknown;
    if (isFound == found && bearings[i].length > 0 && bearings[i].length < Millimetres(37.5f)) return true;
  }
  return false;
}

static const char* GetLeastBearingClause(const ReportInput& input) {
  const bool floor = input.GetUsage() == Usage::FloorJoist || input.GetUsage() == Usage::Beam;
  return IsCanada() ? "NBC 9.23.9.1" : floor ? "IRC R502.6" : "IRC R802.6";
}

void NoteShortBearing(const ReportInput& input, ReportSection& out) {
  if (HasShortBearing(input, false))
    out.AddParagraph(
        Format("NOTE: A bearing length is less than %s, the minimum on wood or steel. Masonry requires "
               "more (%s).",
               IsMetric() ? "38 mm" : "1-1/2\"", GetLeastBearingClause(input)));
}

std::string DescribeLeastBearing(const ReportInput& input) {
  if (!HasShortBearing(input, true)) return "";
  return Format("Build at least 1-1/2 in (38 mm) on wood or steel, more on masonry (%s).",
                GetLeastBearingClause(input));
}
