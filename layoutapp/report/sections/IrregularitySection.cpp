// Canada: reports the irregularities of NBC table 4.1.8.6 that the building has, and those that aren't permitted.
#include <algorithm>

#include "building/deflection/IrregularityRules.h"
#include "building/lateral/FindingCode.h"
#include "building/site/WSeismicSite.h"
#include "common/text/NameList.h"
#include "common/text/TextLists.h"
#include "common/units/QuantityText.h"
#include "layoutapp/report/sections/CanadianSeismicNotes.h"
#include "layoutapp/report/sections/ReportRows.h"
#include "platform/core/Text.h"

namespace {

using enum CellAlign;

IrregularityKind GetKind(const Irregularity& type) {
  return static_cast<IrregularityKind>(type.type);
}

// --- rows of the table ---

struct IrregularityRow {
  std::string number = {}, name = {}, clauses = {};
  // The places where the irregularity was found and where it isn't permitted: first
  // the levels, then the directions or lines.
  std::array<std::string, 2> found = {}, forbidden = {};
  std::string notes = {};
};

class IrregularityRows {
 public:
  IrregularityRows(const BuildingReportInput& input, const ReportPlace& place)
      : input_(input), place_(place), summary_(input.design->irregularitySummaries[place.IsRigid() ? 1 : 0]) {}

  std::vector<IrregularityRow> Make() {
    for (const Irregularity& type : GetIrregularities(input_.settings.design.nbcEdition))
      for (const FoundIrregularity& found : input_.design->irregularities)
        if (found.kind == GetKind(type) && found.diaphragm == place_.diaphragm) Add(type, found);
    return std::move(rows_);
  }

 private:
  using Place = FoundIrregularity::Place;

  void Add(const Irregularity& type, const FoundIrregularity& found) {
    const size_t first = rows_.size();
    // If an irregularity isn't permitted in the whole building, every place where it occurs fails.
    const bool nowhere = found.violatesCode && found.forbidden != IrregularityStatus::PerLevel;
    for (Place place : found.places) {
      if (nowhere) place.forbidden = place.found;
      AddPlace(found.kind, place);
    }
    // An irregularity that wasn't calculated only matters in regions of high seismicity.
    const bool unchecked = found.found == IrregularityStatus::MustCheck, matters = found.found == found.forbidden;
    if (rows_.size() == first)
      rows_.push_back({.found = Repeat(unchecked && !matters ? IrregularityStatus::NotApplicable : found.found)});
    IrregularityRow& row = rows_[first];
    row.number = type.number;
    row.name = type.name;
    row.clauses = type.clauses;
    if (found.kind == IrregularityKind::VerticalStiffness && HasOtherStiffnessClause())
      row.clauses = ReplaceAll(row.clauses, "7(1)(c)", "7(1)(a)");
    row.notes = GetLetters(found.notes);
    if (row.forbidden[0].empty() || found.forbidden > IrregularityStatus::PerLevel)
      row.forbidden = Repeat(found.forbidden);
  }

  // True if an irregularity of vertical stiffness is named under another clause than usual, as in
  // regions of high seismicity from NBC 2020.
  bool HasOtherStiffnessClause() const {
    return input_.settings.design.IsNbcAtLeast(2020) &&
           WSeismicSite(input_.structure.site, input_.settings.design).IsHighSeismic();
  }

  // Returns the same text for levels and for directions.
  static std::array<std::string, 2> Repeat(IrregularityStatus status) {
    switch (status) {
      case IrregularityStatus::MustCheck: return {"Must Check", "Must Check"};
      case IrregularityStatus::NotApplicable: return {"n/a", "n/a"};
      default: return {"None", "None"};
    }
  }
  static std::string Describe(const std::array<bool, 2>& directions) {
    return directions[0] && directions[1] ? "Both" : directions[0] ? "N-S" : "E-W";
  }

  // Adds a row for an irregularity of one storey. If this storey was compared with others, the row names them too.
  void AddPlace(IrregularityKind kind, const Place& place) {
    const int level = place.level;
    switch (kind) {
      case IrregularityKind::VerticalStiffness: return AddStiffness(place);
      case IrregularityKind::Weight: {
        const int heavier = place.heavierLevel, other = heavier == level ? level + 1 : level;
        return AddRow(Format("%d,%d", heavier, other), place.found, place.forbidden);
      }
      case IrregularityKind::InPlaneOffset:
      case IrregularityKind::InPlaneStiffness:
        return AddRow(Format("%d,%d", level + 1, level), place.found, place.forbidden, place.lines);
      case IrregularityKind::OutOfPlaneOffset:
        return AddRow(std::to_string(level), place.found, place.forbidden, place.lines);
      default: return AddRow(std::to_string(level), place.found, place.forbidden);
    }
  }

