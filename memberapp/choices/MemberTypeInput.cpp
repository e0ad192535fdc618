// The controls for the type of a member, such as beam or floor joist, and for the texts that describe it.
#include <algorithm>

#include "common/edition/EditionTraits.h"
#include "common/edition/Spacings.h"
#include "common/text/UnknownControl.h"
#include "member/texts/LoadValues.h"
#include "memberapp/choices/InputRules.h"
#include "memberapp/choices/ProductChoice.h"
#include "memberapp/choices/SpacingInput.h"
#include "memberapp/choices/loads/LoadEntry.h"
#include "memberapp/document/MemberServices.h"

namespace {

enum TypeText : int {
  NoDatabase = 38,
  SelectedType = 1050,
  ConcentratedLoadDeleted = 1374,
  LoadsOfFormerPart = 27120,
  NoLoadsInPlane = 27121,
  NoDefaultLoads = 27138,
  UsualSpacing = 27140
};
constexpr int LongestDescription = 70, LongestProjectLine = 36;

struct MemberType {
  Usage usage;
  int name;  // number of the text with the type's name
  bool offered = true;
  bool header = false;  // a floor joist that supports other joists

  bool Is(const WMember& member) const {
    return usage == member.data.usage && header == (member.data.loadSharing == LoadSharing::JoistHeader);
  }
};

// Returns the types to choose from, including the member's own if the edition doesn't offer it.
std::vector<MemberType> ListMemberTypes(const WMember& member) {
  const CustomerOptions& customer = GetEdition();
  const bool panels = customer.offersCLT, roofBeams = customer.roofBeamUsage;
  std::vector<MemberType> types{{Usage::Column, 2400}, {Usage::WallStud, 1855}, {Usage::WallPanel, 1047, panels}};
  if (!member.IsColumnLike())
    types = {{Usage::Beam, roofBeams ? 1161 : 1020},
             {Usage::RoofBeam, 1162, roofBeams},
             {Usage::FloorJoist, 1021},
             {Usage::RoofJoist, 1022},
             {Usage::RoofPurlin, 1023, customer.roofPurlins},
             {Usage::FloorJoist, 569, customer.joistHeaders, true},
             {Usage::FloorPanel, 1029, panels},
             {Usage::RoofPanel, 1030, panels}};
  std::erase_if(types, [&](const MemberType& type) { return !type.offered && !type.Is(member); });
  return types;
}

FieldStates DescribeType(const MemberInput& input) {
  const WMember& member = input.GetMember();
  ChoiceList types;
  for (const MemberType& type : ListMemberTypes(member)) types.Add(LoadText(type.name), type.Is(member));
  const bool hasProjectLines = ShowsProjectLines(member);
  FieldStates fields{
      ShowChoices(MemberForm::Type, std::move(types)).ShownIf(!EditionHas(EditionTrait::SingleBeamsOnly)),
      ShowText(MemberForm::Description, member.data.description),
      ShowControl(MemberForm::ProjectGroup).ShownIf(hasProjectLines)};
  if (GetEdition().saysApplication) fields.front().caption = "Application";
  for (size_t line = 0; line < std::size(MemberForm::ProjectLines); ++line)
    fields.push_back(
        ShowText(MemberForm::ProjectLines[line], input.settings.project.Lines[line]).ShownIf(hasProjectLines));
  return fields;
}

// Selects the document's member for the new usage: there is one for beams, columns
// and panels, and one for joists and studs.
void MoveToMemberFor(MemberContent& content, Usage usage) {
  const WMember& before = content.GetMember();
  content.SelectMemberByUsage(usage);
  if (&content.GetMember() != &before) content.GetMember() = before;
}

std::string GetDefaultMaterial(const MemberInput& input, bool ofHouses) {
  const std::vector<const MaterialEntry*> materials = ListMaterials(input.GetMember().data.usage);
  // In one edition, the list of materials for beams begins with the material for
  // houses. The second one is for other buildings.
  if (GetEdition().residentialUse && IsUsedAsBeam(input.GetMember()) && materials.size() > 1)
    return materials[ofHouses ? 0 : 1]->name;
  const WMember* usual = input.GetDefaultMember();
  for (const MaterialEntry* material : materials)
    if (usual && material->name == usual->data.product.GetMaterialName()) return material->name;
  return materials.front()->name;
}

std::string GetDefaultMaterial(const MemberInput& input) {
  return GetDefaultMaterial(input, input.settings.gravity.ResidentialUse);
}

// True if the member still has the default material, without a species or a size. The default for houses and that for
// other buildings both count, since the user may have changed the kind of building.
bool HasUsualProduct(const MemberInput& input) {
  const WMemberData& data = input.GetMember().data;
  const std::string material = data.product.GetMaterialName();
  return (material == GetDefaultMaterial(input, true) || material == GetDefaultMaterial(input, false)) &&
         !data.product.GetSpecies() && IsNearZero(data.width.to) && IsNearZero(data.depth.to);
}

WLoad* FindConcentratedLoad(WMember& member) {
  const WLoadArray found = member.data.loads.FindByMemberLoadType(WMemberLoadType::ConcentratedLive);
  return found.IsEmpty() ? nullptr : found[0];
}

// Changes the usage of the member. Its moving concentrated load depends on the usage, so it is deleted, and the user is
// told. Exception: if the member becomes a floor joist in the US, it keeps the load that the user entered.
void SetUsageWithConcentratedLoad(MemberInput& input, Usage usage) {
  WMember& member = input.GetMember();
  WLoad* load = FindConcentratedLoad(member);
  if (load && IsUSA() && GetEdition().concentratedLiveLoad && usage == Usage::FloorJoist) {
    const ConcentratedLoad entered = GetConcentratedLoad(member, *load);
    member.SetUsage(usage);
    return SetConcentratedLoad(member, *load, entered);
  }
  member.SetUsage(usage);
  if (load) input.Tell(LoadText(ConcentratedLoadDeleted));
  RemoveConcentratedLoad(input);
}

// Adapts the loads after a change of type. Area loads follow the new type. Other loads stay, and the user is told about
// those that may no longer fit, such as line loads that were typed across several joists.
class FormerLoads {
 public:
  explicit FormerLoads(MemberInput& input)
      : input_(input),
        hadOwnWidth_(HasOwnWidth(input.GetMember())),
        wasPanel_(input.GetMember().IsSlab()),
        wasRoof_(IsOfRoof(input.GetMember())),
        spreadAxialLoads_(HasUsage(input.GetMember(), {Usage::WallStud, Usage::WallPanel})) {
    if (!hadOwnWidth_) return;
    input.selection.typedWidths.clear();
    for (const WLoad* load : input.GetMember().data.loads) {
      if (load->GetDistribution() != WDistribution::Area) continue;
      const float width = load->GetTributaryWidth();
      const auto [known, isNew] = input.selection.typedWidths.emplace(load->GetName(), width);
      // The tributary widths are restored by the names of the loads if the member becomes a beam again. If two loads
      // have the same name but different widths, neither width is restored.
      if (!isNew && !AreEqual(known->second, width)) known->second = 0;
    }
  }

