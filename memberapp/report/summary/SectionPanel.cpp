// The panel of the summary that describes the section, its use and its supports. If the section passes, this panel also
// says so. If it fails, another panel lists the failed criteria.
#include <algorithm>
#include <cmath>
#include <map>

#include "common/edition/CustomerOptions.h"
#include "common/edition/EditionRules.h"
#include "common/edition/EditionTraits.h"
#include "common/text/NameList.h"
#include "common/units/UnitConversion.h"
#include "member/checks/ijoist/JoistSeries.h"
#include "member/checks/openings/WebHoles.h"
#include "member/model/EditionMembers.h"
#include "member/model/joist/CompositeFloor.h"
#include "member/results/MemberDesignData.h"
#include "member/texts/MemberTexts.h"
#include "memberapp/report/CsvLabels.h"
#include "memberapp/report/ReportInput.h"
#include "memberapp/report/ReportText.h"
#include "memberapp/report/sections/BearingRows.h"
#include "memberapp/report/sections/FireAndFloor.h"
#include "memberapp/report/sections/MemberDescription.h"
#include "memberapp/report/sections/SectionSizeText.h"
#include "memberapp/report/summary/SummaryPanels.h"
#include "platform/core/StringTable.h"

namespace {

std::string FormatDistance(float length) {
  return Trim(FormatLength(length, {.truncation = TRUNCATION_STYLE::RemoveZeros, .label = true}));
}
std::string FormatSize(float length) {
  return Trim(FormatSizeText(length, {.label = true}));
}

// Returns the length of the piece from which the member is cut. The ends of a sloped member are cut plumb, so
// the piece has to be longer than the member.
float GetCutLength(const ReportInput& input) {
  const float slope = input.IsUpright() || input.HasOpenWeb() ? 0 : input.member.data.slopeAngle;
  return GetSlopedLength(input.member) + std::fabs(std::tan(DegreesToRadians(slope)) * input.section.d);
}

std::string DescribeClearSpans(const WMember& member) {
  if (!member.HasClearSpans()) return "unknown";
  std::vector<std::string> spans;
  for (int span = 0; span < member.GetSpanCount(); ++span)
    if (member.GetClearSpan(span) > 0) spans.push_back(FormatDistance(member.GetClearSpan(span)));
  if (member.data.slopeAngle < 0) std::ranges::reverse(spans);
  return JoinTexts(spans, ", ");
}

std::string DescribeLengths(const ReportInput& input) {
  const std::string total = "Total length: " + FormatDistance(GetCutLength(input));
  if (input.IsUpright()) return total;
  return Format("%s; Clear span%s: %s", total, input.member.data.slopeAngle != 0 ? "(horz)" : "",
                DescribeClearSpans(input.member));
}

std::string DescribeVolume(const ReportInput& input) {
  if (input.Is(MaterialType::IJoist) || input.Is(MaterialType::Steel)) return "";
  const auto length = [](float stored) { return InReportUnit(ReportUnit::Length, stored); };
  const bool perWidth = input.member.IsSlab() && input.member.IsCLT();
  const float volume = (perWidth ? 1 : length(input.section.b)) * length(input.section.d) *
                       length(GetCutLength(input)) * static_cast<float>(input.designData.plies);
  return Format("Volume = %.*f %s%s", IsMetric() ? 3 : 1, volume, IsMetric() ? "m^3" : "cu.ft.",
                !perWidth    ? ""
                : IsMetric() ? " / m"
                             : " / ft.");
}

std::string DescribeSlope(const ReportInput& input) {
  const float angle = input.member.data.slopeAngle;
  if (angle == 0 || input.IsUpright()) return "";
  if (!input.settings.preferences.Pitch) return Format("Slope: %3.1f deg", angle);
  return Format("Pitch: %s/12",
                Trim(FormatNumber(12 * std::tan(DegreesToRadians(angle)), 3, TRUNCATION_STYLE::RemoveZeros)));
}

std::string DescribeDetails(const ReportInput& input) {
  const WMemberData& data = input.member.data;
  const CustomSizeClass sizeClass = input.designData.sizeClass;
  const bool joist = input.IsEditionIJoistMember();
  const bool sharing = GetEdition().sclNamedAsProduct && (joist || input.Is(MaterialType::SCL)) &&
                       (data.loadSharing == LoadSharing::Case1 || data.loadSharing == LoadSharing::Case2);
  return JoinTexts(
      {joist && EditionHas(EditionTrait::OwnJoistNames) ? "" : DescribeSpacing(input), DescribeLengths(input),
       DescribeVolume(input), DescribeSlope(input), Trim(DescribeLaminations(input)),
       sizeClass == CustomSizeClass::BeamsAndStringers ? "Beam or stringer" : "",
       sizeClass == CustomSizeClass::PostsAndTimbers ? "Post or timber" : "", sharing ? "Load sharing: Yes" : "",
       input.member.IsCLT() ? DescribePanelOrientation(input) : ""},
      "; ");
}

std::string DescribeReinforcedOpening(const ReportInput& input) {
  if (!GetEdition().reinforcedWindows || !input.IsEditionIJoistMember()) return "";
  const WMember& member = input.member;
  const WLoadArray windows = member.data.loads.FindByMemberLoadType(WMemberLoadType::ReinforcedOpening);
  if (windows.IsEmpty()) return "";
  std::string text = Format(LoadText(SummaryText::ReinforcedOpening),
                            FormatDistance(GetDistanceFromMemberEnd(member, *windows.GetAt(0))));
  if (member.iJoist.reinforcedOpenings) text += "; " + LoadText(SummaryText::OpeningPlywood);
  if (const WFloor* floor = member.iJoist.GetFloor(member.HasOwnFloor()); floor && floor->strapping.strongbackRows > 0)
    text += " " + Format(LoadText(SummaryText::Strongbacks), floor->strapping.strongbackRows,
                         floor->strapping.strongback2x6 ? 6 : 4);
  return text;
}

void WritePins(const ReportInput& input, SummaryPanel& panel) {
  const WMember& member = input.member;
  const auto pin = [&](int support, int text) {
    const auto& found = input.designData.iJoist.supports;
    const float distance = support < std::ssize(found) ? found[support].pinToEndDistance : 0;
    return distance > 0 ? Format(LoadText(text), FormatSize(distance)) : "";
  };
  panel.AddCentred(JoinTexts({pin(0, SummaryText::LeftPin), pin(member.GetSpanCount(), SummaryText::RightPin)}, "; "));
  panel.AddCentred(LoadText(HasLongBearingClips(member) ? SummaryText::LongClips : SummaryText::ShortClips));
}

// Describes the hangers that the design chose from the table.
std::string DescribeHangers(const ReportInput& input) {
  std::map<std::string, std::vector<std::string>> supportsByHanger;
  const int first = !input.member.HasStartCantilever();  // a free end doesn't count as a support
  for (int i = 0; i < std::ssize(input.designData.bearing.supports); ++i)
    if (const std::string hanger = DescribeHanger(input, i); !hanger.empty())
      supportsByHanger[hanger].push_back(std::to_string(i + first));
  std::vector<std::string> texts;
  for (const auto& [hanger, supports] : supportsByHanger)
    texts.push_back(
        Format("Hanger at support%s %s: %s", supports.size() > 1 ? "s" : "", JoinTexts(supports, ", "), hanger));
  return JoinTexts(texts, "; ");
}

std::string DescribeFloor(const ReportInput& input) {
  if (GetCompositeFloor(input.member, input.gravity).source == CompositeFloor::Source::Deck)
    return DescribeGluedDeck(input.member);
  const std::string floor =
      Trim(input.Is(MaterialType::IJoist) ? DescribeIJoistFloor(input) : DescribeFloorAssembly(input));
  const std::string first = LeftCharacters(floor, 1);
  return ToUpper(first) + floor.substr(first.size());
}

std::string WithoutLastSemicolon(const std::string& text) {
  return text.substr(0, text.find_last_not_of("; \n") + 1);
}

// --- reinforcement of I-joists ---

struct ReinforcedSupport {
  int index;
  const IJoistResults::Support& found;

