#include "memberapp/report/sections/BearingRows.h"

#include <algorithm>
#include <cmath>

#include "common/base/SetRevert.h"
#include "common/edition/CustomerOptions.h"
#include "common/edition/EditionRules.h"
#include "common/edition/EditionTraits.h"
#include "common/text/CodeTexts.h"
#include "common/text/NameList.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "member/checks/ijoist/BearingTable.h"
#include "member/checks/ijoist/SquashBlocks.h"
#include "member/checks/shared/BearingCheck.h"
#include "member/design/Reactions.h"
#include "member/design/input/Preconditions.h"
#include "member/texts/MemberTexts.h"
#include "memberapp/report/CsvLabels.h"
#include "memberapp/report/ReportInput.h"
#include "memberapp/report/ReportText.h"
#include "memberapp/report/checks/CheckSections.h"
#include "memberapp/report/sections/ReactionsSection.h"
#include "memberapp/report/sections/ReportHeader.h"
#include "platform/core/StringTable.h"

namespace {

enum : int {
  UpliftLimitText = 592,
  JoistReaction2014Text = 1443,
  JoistReaction2019Text = 1711,
  WallSupportText = 3080,
  HangerNotCheckedText = 7601,
  ConnectionNotDesignedText = 64614,
  UnknownWoodText = 7603,
  DryWoodText = 7606,
  ConnectionText = 6094,
  SupportWidthText = 7176,
  WedgeText = 7220,
  SquashBlockText = 7192,
  UnderBlocksText = 7193,
  BesideBlocksText = 7203,
  UnderOrBesideBlocksText = 7204,
  LongerBearingText = 1160,
  PointLoadsText = 64301,
  LowerSupportText = 64304,
  NoCapacityText = 7286,
};

using Cell = BearingRow::Cell;
const Cell Dash{"-"};

Cell Factor(float factor) {
  return {Format("%.2f", factor)};
}
Cell Ratio(float ratio) {
  return {FormatRatio(ratio, 0)};
}
Cell Length(float length, const NumberStyle& style = {}) {
  const std::string text = FormatSizeText(length, style);
  if (std::ssize(text) <= SupportValueWidth) return {text};
  // If the text of a size is too long for the column of the table, such as "12-13/16", the size is written with
  // decimals.
  return {Trim(FormatNumberToWidth(InReportUnit(ReportUnit::Size, length), SupportValueWidth, 2))};
}
Cell RequiredLengthCell(float length, const NumberStyle& style) {
  return Length(RoundUpAsShown(length, style), style);
}
Cell Stress(float stress) {
  return {Format("%.*f", IsMetric() ? 2 : 0, InReportUnit(ReportUnit::Stress, stress))};
}

// A support of the member for which the table has a column.
struct SupportColumn {
  const ReportInput& input;
  int index;
  const WSupportingMemberData& entered;
  const BearingResults::Support& found;

  bool Is(SupportType type) const { return entered.type == type; }
  bool IsConnection() const { return Is(SupportType::Connection); }
  bool HasSteelPart() const { return IsConnection() && entered.connection.design && entered.connection.hasSteel; }
  bool ShowsSteelRatio() const { return HasSteelPart() && found.supportCapacity > 0; }
  bool IsHungUp() const { return IsConnection() || Is(SupportType::TableHanger); }
  bool BearsOnWood() const { return !IsHungUp() && found.wood; }
  bool BearsAcrossGrain() const { return BearsOnWood() && !BearsOnEndGrain(entered.type); }
  bool IsUpliftHanger() const {
    return Is(SupportType::TableHanger) && input.analysis.supports[index].uplift < -NotChecked;
  }
  bool IsChecked() const { return found.capacity > 0 || found.ratio > 0; }
  bool PointLoadsGovern() const { return ::PointLoadsGovern(input.designData.bearing, index); }
  bool LowerSupportGoverns() const { return IsCanada() && BearsAcrossGrain() && found.supportAreaFactor < 1; }
  // True if the bearing has the least length that the settings allow. Hangers don't
  // count: their length is that of the seat.
  bool HasLeastLength() const { return found.minimumApplied && found.hanger.empty(); }
  bool IsSupportGoverned() const { return found.lengthGovernedBy == BearingGovernedBy::SupportingMember; }
  IJoistResults::Support GetJoist() const {
    const auto& joists = input.designData.iJoist.supports;
    return index < std::ssize(joists) ? joists[index] : IJoistResults::Support();
  }