  // Gives the area loads of a beam the tributary widths that the user typed before the member was a joist or a panel.
  void Adapt() const {
    const WMember& member = input_.GetMember();
    const bool restores = !hadOwnWidth_ && HasOwnWidth(member), comesInside = wasRoof_ && !IsOfRoof(member);
    for (WLoad* load : member.data.loads) {
      // Live loads on the exterior surface of a roof don't act together with snow. If the member was
      // part of a roof and no longer is, they do.
      if (comesInside) load->SetExteriorSurface(false);
      if (load->GetDistribution() == WDistribution::Area ? restores && !RestoreWidth(*load) : IsOfFormerPart(*load))
        input_.Tell(LoadText(LoadsOfFormerPart));
    }
  }

 private:
  static bool IsOfRoof(const WMember& member) {
    return HasUsage(member, {Usage::RoofJoist, Usage::RoofBeam, Usage::RoofPurlin, Usage::RoofPanel});
  }

  bool RestoreWidth(WLoad& load) const {
    const auto known = input_.selection.typedWidths.find(load.GetName());
    if (known == input_.selection.typedWidths.end() || known->second <= 0) return false;
    load.SetTributaryWidth(known->second);
    return true;
  }

  // True if the load was typed for the former type of member, and may not fit the new one. A line load across several
  // joists, studs or panels still fits if the new member is a joist, stud or panel too.
  bool IsOfFormerPart(const WLoad& load) const {
    if (load.GetMemberLoadType() >= WMemberLoadType::ConcentratedLive) return false;
    const WMember& member = input_.GetMember();
    const bool across = load.HasPointUdlMark() || (spreadAxialLoads_ && load.GetShapeCode() == WLoadShape::Axial);
    if (HasOwnWidth(member)) return !hadOwnWidth_ && (across || wasPanel_);
    return !across && wasPanel_ != member.IsSlab();
  }

  MemberInput& input_;
  const bool hadOwnWidth_, wasPanel_, wasRoof_, spreadAxialLoads_;
};

// In a new document, replaces the default loads of the former type by those of the new one. Loads that the user has
// entered stay. If there are only such loads, no default loads are added.
class DefaultLoadsOfType {
 public:
  explicit DefaultLoadsOfType(MemberInput& input) : input_(input) {
    if (!input.isNewDocument) return;
    WMember& member = input.GetMember();
    if (GetEdition().newTypeClearsLoads) member.ClearLoads();
    const int before = member.GetAllLoads().GetSize();
    RemoveDefaultLoads(member);
    hadSome_ = member.GetAllLoads().GetSize() < before;
  }

