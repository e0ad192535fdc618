// Shows the input fields of Membrix for all members that are selected in the plan.
#include <algorithm>

#include "building/structure/FramingEdits.h"
#include "common/settings/layout/MemberCodes.h"
#include "common/text/UnknownControl.h"
#include "layoutapp/choices/framing/FramingInput.h"
#include "member/model/joist/CompositeFloor.h"
#include "memberapp/choices/InputControls.h"
#include "memberapp/choices/InputRules.h"
#include "memberapp/choices/InputSubjects.h"
#include "memberapp/choices/ProductChoice.h"
#include "memberapp/choices/floors/FloorControls.h"
#include "memberapp/choices/loads/LoadControls.h"
#include "memberapp/choices/loads/MemberDetails.h"
#include "memberapp/choices/supports/SupportControls.h"

namespace {

std::span<const InputSubject> GetSubjects(FramingKind kind) {
  static const InputSubject beam[] = {ProductInput, SizeInput,           PliesInput, BuiltUpInput,
                                      SpacingInput, GlulamInput,         NotchInput, DeflectionInput,
                                      ServiceInput, LateralSupportInput, FireInput,  MembraneInput};
  static const InputSubject column[] = {ColumnInput, ProductInput,    SizeInput,    PliesInput, SpacingInput,
                                        GlulamInput, DeflectionInput, ServiceInput, FireInput,  MembraneInput};
  static const InputSubject joist[] = {ProductInput, SizeInput,       PliesInput,   SpacingInput,
                                       NotchInput,   DeflectionInput, ServiceInput, LateralSupportInput,
                                       FireInput,    MembraneInput,   FloorInput,   FloorDetails};
  if (kind == FramingKind::Column) return column;
  if (kind == FramingKind::JoistArea) return joist;
  return beam;
}

// True for fields that the form hides, because the building determines their value or another form shows them. The
// spacing field of hollow steel isn't hidden: it holds the thickness of the steel.
bool IsOfBuilding(FramingKind kind, const FieldState& field) {
  static constexpr int columns[] = {ColumnForm::Height, ColumnForm::PanelLength, ColumnForm::FireDetails};
  if (field.control == ProductForm::Spacing) return kind == FramingKind::JoistArea || !field.enabled;
  if (kind == FramingKind::JoistArea) return field.control == FloorPageForm::Details;
  return kind == FramingKind::Column && std::ranges::count(columns, field.control) > 0;
}

// Puts the entered notch at every support that can have one. The member may have got other supports since the entry.
void SpreadNotch(WMember& member) {
  const WNotch entered = member.beam->notches.front();
  std::vector<WNotch> notches;
  for (int support = 0; support <= member.GetSpanCount(); ++support) {
    if (member.IsFreeEnd(support) || !TakesNotch(member, support, entered.kind)) continue;
    WNotch& notch = notches.emplace_back(entered);
    notch.support = support;
    notch.position1 = notch.position2 = member.GetSupportLocation(support);
  }
  if (!notches.empty()) member.beam->notches = std::move(notches);
}

struct WorkMember {
  WorkMember(const WMember& edited, const WSSavedSettings& saved, const InputSelection& remembered = {})
      : member(edited.Clone()), settings(saved), selection(remembered) {
    // A standard beam has no spans, but a notch needs supports.
    if (member->beam && member->data.spanCount == 0) member->data.spanCount = 1;
    if (member->beam && !member->beam->notches.empty()) SpreadNotch(*member);
  }
  std::unique_ptr<WMember> member;
  WSSavedSettings settings;
  InputSelection selection;
  MemberInput Open(const LayoutInput& input) {
    FollowBuildingCodes(settings.gravity, input.GetContent().settings.design);
    return {*member, settings, input.settings, selection};
  }
};

bool IsSubfloor(FramingKind kind, int control) {
  return kind == FramingKind::JoistArea && control == DetailsForm::Thickness;
}

// Takes a typed panel thickness. If the material isn't made in this thickness, chooses
// the next thinner panel and tells the user.
Refusal TakePanel(const ChoiceList& panels, FieldEntry& entry, LayoutEditor& editor) {
  constexpr float tolerance = 0.01f;
  const QuantityField thickness{.kind = Quantity::ShortLength, .above = 0};
  if (panels.texts.empty()) return "No thickness available for the selected material.";
  float typed = 0, thickest = 0;
  if (Refusal refusal = TakeQuantity(entry, thickness, typed)) return refusal;
  for (int i = 0; i < std::ssize(panels.texts); ++i) {
    const float made = thickness.Read(panels.texts[i]).value;
    if (made > typed + tolerance || made < thickest) continue;
    thickest = made;
    entry.index = i;
  }
  if (entry.index < 0) return "Thickness entered is less than minimum required for selected material.";
  if (typed > thickest + tolerance)
    editor.Tell(Format("The design uses the next thinner panel of this material: %s %s.", panels.texts[entry.index],
                       thickness.GetUnit()));
  return {};
}

// True for fields that don't apply to rafters. Only I-joist rafters have a subfloor, and the fire rating of rafters
// allows one layer of boards and no topping.
bool CountsForFloorsAlone(const InputSubject& subject, int control) {
  return subject.describe == FloorDetails.describe || control == MembraneForm::Topping ||
         control == MembraneForm::Plies;
}

FieldStates Describe(const LayoutInput& input, FramingKind kind, const WMember& member, bool areRafters = false) {
  WorkMember work(member, input.GetContent().settings);
  const MemberInput opened = work.Open(input);
  FieldStates fields;
  // In a building, notches are at all supports, so nobody has to choose the supports.
  if (kind != FramingKind::Column) fields = HideControls({SupportForm::NotchAppliesTo});
  // The floor of Canadian I-joists comes from the library of floors, which the user edits in Membrix. For other joists,
  // this form has fields for the details of the floor.
  const bool byLibrary = UsesLibraryFloor(member, work.settings.gravity);
  const InputSubject& otherFloor = byLibrary ? FloorDetails : FloorInput;
  for (const InputSubject& subject : GetSubjects(kind))
    for (FieldState& field : subject.describe(opened)) {
      if (IsOfBuilding(kind, field) || subject.describe == otherFloor.describe) field.shown = false;
      if (IsSubfloor(kind, field.control)) field.editable = true;
      if (areRafters && CountsForFloorsAlone(subject, field.control)) field.enabled = false;
      fields.push_back(std::move(field));
    }
  constexpr int sheathingGroup = 27506;
  if (kind == FramingKind::JoistArea) fields.push_back(ShowControl(sheathingGroup).ShownIf(!byLibrary));
  return fields;
}

void KeepCommonLines(ChoiceList& list, const std::vector<std::string>& others) {
  if (list.texts == others) return;
  ChoiceList common;
  for (int i = 0; i < std::ssize(list.texts); ++i)
    if (std::ranges::count(others, list.texts[i]) > 0) common.Add(list.texts[i], i == list.selected);
  list = std::move(common);
}

// Merges a field with that of another member. A value that differs is left blank, and a list
// keeps the choices that both members have.
void Blend(FieldState& field, const FieldState* other) {
  if (!other) return;
  if (field.GetText() != other->GetText()) {
    if (field.text) field.text = "";
    if (field.choices) field.choices->selected = -1;
  }
  if (field.choices && other->choices) {
    KeepCommonLines(*field.choices, other->choices->texts);
    if (field.choices->texts.empty() && !field.editable.value_or(false)) field.enabled = false;
  }
  if (field.checked != other->checked) field.mixed = true;
  field.enabled = field.enabled && other->enabled;
  field.shown = field.shown && other->shown;
}

// Disables the fields that depend on the material if the members have different ones. For one material a number may be
// a depth, and for another a mass; and the same name may mean two species.
void DisableWithoutCommonMaterial(FieldStates& fields) {
  using namespace ProductForm;
  static constexpr int ofMaterial[] = {Species,   StressClass, Combination, Grade,   WidthFrom, WidthTo,
                                       DepthFrom, DepthTo,     PliesFrom,   PliesTo, Spacing};
  if (!FindField(fields, Material)->GetText().empty()) return;
  for (FieldState& field : fields)
    if (std::ranges::count(ofMaterial, field.control) > 0) field.enabled = false;
}

}  // namespace