  Cell Force(float force) const { return {Trim(FormatReaction(input, force, SupportValueWidth))}; }
  Cell Combination(int entry) const { return {entry > 0 ? Format("#%d", input.GetCombinationNumber(entry)) : ""}; }

  Cell SlopedStrength() const { return IsHungUp() ? Dash : Stress(found.slopedStrength); }
  Cell Capacity() const {
    return !IsChecked() ? Dash : Force(PointLoadsGovern() ? found.nearSupport.resistance : found.capacity);
  }
  Cell SupportCapacity() const {
    return BearsOnWood() || found.supportCapacity > 0 ? Force(found.supportCapacity) : Dash;
  }
  Cell FireCapacity() const { return found.fire.reaction > 0 ? Force(found.fire.capacity) : Dash; }
  Cell UpliftCapacity() const { return IsUpliftHanger() ? Force(found.upliftCapacity) : Dash; }
  Cell OwnRatio() const {
    if (PointLoadsGovern()) return {Ratio(found.nearSupport.ratio).value, "^"};
    return IsChecked() ? Ratio(found.ratio) : Dash;
  }
  Cell SupportRatio() const { return BearsOnWood() || found.supportRatio > 0 ? Ratio(found.supportRatio) : Dash; }
  Cell GoverningCombination() const {
    return Combination(found.entry > 0 && !input.IsUpright() ? found.entry
                                                             : input.analysis.supports[index].maximumEntry);
  }
  Cell FireRatio() const { return found.fire.reaction > 0 ? Ratio(found.fire.ratio) : Dash; }
  Cell UpliftRatio() const { return IsUpliftHanger() ? Ratio(found.upliftRatio) : Dash; }
  Cell UpliftCombination() const { return IsUpliftHanger() ? Combination(found.upliftEntry) : Dash; }
  // Returns the format for bearing lengths. Some makers list the bearings of their
  // I-joists in finer fractions than other sizes.
  NumberStyle GetLengthStyle() const {
    if (!input.IsEditionIJoistMember() || IsMetric()) return {};
    const SetRevert unchanged(Formats, Formats);
    SetUnitFormats(false);
    if (Formats.FractionDenominator <= 1) return {};
    return {.denominator = std::max(Formats.FractionDenominator, GetEdition().bearingFractions)};
  }
  Cell BearingLength() const {
    if (IsConnection()) return entered.bearingLength > 0 ? Length(entered.bearingLength) : Dash;
    const bool isSearched = entered.bearingLength == BearingLength::Unknown && found.hanger.empty();
    return {(isSearched ? RequiredLengthCell(found.length, GetLengthStyle()) : Length(found.length, GetLengthStyle()))
                .value,
            PointLoadsGovern() && found.lengthGovernedBy == BearingGovernedBy::Member ? "^" : ""};
  }
  Cell RequiredLength() const {
    if (IsConnection()) return Dash;
    if (GetJoist().atGreatestLength) return {"n/a"};
    if (!found.hanger.empty()) return Length(found.requiredLength, GetLengthStyle());  // length of the hanger's seat
    return {RequiredLengthCell(found.requiredLength, GetLengthStyle()).value, HasLeastLength()      ? "*"
                                                                              : IsSupportGoverned() ? "**"
                                                                              : PointLoadsGovern()  ? "^"
                                                                                                    : ""};
  }
  Cell Width() const { return !IsHungUp() && found.width > 0 ? Length(found.width) : Dash; }
  Cell FireLength() const { return found.fire.reaction > 0 ? Length(found.fire.length) : Dash; }
  Cell FireWidth() const { return found.fire.reaction > 0 ? Length(found.fire.width) : Dash; }
  Cell Stiffeners() const { return {GetJoist().webStiffeners ? "Yes" : "No"}; }
  SquashBlocks GetSquashBlocks() const { return SelectSquashBlocks(found.nearSupport.load, found.length); }
  bool HasSquashBlocks() const { return found.squashBlocks; }
  Cell Blocks() const { return {HasSquashBlocks() ? GetSquashBlocks().shortText : "None"}; }
  Cell Reinforcement() const {
    // Value of CustomerOptions::ijoistRuleSet for editions that name panels by their span rating.
    constexpr int withRatedPanels = 1;
    constexpr const char *bySides[] = {"None", "Unknown", "1-Side", "2-Side", "1-Side", "2-Side", "I-Joist"},
                         *byRating[] = {"None", "Unknown", "1P48/24", "2P48/24", "1P-24", "2P-24", "I-Joist"};
    const bool rated = GetEdition().ijoistRuleSet == withRatedPanels;
    const int kind = static_cast<int>(GetJoist().reinforcement);
    return {rated ? byRating[kind] : bySides[kind]};
  }
  Cell AreaFactor() const { return IsHungUp() ? Dash : Factor(found.areaFactor); }
  Cell MinimumAreaFactor() const { return IsHungUp() ? Dash : Factor(found.areaFactorMinimum); }
  Cell DurationFactor() const { return found.entry > 0 ? Factor(found.durationFactor) : Dash; }
  Cell UpliftDurationFactor() const { return IsUpliftHanger() ? Factor(found.upliftDurationFactor) : Dash; }
  Cell SupportAreaFactor() const { return BearsAcrossGrain() ? Factor(found.supportAreaFactor) : Dash; }
  Cell SupportStrength() const { return BearsOnWood() ? Stress(found.wood->strength) : Dash; }
  Cell SupportSizeFactor() const { return BearsAcrossGrain() ? Factor(found.wood->sizeFactor) : Dash; }
};

class BearingTable {
 public:
  explicit BearingTable(const ReportInput& input) : input_(input) {
    const auto& found = input.designData.bearing.supports;
    for (int i = 0; i < std::min(std::ssize(found), std::ssize(input.analysis.supports)); ++i)
      if (const WSupportingMember* at = input.member.GetSupportAt(input.IsUpright() ? 0 : i))
        columns_.push_back({input, i, at->support, found[i]});
  }

