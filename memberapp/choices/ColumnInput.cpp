// The inputs that only a column has: its height, its end conditions, and its lateral support in both directions.
#include <cmath>

#include "common/edition/EditionTraits.h"
#include "common/text/UnknownControl.h"
#include "member/model/BucklingLength.h"
#include "member/model/wmember/MemberLimits.h"
#include "memberapp/choices/InputRules.h"

namespace {

constexpr int FactorsOfEnds = 27141;
constexpr BracingWords Bracing{.atSupports = 3341, .continuous = 3340};

void SetEndConditions(WColumnData& column, EndConditions ends) {
  column.endConditions = ends;
  column.widthLengthFactor = column.depthLengthFactor = GetEffectiveLengthFactor(ends);
}

FieldState ShowLength(const MemberInput& input, int control, float length) {
  FieldState field = ShowQuantity(control, GetSpanField(input), length);
  if (length < DefaultTolerance) field.text = "";
  return field;
}

// Shows the effective length factor Ke. For steel, Ke follows from the end conditions. The field is then only enabled
// if the column still has another Ke, entered when it was of wood.
FieldState ShowFactor(const WMember& member, int control, float factor) {
  return ShowQuantity(control, {.style = {.truncation = TRUNCATION_STYLE::KeepZeros}}, factor)
      .EnabledIf(!member.IsSteel() || !AreEqual(factor, GetEffectiveLengthFactor(member.column->endConditions)));
}

FieldState ShowFireDetails(const WMember& member) {
  const bool hasButton = EditionHas(EditionTrait::FireDetailsButton);
  return ShowControl(ColumnForm::FireDetails)
      .EnabledIf(IsCanada() || !member.IsWallStud())
      .ShownIf(hasButton && (IsCanada() || GetEdition().firmsForms));
}

FieldStates DescribeColumn(const MemberInput& input) {
  using namespace ColumnForm;
  const WMember& member = input.GetMember();
  const WColumnData& column = *member.column;
  const bool steel = member.IsSteel(), acrossWidth = !member.IsSlab();
  const bool fixed = column.endConditions != EndConditions::Pinned;
  const bool free = column.endConditions == EndConditions::FixedBaseFreeTop;
  return {ShowLength(input, Height, member.GetLength()),
          ShowLength(input, PanelLength, column.panelLength)
              .ShownIf(EditionHas(EditionTrait::OwnPanels) && GetEdition().firmsForms &&
                       member.data.usage == Usage::WallPanel),
          ShowCheck(PinnedTop, !free),
          ShowCheck(FreeTop, free).EnabledIf(fixed),
          ShowCheck(PinnedBase, !fixed),
          ShowCheck(FixedBase, fixed).EnabledIf(!steel),
          ShowControl(BracingGroup).WithCaption(MarkTypable("Lateral support spacing")),
          ShowText(WidthHeading, "Width b").EnabledIf(acrossWidth),
          ShowBracing(WidthBracing, Bracing, column.widthLateralSupport).WithCaption("Lb").EnabledIf(acrossWidth),
          ShowFactor(member, WidthKe, column.widthLengthFactor).EnabledIf(acrossWidth),
          ShowText(DepthHeading, "Depth d"),
          ShowBracing(DepthBracing, Bracing, column.depthLateralSupport).WithCaption("Ld"),
          ShowFactor(member, DepthKe, column.depthLengthFactor),
          ShowFireDetails(member)};
}

Refusal TakeHeight(MemberInput& input, const FieldEntry& entry) {
  float height = 0;
  if (Refusal refusal = TakeQuantity(entry, GetSpanField(input), height)) return refusal;
  WMember& member = input.GetMember();
  const float heightBefore = member.GetLength();
  member.BuildSupportList({0, height}, 1, Cantilevers::None);
  input.Changed(MemberChange::Spans);
  if (height > heightBefore + DefaultTolerance) TellLoadsThatStay(input, heightBefore);
  return {};
}

Refusal TakeFactor(const FieldEntry& entry, float& factor) {
  return TakeQuantity(entry, LimitedTo(MemberLimits::LengthFactor), factor);
}

// Sets the end conditions and their usual effective length factors Ke, which replace those that the user typed.
// Tells the user if a larger typed Ke is lost.
void ChooseEnds(MemberInput& input, EndConditions ends) {
  WColumnData& column = *input.GetMember().column;
  const float usual = GetEffectiveLengthFactor(column.endConditions), next = GetEffectiveLengthFactor(ends);
  const auto isLost = [&](float typed) { return !AreEqual(typed, usual) && typed > next + DefaultTolerance; };
  if (isLost(column.widthLengthFactor) || isLost(column.depthLengthFactor)) input.Tell(LoadText(FactorsOfEnds));
  SetEndConditions(column, ends);
}

Refusal ApplyColumn(MemberInput& input, const FieldEntry& entry) {
  using namespace ColumnForm;
  WColumnData& column = *input.GetMember().column;
  switch (entry.control) {
    case Height: return TakeHeight(input, entry);
    case PanelLength:
      return ChangedUnless(TakeQuantity(entry, GetSpanField(input), column.panelLength), input, MemberChange::Spans);
    case WidthBracing: return TakeBracing(input, entry, Bracing, column.widthLateralSupport);
    case DepthBracing: return TakeBracing(input, entry, Bracing, column.depthLateralSupport);
    case WidthKe: return TakeFactor(entry, column.widthLengthFactor);
    case DepthKe: return TakeFactor(entry, column.depthLengthFactor);
    case PinnedBase: ChooseEnds(input, EndConditions::Pinned); break;
    case FreeTop: ChooseEnds(input, EndConditions::FixedBaseFreeTop); break;
    case FixedBase:
    case PinnedTop:
      ChooseEnds(input, input.GetMember().IsSteel() ? EndConditions::Pinned : EndConditions::FixedBase);
      break;
    default: return ReportUnknownControl(entry.control);
  }
  return {};
}

void FollowColumn(MemberInput& input) {
  WMember& member = input.GetMember();
  WColumnData& column = *member.column;
  if (input.HasChanged(MemberChange::Usage)) {
    const bool inWall = member.data.usage != Usage::Column;
    column.widthLateralSupport = inWall ? LateralSupport::Continuous : LateralSupport::AtSupports;
    column.depthLateralSupport = LateralSupport::AtSupports;
  }
  // Steel columns are designed with a pinned base if their top is held, so a change to steel turns a fixed base into a
  // pinned one. This increases the effective length, which is on the safe side. If the top is free the base stays
  // fixed, since the column would fall otherwise.
  if (input.HasChanged(MemberChange::Material) && member.IsSteel()) {
    const bool fixed = column.endConditions == EndConditions::FixedBase;
    const EndConditions ends = fixed ? EndConditions::Pinned : column.endConditions;
    const float usual = GetEffectiveLengthFactor(ends) - DefaultTolerance;
    if (fixed || column.widthLengthFactor < usual || column.depthLengthFactor < usual) {
      SetEndConditions(column, ends);
      TellReset(input, fixed ? "the fixed base" : "Ke");
    }
  }
  if (input.HasChanged(MemberChange::Material) && (member.IsSlab() || member.IsCLT()))
    column.widthLateralSupport = member.IsSlab() ? LateralSupport::Continuous : LateralSupport::AtSupports;
}

}  // namespace

const InputSubject ColumnInput{DescribeColumn, ApplyColumn, FollowColumn};