  int GetSides() const {
    const ReinforcementKind kind = found.reinforcement;
    return kind == ReinforcementKind::PanelTwoSides || kind == ReinforcementKind::PanelTwoSides24 ? 2 : 1;
  }
  bool IsJoist() const { return found.reinforcement == ReinforcementKind::IJoist; }
  float GetLength() const { return found.reach[0] + found.reach[1]; }
};

class ReinforcementText {
 public:
  explicit ReinforcementText(const ReportInput& input) : input_(input), member_(input.member) {
    int index = 0;
    for (const IJoistResults::Support& at : input.designData.iJoist.supports) {
      if (at.reinforcement != ReinforcementKind::None) supports_.push_back({index, at});
      ++index;
    }
  }

  // Describes the panels or joists that reinforce the web of an I-joist at its supports. Each firm has its own kinds of
  // reinforcement, so the wording depends on the edition.
  std::string Describe() const {
    if (supports_.empty()) return "";
    switch (GetEdition().ijoistRuleSet) {
      case 0:
      case 2:
        return LoadText(IsUSA() ? SummaryText::RatedSheathing : SummaryText::CanadianPlywood) + " " + DescribePlaces();
      case 1: return DescribeEach(&ReinforcementText::DescribeByEnd, " ") + " " + LoadText(SummaryText::SeeNailing);
      case 3: return DescribeEach(&ReinforcementText::DescribePlaced, ", ");
      case 4: return DescribeEach(&ReinforcementText::DescribePlywood, ", ");
      case 5: return DescribeEach(&ReinforcementText::DescribeSheet, ", ");
      default: return DescribeNailed();
    }
  }