  template <class Test>
  bool Any(Test test) const {
    return !input_.IsUpright() && std::ranges::any_of(columns_, test);
  }
  const std::vector<SupportColumn>& GetColumns() const { return columns_; }
  bool AllOfSteelConnections() const {
    return !columns_.empty() && std::ranges::all_of(columns_, &SupportColumn::HasSteelPart);
  }
  // True if the table shows the bearing length that the member needs. The table leaves this length out for I-joists of
  // the edition's own maker if no support is of wood and all bearings are long enough. It also does so if no bearing is
  // checked at all.
  bool ShowsRequiredLength() const {
    const bool suffices = input_.designData.bearing.passed;
    return ShowsLengths() && !(input_.IsEditionIJoistMember() && input_.AllSupportsNonWood() && suffices);
  }

  bool ShowsLengths() const { return ChecksOwnBearing() || OnWood(); }

  std::vector<BearingRow> GetRows() {
    if (Detailed()) AddResistances();
    AddLengths();
    if (Detailed() && !input_.IsUpright()) AddFactors();
    return std::move(rows_);
  }

 private:
  using Label = std::optional<CsvLabel>;

  bool Detailed() const { return input_.settings.preferences.DetailedBearing; }
  bool OnWood() const { return !input_.IsUpright() && !input_.AllSupportsNonWood(); }
  bool ChecksOwnBearing() const {
    const bool hangs = Any([](const SupportColumn& at) { return at.IsConnection() && at.IsChecked(); });
    return input_.designData.bearing.ownChecked || (input_.IsEditionIJoistMember() && !input_.IsUpright()) || hangs;
  }
  bool ShowsFire() const { return Detailed() && input_.designData.bearing.fireChecked && !input_.IsUpright(); }