const WMember* GetShownMember(const LayoutInput& input, FramingKind kind, const FramingChoices& choices) {
  if (choices.draft) return GetPart(choices.draft->library, kind, choices.draft->chosen).member;
  const std::vector<int>& selected = GetSelected(input, kind);
  return selected.empty() ? nullptr : GetPart(input.GetStructure(), kind, selected.front()).member;
}

FieldStates DescribeMembers(const LayoutInput& input, FramingKind kind, const FramingChoices& choices) {
  if (choices.draft) return Describe(input, kind, *GetShownMember(input, kind, choices));
  FieldStates fields;
  bool first = true;
  for (const int position : GetSelected(input, kind)) {
    const BuiltPart part = GetPart(input.GetStructure(), kind, position);
    const FieldStates own = Describe(input, kind, *part.member, part.area && part.area->IsSloped());
    if (std::exchange(first, false))
      fields = own;
    else
      for (FieldState& field : fields) Blend(field, FindField(own, field.control));
  }
  if (!first) {
    DisableWithoutCommonMaterial(fields);
    return fields;
  }
  FramingModels models = input.editor.getFramingModels ? input.editor.getFramingModels() : FramingModels();
  const WMember& model = kind == FramingKind::Beam     ? static_cast<const WMember&>(models.beam)
                         : kind == FramingKind::Column ? static_cast<const WMember&>(models.column)
                                                       : models.joistArea.GetJoistModel();
  fields = Describe(input, kind, model);
  for (FieldState& field : fields) field.enabled = false;
  return fields;
}

