// The spacing of joists and studs, and whether members share their load with their neighbours.
#include "memberapp/choices/SpacingInput.h"

#include <algorithm>
#include <cmath>

#include "common/edition/EditionTraits.h"
#include "common/edition/Spacings.h"
#include "common/text/NameList.h"
#include "common/text/UnknownControl.h"
#include "common/units/Lengths.h"
#include "member/results/SharingSpacing.h"
#include "memberapp/choices/InputLimits.h"
#include "memberapp/choices/InputRules.h"
#include "memberapp/choices/floors/EditionFloors.h"
#include "memberapp/document/MemberServices.h"

namespace {

enum SpacingText : int {
  SheathingAdjusted = 512,
  NoConcentratedCheck = 577,
  Repetitive = 1180,
  NoLongerRepetitive = 1183,
  LoadSharingCaption = 4029,
  LoadsOfOneMember = 27148
};
// Indices into the table of spacings: members share loads up to 24 in, and are
// checked for the concentrated load up to 32 in.
constexpr int SharingLimit = 2, ConcentratedLoadLimit = 3;

int CompareSpacing(const WMember& member, int limit) {
  const long spacing = std::lround(FromInternalLength(member.GetSpacing(), DisplayUnitSystem, 1));
  return static_cast<int>(spacing) - GetSpacingTableEntry(limit, DisplayUnitSystem);
}

bool IsTruss(const WMember& member) {
  using enum ProductCode;
  return HasProduct(member, {PlatedTrussEndPosts, PinnedTruss, PlatedTruss, PinnedTapered, PinnedRidged});
}

bool IsBuiltUpLumber(const WMember& member) {
  return CanBeBuiltUp(member) && HasMaterial(member, {MaterialType::Sawn, MaterialType::MSR});
}

bool MaterialSharesLoad(const MemberInput& input) {
  using enum MaterialType;
  const WMember& member = input.GetMember();
  if (GetEdition().onlyTrussesShareLoad) return IsTruss(member);
  if (HasMaterial(member, {SCL})) {
    if (GetEdition().noSystemFactorOfSCL || (IsCanada() && EditionHas(EditionTrait::NoLoadSharingOfCanadianSCL)))
      return false;
    if (HasProduct(member, {ProductCode::LVL14})) return true;
  }
  if (member.IsCLT() && HasO86FireDesign(input.settings.gravity)) return false;
  return !member.IsSlab() && !HasMaterial(member, {IJoist, Steel}) && !(IsUSA() && HasMaterial(member, {Glulam}));
}

// True if members can't share loads: the rules of California for schools and
// hospitals have no repetitive joists and studs.
bool IsSharingExcluded(const MemberInput& input) {
  return IsUSA() && input.settings.gravity.CaliforniaDsaCheck;
}

// True if the member can share its load. Joists and studs share it with their
// neighbours, beams and columns among their plies.
bool CanShareLoad(const MemberInput& input) {
  const WMember& member = input.GetMember();
  if (!MaterialSharesLoad(input) || HasUsage(member, {Usage::RoofPurlin, Usage::MultiMember})) return false;
  if (IsUsedInFraming(member) && IsSharingExcluded(input)) return false;
  if (IsUsedInFraming(member)) return IsSpacingForSharing(member.GetSpacing()) || IsBuiltUpLumber(member);
  if (!CanBeBuiltUp(member)) return IsUsedAsBeam(member);
  return !HasMaterial(member, {MaterialType::Glulam}) && (!GetEdition().repetitiveMemberCheck || HasThreePlies(member));
}

LoadSharing GetUsualLoadSharing(const MemberInput& input) {
  const WMember& member = input.GetMember();
  if (!CanShareLoad(input) || (IsCanada() && HasMaterial(member, {MaterialType::SCL}))) return LoadSharing::None;
  if (HasMaterial(member, {MaterialType::IJoist}))
    return GetEdition().ijoistsShareLoadAtFirst || EditionHas(EditionTrait::LoadSharingOfIJoists) ? LoadSharing::Case1
                                                                                                  : LoadSharing::None;
  if (IsUsedInFraming(member)) return LoadSharing::Case2;
  if (!CanBeBuiltUp(member) || (EditionHas(EditionTrait::NoLoadSharingOfBeams) && IsUsedAsBeam(member)))
    return LoadSharing::None;
  return IsUSA() ? LoadSharing::Case2 : LoadSharing::Case1;
}

void SetLoadSharing(WMember& member, LoadSharing sharing) {
  if (member.data.loadSharing == LoadSharing::JoistHeader) return;
  member.data.loadSharing = sharing;
  member.iJoist.loadSharing = sharing != LoadSharing::None;
}

bool SharesLoad(const WMember& member) {
  const LoadSharing sharing = member.data.loadSharing;
  return sharing != LoadSharing::None && sharing != LoadSharing::JoistHeader;
}

// True if the user chooses between two cases of load sharing. By O86 6.4.4 the factor is greater if panels connect the
// members than if they are only close together.
bool HasTwoCases(const WMember& member) {
  return IsCanada() && !IsUsedAsBeam(member) && !HasMaterial(member, {MaterialType::IJoist}) &&
         !HasProduct(member, {ProductCode::LVL14}) &&
         !(member.IsJoist() && HasMaterial(member, {MaterialType::Glulam}));
}

// True if the user may choose the factor that increases the bending strength of wall studs below sheathing.
bool AllowsWallFactor(const MemberInput& input) {
  const WMember& member = input.GetMember();
  return IsUSA() && member.IsWallStud() && input.settings.analysis.DesignCode != BuildingCode::UBC &&
         IsSpacingForSharing(member.GetSpacing());
}

ChoiceList ListSpacings(const WMember& member) {
  ChoiceList list;
  if (member.IsJoist()) list = SpacingChoices(member.GetMaterialType(), member.data.usage == Usage::FloorJoist ? 1 : 0);
  for (int i = 0; member.IsWallStud() && i <= SharingLimit; ++i)
    list.Add(Format("%d", GetSpacingTableEntry(i, DisplayUnitSystem)));
  list.selected = MakeEntry(ShowChoices(0, list), GetSpacingField().Write(member.GetSpacing())).index;
  return list;
}

FieldState ShowSpacing(const WMember& member) {
  const bool spaced = IsUsedInFraming(member);
  const QuantityField field = GetSpacingField();
  return ShowEditableChoices(ProductForm::Spacing, ListSpacings(member), spaced ? field.Write(member.GetSpacing()) : "")
      .WithCaption(MarkTypable(member.IsColumnLike() ? "Stud spacing" : "Joist spacing"))
      .WithUnit(field.GetUnit())
      .EnabledIf(spaced)
      .ShownIf(!EditionHas(EditionTrait::SingleBeamsOnly) && (spaced || !member.IsCLT()));
}

FieldStates DescribeSpacing(const MemberInput& input) {
  const WMember& member = input.GetMember();
  const bool asCheck = GetEdition().repetitiveMemberCheck, shares = SharesLoad(member), enabled = CanShareLoad(input);
  FieldState cases = HasTwoCases(member) ? ShowLines(ProductForm::LoadSharing, {"None", "Case 1", "Case 2"},
                                                     shares ? static_cast<int>(member.data.loadSharing) : 0)
                                         : ShowLines(ProductForm::LoadSharing, {"No", "Yes"}, shares);
  if (IsUSA()) cases.caption = LoadText(Repetitive);
  FieldStates fields{std::move(cases).EnabledIf(enabled).ShownIf(!asCheck),
                     ShowCheck(ProductForm::Repetitive, shares)
                         .WithCaption(LoadText(IsCanada() ? LoadSharingCaption : Repetitive))
                         .EnabledIf(enabled)
                         .ShownIf(asCheck)};
  if (!IsSteelColumn(member)) fields.push_back(ShowSpacing(member));
  if (member.IsColumnLike())
    fields.push_back(ShowCheck(ColumnForm::SheathedWall, member.data.sheathedBothSides)
                         .EnabledIf(AllowsWallFactor(input))
                         .ShownIf(IsUSA()));
  return fields;
}

// Adapts the subfloor to the spacing: by NBC table 9.23.15.5 it is thicker on joists at 600 mm.
void AdjustSheathing(MemberInput& input) {
  // Indices into WSSheathing::Thicknesses, for 15, 15.5 and 18.5 mm.
  constexpr int thinnestAdjusted = 2, below600 = 3, from600 = 5;
  WMember& member = input.GetMember();
  if (!IsCanada() || member.data.usage != Usage::FloorJoist || HasMaterial(member, {MaterialType::IJoist}) ||
      ListsFloorsByNumber(member) ||  // the subfloor belongs to the manufacturer's floor, so it stays
      !input.settings.gravity.GetVibrationCheck(member.data.usage, member.GetMaterialType(), member.GetProductCode()))
    return;
  WSSheathing& sheathing = member.joist->sheathing;
  const int thickness = CompareSpacing(member, SharingLimit) < 0 ? below600 : from600;
  if (sheathing.thicknessIndex < thinnestAdjusted || sheathing.thicknessIndex == thickness) return;
  sheathing.SetThicknessIndex(thickness);
  member.joist->floorConfirmed = false;
  input.Tell(LoadText(SheathingAdjusted));
}

// Tells the user which loads may be too small for a wider spacing: those that were typed as the load on one joist or
// stud, such as its part of the wind load. Area loads, axial loads, and line loads that were typed across all joists
// are adapted to the spacing, so the user isn't told about them.
void TellLoadsOfOneMember(MemberInput& input) {
  const WMember& member = input.GetMember();
  std::string names;
  for (const WLoad* load : member.data.loads) {
    const bool follows = load->GetDistribution() == WDistribution::Area || load->HasPointUdlMark() ||
                         load->GetShapeCode() == WLoadShape::Axial;
    if (follows || load->GetMemberLoadType() >= WMemberLoadType::ConcentratedLive) continue;
    AppendName(names, load->GetName());
  }
  if (!names.empty()) input.Tell(Format(LoadText(LoadsOfOneMember), names));
}

Refusal ApplyJoistSpacing(MemberInput& input, const FieldEntry& entry) {
  WMember& member = input.GetMember();
  float spacing = 0;
  if (Refusal refusal = TakeQuantity(entry, GetSpacingField(), spacing)) return refusal;
  if (auto question = QuestionSpacing(spacing)) input.Tell(std::move(*question));
  const bool couldShare = CanShareLoad(input);
  if (spacing > member.GetSpacing() + DefaultTolerance) TellLoadsOfOneMember(input);
  SetSpacingKeepingLoads(member, spacing, member.GetSpacing());
  input.selection.enteredSpacing = spacing;
  AdjustSheathing(input);
  if (CompareSpacing(member, ConcentratedLoadLimit) > 0 && input.settings.analysis.DesignForConcentratedLoad) {
    RemoveConcentratedLoad(input);
    input.Tell(LoadText(NoConcentratedCheck));
  }
  // Tells the user that load sharing is lost: it isn't switched on again if the spacing becomes smaller later.
  if (couldShare && !CanShareLoad(input) && SharesLoad(member)) input.Tell(LoadText(NoLongerRepetitive));
  input.Changed(MemberChange::Spacing);
  return {};
}

Refusal ApplySpacing(MemberInput& input, const FieldEntry& entry) {
  WMember& member = input.GetMember();
  switch (entry.control) {
    case ProductForm::Spacing: return ApplyJoistSpacing(input, entry);
    case ProductForm::Repetitive: SetLoadSharing(member, entry.checked ? LoadSharing::Case2 : LoadSharing::None); break;
    case ProductForm::LoadSharing:
      SetLoadSharing(member, IsUSA() && entry.index > 0 ? LoadSharing::Case2 : static_cast<LoadSharing>(entry.index));
      break;
    case ColumnForm::SheathedWall: member.data.sheathedBothSides = entry.checked; break;
    default: return ReportUnknownControl(entry.control);
  }
  return {};
}

// Sets the load sharing that is usual for the new material. If the user has chosen a lower level than the usual
// one, this choice is kept. It is also remembered while the member has a material without load sharing, and
// returns with the next material that has it.
void RenewLoadSharing(MemberInput& input) {
  WMember& member = input.GetMember();
  std::optional<LoadSharing>& chosen = input.selection.sharing;
  if (input.former) {
    const MemberInput former(*input.former, input.settings, input.application, input.selection);
    const LoadSharing before = input.former->data.loadSharing;
    if (before < GetUsualLoadSharing(former))
      chosen = before;
    else if (before != LoadSharing::None)
      chosen.reset();
    if (IsUsedInFraming(*input.former) != IsUsedInFraming(member)) chosen.reset();
  }
  const LoadSharing usual = GetUsualLoadSharing(input);
  SetLoadSharing(member, std::min(usual, chosen.value_or(usual)));
}

void FollowSpacing(MemberInput& input) {
  WMember& member = input.GetMember();
  if (input.HasChanged(MemberChange::Material)) RenewLoadSharing(input);
  if (!CanShareLoad(input)) SetLoadSharing(member, LoadSharing::None);
  if (member.IsColumnLike() && !AllowsWallFactor(input)) member.data.sheathedBothSides = false;
}

}  // namespace