  void Add(bool shown, std::string label, Cell (SupportColumn::*cellOf)() const, Label csv = {}) {
    if (!shown) return;
    BearingRow& row = rows_.emplace_back(BearingRow{std::move(label), {}});
    if (cellOf) row.cells.resize(input_.analysis.supports.size());
    for (const SupportColumn& column : columns_)
      if (cellOf) row.cells[column.index] = (column.*cellOf)();
    if (csv) row.records = MakeRecords(*csv, row.cells);
  }

  std::vector<CsvRecord> MakeRecords(CsvLabel label, const std::vector<Cell>& cells) const {
    ReportSection records;
    records.RecordHeading(label);
    for (int i = 0; i < std::ssize(cells); ++i) {
      const auto column = std::ranges::find(columns_, i, &SupportColumn::index);
      const bool connection = column != columns_.end() && column->IsConnection() && column->entered.connection.design;
      CsvLabel own = label;
      if (connection && label == CsvLabel::LbAt) own = CsvLabel::UserInputDistanceToEnd;
      if (connection && label == CsvLabel::BearingRatio) own = CsvLabel::ConnectionDesignRatio;
      if (connection && label == CsvLabel::SupportRatio && column->HasSteelPart())
        own = CsvLabel::SteelConnectionDesignRatio;
      records.RecordItem(own, i, cells[i].value + cells[i].mark);
    }
    return std::move(records.rows.front().records);
  }

  void AddResistances() {
    using C = SupportColumn;
    const bool own = ChecksOwnBearing(), uplift = Any(&C::IsUpliftHanger), steel = AllOfSteelConnections();
    const bool sloped =
        input_.designData.bearing.ownChecked && !AreEqual(input_.member.GetSlopeCosine(), 1, DefaultTolerance);
    const char *member = steel                   ? "  Wood"
                         : input_.IsJoistUsage() ? "  Joist"
                                                 : "  Beam",
               *support = steel ? "  Steel" : "  Support";
    const char* combination =
        EditionHas(EditionTrait::OwnReportWording) == input_.IsGraphical() ? "  Load case" : "  Load comb";
    Add(IsUSA() && sloped, " F'theta", &C::SlopedStrength);
    Add(own || OnWood(), " Capacity", nullptr);
    Add(own, member, &C::Capacity, CsvLabel::FThetaAt);  // other programs look for this label in the CSV file
    if (!own && OnWood() && input_.Is(MaterialType::IJoist))
      rows_.push_back({member,
                       {},
                       LoadStringForCodeEdition(JoistReaction2014Text, JoistReaction2014Text, JoistReaction2019Text,
                                                input_.GetO86Year())});
    Add(OnWood(), support, &C::SupportCapacity, CsvLabel::SupportCap);
    Add(ShowsFire(), "  Fire", &C::FireCapacity);
    Add(uplift, "  Uplift", &C::UpliftCapacity);
    Add(own || OnWood(), " Des ratio", nullptr);
    Add(own, member, &C::OwnRatio, CsvLabel::BearingRatio);
    Add(OnWood(), support, &C::SupportRatio, CsvLabel::SupportRatio);
    Add(GetEdition().namesGoverningCombinations, combination, &C::GoverningCombination, CsvLabel::BearingCombination);
    Add(ShowsFire(), "  Fire", &C::FireRatio);
    Add(uplift, "  Uplift", &C::UpliftRatio);
    Add(uplift, combination, &C::UpliftCombination, CsvLabel::BearingCombination);
  }

