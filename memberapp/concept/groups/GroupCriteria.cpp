// The criteria of a design group apart from its material: deflection, bracing,
// service conditions, spacing, fire and floor.
#include <cmath>

#include "common/edition/Spacings.h"
#include "common/materials/DatabaseFormat.h"
#include "common/text/UnknownControl.h"
#include "member/model/FireApplicability.h"
#include "member/model/Membrane.h"
#include "memberapp/choices/InputRules.h"
#include "memberapp/choices/loads/MemberDetails.h"
#include "memberapp/concept/groups/GroupTexts.h"
#include "memberapp/concept/groups/GroupsDraft.h"
#include "platform/core/AskUser.h"

namespace {

using namespace GroupsForm;

constexpr float DefaultLiveLimit = 360, DefaultTotalLimit = 180;
const QuantityField RatioField{.style = {.precision = 0}, .atLeast = 0, .whole = true},
    MinutesField{.style = {.precision = 0}}, PercentField{.atLeast = 0, .atMost = 100},
    TransferField{.atLeast = 0, .atMost = 999, .whole = true};

QuantityField GetGroupSpacingField() {
  return {.kind = Quantity::ShortLength,
          .style = {.fractions = FRACTION_FORMAT::Decimal},
          .atLeast = ToInternalLength(1, Imperial, Scale::Inch),
          .atMost = ToInternalLength(20, Imperial, Scale::Foot)};
}

float DesignGroupRecord::*GetSupportField(const DesignGroupRecord& group, int control) {
  if (IsUprightGroup(group.kind))
    return control == FirstSupported ? &DesignGroupRecord::supportB : &DesignGroupRecord::supportD;
  return control == FirstSupported ? &DesignGroupRecord::supportTop : &DesignGroupRecord::supportBottom;
}

FieldState ShowSupport(const DesignGroupRecord& group, int control) {
  const bool first = control == FirstSupported;
  const int caption = IsUprightGroup(group.kind) ? (first ? GroupText::SupportedB : GroupText::SupportedD)
                                                 : (first ? GroupText::SupportedTop : GroupText::SupportedBottom);
  return ShowCheck(control, !IsUnset(group.*GetSupportField(group, control)))
      .WithCaption(LoadText(caption))
      .EnabledIf(!IsPanelGroup(group.kind) || (group.kind == Usage::WallPanel && !first));
}

FieldState ShowGroupSpacing(const DesignGroupRecord& group, const WMember& member) {
  constexpr int StudSpacings = 3;
  ChoiceList list;
  if (member.IsJoist()) list = SpacingChoices(member.GetMaterialType());
  for (int i = 0; member.IsWallStud() && i < StudSpacings; ++i)
    list.Add(Format("%d", GetSpacingTableEntry(i, DisplayUnitSystem)));
  const std::string text = IsUsedInFraming(member) ? GetGroupSpacingField().Write(group.spacing) : "";
  list.selected = MakeEntry(ShowChoices(0, list), text).index;
  return ShowEditableChoices(ProductForm::Spacing, list, text)
      .WithUnit(GetGroupSpacingField().GetUnit())
      .ShownIf(IsUsedInFraming(member));
}

// Reads a value. An empty field gives the usual value.
Refusal TakeOrReset(const FieldEntry& entry, const QuantityField& field, float& value, float usual) {
  if (!Trim(entry.text).empty()) return TakeQuantity(entry, field, value);
  value = usual;
  return {};
}

// Reads the spacing of joists or studs. Rounds it to tenths, as files store it,
// so that saving doesn't change the design.
Refusal TakeSpacing(const FieldEntry& entry, DesignGroupRecord& group, MaterialType material) {
  const Refusal refusal =
      TakeOrReset(entry, GetGroupSpacingField(), group.spacing, GetDefaultSpacing(group.kind, material));
  group.spacing = std::round(group.spacing * 10) / 10;
  if (const auto question = QuestionSpacing(group.spacing); question && !refusal) TellUser(*question);
  return refusal;
}

Refusal TakeLimit(const FieldEntry& entry, float& limit, float usual) {
  const Refusal refusal = TakeOrReset(entry, RatioField, limit, usual);
  if (limit == 0) limit = usual;
  if (const auto question = QuestionDeflectionLimit(limit); question && !refusal) TellUser(*question);
  return refusal;
}

// Adds the present choice if it isn't on offer, as after loading a file or changing settings.
// The design uses it, so it has to be shown.
void AddOwnLine(std::vector<CodedText>& lines, CodedText own) {
  if (std::ranges::count(lines, own.code, &CodedText::code) == 0) lines.push_back(std::move(own));
}

std::vector<CodedText> ListFireSides(const WMember& member, const WGravityDesignSettings& gravity) {
  std::vector<CodedText> lines;
  for (const int sides :
       GetFireExposureChoices(member.data.usage, member.GetMaterialType(), member.GetProductCode(), gravity.FireMethod))
    if (sides <= 1 || !IsPanelGroup(member.data.usage)) lines.push_back({sides, Format("%d", sides)});
  const int own = member.data.fireDesign.exposedSides;
  AddOwnLine(lines, {own, Format("%d", own)});
  return lines;
}

std::vector<BoardProtection> GetOfferedProtections(const WMember& member, const WGravityDesignSettings& gravity) {
  using enum BoardProtection;
  if (IsCanada() && member.IsCLT() && gravity.FireMethod == 0) return {None, OneThin, OneThick, TwoThin, TwoThick};
  if (IsUSA() || member.IsCLT()) return {None, OneThick, TwoThick};
  if (member.IsGlulamSlab() && !IsFireDesignApplicable(member, gravity)) return {None, OneThin};
  return {None, OneThin, OneThick, TwoThick};
}

std::vector<CodedText> ListFireProtections(const WMember& member, const WGravityDesignSettings& gravity) {
  const auto line = [](BoardProtection kind) { return CodedText{static_cast<int>(kind), GetProtectionLine(kind)}; };
  std::vector<CodedText> lines;
  std::ranges::transform(GetOfferedProtections(member, gravity), std::back_inserter(lines), line);
  AddOwnLine(lines, line(GetCommonProtection(member.data.fireDesign)));
  return lines;
}

// Returns the choices for the thickness of sheathing in the form of a design group. They are fewer than in the dialog
// with the details of the floor, where all thicknesses can be chosen. `byTables`: vibration is checked by span tables,
// which begin at 5/8 in. The text of the first choice then says that thinner sheathing isn't designed for vibration.
// Codes are indices into WSSheathing::Thicknesses.
std::vector<CodedText> ListSheathings(int own, bool byTables) {
  std::vector<CodedText> lines{{1, byTables ? "<5/8 in (no design)" : "1/2 in"}, {3, "5/8 in"}, {5, "23/32 in"}};
  if (IsMetric()) lines = {{1, byTables ? "<15.5 mm (no design)" : "12.5 mm"}, {3, "15.5 mm"}, {5, "18.5 mm"}};
  AddOwnLine(lines, {own, PositiveSize.Write(WSSheathing::GetStandardThickness(own)) + " " + PositiveSize.GetUnit()});
  return lines;
}

bool VibratesByTables(const WMember& member, const WGravityDesignSettings& gravity) {
  return gravity.GetVibrationMethodForMaterial(member.GetMaterialType()) > 0;
}

// Shows the button for the dialog with I-joist data, or with the details of sheathing and floor.
FieldState ShowDetailsButton(const DesignGroupRecord& group, const WMember& member,
                             const WGravityDesignSettings& gravity) {
  const MaterialType type = member.GetMaterialType();
  const bool floor = IsCanada() && (group.kind == Usage::FloorJoist || group.kind == Usage::FloorPanel);
  const bool vibrates = floor && gravity.GetVibrationMethodForMaterial(type) >= 0 &&
                        gravity.GetVibrationCheck(group.kind, type, member.GetProductCode());
  const auto button = [](int caption) { return ShowControl(Details).WithCaption(LoadText(caption) + "..."); };
  if (!UsesIJoistProductData(MaterialType::None))
    return button(GroupText::Vibration)
        .ShownIf(IsCanada() && GetPlanItemKind(group.kind) == PlanItemKind::JoistArea)
        .EnabledIf(vibrates);
  if (group.iJoist) return button(vibrates ? GroupText::IJoistVibrationData : GroupText::IJoistData);
  return button(vibrates ? GroupText::VibrationData : GroupText::CompositeData)
      .ShownIf(member.joist && HasFloorDetails(member))
      .EnabledIf(group.kind != Usage::RoofJoist);  // roofs have no subfloor
}

void ExposeSides(DesignGroupRecord& group, int sides, const WGravityDesignSettings& gravity) {
  group.fireExposure = sides;
  if (sides == 0 || group.fireDuration <= 0) group.fireDuration = sides == 0 ? 0 : gravity.FireRating;
  if (sides == 0) group.fireProtection = BoardProtection::None;
}

}  // namespace

