// The nails, screws or bolts that join the plies of a built-up beam.
#include <algorithm>

#include "common/edition/EditionTraits.h"
#include "common/text/UnknownControl.h"
#include "member/checks/fastening/Fastening.h"
#include "member/checks/fastening/PlyConnectors.h"
#include "memberapp/choices/InputRules.h"
#include "memberapp/choices/supports/SupportControls.h"

namespace {

enum BuiltUpText : int { NoNailsInFourPlies = 27106, NeedsPlies = 27205 };
constexpr int MostNailedPlies = 3;

// The usual screws for a built-up beam. `totalWidth`: of all its plies, in inches. `sizes`: the index of the usual size
// in the list of sizes, for each of the three makes of screws: ScrewA, ScrewB and ScrewC.
struct UsualScrew {
  float totalWidth;
  int sizes[3];
};
constexpr UsualScrew UsualScrews[] = {{3.5f, {1, 2, 1}}, {5, {3, 0, 0}}, {5.25f, {4, 2, 4}}, {7, {7, 5, 6}}};

bool HasBuiltUpConnections() {
  return GetEdition().builtUpConnections && !HasTrussForm() && !EditionHas(EditionTrait::SingleBeamsOnly);
}

// Returns the greater number of plies, if the user has entered a range of them for the design to search. A
// limit that the user left open doesn't count.
int GetMostPlies(const WMember& member) {
  int most = 0;
  for (const int plies : member.data.plies)
    if (plies != AnyPlies) most = std::max(most, plies);
  return most;
}

bool HasPliesToJoin(const WMember& member) {
  return TakesPlyConnectors(member) && GetMostPlies(member) > 1 && !member.data.customSize;
}

int GetDefaultSize(const WMember& member) {
  const WMemberData& data = member.data;
  if (!IsScrew(data.connector) || data.plies[0] == AnyPlies) return 0;
  const float width = static_cast<float>(data.plies[0]) * data.width.from;
  for (const UsualScrew& usual : UsualScrews)
    if (std::abs(width - ToInternalLength(usual.totalWidth, Imperial, Scale::Inch)) <=
        ToInternalLength(1, Metric, Scale::Millimetre))
      return usual.sizes[static_cast<int>(data.connector) - static_cast<int>(PlyConnector::ScrewA)];
  return 0;
}

// Returns the sizes to choose from for the nails, screws or bolts that join the plies. Leaves
// out nails that are too short for the plies.
std::vector<CodedText> FillConnectorSizeList(const WMember& member) {
  const PlyConnector connector = member.data.connector;
  const std::vector<ConnectorSize> sizes = GetConnectorSizes(connector);
  const std::vector<std::string> texts = ConnectorSizeChoices(connector, 0).texts;
  std::vector<CodedText> lines;
  for (int code = 0; code < std::min(std::ssize(sizes), std::ssize(texts)); ++code)
    if (!IsNail(connector) || code == 0 ||
        sizes[code].length >= GetRequiredNailLength(member.data.width.from, sizes[code].diameter))
      lines.push_back({code, texts[code]});
  return lines;
}

FieldStates DescribeBuiltUp(const MemberInput& input) {
  using namespace BuiltUpForm;
  const WMember& member = input.GetMember();
  const WMemberData& data = member.data;
  const bool designed = data.connector != PlyConnector::None;
  // A file may contain nails, screws or bolts for a member that doesn't need any. The controls are then
  // enabled, so that the user can remove them.
  const bool shown = HasBuiltUpConnections(), enabled = HasPliesToJoin(member) || designed;
  std::vector<std::string> connectors{"Not designed"};
  for (int code = 1; code <= static_cast<int>(PlyConnector::Bolts); ++code)
    connectors.push_back(GetConnectorTypeName(static_cast<PlyConnector>(code)));
  return {ShowControl(Group).EnabledIf(enabled).ShownIf(shown),
          ShowLines(Connector, connectors, static_cast<int>(data.connector)).EnabledIf(enabled).ShownIf(shown),
          ShowCodes(Size, FillConnectorSizeList(member), data.connectorSize).EnabledIf(designed).ShownIf(shown),
          ShowCheck(StaggeredRows, data.staggeredRows).EnabledIf(designed).ShownIf(shown),
          ShowText(Note, enabled && TakesPlyConnectors(member) ? "" : LoadText(NeedsPlies)).ShownIf(shown)};
}

Refusal OnConnectorType(WMember& member, PlyConnector connector) {
  const bool mayBeMore = std::ranges::count(member.data.plies, AnyPlies) > 0;
  if (IsNail(connector) && (mayBeMore || GetMostPlies(member) > MostNailedPlies)) return LoadText(NoNailsInFourPlies);
  member.data.connector = connector;
  member.data.connectorSize = GetDefaultSize(member);
  return {};
}

Refusal ApplyBuiltUp(MemberInput& input, const FieldEntry& entry) {
  WMember& member = input.GetMember();
  switch (entry.control) {
    case BuiltUpForm::Connector: return OnConnectorType(member, static_cast<PlyConnector>(entry.index));
    case BuiltUpForm::Size: member.data.connectorSize = FillConnectorSizeList(member).at(entry.index).code; break;
    case BuiltUpForm::StaggeredRows: member.data.staggeredRows = entry.checked; break;
    default: return ReportUnknownControl(entry.control);
  }
  return {};
}

void UpdateBuiltUpConnections(MemberInput& input) {
  WMember& member = input.GetMember();
  WMemberData& data = member.data;
  if (!input.HasChanged(MemberChange::Size) && !input.HasChanged(MemberChange::Plies)) return;
  if (!HasPliesToJoin(member)) {
    data.connector = PlyConnector::None;
    data.staggeredRows = false;
  }
  const bool stillListed = std::ranges::count(FillConnectorSizeList(member), data.connectorSize, &CodedText::code) > 0;
  if (IsScrew(data.connector) || !stillListed) data.connectorSize = GetDefaultSize(member);
}

}  // namespace

const InputSubject BuiltUpInput{DescribeBuiltUp, ApplyBuiltUp, UpdateBuiltUpConnections};
