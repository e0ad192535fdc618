#include "memberapp/choices/InputRules.h"

#include <algorithm>
#include <cmath>

#include "common/edition/EditionTraits.h"
#include "common/units/Lengths.h"
#include "member/model/WSupportingMember.h"
#include "memberapp/choices/InputLimits.h"
#include "memberapp/document/MemberContent.h"
#include "memberapp/document/Run.h"

namespace {

constexpr int BracingRefusal = 27113, EntriesReset = 27122, BracesTooClose = 27142, StandTooClose = 27143,
              HardlyALimit = 27144, ShareForPercentage = 27146;

template <class T>
bool IsAmong(T value, std::initializer_list<T> values) {
  return std::ranges::find(values, value) != values.end();
}

}  // namespace

bool HasTrussForm() {
  return EditionHas(EditionTrait::TrussForm);
}

bool ShowsProjectLines(const WMember& member) {
  return HasTrussForm() && member.beam;
}

bool HasUsage(const WMember& member, std::initializer_list<Usage> usages) {
  return IsAmong(member.data.usage, usages);
}
bool HasMaterial(const WMember& member, std::initializer_list<MaterialType> types) {
  return IsAmong(member.GetMaterialType(), types);
}
bool HasProduct(const WMember& member, std::initializer_list<ProductCode> products) {
  return IsAmong(member.GetProductCode(), products);
}

bool CanBeBuiltUp(const WMember& member) {
  return member.GetMaterial() && member.GetMaterial()->multiPly;
}

bool TakesUsualLimits(const MemberInput& input) {
  const bool wasIJoist = input.previousMaterial == MaterialType::IJoist;
  return input.HasChanged(MemberChange::Usage) || (input.HasChanged(MemberChange::Material) &&
                                                   wasIJoist != HasMaterial(input.GetMember(), {MaterialType::IJoist}));
}
bool MakesSpanTable(const MemberInput& input) {
  return input.content && GetRunKind(*input.content) == RunKind::SpanTable;
}
bool MakesWebHoleTable(const MemberInput& input) {
  return input.content && GetRunKind(*input.content) == RunKind::WebHoleTable;
}

QuantityField GetSpanField(const MemberInput& input) {
  // The longest span that can be entered: a longer one is a typing error.
  const float longest = ToInternalLength(1000, Imperial, Scale::Foot);
  return {.kind = Quantity::Length, .above = 0, .atMost = longest, .compact = input.settings.format.UseSixteenths};
}

std::string MarkTypable(std::string caption) {
  return GetEdition().typedSizesUnmarked ? caption : caption + "*";
}

FieldState ShowCodes(int control, const std::vector<CodedText>& lines, int code) {
  ChoiceList choices;
  for (const CodedText& line : lines) choices.Add(line.text, line.code == code);
  return ShowChoices(control, std::move(choices));
}

FieldState ShowLines(int control, std::vector<std::string> lines, int selected) {
  if (selected >= std::ssize(lines)) selected = -1;
  return ShowChoices(control, {std::move(lines), selected});
}

FieldState ShowBracing(int control, BracingWords words, float spacing) {
  ChoiceList choices;
  choices.Add(LoadText(words.atSupports), spacing < -DefaultTolerance);
  choices.Add(LoadText(words.continuous), IsNearZero(spacing));
  return ShowEditableChoices(control, std::move(choices), PositiveSize.Write(spacing)).WithUnit(PositiveSize.GetUnit());
}

float GetClosestBraces() {
  return IsMetric() ? Millimetres(300) : Inches(12);
}

// True if a spacing of lateral supports may have been meant in feet, such as 4 for 4 ft. False from 24 in on, since
// purlins and girts are often that far apart, and for 12, 16 and 19.2 in on beams, which are usual spacings of joists.
bool MayBeInFeet(const WMember& member, float spacing) {
  const float typed = spacing / Inches(1);
  if (IsMetric() || typed > 23.9f || typed * Inches(12) > member.GetLength() + DefaultTolerance) return false;
  return !member.beam || !IsAmong(std::round(typed * 10), {120.0f, 160.0f, 192.0f});
}

