#include "memberapp/report/sections/LoadsSection.h"

#include <algorithm>
#include <cmath>

#include "common/edition/CustomerOptions.h"
#include "common/loads/LoadTexts.h"
#include "common/text/CodeTexts.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "member/design/input/MemberAnalysis.h"
#include "member/model/EditionMembers.h"
#include "member/model/PanelStrip.h"
#include "member/model/wmember/BearingGrowth.h"
#include "member/texts/LoadValues.h"
#include "memberapp/report/CsvLabels.h"
#include "memberapp/report/ReportInput.h"
#include "memberapp/report/ReportText.h"
#include "memberapp/report/sections/LoadCombinationList.h"
#include "memberapp/report/sections/SectionSizeText.h"
#include "platform/core/StringTable.h"

namespace {

enum : int {
  ImpactWarningText = 798,
  ContinuousSupportText = 942,
  Part9SnowText = 1275,
  Importance2009Text = 1276,
  Importance2014Text = 1449,
  Importance2019Text = 1722,
  AsceImportanceText = 1558,
  FromMemberEndText = 64838,
  MovedWithBearingText = 64848,
  OnStripText = 64872,
  OnOneFootText = 64879,
  DesignSpanOnlyText = 64912,
};

constexpr int NameWidth = 14, NameWidthOnPage = 26, MagnitudeWidth = 6;

// Shortens a name before its last digits, since default names differ only in these.
std::string ShortenName(const std::string& name, int row, size_t width) {
  const size_t length = CharacterCount(name), kept = row < 10 ? 1 : 2;
  if (length <= width) return name;
  return LeftCharacters(name, width - kept) + name.substr(LeftCharacters(name, length - kept).size());
}

class LoadInWords {
 public:
  LoadInWords(const ReportInput& input, const WLoad& load, bool selfWeight = false)
      : input_(input),
        member_(input.member),
        load_(load),
        shape_(load.GetShapeCode()),
        selfWeight_(selfWeight),
        moving_(load.GetMemberLoadType() == WMemberLoadType::ConcentratedLive) {}

  LoadCells Describe(int row) const {
    ReportSection out;  // only collects the CSV records of this load
    const auto recorded = [&](CsvLabel label, const std::string& text) {
      out.RecordItem(label, row + 1, text);
      return text;
    };
    out.RecordHeading(Format("%s %d", GetCsvLabel(CsvLabel::Load), row + 1));
    LoadCells cells;
    cells.name = ShortenName(load_.GetName(), row, input_.IsGraphical() ? NameWidthOnPage : NameWidth);
    cells.type =
        recorded(CsvLabel::Type, LeftCharacters(GetType(), input_.IsGraphical() && input_.IsUpright() ? 12 : 14));
    cells.distribution = recorded(CsvLabel::Distribution, GetDistribution());
    if (!input_.IsUpright()) cells.pattern = recorded(CsvLabel::Pattern, GetPattern());
    cells.location = DescribeLocation(recorded);
    const std::string start = recorded(CsvLabel::StartMagnitude, GetMagnitude(WLoadEnd::Start));
    std::string end;
    const bool varies = shape_ == WLoadShape::Triangular || shape_ == WLoadShape::Trapezoidal;
    const std::string strip = GetWidthOfStrip(varies ? 0 : 2);
    if (moving_ || IsArea())
      end = recorded(CsvLabel::Width, GetWidth());
    else if (shape_ == WLoadShape::PartialLine || varies)
      end = recorded(CsvLabel::EndMagnitude, GetMagnitude(WLoadEnd::End)) + " ";
    if (!strip.empty() && !varies) end = strip;
    cells.magnitude = Format("%*s%*s", MagnitudeWidth + 1, start, MagnitudeWidth + 2, end);
    cells.unit = GetUnitText(GetUnit()) + (varies ? strip : "");
    if (input_.IsCLTWallPanel()) cells.orientation = load_.GetOrientationText();
    cells.records = std::move(out.rows.front().records);
    return cells;
  }

 private:
  bool IsArea() const { return shape_ == WLoadShape::FullArea || shape_ == WLoadShape::PartialArea; }
  // True for a force on each joist, stud or strip that was entered as a line load perpendicular to them.
  bool IsSpread() const {
    if (!(GetSpreadWidth(member_) > 0)) return false;
    if (shape_ == WLoadShape::Axial) return input_.GetUsage() != Usage::Column;
    return IsEditionLamJoistOnSupport(member_, load_);
  }