  void AddStiffness(const Place& place) {
    const int level = place.level;
    constexpr int lowestOverThree = 4;
    const bool overThree = level >= lowestOverThree;
    std::array<bool, 2> average{}, above{}, below{}, softer{};
    for (const size_t direction : {0u, 1u}) {
      const Place::Stiffness& beside = place.stiffness[direction];
      average[direction] = beside.average;
      above[direction] = beside.above && (overThree || !beside.average);
      below[direction] = beside.below && (!overThree || !beside.average);
      softer[direction] = beside.stifferAbove;
    }
    const auto add = [&](const std::string& levels, const std::array<bool, 2>& found, std::array<bool, 2> also) {
      for (const size_t direction : {0u, 1u}) also[direction] |= found[direction] && place.forbidden[direction];
      AddRow(levels, found, also);
    };
    const int step = overThree ? -1 : 1;
    add(Format("%d,%d-%d", level, level + step, level + 3 * step), average, {});
    add(Format("%d,%d", level, level + 1), above, softer);
    add(Format("%d,%d", level, level - 1), below, {});
  }

  // Returns the names of the lines that run in these directions.
  std::string ListLines(const std::vector<int>& lines, const std::array<bool, 2>& directions) const {
    std::string names;
    for (const int line : lines) {
      const WShearLine& own = input_.structure.lines[line];
      if (directions[GetDirection(own.GetOrientation())]) AppendToList(names, own.name, ",");
    }
    return names;
  }

  // Adds a row for an irregularity of levels. If `lines` are given, the row names them instead of the directions.
  void AddRow(const std::string& levels, const std::array<bool, 2>& found, const std::array<bool, 2>& forbidden,
              const std::vector<int>& lines = {}) {
    const auto write = [&](const std::array<bool, 2>& directions) -> std::array<std::string, 2> {
      if (!directions[0] && !directions[1]) return Repeat(IrregularityStatus::None);
      return {levels, lines.empty() ? Describe(directions) : ListLines(lines, directions)};
    };
    if (found[0] || found[1] || forbidden[0] || forbidden[1])
      rows_.push_back({.found = write(found), .forbidden = write(forbidden)});
  }

  // Returns the letters of the notes that explain an irregularity below the table.
  std::string GetLetters(const std::vector<int>& notes) const {
    std::string letters;
    for (size_t i = 0; i < summary_.notes.size(); ++i)
      if (std::ranges::find(notes, summary_.notes[i]) != notes.end())
        AppendToList(letters, std::string(1, static_cast<char>('a' + i)), ",");
    return letters;
  }

  const BuildingReportInput& input_;
  const ReportPlace& place_;
  const IrregularitySummary& summary_;
  std::vector<IrregularityRow> rows_;
};

std::vector<ReportColumn<IrregularityRow>> GetColumns() {
  using Column = ReportColumn<IrregularityRow>;
  const auto pair = [](std::array<std::string, 2> IrregularityRow::*texts, int which) {
    return [texts, which](const IrregularityRow& row) { return (row.*texts)[which]; };
  };
  std::vector<Column> columns{
      {"Irregularity\nNo.", 5, Centre, [](const IrregularityRow& row) { return row.number; }},
      InWords<IrregularityRow>({"<\nType|", 21, Left, [](const IrregularityRow& row) { return row.name; }}),
      InWords<IrregularityRow>({"NBC 4.1.8...\nCommentary|", 25, Left,
                                [](const IrregularityRow& row) { return ReplaceAll(row.clauses, "\n", " "); }}),
      {"Irregular for...\nLevels", 10, Centre, pair(&IrregularityRow::found, 0)},
      {"<\nDir/Ln|", 10, Centre, pair(&IrregularityRow::found, 1)},
      {"Fails for...\nLevels", 10, Centre, pair(&IrregularityRow::forbidden, 0)},
      {"<\nDir/Ln|", 10, Centre, pair(&IrregularityRow::forbidden, 1)},
      {"\nNotes", 9, Centre, [](const IrregularityRow& row) { return row.notes; }}};
  columns[0].face = CellFace::Bold;
  for (const size_t failing : {5u, 6u})
    columns[failing].warning = [](const IrregularityRow& row) {
      return !row.forbidden[0].empty() && row.forbidden[0] != "None" && row.forbidden[0] != "n/a";
    };
  return columns;
}

// --- notes below the table ---

class NoteWriter {
 public:
  NoteWriter(const BuildingReportInput& input, const ReportPlace& place)
      : input_(input), place_(place), settings_(input.settings.design) {}

