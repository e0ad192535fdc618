#include "layoutapp/report/BuildingReport.h"

#include <algorithm>
#include <optional>

#include "common/edition/Program.h"
#include "common/report/ReportTables.h"
#include "common/text/TextTools.h"
#include "common/units/QuantityText.h"
#include "layoutapp/report/RepeatedNotes.h"
#include "layoutapp/report/ReportLength.h"
#include "layoutapp/report/ReportSections.h"
#include "layoutapp/report/Verdict.h"
#include "layoutapp/report/sections/CanadianSeismicNotes.h"
#include "platform/core/Text.h"

namespace {

NumberFormats GetReportFormats(const WFormatSettings& format) {
  NumberFormats formats = format.GetFormats(Quantity::Length);
  formats.FractionFormat = FRACTION_FORMAT::Decimal;
  formats.TruncationStyle = TRUNCATION_STYLE::KeepZeros;
  formats.ShowZeroAsText = false;
  formats.ImperialLengthStyle = Scale::Foot;
  return formats;
}

// Writes the sections one by one.
class ReportBuilder {
 public:
  explicit ReportBuilder(const BuildingReportInput& input) : input_(input), details_(input) {}

  ReportDocument Build() {
    using enum ReportPart;
    for (const ReportPart part : {Project, Structure, Loads}) AddPart({part});
    if (input_.design) AddResults();
    if (const std::string shorter = details_.Describe(); outcome_ && !shorter.empty())
      document_[*outcome_].AddNote(shorter);
    return std::move(document_);
  }

 private:
  void AddResults() {
    using enum ReportPart;
    AddPart({Summary});
    const bool wind = input_.HasLoads(WLoadType::WindShear), seismic = input_.HasLoads(WLoadType::Seismic);
    const bool showsWind = wind && input_.Shows(LoadOption::Wind);
    const bool showsSeismic = seismic && input_.Shows(LoadOption::Seismic);
    const bool showsGoverning =
        input_.Shows(LoadOption::Governing) && (wind || seismic) && ((wind && seismic) || !(showsWind || showsSeismic));
    if (showsWind) AddPass(Wind);
    const bool cladding = input_.HasLoads(WLoadType::WindCladding);
    const bool withWind = cladding && input_.Shows(LoadOption::Wind);
    if (withWind) AddPart({Cladding});
    if (showsSeismic) AddPass(Seismic);
    if (showsGoverning) AddPass(Governing);
    if (cladding && !withWind && input_.Shows(LoadOption::Governing)) AddPart({Cladding});
  }

  void AddPass(ReportPart part) {
    const WStructure& structure = input_.structure;
    if (structure.flexibleAnalysis && input_.Shows(LoadOption::FlexibleDiaphragm))
      AddPart({part, WDiaphragmMode::Flexible});
    if (structure.rigidAnalysis && input_.Shows(LoadOption::RigidDiaphragm))
      AddRigidPart({part, WDiaphragmMode::Rigid});
  }

  // Adds the results for rigid diaphragms. If the shear lines cannot hold a rigid diaphragm, adds the reason instead.
  void AddRigidPart(const ReportPlace& place) {
    bool possible = false;
    std::vector<std::string> reasons;
    for (const WForceGroup group : {WForceGroup::Wind, WForceGroup::Seismic}) {
      const bool seismic = group == WForceGroup::Seismic;
      if (place.part != ReportPart::Governing && place.IsSeismic() != seismic) continue;
      if (!input_.HasLoads(seismic ? WLoadType::Seismic : WLoadType::WindShear)) continue;
      std::string reason = DescribeMissingRigid(*input_.design, group);
      possible |= reason.empty();
      if (reason.empty()) continue;
      if (place.part == ReportPart::Governing) reason = (seismic ? "Seismic: " : "Wind: ") + reason;
      reasons.push_back(std::move(reason));
    }
    if (!reasons.empty()) {
      AddHeading(place);
      for (const std::string& reason : reasons) document_.back().AddWarning(reason);
    }
    if (possible) AddPart(place, reasons.empty());
  }

