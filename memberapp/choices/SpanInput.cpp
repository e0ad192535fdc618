// The spans of a beam: their list, how they are measured, and which of them are cantilevers.
#include <functional>

#include "common/text/UnknownControl.h"
#include "memberapp/choices/InputRules.h"
#include "memberapp/choices/SpanEdits.h"
#include "memberapp/document/MemberContent.h"
#include "memberapp/document/MemberServices.h"

namespace {

enum SpanText : int {
  NoLength = 37,
  TooManySpans = 190,
  SingleSpanOnly = 517,
  CentreToCentre = 833,
  WindowNeedsSpan = 27100,
  WindowNeedsBackSpan = 27101,
  CantileverTooLong = 27102
};

// Returns the selected span. If none is selected, returns the last one, or -1 if there are no spans.
int GetSelectedSpan(const MemberInput& input) {
  const int last = input.GetMember().GetSpanCount() - 1;
  return input.selection.span >= 0 && input.selection.span <= last ? input.selection.span : last;
}

std::string GetSpanText(const MemberInput& input) {
  if (input.selection.spanText) return *input.selection.spanText;
  const int span = GetSelectedSpan(input);
  return span < 0 ? "" : GetSpanField(input).Write(input.GetMember().GetSpanLength(span));
}

void SelectSpan(MemberInput& input, int span) {
  input.selection.span = span;
  input.selection.spanText.reset();
}

FieldStates DescribeSelection(const MemberInput& input) {
  const WMember& member = input.GetMember();
  QuantityField listed = GetSpanField(input);
  listed.style.label = true;
  std::vector<std::string> lines;
  for (int span = 0; span < member.GetSpanCount(); ++span) lines.push_back(listed.Write(member.GetSpanLength(span)));
  return {ShowText(SpanForm::Length, GetSpanText(input)).WithUnit(listed.GetUnit()),
          ShowLines(SpanForm::List, std::move(lines), GetSelectedSpan(input))};
}

Refusal ApplySelection(MemberInput& input, const FieldEntry& entry) {
  if (entry.control == SpanForm::List)
    SelectSpan(input, entry.index);
  else
    input.selection.spanText = entry.text;
  return {};
}

bool MakesTable(const MemberInput& input) {
  return MakesSpanTable(input) || MakesWebHoleTable(input);
}

std::vector<std::string> ListCantilevers(int spanCount) {
  std::vector<std::string> lines{"None", "Left", "Right", "Both"};
  lines.resize(spanCount < 2 ? 1 : spanCount == 2 ? 3 : 4);
  return lines;
}

FieldStates DescribeSpans(const MemberInput& input) {
  const WMember& member = input.GetMember();
  const int count = member.GetSpanCount();
  FieldState group = ShowControl(SpanForm::Group);
  if (GetEdition().spansCentreToCentre) group.caption = LoadText(CentreToCentre);
  return {group,
          ShowLines(SpanForm::Type, {"Design span", "Clear span", "Full span"}, static_cast<int>(member.data.spanType))
              .EnabledIf(!MakesTable(input)),
          ShowControl(SpanForm::Add).EnabledIf(static_cast<bool>(GetSpanField(input).Read(GetSpanText(input)))),
          ShowControl(SpanForm::Modify).EnabledIf(count > 0),
          ShowControl(SpanForm::Delete).EnabledIf(count > 0),
          ShowLines(SpanForm::Cantilevers, ListCantilevers(count), static_cast<int>(member.GetCantilevers()))
              .EnabledIf(count > 1)};
}

bool HasOneSpanOnly(const WMember& member) {
  return GetEdition().oneSpanOpenWebJoists && UsesEditionIJoistData(member.GetMaterialType()) &&
         HasProduct(member, {ProductCode::PlatedTrussEndPosts, ProductCode::PlatedTruss});
}

bool IsTooLongToReinforce(const WMember& member, Cantilevers cantilevers) {
  const float inches = GetEdition().longestReinforcedCantilever;
  if (IsUnset(inches) || !HasMaterial(member, {MaterialType::IJoist}) ||
      member.iJoist.reinforcement.kind <= ReinforcementKind::PanelSidesUnknown)
    return false;
  const float longest =
      ToInternalLength(inches, Imperial, Scale::Inch) + ToInternalLength(1, Metric, Scale::Millimetre);
  const bool both = cantilevers == Cantilevers::Both;
  return ((both || cantilevers == Cantilevers::First) && member.GetSpanLength(0) > longest) ||
         ((both || cantilevers == Cantilevers::Last) && member.GetSpanLength(member.GetSpanCount() - 1) > longest);
}

// Changes the spans. In some editions, a joist may have a reinforced opening in its web. Refuses a change after
// which this opening would fit into no span.
Refusal ChangeSpans(MemberInput& input, int refusal, const std::function<void(WMember&)>& change) {
  if (GetEdition().placesWindows) {
    WMember trial(input.GetMember());
    change(trial);
    if (!PlaceReinforcedOpening(trial, WindowPlacement::Check)) return LoadText(refusal);
  }
  change(input.GetMember());
  input.Changed(MemberChange::Spans);
  return {};
}

Refusal ReadSpanLength(const MemberInput& input, float& length) {
  QuantityField field = GetSpanField(input);
  field.name = "A span";
  QuantityField anyLength = field;
  anyLength.above.reset();
  const std::string text = GetSpanText(input);
  const ParsedNumber typed = anyLength.Read(text);
  if (typed.empty || (typed && typed.value < DefaultTolerance)) return LoadText(NoLength);
  return TakeQuantity({.text = text}, field, length);
}

Refusal OnAddSpan(MemberInput& input) {
  WMember& member = input.GetMember();
  if (member.GetSpanCount() > 0 && HasOneSpanOnly(member)) return LoadText(SingleSpanOnly);
  if (member.GetSpanCount() == MaxSpans) return Format(LoadText(TooManySpans), MaxSpans);
  float length = 0;
  if (Refusal refusal = ReadSpanLength(input, length)) return refusal;
  const int after = GetSelectedSpan(input);
  const float movedFrom = member.GetSpanEnd(after);
  InsertSpan(member, after, length, MakeNewSupport(input));
  if (after >= 0) TellLoadsThatStay(input, movedFrom);
  if (member.GetSpanCount() == 2) input.Changed(MemberChange::Continuity);
  input.Changed(MemberChange::Spans);
  input.selection.supports.reset();
  SelectSpan(input, after + 1);
  return {};
}

Refusal OnModifySpan(MemberInput& input) {
  float length = 0;
  if (Refusal refusal = ReadSpanLength(input, length)) return refusal;
  const int span = GetSelectedSpan(input);
  const float lengthBefore = input.GetMember().GetSpanLength(span), movedFrom = input.GetMember().GetSpanEnd(span);
  if (Refusal refusal = ChangeSpans(input, WindowNeedsSpan, [&](WMember& beam) { ResizeSpan(beam, span, length); }))
    return refusal;
  if (!AreEqual(length, lengthBefore)) TellLoadsThatStay(input, movedFrom);
  SelectSpan(input, span);
  return {};
}

Refusal OnDeleteSpan(MemberInput& input) {
  const int span = GetSelectedSpan(input);
  const WSupportingMember model = MakeNewSupport(input);
  const float movedFrom = input.GetMember().GetSpanStart(span);
  if (Refusal refusal = ChangeSpans(input, WindowNeedsSpan, [&](WMember& beam) { RemoveSpan(beam, span, model); }))
    return refusal;
  if (span < input.GetMember().GetSpanCount()) TellLoadsThatStay(input, movedFrom);
  if (input.GetMember().GetSpanCount() == 1) input.Changed(MemberChange::Continuity);
  input.selection.supports.reset();
  SelectSpan(input, std::max(span - 1, 0));
  return {};
}

Refusal OnCantilevers(MemberInput& input, Cantilevers chosen) {
  if (IsTooLongToReinforce(input.GetMember(), chosen)) return LoadText(CantileverTooLong);
  const WSupportingMember model = MakeNewSupport(input);
  const auto notches = input.GetMember().beam->notches.size();
  input.selection.supports.reset();
  Refusal refusal =
      ChangeSpans(input, WindowNeedsBackSpan, [&](WMember& beam) { SetCantilevers(beam, chosen, model); });
  if (input.GetMember().beam->notches.size() < notches) TellReset(input, "the notch at a free end");
  return refusal;
}

void SetSpanType(MemberInput& input, SpanType type) {
  input.GetMember().data.spanType = type;
  input.Changed(MemberChange::Spans);
}

Refusal ApplySpans(MemberInput& input, const FieldEntry& entry) {
  // After a button was pressed, the cursor moves to the field for the length, where the user types the next span.
  if (entry.index < 0) input.nextControl = SpanForm::Length;
  switch (entry.control) {
    case SpanForm::Add: return OnAddSpan(input);
    case SpanForm::Modify: return OnModifySpan(input);
    case SpanForm::Delete: return OnDeleteSpan(input);
    case SpanForm::Cantilevers: return OnCantilevers(input, static_cast<Cantilevers>(entry.index));
    case SpanForm::Type:
      SetSpanType(input, static_cast<SpanType>(entry.index));
      input.settings.gravity.SpanType = entry.index;
      return {};
    default: return ReportUnknownControl(entry.control);
  }
}

void FollowSpans(MemberInput& input) {
  WMember& member = input.GetMember();
  // Drops a length that was typed but not added as a span: after a change of settings, it may be in the former units.
  if (input.HasChanged(MemberChange::Settings)) input.selection.spanText.reset();
  if (MakesTable(input) && member.data.spanType != SpanType::Clear) SetSpanType(input, SpanType::Clear);
  if (input.HasChanged(MemberChange::Material) && HasOneSpanOnly(member)) {
    while (member.GetSpanCount() > 1) RemoveSpan(member, member.GetSpanCount() - 1, MakeNewSupport(input));
    input.Changed(MemberChange::Spans);
  }
  if (IsTooLongToReinforce(member, member.GetCantilevers())) {
    input.Tell(LoadText(CantileverTooLong));
    SetCantilevers(member, Cantilevers::None, MakeNewSupport(input));
    input.Changed(MemberChange::Spans);
  }
}

}  // namespace

bool IsSpanUntaken(const MemberInput& input) {
  if (!input.selection.spanText) return false;
  const QuantityField field = GetSpanField(input);
  const ParsedNumber typed = field.Read(*input.selection.spanText);
  const int span = GetSelectedSpan(input);
  return typed && !typed.empty &&
         (span < 0 || field.Write(typed.value) != field.Write(input.GetMember().GetSpanLength(span)));
}

const InputSubject SpanSelectionInput{.describe = DescribeSelection, .apply = ApplySelection, .changesContent = false};
const InputSubject SpanInput{DescribeSpans, ApplySpans, FollowSpans};
