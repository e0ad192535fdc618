// The reactions and bearings of the summary: a column for each support, below its place in the picture.
#include <algorithm>
#include <cmath>
#include <functional>

#include "common/edition/CustomerOptions.h"
#include "common/edition/EditionRules.h"
#include "common/edition/EditionTraits.h"
#include "memberapp/report/ReportInput.h"
#include "memberapp/report/ReportText.h"
#include "memberapp/report/sections/BearingRows.h"
#include "memberapp/report/sections/ReactionsSection.h"
#include "memberapp/report/sections/ReportHeader.h"
#include "memberapp/report/summary/SummaryPanels.h"

namespace {

using Type = WMemberLoadType;
struct NamedLoadType {
  Type type;
  const char* label;
};

std::vector<NamedLoadType> ListLoadTypes(const WMember& member) {
  std::vector<NamedLoadType> types{
      {Type::Dead, "Dead"}, {Type::Live, "Live"}, {Type::Snow, "Snow"}, {Type::Wind, "Wind"}};
  const bool liquids = member.data.liveStorageKind != SustainedLiveSource::StorageAndEquipment;
  if (IsUSA())
    types.insert(types.end(), {{Type::RoofLive, "Roof Live"},
                               {Type::Impact, "Impact"},
                               {Type::ConcentratedLive, "Conc Live"},
                               {Type::Seismic, "Earthquake"},
                               {Type::StorageLiveUS, "Storage"},
                               {Type::Hydrostatic, "Hydro."}});
  else
    types.insert(types.end(), {{Type::StorageLiveCanada, liquids ? "Liquids" : "Storage"},
                               {Type::Hydrostatic, "Hydro."},
                               {Type::Seismic, "Earthquake"},
                               {Type::SoilDead, "Dead soil"},
                               {Type::ConcentratedLive, "Conc Live"}});
  return types;
}

class ReactionColumns {
 public:
  explicit ReactionColumns(const ReportInput& input)
      : input_(input), member_(input.member), reactions_(input.analysis.supports) {
    for (int i = 0; i < std::ssize(reactions_); ++i)
      if (input.IsUpright() || !member_.IsFreeEnd(i)) supports_.push_back(i);
  }

  SummaryTable MakeTable() {
    AddColumns();
    AddUnfactored();
    AddFactored();
    AddBearings();
    return std::move(table_);
  }

 private:
  using ForceAt = std::function<float(int support)>;

  void AddColumns() {
    const bool compact = GetEdition().narrowReactionTables;
    table_.columns.push_back({compact ? "" : "Support\nReactions:", SummaryTable::Align::Left});
    for (const int i : supports_) {
      const float location = member_.GetSupportLocation(i, !input_.IsUpright());
      table_.columns.push_back({compact ? "" : FormatLength(location, {.label = true})});
      if (!compact) continue;
      table_.places.push_back(input_.IsUpright() ? double(i) / member_.GetSpanCount()
                                                 : member_.GetSupportDistanceFromStart(i) / member_.GetOverallLength());
    }
  }

  void AddRow(const std::string& label, const std::function<BearingRow::Cell(int)>& cellAt) {
    std::vector<std::string> cells{label};
    for (const int i : supports_) {
      const BearingRow::Cell cell = cellAt(i);
      cells.push_back(Format("%s%-2s", cell.value, cell.mark));
    }
    table_.rows.push_back({std::move(cells)});
  }

  void AddTitle(const std::string& title, bool opensGroup) {
    AddRow(title, [](int) { return BearingRow::Cell(); });
    table_.rows.back().opensGroup = opensGroup;
  }

  std::string FormatForceCell(float force) const {
    return std::fabs(force) > NotChecked ? Trim(FormatReaction(input_, force, SupportValueWidth)) : "";
  }

  bool Acts(const ForceAt& forceAt) const {
    return std::ranges::any_of(supports_, [&](int i) { return std::fabs(forceAt(i)) > NotChecked; });
  }

  void AddForces(const char* label, const ForceAt& forceAt) {
    if (Acts(forceAt))
      AddRow(Format("  %s", label), [&](int i) { return BearingRow::Cell{FormatForceCell(forceAt(i))}; });
  }

  // Adds rows by load type. The title is added only if rows follow it.
  void AddByLoadType(const char* title, const std::function<float(int, Type)>& forceOf, bool showsOther = false) {
    const size_t before = table_.rows.size();
    if (title) AddTitle(title, false);
    for (const NamedLoadType& each : ListLoadTypes(member_)) {
      AddForces(each.label, [&](int i) { return forceOf(i, each.type); });
      if (showsOther) AddForces("  or", [&](int i) { return GetOtherReaction(input_, i, each.type); });
    }
    if (title && table_.rows.size() == before + 1) table_.rows.pop_back();
  }

  void AddUnfactored() {
    AddTitle("Unfactored:", true);
    AddByLoadType(
        input_.IsUpright() ? " Lateral:" : nullptr,
        [&](int i, Type type) { return GetUnfactoredReaction(input_, i, type); }, true);
    if (!input_.IsUpright()) return;
    AddByLoadType(" Axial:", [&](int, Type type) {
      const AxialReactions& axial = input_.analysis.axial;
      if (type == Type::ConcentratedLive) return 0.0f;
      return type == Type::Dead ? axial.dead : axial.byLoadType[static_cast<size_t>(type)];
    });
  }