  void AddPart(const ReportPlace& place, bool withHeading = true) {
    bool first = withHeading;
    for (const SectionRow& section : GetReportSections()) {
      if (section.part != (place.IsOfPass() ? ReportPart::Wind : place.part)) continue;
      if (!section.write || !section.isShown(input_, place)) continue;
      const bool braced = section.titleForBraces && IsForBracedWalls();
      DocumentSection written{.title = FillUnitLabels(braced ? section.titleForBraces : section.title) +
                                       GetQualifier(place)};
      written.target =
          place.part == ReportPart::Governing ? 0 : section.targets[2 * place.IsSeismic() + place.IsRigid()];
      written.runningTitle = written.title + ", continued";
      section.write(input_, place, written);
      if (written.blocks.empty()) continue;
      if (place.IsOfPass())
        notes_.Drop(ReplaceAll(FillUnitLabels(section.title), ServiceWind, ""), GetHeading(place), written);
      if (place.IsOfPass() && place.part != ReportPart::Wind)
        if (const std::string earthquake = GetAdditionalDesign(input_); !earthquake.empty())
          written.AddText(earthquake + ".");
      if (std::exchange(first, false)) AddHeading(place);
      details_.Count(section, written);
      if (section.write == WriteOutcome) outcome_ = document_.size();
      document_.push_back(std::move(written));
    }
    if (const std::string places = notes_.TellPlaces(); !places.empty()) document_[heading_].AddNote(places);
  }

  static std::string GetQualifier(const ReportPlace& place) {
    if (!place.IsOfPass()) return {};
    return place.IsRigid() ? " (rigid diaphragm)" : " (flexible diaphragm)";
  }

  static std::string GetHeading(const ReportPlace& place) {
    constexpr const char* Headings[] = {
        "Project Information", "Structural Data", "Loads",          "Design Results",
        "Wind Design",         "Cladding Design", "Seismic Design", "Governing Wind and Seismic Design"};
    return Headings[static_cast<int>(place.part)] + GetQualifier(place);
  }

  // True if each part of the report begins on a new page. This is so if the user has chosen both large letters for
  // printing and wide tables that are made to fit the page.
  bool StartsPages() const {
    constexpr int LargestPointsInARow = 10;
    const WFormatSettings& format = input_.choice.settings.format;
    return format.PrintToFit &&
           format.GetFontSize(WFormatSettings::Results, WFormatSettings::Printer) > LargestPointsInARow;
  }

  void AddHeading(const ReportPlace& place) {
    DocumentSection heading{.onNewPage = !document_.empty() && StartsPages()};
    const std::string levels = place.IsOfPass() || place.part == ReportPart::Cladding ? input_.NameShownLevels() : "";
    heading.Add(ReportParagraph::Style::Part, GetHeading(place) + (levels.empty() ? "" : ", " + levels + " only"));
    heading_ = document_.size();
    document_.push_back(std::move(heading));
  }

  // Part of the titles of tables for service wind. The notes of these tables are the same as for other wind,
  // so titles are compared without this text.
  static constexpr const char* ServiceWind = " under Service Wind";

  const BuildingReportInput& input_;
  ReportDocument document_;
  size_t heading_ = 0;             // index in `document_`: heading of the part that is being written
  std::optional<size_t> outcome_;  // index of the section with the outcome, on the first page
  DetailPages details_;
  RepeatedNotes notes_;
};

}  // namespace

BuildingReportInput::BuildingReportInput(const LayoutContent& content, const LayoutResults& results,
                                         const ReportChoice& shown)
    : structure(results.design && results.design->structure ? *results.design->structure : content.structure),
      settings(results.design ? results.settings : shown.settings),
      design(results.design.get()),
      generation(results.generation.get()),
      preferences(content.generationPreferences),
      choice(shown),
      numbers_(Formats, GetReportFormats(shown.settings.format)) {
  const int levels = structure.GetLevelCount();
  firstLevel = shown.firstLevel >= 1 && shown.firstLevel <= levels ? shown.firstLevel : 1;
  lastLevel = shown.lastLevel >= firstLevel && shown.lastLevel <= levels ? shown.lastLevel : levels;
}

std::string BuildingReportInput::NameShownLevels() const {
  if (firstLevel == 1 && lastLevel == structure.GetLevelCount()) return {};
  return firstLevel == lastLevel ? Format("level %d", firstLevel) : Format("levels %d to %d", firstLevel, lastLevel);
}

std::string FormatShortLength(float length, int precision) {
  const SetRevert style(Formats.ImperialLengthStyle, Scale::Inch);
  return FormatLength(length, {.length = 1, .precision = precision});
}

std::string GetStoreyWord() {
  return IsCanada() ? "Storey" : "Story";
}

std::string FormatReportTime(std::time_t time) {
  std::tm local{};
  localtime_r(&time, &local);
  return FormatDateStamp("month", local) + Format(". %d, %d  %02d:%02d:%02d", local.tm_mday, local.tm_year + 1900,
                                                  local.tm_hour, local.tm_min, local.tm_sec);
}

ReportDocument BuildBuildingReport(const BuildingReportInput& input) {
  return ReportBuilder(input).Build();
}