  std::string GetType() const {
    const WMemberData& data = member_.data;
    const WMemberLoadType type = load_.GetMemberLoadType();
    const std::string name = GetLoadTypeName(
        type, {.exterior = load_.GetExteriorSurface(),
               .construction = IsUSA() && type == WMemberLoadType::Live && data.liveLoadsAreConstruction,
               .roofConstruction = data.roofLiveLoadsAreConstruction,
               .componentsAndCladding = load_.IsCCMarked(),
               .storageKind = static_cast<int>(data.liveStorageKind),
               .movesWithStorage = load_.GetLiveStorageFlag()});
    if (input_.designData.fastening.kind == PlyConnector::None) return name;
    const WLoadOrientation face = load_.GetOrientation();
    const char* word = face == WLoadOrientation::Front ? "Front" : face == WLoadOrientation::Back ? "Back" : "Top";
    return CharacterCount(name) <= 4 ? Format("%s   %s", name, word) : Format("%.12s %.1s", name, word);
  }

  std::string GetDistribution() const {
    if (moving_) return "Concentrated";
    if (IsSpread()) return shape_ == WLoadShape::Axial ? "Axial UDL" : "Point UDL";
    if (shape_ == WLoadShape::PartialArea) return "Partial Area";
    return shape_ == WLoadShape::Moment ? "Moment" : GetDistributionName(shape_);
  }

  std::string GetPattern() const {
    if (member_.GetSpanCount() < 2 || shape_ == WLoadShape::Axial || shape_ == WLoadShape::Moment) return "";
    return load_.GetPatternFlag() ? "Yes" : "No";
  }

  template <class Recorded>
  std::string DescribeLocation(const Recorded& recorded) const {
    const auto place = [&](CsvLabel label, float x) {
      return recorded(label, FormatNumberToWidth(InReportUnit(ReportUnit::Length, x), 6, 2));
    };
    if (moving_) return Format("%15s", recorded(CsvLabel::StartLocation, "At Increments"));
    if (selfWeight_ || shape_ == WLoadShape::FullLine || shape_ == WLoadShape::FullArea) return Format("%15s", "");
    if (shape_ == WLoadShape::Axial) return DescribeEccentricity(recorded);
    const LoadRange range =
        load_.IsFullLength() ? LoadRange{0, member_.GetOverallLength()} : GetRange(member_, load_, true);
    const std::string start = place(CsvLabel::StartLocation, range.start);
    if (shape_ == WLoadShape::Point || shape_ == WLoadShape::Moment) return Format("%7s%8s", start, "");
    return Format("%7s%7s ", start, place(CsvLabel::EndLocation, range.end));
  }

  template <class Recorded>
  std::string DescribeEccentricity(const Recorded& recorded) const {
    const bool automatic = load_.HasAutoEccentricity();
    const float stored = automatic ? member_.ComputeEccentricity(true, input_.gravity) : load_.GetEccentricity();
    const std::string number =
        Trim(FormatNumberToWidth(InReportUnit(ReportUnit::Size, stored), 10, IsMetric() ? 0 : 2));
    const std::string value = Format(IsMetric() ? "%3s mm" : "%5s\"", number);
    // The automatic eccentricity is a share of the column's size, so it has no single
    // value in a search, which tries several sizes.
    const bool open = automatic && input_.IsDesignMode() && member_.UsesAutoEccentricity(input_.gravity);
    recorded(CsvLabel::StartLocation, Trim(FormatNumberToWidth(stored, 10, IsMetricBasis() ? 0 : 2)));
    const std::string text = Format(" (Ecc. =%s)", open ? " Auto " : value);
    return Format("%-15s", text.size() > 15 ? ReplaceAll(text, ". =", ".=") : text);
  }

  ReportUnit GetUnit() const {
    if (moving_) return ReportUnit::Force;
    if (IsArea()) return ReportUnit::Pressure;
    if (shape_ == WLoadShape::Moment) return ReportUnit::Moment;
    const bool force = shape_ == WLoadShape::Point || shape_ == WLoadShape::Axial;
    return force && !IsSpread() ? ReportUnit::Force : ReportUnit::LineLoad;
  }