  void AddLengths() {
    using C = SupportColumn;
    const std::string length = input_.IsGraphical() ? " Length"
                               : IsUSA()            ? " B.Length"
                                                    : Format(" Lb  [%s]", GetUnitText(ReportUnit::Size));
    Add(ShowsLengths(), length, &C::BearingLength, CsvLabel::LbAt);
    Add(ShowsRequiredLength(), " Min req'd", &C::RequiredLength, CsvLabel::MinLbAt);
    Add(ShowsLengths() && !input_.AllSupportsUnsized(), " Width", &C::Width, CsvLabel::BearingWidth);
    Add(ShowsFire(), " Len (fire)", &C::FireLength);
    Add(ShowsFire(), " Wid (fire)", &C::FireWidth);
  }

  void AddFactors() {
    using C = SupportColumn;
    const CustomerOptions& customer = GetEdition();
    const bool joist = input_.IsEditionIJoistMember(), solid = input_.designData.bearing.ownChecked;
    const bool duration = IsCanada() ? (!joist || customer.bearingDurationFactor) && ShowsLengths() : joist;
    const std::string area = IsCanada() ? " KB" : " Cb";
    Add(joist && !input_.HasOpenWeb(), " Stiffener", &C::Stiffeners, CsvLabel::WebStiffener);
    Add(customer.squashBlocks && Any(&C::HasSquashBlocks), " Squash blk", &C::Blocks);
    Add(joist && customer.reinforcementRow && input_.HasReinforcement(), "Reinforce", &C::Reinforcement,
        CsvLabel::Reinforcement);
    Add(solid, area, &C::AreaFactor, CsvLabel::CBAt);
    Add(solid, area + " min", &C::MinimumAreaFactor, CsvLabel::CBMinAt);
    Add(duration && !input_.IsPinnedTruss(), IsCanada() ? " KD" : " Cd", &C::DurationFactor, CsvLabel::KDAt);
    Add(Any(&C::IsUpliftHanger), IsCanada() ? " KD uplift" : " CD uplift", &C::UpliftDurationFactor);
    Add(Any(&C::BearsOnWood), area + " support", &C::SupportAreaFactor, CsvLabel::CBSupportAt);
    Add(Any(&C::BearsOnWood), GetStrengthLabel(), &C::SupportStrength, CsvLabel::SupportStrength);
    Add(Any(&C::BearsOnWood) && IsCanada(), " Kzcp sup", &C::SupportSizeFactor);
  }

  std::string GetStrengthLabel() const {
    const bool along = Any([](const SupportColumn& at) { return at.BearsOnWood() && !at.BearsAcrossGrain(); });
    const std::string label = !along ? " Fcp sup" : Any(&SupportColumn::BearsAcrossGrain) ? " Fc/Fcp sup" : " Fc sup";
    return IsCanada() ? ToLower(label) : label;
  }

