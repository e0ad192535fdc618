// The service conditions and treatments that determine a member's modification factors.
#include <algorithm>
#include <cmath>

#include "common/edition/EditionTraits.h"
#include "common/text/UnknownControl.h"
#include "member/model/wmember/MemberLimits.h"
#include "memberapp/choices/InputLimits.h"
#include "memberapp/choices/InputRules.h"
#include "memberapp/choices/floors/EditionFloors.h"
#include "memberapp/choices/loads/LoadInput.h"

namespace {

enum ServiceText : int {
  Untreated = 1120,
  Preservative = 1121,
  FireRetardantTreated = 1122,
  Wet = 1125,
  Dry = 1126,
  BadIncisingFactor = 1620,
  BadFireRetardantFactor = 7102
};

const QuantityField Factor{.style = {.truncation = TRUNCATION_STYLE::KeepZeros}};

bool HasTemperatureInput(const WMember& member) {
  return !(member.IsCLT() && member.IsSlab()) &&
         !(EditionHas(EditionTrait::NoTemperatureOfSCL) && HasMaterial(member, {MaterialType::SCL}));
}

bool IsFireRetardant(const WMemberData& data) {
  if (!AreEqual(data.fireRetardantFactor, 1) && data.fireRetardantFactor > 0) return true;
  return IsUSA() ? data.useFireRetardantFactor : data.treatment == Treatment::FireRetardant;
}

FieldState ShowFactor(int control, float factor, bool applies) {
  return ShowText(control, applies ? Factor.Write(factor) : "").EnabledIf(applies);
}

// Describes the fields for service conditions and treatments. A member may have a value that its material doesn't
// allow, from a file or an XML request. The user can then still reset this value.
FieldStates DescribeService(const MemberInput& input) {
  using namespace ServiceForm;
  const WMember& member = input.GetMember();
  const WMemberData& data = member.data;
  const bool us = IsUSA(), dry = data.dryService[0], retardant = IsFireRetardant(data);
  const bool editsFactors = GetEdition().editsTreatmentFactors;
  const bool hasGroup = !(EditionHas(EditionTrait::FixedConditions) && member.beam && us);
  const char* factors =
      EditionHas(EditionTrait::LongCaptions) ? "Modification factor parameters" : "Modification factors";
  return {
      ShowControl(Group).WithCaption(us ? "Service conditions" : factors).ShownIf(hasGroup),
      ShowLines(Moisture, {LoadText(Wet), LoadText(Dry)}, dry)
          .WithCaption(us ? "Moisture" : "Service conditions")
          .EnabledIf(CanBeWet(member) || !dry)
          .ShownIf(hasGroup),
      ShowLines(Temperature, {"T<=100F", "100F<T<=125F", "125F<T<=150F"}, static_cast<int>(data.temperature))
          .EnabledIf(HasTemperatureInput(member) || data.temperature != ServiceTemperature::UpTo100F)
          .ShownIf(us && hasGroup),
      ShowLines(ServiceForm::Treatment, {LoadText(Untreated), LoadText(Preservative), LoadText(FireRetardantTreated)},
                static_cast<int>(data.treatment))
          .EnabledIf(CanBeTreated(member) || data.treatment != ::Treatment::None)
          .ShownIf(!us && !HasIJoistLayout(member)),
      ShowFactor(TreatmentFactor, data.fireRetardantFactor, retardant).ShownIf(!us && !HasIJoistLayout(member)),
      ShowControl(TreatmentGroup).ShownIf(us && hasGroup),
      ShowCheck(FireRetardant, retardant)
          .EnabledIf((CanBeTreated(member) && editsFactors) || retardant)
          .ShownIf(us && hasGroup),
      ShowControl(FactorLabel).EnabledIf(retardant),
      ShowFactor(FireRetardantFactor, data.fireRetardantFactor, retardant).ShownIf(us && hasGroup),
      ShowCheck(Incising, data.incised).EnabledIf(CanBeIncised(member) || data.incised).ShownIf(us && hasGroup),
      ShowControl(ModulusLabel).EnabledIf(data.incised),
      ShowFactor(IncisingModulus, data.incisingFactorMOE, data.incised).EnabledIf(editsFactors).ShownIf(us && hasGroup),
      ShowControl(StrengthLabel).EnabledIf(data.incised),
      ShowFactor(IncisingStrength, data.incisingFactorStrength, data.incised)
          .EnabledIf(editsFactors)
          .ShownIf(us && hasGroup)};
}

Refusal TakeFactor(const FieldEntry& entry, int refusal, float& factor) {
  const float typed = std::fabs(Factor.Read(entry.text).value);
  if (typed == 0 || !MemberLimits::StrengthReduction.Admits(typed)) return LoadText(refusal);
  factor = typed;
  return {};
}

// Sets the creep factor to the usual one, or to the one that the user typed if that is greater. A smaller typed factor
// is remembered, and applies again when the usual factor is below it.
void RenewCreepFactor(MemberInput& input, float formerUsual) {
  // True if total deflection is creep alone, without the immediate deflection, as in note d of IBC table 1604.3. The
  // factor for that is fixed, so a typed one is forgotten.
  const bool disregardImmediate = input.settings.analysis.IBCDeflection;
  const float usual = GetUsualCreepFactor(input.GetMember(), disregardImmediate);
  float &creep = input.settings.gravity.TotalDeflectionFactor, &typed = input.selection.typedCreep;
  if (disregardImmediate)
    typed = 0;
  else if (!AreEqual(creep, formerUsual))
    typed = creep;
  creep = std::max(typed, usual);
}

// Sets dry or wet service, and the creep factor for it. A factor of 1 stays,
// since it means that the user wants no creep.
void SetDryService(MemberInput& input, bool dry) {
  WMember& member = input.GetMember();
  const bool disregardImmediate = input.settings.analysis.IBCDeflection;
  const float formerUsual = GetUsualCreepFactor(member, disregardImmediate);
  if (std::exchange(member.data.dryService[0], dry) == dry) return;
  if (disregardImmediate || !AreEqual(input.settings.gravity.TotalDeflectionFactor, 1))
    RenewCreepFactor(input, formerUsual);
}

void SetFireRetardant(MemberInput& input, bool treated, int factorControl) {
  if (treated)
    input.nextControl = factorControl;
  else
    input.GetMember().data.fireRetardantFactor = 1;
}

Refusal ApplyService(MemberInput& input, const FieldEntry& entry) {
  WMemberData& data = input.GetMember().data;
  switch (entry.control) {
    case ServiceForm::Moisture: SetDryService(input, entry.index == 1); return {};
    case ServiceForm::Temperature:
      data.temperature = static_cast<ServiceTemperature>(entry.index);
      input.settings.gravity.TemperatureFactor = entry.index;
      return {};
    case ServiceForm::Treatment:
      data.treatment = static_cast<Treatment>(entry.index);
      SetFireRetardant(input, data.treatment == Treatment::FireRetardant, ServiceForm::TreatmentFactor);
      return {};
    case ServiceForm::FireRetardant:
      data.useFireRetardantFactor = entry.checked;
      SetFireRetardant(input, entry.checked, ServiceForm::FireRetardantFactor);
      return {};
    case ServiceForm::Incising: data.incised = entry.checked; return {};
    case ServiceForm::IncisingModulus: return TakeFactor(entry, BadIncisingFactor, data.incisingFactorMOE);
    case ServiceForm::IncisingStrength: return TakeFactor(entry, BadIncisingFactor, data.incisingFactorStrength);
    case ServiceForm::TreatmentFactor:
    case ServiceForm::FireRetardantFactor: return TakeFactor(entry, BadFireRetardantFactor, data.fireRetardantFactor);
    default: return ReportUnknownControl(entry.control);
  }
}

void TellOfResetConditions(MemberInput& input) {
  const WMember& member = input.GetMember();
  if (!CanBeWet(member) && !member.data.dryService[0]) TellReset(input, "wet service");
  if (!CanBeTreated(member) && (member.data.treatment != Treatment::None || IsFireRetardant(member.data)))
    TellReset(input, "the treatment of the wood");
  if (!CanBeIncised(member) && member.data.incised) TellReset(input, "incising");
}

// Sets the creep factor after a change to or from panels of cross-laminated timber, whose usual factor is 2. In
// Canada and in some editions other members start with a factor of 1, which means no creep. If the user typed a
// factor above 2, the next panel gets it again.
void FollowPanel(MemberInput& input, bool wasDry) {
  constexpr float ofPanels = 2;
  const bool isPanel = input.GetMember().IsCLT(), wasPanel = input.previousMaterial == MaterialType::CLT;
  if (!isPanel && !wasPanel) return;
  const bool othersHaveNone = IsCanada() || EditionHas(EditionTrait::NoCreepAtFirst);
  const float ofOthers = othersHaveNone ? 1 : wasDry ? 1.5f : 2;
  if (isPanel || !othersHaveNone || input.settings.analysis.IBCDeflection)
    return RenewCreepFactor(input, wasPanel ? ofPanels : ofOthers);
  float& creep = input.settings.gravity.TotalDeflectionFactor;
  if (creep > ofPanels) input.selection.typedCreep = creep;
  creep = 1;
}

void FollowService(MemberInput& input) {
  WMember& member = input.GetMember();
  WMemberData& data = member.data;
  if (!input.HasChanged(MemberChange::Material)) return;
  TellOfResetConditions(input);
  const bool wasDry = data.dryService[0];
  if (!CanBeWet(member)) SetDryService(input, true);
  if (!CanBeIncised(member)) data.incised = false;
  if (!CanBeTreated(member)) {
    data.treatment = Treatment::None;
    data.useFireRetardantFactor = false;
    data.fireRetardantFactor = 1;
  }
  FollowPanel(input, wasDry);
}

}  // namespace

bool CanBeWet(const WMember& member) {
  using enum MaterialType;
  return !HasMaterial(member, {IJoist, Steel, CLT, SCL}) && !member.IsGlulamSlab();
}

bool CanBeTreated(const WMember& member) {
  if (HasMaterial(member, {MaterialType::IJoist})) return IsUSA() && !GetEdition().noTreatedIJoists;
  return CanBeWet(member) && !member.IsSlab();
}

bool CanBeIncised(const WMember& member) {
  return IsUSA() && HasMaterial(member, {MaterialType::Sawn, MaterialType::MSR}) &&
         !EditionHas(EditionTrait::FixedConditions);
}

const InputSubject ServiceInput{DescribeService, ApplyService, FollowService};
