// The inputs for the fire resistance of a single member: its exposed sides, the duration of
// the fire, and the boards that protect it.
#include <algorithm>

#include "common/edition/EditionTraits.h"
#include "common/edition/Spacings.h"
#include "common/text/UnknownControl.h"
#include "member/model/FireApplicability.h"
#include "member/texts/FireChoices.h"
#include "memberapp/choices/InputRules.h"
#include "memberapp/document/MemberServices.h"

namespace {

enum FireText : int {
  ChapterSixteen = 1108,
  PanelClause = 1109,
  BeamClause = 1113,
  FireDesign = 1204,
  ExposureCleared = 27114,
  SwitchedOff = 27115,
  NotForMember = 27116,
  ExposeAnew = 27134
};
// Values of WGravityDesignSettings::FireMethod: fire design by the building code (NBC) or by O86.
constexpr int MethodNBC = 0, MethodO86 = 1;

// The check boxes for the exposed sides, in the order of FireSide. Top and bottom are the upper and the lower side of
// the member in the building, even if its section is rotated.
constexpr int SideControls[] = {FireForm::Bottom, FireForm::Top, FireForm::Right, FireForm::Left};

bool IsThinPanel(const WMember& member) {
  const float thinnest = ToInternalLength(2, Imperial, Scale::Inch) - 0.001f;
  return IsUSA() && member.IsGlulamSlab() && (!member.GetSection() || member.GetSection()->b < thinnest);
}

// True if the user may choose exposed sides. This isn't possible for joists and studs: only
// their whole floor or wall has a fire rating.
bool CanExposeSides(const MemberInput& input) {
  const WMember& member = input.GetMember();
  const int plies = member.data.plies[0];
  const bool builtUp = CanBeBuiltUp(member) && plies > 1 && plies != AnyPlies;
  const WGravityDesignSettings& gravity = input.settings.gravity;
  const bool hasMethod = IsFireDesignApplicable(member, gravity) || IsFireCheckable(member, gravity);
  return gravity.FireRatingCheck && hasMethod && !builtUp && !IsThinPanel(member) && !IsUsedInFraming(member) &&
         !UsesEditionIJoistData(member.GetMaterialType());
}

bool HasMethodChoice() {
  return IsCanada() && !EditionHas(EditionTrait::FireMethodInSettings);
}
bool CanChooseMethod(const WMember& member) {
  return HasMaterial(member, {MaterialType::Glulam}) && member.data.usage != Usage::WallPanel;
}

bool HasPanelJoint(const WMember& member) {
  return IsCanada() && EditionHas(EditionTrait::OwnFireRules) && member.IsCLT() && member.IsSlab() &&
         member.HasFireExposure();
}

// True if the user may choose this protection. For some glulam panels the program has no fire design. The form then
// only offers them one thin board or none.
bool OffersProtection(const MemberInput& input, BoardProtection kind) {
  const WMember& member = input.GetMember();
  if (member.IsGlulamSlab() && !IsFireDesignApplicable(member, input.settings.gravity))
    return kind <= BoardProtection::OneThin;
  return kind != BoardProtection::TwoThin || IsUSA();
}

std::vector<CodedText> ListProtections(const MemberInput& input) {
  const BoardProtection chosen = GetCommonProtection(input.GetMember().data.fireDesign);
  std::vector<CodedText> lines;
  using enum BoardProtection;
  for (const BoardProtection kind : {None, OneThin, OneThick, TwoThin, TwoThick})
    if (OffersProtection(input, kind) || kind == chosen)
      lines.push_back({static_cast<int>(kind), GetProtectionLine(kind)});
  return lines;
}

// Returns the fire durations to choose from, including the member's own if it is unusual. Joists and studs are
// protected by membranes, which are only rated for the first three durations.
std::vector<CodedText> ListDurations(const WMember& member) {
  std::vector<CodedText> lines;
  for (const FireRating& rating : GetFireRatings())
    if (lines.size() < 3 || !IsUsedInFraming(member)) lines.push_back({static_cast<int>(rating.minutes), rating.text});
  const int own = static_cast<int>(member.data.fireDesign.requiredMinutes);
  if (own > 0 && std::ranges::count(lines, own, &CodedText::code) == 0) lines.push_back({own, Format("%d min", own)});
  return lines;
}

std::string GetGroupCaption(const MemberInput& input) {
  const WMember& member = input.GetMember();
  if (EditionHas(EditionTrait::OwnFireRules) && IsUSA() && member.IsGlulamSlab()) return LoadText(ChapterSixteen);
  if (EditionHas(EditionTrait::OwnFireRules) && IsCanada() && member.IsCLT())
    return HasO86FireDesign(input.settings.gravity) ? "Fire design: CSA O86" : "Fire design: CLT Handbook";
  return LoadText(FireDesign);
}

FieldStates DescribeMethod(const MemberInput& input, bool enabled) {
  const WMember& member = input.GetMember();
  const int method = HasMaterial(member, {MaterialType::SCL}) ? MethodO86 : input.settings.gravity.FireMethod;
  const bool shown = HasMethodChoice() && !IsUsedInFraming(member);
  FieldState nbc = ShowCheck(FireForm::MethodNBC, method == MethodNBC);
  if (EditionHas(EditionTrait::OwnFireRules) && !member.IsCLT())
    nbc.caption = LoadText(member.IsGlulamSlab() ? PanelClause : BeamClause);
  return {
      std::move(nbc).EnabledIf(enabled && CanChooseMethod(member)).ShownIf(shown),
      ShowCheck(FireForm::MethodO86, method == MethodO86).EnabledIf(enabled && CanChooseMethod(member)).ShownIf(shown)};
}

size_t GetSideOfControl(const WMember& member, int control) {
  const auto inBuilding = static_cast<FireSide>(std::ranges::find(SideControls, control) - SideControls);
  return static_cast<size_t>(GetSideInSection(member, inBuilding));
}

FieldStates DescribeFireInput(const MemberInput& input) {
  const WMember& member = input.GetMember();
  const WFireDesign& fire = member.data.fireDesign;
  const bool switchedOn = input.settings.gravity.FireRatingCheck, exposed = switchedOn && member.HasFireExposure();
  const bool bySides = !HasMembraneFireDesign(member) || exposed, enabled = CanExposeSides(input) || exposed;
  const bool byMembrane = switchedOn && HasMembraneFireDesign(member) && fire.membrane != FireMembrane::None;
  const bool applies = bySides ? enabled : switchedOn && GetMembraneChoices(member).size() > 1;

  FieldStates fields = DescribeMethod(input, enabled);
  const ExposedFaces faces = LimitExposedFaces(member, input.settings.gravity);
  for (size_t i = 0; i < std::size(SideControls); ++i) {
    const size_t side = GetSideOfControl(member, SideControls[i]);
    fields.push_back(
        ShowCheck(SideControls[i], fire.exposed[side]).EnabledIf(enabled && faces.selectable[side]).ShownIf(bySides));
  }
  fields.insert(
      fields.end(),
      {ShowControl(FireForm::Group).WithCaption(GetGroupCaption(input)),
       ShowControl(FireForm::Sides).EnabledIf(enabled).ShownIf(bySides),
       ShowCodes(FireForm::Duration, ListDurations(member), static_cast<int>(fire.requiredMinutes))
           .EnabledIf(exposed || byMembrane),
       ShowCodes(FireForm::Protection, ListProtections(input), static_cast<int>(GetCommonProtection(fire)))
           .EnabledIf(exposed)
           .ShownIf(bySides),
       ShowLines(FireForm::Separation, {"Protected or not required", "Unprotected half-lap joint"},
                 static_cast<int>(member.data.jointProtection))
           .EnabledIf(HasPanelJoint(member))
           .ShownIf(IsCanada() && EditionHas(EditionTrait::OwnFireRules) && member.beam && !member.IsJoist()),
       ShowCheck(FireForm::BearingExposed, fire.bearingExposedAtEnd).EnabledIf(exposed).ShownIf(IsUSA() && member.beam),
       ShowText(FireForm::Note, applies ? "" : LoadText(switchedOn ? NotForMember : SwitchedOff)).ShownIf(!applies)});
  return fields;
}

void SetExposedSides(WMember& member, const std::array<bool, 4>& exposed) {
  WFireDesign& fire = member.data.fireDesign;
  fire.exposed = exposed;
  fire.exposedSides = static_cast<int>(std::ranges::count(exposed, true));
  if (!HasPanelJoint(member)) member.data.jointProtection = PanelJoint::Protected;
}

// Exposes a side to fire, or stops exposing it, and adapts the other sides: a panel can be exposed on one side only,
// and the formulas of the building code are for three or four exposed sides.
void OnExposedSide(MemberInput& input, size_t side, bool burns) {
  WMember& member = input.GetMember();
  WFireDesign& fire = member.data.fireDesign;
  const size_t opposite = side ^ 1, beside = side ^ 2, otherBeside = side ^ 3;
  const bool byBuildingCode =
      IsCanada() && CanChooseMethod(member) && input.settings.gravity.FireMethod == MethodNBC && !member.IsSlab();
  // The form only shows protective boards while a side is exposed. If this is the first exposed side, the member may
  // still have boards from earlier, which the user doesn't see. So they are removed.
  if (burns && !member.HasFireExposure()) SetProtection(fire, BoardProtection::None);
  std::array<bool, 4> exposed = fire.exposed;
  exposed[side] = burns;
  if (member.IsSlab() && burns) exposed[opposite] = false;
  if (byBuildingCode && burns && fire.exposedSides == 0) exposed[beside] = exposed[otherBeside] = true;
  if (byBuildingCode && !burns && fire.exposedSides == 3) exposed = {};
  SetExposedSides(member, exposed);
  RequireFireDuration(fire, input.settings.gravity);
}

void LimitExposure(MemberInput& input) {
  WMember& member = input.GetMember();
  const WGravityDesignSettings& gravity = input.settings.gravity;
  if (!member.HasFireExposure() || !gravity.FireRatingCheck || IsUsedInFraming(member)) return;
  for (BoardProtection& boards : member.data.fireDesign.sideProtection)
    if (!OffersProtection(input, boards)) boards = BoardProtection::None;
  member.UpdateFireSides();
  SetExposedSides(member, CanExposeSides(input) ? LimitExposedFaces(member, gravity).exposed : std::array<bool, 4>{});
  if (!member.HasFireExposure()) input.Tell(LoadText(ExposureCleared));
}

Refusal ApplyFire(MemberInput& input, const FieldEntry& entry) {
  WMember& member = input.GetMember();
  WFireDesign& fire = member.data.fireDesign;
  if (std::ranges::count(SideControls, entry.control) > 0) {
    OnExposedSide(input, GetSideOfControl(member, entry.control), entry.checked);
    return {};
  }
  switch (entry.control) {
    case FireForm::Duration:
      fire.requiredMinutes = static_cast<float>(ListDurations(member).at(entry.index).code);
      break;
    case FireForm::Protection:
      SetProtection(fire, static_cast<BoardProtection>(ListProtections(input).at(entry.index).code));
      break;
    case FireForm::Separation: member.data.jointProtection = static_cast<PanelJoint>(entry.index); break;
    case FireForm::BearingExposed: fire.bearingExposedAtEnd = entry.checked; break;
    case FireForm::MethodNBC:
    case FireForm::MethodO86:
      input.settings.gravity.FireMethod = entry.control == FireForm::MethodNBC ? MethodNBC : MethodO86;
      LimitExposure(input);
      break;
    default: return ReportUnknownControl(entry.control);
  }
  return {};
}

void StartFireDesign(MemberInput& input) {
  WMember& member = input.GetMember();
  WFireDesign& fire = member.data.fireDesign;
  const WGravityDesignSettings& gravity = input.settings.gravity;
  if (gravity.FireRatingCheck && member.HasFireExposure())
    input.Tell(LoadText(CanExposeSides(input) ? ExposeAnew : ExposureCleared));
  SetExposedSides(member, {});
  if (gravity.FireRatingCheck) fire.requiredMinutes = GetUsualFireDuration(member, gravity);
}

void FollowFire(MemberInput& input) {
  const WMember& member = input.GetMember();
  WGravityDesignSettings& gravity = input.settings.gravity;
  if (input.HasChanged(MemberChange::Usage)) StartFireDesign(input);
  const bool methodMayDiffer = input.HasChanged(MemberChange::Material) || input.HasChanged(MemberChange::Settings);
  // If the material leaves no choice, its only method is set. Composite lumber is designed by O86 whatever is set, so
  // the document keeps the method that was chosen for glulam.
  if (methodMayDiffer && HasMethodChoice() && !CanChooseMethod(member) && !HasMaterial(member, {MaterialType::SCL}))
    gravity.FireMethod = member.IsCLT() || member.data.usage == Usage::WallPanel ? MethodNBC : MethodO86;
  const bool concerned = input.HasChanged(MemberChange::Size) || input.HasChanged(MemberChange::Plies) ||
                         input.HasChanged(MemberChange::Settings);
  if (concerned) LimitExposure(input);
}

}  // namespace

const InputSubject FireInput{DescribeFireInput, ApplyFire, FollowFire};
