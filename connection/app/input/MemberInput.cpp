#include "connection/app/input/MemberInput.h"

#include <algorithm>

#include "common/units/UnitConversion.h"
#include "connection/app/input/MemberInputTexts.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace Form = MemberInputForm;

namespace {

constexpr int LongestName = 255;

int GetDefaultNameText(const std::vector<MemberShape>& shapes, int member) {
  switch (shapes[member].kind) {
    case JoinedKind::Column: return MemberInputText::Column;
    case JoinedKind::Beam:
      if (shapes.front().kind != JoinedKind::Beam) return MemberInputText::Beam;
      return member == 0 ? MemberInputText::Girder : MemberInputText::Purlin;
    case JoinedKind::Joist: return MemberInputText::Joist;
    case JoinedKind::WoodMain: return MemberInputText::Main;
    case JoinedKind::WoodSide: return MemberInputText::Side;
    case JoinedKind::SteelSide: return MemberInputText::SidePlate;
    case JoinedKind::Ledger: return MemberInputText::LedgerBoard;
    case JoinedKind::Concrete: break;
  }
  return MemberInputText::Concrete;
}

}  // namespace

ChoiceList ListTexts(std::initializer_list<int> texts, int selected) {
  ChoiceList list;
  for (const int text : texts) list.Add(LoadText(text), std::ssize(list.texts) == selected);
  return list;
}

JointMemberInput::JointMemberInput(ConnectionDesign& design) : design_(design) {
  for (int member = 0; member < std::ssize(GetLayout().shapes); ++member) SetDefaults(GetJoined(member));
  SaveInput();
}

JointMemberInput::Joined JointMemberInput::GetJoined(int index) const {
  CWorksheet& worksheet = design_.GetWorksheet();
  CMember& member = *worksheet.GetMember(index);
  return {index,           GetLayout().shapes[index].kind, member,
          member.material, *member.GetPointLoad(),         *worksheet.GetConnection(0)->GetItem(index)};
}

// True if there is a member to edit. There may be none: some topologies have no members, and the selected member may
// be gone after another topology was chosen.
bool JointMemberInput::HasMember() const {
  return design_.GetConnector() && design_.GetWorksheet().GetMember(selectedMember_);
}

void JointMemberInput::SetDefaults(const Joined& joined) {
  CMaterial& material = joined.material;
  const bool isNew = joined.member.caption.empty() && material.materialName.empty();
  if (joined.member.caption.empty())
    joined.member.caption = LoadText(GetDefaultNameText(GetLayout().shapes, joined.index));
  if (isNew) {
    material.serviceCode = GetServiceCode({});
    SetDefaultDurations(joined);
  }
  RenewServiceCode(material);
  if (joined.kind == JoinedKind::SteelSide && material.depth == 0)
    material.depth = InchesToMillimetres(GetGaugeThickness(design_.GetSettings().defaultGauge));
  const std::vector<DatabaseListEntry> materials = ListMaterials(joined);
  if (material.materialName.empty() && !materials.empty()) ChooseMaterial(material, materials.front());
}

void JointMemberInput::SelectMember(int member) {
  if (member < 0 || member >= std::ssize(GetLayout().shapes)) return;
  selectedMember_ = member;
  insetChosen_ = false;
}

FieldStates JointMemberInput::Describe() const {
  if (!HasMember()) return {};
  ForgetChangedDatabases();
  FieldStates fields{ShowText(Form::Name, GetSelected().member.caption)};
  for (const FieldStates& more :
       {DescribeMaterial(), DescribeSizes(), DescribePosition(), DescribeConditions(), DescribeLoads()})
    fields.insert(fields.end(), more.begin(), more.end());
  return fields;
}

