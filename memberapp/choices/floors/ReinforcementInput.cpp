#include "memberapp/choices/floors/ReinforcementInput.h"

#include <algorithm>

#include "common/text/UnknownControl.h"
#include "common/units/Lengths.h"
#include "member/checks/ijoist/reinforcement/ReinforcementPlaces.h"
#include "member/checks/ijoist/reinforcement/ReinforcementStrength.h"
#include "memberapp/choices/InputRules.h"
#include "memberapp/choices/PanelChoices.h"
#include "memberapp/choices/floors/EditionFloors.h"
#include "memberapp/choices/floors/FloorControls.h"

namespace {

using Kind = ReinforcementKind;

enum ReinforcementText : int { NotReinforceable = 27216, NotReinforced = 27217, IfNeeded = 27218, NoStrengths = 7284 };
// With this value of CustomerOptions::cantileverRuleSet, a reinforcement that is too short in the back span is
// lengthened after each entry. With other values, it is only lengthened after a change of its material.
constexpr int LeastBackSpanRules = 7;

// --- the dialog for the reinforcement of a joist ---

int GetCutoffLine() {
  return static_cast<int>(FillPanelTypeList(0).texts.size());
}

int GetMaterialLine(const WReinforcement& reinforcement) {
  return reinforcement.iJoistCutoff ? GetCutoffLine() : std::clamp(reinforcement.panel.kind, 0, GetCutoffLine() - 1);
}

// Returns which sides of the joist this reinforcement covers: None, PanelSidesUnknown, PanelOneSide or PanelTwoSides.
Kind GetSides(Kind kind) {
  if (kind == Kind::PanelTwoSides24) return Kind::PanelTwoSides;
  return kind > Kind::PanelTwoSides ? Kind::PanelOneSide : kind;
}

std::vector<float> ListNailSpacings() {
  std::vector<float> spacings = IsMetric() ? std::vector<float>{50, 75, 100, 150} : std::vector<float>{2, 3, 4, 6};
  for (float& spacing : spacings) spacing = ToInternalLength(spacing, DisplayUnitSystem, 1);
  return spacings;
}

float GetNearestNailSpacing(float spacing) {
  return std::ranges::min(ListNailSpacings(), {}, [&](float each) { return std::abs(each - spacing); });
}

FieldState ShowNailSpacing(float spacing) {
  ChoiceList list;
  for (const float each : ListNailSpacings())
    list.Add(Format("%.0f", FromInternalLength(each, DisplayUnitSystem, 1)), each == GetNearestNailSpacing(spacing));
  return ShowChoices(ReinforcementForm::NailSpacing, std::move(list)).WithUnit(PositiveSize.GetUnit());
}

QuantityField GetNailField() {
  return {.kind = Quantity::ShortLength,
          .style = {.precision = IsMetric() ? 2 : 3, .fractions = FRACTION_FORMAT::Decimal},
          .above = 0,
          .atMost = Inches(0.375f)};
}

// Changes the material, and takes the nearest thickness in which it is made.
void ChangeMaterial(WReinforcement& reinforcement, int line) {
  WSSheathing& panel = reinforcement.panel;
  reinforcement.iJoistCutoff = line == GetCutoffLine();
  panel.kind = line;
  const std::vector<int> made = GetPanelThicknesses(line);
  const auto distance = [&](int index) { return std::abs(WSSheathing::GetStandardThickness(index) - panel.thickness); };
  panel.SetThicknessIndex(made.empty() || panel.thicknessIndex < 0 ? -1 : std::ranges::min(made, {}, distance));
  reinforcement.TakeKind(GetSides(reinforcement.kind));
}

// --- the reinforcement on the page of the beam form ---

bool HasCantilever(const WMember& member, bool (*fits)(float length)) {
  const auto isOne = [&](int span) {
    return member.GetSpanKind(span) != SpanKind::Ordinary && fits(member.GetSpanLength(span) / member.GetSlopeCosine());
  };
  return member.GetSpanCount() > 1 && (isOne(0) || isOne(member.GetSpanCount() - 1));
}
// True if a reinforcement can be chosen for a cantilever of this length: it has to be shorter than 24 in, but not
// shorter than 5 in, which is the least length with room for the nails.
bool IsReinforceable(float cantilever) {
  return FitsEnteredReinforcement(cantilever) && cantilever < Inches(24) - 0.001f;
}

std::string Summarize(const WReinforcement& reinforcement) {
  if (reinforcement.kind == Kind::None) return LoadText(NotReinforced);
  if (!HasReinforcementStrengths(reinforcement)) return LoadText(NoStrengths);
  const FieldStates fields = DescribeReinforcement(reinforcement);
  const auto text = [&](int control) { return FindField(fields, control)->GetText(); };
  const std::string thickness = reinforcement.panel.thicknessIndex < 0 || reinforcement.iJoistCutoff
                                    ? ""
                                    : text(ReinforcementForm::Thickness) + " " + PositiveSize.GetUnit() + " ";
  return Format("%s: %s%s%s.", text(ReinforcementForm::Sides), thickness, text(ReinforcementForm::Material),
                reinforcement.onlyIfNeeded ? LoadText(IfNeeded) : "");
}

// Returns the kinds of reinforcement to choose from in editions for one manufacturer. Each line
// names the material and the sides together.
std::vector<CodedText> FillReinforcementList() {
  const int style = GetEdition().cantileverRuleSet;
  std::vector<std::string> texts{"None",
                                 "Unknown Ply",
                                 "One Side Panel 24/48",
                                 "Two Side Panel 24/48",
                                 "One Side Panel 24 oc",
                                 "Two Sides Panel 24 oc",
                                 "I-Joist"};
  if (style == 3 || style == 5) texts = {"None", "Unknown sides", "One-Side plywood", "Two-Sides plywood"};
  if (style == -1) texts = {"None", "Unknown Ply", "One Side", "Two Side"};
  std::vector<CodedText> lines;
  for (const std::string& text : texts) lines.push_back({static_cast<int>(lines.size()), text});
  if (GetEdition().joistsAsReinforcement && lines.back().code != static_cast<int>(Kind::IJoist))
    lines.push_back({static_cast<int>(Kind::IJoist), "One side I-Joist cutoff"});
  return lines;
}

// The panel thicknesses to choose from. Their codes are indices into WSSheathing::Thicknesses.
const std::vector<CodedText> EditionThicknesses{{-1, "Unknown"}, {1, "1/2\""}, {3, "5/8\""}, {5, "3/4\""}};

FieldStates DescribePage(const MemberInput& input) {
  using namespace ReinforcementPageForm;
  const WMember& member = input.GetMember();
  const WReinforcement& reinforcement = member.iJoist.reinforcement;
  const bool iJoist = UsesEditionIJoistData(member.GetMaterialType()), standard = !HasEditionFloorInputs();
  const bool listed = !standard && iJoist && GetEdition().reinforcementInForms;
  // A reinforcement that was chosen can always be removed.
  const bool offered =
      iJoist && (HasCantilever(member, IsReinforceable) || reinforcement.kind != ReinforcementKind::None);
  const bool counted = offered && HasCantilever(member, FitsEnteredReinforcement);
  return {ShowControl(Group).ShownIf(standard || listed),
          ShowText(Summary, counted ? Summarize(reinforcement) : LoadText(NotReinforceable)).ShownIf(standard),
          ShowControl(Edit).EnabledIf(offered).ShownIf(standard),
          ShowCodes(ReinforcementPageForm::Kind, FillReinforcementList(), static_cast<int>(reinforcement.kind))
              .ShownIf(listed),
          ShowCodes(Thickness, EditionThicknesses, reinforcement.panel.thicknessIndex)
              .ShownIf(listed && GetEdition().searchesPanelThickness)};
}

Refusal ApplyPage(MemberInput& input, const FieldEntry& entry) {
  WReinforcement& reinforcement = input.GetMember().iJoist.reinforcement;
  switch (entry.control) {
    case ReinforcementPageForm::Thickness:
      reinforcement.panel.SetThicknessIndex(EditionThicknesses.at(entry.index).code);
      break;
    case ReinforcementPageForm::Kind:
      reinforcement.kind = static_cast<Kind>(FillReinforcementList().at(entry.index).code);
      reinforcement.iJoistCutoff = reinforcement.kind == Kind::IJoist;
      break;
    default: return ReportUnknownControl(entry.control);
  }
  return {};
}

}  // namespace