namespace {

// Copies entered values that belong to the settings and hold for all members of the building. These are the kind of
// glulam grades to search if no grade is chosen and, in some editions, the method of fire design.
void KeepSettings(const WorkMember& work, const FieldEntry& entry, WSSavedSettings& settings) {
  const WSSavedSettings& entered = work.settings;
  if (HasLayups(*work.member) && !work.member->GetGrade())
    settings.preferences.GlulamGradeType = entered.preferences.GlulamGradeType;
  if (entry.control == FireForm::MethodNBC || entry.control == FireForm::MethodO86)
    settings.gravity.FireMethod = entered.gravity.FireMethod;
}

Refusal FindLine(const FieldState& field, FieldEntry& entry) {
  const std::vector<std::string>& lines = field.choices->texts;
  if (entry.index < std::ssize(lines) && lines[entry.index] == entry.text) return {};
  entry = MakeEntry(field, entry.text);
  return entry.index < 0 ? Refusal(Format("%s is not available for all of these members.", entry.text)) : Refusal();
}

Refusal ApplyTo(const LayoutInput& input, FramingKind kind, WMember& member, FieldEntry entry,
                WSSavedSettings& settings, InputSelection& remembered) {
  WorkMember work(member, settings, remembered);
  MemberInput opened = work.Open(input);
  const std::span<const InputSubject> subjects = GetSubjects(kind);
  const auto subject = std::ranges::find_if(
      subjects, [&](const InputSubject& one) { return FindField(one.describe(opened), entry.control) != nullptr; });
  if (subject == subjects.end()) return ReportUnknownControl(entry.control);
  const FieldStates fields = subject->describe(opened);
  const FieldState& field = *FindField(fields, entry.control);
  if (IsSubfloor(kind, entry.control) && entry.index < 0) {
    if (Refusal refusal = TakePanel(*field.choices, entry, input.editor)) return refusal;
  } else if (entry.index >= 0 && !entry.text.empty()) {  // the list of this member may have another order
    if (Refusal refusal = FindLine(field, entry)) return refusal;
  }
  if (Refusal refusal = subject->apply(opened, entry)) return refusal;
  for (const InputSubject& each : subjects)
    if (each.follow) each.follow(opened);
  for (const std::string& notice : opened.notices) input.editor.Tell(notice);
  member.CopyFrom(*work.member);
  KeepSettings(work, entry, settings);
  remembered = work.selection;
  return {};
}

InputSelection& Recall(FramingChoices& choices, const std::string& group, int position) {
  return choices.remembered[{group, group.empty() ? position : -1}];
}

}  // namespace

Refusal ApplyToMembers(const LayoutInput& input, FramingKind kind, FramingChoices& choices, const FieldEntry& entry) {
  if (!choices.draft)
    return ChangeMembers(input, kind, choices, [&](LayoutContent& content, int position) -> Refusal {
      const BuiltPart part = GetPart(content.structure, kind, position);
      return ApplyTo(input, kind, *part.member, entry, content.settings, Recall(choices, part.GetGroup(), position));
    });
  WSSavedSettings settings = input.GetContent().settings;
  const BuiltPart standard = GetPart(choices.draft->library, kind, choices.draft->chosen);
  InputSelection& remembered = Recall(choices, standard.GetName(), -1);
  if (Refusal refusal = ApplyTo(input, kind, *standard.member, entry, settings, remembered)) return refusal;
  if (settings == input.GetContent().settings) return {};
  // Stores the changed settings in the building. Results of members that were designed before are then out of date.
  return input.editor.Change(LayoutHint::SettingsChanged, [&](LayoutContent& content) -> Refusal {
    static_cast<WSSavedSettings&>(content.settings) = settings;
    return {};
  });
}