Refusal JointMemberInput::Apply(const FieldEntry& entry) {
  if (!HasMember()) return {};
  const Joined joined = GetSelected();
  if (entry.control == Form::Name) {
    if (Refusal refusal = TakeText(entry, joined.member.caption, LongestName)) return refusal;
    if (Trim(joined.member.caption).empty())
      joined.member.caption = LoadText(GetDefaultNameText(GetLayout().shapes, joined.index));
  }
  // All of these functions are called, whichever control has changed: each of them
  // reacts only to the controls of its own topic.
  for (const auto apply : {&JointMemberInput::ApplyMaterial, &JointMemberInput::ApplyPosition,
                           &JointMemberInput::ApplyConditions, &JointMemberInput::ApplyLoads})
    if (Refusal refusal = (this->*apply)(entry)) return refusal;
  CopyToSecondaryMembers();
  SaveInput();
  return {};
}

void JointMemberInput::CopyToSecondaryMembers() {
  if (selectedMember_ < GetLayout().mainMemberCount) return;
  const Joined from = GetSelected();
  for (int member = GetLayout().mainMemberCount; member < std::ssize(GetLayout().shapes); ++member) {
    const Joined to = GetJoined(member);
    to.member.caption = from.member.caption;
    to.material = from.material;
    to.load = from.load;
    to.item = from.item;
  }
}

void JointMemberInput::SaveInput() {
  RemoveWithdrawal();
  std::vector<uint8_t> memberFlags;
  bool hasLoad = false;
  for (int member = 0; member < std::ssize(GetLayout().shapes); ++member) {
    const Joined joined = GetJoined(member);
    UpdateSizeTexts(joined);
    memberFlags.push_back(!ValidateInput(member));
    hasLoad |= member < 2 && (joined.load.force1 != 0 || joined.load.force2 != 0);
  }
  ConnectorMessage missing;
  if (const std::optional<MissingInput> first = FindMissingInput())
    missing.headline = LoadText(first->member == 0 ? MemberInputText::MainIncomplete : MemberInputText::SideIncomplete);
  else if (!hasLoad)
    missing.headline = LoadText(MemberInputText::NoValidLoad);
  design_.SetInputState(std::move(memberFlags), std::move(missing));
}

std::optional<MissingInput> JointMemberInput::FindMissingInput() const {
  for (int member = 0; member < std::ssize(GetLayout().shapes); ++member)
    if (const std::optional<MissingInput> missing = ValidateInput(member)) return missing;
  return std::nullopt;
}

std::optional<MissingInput> JointMemberInput::ValidateInput(int member) const {
  const Joined joined = GetJoined(member);
  if (joined.kind != JoinedKind::Concrete && joined.material.width <= 0) return MissingInput{member, Form::Breadth};
  if (joined.material.depth <= 0) return MissingInput{member, Form::Depth};
  if (!HasValidLoad(joined)) return MissingInput{member, Form::Force2, MemberInputText::LoadMissing};
  if (HasPlyOption(joined.material) && joined.material.plies < 1)
    return MissingInput{member, Form::Plies, MemberInputText::PliesMissing};
  return std::nullopt;
}

int JointMemberInput::GetPrompt(int control) const {
  if (!HasMember()) return 0;
  const MemberLayout& layout = GetLayout();
  const bool steel = GetSelected().kind == JoinedKind::SteelSide;
  using namespace MemberInputPrompt;
  switch (control) {
    case Form::Material: return Material;
    case Form::Species: return Species;
    case Form::Grade: return Grade;
    case Form::Breadth: return steel ? PlateWidth : Breadth;
    case Form::Depth: return steel ? PlateThickness : Depth;
    case Form::Plies: return Plies;
    case Form::EndType: return EndTypes;
    case Form::Offset: return layout.overlapList ? Overlap : layout.offsetList ? Protrusion : TopOffset;
    case Form::Slope: return layout.offsetList ? Skew : Slope;
    case Form::InService: return IsCanada() ? CanadaInService : USInService;
    case Form::Fabrication: return Fabrication;
    case Form::Temperature: return Temperature;
    case Form::FireFactor: return FireFactor;
    case Form::Duration1: return Duration1;
    case Form::Duration2: return Duration2;
    case Form::Force1:
    case Form::Force2: return GetForcePrompt(control);
    default: return 0;
  }
}
