#pragma once
// Functions that several files of memberapp/choices need: they ask for the use and the material of a member, describe
// fields and lists, and write messages about unusual entries.
#include <initializer_list>

#include "common/edition/CustomerOptions.h"
#include "common/edition/EditionRules.h"
#include "common/settings/WSSettings.h"
#include "common/text/TextLists.h"
#include "common/units/UnitConversion.h"
#include "member/model/EditionMembers.h"
#include "member/model/wmember/WMember.h"
#include "memberapp/choices/InputControls.h"
#include "memberapp/choices/InputSubjects.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

// True if the edition has forms for trussed, tapered and ridged joists.
bool HasTrussForm();
bool ShowsProjectLines(const WMember& member);  // true if its form has lines for the description of the project

bool HasUsage(const WMember& member, std::initializer_list<Usage> usages);
bool HasMaterial(const WMember& member, std::initializer_list<MaterialType> types);
bool HasProduct(const WMember& member, std::initializer_list<ProductCode> products);
inline bool IsUsedAsBeam(const WMember& member) {
  return HasUsage(member, {Usage::Beam, Usage::RoofBeam});
}
// Returns the support that a new beam, column or span of this document gets: a copy of the support that the user
// described last. Trussed joists always get a hanger or, if they are of the kind PlatedTruss, a support of steel.
WSupportingMember MakeNewSupport(const MemberInput& input);
// True for joists and studs.
inline bool IsUsedInFraming(const WMember& member) {
  return HasUsage(member, {Usage::FloorJoist, Usage::RoofJoist, Usage::WallStud});
}
inline bool IsSteelColumn(const WMember& member) {
  return member.IsSteel() && member.IsColumnLike();
}
bool CanBeBuiltUp(const WMember& member);
// Returns the largest number of plies that is offered for the member's material and width.
int GetMostOfferedPlies(const WMember& member);
// True if this kind of notch is permitted at this support. Over interior supports the top edge is in tension, so only
// the bottom may be notched there. Glulam and composite lumber may be notched at their ends only.
bool TakesNotch(const WMember& member, int node, NotchKind kind);
// True if this support has to restrain the member laterally: at least two supports must keep it from rolling over.
bool MustBrace(const WMember& member, int node);
// True if the usual deflection limits replace those of the member: after a change of its type, or if the member
// changes between I-joists and other materials.
bool TakesUsualLimits(const MemberInput& input);
// Return whether the Run command makes a table instead of designing the member: a table of the
// longest spans, or of places for web holes.
bool MakesSpanTable(const MemberInput& input);
bool MakesWebHoleTable(const MemberInput& input);

// The field for a length above 0, in inches or millimetres.
inline const QuantityField PositiveSize{.kind = Quantity::ShortLength, .above = 0};
// Returns the field for a span in feet or metres. If the settings say so, feet, inches and
// sixteenths can be typed without their marks.
QuantityField GetSpanField(const MemberInput& input);
// True if the user has typed a length for a span, but neither added a span with it nor changed the selected one.
bool IsSpanUntaken(const MemberInput& input);

// Marks the caption of a list in which other values can be typed, too. The footnote of the form explains the mark.
std::string MarkTypable(std::string caption);

// Return the field for a list. ShowCodes: each line stands for a code, and the line of `code` is selected. ShowLines:
// `selected` is the index of the selected line.
FieldState ShowCodes(int control, const std::vector<CodedText>& lines, int code);
FieldState ShowLines(int control, std::vector<std::string> lines, int selected);

// The first two lines in a list for the spacing of lateral supports: support only where the member itself has supports,
// and continuous support. Other spacings are typed.
struct BracingWords {
  // Numbers of the texts for support only where the member itself has supports, and for continuous support.
  int atSupports, continuous;
};
FieldState ShowBracing(int control, BracingWords words, float spacing);
Refusal TakeBracing(MemberInput& input, const FieldEntry& entry, BracingWords words, float& spacing);

// Tells the user that entries which weakened the member were reset. `entries`: for example "wet service".
void TellReset(MemberInput& input, const std::string& entries);

// Tells the user which loads have kept their position although the spans or the height of the member have changed. For
// example, a post that stood on the end of a cantilever now stands somewhere within it. `from`: the first place that
// has moved; only loads beyond it are named.
void TellLoadsThatStay(MemberInput& input, float from);

// If the entry was accepted (`refusal` is empty), marks this change in `input`. Returns `refusal`.
Refusal ChangedUnless(Refusal refusal, MemberInput& input, MemberChange change);

// Returns a question if joists or studs are so close together that the unit or a
// digit is probably wrong; otherwise nothing.
std::optional<std::string> QuestionSpacing(float spacing);
// Returns a question if a limit of deflection, as span / deflection, is so small that
// it is probably wrong; otherwise nothing.
std::optional<std::string> QuestionDeflectionLimit(float ratio);
// Reads a percentage. Refuses a number between 0 and 1, like 0.5, which probably means 50 %.
Refusal TakePercentage(const FieldEntry& entry, const QuantityField& field, float& percent);

// Fire durations are typed in minutes. Shorter ones, like 1 or 2, are probably meant in hours.
inline constexpr float ShortestFireDuration = 10;
// Gives the member the fire duration of the settings (GetUsualFireDuration) if it has none.
void RequireFireDuration(WFireDesign& fire, const WGravityDesignSettings& gravity);
// Returns the text for a kind of fire protection, for example: 15.9 mm gypsum board
const std::string& GetProtectionLine(BoardProtection kind);