 private:
  bool IsAtLeftCantilever(const ReinforcedSupport& at) const { return at.index == 1 && member_.HasStartCantilever(); }
  bool IsAtCantilever(const ReinforcedSupport& at) const {
    return IsAtLeftCantilever(at) || (at.index == member_.GetSpanCount() - 1 && member_.HasEndCantilever());
  }

  std::string DescribeEach(std::string (ReinforcementText::*describe)(const ReinforcedSupport&) const,
                           std::string_view separator) const {
    std::vector<std::string> texts;
    for (const ReinforcedSupport& at : supports_) texts.push_back((this->*describe)(at));
    return JoinTexts(texts, separator);
  }

  std::string DescribePlaces() const {
    bool interior = false, cantilever = false, end = false;
    for (const ReinforcedSupport& at : supports_)
      (member_.IsEndSupport(at.index) ? end : IsAtCantilever(at) ? cantilever : interior) = true;
    const auto text = [](bool due, int number) { return due ? LoadText(number) : ""; };
    return JoinTexts(
        {JoinTexts({text(interior, SummaryText::BesideSupport), text(cantilever, SummaryText::AtCantilever)}, " or "),
         text(end, SummaryText::AtEndBearing)},
        " and ");
  }

  std::string DescribeByEnd(const ReinforcedSupport& at) const {
    const std::string end = supports_.size() < 2 ? "" : IsAtLeftCantilever(at) ? "Left: " : "Right: ";
    switch (at.found.reinforcement) {
      case ReinforcementKind::PanelTwoSides: return end + LoadText(SummaryText::TwoSidesRated);
      case ReinforcementKind::PanelOneSide24: return end + LoadText(SummaryText::OneSideFloorPanel);
      case ReinforcementKind::PanelTwoSides24: return end + LoadText(SummaryText::TwoSidesFloorPanel);
      case ReinforcementKind::IJoist: break;
      default: return end + LoadText(SummaryText::OneSideRated);
    }
    const std::string grade = member_.data.product.GetGradeName();
    const bool heavy = GetSeriesIndex(grade) > JoistSeries::Plain;
    return end + Format(LoadText(SummaryText::SeriesJoist), grade, heavy ? 72 : 60);
  }

  std::string DescribePlaced(const ReinforcedSupport& at) const {
    const std::string length = FormatSize(at.GetLength());
    const std::string start = FormatSize(std::max(member_.GetSupportLocation(at.index) - at.found.reach[0], 0.0f));
    if (at.IsJoist())
      return Format(LoadText(SummaryText::PlacedJoist), member_.data.product.GetSpeciesName(), length, start);
    return Format(LoadText(IsUSA() ? SummaryText::PlacedPanelUS : SummaryText::PlacedPanelCanada), at.GetSides(),
                  IsUSA() ? "23/32\"" : "3/4\"", length, start);
  }

