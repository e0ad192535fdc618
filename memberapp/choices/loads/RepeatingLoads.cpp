// Adds a row of equal point loads, or of points of interest.
#include <algorithm>

#include "member/texts/LoadValues.h"
#include "memberapp/choices/InputRules.h"
#include "memberapp/choices/loads/LoadInput.h"

namespace {

Refusal Invalid(const std::string& reason) {
  return Format(LoadText(LoadInputText::InvalidLoad), reason);
}
Refusal Invalid(int reason) {
  return Invalid(LoadText(reason));
}

Refusal CheckRow(const LoadInput& input, const RepeatingLoads& row, float tolerance) {
  if (input.page == LoadPage::Loads && AreEqual(row.magnitude, 0, GetTolerance(Quantity::Force, StoredUnitSystem)))
    return Invalid(LoadInputText::MagnitudeTooSmall);
  const float length = input.GetMember().GetLoadLength();
  if (row.start <= -DefaultTolerance || row.end - length >= tolerance)
    return Invalid(DescribeLocationRange({.kind = Quantity::Length}, length));
  if (row.start > row.end) return Invalid(LoadInputText::EndBeforeStart);
  return row.spacing < tolerance ? Invalid(LoadInputText::SpacingInvalid) : Refusal();
}

// Returns the positions of the loads. Stops after one more than a member can have, which is enough to refuse the row.
std::vector<float> ListPlaces(const RepeatingLoads& row, float length, float tolerance) {
  std::vector<float> places;
  for (int i = 0; i <= MostLoads && row.start + i * row.spacing <= row.end + tolerance; ++i)
    places.push_back(std::clamp(row.start + i * row.spacing, 0.0f, length));
  return places;
}

Refusal CheckRoom(const LoadInput& input, const std::vector<float>& places, float tolerance) {
  const WMember& member = input.GetMember();
  if (member.data.loads.GetSize() + std::ssize(places) > MostLoads) return LoadText(LoadInputText::TooManyLoads);
  for (int span = 0; input.page == LoadPage::Loads && span < member.GetSpanCount(); ++span) {
    const float from = member.GetSupportLocation(span) - tolerance,
                to = member.GetSupportLocation(span + 1) + tolerance;
    const auto added = std::ranges::count_if(places, [&](float place) { return place >= from && place <= to; });
    if (CountLoadsOnSpan(member, span) + added > MostLoadsOnSpan)
      return Format(LoadText(LoadInputText::MostLoadsOnSpan), MostLoadsOnSpan);
  }
  return {};
}

}  // namespace

Refusal AddRepeatingLoads(LoadInput& input, const RepeatingLoads& row) {
  const WMember& member = input.GetMember();
  const float tolerance = GetTolerance(Quantity::Length, StoredUnitSystem);
  if (Refusal refusal = CheckRow(input, row, tolerance)) return refusal;
  const std::vector<float> places = ListPlaces(row, member.GetLoadLength(), tolerance);
  if (Refusal refusal = CheckRoom(input, places, tolerance)) return refusal;

  LoadEntry entry;
  entry.type = input.draft.entry.type;
  entry.pattern = input.draft.entry.pattern;
  entry.exterior = input.draft.entry.exterior;
  entry.shape = input.page == LoadPage::Loads ? WLoadShape::Point : WLoadShape::PointOfInterest;
  entry.fromMemberEnd = member.HasOverallLength();
  Refusal refusal;  // stays empty: there are enough names for all loads
  const WLoad* last = nullptr;
  for (const float place : places) last = AppendLoad(input, entry, {row.magnitude, 0, place, place}, refusal);
  SelectLoadInDocument(input, last);
  ShowLoadInEntry(input, last);
  LoadsChanged(input);
  return refusal;
}