const InputSubject ReinforcementInput{DescribePage, ApplyPage};

FieldStates DescribeReinforcement(const WReinforcement& reinforcement) {
  using namespace ReinforcementForm;
  const WSSheathing& panel = reinforcement.panel;
  const int material = GetMaterialLine(reinforcement);
  const bool panels = !reinforcement.iJoistCutoff;
  std::vector<std::string> sides{"None", "Unknown sides", "One side", "Both sides"};
  sides.resize(reinforcement.GetOfferedKinds().size());
  return {ShowChoices(Material, FillPanelTypeList(material, true)),
          ShowLines(Plies, {"3", "4", "5 or more"}, std::max(panel.plies, 0)).EnabledIf(panels).ShownIf(IsUSA()),
          ShowCheck(Structural1, panel.structural1).EnabledIf(panels).ShownIf(IsUSA()),
          ShowLines(Sides, sides, static_cast<int>(GetSides(reinforcement.kind))),
          ShowChoices(Thickness, FillPanelThicknessList(material, panel.thicknessIndex, true))
              .WithUnit(PositiveSize.GetUnit())
              .EnabledIf(panels),
          ShowQuantity(BackSpanLength, PositiveSize, reinforcement.backSpanLength),
          ShowNailSpacing(reinforcement.nailSpacing),
          ShowQuantity(NailDiameter, GetNailField(), reinforcement.nailDiameter),
          ShowCheck(OnlyIfNeeded, reinforcement.onlyIfNeeded)};
}

