// Writes the deflection and vibration rows of the check table.
#include <cmath>
#include <utility>

#include "common/edition/CustomerOptions.h"
#include "member/model/DesignCases.h"
#include "member/model/EditionMembers.h"
#include "member/results/MemberDesignData.h"
#include "memberapp/report/checks/CheckSections.h"
#include "memberapp/report/checks/CheckTable.h"

namespace {

// The table calls deflections up to this negligible, in inches or mm, since its numbers have fewer decimals.
constexpr float Negligible = 0.001f;
constexpr int LargestSpanRatio = 999;

struct DeflectionLine {
  DeflectionKind kind;
  const char *name, *plainLabel;
  CsvLabel interior, cantilever;
};

std::vector<DeflectionLine> ChooseDeflectionRows(const CheckedSection& checked) {
  using enum CsvLabel;
  const DeflectionLine permanent{PermanentDeflection, IsCanada() ? "Perm" : "Dead",
                                 IsCanada() ? " Perm. Defl'n " : " Dead  Defl'n ", InteriorDeflectionDeadAnalysis,
                                 CantileverDeflectionDeadAnalysis};
  const DeflectionLine live{LiveDeflection, "Live", " Live  Defl'n ", InteriorDeflectionLiveAnalysis,
                            CantileverDeflectionLiveAnalysis};
  const DeflectionLine total{TotalDeflection, "Total", " Total Defl'n ", InteriorDeflectionTotalAnalysis,
                             CantileverDeflectionTotalAnalysis};
  if (checked.IsCambered()) return {live};
  if (IsCanada() || checked.input.gravity.DeadDeflection || GetEdition().alwaysDeadDeflection)
    return {permanent, live, total};
  return {live, total};
}

// Formats a deflection with at least one blank in front, to separate it from its label.
std::string FormatDeflection(float length) {
  const int decimals = IsMetric() ? 1 : 2;
  const float shown = InReportUnit(ReportUnit::Size, length);
  const std::string text = FormatNumberToWidth(shown, 6, decimals);
  return text.starts_with(' ') ? text : FormatNumberToWidth(shown, 6, decimals - 1);
}

void PrintDeflectionRow(CheckTable& table, CheckRow row, const DeflectionResults::Value& found, CsvLabel csv) {
  if (std::fabs(found.value) <= Negligible) {
    row.analysis = "negligible";
    table.Add(std::move(row));
    table.Record(csv, {"negligible"});
    return;
  }
  // Stored deflections are positive upwards, shown ones downwards. Most editions show them without a sign.
  const float shown = GetEdition().signedDeflections ? -found.value : std::fabs(found.value);
  const float spanRatio = std::fabs(found.length / found.value);
  row.analysis = Format("%s = %s L/%-3d", FormatDeflection(shown), spanRatio >= LargestSpanRatio + 1 ? "<" : " ",
                        static_cast<int>(std::min<float>(spanRatio, LargestSpanRatio)));
  if (!(found.allowed > 0)) {
    table.Add(row);
    table.Record(csv, {InReportUnit(ReportUnit::Size, shown)});
    return;
  }
  row.design = FormatDeflection(found.allowed) +
               (found.absolute ? " (absolute)" : Format(" =  L/%-3ld", std::lround(found.length / found.allowed)));
  row.unit = GetUnitText(ReportUnit::Size);
  row.ratio = table.RatioText(found.ratio);
  table.Add(row);
  table.Record(csv, {InReportUnit(ReportUnit::Size, shown), InReportUnit(ReportUnit::Size, found.allowed),
                     CheckTable::RatioToRecord(found.ratio)});
}

void PrintDeflectionGroup(CheckTable& table, bool cantilever) {
  const DeflectionResults& deflection = table.checked.data.deflection;
  const DeflectionResults::Group& group = cantilever ? deflection.cantilever : deflection.interior;
  if (group.entry < 0) return;  // the member has no interior span, or no cantilever
  const bool apart = table.checked.HasSeparateCantileverRows();
  bool first = true;
  for (const DeflectionLine& row : ChooseDeflectionRows(table.checked)) {
    const char* place = !std::exchange(first, false) ? "" : cantilever ? "Cantil." : "Interior";
    CheckRow cells{apart ? Format(" %-8s%5s", place, row.name) : row.plainLabel};
    cells.belowRule = apart && cantilever && *place != 0;
    PrintDeflectionRow(table, std::move(cells), group.kind[row.kind], cantilever ? row.cantilever : row.interior);
  }
}

std::string FormatSpan(float length, Rounding rounding = Rounding::Nearest) {
  const double shown = RoundToPower(InReportUnit(ReportUnit::Length, length), -3, rounding);
  return Format("%.3f %s", shown, GetUnitText(ReportUnit::Length));
}

bool IsVibrationByClearSpan(const ReportInput& input) {
  return input.UsesIJoistVibrationCheck() && (GetEdition().vibrationByClearSpan || input.Is(ProductCode::TessalineLVL));
}

// Writes how much the floor deflects under a point load of 1 kN, the limit for it, and the ratio of the two. The
// vibration check of I-joists calculates these values. Only the reports of two firms' editions show them.
void PrintStiffnessRatioLine(CheckTable& table) {
  const VibrationResults& vibration = table.checked.data.vibration;
  const CustomerOptions& customer = GetEdition();
  if (!(customer.bareJoistLimit || customer.floorDeflectionCheck) || !(vibration.deflectionLimit > 0)) return;
  const auto text = [](float length) {
    return FormatNumberToWidth(InReportUnit(ReportUnit::Size, length), 7, IsMetric() ? 2 : 3);
  };
  const std::string deflection = text(vibration.deflection), limit = text(vibration.deflectionLimit);
  const float ratio = vibration.deflection / vibration.deflectionLimit;
  table.Add(
      CheckRow{"    Defl'n", "=" + deflection, "=" + limit, GetUnitText(ReportUnit::Size), "", table.RatioText(ratio)});
  table.Record(CsvLabel::VibrationDeflectionActual, {deflection, limit, CheckTable::RatioToRecord(ratio)});
}

}  // namespace

