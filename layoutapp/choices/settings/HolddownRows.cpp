// The settings for hold-downs: where they act, how much dead load relieves them, and how much they are displaced.
#include "common/settings/SettingLimits.h"
#include "common/settings/layout/SettingTexts.h"
#include "common/units/FieldLimits.h"
#include "layoutapp/choices/settings/SettingForms.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

using namespace HolddownPage;

namespace {

constexpr int OffsetTooSmallText = 20474;

using Settings = HolddownSettings;
template <class T>
auto Of(T Settings::*member) {
  return [member](auto& s) -> auto& {
    return s.holddowns.*member;
  };
}

SettingRow OffsetRow() {
  SettingRow row = NumberSetting(Offset, LimitedField::Measure(), Of(&Settings::offset));
  row.apply = [](LayoutSettingsDraft& draft, const FieldEntry& entry) -> Refusal {
    float typed = 0;
    if (Refusal refusal = TakeQuantity(entry, LimitedField::Measure(), typed)) return refusal;
    const float least = Settings::GetLeastOffset();
    if (typed < least - 0.00001f)
      return Format(LoadText(OffsetTooSmallText), LimitedField::Measure().Write(least),
                    LimitedField::Measure().GetUnit());
    draft.settings.holddowns.offset = typed;
    return {};
  };
  return row;
}

SettingRow OffsetUseRow() {
  return {.control = OffsetUse, .describe = [](const LayoutSettingsDraft& draft) {
            const bool automatic = draft.settings.holddowns.autoOffset;
            return ShowText(OffsetUse, automatic ? "for proprietary shear walls" : "for all shear wall segments");
          }};
}

// Make the rows for the dead load that counts at one end of a wall segment. The first row chooses the length over which
// dead load counts. The second one is the ratio of this length to the wall height, if the length depends on the height.
SettingRow RuleRow(int control, Settings::End end) {
  using enum Settings::DeadLoadRule;
  return ChoiceSetting<Settings::DeadLoadRule>(
      control,
      {{GetDeadLoadText(None), None},
       {GetDeadLoadText(HalfPiece), HalfPiece},
       {GetDeadLoadText(OfHeight), OfHeight},
       {GetDeadLoadText(HolddownOffset), HolddownOffset},
       {GetDeadLoadText(HalfStudSpacing), HalfStudSpacing}},
      [end](auto& s) -> auto& { return s.holddowns.deadLoad[end].rule; });
}
SettingRow FactorRow(int control, Settings::End end) {
  const char* name = end == Settings::Tension ? "The factor for the dead load at the tension end"
                                              : "The factor for the dead load at the compression end";
  QuantityField field = SettingLimits::DeadLoadFactor();
  field.name = name;
  return NumberSetting(
             control, field, [end](auto& s) -> auto& { return s.holddowns.deadLoad[end].factor; })
      .EnabledIf([end](const auto& draft) {
        return draft.settings.holddowns.deadLoad[end].rule == Settings::DeadLoadRule::OfHeight;
      });
}

// Make the rows for a value that the user can enter instead of the calculated one: a check box, and the value.
using OwnValue = Settings::OwnValue Settings::*;
SettingRow SwitchRow(int control, OwnValue own) {
  return CheckSetting(
      control, [=](auto& s) -> auto& { return (s.holddowns.*own).on; });
}
SettingRow ValueRow(int control, OwnValue own) {
  return NumberSetting(
             control, LimitedField::Movement(), [=](auto& s) -> auto& { return (s.holddowns.*own).length; })
      .EnabledIf([=](const auto& draft) { return (draft.settings.holddowns.*own).on; });
}

}  // namespace

SettingRows GetHolddownRows() {
  QuantityField slip = LimitedField::Movement();
  slip.style = {.precision = 4, .fractions = FRACTION_FORMAT::Fractions, .denominator = 32};
  QuantityField ofDepth = SettingLimits::ShrinkingPart(), added = LimitedField::Measure();
  ofDepth.name = "The part of the floor depth that shrinks";
  added.name = "The additional length of wood that shrinks";
  const auto alignment = Of(&Settings::alignment);
  const SettingRow::Condition hasTiedowns = [](const auto& draft) { return draft.features.tiedowns; };
  return {
      CheckSetting(AutoOffset, Of(&Settings::autoOffset)),
      OffsetRow(),
      OffsetUseRow(),
      // The joist depth can be added to the height over which forces overturn a wall. In Canada this is always done.
      CheckSetting(AddJoistDepth, Of(&Settings::addJoistDepth)).In(IsUSA),
      CheckSetting(SubtractOffsets, Of(&Settings::subtractOffsets)).In(IsCanada),
      RuleRow(TensionRule, Settings::Tension),
      FactorRow(TensionFactor, Settings::Tension),
      RuleRow(CompressionRule, Settings::Compression),
      FactorRow(CompressionFactor, Settings::Compression),
      CheckSetting(CounteractedAsHalf, Of(&Settings::counteractedAsRule1)),

      SwitchRow(OwnElongation, &Settings::elongation).In(IsUSA),
      ValueRow(Elongation, &Settings::elongation).In(IsUSA),
      SwitchRow(OwnDisplacement, &Settings::displacement),
      ValueRow(Displacement, &Settings::displacement),
      SwitchRow(OwnShrinkage, &Settings::shrinkage),
      ValueRow(Shrinkage, &Settings::shrinkage),
      SwitchRow(OwnSlippage, &Settings::slippage).In(IsUSA),
      ValueRow(Slippage, &Settings::slippage).In(IsUSA),
      NumberSetting(BoltSlip, slip, Of(&Settings::boltSlip)),
      NumberSetting(ExtraDeformation, LimitedField::Movement(), Of(&Settings::extraDeformation)),
      NumberSetting(FloorDepthFactor, ofDepth, Of(&Settings::floorDepthFactor)),
      NumberSetting(FloorDepthAddend, added, Of(&Settings::floorDepthAddend)),

      SettingRow{.control = Products,
                 .describe = [](const auto&) { return ShowControl(Products); },
                 .apply = [](LayoutSettingsDraft& draft, const FieldEntry&) -> Refusal {
                   draft.editProducts();
                   return {};
                 }}
          .ShownIf([](const auto& draft) { return draft.editProducts != nullptr; }),

      SettingRow{.control = Alignment, .describe = [](const auto&) { return ShowControl(Alignment); }}.ShownIf(
          hasTiedowns),
      RadioSetting(AlignEdges, Settings::Alignment::Edge, alignment).ShownIf(hasTiedowns),
      RadioSetting(AlignOuterFaces, Settings::Alignment::OuterFace, alignment).ShownIf(hasTiedowns),
      RadioSetting(AlignCentres, Settings::Alignment::Centre, alignment).ShownIf(hasTiedowns),
  };
}