std::string FitToDialog(WReinforcement& reinforcement) {
  reinforcement.nailSpacing = GetNearestNailSpacing(reinforcement.nailSpacing);
  return reinforcement.RaiseBackSpanLength();
}

Refusal ApplyReinforcement(WReinforcement& reinforcement, const FieldEntry& entry, std::string& notice) {
  using namespace ReinforcementForm;
  WSSheathing& panel = reinforcement.panel;
  const int material = GetMaterialLine(reinforcement);
  const bool hadStrengths = HasReinforcementStrengths(reinforcement);
  Refusal refusal;
  switch (entry.control) {
    case Material: ChangeMaterial(reinforcement, entry.index); break;
    case Plies: panel.plies = entry.index; break;
    case Structural1: panel.structural1 = entry.checked; break;
    case Sides: reinforcement.TakeKind(reinforcement.GetOfferedKinds().at(entry.index)); break;
    case Thickness: panel.SetThicknessIndex(GetPanelThicknesses(material, true).at(entry.index)); break;
    case BackSpanLength: refusal = TakeQuantity(entry, PositiveSize, reinforcement.backSpanLength); break;
    case NailSpacing: reinforcement.nailSpacing = ListNailSpacings().at(entry.index); break;
    case NailDiameter: refusal = TakeQuantity(entry, GetNailField(), reinforcement.nailDiameter); break;
    case OnlyIfNeeded: reinforcement.onlyIfNeeded = entry.checked; break;
    default: return ReportUnknownControl(entry.control);
  }
  if (refusal) return refusal;
  panel.kind = GetMaterialLine(reinforcement);  // the material that the form shows, even if none was chosen
  if (entry.control == Material || GetEdition().cantileverRuleSet == LeastBackSpanRules)
    notice = reinforcement.RaiseBackSpanLength();
  if (hadStrengths && !HasReinforcementStrengths(reinforcement))
    notice += (notice.empty() ? "" : "\n") + LoadText(NoStrengths);
  return {};
}