  std::string GetMagnitude(WLoadEnd end) const {
    float value = moving_ ? GetConcentratedLoad(member_, load_).force : load_.GetMagnitude(end);
    if (IsSpread()) value /= GetSpreadWidth(member_);
    const ReportUnit unit = GetUnit();
    const int precision = !ShowsPounds() || unit == ReportUnit::Pressure ? 2 : unit == ReportUnit::LineLoad ? 1 : 0;
    return FormatMagnitudeToWidth(InReportUnit(unit, value), MagnitudeWidth, precision);
  }

  // Returns the width on which the moving load acts, or the tributary width. Empty in
  // span tables, which have several spacings.
  std::string GetWidth() const {
    const CustomerOptions& customer = GetEdition();
    const bool iJoist = input_.Is(MaterialType::IJoist);
    const bool header =
        iJoist && input_.GetUsage() == Usage::FloorJoist && customer.joistHeaders && member_.iJoist.header;
    const bool repetitive = (input_.IsJoistUsage() || input_.GetUsage() == Usage::WallStud) && !header;
    const bool hidden = (input_.kind == RunKind::SpanTable && repetitive) ||
                        (input_.IsGraphical() && iJoist && repetitive && !customer.tributaryWidthsOfIJoists);
    if (hidden && !moving_) return "";
    const float width = load_.GetTributaryWidth();
    if (moving_ || repetitive)
      return Format(IsMetric() ? "(%.0fmm)" : "(%.1f\")", InReportUnit(ReportUnit::Size, width));
    const float shown = InReportUnit(ReportUnit::Length, width);
    return Format("(%.*f%s)", shown < 99.995f ? 2 : 1, shown, IsMetric() ? "m" : "'");
  }

  // Returns the width of the strip of a panel on which line loads, point loads and moments act. Empty for other loads.
  std::string GetWidthOfStrip(int precision) const {
    if (!member_.IsSlab() || moving_ || IsArea() || IsSpread() || shape_ == WLoadShape::Axial || load_.IsInPlane())
      return "";
    const float width = HasNoWidth(member_, load_) ? GetWidthUnderPointLoads() : GetUnitWidth();
    return Format(IsMetric() ? "(%.*fm)" : "(%.*f')", precision, InReportUnit(ReportUnit::Length, width));
  }

