// The controls for hangers of the catalogue: their header, their style, and the model with its nails.
#include "common/text/UnknownControl.h"
#include "member/design/HangerChoices.h"
#include "memberapp/choices/supports/SelectedSupports.h"
#include "memberapp/choices/supports/SupportProduct.h"

namespace {

using Names = std::vector<std::string>;

enum HangerText : int { Unknown = 11003, SectionOpen = 27202, NoneFits = 27203, LeftToDesign = 27204 };

HangerSelection RunHangerSelection(const MemberInput& input, int node) {
  return SelectHangers(input.GetMember(), node, {input.settings.gravity, input.settings.analysis});
}

// Returns the hangers that fit all selected supports, or nothing if these have different lists.
std::optional<HangerSelection> FindCommonHangers(const MemberInput& input) {
  std::optional<HangerSelection> common;
  for (const int node : GetSelectedNodes(input)) {
    HangerSelection fitting = RunHangerSelection(input, node);
    if (common && common->GetDisplayNames() != fitting.GetDisplayNames()) return {};
    if (!common) common = std::move(fitting);
  }
  return common;
}

// The nails by which the user chooses between the variants of a hanger model. The form has one list for them. It shows
// the nails of the top flange if the model has any, or else those of the face, or else those of the joist.
struct FastenerList {
  HangerNails::Place place = HangerNails::Anywhere;
  const char* caption = "Fastener";
  Names texts = {};
};
FastenerList FillHangerFastenerList(const HangerSelection& hangers, const std::string& model) {
  for (FastenerList list : {FastenerList{HangerNails::Top, "Top fastener"},
                            {HangerNails::Face, "Face fastener"},
                            {HangerNails::Joist, "Side fastener"}}) {
    list.texts = hangers.GetNailTexts(model, list.place);
    if (!list.texts.empty()) return list;
  }
  return {};
}

template <class Value>
auto OfHanger(Value WHangerChoice::*field) {
  return [field](const WSupportingMember& at) { return at.support.hanger.*field; };
}

FieldStates DescribeHeader(const SelectedSupports& selected) {
  using enum MaterialType;
  const WSupportingMember& header = *selected.back();
  const bool alike = selected.GetCommon(GetSupportMaterialText) &&
                     selected.GetCommon([](const WSupportingMember& at) { return at.data.product.GetSpeciesName(); });
  Names sizes;
  for (const HeaderSize& size : alike ? FillHeaderSizeList(header) : std::vector<HeaderSize>())
    sizes.push_back(size.GetText());
  const auto size = selected.GetCommon([](const WSupportingMember& at) { return GetHeaderSize(at).GetText(); });
  const std::optional<HangerStyle> style = selected.GetCommon(OfHanger(&WHangerChoice::style));
  return {ShowNames(HangerForm::HeaderSize, sizes, size).EnabledIf(!sizes.empty()),
          selected.ShowCommonCheck(HangerForm::Ledger, OfHanger(&WHangerChoice::ledger))
              .EnabledIf(HasMaterial(header, {Sawn, MSR, SCL})),
          selected.ShowCommonCheck(HangerForm::Nailer, OfHanger(&WHangerChoice::nailer))
              .EnabledIf(HasMaterial(header, {Sawn, MSR})),
          ShowLines(HangerForm::Style, {"All", "Face mount", "Top flange"}, style ? static_cast<int>(*style) : -1)};
}

// Returns the reason why no model of hanger is chosen yet: the section of the member is open, no hanger fits, or the
// design is to choose. Empty if the supports need different hangers.
std::string ExplainOpenModel(const WMember& member, const std::optional<HangerSelection>& hangers) {
  if (!hangers) return "";
  return LoadText(!member.GetSection() ? SectionOpen : hangers->empty() ? NoneFits : LeftToDesign);
}

FieldStates DescribeModel(const MemberInput& input, const SelectedSupports& selected) {
  using namespace HangerForm;
  const std::optional<HangerSelection> hangers = FindCommonHangers(input);
  std::optional<std::string> model = selected.GetCommon(OfHanger(&WHangerChoice::model));
  const std::optional<std::string> nails = selected.GetCommon(OfHanger(&WHangerChoice::fasteners));
  const bool chosen = hangers && model && !model->empty();
  const FastenerList fasteners = chosen ? FillHangerFastenerList(*hangers, *model) : FastenerList();
  const Hanger* hanger = chosen && nails ? hangers->FindCandidate(*model, *nails) : nullptr;

  Names models = hangers ? hangers->GetDisplayNames() : Names();
  if (hangers) models.insert(models.begin(), LoadText(Unknown));
  if (model == "") model = LoadText(Unknown);
  if (hanger) model = hanger->GetName();
  const QuantityField force{.kind = Quantity::Force, .style = {.label = true}};
  return {
      ShowNames(Model, models, model).EnabledIf(models.size() > 1),
      ShowNames(Fastener, fasteners.texts, nails).WithCaption(fasteners.caption).EnabledIf(fasteners.texts.size() > 1),
      ShowText(Resistance, hanger ? "Resistance: " + force.Write(hanger->download) : "Resistance:"),
      ShowText(CostIndex, hanger ? Format("Cost index: %2.0f", hanger->costIndex) : "Cost index:"),
      ShowText(Nails, hanger ? hanger->DescribeNails() : ExplainOpenModel(input.GetMember(), hangers))};
}

FieldStates DescribeHangers(const MemberInput& input) {
  using namespace HangerForm;
  const SelectedSupports selected(input);
  if (!selected.AreAll(SupportType::TableHanger))
    return HideControls(
        {Group, HangerForm::HeaderSize, Ledger, Nailer, Style, Model, Fastener, Resistance, CostIndex, Nails});
  FieldStates fields = DescribeHeader(selected);
  for (FieldState& field : DescribeModel(input, selected)) fields.push_back(std::move(field));
  fields.push_back(ShowControl(Group));
  return fields;
}

void ChooseModel(WSupportingMember& at, const HangerSelection& hangers, const std::string& model) {
  constexpr int PlaceOfFasteners = 1;  // `words[1]` of a WHangerChoice says where the hanger is nailed
  const FastenerList fasteners = FillHangerFastenerList(hangers, model);
  WHangerChoice& choice = at.support.hanger;
  choice.model = model;
  choice.fasteners = fasteners.texts.empty() ? "" : fasteners.texts.front();
  choice.words[PlaceOfFasteners] = fasteners.place;
  if (const float seat = hangers.GetBearingLength(model); seat > 0) at.SetBearingLength(seat);
}

Refusal ApplyHangers(MemberInput& input, const FieldEntry& entry) {
  for (const int node : GetSelectedNodes(input)) {
    WSupportingMember& at = *input.GetMember().GetSupportAt(node);
    WHangerChoice& choice = at.support.hanger;
    if (entry.control != HangerForm::Fastener) ForgetHangerModel(at);
    switch (entry.control) {
      case HangerForm::HeaderSize: SetHeaderSize(at, FillHeaderSizeList(at).at(entry.index)); break;
      case HangerForm::Ledger: choice.ledger = entry.checked; break;
      case HangerForm::Nailer: choice.nailer = entry.checked; break;
      case HangerForm::Style: choice.style = static_cast<HangerStyle>(entry.index); break;
      case HangerForm::Fastener: choice.fasteners = entry.text; break;
      case HangerForm::Model:
        if (entry.index > 0) ChooseModel(at, RunHangerSelection(input, node), entry.text);
        break;
      default: return ReportUnknownControl(entry.control);
    }
  }
  input.Changed(MemberChange::Supports);
  return {};
}

// Clears models that no longer fit the member, so that the design chooses them again.
void FollowHangers(MemberInput& input) {
  WMember& member = input.GetMember();
  for (int node = 0; node <= member.GetSpanCount(); ++node) {
    WSupportingMember* at = member.GetSupportAt(node);
    if (!at || at->support.type != SupportType::TableHanger || at->support.hanger.model.empty()) continue;
    if (!RunHangerSelection(input, node).FindCandidate(at->support.hanger.model)) ForgetHangerModel(*at);
  }
}

}  // namespace

const InputSubject HangerInput{DescribeHangers, ApplyHangers, FollowHangers};