bool IsUsuallyRated(const DesignGroupRecord& group) {
  const MaterialEntry* material = FindGroupMaterial(group);
  return material && CanHaveFireDesign(group) && MaterialAllowsFireDesign(material->materialType);
}

bool GroupsDraft::OffersFireDesign(const WMember& member) const {
  return CanHaveFireDesign(GetGroup()) && !GetGroup().iJoist &&
         (IsFireDesignApplicable(member, settings.gravity) || IsFireCheckable(member, settings.gravity));
}

// Updates the fire design after a change of material. If the new material has another rule for fire ratings, beams and
// columns get its default. Otherwise only choices that the new material doesn't offer are removed.
void GroupsDraft::FollowMaterialWithFire(bool wasRated) {
  DesignGroupRecord& group = GetGroup();
  const WGravityDesignSettings& gravity = settings.gravity;
  const std::unique_ptr<WMember> member = MakeMember();
  const bool offered = OffersFireDesign(*member), anew = wasRated != IsUsuallyRated(group) && !IsPanelGroup(group.kind);
  if (anew || !offered) ExposeSides(group, 0, gravity);
  if (anew && offered && IsUsuallyRated(group) && gravity.FireRatingCheck)
    ExposeSides(group, group.kind == Usage::Beam ? 3 : 4, gravity);
  if (std::ranges::count(GetOfferedProtections(*member, gravity), group.fireProtection) == 0)
    group.fireProtection = BoardProtection::None;
}

