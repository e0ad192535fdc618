#include <algorithm>
#include <cmath>

#include "common/base/SetRevert.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "member/design/tables/SpanTable.h"
#include "member/results/WDesign.h"
#include "memberapp/report/ReportInput.h"
#include "memberapp/report/ReportText.h"
#include "memberapp/report/sections/SectionSizeText.h"
#include "memberapp/report/tables/ProductTables.h"
#include "memberapp/report/tables/UncheckedParts.h"
#include "memberapp/report/tables/UnusualSettings.h"

namespace {

constexpr int TableWidth = 83, SizeWidth = 18, LeastSeriesWidth = 18;

// Formats a bearing length, rounded up to eighths of an inch or to millimetres.
std::string FormatBearing(float length) {
  const float step = ToInternalLength(IsMetric() ? 1 : 0.125f, DisplayUnitSystem, 1);
  return FormatSizeText(
      std::ceil(length / step - 0.01f) * step,
      {.precision = IsMetric() ? 0 : 3, .fractions = FRACTION_FORMAT::Decimal, .denominator = 1, .label = true});
}

class SpanTable {
 public:
  SpanTable(const ReportInput& input, ReportSection& out)
      : input_(input),
        out_(out),
        member_(input.member),
        bySpacing_(member_.IsJoist()),
        withBearings_(!input.Is(MaterialType::IJoist) || input.IsEditionIJoistMember()) {
    for (const WProduct& product : member_.results.candidates) {
      sizeWidth_ = std::max(sizeWidth_, static_cast<int>(CharacterCount(GetLabel(product))));
      seriesWidth_ = std::max(seriesWidth_, static_cast<int>(CharacterCount(DescribeSeries(input, product))));
    }
  }

  void Print() {
    PrintHeading();
    std::string last;
    for (const WProduct& product : member_.results.candidates) {
      const std::string label = GetLabel(product);
      if (label != last) out_.AddRule('-', GetWidth());
      out_.Print("%-*s %-*s |", sizeWidth_, label == last ? "" : label, seriesWidth_, DescribeSeries(input_, product));
      int width = bySpacing_ ? 11 : 13;
      for (const WDesign::SpanTableColumn& column : product.designs.front().spanTable)
        out_.AddCell(GetCell(column), std::exchange(width, 12));
      out_.EndRow();
      last = label;
    }
    out_.AddRule('-', GetWidth());
    out_.Write("\n");
    PrintNotes();
    PrintCreep();
    PrintUnusualSettings(input_, out_);
    NoteLoadsThatMove(input_, out_);
    WarnOfUncheckedParts(input_, out_, [this](const WProduct& product) {
      // The label of an I-joist is only its depth, so its series is added.
      return GetLabel(product) + (input_.Is(MaterialType::IJoist) ? " " + DescribeSeries(input_, product) : "");
    });
  }

 private:
  int GetWidth() const { return TableWidth + sizeWidth_ - SizeWidth + seriesWidth_ - LeastSeriesWidth; }

  std::string GetLabel(const WProduct& product) const {
    return Trim(FormatSectionSize(input_, product.GetSection())) +
           (product.plies > 1 ? Format(" %d-ply", product.plies) : "");
  }

  // Returns the bearing length that the table assumes. Rows that need another one get a note.
  float GetReferenceBearing() const {
    const bool simple = member_.GetSpanCount() == 1;
    if (input_.Is(MaterialType::IJoist)) return ToInternalLength(simple ? 1.75f : 3.5f, Imperial, Scale::Inch);
    return simple ? input_.gravity.MinBearingLengthExterior : input_.gravity.MinBearingLengthInterior;
  }

  void PrintHeading() const {
    const bool roof = input_.GetUsage() == Usage::RoofJoist || input_.GetUsage() == Usage::RoofPanel;
    const std::string unit = IsMetric() ? "(mm)" : "";
    const bool depthOnly = input_.Is(MaterialType::IJoist);
    const char* series = depthOnly ? "Series" : input_.Is(MaterialType::Glulam) ? "Grade/Combn." : "Species/Grade";
    const auto line = [&](const std::string& size, const char* name, const std::string& spans) {
      out_.Print("%-*s %-*s |%s\n", sizeWidth_, size, seriesWidth_, name, spans);
    };
    out_.AddRule('=', GetWidth());
    out_.Print("%34s%s%s\n", "MAXIMUM ",
               input_.IsBeamUsage() ? "BEAM CLEAR SPANS"
               : roof               ? "ROOF CLEAR SPANS"
                                    : "FLOOR CLEAR SPANS",
               IsMetric() ? "(m)" : "");
    out_.AddRule('=', GetWidth());
    line((depthOnly ? "Depth" : "Width x Depth") + unit, series,
         bySpacing_ ? "                 Spacing" + unit : "       Span");
    if (bySpacing_)
      line("", "",
           IsMetric() ? "    305         406         488         610"
                      : "    12\"         16\"        19.2\"        24\"");
  }

