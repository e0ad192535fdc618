// The number of plies of a built-up member, and how those of a column are joined.
#include <algorithm>

#include "common/edition/EditionTraits.h"
#include "common/text/UnknownControl.h"
#include "member/checks/ijoist/JoistSeries.h"
#include "memberapp/choices/InputRules.h"
#include "memberapp/choices/SpacingInput.h"

namespace {

enum PliesText : int { NoNailsInFourPlies = 27106, RangeReversed = 27110 };
constexpr int MostNailedPlies = 3;

std::vector<CodedText> ListPlies(const WMember& member, int chosen) {
  std::vector<CodedText> lines{{AnyPlies, "?"}};
  const int fewest = member.GetMinimumPlies(), most = GetMostOfferedPlies(member);
  for (int plies = fewest; plies <= most; ++plies) lines.push_back({plies, Format("%d", plies)});
  if (chosen != AnyPlies && (chosen < fewest || chosen > most)) lines.push_back({chosen, Format("%d", chosen)});
  return lines;
}

std::vector<CodedText> ListFasteners() {
  using enum BuiltUpFastener;
  const auto line = [](BuiltUpFastener fastener, const char* text) {
    return CodedText{static_cast<int>(fastener), text};
  };
  std::vector<CodedText> lines{line(Nailed, "Nailed"), line(Bolted, "Bolted")};
  if (IsCanada()) lines.push_back(line(SplitRing, "Split Ring"));
  if (IsCanada() || !EditionHas(EditionTrait::PliesAlwaysConnected))
    lines.push_back(line(NotConnected, "Not adequately connected"));
  return lines;
}

FieldStates DescribePlies(const MemberInput& input) {
  const WMember& member = input.GetMember();
  const bool builtUp = CanBeBuiltUp(member), hasPlies = !EditionHas(EditionTrait::SingleBeamsOnly);
  const bool shown = hasPlies && !(member.IsCLT() && GetEdition().offersCLT);
  const auto showBound = [&](int control, int plies) {
    return (builtUp ? ShowCodes(control, ListPlies(member, plies), plies) : ShowChoices(control, {}))
        .EnabledIf(builtUp)
        .ShownIf(shown);
  };
  FieldStates fields{ShowControl(ProductForm::PliesRow).EnabledIf(builtUp).ShownIf(shown),
                     showBound(ProductForm::PliesFrom, member.data.plies[0]),
                     showBound(ProductForm::PliesTo, member.data.plies[1]).EnabledIf(!member.data.tapered)};
  if (member.IsColumnLike())
    fields.push_back(
        ShowCodes(ColumnForm::Connection, ListFasteners(), builtUp ? static_cast<int>(member.data.builtUpFastener) : -1)
            .EnabledIf(builtUp)
            .ShownIf(hasPlies));
  return fields;
}

bool IsNailedBeam(const WMember& member) {
  const PlyConnector connector = member.data.connector;
  return member.beam && GetEdition().builtUpConnections && connector >= PlyConnector::CommonNails &&
         connector <= PlyConnector::PowerDrivenNails;
}

Refusal ApplyPlies(MemberInput& input, const FieldEntry& entry) {
  WMember& member = input.GetMember();
  if (entry.control == ColumnForm::Connection) {
    member.data.builtUpFastener = static_cast<BuiltUpFastener>(ListFasteners().at(entry.index).code);
    return {};
  }
  const bool upper = entry.control == ProductForm::PliesTo;
  if (!upper && entry.control != ProductForm::PliesFrom) return ReportUnknownControl(entry.control);
  auto& [from, to] = member.data.plies;
  const int plies = ListPlies(member, upper ? to : from).at(entry.index).code;
  if (plies != AnyPlies && plies > MostNailedPlies && IsNailedBeam(member)) return LoadText(NoNailsInFourPlies);
  if (upper && from != AnyPlies && plies < from) return LoadText(RangeReversed);
  const bool hadThree = HasThreePlies(member);
  if (!upper) from = plies;
  to = plies;
  if (!hadThree) ShareLoadAmongPlies(input);
  input.Changed(MemberChange::Plies);
  return {};
}

void LimitPlies(MemberInput& input) {
  WMember& member = input.GetMember();
  WMemberData& data = member.data;
  if (!CanBeBuiltUp(member)) {
    data.builtUpFastener = BuiltUpFastener::NoPlies;
    data.plies = {AnyPlies, AnyPlies};
    return;
  }
  if (data.builtUpFastener == BuiltUpFastener::NoPlies) data.builtUpFastener = BuiltUpFastener::Nailed;
  const bool startsSingle = UsesEditionIJoistData(member.GetMaterialType()) ||
                            (EditionHas(EditionTrait::SinglePlyAtFirst) && member.IsWallStud());
  if (input.HasChanged(MemberChange::Material) && startsSingle) data.plies = {1, 1};
  // The form of this edition doesn't ask for the number of plies, so a number that is left to the design becomes 1.
  if (EditionHas(EditionTrait::SingleBeamsOnly)) std::ranges::replace(data.plies, AnyPlies, 1);
  for (int& plies : data.plies)
    if (plies != AnyPlies) plies = std::max(std::min(plies, GetMostOfferedPlies(member)), member.GetMinimumPlies());
}

void FollowPlies(MemberInput& input) {
  WMember& member = input.GetMember();
  if (!member.GetMaterial() || (!input.HasChanged(MemberChange::Size) && !input.HasChanged(MemberChange::Plies)))
    return;
  const auto before = member.data.plies;
  const bool hadThree = HasThreePlies(member);
  LimitPlies(input);
  const auto [from, to] = member.data.plies;
  member.data.product.plies = !CanBeBuiltUp(member) ? 1 : from == to && from != AnyPlies ? from : 0;
  if (member.data.plies == before) return;
  if (!hadThree) ShareLoadAmongPlies(input);
  input.Changed(MemberChange::Plies);
}

}  // namespace

int GetMostOfferedPlies(const WMember& member) {
  const int most = member.GetDefaultMaxPlies();
  if (!UsesEditionIJoistData(member.GetMaterialType())) return most;
  const std::string series = member.GetGrade() ? member.GetGrade()->name : "";
  return std::min(most, GetMostJoistPlies(member.GetMaterial()->multiPly, series, member.iJoist.header));
}

const InputSubject PliesInput{DescribePlies, ApplyPlies, FollowPlies};