  const ReportInput& input_;
  std::vector<SupportColumn> columns_;
  std::vector<BearingRow> rows_;
};

std::string GetMinimumBearingHeading(const ReportInput& input) {
  const WMember& member = input.member;
  const MinimumBearingAt where = input.designData.bearing.minimumMode;
  const auto least = [&](int support) {
    return FormatSizeText(member.GetMinimumBearingLength(support, input.gravity), {.label = true});
  };
  const bool firm = EditionHas(EditionTrait::FixedLeastBearing);
  std::string text = !firm ? "*Minimum bearing length setting used:  "
                           : Format("*Minimum bearing length for %s is ", member.IsSlab()    ? "panels"
                                                                          : member.IsJoist() ? "joists"
                                                                                             : "beams");
  if (where != MinimumBearingAt::Interior) text += least(0) + (firm ? " for exterior supports" : " for end supports");
  if (where == MinimumBearingAt::Both) text += "\n and ";
  if (where != MinimumBearingAt::End)
    text += least(1) + (firm ? " for intermediate supports" : " for interior supports");
  return text;
}

// Says whether the wood of the supports was checked under the squash blocks, beside them, or both.
std::string DescribeBearingUnderBlocks(const BearingTable& table) {
  const auto any = [&](bool blocksGovern) {
    return table.Any([&](const SupportColumn& at) {
      return at.HasSquashBlocks() && at.BearsOnWood() && at.found.blocksGovernSupport == blocksGovern;
    });
  };
  if (!any(true) && !any(false)) return "";
  return " " + LoadText(!any(false) ? UnderBlocksText : !any(true) ? BesideBlocksText : UnderOrBesideBlocksText);
}

void PrintSquashBlockNotes(const BearingTable& table, ReportSection& out) {
  if (!table.Any(&SupportColumn::HasSquashBlocks)) return;
  out.AddParagraph(LoadText(SquashBlockText) + DescribeBearingUnderBlocks(table));
  std::vector<std::string> told;
  for (const SupportColumn& at : table.GetColumns()) {
    const SquashBlocks blocks = at.GetSquashBlocks();
    const bool named = GetEdition().squashBlocks || !blocks.suffice;
    if (!at.HasSquashBlocks() || !named || std::ranges::count(told, blocks.note)) continue;
    told.push_back(blocks.note);
    out.AddParagraph(blocks.note, blocks.suffice ? ReportColour::Plain : ReportColour::Warning);
  }
  if (table.Any([](const SupportColumn& at) {
        return at.HasSquashBlocks() && at.found.length < at.found.requiredLength - 0.001f;
      }))
    out.AddParagraph(LoadText(LongerBearingText));
}

// True if the member needs a wedge under it at this support. A sloped member rests on the level seat of its bottom
// notch. The support may be longer than this seat, and then a wedge has to fill the gap between them.
bool NeedsWedge(const SupportColumn& at) {
  const WMember& member = at.input.member;
  const float slope = member.data.slopeAngle;
  if (IsNearZero(slope) || !member.HasNotchAt(at.index)) return false;
  const WNotch notch = member.GetCutNotch(at.index);
  const float bearing = member.GetBearingLengths()[at.index];
  if (notch.kind != NotchKind::Bottom) return false;
  // True if the seat is shorter than the support. In the US the length of a notch leaves out the part on the support,
  // so the depths are compared instead: that of the notch, and that of a seat as long as the support.
  return IsCanada() ? bearing > notch.length + DefaultTolerance
                    : GetSeatDepth(notch.depth, bearing, slope) > notch.depth;
}

}  // namespace

std::vector<BearingRow> GetBearingRows(const ReportInput& input) {
  return BearingTable(input).GetRows();
}

bool ShowsBearingLengths(const ReportInput& input) {
  return !input.IsUpright() && BearingTable(input).ShowsLengths();
}

void PrintBearingRows(const ReportInput& input, ReportSection& out) {
  for (BearingRow& row : GetBearingRows(input)) {
    const size_t excess = std::max<size_t>(row.label.size(), SupportLabelWidth) - SupportLabelWidth;
    out.Print("%-*s|%s", SupportLabelWidth, row.label.substr(excess), row.note.empty() ? "" : " " + row.note);
    for (const Cell& cell : row.cells)
      out.AddCell(Format("%*s%s", SupportValueWidth, cell.value, cell.mark), -SupportColumnWidth);
    out.rows.back().records = std::move(row.records);
    out.EndRow();
  }
}