  std::string DescribeSheet(const ReinforcedSupport& at) const {
    if (at.IsJoist()) return DescribePlaced(at);
    const int text = at.GetSides() == 2 ? (IsUSA() ? SummaryText::BothSidesOSB : SummaryText::BothSidesPlywood)
                                        : (IsUSA() ? SummaryText::OneSideOSB : SummaryText::OneSidePlywood);
    return Format(LoadText(text), FormatSize(input_.section.d));
  }

  std::string FormatThickness(const ReinforcedSupport& at) const {
    const int index = at.found.panelThickness >= 0 ? at.found.panelThickness : GetEntered().panel.thicknessIndex;
    return Trim(FormatSizeText(WSSheathing::GetStandardThickness(index),
                               {.precision = IsMetric() ? 1 : 3, .denominator = 32, .label = true}));
  }

  std::string DescribePlywood(const ReinforcedSupport& at) const {
    return Format(LoadText(SummaryText::SidesOfPlywood), at.GetSides(), FormatThickness(at)) + " " + DescribePlaces();
  }

  std::string DescribePiece(const ReinforcedSupport& at) const {
    constexpr int FirstOSBKind = 2;
    const std::string piece = at.IsJoist()
                                  ? "I-joist cutoff"
                                  : Format("%s %s %s", at.GetSides() == 2 ? "2-sides" : "1-side", FormatThickness(at),
                                           GetEntered().panel.kind >= FirstOSBKind ? "OSB" : "plywood");
    return Format("%s cantilever reinforcement, %s long", piece, FormatSize(at.GetLength()));
  }
  std::string DescribePieceAtEnd(const ReinforcedSupport& at) const {
    return DescribePiece(at) + (IsAtLeftCantilever(at) ? " at left end" : " at right end");
  }

  std::string DescribeNailed() const {
    const bool alike = supports_.size() == 2 && DescribePiece(supports_[0]) == DescribePiece(supports_[1]);
    const NumberStyle fine{
        .precision = IsMetric() ? 2 : 3, .fractions = FRACTION_FORMAT::Decimal, .denominator = 1, .label = true};
    return Format("%s, %s diameter nails at %s",
                  alike ? DescribePiece(supports_[0]) + " at both ends"
                        : DescribeEach(&ReinforcementText::DescribePieceAtEnd, ", "),
                  Trim(FormatSizeText(GetEntered().nailDiameter, fine)), FormatSize(GetEntered().nailSpacing));
  }

  const WReinforcement& GetEntered() const { return member_.iJoist.reinforcement; }

  const ReportInput& input_;
  const WMember& member_;
  std::vector<ReinforcedSupport> supports_;
};

}  // namespace

std::string DescribeReinforcement(const ReportInput& input) {
  return ReinforcementText(input).Describe();
}

void RecordSectionDetails(const ReportInput& input, ReportSection& out) {
  if (const std::string spacing = DescribeSpacing(input); !spacing.empty())
    out.Record(CsvLabel::JoistSpacing, {spacing});
  out.Record(CsvLabel::ActualLength, {FormatDistance(GetCutLength(input))});
  if (const std::string slope = DescribeSlope(input); !slope.empty()) out.Record(CsvLabel::Pitch, {slope});
}

void WriteSectionDescription(const ReportInput& input, SummaryPanel& panel) {
  const WMember& member = input.member;
  panel.AddCentred(member.data.description, {ReportFont::Heading});
  panel.AddCentred(DescribeSectionLine(input), {ReportFont::MediumBold});
  panel.AddCentred(DescribeReinforcedOpening(input));
  if (member.IsCLT() && input.section.cltDoubleOuter) panel.AddCentred("Double parallel outermost layers");
  panel.AddCentred(WithoutLastSemicolon(DescribeSupports(member, false).text));
  panel.AddCentred(DescribeHangers(input));
  panel.AddCentred(DescribeDetails(input));
  panel.AddCentred(DescribeReinforcement(input));
  if (GetEdition().marksUplift && input.UsesIJoistVibrationCheck() && !input.member.iJoist.header)
    panel.AddCentred(SummariseFloorAssembly(input));
  else
    panel.AddCentred(WithoutLastSemicolon(DescribeFloor(input)));
  ReportSection conditions;
  PrintDesignData(input, conditions);
  PrintFireExposure(input, conditions);
  for (const ReportRow& row : conditions.rows) panel.AddCentred(WithoutLastSemicolon(row.GetText()));
  if (input.IsPinnedTruss()) WritePins(input, panel);
}
