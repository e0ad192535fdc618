// What a design group asks of its members beside their material: deflection, bracing, service, spacing, fire, floor.
#include "common/edition/Spacings.h"
#include "member/model/FireApplicability.h"
#include "memberapp/choices/InputRules.h"
#include "memberapp/concept/groups/GroupTexts.h"
#include "memberapp/concept/groups/GroupsDraft.h"

namespace {

using namespace GroupsForm;

constexpr float DefaultLiveLimit = 360, DefaultTotalLimit = 180;
const QuantityField RatioField{.style = {.precision = 0}, .atLeast = 0}, MinutesField{.style = {.precision = 0}},
    PercentField{.atLeast = 0, .atMost = 100}, TransferField{.atLeast = 0, .atMost = 999, .whole = true};

QuantityField GetGroupSpacingField() {
  return {.kind = Quantity::ShortLength,
          .style = {.fractions = FRACTION_FORMAT::Decimal},
          .atLeast = ToInternalLength(1, Imperial, Scale::Inch),
          .atMost = ToInternalLength(20, Imperial, Scale::Foot)};
}

bool StandsUpright(const DesignGroupRecord& group) {
  return GetPlanItemKind(group.kind) == PlanItemKind::Column || GetPlanItemKind(group.kind) == PlanItemKind::Wall;
}

float DesignGroupRecord::*GetSupportField(const DesignGroupRecord& group, int control) {
  if (StandsUpright(group))
    return control == FirstSupported ? &DesignGroupRecord::supportB : &DesignGroupRecord::supportD;
  return control == FirstSupported ? &DesignGroupRecord::supportTop : &DesignGroupRecord::supportBottom;
}

FieldState ShowSupport(const DesignGroupRecord& group, int control) {
  const bool first = control == FirstSupported;
  const int caption = StandsUpright(group) ? (first ? GroupText::SupportedB : GroupText::SupportedD)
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

Refusal TakeLimit(const FieldEntry& entry, float& limit, float otherwise) {
  const Refusal refusal = TakeQuantity(entry, RatioField, limit);
  if (limit == 0) limit = otherwise;
  return refusal;
}

std::vector<CodedText> ListFireSides(const WMember& member, const WGravityDesignSettings& gravity) {
  std::vector<CodedText> lines;
  for (const int sides :
       GetFireExposureChoices(member.data.usage, member.GetMaterialType(), member.GetProductCode(), gravity.FireMethod))
    if (sides <= 1 || !IsPanelGroup(member.data.usage)) lines.push_back({sides, Format("%d", sides)});
  return lines;
}

std::vector<CodedText> ListFireProtections(const WMember& member, const WGravityDesignSettings& gravity) {
  using enum BoardProtection;
  std::vector<BoardProtection> boards{None, OneThin, OneThick, TwoThick};
  if (IsCanada() && member.IsCLT() && gravity.FireMethod == 0)
    boards = {None, OneThin, OneThick, TwoThin, TwoThick};
  else if (IsUSA() || member.IsCLT())
    boards = {None, OneThick, TwoThick};
  else if (member.IsGlulamSlab() && !IsFireDesignApplicable(member, gravity))
    boards = {None, OneThin};
  std::vector<CodedText> lines;
  for (const BoardProtection kind : boards) lines.push_back({static_cast<int>(kind), GetProtectionLine(kind)});
  return lines;
}

// Places in WSSheathing::Thicknesses.
std::vector<CodedText> ListSheathings() {
  if (IsMetric()) return {{1, "<15.5 mm (no design)"}, {3, "15.5 mm"}, {5, "18.5 mm"}};
  return {{1, "<5/8 in (no design)"}, {3, "5/8 in"}, {5, "23/32 in"}};
}

void ExposeSides(DesignGroupRecord& group, int sides, const WGravityDesignSettings& gravity) {
  group.fireExposure = sides;
  if (sides == 0 || group.fireDuration <= 0) group.fireDuration = sides == 0 ? 0 : gravity.FireRating;
  if (sides == 0) group.fireProtection = BoardProtection::None;
}

}  // namespace

bool GroupsDraft::OffersFireDesign(const WMember& member) const {
  return !IsUsedInFraming(member) && !GetGroup().builtUp &&
         (IsFireDesignApplicable(member, settings.gravity) || IsFireCheckable(member, settings.gravity));
}

void GroupsDraft::ResetFireFields(const WMember& member) {
  ExposeSides(GetGroup(), 0, settings.gravity);
  if (OffersFireDesign(member) && settings.gravity.FireRatingCheck)
    ExposeSides(GetGroup(), GetGroup().kind == Usage::Beam ? 3 : 4, settings.gravity);
}

FieldStates GroupsDraft::DescribeFire(const WMember& member) const {
  const DesignGroupRecord& group = GetGroup();
  const bool offered = (OffersFireDesign(member) || group.fireExposure > 0) && settings.gravity.FireRatingCheck;
  const bool exposed = offered && group.fireExposure > 0;
  return {
      ShowControl(Fire).ShownIf(!IsUsedInFraming(member)),
      ShowCodes(FireSides, ListFireSides(member, settings.gravity), group.fireExposure).EnabledIf(offered),
      ShowQuantity(FireDuration, MinutesField, exposed ? group.fireDuration : 0).WithUnit("min.").EnabledIf(exposed),
      ShowCodes(FireProtection, ListFireProtections(member, settings.gravity), static_cast<int>(group.fireProtection))
          .EnabledIf(exposed)};
}

// Canadian floors: three lists in the editions with I-joist data, and the dialog of a joist's details.
FieldStates GroupsDraft::DescribeFloor(const WMember& member) const {
  const DesignGroupRecord& group = GetGroup();
  const bool floor = group.floor.has_value(), byLists = GetCustomer().ijoistDesign;
  const bool vibrates =
      IsCanada() && settings.gravity.GetVibrationCheck(group.kind, member.GetMaterialType(), member.GetProductCode());
  return {ShowControl(Vibration).ShownIf(floor && byLists),
          ShowCodes(Sheathing, ListSheathings(), group.sheathingThickness),
          ShowLines(Bracing, {"Strapping", "Bridging", "Strapping & bridging"},
                    floor ? static_cast<int>(group.floor->construction) : -1),
          ShowLines(Connection, {"Nailed or screwed", "Nailed/screwed and glued"},
                    static_cast<int>(group.sheathingAttachment)),
          ShowControl(FloorDetails)
              .WithCaption(LoadText(!group.iJoist ? GroupText::VibrationData
                                    : vibrates    ? GroupText::IJoistVibrationData
                                                  : GroupText::IJoistData))
              .ShownIf(floor || group.iJoist),
          ShowQuantity(Creep, PercentField, group.creepShare)
              .ShownIf(IsCanada() && !StandsUpright(group) && member.IsCLT() &&
                       member.IsMaterialOptionOn(settings.gravity))};
}

void GroupsDraft::TakeFloor(const WMember& joist) {
  const WJoistData& floor = joist.joist.value();
  DesignGroupRecord& group = GetGroup();
  group.sheathingKind = floor.sheathing.kind;
  group.sheathingThickness = floor.sheathing.thicknessIndex;
  group.sheathingAttachment = floor.sheathing.attachment;
  if (group.floor) group.floor->construction = floor.floorConstruction;
  group.topping = floor.floorTopping;
  group.overlayKind = floor.overlayKind;
  group.overlayThickness = floor.overlayThicknessIndex;
  group.panelWidth = floor.panelWidth;
  group.toppingThickness = floor.toppingThickness;
  group.lateralBracing = floor.lateralBracing;
  group.gypsumCeiling = floor.gypsumCeiling;
  group.multiSpanFixity = floor.multiSpanFixity;
  GroupChanged();
}

void GroupsDraft::TakeIJoist(const WIJoist& joist) {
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
  if (joist.header || !joist.loadSharing)
    group.loadSharing = joist.header ? LoadSharing::JoistHeader : LoadSharing::None;
  else if (group.loadSharing != LoadSharing::Case2)
    group.loadSharing = LoadSharing::Case1;
  GroupChanged();
}

FieldStates GroupsDraft::DescribeCriteria() const {
  using enum MaterialType;
  const DesignGroupRecord& group = GetGroup();
  const std::unique_ptr<WMember> member = MakeMember();
  const bool joists = GetPlanItemKind(group.kind) == PlanItemKind::JoistArea;
  FieldState sharing = ShowCheck(ProductForm::LoadSharing, group.loadSharing != LoadSharing::None);
  if (IsUSA()) sharing.caption = LoadText(GroupText::Repetitive);
  FieldStates fields{ShowGroupSpacing(group, *member),
                     ShowQuantity(LoadTransfer, TransferField, static_cast<float>(group.loadTransfer))
                         .ShownIf(group.kind == Usage::Beam),
                     ShowLines(ProductForm::PanelOrientation, {"Longitudinal axis", "Transverse axis"},
                               static_cast<int>(group.panelOrientation))
                         .EnabledIf(member->IsCLT())
                         .ShownIf(IsPanelGroup(group.kind)),
                     ShowControl(Deflection).ShownIf(!StandsUpright(group)),
                     ShowQuantity(LiveLimit, RatioField, group.liveLimit),
                     ShowQuantity(TotalLimit, RatioField, group.totalLimit),
                     ShowSupport(group, FirstSupported),
                     ShowSupport(group, SecondSupported),
                     ShowCheck(DryService, group.dryService).EnabledIf(!HasMaterial(*member, {SCL, CLT, IJoist})),
                     std::move(sharing).EnabledIf(joists && !HasMaterial(*member, {CLT, IJoist}))};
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
    case ProductForm::Spacing: refusal = TakeQuantity(entry, GetGroupSpacingField(), group.spacing); break;
    case ProductForm::PanelOrientation: group.panelOrientation = static_cast<PanelOrientation>(entry.index); break;
    case LoadTransfer: refusal = TakeQuantity(entry, TransferField, group.loadTransfer); break;
    case LiveLimit: refusal = TakeLimit(entry, group.liveLimit, DefaultLiveLimit); break;
    case TotalLimit: refusal = TakeLimit(entry, group.totalLimit, DefaultTotalLimit); break;
    case Creep: refusal = TakeQuantity(entry, PercentField, group.creepShare); break;
    case FireSides: ExposeSides(group, ListFireSides(*MakeMember(), gravity).at(entry.index).code, gravity); break;
    case FireDuration:
      if (TakeQuantity(entry, {.above = 0, .atMost = gravity.MaxFireRating}, group.fireDuration))
        refusal = Format(LoadText(GroupText::LongestFireRating), gravity.MaxFireRating);
      break;
    case FireProtection:
      group.fireProtection =
          static_cast<BoardProtection>(ListFireProtections(*MakeMember(), gravity).at(entry.index).code);
      break;
    case Sheathing: group.sheathingThickness = ListSheathings().at(entry.index).code; break;
    case Bracing: group.floor.value().construction = static_cast<FloorConstruction>(entry.index); break;
    case Connection: group.sheathingAttachment = static_cast<PanelAttachment>(entry.index); break;
    default: return {};
  }
  if (!refusal) GroupChanged();
  return refusal;
}