float RoundUpAsShown(float length, const NumberStyle& style) {
  const SetRevert unchanged(Formats, Formats);
  SetUnitFormats(false);
  const int denominator = IsMetric() ? 1 : style.denominator.value_or(Formats.FractionDenominator);
  const double step = IsMetric() ? 1 : denominator > 1 ? 1.0 / denominator : 0.01;
  const UNITS unit = Scale::Inch;  // in metric units this scale means millimetres
  // Lengths aren't exact: a length that exceeds a step by less than this part of the step isn't rounded up.
  constexpr double rounding = 0.0005;
  const double shown = FromInternalLength(length, DisplayUnitSystem, unit);
  return ToInternalLength(static_cast<float>(std::ceil(shown / step - rounding) * step), DisplayUnitSystem, unit);
}

std::string DescribeHanger(const ReportInput& input, int support) {
  const BearingResults::Support& found = input.designData.bearing.supports[support];
  if (found.hanger.empty()) return {};
  const std::string hanger = found.hanger + ", " + found.hangerNails;
  const WSupportingMember* header = input.member.GetSupportAt(support);
  if (!header || !header->GetSpecies()) return hanger;
  const WHangerChoice& choice = header->support.hanger;
  const auto size = [&](float ofSection, double entered) {
    const float inches = static_cast<float>(entered);
    return Trim(FormatSizeText(header->GetSection() ? ofSection : ToInternalLength(inches, Imperial, Scale::Inch)));
  };
  return Format("%s; %s %s %s %s%sx%s", hanger, choice.ledger ? "ledger" : "header", GetWoodName(*header),
                header->GetSpecies()->name, choice.headerPlies > 1 ? Format("%d-", choice.headerPlies) : "",
                size(header->GetWidthValue(), choice.supportingWidth),
                size(header->GetDepthValue(), choice.supportingDepth));
}

void WarnOfUncheckedSupports(const WMember& member, ReportSection& out) {
  for (int i = 0; i <= member.GetSpanCount(); ++i) {
    const WSupportingMember* at = member.GetSupportAt(i);
    if (!at) continue;
    const int number = i + !member.HasStartCantilever();
    if (at->support.type == SupportType::Hanger) out.AddParagraph(Format(LoadText(HangerNotCheckedText), number));
    if (at->support.type == SupportType::Connection && !at->support.connection.design)
      out.AddParagraph(Format(LoadText(ConnectionNotDesignedText), number), ReportColour::Warning);
    // The user never entered the material of the support, or it isn't in the installed database.
    if (at->IsDesignableSupport() && !at->GetGrade() && !at->support.sameAsWallStud)
      out.AddParagraph(Format(LoadText(UnknownWoodText), number), ReportColour::Warning);
    const bool isDry = at->support.service.value_or(GetServiceOf(member)).dry;
    if (!isDry && at->IsDesignableSupport() && IsForDryServiceOnly(at->GetMaterialType()))
      out.AddParagraph(Format(LoadText(DryWoodText), number), ReportColour::Warning);
  }
}

// Returns the clause of O86 for wood that is compressed between two bearings.
static const char* GetOppositeBearingClause(const ReportInput& input, MaterialType type) {
  using ByEdition = std::array<const char*, 3>;  // clauses in O86-09, -14 and -19
  const ByEdition clauses = type == MaterialType::Glulam ? ByEdition{"6.5.9.3", "7.5.9.3", "7.5.9.3"}
                            : type == MaterialType::SCL  ? ByEdition{"13.3.3.6.3", "15.3.3.6.3.1", "15.3.3.7.3"}
                            : type == MaterialType::CLT  ? ByEdition{"8.4.7.3", "8.4.7.3", "8.4.7.3"}
                                                         : ByEdition{"5.5.7.3", "6.5.7.3", "6.5.6.3"};
  return clauses[(input.GetO86Year() >= 2014) + (input.GetO86Year() >= 2019)];
}