// Reads the spacing of lateral supports. Continuous support is the most favourable case, so a text
// that isn't understood must not lead to it.
Refusal TakeBracing(MemberInput& input, const FieldEntry& entry, BracingWords words, float& spacing) {
  if (entry.index >= 0) {
    spacing = entry.index == 0 ? LateralSupport::AtSupports : LateralSupport::Continuous;
    return {};
  }
  // Refuses a spacing of lateral supports below 12 in or 300 mm. The field takes inches. If a user means feet and
  // enters 4, the column would get a support every 4 in, which nearly prevents it from buckling.
  float typed = 0;
  if (TakeQuantity(entry, {.kind = Quantity::ShortLength, .atLeast = 0}, typed))
    return Format(LoadText(BracingRefusal), LoadText(words.atSupports), LoadText(words.continuous));
  const auto question = [&] {
    return Format(LoadText(BracesTooClose), PositiveSize.Write(typed), PositiveSize.GetUnit(),
                  LoadText(words.continuous), IsMetric() ? "2.4 m" : "8'");
  };
  if (typed > 0 && typed < GetClosestBraces() - DefaultTolerance) return question();
  if (typed > 0 && MayBeInFeet(input.GetMember(), typed)) input.Tell(question());
  spacing = typed;
  return {};
}

std::optional<std::string> QuestionSpacing(float spacing) {
  if (spacing >= Millimetres(200)) return {};
  return Format(LoadText(StandTooClose), PositiveSize.Write(spacing), PositiveSize.GetUnit(),
                IsMetric() ? "0.4 m" : "2'");
}

// Returns a question if a limit of deflection, as span / deflection, is so small that nearly
// every member meets it, like 36 typed for 360.
std::optional<std::string> QuestionDeflectionLimit(float ratio) {
  constexpr float least = 60;  // smallest ratio of span to deflection in IBC 1604.3 (note a)
  if (ratio >= least) return {};
  return Format(LoadText(HardlyALimit), QuantityField{}.Write(ratio));
}

Refusal TakePercentage(const FieldEntry& entry, const QuantityField& field, float& percent) {
  float typed = 0;
  if (Refusal refusal = TakeQuantity(entry, field, typed)) return refusal;
  if (typed > 0 && typed < 1) return LoadText(ShareForPercentage);
  percent = typed;
  return {};
}

void TellReset(MemberInput& input, const std::string& entries) {
  input.Tell(Format(LoadText(EntriesReset), entries));
}

Refusal ChangedUnless(Refusal refusal, MemberInput& input, MemberChange change) {
  if (!refusal) input.Changed(change);
  return refusal;
}

void RequireFireDuration(WFireDesign& fire, const WGravityDesignSettings& gravity) {
  if (fire.requiredMinutes > 0) return;
  fire.requiredMinutes = gravity.FireRating > 0 ? gravity.FireRating : WFireDesign().requiredMinutes;
}

const std::string& GetProtectionLine(BoardProtection kind) {
  static constexpr struct {
    BoardProtection kind;
    int metric, imperial;  // numbers of the texts that name the boards in millimetres and in inches
  } Protections[] = {{BoardProtection::None, 4247, 4247},
                     {BoardProtection::OneThin, 3120, 3124},
                     {BoardProtection::OneThick, 3121, 3125},
                     {BoardProtection::TwoThin, 3134, 3135},
                     {BoardProtection::TwoThick, 3122, 3126}};
  const auto* row = std::ranges::find_if(Protections, [kind](const auto& each) { return each.kind == kind; });
  if (row == std::end(Protections)) row = Protections;
  return LoadText(IsMetric() ? row->metric : row->imperial);
}

WSupportingMember MakeNewSupport(const MemberInput& input) {
  using enum ProductCode;
  WSupportingMember support = input.content->supportingMember;
  if (support.support.type == SupportType::Unset) support = WSupportingMember(input.GetMember().GetKind());
  if (HasProduct(input.GetMember(), {PlatedTrussEndPosts, PinnedTruss, PinnedTapered, PinnedRidged}))
    support.SetSupportType(SupportType::Hanger);
  if (HasProduct(input.GetMember(), {PlatedTruss})) support.SetSupportType(SupportType::OtherNonWood);
  return support;
}
