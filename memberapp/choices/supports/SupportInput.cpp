// The controls for the type of each support, and for the material of wooden supports, which the design checks for
// compression below the member.
#include "common/edition/EditionTraits.h"
#include "common/text/UnknownControl.h"
#include "member/model/wmember/MemberLimits.h"
#include "member/texts/SupportTexts.h"
#include "memberapp/choices/supports/SelectedSupports.h"
#include "memberapp/choices/supports/SupportProduct.h"
#include "memberapp/document/MemberContent.h"
#include "memberapp/document/SuggestedSections.h"

namespace {

enum SupportText : int {
  BeamName = 736,
  ColumnName = 737,
  OtherNonWoodName = 738,
  WallName = 739,
  BottomPlateName = 872,
  NonWoodName = 917,
  SillPlateName = 968,
  TableHangerName = 1516,
  WallPanelName = 1536,
  HangerName = 4030,
  NoneName = 4247,
  SameAsStudName = 4292,
  NoHangersInLRFD = 4949,
  BadFireRetardantFactor = 7102,
  UnknownSCLKind = 27105
};

// --- the types of supports ---

bool OffersTableHangers(const MemberInput& input) {
  const WMember& member = input.GetMember();
  const IProduct& product = member.data.product;
  return GetEdition().hangerLibrary && member.beam && !member.IsSteel() && !member.IsCLT() && !member.IsSlab() &&
         !product.HasCustomWidth() && !product.HasCustomSection() && IsNearZero(member.data.orientationAngle) &&
         !(IsUSA() && input.settings.gravity.IsLRFD());
}

struct TypeLine {
  SupportType type;
  std::string text;
  bool offered = true;
};

std::vector<TypeLine> ListTypesOfUsage(const MemberInput& input) {
  using enum SupportType;
  const WMember& member = input.GetMember();
  const TypeLine sill{SillPlate, LoadText(SillPlateName), !GetMaterialNames(SillPlate).empty()};
  switch (member.data.usage) {
    case Usage::Column: return {{OtherNonWood, LoadText(NonWoodName)}, sill, {Beam, LoadText(BeamName)}};
    case Usage::WallStud: return {{OtherNonWood, LoadText(NoneName)}, {Wall, LoadText(BottomPlateName)}};
    case Usage::WallPanel:
      return {{OtherNonWood, LoadText(NoneName)}, sill, {FloorPanel, "Floor panel", GetEdition().offersCLT}};
    default:
      return {{Hanger, LoadText(HangerName)},
              {OtherNonWood, LoadText(OtherNonWoodName)},
              {TableHanger, LoadText(TableHangerName), OffersTableHangers(input)},
              sill,
              {Beam, LoadText(BeamName)},
              {Column, LoadText(ColumnName), IsUsedAsBeam(member)},
              {Wall, LoadText(WallName)},
              {WallPanel, LoadText(WallPanelName), !GetMaterialNames(WallPanel).empty()}};
  }
}

// Returns the types of support that the form offers. If the selected supports have another type, adds this type, so
// that the form can show it. An example is a connection, which the form doesn't offer, but which files may contain.
std::vector<CodedText> FillSupportTypeList(const MemberInput& input) {
  std::vector<CodedText> lines;
  for (const TypeLine& line : ListTypesOfUsage(input))
    if (line.offered) lines.push_back({static_cast<int>(line.type), line.text});
  const SelectedSupports selected(input);
  const std::optional<SupportType> type = selected.GetCommon(&WSupportingMemberData::type);
  if (type && type != SupportType::Unset && std::ranges::count(lines, static_cast<int>(*type), &CodedText::code) == 0)
    lines.push_back({static_cast<int>(*type), selected.front()->GetSupportTypeName()});
  return lines;
}

// True for supports that are loaded perpendicular to their grain. Near its end such a support resists less, so the
// user says whether the member bears there.
bool HasEndToBearOn(const WSupportingMember& at) {
  using enum SupportType;
  return at.support.type == Beam || at.support.type == Wall || at.support.type == SillPlate;
}

void SetBaseBearing(const WMember& column, WSupportingMember& base) {
  const bool onSill = base.support.type == SupportType::SillPlate;
  if (!MayStandOnNarrowerWood(column, base.support.type)) base.support.bearingWidth = SameWidthAsMember;
  base.support.pointLoadBearingWidth = SameWidthAsMember;
  if (column.data.usage == Usage::Column)
    base.support.pointLoadBearingLength = onSill ? BearingLength::PointContinuous : BearingLength::PointSame;
  if ((column.IsSlab() && onSill) || base.support.bearingLength == BearingLength::Unknown)
    base.SetBearingLength(BearingLength::SupportWidth);
}

void ChangeSupportType(MemberInput& input, int node, SupportType type) {
  WMember& member = input.GetMember();
  WSupportingMember& at = *member.GetSupportAt(node);
  if (at.support.type == type) return;
  // The member stores the distances of a connection's fasteners as the depth and the length of a notch. This
  // notch goes together with the connection.
  if (at.support.type == SupportType::Connection) {
    member.RemoveNotchAtSupport(node, false);
    at.support.connection = {};
    at.SetBearingLength(BearingLength::Unknown);
  }
  if (at.support.type == SupportType::TableHanger || type == SupportType::TableHanger) ForgetHangerModel(at);
  if (type == SupportType::TableHanger) at.support.bearingWidth = SameWidthAsMember;
  if (!at.GetMaterial()) at.data.product = input.content->supportingMember.data.product;
  const std::string material = at.data.product.GetMaterialName();
  at.SetSupportType(type);
  if (IsMadeOfProduct(at))
    ApplySupportMaterial(at, material);
  else
    at.data.product.ResetMaterial();
  if (!HasEndToBearOn(at)) at.support.bearingAtEnd = 0;
  if (!at.IsDesignableSupport()) at.support.service.reset();
  if (type != SupportType::Beam) at.support.lower.reset();
  at.support.sameAsWallStud = false;
  if (member.IsColumnLike()) SetBaseBearing(member, at);
}

// --- the fields of the form ---

bool CanBeSameAsStud(const MemberInput& input) {
  return input.GetMember().IsWallStud() && SelectedSupports(input).AreAll(SupportType::Wall);
}

FieldStates DescribeProduct(const SelectedSupports& selected) {
  using namespace SupportForm;
  const bool made = selected.GetCommon(&WSupportingMemberData::type) && IsMadeOfProduct(*selected.back());
  const bool asStud = made && selected.back()->support.sameAsWallStud;
  const bool header = selected.AreAll(SupportType::TableHanger);
  const auto nameOf = [&](const std::string& (IProduct::*get)() const) {
    return selected.GetCommon([&](const WSupportingMember& at) { return (at.data.product.*get)(); });
  };
  const auto show = [&](int control, std::vector<std::string> names, std::optional<std::string> name) {
    if (!asStud) return ShowNames(control, names, name).EnabledIf(!names.empty());
    if (name->empty()) name = LoadText(SameAsStudName);  // the design hasn't found the wood of the stud yet
    return ShowNames(control, {*name}, name).EnabledIf(false);
  };

  std::vector<std::string> materials, species, grades;
  const std::optional<std::string> material = selected.GetCommon(GetSupportMaterialText);
  if (made) materials = GetMaterialNames(selected.back()->support.type);
  if (made && material) species = ListSupportSpecies(*selected.back());
  if (!species.empty() && nameOf(&IProduct::GetSpeciesName) && selected.back()->GetSpecies())
    grades = selected.back()->GetSpecies()->GetGradeNames();
  return {show(Material, materials, material).WithCaption(header ? "Header" : "Material"),
          show(Species, species, nameOf(&IProduct::GetSpeciesName)),
          show(Grade, grades, nameOf(&IProduct::GetGradeName)).ShownIf(!header)};
}

using SupportService = std::optional<WSupportService>;

// Returns the choices for the service conditions and treatment of supporting wood. The first choice is to have those of
// the member. The others are untreated wood, wood with the treatment of the member, and wood with the present treatment
// of the support, each of them dry and wet. In Canada, incised wood is always offered too, since plates and beams are
// often treated where the member isn't.
std::vector<SupportService> ListServices(const MemberInput& input) {
  const SelectedSupports selected(input);
  std::vector<WSupportService> treated(1);
  if (IsCanada()) treated.push_back({.incised = true});
  treated.push_back(GetServiceOf(input.GetMember()));
  if (!selected.empty() && selected.back()->support.service) treated.push_back(*selected.back()->support.service);
  std::vector<SupportService> services{std::nullopt};
  for (WSupportService& service : treated)
    for (const bool dry : {true, false}) {
      service.dry = dry;
      if (std::ranges::count(services, SupportService(service)) == 0) services.emplace_back(service);
    }
  return services;
}

FieldState ShowService(const MemberInput& input) {
  const SelectedSupports selected(input);
  const std::optional<SupportService> common = selected.GetCommon(&WSupportingMemberData::service);
  ChoiceList list;
  for (const SupportService& service : ListServices(input)) {
    std::string text = service ? GetServiceText(*service) : "As the member";
    text.front() = ToUpper(text.substr(0, 1)).front();
    list.Add(text, common && *common == service);
  }
  const bool onWood = !selected.empty() && std::ranges::all_of(selected, [](const WSupportingMember* at) {
    return at->IsDesignableSupport() && !at->IsSteel();
  });
  // Hides the list of service conditions if all selected supports are hangers, or all are
  // connections: the page has other controls for these.
  const bool shown = !selected.AreAll(SupportType::TableHanger) && !selected.AreAll(SupportType::Connection);
  return ShowEditableChoices(SupportForm::Service, std::move(list), "").EnabledIf(onWood).ShownIf(shown);
}

FieldStates DescribeSupportTypes(const MemberInput& input) {
  using namespace SupportForm;
  const WMember& member = input.GetMember();
  const SelectedSupports selected(input);
  const SupportType type = selected.GetCommon(&WSupportingMemberData::type).value_or(SupportType::Unset);
  const bool fixed = HasProduct(member, {ProductCode::PlatedTruss}) && !selected.empty() &&
                     type != SupportType::Unset && !IsMadeOfProduct(*selected.back());
  const bool hasEnd = std::ranges::any_of(selected, [](const WSupportingMember* at) { return HasEndToBearOn(*at); });

  FieldStates fields = DescribeProduct(selected);
  fields.push_back(ShowService(input));
  fields.insert(
      fields.begin(),
      ShowCodes(Type, FillSupportTypeList(input), static_cast<int>(type)).EnabledIf(!selected.empty() && !fixed));
  fields.push_back(
      selected.ShowCommonCheck(AtSupportEnd, [](const WSupportingMember& at) { return at.support.bearingAtEnd != 0; })
          .WithCaption(IsCanada() ? "Bearing where support ends or is highly stressed" : "Bearing at support end")
          .EnabledIf(hasEnd));
  if (member.IsColumnLike())
    fields.push_back(
        selected.ShowCommonCheck(SameAsStud, &WSupportingMemberData::sameAsWallStud).EnabledIf(CanBeSameAsStud(input)));
  return fields;
}

// --- applying the user's entries ---

// Gives the selected supports a fire-retardant treatment with the typed strength factor. The member itself may be
// untreated.
Refusal TreatWithFireRetardant(MemberInput& input, const std::string& typed) {
  const float factor = QuantityField().Read(typed).value;
  if (factor <= 0 || !MemberLimits::StrengthReduction.Admits(factor)) return LoadText(BadFireRetardantFactor);
  const WSupportService ofMember = GetServiceOf(input.GetMember());
  for (WSupportingMember* at : SelectSupports(input))
    at->support.service = {.dry = at->support.service.value_or(ofMember).dry, .fireRetardantFactor = factor};
  input.Changed(MemberChange::Supports);
  return {};
}

bool IsOfUnknownSCL(const WMember& member) {
  return HasMaterial(member, {MaterialType::SCL}) && member.GetSpecies() && member.GetSpecies()->speciesGroup == 0;
}

Refusal ApplySupportTypes(MemberInput& input, const FieldEntry& entry) {
  using namespace SupportForm;
  if (entry.control == Service && entry.index < 0) return TreatWithFireRetardant(input, entry.text);
  WMember& member = input.GetMember();
  const std::vector<CodedText> types = FillSupportTypeList(input);
  const std::vector<SupportService> services = ListServices(input);
  for (const int node : GetSelectedNodes(input)) {
    WSupportingMember& at = *member.GetSupportAt(node);
    switch (entry.control) {
      case Type: ChangeSupportType(input, node, static_cast<SupportType>(types.at(entry.index).code)); break;
      case Material: ApplySupportMaterial(at, entry.text); break;
      case Species: ApplySupportSpecies(at, entry.text); break;
      case Grade: ApplySupportGrade(at, entry.text); break;
      case Service: at.support.service = services.at(entry.index); break;
      case AtSupportEnd: at.support.bearingAtEnd = entry.checked && HasEndToBearOn(at); break;
      case SameAsStud:
        at.support.sameAsWallStud = entry.checked;
        if (!at.GetGrade()) ApplySupportSpecies(at, at.data.product.GetSpeciesName());
        break;
      default: return ReportUnknownControl(entry.control);
    }
    if (at.support.type != SupportType::TableHanger) continue;
    if (entry.control == Material) ForgetHangerModel(at);
    if ((entry.control == Type && IsOfUnknownSCL(member)) || IsOfUnknownSCL(at)) input.Tell(LoadText(UnknownSCLKind));
  }
  input.Changed(MemberChange::Supports);
  return {};
}

// --- updating the supports after changes of the member ---

void StartBase(MemberInput& input) {
  WMember& member = input.GetMember();
  member.CreateSupportingMembers();
  WSupportingMember& base = *member.GetSupportAt(0);
  base.SetBearingLength(BearingLength::SupportWidth);
  if (!MayStandOnNarrowerWood(member, base.support.type)) base.support.bearingWidth = SameWidthAsMember;
  base.support.pointLoadBearingWidth = SameWidthAsMember;
  if (member.data.usage != Usage::Column) base.support.pointLoadBearingLength = BearingLength::PointContinuous;
  if (GetEdition().firmsForms) return;
  if (member.IsWallStud()) ChangeSupportType(input, 0, SupportType::Wall);
  if (member.IsSlab() && GetEdition().offersCLT) ChangeSupportType(input, 0, SupportType::FloorPanel);
  base.support.sameAsWallStud = member.IsWallStud();
}

void FollowBase(MemberInput& input) {
  WMember& member = input.GetMember();
  const bool lacksOne = !member.GetSupportAt(0) && input.HasChanged(MemberChange::Spans);
  if (lacksOne || input.HasChanged(MemberChange::NewMember) || input.HasChanged(MemberChange::Usage)) StartBase(input);
  WSupportingMember* base = member.GetSupportAt(0);
  if (!base || !base->support.sameAsWallStud) return;
  TakeProductOfStud(*base, member);
}

// Returns the usual support of Ostrevin's trusses: a wall at their ends, and steel
// between. Returns nothing for other members.
std::optional<SupportType> GetTrussSupport(const WMember& member, int node) {
  using enum ProductCode;
  const bool pinned = HasProduct(member, {PinnedTruss, PinnedTapered, PinnedRidged});
  if (IsUsedAsBeam(member) || !(pinned || HasProduct(member, {PlatedTrussEndPosts, PlatedTruss}))) return {};
  const bool outer = member.GetSupportAt(node) == member.data.supportingMembers.front().get() ||
                     member.GetSupportAt(node) == member.data.supportingMembers.back().get();
  return HasProduct(member, {PlatedTruss}) || (pinned && !outer) ? SupportType::OtherNonWood : SupportType::Wall;
}

void WithdrawTypes(MemberInput& input, int node) {
  const WMember& member = input.GetMember();
  const SupportType& type = member.GetSupportAt(node)->support.type;
  if (EditionHas(EditionTrait::PinnedTrusses) && input.HasChanged(MemberChange::Material))
    ChangeSupportType(input, node, GetTrussSupport(member, node).value_or(type));
  if (type == SupportType::Column && !IsUsedAsBeam(member)) ChangeSupportType(input, node, SupportType::OtherNonWood);
  if (type == SupportType::TableHanger && !OffersTableHangers(input)) {
    if (IsUSA() && input.settings.gravity.IsLRFD())
      input.Tell(LoadText(NoHangersInLRFD));
    else
      TellReset(input, "hangers that are designed");
    ChangeSupportType(input, node, SupportType::Hanger);
    input.Changed(MemberChange::Supports);
  }
}

// Keeps the selected support as the model for the supports of new spans, if the user has changed all supports together.
void KeepAsModel(MemberInput& input) {
  const SelectedSupports selected(input);
  if (input.selection.supports.none() && selected.GetCommon(&WSupportingMemberData::type) &&
      !selected.AreAll(SupportType::Connection))
    input.content->supportingMember = *selected.front();
}

void FollowSupportTypes(MemberInput& input) {
  const WMember& member = input.GetMember();
  if (member.IsColumnLike()) return FollowBase(input);
  for (int node = 0; node <= member.GetSpanCount(); ++node)
    if (member.GetSupportAt(node)) WithdrawTypes(input, node);
  if (input.HasChanged(MemberChange::Supports)) KeepAsModel(input);
}

}  // namespace

const InputSubject SupportInput{DescribeSupportTypes, ApplySupportTypes, FollowSupportTypes};