static bool LacksCapacity(const ReportInput& input, int support) {
  const auto& joists = input.designData.iJoist.supports;
  const GradeEntry* grade = input.member.GetGrade();
  return support < std::ssize(joists) && joists[support].atGreatestLength && grade &&
         LacksBearingResistance(input.material, *grade, input.section,
                                input.member.IsEndSupport(support) ? BearingPlace::Exterior : BearingPlace::Interior);
}

std::string DescribeMissingCapacity(const ReportInput& input) {
  std::string supports;
  for (int i = 0; i <= input.member.GetSpanCount(); ++i)
    if (LacksCapacity(input, i)) AppendToList(supports, Format("support %d", i + !input.member.HasStartCantilever()));
  return supports.empty() ? "" : Format(LoadText(NoCapacityText), supports);
}

void PrintBearingNotes(const ReportInput& input, ReportSection& out) {
  using C = SupportColumn;
  const BearingTable table(input);
  const BearingResults& bearing = input.designData.bearing;
  const auto note = [&](bool due, int text) {
    if (due) out.AddParagraph(LoadText(text));
  };
  const int first = !input.member.HasStartCantilever();
  // Names the hangers in the text file. The summary page has them in another section.
  for (const C& at : table.GetColumns())
    if (!input.IsGraphical() && !at.found.hanger.empty())
      out.AddParagraph(Format("Hanger at support %d: %s", at.index + first, DescribeHanger(input, at.index)));
  WarnOfUncheckedSupports(input.member, out);  // warns of hangers and other supports that the design doesn't check
  std::string overloaded;
  for (const C& at : table.GetColumns())
    if (at.GetJoist().atGreatestLength && !LacksCapacity(input, at.index))
      AppendToList(overloaded, Format("support %d", at.index + first));
  if (!overloaded.empty())
    out.AddParagraph(Format("WARNING: No bearing length is enough for this I-joist at %s.", overloaded),
                     ReportColour::Warning);
  out.AddParagraph(DescribeMissingCapacity(input), ReportColour::Warning);
  if (table.Any(&C::PointLoadsGovern)) out.AddParagraph(GetSupportNote(input));
  for (const C& at : table.GetColumns()) {
    if (!at.LowerSupportGoverns()) continue;
    const MaterialType below = input.member.GetSupportAt(at.index)->GetMaterialType();
    out.AddParagraph(Format(LoadText(LowerSupportText), GetOppositeBearingClause(input, below)));
    break;
  }
  if (bearing.minimumMode != MinimumBearingAt::None && table.ShowsRequiredLength() && table.Any(&C::HasLeastLength))
    out.AddParagraph(GetMinimumBearingHeading(input));
  out.AddParagraph(DescribeLeastBearing(input));
  if (bearing.uplift)
    out.AddParagraph(Format(LoadText(UpliftLimitText),
                            Trim(FormatForceToWidth(GetUpliftLimit(), 6)) + " " + GetUnitText(ReportUnit::Force)));
  note(table.ShowsRequiredLength() && table.Any([](const C& at) { return at.RequiredLength().mark == "**"; }),
       SupportWidthText);
  note(input.IsJoistUsage() && table.Any([](const C& at) { return at.Is(SupportType::Wall); }), WallSupportText);
  note(table.Any(NeedsWedge), WedgeText);
  PrintSquashBlockNotes(table, out);
  note(table.Any(&C::ShowsSteelRatio) && !table.AllOfSteelConnections(), ConnectionText);
}

bool PointLoadsGovern(const BearingResults& bearing, int support) {
  if (support >= std::ssize(bearing.supports)) return false;
  const BearingResults::Support& at = bearing.supports[support];
  return (at.nearSupport.inUse[0] && at.nearSupport.ratio > at.ratio) ||
         (at.nearSupport.inUse[1] && at.nearSupport.ratio > at.supportRatio);
}

std::string GetSupportNote(const ReportInput& input) {
  return Format(LoadText(PointLoadsText), GetOppositeBearingClause(input, input.member.GetMaterialType()));
}