  std::string GetCell(const WDesign::SpanTableColumn& column) {
    uplift_ |= column.uplift;
    const float span = GetLongestSpan(member_, column.spanLengths);
    if (AreEqual(span, SpanNotMade)) {
      floorTooThin_ = true;
      return "n/a    ";
    }
    // A span of less than 1 in would be rounded down to 0, so the table has a dash instead.
    if (span < ToInternalLength(1, Imperial, Scale::Inch)) return "-     ";
    return FormatTableSpan(input_, span) + (withBearings_ ? MarkBearing(column) : "  ");
  }

  std::string MarkBearing(const WDesign::SpanTableColumn& column) {
    const float bearing = std::max(MaxValue(column.bearingLengths), 0.0f);
    const bool stiffeners = std::ranges::count(column.bearingCodes, WebStiffeners::Present) > 0;
    if (!stiffeners && AreEqual(bearing, GetReferenceBearing(), ToInternalLength(1, Metric, Scale::Millimetre)))
      return "  ";
    const std::string note =
        Format(" - %s bearing length required%s", FormatBearing(bearing), stiffeners ? ", with stiffeners" : "");
    const size_t index = std::ranges::find(notes_, note) - notes_.begin();
    if (index == notes_.size()) notes_.push_back(note);
    return GetNoteMark(static_cast<int>(index));
  }

  // US: prints the creep factor if the user entered another one than the usual.
  void PrintCreep() const {
    const float creep = input_.gravity.TotalDeflectionFactor;
    const bool counts = IsUSA() && !input_.settings.analysis.IBCDeflection && !input_.gravity.CaliforniaDsaCheck;
    if (counts && !AreEqual(creep, WGravityDesignSettings().TotalDeflectionFactor))
      out_.Print("Total deflection = %1.2f permanent + \"live\"\n", creep);
  }

  void PrintNotes() const {
    if (floorTooThin_) out_.Write("n/a - the subfloor is too thin for that spacing.\n");
    if (uplift_)
      out_.Write(
          "Span ratio chosen causes uplift forces on one or more computed spans of the table above.\n"
          "Fasten the members to their supports against uplift, or choose another span ratio.\n");
    if (!withBearings_) return;
    out_.Write("Required bearing length :");
    if (const float reference = GetReferenceBearing(); reference > DefaultTolerance)
      out_.Print(" %s,%s unless otherwise noted:", FormatBearing(reference),
                 input_.Is(MaterialType::IJoist) ? " without stiffeners," : "");
    out_.EndRow();
    for (int i = 0; i < std::ssize(notes_); ++i) out_.Print("%s%s\n", GetNoteMark(i), notes_[i]);
  }

  const ReportInput& input_;
  ReportSection& out_;
  const WMember& member_;
  const bool bySpacing_, withBearings_;
  int sizeWidth_ = SizeWidth, seriesWidth_ = LeastSeriesWidth;
  bool uplift_ = false, floorTooThin_ = false;
  std::vector<std::string> notes_;
};

}  // namespace

void PrintSpanTable(const ReportInput& input, ReportSection& out) {
  SpanTable(input, out).Print();
  out.Write("\n");
}

void NoteLoadsThatMove(const ReportInput& input, ReportSection& out) {
  const bool any = std::ranges::any_of(input.member.data.loads, [](const WLoad* load) {
    return !load->IsFullLength() && load->GetMemberLoadType() < WMemberLoadType::ConcentratedLive;
  });
  if (any)
    out.AddParagraph(
        "Point loads and partial loads move with the spans of this table. Each load keeps its relative position in "
        "its span, or its distance from the support of a cantilever.");
}

float GetLongestSpan(const WMember& member, const std::vector<float>& spans) {
  float longest = SpanNotMade;
  for (int i = 0; i < std::ssize(spans); ++i)
    if (member.GetSpanKind(i) == SpanKind::Ordinary) longest = std::max(longest, spans[i]);
  return longest;
}

std::string FormatTableSpan(const ReportInput& input, float span) {
  const double size = InReportUnit(ReportUnit::Size, span);
  if (IsMetric()) return Format("%.3f", std::floor(size) / 1000);
  const bool whole = input.settings.preferences.SpanTableWholeInch;
  const double inches = whole ? std::floor(size) : std::floor(10 * size) / 10;
  if (Formats.ImperialLengthStyle == Scale::Foot) return Format("%.3f'", std::floor(1000 * inches / 12) / 1000);
  return Format("%.0f'-%.*f\"", std::floor(inches / 12), whole ? 0 : 1, std::fmod(inches, 12));
}

std::string GetNoteMark(int index) {
  constexpr int letters = 26;
  const char last = static_cast<char>('a' + index % letters);
  if (index < letters) return {last, ' '};
  return {static_cast<char>('a' + (index / letters - 1) % letters), last};
}

std::string DescribeSeries(const ReportInput& input, const WProduct& product) {
  const auto counts = [](const std::string& name) { return !name.empty() && !EqualNoCase(name, "N/A"); };
  const MaterialEntry* material = input.member.GetMaterial();
  const bool bySpecies = counts(product.GetSpeciesName()) && material && material->GetSpecies().size() > 1;
  return Trim((bySpecies ? product.GetSpeciesName() : "") + " " +
              (counts(product.GetGradeName()) ? product.GetGradeName() : ""));
}