  std::string Write(int note) const {
    const bool postDisaster = input_.structure.site.general.importance == Importance::PostDisaster;
    const char* named = GetImportanceText(input_);
    const std::string importance = named ? named : "important";
    const char* sentence = postDisaster ? "(2)" : "(3)";
    const char *high = GetHighSeismicText(settings_, true), *low = GetHighSeismicText(settings_, false);
    const bool since2020 = settings_.IsNbcAtLeast(2020);
    switch (note) {
      case 0: return Format("The building is of the %s category.", importance);
      case 2: return Format("Torsional sensitivity must be checked by hand, because %s.", high);
      case 3: return Format("Torsional sensitivity need not be checked, because %s.", low);
      case 4: return Format("The code restricts this irregularity, because %s.", high);
      case 5:
        // In regions of high seismicity, this irregularity may be permitted in buildings of high
        // importance, but not in post-disaster buildings.
        if (WSeismicSite(input_.structure.site, settings_).IsHighSeismic())
          return Format("4.1.8.10 permits this irregularity in %s buildings, because %s.", importance,
                        since2020 ? "the seismic category is not SC4" : "IeFaSa(0.2) does not exceed 0.75");
        return Format("Permitted, because %s.", low);
      case 6: return "A torsionally sensitive building of this category is not permitted.";
      case 7:
        return "A torsionally sensitive building may not be designed by the equivalent static procedure (4.1.8.7).";
      case 8:
        return Format(
            "The equivalent static procedure is permitted, because the building is lower than %s and its period is "
            "below 0.5 s.",
            GetHeightLimit());
      case 9: return "The resistance of a storey is that of all its shear walls in the direction of the force.";
      case 10: return "Torsional sensitivity applies to rigid diaphragms only.";
      case 11: return Format("Not permitted in %s buildings (4.1.8.10.%s).", importance, sentence);
      case 12:
        return Format("Not permitted in %s buildings in this seismic category (4.1.8.10.%s).", importance, sentence);
      case 13: return "The largest drift of the storey exceeds 1.7 times the average drift.";
      case 14: return "Does not apply: all walls in the program are vertical.";
      case 15:
        return "The program compares the lengths of the storeys from the first to the last shear wall in this "
               "direction.";
      case 16:
        return Format("Permitted, because %s, and Rd and Ro are 1.0.",
                      since2020 ? "the seismic category is SC1" : "IeFaSa(0.2) is less than 0.2");
      case 17: return "Permitted only if Rd and Ro are 1.0 (4.1.8.10).";
      case 18:
        return Format("Not permitted, because %s (4.1.8.10).",
                      since2020 ? "the seismic category is not SC1" : "IeFaSa(0.2) is 0.2 or more");
      case 19:
        return Format(
            "Ie%s(1.0) exceeds 0.25 and the period is 1.0 s or more. Check by hand whether 4.1.8.10.(%s) permits walls "
            "that do not continue to the foundation.",
            since2020 ? "S" : "FvSa", since2020 ? "4" : "3");
      case 20: return "Does not apply: all shear lines in the program are at right angles.";
      case 21: return "Not permitted in buildings of five and more storeys.";
      case 22: return "Torsional sensitivity was not calculated.";
      case 23: return "Largest drift / average drift: " + ListTorsion() + ".";
      case 24: return "Not checked by the program: check this irregularity by hand.";
      case 25:
        return Format(
            "The equivalent static procedure is not permitted (4.1.8.7), because the height of the building is not "
            "below %s or its period is not below 0.5 s.",
            GetHeightLimit());
      case 26:
        return Format("The supports of the wall must be designed for the capacity of the wall (4.1.8.15.%s).",
                      settings_.IsNbcAtLeast(2015) ? "(5)" : "(4)");
      default: return "";
    }
  }

 private:
  static const char* GetHeightLimit() { return IsMetric() ? "20 m" : "65 ft"; }
  std::string ListTorsion() const {
    std::string list;
    for (const FoundIrregularity& found : input_.design->irregularities)
      if (found.kind == IrregularityKind::Torsion && found.diaphragm == place_.diaphragm)
        for (const FoundIrregularity::Place& storey : found.places)
          for (const int direction : {0, 1})
            if (storey.found[direction])
              list +=
                  Format("%slevel %d %s %.2f", list.empty() ? "" : "; ", storey.level, direction == 0 ? "N-S" : "E-W",
                         input_.design->storeys[storey.level - 1].torsion[direction].found);
    return list;
  }

