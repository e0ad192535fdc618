// Warns of cuts that weaken a member more than its design considers: level seats of sloped members, and long notches.
#include <algorithm>
#include <cmath>
#include <set>

#include "common/errors/ErrorCodes.h"
#include "common/text/NameList.h"
#include "common/units/QuantityText.h"
#include "common/units/Tolerances.h"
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

// US: true for glulam and composite lumber, which may be notched only at their ends (TQR 5.4.5, 8.4.1).
bool MayOnlyBeCutAtEnds(const ReportInput& input) {
  return IsUSA() && (input.Is(MaterialType::Glulam) || input.Is(MaterialType::SCL));
}

// US: returns a warning if a level seat would be cut into glulam or composite lumber between the ends of the member,
// where TQR 5.4.5 and 8.4.1 permit no notches.
WarningToConfirm WarnOfSeatsBetweenEnds(const ReportInput& input) {
  const WMember& member = input.member;
  const bool isGlulam = input.Is(MaterialType::Glulam);
  if (!MayOnlyBeCutAtEnds(input) || input.IsUpright() || member.IsSlab()) return {};
  std::string where;
  const std::vector<BearingResults::Support>& supports = input.designData.bearing.supports;
  for (int i = 1; i + 1 < std::ssize(supports); ++i)
    if (supports[i].levelSeat.cut > 0) AppendToList(where, NameSupport(member, i));
  if (where.empty()) return {};
  const char* name = NameSlopedMember(input);
  return {
      NameSeatCut(input),
      Format("WARNING: No horizontal seat may be cut into this %s at %s: %s may be notched only at its ends (TQR %s). "
             "Support the %s on a wedge there.",
             name, where, isGlulam ? "glulam" : "composite lumber", isGlulam ? "5.4.5" : "8.4.1", name)};
}

// The supports at which a level seat isn't permitted, or weakens the member too much.
struct BadSeats {
  std::set<int> tooDeep, tooWeak;
  std::vector<std::string> weakRows;  // after a search: the numbers of suggested sections that a seat leaves too weak
  LevelSeat deepest;
};

// A notch may be at most this share of the depth: TQR 4.4.3, 5.4.5 and 8.4.1, O86 6.5.
struct CutLimit {
  float share;
  const char* text;
};

CutLimit GetCutLimit(const ReportInput& input) {
  const bool isLaminated = input.Is(MaterialType::SCL) || (IsUSA() && input.Is(MaterialType::Glulam));
  return isLaminated ? CutLimit{1 / 10.0f, "1/10"} : CutLimit{1 / 4.0f, "1/4"};
}

BadSeats FindBadSeats(const ReportInput& input) {
  BadSeats bad;
  // Adds the supports of this section whose seats are bad. Returns false if there are none.
  const auto add = [&](std::set<int>& supports, const MemberDesignData& results, auto isBad) {
    bool isAny = false;
    const int last = static_cast<int>(results.bearing.supports.size()) - 1;
    for (int i = 0; i <= last; ++i) {
      const LevelSeat& seat = results.bearing.supports[i].levelSeat;
      const bool hasOwnWarning = MayOnlyBeCutAtEnds(input) && i > 0 && i < last;
      if (hasOwnWarning || !isBad(seat)) continue;
      supports.insert(i);
      if (seat.cut > bad.deepest.cut) bad.deepest = seat;
      isAny = true;
    }
    return isAny;
  };
  const float depth = GetLeastDepth(input), limit = GetCutLimit(input).share * depth + DefaultTolerance;
  if (depth > 0) add(bad.tooDeep, input.designData, [&](const LevelSeat& seat) { return seat.cut > limit; });
  const auto isTooWeak = [](const LevelSeat& seat) { return seat.tooWeak; };
  if (!input.IsDesignMode()) {
    add(bad.tooWeak, input.designData, isTooWeak);
    return bad;
  }
  const std::vector<WProduct>& suggested = input.member.results.candidates;
  for (size_t i = 0; i < suggested.size(); ++i)
    if (const MemberDesignData* found = suggested[i].GetDesignResults(WDesignResults::Governing))
      if (add(bad.tooWeak, *found, isTooWeak)) bad.weakRows.push_back(std::to_string(i + 1));
  return bad;
}

// Returns a warning that names each support at which a level seat would be cut deeper than a notch may be, or would
// leave a section that is too weak for the bending moment or the shear.
WarningToConfirm WarnOfSeats(const ReportInput& input) {
  // Floor joists get no warning: a sloped one is usually the stringer of a stair, for which users enter
  // only the depth that remains below the steps.
  if (input.IsUpright() || input.member.IsSlab() || input.member.IsSteel() || input.Is(MaterialType::IJoist) ||
      input.GetUsage() == Usage::FloorJoist)
    return {};
  const BadSeats bad = FindBadSeats(input);
  std::set<int> all = bad.tooDeep;
  all.insert(bad.tooWeak.begin(), bad.tooWeak.end());
  if (all.empty()) return {};
  const auto name = [&](const std::set<int>& supports) {
    std::string names;
    for (const int support : supports) AppendToList(names, NameSupport(input.member, support));
    return names;
  };
  const auto size = [](float length) { return FormatSizeText(length, {.label = true}); };
  const char* member = NameSlopedMember(input);
  const CutLimit limit = GetCutLimit(input);
  std::string text = Format("WARNING: A horizontal seat of %s needs a cut %s deep in this %s at %s.",
                            size(bad.deepest.length), size(bad.deepest.cut), member, name(all));
  if (!bad.weakRows.empty())
    text += Format(" What remains of these suggested sections is too weak: %s.", JoinTexts(bad.weakRows));
  else if (!bad.tooWeak.empty())
    text += " The remaining section is too weak" + (bad.tooWeak == all ? "." : Format(" at %s.", name(bad.tooWeak)));
  if (!bad.tooDeep.empty())
    text += Format(" The cut may be at most %s of the member's depth", limit.text) +
            (input.IsDesignMode() ? Format(". Sections less than %s deep need a shorter seat, or a wedge as support.",
                                           size(bad.deepest.cut / limit.share))
                                  : Format(", which is %s.", size(limit.share * GetLeastDepth(input))));
  if (bad.tooDeep.empty() || (input.IsDesignMode() && !bad.tooWeak.empty()))
    text += Format(" Support the %s on a wedge instead, or choose a greater depth.", member);
  else if (!input.IsDesignMode())
    text += Format(" Make the seat shorter, support the %s on a wedge, or choose a greater depth.", member);
  return {NameSeatCut(input), text};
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
  std::vector<WarningToConfirm> warnings{WarnOfSeats(input), WarnOfSeatsBetweenEnds(input),
                                         WarnOfNotchInMiddleThird(input)};
  std::erase_if(warnings, [](const WarningToConfirm& warning) { return warning.text.empty(); });
  return warnings;
}
