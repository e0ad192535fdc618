// The controls for how a beam is held at its supports: against rotation, by web stiffeners, and by the pin of a truss.
#include "memberapp/choices/supports/SupportBracingInput.h"

#include "common/edition/EditionTraits.h"
#include "common/text/UnknownControl.h"
#include "common/units/Lengths.h"
#include "memberapp/choices/supports/SelectedSupports.h"

namespace {

enum BracingText : int { Unknown = 675, None = 676, Present = 677, No = 685, Yes = 686, PinOutOfRange = 1264 };
constexpr int NoSupportClass = -1;

bool IsPinnedTruss(const WMember& member) {
  using enum ProductCode;
  return HasProduct(member, {PinnedTruss, PinnedTapered, PinnedRidged});
}
bool HasOpenWeb(const WMember& member) {
  return IsPinnedTruss(member) || HasProduct(member, {ProductCode::PlatedTrussEndPosts, ProductCode::PlatedTruss});
}

// --- lateral support of the beam at its supports ---

// O86-19 6.5.3.2, 7.5.6.3: true if the section is so stocky that it needs no lateral support. Always false if the
// member is designed for fire, since the charred section may be more slender and need lateral support.
bool IsTooStockyToBuckle(const MemberInput& input) {
  using enum MaterialType;
  const WMember& member = input.GetMember();
  const WGravityDesignSettings& gravity = input.settings.gravity;
  if (!IsCanada() || !gravity.IsCodeEditionAtLeast(2019) || !member.GetSection()) return false;
  if (gravity.FireRatingCheck && member.HasFireExposure()) return false;
  const int plies = member.data.plies[0] == AnyPlies || gravity.BuiltupSinglePlyKL ? 1 : member.data.plies[0];
  return HasMaterial(member, {Sawn, MSR, Glulam, SCL}) &&
         member.GetDepthValue() <= 2.50001f * member.GetWidthValue() * static_cast<float>(plies);
}

FieldState DescribeLaterallySupported(const MemberInput& input) {
  const WMember& member = input.GetMember();
  const bool shown = !HasTrussForm() && !member.IsSlab() && !HasMaterial(member, {MaterialType::IJoist});
  const bool free = std::ranges::any_of(GetSelectedNodes(input), [&](int node) { return !MustBrace(member, node); });
  return SelectedSupports(input)
      .ShowCommonCheck(SupportForm::LaterallySupported, &WSupportingMemberData::laterallySupported)
      .EnabledIf(free)
      .ShownIf(shown && !IsTooStockyToBuckle(input));
}

// --- web stiffeners at the supports ---

// True if the manufacturer lists the section only with stiffeners.
bool NeedsWebStiffeners(const WMember& member) {
  return UsesEditionIJoistData(member.GetMaterialType()) && member.GetSection() &&
         member.GetSection()->stiffenersPresent;
}

FieldState DescribeWebStiffeners(const MemberInput& input) {
  const WMember& member = input.GetMember();
  const SelectedSupports selected(input);
  const bool needed = NeedsWebStiffeners(member);
  const std::optional<WebStiffeners> common =
      needed ? WebStiffeners::Present : selected.GetCommon(&WSupportingMemberData::webStiffeners);
  const bool shown =
      HasMaterial(member, {MaterialType::IJoist}) && !HasOpenWeb(member) && !EditionHas(EditionTrait::NoWebStiffeners);
  return ShowLines(SupportForm::WebStiffeners, ListWebStiffenerWords(), common ? static_cast<int>(*common) : -1)
      .EnabledIf(!selected.empty() && !needed)
      .ShownIf(shown);
}

// True if the user can choose web stiffeners. If not, the choice for a former section is dropped.
bool HasStiffenerChoice(const WMember& member) {
  return HasMaterial(member, {MaterialType::IJoist}) && !HasOpenWeb(member) && !NeedsWebStiffeners(member);
}

// --- The pin near the end of a truss, and its distance from this end ---

bool HasPins(const WMember& member) {
  return EditionHas(EditionTrait::PinnedTrusses) && IsPinnedTruss(member);
}

// Returns the distances between the pin and the end of the truss that are offered, in ascending order. Typed distances
// have to lie between the first and the last.
std::vector<float> ListPinDistances(const WMember& member) {
  if (!HasPins(member) || !member.GetGrade()) return {};
  std::vector<float> distances{3.5f, 3.75f, 4, 4.25f, 4.5f, 4.75f, 5, 10};
  if (AreEqual(member.GetGrade()->pinDistance[0], Inches(2.5f))) distances = {2.5f, 2.75f, 3, 3.25f, 3.5f, 10};
  std::ranges::transform(distances, distances.begin(), Inches);
  return distances;
}

bool IsWithin(const std::vector<float>& distances, float distance) {
  return distance >= distances.front() - DefaultTolerance && distance <= distances.back() + DefaultTolerance;
}

FieldState DescribePinToEnd(const MemberInput& input) {
  const SelectedSupports selected(input);
  const float common = selected.GetCommon(&WSupportingMemberData::pinToEndDistance).value_or(0);
  ChoiceList list;
  for (const float distance : ListPinDistances(input.GetMember()))
    list.Add(PositiveSize.Write(distance), AreEqual(distance, common));
  return ShowEditableChoices(SupportForm::PinToEnd, list, common > 0 ? PositiveSize.Write(common) : "")
      .WithUnit(PositiveSize.GetUnit())
      .EnabledIf(!selected.empty() && !list.texts.empty())
      .ShownIf(HasPins(input.GetMember()));
}

void RefreshPinToEndDistance(const WMember& member, WSupportingMemberData& support) {
  const std::vector<float> distances = ListPinDistances(member);
  if (distances.empty()) return;
  const auto& listed = member.GetGrade()->pinDistance;
  if (support.supportClass >= 0 && support.supportClass < std::ssize(listed))
    support.pinToEndDistance = listed[support.supportClass];
  support.supportClass = NoSupportClass;
  if (!IsWithin(distances, support.pinToEndDistance)) support.pinToEndDistance = distances.front();
}

// --- lateral support, stiffeners and pins in the form ---

FieldStates DescribeBracing(const MemberInput& input) {
  return {DescribeLaterallySupported(input), DescribeWebStiffeners(input), DescribePinToEnd(input)};
}

Refusal ApplyBracing(MemberInput& input, const FieldEntry& entry) {
  WMember& member = input.GetMember();
  float distance = 0;
  if (entry.control == SupportForm::PinToEnd) {
    if (Refusal refusal = TakeQuantity(entry, PositiveSize, distance)) return refusal;
    if (!IsWithin(ListPinDistances(member), distance)) return LoadText(PinOutOfRange);
  }
  for (const int node : GetSelectedNodes(input)) {
    WSupportingMemberData& support = member.GetSupportAt(node)->support;
    switch (entry.control) {
      case SupportForm::PinToEnd:
        support.pinToEndDistance = distance;
        support.supportClass = NoSupportClass;
        break;
      case SupportForm::WebStiffeners: support.webStiffeners = static_cast<WebStiffeners>(entry.index); break;
      case SupportForm::LaterallySupported:
        support.laterallySupported = entry.checked || MustBrace(member, node);
        break;
      default: return ReportUnknownControl(entry.control);
    }
  }
  input.Changed(MemberChange::Supports);
  return {};
}

void FollowBracing(MemberInput& input) {
  WMember& member = input.GetMember();
  const bool choosesStiffeners = HasStiffenerChoice(member);
  for (int node = 0; node <= member.GetSpanCount(); ++node) {
    WSupportingMember* at = member.GetSupportAt(node);
    if (!at) continue;
    if (MustBrace(member, node)) at->support.laterallySupported = true;
    if (!choosesStiffeners) at->support.webStiffeners = WebStiffeners::Unknown;
    RefreshPinToEndDistance(member, at->support);
  }
}

}  // namespace

bool MustBrace(const WMember& member, int node) {
  return member.IsEndSupport(node) || member.GetSupportCount() <= 2;
}

std::vector<std::string> ListWebStiffenerWords() {
  const bool yesNo = GetEdition().saysYesAndNo;
  return {LoadText(Unknown), LoadText(yesNo ? No : None), LoadText(yesNo ? Yes : Present)};
}

const InputSubject SupportBracingInput{DescribeBracing, ApplyBracing, FollowBracing};
