#include "memberapp/choices/supports/SelectedSupports.h"

namespace {

enum PlaceText : int { All = 7231, Interior = 7232, Ends = 7233, LeftEnd = 7234, RightEnd = 7235, SupportAt = 7236 };

struct SupportPick {
  std::string text;
  std::bitset<MaxSupports> nodes;
};

std::vector<SupportPick> FillAppliesToList(const WMember& member) {
  using enum TRUNCATION_STYLE;
  const int last = member.GetSpanCount();
  if (last == 0) return {};
  std::bitset<MaxSupports> interior, ends;
  for (int node = 0; node <= last; ++node)
    if (!member.IsFreeEnd(node)) (member.IsEndSupport(node) ? ends : interior).set(node);

  std::vector<SupportPick> picks{{LoadText(All), {}}};
  if (last > 1) picks.push_back({LoadText(Interior), interior});
  if (last > 1 && ends.any()) picks.push_back({LoadText(Ends), ends});
  for (int node = 0; node <= last; ++node) {
    if (member.IsFreeEnd(node)) continue;
    const float place =
        FromInternalLength(member.GetSupportLocation(node), DisplayUnitSystem, IsMetric() ? Scale::Metre : Scale::Foot);
    picks.push_back({node == 0      ? LoadText(LeftEnd)
                     : node == last ? LoadText(RightEnd)
                                    : Format(LoadText(SupportAt), Trim(FormatNumber(place, 2, RemoveZeros)),
                                             IsMetric() ? " m" : "'"),
                     1u << node});
  }
  return picks;
}

// Describes the lists in which the user selects supports. Two lines of a list may stand for the same supports. The
// line that the user chose stays selected.
FieldStates DescribeSelection(const MemberInput& input) {
  const std::vector<SupportPick> picks = FillAppliesToList(input.GetMember());
  const InputSelection& selection = input.selection;
  ChoiceList list;
  for (const SupportPick& pick : picks) list.Add(pick.text, pick.nodes == selection.supports);
  if (selection.supportsLine < std::ssize(picks) && picks[selection.supportsLine].nodes == selection.supports)
    list.selected = selection.supportsLine;
  return {ShowChoices(SupportForm::AppliesTo, list).EnabledIf(!picks.empty()),
          ShowChoices(SupportForm::NotchAppliesTo, list).EnabledIf(!picks.empty())};
}

Refusal ApplySelection(MemberInput& input, const FieldEntry& entry) {
  input.selection.supports = FillAppliesToList(input.GetMember()).at(entry.index).nodes;
  input.selection.supportsLine = entry.index;
  return {};
}

}  // namespace

const InputSubject SupportSelectionInput{
    .describe = DescribeSelection, .apply = ApplySelection, .changesContent = false};

std::vector<int> GetSelectedNodes(const MemberInput& input) {
  const WMember& member = input.GetMember();
  if (member.IsColumnLike()) return member.GetSupportAt(0) ? std::vector{0} : std::vector<int>();
  const auto& picked = input.selection.supports;
  std::vector<int> nodes;
  for (int node = 0; member.GetSpanCount() > 0 && node <= member.GetSpanCount(); ++node)
    if ((picked.none() || picked[node]) && !member.IsFreeEnd(node) && member.GetSupportAt(node)) nodes.push_back(node);
  return nodes;
}

std::vector<WSupportingMember*> SelectSupports(MemberInput& input) {
  std::vector<WSupportingMember*> supports;
  for (const int node : GetSelectedNodes(input)) supports.push_back(input.GetMember().GetSupportAt(node));
  return supports;
}

SelectedSupports::SelectedSupports(const MemberInput& input) {
  for (const int node : GetSelectedNodes(input)) push_back(input.GetMember().GetSupportAt(node));
}

FieldState ShowNames(int control, std::vector<std::string> names, const std::optional<std::string>& chosen) {
  ChoiceList list;
  for (std::string& name : names) {
    const bool isChosen = name == chosen;
    list.Add(std::move(name), isChosen);
  }
  return ShowChoices(control, std::move(list));
}