  void Apply() const {
    WMember& member = input_.GetMember();
    const int others = member.GetAllLoads().GetSize();
    if (!input_.isNewDocument || !input_.defaults || (others > 0 && !hadSome_)) return;
    CopyDefaultLoads(*input_.content, *input_.defaults);
    if (hadSome_ && member.GetAllLoads().GetSize() == others) input_.Tell(LoadText(NoDefaultLoads));
  }

 private:
  MemberInput& input_;
  bool hadSome_ = false;
};

void RemoveLoadsInPlane(MemberInput& input) {
  WMember& member = input.GetMember();
  if (member.data.usage == Usage::WallPanel || member.data.inPlaneLoads.IsEmpty()) return;
  member.data.inPlaneLoads.RemoveAll();
  input.Tell(LoadText(NoLoadsInPlane));
}

// Sets the usual spacing of the new type. A spacing that the user entered is kept,
// even if the member was a beam in between.
void TakeSpacing(MemberInput& input, float width) {
  const auto getUsual = [](const WMember& member) {
    return SnapSpacing(GetDefaultSpacing(member.data.usage, member.GetMaterialType()), DisplayUnitSystem);
  };
  float& entered = input.selection.enteredSpacing;
  if (const WMember& former = *input.former; IsUsedInFraming(former)) {
    const float before = former.GetSpacing();
    if (entered > 0 || !input.isNewDocument || !AreEqual(before, getUsual(former))) entered = before;
  }
  if (!IsUsedInFraming(input.GetMember())) return KeepForcesAcross(input.GetMember(), width);
  const float spacing = entered > 0 ? SnapSpacing(entered, DisplayUnitSystem) : getUsual(input.GetMember());
  const float former = IsUsedInFraming(*input.former) ? input.former->GetSpacing() : 0;
  // Tells the user which spacing the member had before. Only a smaller spacing needs this
  // message: the member then gets less load.
  if (entered <= 0 && former > spacing)
    input.Tell(Format(LoadText(UsualSpacing), PositiveSize.Write(spacing), PositiveSize.GetUnit(),
                      PositiveSize.Write(former), PositiveSize.GetUnit()));
  SetSpacingKeepingLoads(input.GetMember(), spacing, width);
}

Refusal OnMemberType(MemberInput& input, const MemberType& type) {
  if (ListMaterials(type.usage).empty()) return Format(LoadText(NoDatabase), LoadText(SelectedType));
  input.former = std::make_shared<WMember>(input.GetMember());
  const bool wasUsual = HasUsualProduct(input);
  const float width = GetSpreadWidth(input.GetMember());
  const FormerLoads loads(input);
  MoveToMemberFor(*input.content, type.usage);
  // If wind lifts a joist that was taken from the sloped roof of a building, only a part of its own weight counts.
  // After a change of its type, its whole own weight counts, as for any member that was never in a building.
  input.content->ownWeightPart = 1;
  const DefaultLoadsOfType defaultLoads(input);
  SetUsageWithConcentratedLoad(input, type.usage);
  WMember& member = input.GetMember();
  member.iJoist.header = type.header;
  member.data.loadSharing = type.header ? LoadSharing::JoistHeader : LoadSharing::None;
  loads.Adapt();
  RemoveLoadsInPlane(input);
  input.Changed(MemberChange::Usage);
  const std::string material = input.former->data.product.GetMaterialName();
  const bool stays = !wasUsual && std::ranges::count(ListMaterials(type.usage), material, &MaterialEntry::name) > 0;
  ChooseMaterial(input, stays ? material : GetDefaultMaterial(input));
  if (type.header)
    KeepForcesAcross(member, width);
  else
    TakeSpacing(input, width);
  defaultLoads.Apply();
  input.Changed(MemberChange::Spacing);
  return {};
}

Refusal ApplyType(MemberInput& input, const FieldEntry& entry) {
  WMember& member = input.GetMember();
  if (entry.control == MemberForm::Type) return OnMemberType(input, ListMemberTypes(member).at(entry.index));
  if (entry.control == MemberForm::Description) return TakeText(entry, member.data.description, LongestDescription);
  const auto line = std::ranges::find(MemberForm::ProjectLines, entry.control);
  if (line == std::end(MemberForm::ProjectLines)) return ReportUnknownControl(entry.control);
  return TakeText(entry, input.settings.project.Lines.at(line - MemberForm::ProjectLines), LongestProjectLine);
}

// Sets whether line loads end with the design span. One firm has this rule for its edition of the program: in
// residential buildings, line loads on joists and on I-joists end with the design span. On other members they don't.
void FollowType(MemberInput& input) {
  if (!GetEdition().lineLoadsFollowMaterial || !input.HasChanged(MemberChange::Material)) return;
  const WMember& member = input.GetMember();
  input.settings.analysis.LineLoadsDesignSpanOnly =
      input.settings.gravity.ResidentialUse && (member.IsJoist() || UsesEditionIJoistData(member.GetMaterialType()));
}

}  // namespace

const InputSubject MemberTypeInput{DescribeType, ApplyType, FollowType};
