// Panels of cross-laminated timber: their layers, the direction of the outer ones, and what stiffens a floor of panels.
#include "common/edition/FormTemplates.h"
#include "common/text/UnknownControl.h"
#include "memberapp/choices/InputRules.h"

namespace {

constexpr int CanadianFirmsForm = 923;

std::string DescribeLayers(const WMember& member) {
  const SectionEntry* section = member.GetSection();
  const WidthEntry* width = member.GetWidthRecord();
  // Beams and columns are cut from a panel to any depth. They have the layers of this panel.
  if (IsUsedAsBeam(member) || member.data.usage == Usage::Column)
    section = width && !width->sections.empty() ? &width->sections.front() : nullptr;
  if (!section || section->custom) return "";
  return Format("%d%s", section->cltLayers,
                HasProduct(member, {ProductCode::CLT29}) && section->cltDoubleOuter ? " XL" : "");
}

// True if this form asks for non-structural elements on the floor. In editions that have a library of floors, the
// dialog for the floor's details asks for them instead.
bool AsksForNonStructural(const WMember& member) {
  const CustomerOptions& customer = GetEdition();
  return !customer.floorLibrary && customer.offersCLT && customer.panelVibration &&
         member.data.usage == Usage::FloorPanel && (member.IsCLT() || IsPemroseLamMember(member));
}

FieldStates DescribePanel(const MemberInput& input) {
  const WMember& member = input.GetMember();
  const bool panel = member.IsCLT() && GetEdition().offersCLT;
  const char* caption = member.IsSlab() ? "Panel orientation" : member.beam ? "Beam orientation" : "Column orientation";
  const int orientation = static_cast<int>(member.data.outerLayerOrientation);
  const bool firmsWords = member.beam && BeamFormTemplateId() == CanadianFirmsForm;
  std::vector<std::string> orientations{"Longitudinal", "Transverse"};
  if (firmsWords) orientations = {"Longitudinal axis", "Transverse axis"};
  FieldState nonStructural = ShowCheck(ProductForm::NonStructural, member.data.vibrationIncrease);
  if (firmsWords) nonStructural.caption = "Include non-structural element contribution";
  FieldStates fields{
      ShowText(ProductForm::Layers, panel ? DescribeLayers(member) : "").EnabledIf(false).ShownIf(panel),
      ShowLines(ProductForm::PanelOrientation, orientations, orientation).WithCaption(caption).ShownIf(panel)};
  if (member.beam)
    fields.push_back(
        std::move(nonStructural).EnabledIf(member.GetSpanCount() > 1).ShownIf(AsksForNonStructural(member)));
  return fields;
}

Refusal ApplyPanel(MemberInput& input, const FieldEntry& entry) {
  WMemberData& data = input.GetMember().data;
  switch (entry.control) {
    case ProductForm::NonStructural: data.vibrationIncrease = entry.checked; break;
    case ProductForm::PanelOrientation: data.outerLayerOrientation = static_cast<PanelOrientation>(entry.index); break;
    default: return ReportUnknownControl(entry.control);
  }
  return {};
}

void FollowPanel(MemberInput& input) {
  WMember& member = input.GetMember();
  PanelOrientation& orientation = member.data.outerLayerOrientation;
  if (input.HasChanged(MemberChange::Material)) {
    if (!member.IsCLT())
      orientation = PanelOrientation::NoPanel;
    else if (input.previousMaterial != MaterialType::CLT || orientation == PanelOrientation::NoPanel)
      orientation = PanelOrientation::AlongSpan;
  }
  if (GetEdition().floorLibrary) return;
  if (input.HasChanged(MemberChange::Usage) || input.HasChanged(MemberChange::Continuity))
    member.data.vibrationIncrease = member.GetSpanCount() > 1;
  if (!AsksForNonStructural(member)) member.data.vibrationIncrease = false;
}

}  // namespace

const InputSubject PanelInput{DescribePanel, ApplyPanel, FollowPanel};