FieldStates GroupsDraft::DescribeFire(const WMember& member) const {
  const DesignGroupRecord& group = GetGroup();
  const bool offered = (OffersFireDesign(member) || member.HasFireExposure()) && settings.gravity.FireRatingCheck;
  const bool exposed = offered && group.fireExposure > 0;
  return {
      ShowControl(Fire).ShownIf(!IsUsedInFraming(member)),
      ShowCodes(FireSides, ListFireSides(member, settings.gravity), group.fireExposure).EnabledIf(offered),
      ShowQuantity(FireDuration, MinutesField, exposed ? group.fireDuration : 0).WithUnit("min.").EnabledIf(exposed),
      ShowCodes(FireProtection, ListFireProtections(member, settings.gravity), static_cast<int>(group.fireProtection))
          .EnabledIf(exposed)};
}

// Shows the controls for Canadian floors: three lists in editions with I-joist data, and a
// button for the dialog with a joist's details.
FieldStates GroupsDraft::DescribeFloor(const WMember& member) const {
  const DesignGroupRecord& group = GetGroup();
  const bool floor = group.floor.has_value(), byTables = VibratesByTables(member, settings.gravity);
  return {ShowControl(Vibration).ShownIf(floor && GetEdition().ijoistProductData),
          ShowCodes(Sheathing, ListSheathings(group.sheathingThickness, byTables), group.sheathingThickness)
              .EnabledIf(floor),
          ShowLines(Bracing, {"Strapping", "Bridging", "Strapping & bridging"},
                    floor ? static_cast<int>(group.floor->construction) : -1)
              .EnabledIf(floor && byTables),
          ShowLines(Connection, {"Nailed or screwed", "Nailed/screwed and glued"},
                    static_cast<int>(group.sheathingAttachment))
              .EnabledIf(floor),
          ShowDetailsButton(group, member, settings.gravity),
          ShowQuantity(Creep, PercentField, group.creepShare)
              .ShownIf(IsCanada() && !IsUprightGroup(group.kind) && member.IsCLT() &&
                       member.IsMaterialOptionOn(settings.gravity))};
}

