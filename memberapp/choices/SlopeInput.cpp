// How a beam lies: its slope, and its rotation about its own axis.
#include "memberapp/choices/SlopeInput.h"

#include <algorithm>
#include <cmath>

#include "common/edition/EditionTraits.h"
#include "common/text/TypedSlope.h"
#include "common/text/UnknownControl.h"
#include "member/model/Membrane.h"
#include "memberapp/choices/InputRules.h"

namespace {

constexpr int TooSteepText = 27103, AngleOrRise = 27151;
constexpr float SteepestSlope = 80, PitchRun = 12;
constexpr float SteepestPatternedSnow = 15;  // degrees; NBC 4.1.6.3: partial snow loads up to this slope

bool ShowsPitch(const MemberInput& input) {
  return input.application.preferences.Pitch;
}

bool HasAngleValues(const DBGrade& grade) {
  return std::min({grade.Fby, grade.Fvy, grade.Fcpy, grade.E2}) > DefaultTolerance;
}

// True if the member can be rotated about its own axis: its material needs strengths for both directions of bending.
bool CanBeTurned(const WMember& member) {
  using enum MaterialType;
  if (HasMaterial(member, {IJoist, Steel, CLT}) || member.IsGlulamSlab()) return false;
  if (!HasMaterial(member, {SCL})) return true;
  if (IsUSA()) return GetEdition().weakAxisOfSCLInUS;
  return GetEdition().weakAxisOfSCLInCanada && member.GetGrade() && HasAngleValues(*member.GetGrade());
}

// Rotates the section. In the building the same sides as before stay exposed to fire.
void TurnSection(WMember& member, float angle) {
  const std::array<bool, 4> before = member.data.fireDesign.exposed;
  std::array<size_t, 4> sides{};
  for (size_t i = 0; i < sides.size(); ++i) sides[i] = static_cast<size_t>(GetSideInSection(member, FireSide(i)));
  member.data.orientationAngle = angle;
  for (size_t i = 0; i < sides.size(); ++i)
    member.data.fireDesign.exposed[static_cast<size_t>(GetSideInSection(member, FireSide(i)))] = before[sides[i]];
}

FieldStates DescribeSlope(const MemberInput& input) {
  const WMember& member = input.GetMember();
  const bool calledPitch = ShowsPitch(input) && !GetEdition().bracedAlongTop;
  return {ShowSlope(input, SpanForm::Slope, member.data.slopeAngle)
              .WithCaption(calledPitch ? "Pitch" : "Slope")
              .EnabledIf((!member.data.tapered && !member.data.pitched) || member.data.slopeAngle != 0),
          ShowQuantity(SpanForm::ObliqueAngle, {}, member.data.orientationAngle)
              .WithCaption(GetEdition().saysAxialRotation ? "Axial rotation" : "Oblique angle")
              .EnabledIf(CanBeTurned(member) || member.data.orientationAngle != 0)
              .ShownIf(!EditionHas(EditionTrait::FixedConditions))};
}

Refusal ApplySlope(MemberInput& input, const FieldEntry& entry) {
  WMemberData& data = input.GetMember().data;
  if (entry.control == SpanForm::Slope)
    return ChangedUnless(TakeSlope(input, entry, data.slopeAngle), input, MemberChange::Slope);
  if (entry.control != SpanForm::ObliqueAngle) return ReportUnknownControl(entry.control);
  float angle = data.orientationAngle;
  const FieldEntry inDegrees = InDegrees(entry);
  if (Refusal refusal = TakeQuantity(inDegrees, {}, angle)) return refusal;
  // A whole number from 3 to 12 may be a mistake: the field next to this one shows the slope of the roof as its rise in
  // 12, and the user may have typed this rise instead of the angle.
  const bool mayBeRise = ShowsPitch(input) && angle > 2.9f && angle < 12.1f && AreEqual(angle, std::round(angle)) &&
                         inDegrees.text == entry.text;
  if (mayBeRise) input.Tell(Format(LoadText(AngleOrRise), entry.text, entry.text, entry.text));
  TurnSection(input.GetMember(), std::fabs(angle));
  input.Changed(MemberChange::Supports);
  return {};
}

// Sets whether snow acts in patterns, for a single span too, since the user may add a second one. Steep roofs need no
// patterns. If a member of a steep roof gets another use, its snow acts in patterns again.
void UpdateSnowPatterning(WMember& member, bool newUsage) {
  using enum Usage;
  const bool roof = HasUsage(member, {RoofJoist, RoofPurlin, RoofPanel, RoofBeam});
  const bool steep = std::fabs(member.data.slopeAngle) > SteepestPatternedSnow + DefaultTolerance;
  if (!IsCanada() || (!roof && !(newUsage && steep))) return;
  const bool patterned = !roof || !steep;
  for (WLoad* load : member.data.loads)
    if (load->GetMemberLoadType() == WMemberLoadType::Snow) load->SetPatternFlag(patterned);
}

void FollowSlope(MemberInput& input) {
  WMember& member = input.GetMember();
  if (input.HasChanged(MemberChange::Grade) && !CanBeTurned(member) && member.data.orientationAngle != 0) {
    TurnSection(member, 0);
    TellReset(input, "the oblique angle");
  }
  const bool newUsage = input.HasChanged(MemberChange::Usage);
  if (newUsage || input.HasChanged(MemberChange::Slope)) UpdateSnowPatterning(member, newUsage);
}

}  // namespace

FieldState ShowSlope(const MemberInput& input, int control, float degrees) {
  if (!ShowsPitch(input)) return ShowQuantity(control, {}, degrees).WithUnit("deg.");
  return ShowQuantity(control, {}, std::tan(DegreesToRadians(degrees)) * PitchRun).WithUnit("/12");
}

Refusal TakeSlope(const MemberInput& input, const FieldEntry& entry, float& degrees) {
  float typed = 0;
  const FieldEntry inDegrees = InDegrees(entry);
  if (Refusal refusal = TakeQuantity(inDegrees, {}, typed)) return refusal;
  const bool isRise = ShowsPitch(input) && inDegrees.text == entry.text;
  const float angle = isRise ? RadiansToDegrees(std::atan(typed / PitchRun)) : typed;
  if (std::fabs(angle) > SteepestSlope + DefaultTolerance) return LoadText(TooSteepText);
  degrees = angle;
  return {};
}

const InputSubject SlopeInput{DescribeSlope, ApplySlope, FollowSlope};
