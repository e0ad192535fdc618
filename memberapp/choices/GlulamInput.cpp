// The lay-up of glulam: the width of its laminations, their edge bonding, and wane.
#include <algorithm>

#include "common/edition/EditionTraits.h"
#include "common/text/UnknownControl.h"
#include "member/model/EdgeBonding.h"
#include "member/model/Wane.h"
#include "member/texts/SizeTexts.h"
#include "memberapp/choices/InputRules.h"
#include "memberapp/choices/floors/EditionFloors.h"

namespace {

constexpr int LaminationRefusal = 27119;
constexpr float FromDatabase = -1;

bool IsOrdinaryGlulam(const WMember& member) {
  return HasMaterial(member, {MaterialType::Glulam}) && !IsPemroseLamMember(member) &&
         !HasEditionProductFlag(member.GetMaterial(), false);
}

bool OffersWane(const WMember& member) {
  return IsOrdinaryGlulam(member) && member.GetSpecies() && CanHaveWane(member);
}

FieldStates DescribeGlulam(const MemberInput& input) {
  const WMember& member = input.GetMember();
  const WMemberData& data = member.data;
  const bool glulam = IsOrdinaryGlulam(member);
  const bool shown = !HidesGlulamInputs(member), always = EditionHas(EditionTrait::GlulamGroupAlways);
  return {ShowControl(GlulamForm::Group)
              .WithCaption(IsUSA() ? "Glulam" : "Glulam lamination width for Kzbg and notch Ff")
              .EnabledIf(glulam)
              .ShownIf((shown || always) && !GetEdition().noLayupsOfGlulam && !EditionHas(EditionTrait::OwnGlulam)),
          ShowText(GlulamForm::LaminationWidth, glulam ? FormatGlulamWidth(member) : "")
              .WithUnit(PositiveSize.GetUnit())
              .EnabledIf(glulam && !(IsUSA() && data.useMemberWidth))
              .ShownIf(shown),
          ShowLines(GlulamForm::Wane, {"None", "One side", "Both sides"},
                    CanHaveWane(member) ? static_cast<int>(data.wane) : 0)
              .EnabledIf(OffersWane(member))
              .ShownIf(IsUSA() && (shown || always)),
          ShowCheck(GlulamForm::UseMemberWidth, data.useMemberWidth)
              .WithCaption(IsUSA() ? "Use member width for CV factor" : "Always use member width")
              .EnabledIf(glulam)
              .ShownIf(shown),
          ShowCheck(GlulamForm::NonEdgeBonded, glulam && data.nonEdgeBonded)
              .EnabledIf(HasPiecedLaminations(member))
              .ShownIf(IsUSA() && shown && !EditionHas(EditionTrait::NoEdgeBondingChoice))};
}

void ForgetLaminationWidth(WMemberData& data) {
  data.laminationWidth = FromDatabase;
  data.hasLaminationWidth = false;
}

Refusal TakeLaminationWidth(WMember& member, const FieldEntry& entry) {
  WMemberData& data = member.data;
  float width = 0;
  if (Trim(entry.text).empty() || EqualNoCase(Trim(entry.text), "Database")) {
    ForgetLaminationWidth(data);
  } else if (TakeQuantity(entry, {.kind = Quantity::ShortLength, .above = 1.00001f}, width)) {
    return LoadText(LaminationRefusal);
  } else {
    data.laminationWidth = member.GetWidthRecord() ? std::min(width, member.GetWidthValue()) : width;
    data.hasLaminationWidth = true;
  }
  data.useMemberWidth = false;
  return {};
}

Refusal ApplyGlulam(MemberInput& input, const FieldEntry& entry) {
  WMember& member = input.GetMember();
  switch (entry.control) {
    case GlulamForm::Wane: member.data.wane = static_cast<Wane>(entry.index); break;
    case GlulamForm::UseMemberWidth: member.data.useMemberWidth = entry.checked; break;
    case GlulamForm::NonEdgeBonded: member.data.nonEdgeBonded = entry.checked; break;
    case GlulamForm::LaminationWidth:
      if (Refusal refusal = TakeLaminationWidth(member, entry)) return refusal;
      ResetEdgeBonding(member);
      break;
    default: return ReportUnknownControl(entry.control);
  }
  return {};
}

void FollowGlulam(MemberInput& input) {
  WMember& member = input.GetMember();
  WMemberData& data = member.data;
  if (!input.HasChanged(MemberChange::Size)) return;
  ForgetLaminationWidth(data);  // the user entered this width for another section
  if (!IsOrdinaryGlulam(member)) data.useMemberWidth = false;
  if (!OffersWane(member)) data.wane = Wane::None;
  ResetEdgeBonding(member);
}

}  // namespace

const InputSubject GlulamInput{DescribeGlulam, ApplyGlulam, FollowGlulam};