  const BuildingReportInput& input_;
  const ReportPlace& place_;
  const LayoutDesignSettings& settings_;
};

void AddSeismicity(const BuildingReportInput& input, const ReportPlace& place, const IrregularitySummary& summary,
                   DocumentSection& section) {
  const LayoutDesignSettings& settings = input.settings.design;
  const WSeismicSite site(input.structure.site, settings);
  if (HasForbiddenIrregularity(input, place))
    section.AddWarning(
        "WARNING: Design fails because at least one irregularity exists such that the structure violates design code "
        "provisions for that irregularity. See table below.");
  if (summary.mustCheck)
    section.AddWarning("WARNING: User must perform manual check for at least one irregularity. See table below.");
  if (const std::string offset = DescribeOffsetWalls(input, place.diaphragm); !offset.empty())
    section.AddWarning("WARNING: " + offset + " See table below.");
  section.AddText(settings.IsNbcAtLeast(2020) ? "Seismic Category = " + site.GetCategoryText()
                                              : Format("IeFaSa(0.2) = %.3f", site.GetIeFaSa()));
  const auto getPeriod = [&](int direction) {
    return GetPeriodToJudge(input.structure, input.design->seismic, settings, direction);
  };
  section.AddText(Format("Height = %s, period N-S = %.2f s, E-W = %.2f s",
                         FormatLength(GetHeightToJudge(input.structure), {.precision = 2, .label = true}), getPeriod(0),
                         getPeriod(1)));
}

void AddLevelLegend(const BuildingReportInput& input, const ReportPlace& place, DocumentSection& section) {
  bool any = false, softer = false;
  for (const FoundIrregularity& found : input.design->irregularities)
    if (found.diaphragm == place.diaphragm)
      for (const FoundIrregularity::Place& storey : found.places) {
        any = true;
        softer |= storey.stiffness[0].stifferAbove || storey.stiffness[1].stifferAbove;
      }
  if (any)
    section.AddText(
        "Levels - the irregular storey, and the storey with which it is compared. For a weight irregularity, the "
        "heavier storey is listed first; for an in-plane discontinuity, the upper storey.");
  const char* clause = GetStoreyStiffnessClause(input);
  if (softer && clause)
    section.AddText(Format(
        "In %s buildings, no storey may be less stiff than the storey above (NBC %s), whether it is irregular or not.",
        GetImportanceText(input), clause));
}

}  // namespace

void WriteIrregularities(const BuildingReportInput& input, const ReportPlace& place, DocumentSection& section) {
  const std::vector<IrregularityRow> rows = IrregularityRows(input, place).Make();
  if (rows.empty()) return;
  const IrregularitySummary& summary = input.design->irregularitySummaries[place.IsRigid() ? 1 : 0];
  AddSeismicity(input, place, summary, section);
  AddTable<IrregularityRow>(section, GetColumns(), rows);
  for (const RunFinding& finding : input.design->findings)
    if (finding.code == FindingCode::IrregularityForbidden && finding.detail == FindingDetail::SoftStorey &&
        finding.values.size() > 1 && finding.cases.Has(WForceGroup::Seismic, place.diaphragm))
      section.AddWarning(Format("To be permitted, the storey on level %d needs %.2f times its present stiffness.",
                                finding.level, finding.values[1]));
  const NoteWriter writer(input, place);
  // All notes are one paragraph: if the same paragraph was in an earlier section, it is left out as a whole.
  std::string notes;
  for (size_t i = 0; i < summary.notes.size(); ++i)
    notes += Format("%s%c)  %s", i ? "\n" : "", static_cast<char>('a' + i), writer.Write(summary.notes[i]));
  if (!notes.empty()) section.AddText(notes);
  AddLevelLegend(input, place, section);
  section.Add(ReportParagraph::Style::Bold, "Irregularities:");
  const LayoutDesignSettings& settings = input.settings.design;
  // All irregularities are listed in one paragraph: if it was in an earlier section, it is left out as a whole.
  std::string kinds;
  for (const Irregularity& type : GetIrregularities(settings.nbcEdition)) {
    const IrregularityKind kind = GetKind(type);
    const bool byDrift = kind == IrregularityKind::VerticalStiffness && settings.IsNbcAtLeast(2020);
    std::string line = Format("%s %s - %s", type.number, type.name,
                              byDrift ? "the drift ratio of a storey (Amp defl / hs in the table of storey drift) "
                                        "exceeds 1.3 times that of the storey above or below"
                                      : type.explanation);
    const bool needsDeflection = kind == IrregularityKind::VerticalStiffness ||
                                 kind == IrregularityKind::InPlaneStiffness || kind == IrregularityKind::Torsion;
    if (needsDeflection && !settings.calculateDeflection)
      line += "; not checked, because the calculation of deflections is switched off in the Design settings";
    kinds += (kinds.empty() ? "" : "\n") + line + ".";
  }
  section.AddText(kinds);
}