void GroupsDraft::TakeFloor(const WMember& member) {
  GroupChanged();
  if (!member.joist) return;  // the dialog stores the details of panels in the settings
  const WJoistData& floor = *member.joist;
  DesignGroupRecord& group = GetGroup();
  group.composite = {floor.sheathing.compositeAction, std::max(floor.sheathing.plies, 0), floor.sheathing.structural1};
  group.sheathingKind = floor.sheathing.kind;
  group.sheathingThickness = floor.sheathing.thicknessIndex;
  group.sheathingAttachment = floor.sheathing.attachment;
  if (!IsCanada()) return;
  if (group.floor) group.floor->construction = floor.floorConstruction;
  group.topping = floor.floorTopping;
  group.overlayKind = floor.overlayKind;
  group.overlayThickness = floor.overlayThicknessIndex;
  group.panelWidth = floor.panelWidth;
  group.toppingThickness = floor.toppingThickness;
  group.lateralBracing = floor.lateralBracing;
  group.gypsumCeiling = floor.gypsumCeiling;
  group.multiSpanFixity = floor.multiSpanFixity;
}

Refusal GroupsDraft::TakeIJoist(const WIJoist& joist) {
  if (const Refusal refusal = CheckNameFitsFile(joist.floorName)) return refusal;
  DesignGroupRecord& group = GetGroup();
  DesignGroupRecord::IJoist& data = group.iJoist.value();
  const auto millimetres = [&](int end) {
    return FromInternalLength(std::max(joist.bearingLengths[end], 0.0f), Metric, Scale::Millimetre);
  };
  data.exteriorBearing = millimetres(0);
  data.interiorBearing = millimetres(1);
  data.webStiffeners = joist.webStiffeners;
  data.reinforcement = joist.reinforcement.kind;
  data.subfloorThickness = joist.ownFloor.subfloor.thickness;
  data.subfloorFastening = joist.ownFloor.subfloor.fastening;
  group.floorName = joist.floorName;
  group.loadSharing = joist.header        ? LoadSharing::JoistHeader
                      : joist.loadSharing ? LoadSharing::Case2
                                          : LoadSharing::None;
  GroupChanged();
  return {};
}

void GroupsDraft::RenameFloors(const std::map<std::string, std::string>& newNames) {
  const auto rename = [&](DesignGroupRecord& group) {
    if (const auto found = newNames.find(group.floorName); found != newNames.end()) group.floorName = found->second;
  };
  for (const int slot : plan.groups.Slots()) rename(plan.groups[slot]);
  if (unedited_) rename(*unedited_);
}