void PrintDeflectionRows(CheckTable& table) {
  const ReportInput& input = table.checked.input;
  const DeflectionResults& deflection = table.checked.data.deflection;
  table.RecordHeading(CsvLabel::DeflectionDesignResults);
  if (deflection.entry < 0) {
    table.AddFailure(" Deflection", {"Failed - the section has no stiffness"}, CsvLabel::InteriorDeflectionLiveAnalysis,
                     3);
    return;
  }
  if (table.checked.HasSeparateCantileverRows()) {
    table.AddGroup("Deflection:");
    PrintDeflectionGroup(table, false);
    PrintDeflectionGroup(table, true);
  } else {
    PrintDeflectionGroup(table, table.checked.IsCantileverWorst());
  }
  if (const auto& bare = deflection.worst[BareJoistDeflection]; bare.entry >= 0)
    PrintDeflectionRow(table, {" Bare  Defl'n "}, bare, CsvLabel::BareDeflectionAnalysis);
  // The note says that the immediate deflection under long-term loads is left out, so that only their creep counts. The
  // factor for total deflection multiplies the immediate deflection. Up to 1 it stands for the creep alone. Files and
  // requests may contain greater factors, which include immediate deflection: then the note would be false.
  if (IsUSA() && input.settings.analysis.IBCDeflection && input.gravity.TotalDeflectionFactor <= 1 &&
      !table.checked.IsCambered())
    table.AddNote("Immediate long-term deflection not included per IBC Table 1604.3 Note d.");
}

bool CantileverGovernsDeflection(const CheckedSection& checked) {
  return checked.HasDeflection() && !checked.HasSeparateCantileverRows() && checked.IsCantileverWorst();
}

void PrintVibrationLines(CheckTable& table) {
  const ReportInput& input = table.checked.input;
  const VibrationResults& vibration = table.checked.data.vibration;
  if (OmitsVibration(input.gravity, input.GetUsage()))
    return table.AddRemark(" Vibration", {"not checked, as set in the design settings", 17});
  if (!(vibration.span > 0)) {
    const bool asked = vibration.lacksJoistValues || CSAJoistVibrationReportApplies(input.member, input.gravity);
    const std::string limit = input.member.joist && asked ? FindExceededFloorLimit(input, input.designData).line : "";
    if (!limit.empty()) table.AddRemark(" Vibration", {"design not available for " + limit, 17});
    return;
  }
  Comparison row{
      " Vibration",           "Lmax", "Lv", ReportUnit::Length, vibration.span, vibration.limit, vibration.ratio,
      CsvLabel::VibrationLmax};
  if (input.VibrationApplies()) {
    row.demandSymbol = input.IsEditionIJoistMember() ? "Lspan" : "L";
    row.capacitySymbol = input.IsEditionIJoistMember() ? "L" : "Lv";
  }
  row.capacityRounding = Rounding::Down;
  const bool byClearSpan = IsVibrationByClearSpan(input);
  if (byClearSpan) row.mark = "*";
  row.namesRatio =
      byClearSpan || input.VibrationApplies() || input.HasPanelVibration() || !GetEdition().plainVibrationRatio;
  table.Add(row);
  PrintStiffnessRatioLine(table);
}

void PrintClearSpanNote(const ReportInput& input, ReportSection& out) {
  if (IsVibrationByClearSpan(input)) out.Write("* Clear Span \n");
}

void PrintMaximumVibrationLength(const ReportInput& input, ReportSection& out) {
  const VibrationResults& vibration = input.designData.vibration;
  if (!GetEdition().vibrationLinesOnPage || !(vibration.span > 0)) return;
  out.AddParagraph("Maximum Vibration Length: " + FormatSpan(vibration.limit, Rounding::Down));
  if (!vibration.passed && vibration.span > vibration.limit)
    out.AddParagraph(Format("#### WARNING: Longest span of %s exceeds maximum vibration length %s",
                            FormatSpan(vibration.span), FormatSpan(vibration.limit, Rounding::Down)),
                     ReportColour::Warning);
}
