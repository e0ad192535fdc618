// The details dialog with the fields for fire design: how many sides of the member are exposed to fire, and for how
// long it has to resist. Which sides these are is chosen in the form of the member.
#include <algorithm>

#include "common/text/UnknownControl.h"
#include "member/model/Membrane.h"
#include "memberapp/choices/InputRules.h"
#include "memberapp/choices/loads/LoadControls.h"
#include "memberapp/choices/loads/MemberDetails.h"

namespace {

using namespace DetailsForm;

QuantityField GetRatingField(const MemberInput& input) {
  return {.style = {.precision = 1}, .atLeast = ShortestFireDuration, .atMost = input.settings.gravity.MaxFireRating};
}

// Returns the numbers of exposed sides to choose from, including the member's own if it is unusual.
std::vector<CodedText> ListSideCounts(const WMember& member) {
  std::vector<int> counts = member.IsSlab() ? std::vector{0, 1} : std::vector{0, 3, 4};
  if (IsPemroseLamMember(member) && !member.IsSlab()) counts = {0, 1, 2, 3, 4};
  const int own = member.data.fireDesign.exposedSides;
  if (std::ranges::count(counts, own) == 0) counts.insert(std::ranges::upper_bound(counts, own), own);
  std::vector<CodedText> lines;
  for (const int count : counts) lines.push_back({count, std::to_string(count)});
  return lines;
}

FieldStates DescribeFireDetails(const MemberInput& input) {
  const WMember& member = input.GetMember();
  const WFireDesign& fire = member.data.fireDesign;
  const bool applies = FindField(FireInput.describe(input), FireForm::Sides)->IsOffered();
  const bool rated = applies && member.HasFireExposure();
  return {ShowCodes(ExposedSides, ListSideCounts(member), fire.exposedSides).EnabledIf(applies),
          ShowText(DetailsForm::FireRating, rated ? GetRatingField(input).Write(fire.requiredMinutes) : "")
              .EnabledIf(rated),
          ShowText(Note, LoadText(LoadInputText::NoFireDesign)).ShownIf(!applies)};
}

Refusal ApplyFireDetails(MemberInput& input, const FieldEntry& entry) {
  WMember& member = input.GetMember();
  WFireDesign& fire = member.data.fireDesign;
  if (entry.control == DetailsForm::FireRating) return TakeQuantity(entry, GetRatingField(input), fire.requiredMinutes);
  if (entry.control != DetailsForm::ExposedSides) return ReportUnknownControl(entry.control);
  const int sides = ListSideCounts(member).at(entry.index).code;
  // The form only shows protective boards while a side is exposed. If no side was exposed before, the member may still
  // have boards from earlier, which the user doesn't see. So they are removed.
  if (!member.HasFireExposure()) SetProtection(fire, BoardProtection::None);
  fire.exposedSides = sides;
  if (fire.exposedSides == 2) fire.exposed = {false, false, true, true};  // the right and the left side
  member.UpdateFireSides();
  RequireFireDuration(fire, input.settings.gravity);
  return {};
}

}  // namespace

const InputSubject FireDetails{DescribeFireDetails, ApplyFireDetails, [](MemberInput&) {}};
