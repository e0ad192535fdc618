// The membrane that protects a Canadian wall, floor or roof from fire.
#include <algorithm>

#include "member/texts/FireChoices.h"
#include "memberapp/choices/InputRules.h"

namespace {

constexpr int MembraneRemovedText = 27118;

struct MembraneList {
  int control;
  std::vector<CodedText> (*lines)(const WMember&);
  int (*get)(const WFireDesign&);
  void (*set)(WFireDesign&, int code);
  bool MembraneControls::*applies;  // switch that enables this list; null: always enabled
};

template <auto Field>
constexpr MembraneList ListOf(int control, std::vector<CodedText> (*lines)(const WMember&),
                              bool MembraneControls::*applies) {
  return {control, lines, [](const WFireDesign& fire) { return static_cast<int>(fire.*Field); },
          [](WFireDesign& fire, int code) {
            fire.*Field = static_cast<std::remove_reference_t<decltype(fire.*Field)>>(code);
          },
          applies};
}

constexpr MembraneList Lists[] = {
    ListOf<&WFireDesign::membrane>(MembraneForm::Sheathing, GetMembraneChoices, nullptr),
    ListOf<&WFireDesign::membraneThickness>(MembraneForm::Thickness, GetThicknessChoices, &MembraneControls::thickness),
    ListOf<&WFireDesign::insulation>(MembraneForm::Insulation, GetInsulationChoices, &MembraneControls::insulation),
    ListOf<&WFireDesign::membranePlies>(MembraneForm::Plies, GetPliesChoices, &MembraneControls::plies),
    ListOf<&WFireDesign::lath>(MembraneForm::Lath, GetLathChoices, &MembraneControls::plaster),
    ListOf<&WFireDesign::plasterFinish>(MembraneForm::Finish, GetFinishChoices, &MembraneControls::plaster),
    ListOf<&WFireDesign::channelSpacing>(MembraneForm::Channels, GetChannelChoices, &MembraneControls::channels)};

constexpr struct MembraneCheck {
  int control;
  bool WFireDesign::*field;
  bool MembraneControls::*applies;
  bool ofWalls;
} Checks[] = {{MembraneForm::Topping, &WFireDesign::concreteTopping, &MembraneControls::topping, false},
              {MembraneForm::WireMesh, &WFireDesign::wireMesh, &MembraneControls::reinforcement, false},
              {MembraneForm::LathStrips, &WFireDesign::metalLathStrips, &MembraneControls::reinforcement, false},
              {MembraneForm::ExteriorWall, &WFireDesign::exteriorWall, &MembraneControls::wallChecks, true},
              {MembraneForm::NonLoadBearing, &WFireDesign::nonLoadBearingWall, &MembraneControls::wallChecks, true}};

// Describes the fields for the membrane. Choices that don't fit the membrane are disabled instead of
// hidden, so that nothing in the form moves.
FieldStates DescribeMembraneInput(const MemberInput& input) {
  const WMember& member = input.GetMember();
  const WFireDesign& fire = member.data.fireDesign;
  const bool shown = HasMembraneFireDesign(member), enabled = input.settings.gravity.FireRatingCheck;
  MembraneControls controls = GetMembraneControls(member);
  if (member.data.usage != Usage::FloorJoist) controls.topping = false;
  FieldStates fields{ShowControl(MembraneForm::Group).EnabledIf(enabled).ShownIf(shown)};
  for (const MembraneList& list : Lists) {
    const bool applies = shown && (!list.applies || controls.*list.applies);
    const std::vector<CodedText> lines = applies ? list.lines(member) : std::vector<CodedText>();
    const bool waitsForLath = list.control == MembraneForm::Finish && fire.lath == MembraneLath::Unknown;
    FieldState field = ShowCodes(list.control, lines, list.get(fire));
    if (list.control == MembraneForm::Thickness || list.control == MembraneForm::Channels)
      field.unit = PositiveSize.GetUnit();
    fields.push_back(std::move(field).EnabledIf(enabled && lines.size() > 1 && !waitsForLath).ShownIf(shown));
  }
  for (const MembraneCheck& check : Checks)
    fields.push_back(ShowCheck(check.control, fire.*check.field)
                         .EnabledIf(enabled && controls.*check.applies)
                         .ShownIf(shown && check.ofWalls == member.IsWallStud()));
  return fields;
}

Refusal ApplyMembrane(MemberInput& input, const FieldEntry& entry) {
  WMember& member = input.GetMember();
  WFireDesign& fire = member.data.fireDesign;
  for (const MembraneList& list : Lists)
    if (list.control == entry.control) list.set(fire, list.lines(member).at(entry.index).code);
  for (const MembraneCheck& check : Checks)
    if (check.control == entry.control) fire.*check.field = entry.checked;
  if (entry.control == MembraneForm::ExteriorWall) fire.insulation = CavityInsulation::Unknown;
  if (fire.membrane == FireMembrane::None) fire.exteriorWall = fire.nonLoadBearingWall = false;
  if (fire.requiredMinutes <= 0) fire.requiredMinutes = WFireDesign().requiredMinutes;
  const bool hadMembrane = fire.membrane != FireMembrane::None;
  UpdateMembraneChoices(member);
  if (hadMembrane && fire.membrane == FireMembrane::None) input.Tell(LoadText(MembraneRemovedText));
  return {};
}

void FollowMembrane(MemberInput& input) {
  WMember& member = input.GetMember();
  WFireDesign& fire = member.data.fireDesign;
  if (fire.membrane == FireMembrane::None ||
      (!input.HasChanged(MemberChange::Material) && !input.HasChanged(MemberChange::Loads)))
    return;
  if (member.data.usage != Usage::FloorJoist) fire.concreteTopping = false;
  UpdateMembraneChoices(member);
  if (fire.membrane != FireMembrane::None) return;
  fire.exteriorWall = fire.nonLoadBearingWall = false;
  input.Tell(LoadText(MembraneRemovedText));
}

}  // namespace

const InputSubject MembraneInput{DescribeMembraneInput, ApplyMembrane, FollowMembrane};