  const ReportInput& input_;
  const WMember& member_;
  const WLoad& load_;
  const WLoadShape shape_;
  const bool selfWeight_, moving_;
};

// True if the load is listed. Openings and points of interest are no loads, and the
// moving load acts only if the user asks for it.
bool IsListed(const ReportInput& input, const WLoad& load) {
  const WMemberLoadType type = load.GetMemberLoadType();
  if (type == WMemberLoadType::ConcentratedLive)
    return IsDesignedForConcentratedLoad(input.member, input.settings.analysis);
  return type < WMemberLoadType::PointOfInterest && load.GetShapeCode() >= WLoadShape::FullLine &&
         load.GetShapeCode() <= WLoadShape::Moment;
}

void DescribeSelfWeight(const ReportInput& input, WLoad& load) {
  const float weight = input.GetBendingSelfWeight();
  load.SetName("Self-weight");
  load.SetMemberLoadType(WMemberLoadType::Dead);
  load.SetFullLength(!input.IsUpright());
  if (input.IsUpright()) {
    load.SetDistribution(WDistribution::Point);
    load.SetOrientation(WLoadOrientation::Axial);
    load.SetMagnitudes(weight * GetSlopedLength(input.member));
  } else if (input.member.IsSlab()) {
    load.SetDistribution(WDistribution::Area);
    load.SetTributaryWidth(GetUnitWidth());
    load.SetMagnitudes(weight / GetUnitWidth());
  } else {
    load.SetDistribution(WDistribution::Line);
    load.SetMagnitudes(weight);
  }
}

std::vector<LoadCells> GetEnteredLoads(const ReportInput& input) {
  std::vector<LoadCells> rows;
  for (const WLoad* load : input.member.GetAllLoads())
    if (IsListed(input, *load)) rows.push_back(LoadInWords(input, *load).Describe(static_cast<int>(rows.size())));
  return rows;
}

void PrintLoadTable(const ReportInput& input, const std::vector<LoadCells>& rows, ReportSection& out) {
  const std::vector<ReportColumn<LoadCells>> columns = GetLoadColumns(input);
  out.Write(WriteTextHeadings(columns));
  for (const LoadCells& row : rows) {
    out.AddLine(WriteTextRow(columns, row));
    out.AddRecords(row.records);
  }
}

void WriteLoadsHeading(const ReportInput& input, ReportSection& out) {
  out.AddRule('=', input.GetRuleWidth());
  out.Print("LOADS: (force=%s, pressure=%s, udl=%s, location=%s)\n", GetUnitText(ReportUnit::Force),
            GetUnitText(ReportUnit::Pressure), GetUnitText(ReportUnit::LineLoad), GetUnitText(ReportUnit::Length));
  out.Write(input.IncludesSelfWeight() ? "             >>Self-weight automatically included<<\n"
                                       : "             >>Self-weight of members has NOT been included<<\n");
  out.AddRule('=', input.GetRuleWidth());
}

// Says from where locations are measured. A column needs no note: its locations are
// measured from the foot, as the form says.
void PrintOriginOfLocations(const ReportInput& input, ReportSection& out) {
  const auto hasPlace = [&](const WLoad* load) {
    const WLoadShape shape = load->GetShapeCode();
    return IsListed(input, *load) && load->GetMemberLoadType() != WMemberLoadType::ConcentratedLive &&
           shape != WLoadShape::FullLine && shape != WLoadShape::FullArea && shape != WLoadShape::Axial;
  };
  if (input.IsUpright() || std::ranges::none_of(input.member.GetAllLoads(), hasPlace)) return;
  const auto hasMoved = [&](const WLoad* load) {
    const float typed = hasPlace(load) && load->HasInitialStart() ? load->GetInitialStart() : 0;
    return std::fabs(GetMoveSinceTyped(input.member, typed)) > ToInternalLength(1, Metric, Scale::Millimetre);
  };
  const bool moved = std::ranges::any_of(input.member.GetAllLoads(), hasMoved);
  out.AddParagraph(LoadText(FromMemberEndText) + (moved ? " " + LoadText(MovedWithBearingText) : ""));
}

// Line loads and area loads may end with the design span if the settings say so. Then adds a note that the parts beyond
// it are left out, also from reactions and bearings.
void PrintLoadsLeftOut(const ReportInput& input, ReportSection& out) {
  const WMember& member = input.member;
  if (!input.settings.analysis.LineLoadsDesignSpanOnly || input.IsUpright()) return;
  const bool reachesBeyond = (!member.HasStartCantilever() && member.GetLeftOverhang() > DefaultTolerance) ||
                             (!member.HasEndCantilever() && member.GetRightOverhang() > DefaultTolerance);
  const auto isSpread = [](const WLoad* load) {
    const WLoadShape shape = load->GetShapeCode();
    return load->GetMemberLoadType() < WMemberLoadType::ConcentratedLive && shape != WLoadShape::Point &&
           shape != WLoadShape::Moment && shape != WLoadShape::Axial;
  };
  if (reachesBeyond && std::ranges::any_of(member.data.loads, isSpread)) out.AddParagraph(LoadText(DesignSpanOnlyText));
}

void PrintWidthsOnPanel(const ReportInput& input, ReportSection& out) {
  if (!input.member.IsSlab()) return;
  const auto isOnStrip = [&](const WLoad* load) {
    return IsListed(input, *load) && load->GetMemberLoadType() != WMemberLoadType::ConcentratedLive &&
           load->GetDistribution() == WDistribution::Line;
  };
  const auto hasNoWidth = [&](const WLoad* load) { return IsListed(input, *load) && HasNoWidth(input.member, *load); };
  if (std::ranges::any_of(input.member.data.loads, isOnStrip))
    out.AddParagraph(Format(LoadText(OnStripText), GetStripText(DisplayUnitSystem)));
  if (std::ranges::any_of(input.member.data.loads, hasNoWidth)) out.AddParagraph(LoadText(OnOneFootText));
}

void PrintImportanceNote(const ReportInput& input, ReportSection& out) {
  const auto has = [&](WMemberLoadType type) { return input.member.HasLoadOfType(type); };
  const bool snow = has(WMemberLoadType::Snow), snowOrQuake = snow || has(WMemberLoadType::Seismic);
  if (IsUSA()) {
    if (snowOrQuake && GetEdition().importanceFactorNote) out.AddParagraph(LoadText(AsceImportanceText));
    return;
  }
  const ImportanceCategory category = input.member.data.importanceCategory;
  if (!snowOrQuake && !has(WMemberLoadType::Wind)) return;
  const char* name = category == ImportanceCategory::Low            ? "Low"
                     : category == ImportanceCategory::High         ? "High"
                     : category == ImportanceCategory::PostDisaster ? "Post-disaster"
                                                                    : "Normal";
  if (category == ImportanceCategory::NormalPart9Snow && snow)
    out.AddParagraph("Importance: " + LoadText(Part9SnowText));
  else
    out.AddParagraph(
        Format(LoadStringForCodeEdition(Importance2009Text, Importance2014Text, Importance2019Text, input.GetO86Year()),
               name));
}

}  // namespace

