// The floor or roof to which a joist belongs, and the button that opens its details.
#include "common/edition/EditionTraits.h"
#include "common/text/UnknownControl.h"
#include "member/model/EditionMembers.h"
#include "member/model/joist/CompositeFloor.h"
#include "member/model/joist/PanelStiffness.h"
#include "member/texts/MemberTexts.h"
#include "memberapp/choices/InputRules.h"
#include "memberapp/choices/PanelChoices.h"
#include "memberapp/choices/floors/EditionFloors.h"
#include "memberapp/choices/floors/FloorControls.h"
#include "memberapp/choices/floors/FloorRules.h"

namespace {

enum FloorText : int {
  EditionCaption = 868,
  SheathingDetails = 1779,
  SubfloorDetails = 1780,
  DetailedAssembly = 1781,
  FloorAssembly = 1782,
  CompositeByTable = 27209,
  NoFloor = 27210,
  NoSheathing = 27211,
  PanelFloor = 27212,
  Composite = 27213,
  NoComposite = 27214
};

bool ChecksPanelVibration(const MemberInput& input) {
  const WMember& member = input.GetMember();
  const WGravityDesignSettings& gravity = input.settings.gravity;
  return IsCanada() && member.data.usage == Usage::FloorPanel &&
         (IsPemroseLamPanel(member, gravity) ||
          gravity.GetVibrationCheck(member.data.usage, member.GetMaterialType(), member.GetProductCode()));
}

std::string DescribeCompositeAction(const CompositeFloor& floor) {
  using enum CompositeFloor::Source;
  if (floor.source == GainByDepth || floor.source == ListedStiffness) return LoadText(CompositeByTable);
  return floor.share > 0 ? Format(LoadText(Composite), floor.share) : LoadText(NoComposite);
}

std::string DescribeOwnSheathing(const WMember& member, const WGravityDesignSettings& gravity) {
  const WSSheathing& sheathing = member.joist->sheathing;
  if (!(GetPanelStiffness(sheathing).EAPerpendicular > 0)) return LoadText(NoSheathing);
  return Format("%s %s %s, %s.\n", WritePanelThickness(sheathing.thicknessIndex), PositiveSize.GetUnit(),
                FillPanelTypeList(sheathing.kind).texts[sheathing.kind],
                sheathing.attachment == PanelAttachment::NailedAndGlued ? "nailed and glued" : "nailed") +
         DescribeCompositeAction(GetCompositeFloor(member, gravity));
}

// Returns the text about the subfloor or roof panel that the design uses, and
// about its composite action with the joists.
std::string DescribeSheathing(const WMember& member, const WGravityDesignSettings& gravity) {
  using enum CompositeFloor::Source;
  const CompositeFloor composite = GetCompositeFloor(member, gravity);
  const WFloor* floor = member.iJoist.GetFloor(member.HasOwnFloor());
  if (composite.source == OwnSheathing || GetEdition().compositeWithOwnSheathing)
    return DescribeOwnSheathing(member, gravity);
  if (composite.source == None) return IsCanada() ? DescribeOwnSheathing(member, gravity) : LoadText(NoComposite);
  const std::string panel = composite.source == Deck || !floor
                                ? DescribeGluedDeck(member)
                                : floor->subfloor.Describe(false, member.data.usage == Usage::RoofJoist, true);
  return panel + ".\n" + DescribeCompositeAction(composite);
}

std::string Summarize(const MemberInput& input) {
  const WMember& member = input.GetMember();
  if (const WFloor* floor = member.iJoist.GetFloor(false);
      floor && (UsesLibraryFloor(member, input.settings.gravity) || ListsFloorsByNumber(member)))
    return Trim(floor->Describe(member.GetDepthValue(), false));
  if (member.joist && IsUsedInFraming(member)) return DescribeSheathing(member, input.settings.gravity);
  return LoadText(ChecksPanelVibration(input) ? PanelFloor : NoFloor);
}

FieldState UpdateDetailsButton(const MemberInput& input) {
  const WMember& member = input.GetMember();
  const bool floor = member.data.usage == Usage::FloorJoist, roof = member.data.usage == Usage::RoofJoist;
  const int caption = roof                                               ? SheathingDetails
                      : EditionHas(EditionTrait::OwnFloors)              ? DetailedAssembly
                      : UsesLibraryFloor(member, input.settings.gravity) ? FloorAssembly
                                                                         : SubfloorDetails;
  const bool switchedOff = SwitchesVibrationDesign(member) && !member.data.vibrationDesign;
  const bool shown = GetEdition().floorLibrary
                         ? !IsCanadianEditionForm() || floor || member.data.usage == Usage::FloorPanel
                         : IsCanada();
  return ShowControl(FloorPageForm::Details)
      .WithCaption(LoadText(caption))
      .EnabledIf((floor || ChecksPanelVibration(input)) && !switchedOff)  // a roof has no subfloor
      .ShownIf(shown && !EditionHas(EditionTrait::SingleBeamsOnly));
}

FieldStates DescribeFloor(const MemberInput& input) {
  const WMember& member = input.GetMember();
  const bool switched = SwitchesVibrationDesign(member);
  const bool byName = (switched || UsesLibraryFloor(member, input.settings.gravity)) && !ListsFloorsByNumber(member);
  const bool roof = HasUsage(member, {Usage::RoofJoist, Usage::RoofPanel, Usage::RoofBeam, Usage::RoofPurlin});
  return {ShowControl(FloorPageForm::Group)
              .WithCaption(IsCanadianEditionForm() ? LoadText(EditionCaption)
                           : roof                  ? "Roof sheathing"
                                                   : "Floor"),
          ShowCheck(FloorPageForm::VibrationDesign, member.data.vibrationDesign).ShownIf(switched),
          ShowFloorNames(FloorPageForm::FloorType, member.iJoist.floorName)
              .EnabledIf(!switched || member.data.vibrationDesign)
              .ShownIf(byName),
          ShowText(FloorPageForm::Summary, Summarize(input)), UpdateDetailsButton(input)};
}

Refusal ApplyFloor(MemberInput& input, const FieldEntry& entry) {
  WMember& member = input.GetMember();
  switch (entry.control) {
    case FloorPageForm::FloorType: member.iJoist.floorName = entry.text; break;
    case FloorPageForm::VibrationDesign: member.data.vibrationDesign = entry.checked; break;
    default: return ReportUnknownControl(entry.control);
  }
  return {};
}

// Gives a new joist the first floor of the library. After a change of the material, the joist also gets this
// floor if the library doesn't have its own.
void FollowFloor(MemberInput& input) {
  const WFloorArray& library = GetFloorAssemblies();
  std::string& name = input.GetMember().iJoist.floorName;
  const bool isNew = input.HasChanged(MemberChange::NewMember);
  if (isNew && GetEdition().vibrationDesignAtFirst) input.GetMember().data.vibrationDesign = true;
  if (!library.empty() && (isNew || (input.HasChanged(MemberChange::Material) && !library.Find(name))))
    name = library.front().name;
}

}  // namespace

const InputSubject FloorInput{DescribeFloor, ApplyFloor, FollowFloor};
