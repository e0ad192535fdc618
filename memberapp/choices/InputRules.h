#pragma once
// What several subjects of the input forms ask about a member or the edition, and the fields that they have in common.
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

// For trussed, tapered and ridged joists.
bool HasTrussForm();

bool HasUsage(const WMember& member, std::initializer_list<Usage> usages);
bool HasMaterial(const WMember& member, std::initializer_list<MaterialType> types);
bool HasProduct(const WMember& member, std::initializer_list<ProductCode> products);
inline bool IsUsedAsBeam(const WMember& member) {
  return HasUsage(member, {Usage::Beam, Usage::RoofBeam});
}
// The usual support for the kind of document; trussed joists hang from their top chords, or stand on steel.
WSupportingMember MakeNewSupport(const MemberInput& input);
// Joists and studs.
inline bool IsUsedInFraming(const WMember& member) {
  return HasUsage(member, {Usage::FloorJoist, Usage::RoofJoist, Usage::WallStud});
}
inline bool IsSteelColumn(const WMember& member) {
  return member.IsSteel() && member.IsColumnLike();
}
float GetEffectiveLengthFactor(EndConditions ends);  // Ke of a column, until another is entered
bool CanBeBuiltUp(const WMember& member);
int GetMostOfferedPlies(const WMember& member);  // of its size
// Over an interior support the top edge is in tension; glulam is notched at its ends only.
bool TakesNotch(const WMember& member, int node, NotchKind kind);
// Two supports at least keep the member from rolling over.
bool MustBrace(const WMember& member, int node);
// Whether the member takes the usual limits of deflection: one of another type, or when I-joists take the place of
// others.
bool TakesUsualLimits(const MemberInput& input);
// A Run makes a table of spans or of web holes.
bool MakesSpanTable(const MemberInput& input);
bool MakesWebHoleTable(const MemberInput& input);

// Inches or millimetres.
inline const QuantityField PositiveSize{.kind = Quantity::ShortLength, .above = 0};
// Feet or metres; also feet, inches and sixteenths without their marks, where the settings say so.
QuantityField GetSpanField(const MemberInput& input);
// A length was typed that no span has: neither added nor put in the place of the selected one.
bool IsSpanUntaken(const MemberInput& input);

// The caption of a list into which one may also type, with the mark that the form's footnote explains.
std::string MarkTypable(std::string caption);

// A list whose lines stand for codes, and the code of the chosen line.
FieldState ShowCodes(int control, const std::vector<CodedText>& lines, int code);
FieldState ShowLines(int control, std::vector<std::string> lines, int selected);

// A spacing of lateral supports: a length, or one of the two words for LateralSupport's codes.
struct BracingWords {
  int atSupports, continuous;  // numbers of texts
};
FieldState ShowBracing(int control, BracingWords words, float spacing);
Refusal TakeBracing(MemberInput& input, const FieldEntry& entry, BracingWords words, float& spacing);

// What weakens a member is not given up in silence. "wet service"
void TellReset(MemberInput& input, const std::string& entries);

// Loads keep their places when the support below them or the member's end moves away: names those that reach `from`,
// the first place that has moved, and still lie on the member. A post at the end of a cantilever would stand within it.
void TellLoadsThatStay(MemberInput& input, float from);

// Marks the change unless the entry was refused.
Refusal ChangedUnless(Refusal refusal, MemberInput& input, MemberChange change);

// What a likely slip of the unit or of a digit is told as; nothing for other values.
std::optional<std::string> QuestionSpacing(float spacing);        // of joists and studs
std::optional<std::string> QuestionDeflectionLimit(float ratio);  // of span to deflection
// A percentage; shares of one are refused.
Refusal TakePercentage(const FieldEntry& entry, const QuantityField& field, float& percent);

// Fire durations are typed in minutes: 1 and 2 are meant as hours.
inline constexpr float ShortestFireDuration = 10;
// The usual duration for a member that has none.
void RequireFireDuration(WFireDesign& fire, const WGravityDesignSettings& gravity);
const std::string& GetProtectionLine(BoardProtection kind);  // "15.9 mm gypsum board"
