// Warns of cuts that weaken a member more than its design considers: level seats of sloped members, and long notches.
#include <algorithm>
#include <cmath>

#include "common/errors/ErrorCodes.h"
#include "common/text/NameList.h"
#include "common/units/QuantityText.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "member/results/WDesign.h"
#include "memberapp/report/ReportInput.h"
#include "memberapp/report/ReportText.h"
#include "memberapp/report/checks/CheckSections.h"

namespace {

const char* NameSlopedMember(const ReportInput& input) {
  return input.GetUsage() == Usage::RoofJoist ? "rafter" : input.IsBeamUsage() ? "beam" : "member";
}

std::string NameSupport(const WMember& member, int support) {
  return Format("support %d", support + !member.HasStartCantilever());
}

std::string NameSeatCut(const ReportInput& input) {
  return Format("seat cut of the %s", NameSlopedMember(input));
}

using LevelSeat = BearingResults::Support::LevelSeat;

// Returns the depth of the section, or that of the shallowest suggested section; 0 if there is none.
float GetLeastDepth(const ReportInput& input) {
  if (!input.IsDesignMode()) return input.section.d;
  float least = 0;
  for (const WProduct& found : input.member.results.candidates)
    if (found.GetSection()) least = least > 0 ? std::min(least, found.GetSection()->d) : found.GetSection()->d;
  return least;
}

// Returns a warning if the level seat of a sloped member needs a cut that is deeper than a notch may
// be: TQR 4.4.3, 5.4.5 and 8.4.1, O86 6.5.
WarningToConfirm WarnOfDeepSeats(const ReportInput& input) {
  const WMember& member = input.member;
  // Floor joists get no warning: a sloped one is usually the stringer of a stair, for which users enter
  // only the depth that remains below the steps.
  const bool isCut = !input.IsUpright() && !member.IsSlab() && !member.IsSteel() && !input.Is(MaterialType::IJoist) &&
                     input.GetUsage() != Usage::FloorJoist;
  const float depth = GetLeastDepth(input);
  if (!isCut || !(depth > 0)) return {};
  const bool isLaminated = input.Is(MaterialType::SCL) || (IsUSA() && input.Is(MaterialType::Glulam));
  const float limit = isLaminated ? 1 / 10.0f : 1 / 4.0f;
  std::string where;
  LevelSeat deepest;
  const std::vector<BearingResults::Support>& supports = input.designData.bearing.supports;
  for (int i = 0; i < std::ssize(supports); ++i) {
    const LevelSeat& seat = supports[i].levelSeat;
    if (seat.cut <= limit * depth + DefaultTolerance) continue;
    AppendToList(where, NameSupport(member, i));
    if (seat.cut > deepest.cut) deepest = seat;
  }
  if (where.empty()) return {};
  const auto size = [](float length) { return FormatSizeText(length, {.label = true}); };
  const char* share = isLaminated ? "1/10" : "1/4";
  const char* name = input.GetUsage() == Usage::RoofJoist ? "rafter" : "member";
  return {
      NameSeatCut(input),
      Format("WARNING: A horizontal seat of %s needs a cut %s deep in this %s at %s. ", size(deepest.length),
             size(deepest.cut), name, where) +
          (input.IsDesignMode() ? Format("The cut may be at most %s of the member's depth. Sections less than %s deep "
                                         "need a shorter seat, or a wedge as support.",
                                         share, size(deepest.cut / limit))
                                : Format("The cut may be at most %s of the member's depth, which is %s. Make the seat "
                                         "shorter, support the %s on a wedge, or choose a greater depth.",
                                         share, size(limit * depth), name))};
}

// US: returns a warning if a level seat would be cut into glulam or composite lumber between the ends of the member,
// where TQR 5.4.5 and 8.4.1 permit no notches.
WarningToConfirm WarnOfSeatsBetweenEnds(const ReportInput& input) {
  const WMember& member = input.member;
  const bool isGlulam = input.Is(MaterialType::Glulam);
  if (IsCanada() || input.IsUpright() || member.IsSlab() || !(isGlulam || input.Is(MaterialType::SCL))) return {};
  // A gap of up to 1/8 in, as below a flat roof, closes under the load: nobody cuts a seat for it.
  const float leastCut = ToInternalLength(0.125f, Imperial, Scale::Inch);
  std::string where;
  const std::vector<BearingResults::Support>& supports = input.designData.bearing.supports;
  for (int i = 1; i + 1 < std::ssize(supports); ++i)
    if (supports[i].levelSeat.cut > leastCut) AppendToList(where, NameSupport(member, i));
  if (where.empty()) return {};
  const char* name = NameSlopedMember(input);
  return {
      NameSeatCut(input),
      Format("WARNING: No horizontal seat may be cut into this %s at %s: %s may be notched only at its ends (TQR %s). "
             "Support the %s on a wedge there.",
             name, where, isGlulam ? "glulam" : "composite lumber", isGlulam ? "5.4.5" : "8.4.1", name)};
}

// Adds the supports at which a level seat leaves too little of this section, and keeps the deepest of these seats.
// Returns false if there are none.
bool AddWeakSeats(const ReportInput& input, const MemberDesignData& results, std::vector<std::string>& supports,
                  LevelSeat& deepest) {
  bool isWeak = false;
  for (int i = 0; i < std::ssize(results.bearing.supports); ++i) {
    const LevelSeat& seat = results.bearing.supports[i].levelSeat;
    if (!seat.tooWeak) continue;
    isWeak = true;
    const std::string support = NameSupport(input.member, i);
    if (!std::ranges::count(supports, support)) supports.push_back(support);
    if (seat.cut > deepest.cut) deepest = seat;
  }
  return isWeak;
}

// Returns a warning if the section above a level seat is too weak for the bending moment or the shear. After a search,
// the warning has the numbers of such sections in the list of suggestions.
WarningToConfirm WarnOfWeakSeats(const ReportInput& input) {
  std::vector<std::string> supports, rows;
  LevelSeat deepest;
  if (!input.IsDesignMode()) AddWeakSeats(input, input.designData, supports, deepest);
  const std::vector<WProduct>& suggested = input.member.results.candidates;
  for (size_t i = 0; input.IsDesignMode() && i < suggested.size(); ++i)
    if (const MemberDesignData* found = suggested[i].GetDesignResults(WDesignResults::Governing))
      if (AddWeakSeats(input, *found, supports, deepest)) rows.push_back(std::to_string(i + 1));
  if (supports.empty()) return {};
  const auto size = [](float length) { return FormatSizeText(length, {.label = true}); };
  const char* name = NameSlopedMember(input);
  return {NameSeatCut(input),
          Format("WARNING: A horizontal seat of %s needs a cut %s deep in this %s at %s. ", size(deepest.length),
                 size(deepest.cut), name, JoinTexts(supports)) +
              (rows.empty() ? "The remaining section is too weak. "
                            : Format("What remains of these suggested sections is too weak: %s. ", JoinTexts(rows))) +
              Format("Support the %s on a wedge instead, or choose a greater depth.", name)};
}

// Returns a warning if a notch is designed as shorter than it is. The design then leaves out the part in the middle
// third of the span, where notches are not permitted.
WarningToConfirm WarnOfNotchInMiddleThird(const ReportInput& input) {
  const auto& messages = input.designData.messages;
  const auto found = std::ranges::find(messages, ErrorCode::UnsupportedLengthReset, &DesignMessage::code);
  if (found == messages.end() || input.IsDesignMode()) return {};
  const char* clause = IsCanada()                       ? ""
                       : input.Is(MaterialType::Glulam) ? " (TQR 5.4.5)"
                       : input.Is(MaterialType::SCL)    ? " (TQR 8.4.1)"
                                                        : " (TQR 4.4.3.2)";
  return {Format("notches in the middle third%s", clause), "WARNING: " + ReplaceAll(found->text, "\n", " ")};
}

}  // namespace

std::vector<WarningToConfirm> ListCutWarnings(const ReportInput& input) {
  std::vector<WarningToConfirm> warnings{WarnOfDeepSeats(input), WarnOfSeatsBetweenEnds(input), WarnOfWeakSeats(input),
                                         WarnOfNotchInMiddleThird(input)};
  std::erase_if(warnings, [](const WarningToConfirm& warning) { return warning.text.empty(); });
  return warnings;
}
