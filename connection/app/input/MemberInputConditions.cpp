// Input of a member's position (end type, offset, slope) and of its service
// conditions (moisture, temperature, treatment).
#include <cmath>

#include "common/text/TypedSlope.h"
#include "connection/app/input/MemberInput.h"
#include "connection/app/input/MemberInputTexts.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace Form = MemberInputForm;
namespace Text = MemberInputText;

namespace {

// Returns the limits of a slope. The slope of a skewed member may also be negative.
QuantityField MakeSlopeField(bool skewed) {
  return {.atLeast = MemberLayout::LeastSlope,
          .atMost = skewed ? MemberLayout::GreatestSkew : MemberLayout::GreatestSlope};
}
const QuantityField FireFactorField{
    .style = {.precision = 2, .truncation = TRUNCATION_STYLE::KeepZeros}, .atLeast = 0.1f, .atMost = 2.0f};

// Older US files use these codes for wet service and wet fabrication.
constexpr int OlderWetService = 101, OlderWetFabrication = 103;

bool IsLength(float offset) {
  return offset != ConnectionItem::UnknownOffset && offset != ConnectionItem::ExtendedOffset;
}

std::optional<MoistureCondition> GetMoisture(int code) {
  if (IsUSA() && code == OlderWetService) code = ServiceCode::USWetService;
  if (IsUSA() && code == OlderWetFabrication) code = ServiceCode::USWetFabrication;
  MoistureCondition condition;
  return ReadServiceCode(code, condition) ? std::optional(condition) : std::nullopt;
}

ChoiceList ListFabrication(int o86Edition, int selected) {
  if (IsUSA()) return ListTexts({Text::USDry, Text::USWet}, selected);
  if (o86Edition >= 2014) return ListTexts({Text::DryAtFabrication, Text::Green}, selected);
  return ListTexts({Text::Seasoned, Text::Unseasoned}, selected);
}

ChoiceList ListInService(int selected) {
  return IsUSA() ? ListTexts({Text::USDry, Text::USWet}, selected)
                 : ListTexts({Text::CanadaDry, Text::CanadaWet}, selected);
}

}  // namespace

std::vector<JointMemberInput::EndType> JointMemberInput::ListEndTypes() const {
  using enum EndType;
  if (GetLayout().offsetList) return {Unknown, Overhang, Inset, Extended};
  if (GetLayout().overlapList) return {Unknown, Overlap};
  return {};
}

JointMemberInput::EndType JointMemberInput::GetEndType() const {
  const float offset = GetSelected().item.offset;
  if (offset == ConnectionItem::UnknownOffset) return EndType::Unknown;
  if (offset == ConnectionItem::ExtendedOffset) return EndType::Extended;
  if (GetLayout().overlapList) return EndType::Overlap;
  return offset < 0 || (offset == 0 && insetChosen_) ? EndType::Inset : EndType::Overhang;
}

// Describes the fields for the end type, the offset and the slope. If there is a list of end types,
// the chosen type determines the sign of the offset, so the offset is shown without it. Without
// such a list the user enters the sign too.
FieldStates JointMemberInput::DescribePosition() const {
  static constexpr int EndTypeTexts[] = {Text::Unknown, Text::Overhang, Text::Inset, Text::Extended, Text::Overlap};
  const ConnectionItem& item = GetSelected().item;
  ChoiceList endTypes;
  for (const EndType type : ListEndTypes())
    endTypes.Add(LoadText(EndTypeTexts[static_cast<int>(type)]), type == GetEndType());
  const bool listed = !endTypes.texts.empty();

  FieldState offset =
      ShowQuantity(Form::Offset, MakeSizeField(GetFormat()), listed ? std::abs(item.offset) : item.offset);
  if (!IsLength(item.offset))
    offset.text = listed ? "" : LoadText(GetEndType() == EndType::Unknown ? Text::Unknown : Text::NotApplicable);
  return {
      ShowChoices(Form::EndType, endTypes).EnabledIf(item.offsetApplies).ShownIf(listed),
      std::move(offset)
          .WithCaption(LoadText(GetLayout().overlapList ? Text::Overlap : Text::Offset))
          .EnabledIf(item.offsetApplies && (!listed || IsLength(item.offset))),
      ShowText(Form::Slope, MakeSlopeField(GetLayout().offsetList).Write(item.slopeAngle)).ShownIf(item.isSloped),
  };
}

