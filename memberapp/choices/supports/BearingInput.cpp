// The controls for bearing lengths and widths, and for the rule by which the design chooses an unknown length.
#include "common/base/SetRevert.h"
#include "common/edition/EditionTraits.h"
#include "common/text/UnknownControl.h"
#include "common/units/Lengths.h"
#include "member/texts/SupportTexts.h"
#include "memberapp/choices/supports/SelectedSupports.h"
#include "memberapp/document/MemberContent.h"

namespace {

using BearingValue = float WSupportingMemberData::*;

enum BearingText : int {
  RaisedToMinimum = 915,
  TwiceLb = 923,
  SameAsLb = 925,
  HalfLb = 929,
  SameAsPanel = 1636,
  Continuous = 3342,
  None = 4247,
  SameAsBeam = 4270,
  SameAsJoist = 4271,
  ColumnWidth = 4284,
  StudThickness = 4285,
  ColumnDepth = 4286,
  PanelWidth = 4380,
  PanelDepth = 4381,
  SameAsColumn = 64600,
  Unknown = 11003,
  LongerThanSpans = 27201,
  UnusuallyLong = 27145
};

constexpr std::pair<int, UnknownBearingRule> RuleButtons[] = {
    {BearingForm::Exact, UnknownBearingRule::Exact},
    {BearingForm::Rounded, UnknownBearingRule::Rounded},
    {BearingForm::NextListed, UnknownBearingRule::NextListed},
    {BearingForm::EndsRounded, UnknownBearingRule::EndsRounded}};

// --- the choices for bearing lengths and widths ---

// One choice in a list of bearing lengths or widths. `value`: a length, or a code such as BearingLength::SupportWidth.
struct BearingLine {
  float value;
  std::string text;
};
using BearingLines = std::vector<BearingLine>;

SupportPlace GetSelectedPlace(const MemberInput& input) {
  const std::vector<int> nodes = GetSelectedNodes(input);
  const auto ends = std::ranges::count_if(nodes, [&](int node) { return input.GetMember().IsEndSupport(node); });
  return ends == 0 ? SupportPlace::Interior : ends == std::ssize(nodes) ? SupportPlace::Exterior : SupportPlace::Both;
}

// Returns the choices for the bearing length of an upright member: the side of its base
// that lies along the grain of its support.
BearingLines ListBaseLengths(const WMember& member) {
  using namespace BearingLength;
  if (member.IsWallStud()) return {{SupportWidth, LoadText(StudThickness)}};
  if (member.IsSlab()) return {{SupportWidth, LoadText(PanelWidth)}, {SupportDepth, LoadText(PanelDepth)}};
  return {{SupportWidth, LoadText(ColumnWidth)}, {SupportDepth, LoadText(ColumnDepth)}};
}

BearingLines ListLengths(const MemberInput& input) {
  const WMember& member = input.GetMember();
  if (member.IsColumnLike()) return ListBaseLengths(member);
  const SelectedSupports selected(input);
  if (selected.empty() || selected.AreAll(SupportType::Connection)) return {};
  const CustomerOptions& customer = GetEdition();
  const float shortest = Inches(customer.defaultBearingLength);
  const float longest = Inches(customer.longestListedBearing > 0 ? customer.longestListedBearing : 100);
  BearingLines lines{{BearingLength::Unknown, LoadText(Unknown)}};
  for (const float length : GetBearingWidthChoices(*selected.back(), GetSelectedPlace(input), member))
    if (length >= shortest && length <= longest) lines.push_back({length, PositiveSize.Write(length)});
  return lines;
}

BearingLines ListLines(const MemberInput& input, int control) {
  using namespace BearingLength;
  const WMember& member = input.GetMember();
  if (control == BearingForm::Length) return ListLengths(input);
  if (control != BearingForm::PointLoadLength)
    return {{SameWidthAsMember, LoadText(member.IsSlab()         ? SameAsPanel
                                         : member.IsColumnLike() ? SameAsColumn
                                         : member.IsJoist()      ? SameAsJoist
                                                                 : SameAsBeam)}};
  if (member.IsColumnLike())
    return {{PointNone, LoadText(None)}, {PointSame, LoadText(SameAsLb)}, {PointContinuous, LoadText(Continuous)}};
  return {{PointContinuous, LoadText(TwiceLb)}, {PointSame, LoadText(SameAsLb)}, {PointHalf, LoadText(HalfLb)}};
}

BearingValue GetBearingValue(int control) {
  switch (control) {
    case BearingForm::Length: return &WSupportingMemberData::bearingLength;
    case BearingForm::Width: return &WSupportingMemberData::bearingWidth;
    case BearingForm::PointLoadLength: return &WSupportingMemberData::pointLoadBearingLength;
    case BearingForm::PointLoadWidth: return &WSupportingMemberData::pointLoadBearingWidth;
    default: ReportUnknownControl(control); return &WSupportingMemberData::pointLoadBearingWidth;
  }
}

// --- the fields of the form ---

// Returns the text of a value that isn't in the list: older files may have such values.
std::string WriteUnlisted(int control, const WSupportingMember& at) {
  const float value = at.support.*GetBearingValue(control);
  if (value > 0) return PositiveSize.Write(value);
  return control == BearingForm::Length ? GetBearingLengthText(at) : GetPointLoadBearingLengthText(at, false);
}

FieldState ShowBearing(const MemberInput& input, int control) {
  const SelectedSupports selected(input);
  const std::optional<float> common = selected.GetCommon(GetBearingValue(control));
  ChoiceList list;
  for (const BearingLine& line : ListLines(input, control))
    list.Add(line.text, common && AreEqual(line.value, *common));
  const std::string text = common && list.selected < 0 ? WriteUnlisted(control, *selected.back()) : "";
  return ShowEditableChoices(control, std::move(list), text)
      .WithUnit(PositiveSize.GetUnit())
      .EnabledIf(!selected.empty());
}

// True if a wall panel bears along its whole length. Then the plate below it isn't compressed between
// two short bearings, one above the other.
bool BearsOverPanelWidth(const WMember& member) {
  return member.data.usage == Usage::WallPanel && member.GetSupportAt(0) &&
         member.GetSupportAt(0)->support.bearingLength != BearingLength::SupportDepth;
}

FieldStates DescribeBase(const MemberInput& input) {
  const WMember& member = input.GetMember();
  const SelectedSupports selected(input);
  const bool onWood = !selected.empty() && selected.back()->IsDesignableSupport();
  FieldState length = ShowBearing(input, BearingForm::Length)
                          .WithUnit("")
                          .EnabledIf(onWood && !(member.IsSlab() && selected.AreAll(SupportType::SillPlate)));
  length.editable = false;
  return {
      length,
      ShowBearing(input, BearingForm::Width)
          .WithCaption(MarkTypable("Bearing width"))
          .ShownIf(!selected.empty() && MayStandOnNarrowerWood(member, selected.back()->support.type)),
      ShowBearing(input, BearingForm::PointLoadLength)
          .EnabledIf(onWood && !BearsOverPanelWidth(member))
          .ShownIf(IsCanada()),
      ShowBearing(input, BearingForm::PointLoadWidth)
          .EnabledIf(onWood && selected.back()->support.pointLoadBearingLength != BearingLength::PointNone)
          .ShownIf(IsCanada() && !selected.empty() && MayStandOnNarrowerWood(member, selected.back()->support.type))};
}

// If a bearing length isn't entered, the program calculates it, and the user chooses how it is rounded. True if there
// is no such choice: a table of web holes is only valid for the bearing lengths that the manufacturer lists.
bool IsRuleForced(const MemberInput& input) {
  return MakesWebHoleTable(input);
}

std::string WriteIncrement(float increment) {
  const float inches = FromInternalLength(increment, Imperial, Scale::Inch);
  for (int denominator = 16; denominator > 1; denominator /= 2)
    if (AreEqual(inches * static_cast<float>(denominator), 1)) return Format("1/%d\"", denominator);
  return Format("%.4g\"", inches);
}

FieldStates DescribeRule(const MemberInput& input) {
  const WMemberData& data = input.GetMember().data;
  const SelectedSupports selected(input);
  const bool unknown = !IsRuleForced(input) && std::ranges::any_of(selected, [](const WSupportingMember* at) {
    return at->support.bearingLength == BearingLength::Unknown;
  });
  const bool rounds = data.unknownBearingRule == UnknownBearingRule::Rounded ||
                      data.unknownBearingRule == UnknownBearingRule::EndsRounded;
  const bool shown = !selected.AreAll(SupportType::TableHanger) && !selected.AreAll(SupportType::Connection);

  const std::string increment = WriteIncrement(data.bearingIncrement);
  ChoiceList increments;
  for (const char* text : {"1/16\"", "1/8\"", "1/4\"", "1/2\"", "1\""}) increments.Add(text, text == increment);
  FieldStates fields{
      ShowControl(BearingForm::RuleGroup).EnabledIf(unknown).ShownIf(shown),
      ShowEditableChoices(BearingForm::Increment, increments, increment).EnabledIf(unknown && rounds).ShownIf(shown)};
  for (const auto& [button, rule] : RuleButtons)
    fields.push_back(ShowCheck(button, data.unknownBearingRule == rule).EnabledIf(unknown).ShownIf(shown));
  return fields;
}

FieldStates DescribeBearing(const MemberInput& input) {
  using namespace BearingForm;
  const WMember& member = input.GetMember();
  if (member.IsColumnLike()) return DescribeBase(input);
  const SelectedSupports selected(input);
  const bool hung = selected.IsAny(SupportType::TableHanger), connected = selected.IsAny(SupportType::Connection);
  const bool allConnected = selected.AreAll(SupportType::Connection);
  const bool hasLength = allConnected ? GetSelectedPlace(input) != SupportPlace::Interior : !hung && !connected;
  const bool pointLoads = IsCanada() && !HasMaterial(member, {MaterialType::IJoist});

  FieldStates fields{ShowBearing(input, Length)
                         .WithCaption(allConnected ? "Distance to end" : MarkTypable("Bearing length"))
                         .EnabledIf(hasLength),
                     ShowBearing(input, Width)
                         .WithCaption(MarkTypable("Bearing width"))
                         .EnabledIf(!hung && !connected && !member.IsSlab()),
                     ShowBearing(input, PointLoadLength).EnabledIf(!connected).ShownIf(pointLoads && !allConnected),
                     ShowBearing(input, PointLoadWidth)
                         .EnabledIf(!connected && !member.IsSlab())
                         .ShownIf(pointLoads && !allConnected)};
  for (FieldState& field : DescribeRule(input)) fields.push_back(std::move(field));
  return fields;
}

// --- applying the user's entries ---

// Returns the least bearing length: for some I-joists that of the manufacturer, else that of the settings.
float GetMinimumBearingLength(const MemberInput& input, bool atEnd) {
  const WMember& member = input.GetMember();
  const CustomerOptions& customer = GetEdition();
  if (UsesEditionIJoistData(member.GetMaterialType()))
    return member.GetGrade()
               ? member.GetGrade()->bearingLength[atEnd][0]
               : Millimetres(atEnd ? customer.shortestJoistBearingAtEnds : customer.shortestJoistBearingInterior);
  if (member.IsSlab() && EditionHas(EditionTrait::OwnPanels)) return Inches(atEnd ? 1.5f : 3);
  const WGravityDesignSettings& gravity = input.settings.gravity;
  return atEnd ? gravity.MinBearingLengthExterior : gravity.MinBearingLengthInterior;
}

void ApplyBearingLength(MemberInput& input, float length) {
  WMember& member = input.GetMember();
  QuantityField labelled = PositiveSize;
  labelled.style.label = true;
  for (const int node : GetSelectedNodes(input)) {
    const bool isLength = length > 0 && !member.IsConnection(node) && !member.IsColumnLike();
    const float least = isLength ? GetMinimumBearingLength(input, member.IsEndSupport(node)) : length;
    member.GetSupportAt(node)->SetBearingLength(std::max(length, least));
    if (least > length && PositiveSize.Write(least) != PositiveSize.Write(length))
      input.Tell(Format(LoadText(RaisedToMinimum), labelled.Write(GetMinimumBearingLength(input, true)),
                        labelled.Write(GetMinimumBearingLength(input, false))));
  }
  if (member.beam) input.Changed(MemberChange::Spans);  // design spans and reactions depend on the bearing length
}

Refusal ApplyBearingValue(MemberInput& input, const FieldEntry& entry) {
  const bool isLength = entry.control == BearingForm::Length;
  const bool takesZero = isLength && SelectedSupports(input).AreAll(SupportType::Connection);
  float value = 0;
  if (entry.index >= 0)
    value = ListLines(input, entry.control).at(entry.index).value;
  else if (Refusal refusal = TakeQuantity(
               entry, takesZero ? QuantityField{.kind = Quantity::ShortLength, .atLeast = 0} : PositiveSize, value))
    return refusal;
  if (isLength && value >= input.GetMember().GetMaxSpanLength() && input.GetMember().beam)
    return LoadText(LongerThanSpans);
  if (isLength && value > Millimetres(610))
    input.Tell(Format(LoadText(UnusuallyLong), PositiveSize.Write(value), PositiveSize.GetUnit()));

  const bool boreOverWidth = BearsOverPanelWidth(input.GetMember());
  if (isLength)
    ApplyBearingLength(input, value);
  else
    for (WSupportingMember* at : SelectSupports(input)) at->support.*GetBearingValue(entry.control) = value;
  // If the panel no longer bears along its whole length, the plate below it is compressed between the panel and the
  // support of the plate. That support counts as continuous, which is the usual case.
  if (boreOverWidth && !BearsOverPanelWidth(input.GetMember()))
    input.GetMember().GetSupportAt(0)->support.pointLoadBearingLength = BearingLength::PointContinuous;
  input.Changed(MemberChange::Supports);
  return {};
}

// Reads the increment: the design rounds bearing lengths up to a multiple of it. It is in inches in
// both unit systems, since lumber sizes are.
Refusal TakeIncrement(const FieldEntry& entry, float& increment) {
  const SetRevert inInches(DisplayUnitSystem, Imperial);
  return TakeQuantity(entry, {.kind = Quantity::ShortLength, .above = 0, .atMost = Inches(12)}, increment);
}

void SetBearingRule(MemberInput& input, UnknownBearingRule rule) {
  input.GetMember().data.unknownBearingRule = rule;
  input.settings.gravity.UnknownBearingType = static_cast<int>(rule);
}

Refusal ApplyBearing(MemberInput& input, const FieldEntry& entry) {
  const auto button = std::ranges::find(RuleButtons, entry.control, &std::pair<int, UnknownBearingRule>::first);
  if (button != std::end(RuleButtons)) {
    SetBearingRule(input, button->second);
    return {};
  }
  switch (entry.control) {
    case BearingForm::Increment: return TakeIncrement(entry, input.GetMember().data.bearingIncrement);
    case BearingForm::Length:
    case BearingForm::Width:
    case BearingForm::PointLoadLength:
    case BearingForm::PointLoadWidth: return ApplyBearingValue(input, entry);
    default: return ReportUnknownControl(entry.control);
  }
}

// Makes a panel bear on its whole width, as panels do. Tells the user if narrower widths,
// which the member had as a beam, are lost.
void BearOnWholeWidth(MemberInput& input) {
  bool wasNarrower = false;
  const auto widen = [&](WSupportingMemberData& at) {
    wasNarrower |= at.bearingWidth > 0 || at.pointLoadBearingWidth > 0;
    at.bearingWidth = at.pointLoadBearingWidth = SameWidthAsMember;
  };
  for (const auto& at : input.GetMember().data.supportingMembers) widen(at->support);
  widen(input.content->supportingMember.support);  // new spans get a copy of this support
  if (wasNarrower) TellReset(input, "the bearing width");
}

void FollowBearing(MemberInput& input) {
  WMember& member = input.GetMember();
  if (IsRuleForced(input)) SetBearingRule(input, UnknownBearingRule::NextListed);
  const bool renewed = input.HasChanged(MemberChange::Material) || input.HasChanged(MemberChange::Spans);
  if (renewed && member.beam && member.IsSlab()) BearOnWholeWidth(input);
  if (IsCanada() && BearsOverPanelWidth(member))
    member.GetSupportAt(0)->support.pointLoadBearingLength = BearingLength::PointNone;
}

}  // namespace

const InputSubject BearingInput{DescribeBearing, ApplyBearing, FollowBearing};