QuantityField GetSpacingField() {
  return {.kind = Quantity::ShortLength,
          .style = {.fractions = FRACTION_FORMAT::Decimal},
          .atLeast = Millimetres(38),  // members of this thickness may lie side by side, as in a nailed deck
          .atMost = ToInternalLength(100, Imperial, Scale::Foot)};
}

bool HasThreePlies(const WMember& member) {
  return member.data.plies[0] > 2;
}

void ShareLoadAmongPlies(MemberInput& input) {
  WMember& member = input.GetMember();
  if (CanBeBuiltUp(member) && !IsUsedInFraming(member) && GetEdition().repetitiveMemberCheck)
    SetLoadSharing(member, GetUsualLoadSharing(input));
}

void RemoveConcentratedLoad(MemberInput& input) {
  input.settings.analysis.DesignForConcentratedLoad = 0;
  input.settings.analysis.HasConcentratedLoads = false;
  WLoadArray& loads = input.GetMember().data.loads;
  for (int i = loads.GetSize() - 1; i >= 0; --i)
    if (loads.GetAt(i)->GetMemberLoadType() == WMemberLoadType::ConcentratedLive) loads.DeleteAt(i);
}

const InputSubject SpacingInput{DescribeSpacing, ApplySpacing, FollowSpacing};