Refusal JointMemberInput::ApplyPosition(const FieldEntry& entry) {
  ConnectionItem& item = GetSelected().item;
  if (entry.control == Form::Slope)
    return TakeQuantity(InDegrees(entry), MakeSlopeField(GetLayout().offsetList), item.slopeAngle);
  if (entry.control == Form::Offset) {
    float typed = 0;
    if (!Trim(entry.text).empty())
      if (Refusal refusal = TakeQuantity(entry, MakeSizeField(GetFormat()), typed)) return refusal;
    item.offset = GetLayout().offsetList && GetEndType() == EndType::Inset ? 0 - typed : typed;
    if (GetLayout().overlapList) item.offset = std::abs(typed);
  }
  if (entry.control == Form::EndType && entry.index >= 0) {
    const EndType type = ListEndTypes().at(entry.index);
    const float magnitude = IsLength(item.offset) ? std::abs(item.offset) : 0;
    insetChosen_ = type == EndType::Inset;
    item.offset = insetChosen_ ? 0 - magnitude : magnitude;
    if (type == EndType::Unknown) item.offset = ConnectionItem::UnknownOffset;
    if (type == EndType::Extended) item.offset = ConnectionItem::ExtendedOffset;
  }
  return {};
}

FieldStates JointMemberInput::DescribeConditions() const {
  const Joined joined = GetSelected();
  const CMaterial& material = joined.material;
  const bool wood = joined.IsWood();
  const std::optional<MoistureCondition> moisture = GetMoisture(material.serviceCode);
  const int temperature = design_.GetWorksheet().GetConnection(0)->temperatureClass;
  const bool treated = material.fireTreatmentFactor != CMaterial::NoFireTreatment;
  return {
      ShowControl(Form::MoistureGroup).EnabledIf(wood),
      ShowChoices(Form::InService, ListInService(moisture ? moisture->wetService : -1)).EnabledIf(wood),
      ShowChoices(Form::Fabrication,
                  ListFabrication(design_.GetSettings().o86Edition, moisture ? moisture->wetFabrication : -1))
          .EnabledIf(wood),
      ShowControl(Form::TemperatureGroup).ShownIf(IsUSA()),
      ShowChoices(Form::Temperature, ListTexts({Text::UpTo100F, Text::UpTo125F, Text::UpTo150F}, temperature))
          .EnabledIf(joined.kind != JoinedKind::Concrete)
          .ShownIf(IsUSA()),
      ShowControl(Form::TreatmentGroup)
          .WithCaption(LoadText(IsUSA() ? Text::FireRetardant : Text::Treatment))
          .EnabledIf(wood),
      ShowEditableChoices(Form::FireFactor, ListTexts({Text::NotActive}, treated ? -1 : 0),
                          treated ? FireFactorField.Write(material.fireTreatmentFactor) : "")
          .EnabledIf(wood),
      ShowCheck(Form::Incised, material.incised).EnabledIf(wood).ShownIf(IsCanada()),
  };
}

Refusal JointMemberInput::ApplyConditions(const FieldEntry& entry) {
  CMaterial& material = GetSelected().material;
  MoistureCondition moisture = GetMoisture(material.serviceCode).value_or(MoistureCondition());
  switch (entry.control) {
    case Form::InService:
    case Form::Fabrication:
      (entry.control == Form::InService ? moisture.wetService : moisture.wetFabrication) = entry.index == 1;
      material.serviceCode = GetServiceCode(moisture);
      break;
    case Form::Temperature: design_.GetWorksheet().GetConnection(0)->temperatureClass = entry.index; break;
    case Form::Incised: material.incised = entry.checked; break;
    case Form::FireFactor:
      if (entry.index < 0 && !Trim(entry.text).empty())
        return TakeQuantity(entry, FireFactorField, material.fireTreatmentFactor);
      material.fireTreatmentFactor = CMaterial::NoFireTreatment;
      break;
  }
  return {};
}

void JointMemberInput::RenewServiceCode(CMaterial& material) {
  if (const std::optional<MoistureCondition> moisture = GetMoisture(material.serviceCode))
    material.serviceCode = GetServiceCode(*moisture);
}