std::vector<ReportColumn<LoadCells>> GetLoadColumns(const ReportInput& input) {
  using enum CellAlign;
  const auto cell = [](std::string LoadCells::*text) { return [text](const LoadCells& row) { return row.*text; }; };
  const bool patterns = !input.IsUpright(), oriented = input.IsCLTWallPanel();
  const bool sides = input.designData.fastening.kind != PlyConnector::None;
  const std::string name = GetEdition().loadsAreNamed ? "Name" : "Load";
  std::vector<ReportColumn<LoadCells>> columns{
      {name, 15, Left, cell(&LoadCells::name), "", name + "          |\n              |"},
      {sides ? "Type/Side" : "Type", 15, Left, cell(&LoadCells::type), "", " Type         |\n              |"},
      {"Distribution", patterns ? 14 : 12, Left, cell(&LoadCells::distribution), "", "Distribution|\n            |"}};
  if (patterns) columns.push_back({"Pattern", 3, Left, cell(&LoadCells::pattern), "", "Pat-|\ntern|"});
  columns.push_back({Format("Location [%s]\nStart       End", GetUnitText(ReportUnit::Length)), 15, Right,
                     cell(&LoadCells::location), "", "  Location    |\n Start   End  |"});
  columns.push_back(
      {"Magnitude\nStart       End", 15, Right, cell(&LoadCells::magnitude), "", "   Magnitude  |\n Start    End |"});
  columns.push_back({"Unit", 8, Left, cell(&LoadCells::unit), "", oriented ? "Unit    |\n        |" : "Unit ", 1});
  if (oriented) columns.push_back({"Orient", 8, Left, cell(&LoadCells::orientation), "", "Orient  ", 1});
  return columns;
}

std::vector<LoadCells> GetLoadRows(const ReportInput& input) {
  std::vector<LoadCells> rows = GetEnteredLoads(input);
  if (!input.IncludesSelfWeight() || input.IsDesignMode()) return rows;
  WLoad selfWeight;
  DescribeSelfWeight(input, selfWeight);
  rows.push_back(LoadInWords(input, selfWeight, true).Describe(static_cast<int>(rows.size())));
  return rows;
}

void PrintLoadNotes(const ReportInput& input, ReportSection& out) {
  const WMember& member = input.member;
  PrintOriginOfLocations(input, out);
  PrintLoadsLeftOut(input, out);
  PrintWidthsOnPanel(input, out);
  if (IsUSA() && member.HasLoadOfType(WMemberLoadType::Impact) && input.Is(MaterialType::Glulam) &&
      GetEdition().ownGlulamShear)
    out.AddParagraph(LoadText(ImpactWarningText));
  if (member.IsBeamWithGlobalOption() && member.data.continuousSupport && member.HasAreaLoad())
    out.AddParagraph(Format(LoadText(ContinuousSupportText), 100 * member.data.areaLoadFraction));
  PrintImportanceNote(input, out);
}

void WriteLoadsSection(const ReportInput& input, ReportSection& out) {
  WriteLoadsHeading(input, out);
  PrintLoadTable(input, GetLoadRows(input), out);
  PrintLoadNotes(input, out);
  out.Write("\n");
  if (GetEdition().listsCombinations) PrintLoadCombinations(input, out);
}

void WriteListingLoadTable(const ReportInput& input, ReportSection& out) {
  WriteLoadsHeading(input, out);
  PrintLoadTable(input, GetEnteredLoads(input), out);
  PrintLoadNotes(input, out);
  out.Write("\n");
  out.DropRecords();  // the loads are already in the CSV file of the design check
}