FieldStates GroupsDraft::DescribeCriteria() const {
  using enum MaterialType;
  const DesignGroupRecord& group = GetGroup();
  const std::unique_ptr<WMember> member = MakeMember();
  FieldState sharing = ShowCheck(ProductForm::LoadSharing, group.loadSharing != LoadSharing::None);
  if (IsUSA()) sharing.caption = LoadText(GroupText::Repetitive);
  FieldStates fields{
      ShowGroupSpacing(group, *member),
      ShowQuantity(LoadTransfer, TransferField, static_cast<float>(group.loadTransfer))
          .ShownIf(group.kind == Usage::Beam),
      ShowLines(ProductForm::PanelOrientation, {"Longitudinal axis", "Transverse axis"},
                static_cast<int>(group.panelOrientation))
          .EnabledIf(member->IsCLT())
          .ShownIf(IsPanelGroup(group.kind)),
      ShowControl(Deflection).EnabledIf(!IsUprightGroup(group.kind)),
      ShowQuantity(LiveLimit, RatioField, group.liveLimit).EnabledIf(!IsUprightGroup(group.kind)),
      ShowQuantity(TotalLimit, RatioField, group.totalLimit).EnabledIf(!IsUprightGroup(group.kind)),
      ShowSupport(group, FirstSupported),
      ShowSupport(group, SecondSupported),
      ShowCheck(DryService, group.dryService).EnabledIf(!HasMaterial(*member, {SCL, CLT, IJoist}) || !group.dryService),
      std::move(sharing).EnabledIf(member->IsJoist() && !HasMaterial(*member, {IJoist}))};
  std::ranges::move(DescribeFire(*member), std::back_inserter(fields));
  std::ranges::move(DescribeFloor(*member), std::back_inserter(fields));
  for (FieldState& field : fields) field.enabled &= group.designed;
  fields.push_back(ShowCheck(Designed, group.designed));
  return fields;
}

Refusal GroupsDraft::ApplyCriteria(const FieldEntry& entry) {
  DesignGroupRecord& group = GetGroup();
  const WGravityDesignSettings& gravity = settings.gravity;
  Refusal refusal;
  switch (entry.control) {
    case Designed: group.designed = entry.checked; break;
    case FirstSupported:
    case SecondSupported:
      group.*GetSupportField(group, entry.control) = entry.checked ? 0 : LateralSupport::AtSupports;
      break;
    case DryService: group.dryService = entry.checked; break;
    case ProductForm::LoadSharing: group.loadSharing = entry.checked ? LoadSharing::Case2 : LoadSharing::None; break;
    case ProductForm::Spacing: refusal = TakeSpacing(entry, group, MakeMember()->GetMaterialType()); break;
    case ProductForm::PanelOrientation: group.panelOrientation = static_cast<PanelOrientation>(entry.index); break;
    case LoadTransfer: refusal = TakeQuantity(entry, TransferField, group.loadTransfer); break;
    case LiveLimit: refusal = TakeLimit(entry, group.liveLimit, DefaultLiveLimit); break;
    case TotalLimit: refusal = TakeLimit(entry, group.totalLimit, DefaultTotalLimit); break;
    case Creep: refusal = TakePercentage(entry, PercentField, group.creepShare); break;
    case FireSides: ExposeSides(group, ListFireSides(*MakeMember(), gravity).at(entry.index).code, gravity); break;
    case FireDuration:
      if (TakeQuantity(entry, {.atLeast = ShortestFireDuration, .atMost = gravity.MaxFireRating}, group.fireDuration))
        refusal = Format(LoadText(GroupText::LongestFireRating), gravity.MaxFireRating);
      break;
    case FireProtection:
      group.fireProtection =
          static_cast<BoardProtection>(ListFireProtections(*MakeMember(), gravity).at(entry.index).code);
      break;
    case Sheathing:
      group.sheathingThickness = ListSheathings(group.sheathingThickness, true).at(entry.index).code;
      break;
    case Bracing: group.floor.value().construction = static_cast<FloorConstruction>(entry.index); break;
    case Connection:
      group.sheathingAttachment = static_cast<PanelAttachment>(entry.index);
      group.composite.reset();  // composite action follows from the new connection of the sheathing
      break;
    default: return ReportUnknownControl(entry.control);
  }
  if (!refusal) GroupChanged();
  return refusal;
}