  void AddUplift() {
    const auto lifts = [&](int i) { return std::min(reactions_[i].uplift, 0.0f); };
    if (!Acts(lifts)) return;
    const auto& bearings = input_.designData.bearing.supports;
    const bool withSign = IsUSA() && GetEdition().signedUplift;
    AddRow(input_.IsUpright() ? "  R->L" : "  Uplift", [&](int i) {
      const bool marked = GetEdition().marksUplift && i < std::ssize(bearings) && bearings[i].uplift;
      return BearingRow::Cell{FormatForceCell(withSign ? lifts(i) : -lifts(i)), marked ? "*" : ""};
    });
    if (input_.IsUpright()) AddCombinations(&SupportReactions::uplift, &SupportReactions::upliftEntry);
  }

  void AddCombinations(float SupportReactions::*force, int SupportReactions::*entry) {
    if (!Acts([&](int i) { return reactions_[i].*force; })) return;
    AddRow(EditionHas(EditionTrait::OwnReportWording) ? "  Load case" : "  Load comb", [&](int i) {
      const bool acts = std::fabs(reactions_[i].*force) > NotChecked;
      return BearingRow::Cell{acts ? Format("#%d", input_.GetCombinationNumber(reactions_[i].*entry)) : ""};
    });
  }

  float GetShareOfLargest(int support, Type type) const {
    const SupportReactions& at = reactions_[support];
    // The reaction to a moving load has no row of its own: it is included in the row for live load.
    if (type == Type::ConcentratedLive || at.maximumEntry < 0) return 0;
    const LoadFactors shares =
        input_.analysis.EffectsByLoadType(at.maximumEntry, LoadEffect::Reaction, support, 0, true);
    const size_t slot = static_cast<size_t>(SlotOfType(static_cast<int>(type)));
    const float factor = input_.analysis.results[at.maximumEntry].factors[slot];
    return shares[slot] + (type == Type::Dead ? factor * at.selfWeightUnfactored : 0);
  }

  void AddFactored() {
    AddTitle("Factored:", true);
    if (IsCanada() && GetEdition().reactionsByLoadType)
      AddByLoadType(nullptr, [&](int i, Type type) { return GetShareOfLargest(i, type); });
    AddUplift();
    const auto largest = [&](int i) { return reactions_[i].maximum; };
    if (input_.IsUpright()) {
      AddForces("L->R", largest);
      AddCombinations(&SupportReactions::maximum, &SupportReactions::maximumEntry);
    } else {
      AddBearingForces(largest);
    }
    if (table_.rows.back().opensGroup) table_.rows.pop_back();
  }

  // Adds the largest reactions, and the forces for which the ratios of the bearings were calculated.
  void AddBearingForces(const ForceAt& largest) {
    const BearingResults& bearing = input_.designData.bearing;
    const bool checked = bearing.supports.size() >= reactions_.size();
    const bool detailed = checked && input_.settings.preferences.DetailedBearing;
    const bool critical = detailed && HasCriticalReactions(input_);
    AddForces(critical ? "Maximum" : "Combined", largest);
    if (critical) AddForces("Critical", [&](int i) { return bearing.supports[i].reaction; });
    if (detailed && HasForcesOnSupports(input_))
      AddForces("On support", [&](int i) { return GetForceOnSupport(bearing.supports[i]); });
    if (detailed && bearing.fireChecked) AddForces("Fire", [&](int i) { return bearing.supports[i].fire.reaction; });
    if (checked && input_.HasSupportBearingValues())
      AddForces("Pt. load", [&](int i) { return bearing.supports[i].nearSupport.load; });
  }

  // Adds the bearings at the supports of a beam or joist. The bearing of a column
  // is listed among its design checks instead.
  void AddBearings() {
    const std::vector<BearingRow> rows = input_.IsUpright() ? std::vector<BearingRow>() : GetBearingRows(input_);
    if (!rows.empty()) AddTitle("Bearing:", true);
    for (const BearingRow& row : rows) {
      if (!row.note.empty())
        table_.rows.push_back({{row.label, row.note}});
      else
        AddRow(row.label, [&](int i) { return row.cells.empty() ? BearingRow::Cell() : row.cells[i]; });
    }
  }

  const ReportInput& input_;
  const WMember& member_;
  const std::vector<SupportReactions>& reactions_;
  std::vector<int> supports_;
  SummaryTable table_;
};

// Returns the heading of the panel with the units, as in "Reactions (lbs) and Bearing Lengths (in):".
std::string GetHeading(const ReportInput& input) {
  const std::string force = GetUnitText(input.ShowsCapacityAsAreaLoad() ? ReportUnit::LineLoad : ReportUnit::Force);
  const std::string size = GetUnitText(ReportUnit::Size);
  if (!ShowsBearingLengths(input)) return Format("Reactions (%s):", force);
  if (!input.settings.preferences.DetailedBearing)
    return Format("Reactions (%s) and Bearing Lengths (%s):", force, size);
  return Format("Reactions (%s), Bearing %s (%s) and Bearing Lengths (%s):", force,
                IsCanada() ? "Resistances" : "Capacities", force, size);
}

}  // namespace

void WriteReactionsPanel(const ReportInput& input, SummaryPanel& panel) {
  if (!input.designData.bendingLoadPresent && !input.IsUpright()) return;
  // A narrow table stands below the picture of the member. It needs no heading if the picture has one.
  if (!GetEdition().narrowReactionTables || !GetEdition().headingOverReactions) panel.AddHeading(GetHeading(input));
  panel.blocks.emplace_back(ReactionColumns(input).MakeTable());
  panel.Add(input, PrintBearingNotes);
}
