// The ranges of width and depth within which the design searches. If the user sets both ends of a range to
// the same size, the member gets this size.
#include <algorithm>
#include <cmath>

#include "common/edition/EditionTraits.h"
#include "common/edition/FormTemplates.h"
#include "common/text/UnknownControl.h"
#include "member/design/GradeOfSize.h"
#include "member/model/DesignCases.h"
#include "member/model/joist/DepthProfile.h"
#include "memberapp/choices/InputRules.h"
#include "memberapp/choices/ProductChoice.h"

namespace {

enum SizeText : int {
  NominalInches = 324,
  DepthCaption = 519,
  WidthCaption = 547,
  PerPly = 1056,
  PerMember = 1437,
  Thickness = 1578,
  Mass = 2976,
  KilogramsPerMetre = 2981,
  PoundsPerFoot = 2982,
  Diameter = 7524,
  BeyondTaperedDepths = 587,
  RangeReversed = 27110,
  ListedOnly = 27111,
  TooSmall = 27112,
  CountsAsListed = 27149,
  UnusualSize = 27150
};

struct SizeBound {
  int control;
  SizeKind kind;
  bool upper;
};
constexpr SizeBound Bounds[] = {{ProductForm::WidthFrom, SizeKind::Width, false},
                                {ProductForm::WidthTo, SizeKind::Width, true},
                                {ProductForm::DepthFrom, SizeKind::Depth, false},
                                {ProductForm::DepthTo, SizeKind::Depth, true},
                                {ProductForm::Spacing, SizeKind::Wall, false}};

bool IsPanelStrip(const WMember& member) {
  return member.IsCLT() && member.IsSlab();
}

bool CanBeTyped(const WMember& member, SizeKind kind) {
  if (member.IsSteel()) return false;
  if (kind == SizeKind::Width) return !HasMaterial(member, {MaterialType::CLT, MaterialType::IJoist});
  return !IsPanelStrip(member) && (!HasMaterial(member, {MaterialType::IJoist}) || GetEdition().typedJoistDepths);
}

bool CanBeChosen(const WMember& member, const SizeBound& bound) {
  if (bound.kind == SizeKind::Width) return !IsPanelStrip(member) && !(bound.upper && member.data.tapered);
  return bound.kind == SizeKind::Wall || !HasOneOuterSize(member);
}

float GetBound(const WMember& member, const SizeBound& bound) {
  const WMemberData::Range& range = GetSizeRange(member, bound.kind);
  return bound.upper ? range.to : range.from;
}

// Returns the sizes in the list for one end of a size range. 0 stands for an open end. The present size is added if the
// catalogue doesn't have it and the user can't type it.
std::vector<float> ListLines(const WMember& member, const SizeBound& bound) {
  std::vector<float> sizes = ListOfferedSizes(member, bound.kind);
  const float size = GetBound(member, bound);
  const bool open = IsNearZero(size);
  if (!open && !CanBeTyped(member, bound.kind) && FindSize(member, bound.kind, sizes, size) < 0) sizes.push_back(size);
  if (open || sizes.size() != 1 || !member.GetGrade()) sizes.insert(sizes.begin(), 0);
  return sizes;
}

// Returns the text for a size. Inches are fractions if the settings say so. The thickness of cross-laminated panels is
// rounded to sixteenths of an inch: the panels are made in millimetres, but the trade names them by these fractions.
std::string WriteSize(const WMember& member, SizeKind kind, float size) {
  const bool inInches = !IsMetric() && size > 0 && !member.IsSteel() && !IsNominalSize(member, kind, size);
  if (inInches && member.IsCLT() && kind == SizeKind::Depth) {
    const float sixteenth = ToInternalLength(1 / 16.0f, Imperial, Scale::Inch);
    size = std::round(size / sixteenth) * sixteenth;
  }
  return inInches ? PositiveSize.Write(size) : FormatSize(member, kind, size);
}

FieldState ShowBound(const WMember& member, const SizeBound& bound) {
  if (bound.kind == SizeKind::Width && IsPanelStrip(member)) {
    FieldState strip = ShowLines(bound.control, {PositiveSize.Write(GetUnitWidth())}, 0).EnabledIf(false);
    strip.editable = false;
    return strip;
  }
  const std::vector<float> sizes = ListLines(member, bound);
  const float size = GetBound(member, bound);
  ChoiceList choices;
  for (const float listed : sizes) choices.Add(WriteSize(member, bound.kind, listed));
  choices.selected = FindSize(member, bound.kind, sizes, size);
  if (const int twin = choices.selected + member.data.sectionOccurrence;
      bound.kind == SizeKind::Depth && choices.selected >= 0 && twin > 0 && twin < std::ssize(sizes) &&
      sizes[twin] == sizes[choices.selected])
    choices.selected = twin;
  FieldState field = ShowEditableChoices(bound.control, std::move(choices), WriteSize(member, bound.kind, size));
  field.editable = CanBeTyped(member, bound.kind);
  return std::move(field).EnabledIf(CanBeChosen(member, bound));
}

std::string GetCaption(const WMember& member, SizeKind kind) {
  const bool width = kind == SizeKind::Width;
  if (IsSteelBeam(member)) return LoadText(width ? DepthCaption : Mass);
  if (member.IsSteel()) {
    const bool round = member.GetGrade() && static_cast<SteelShape>(member.GetGrade()->gradeKind) == SteelShape::Round;
    return LoadText(!width ? DepthCaption : round ? Diameter : WidthCaption);
  }
  if (width && IsPanelStrip(member) && EditionHas(EditionTrait::OwnPanels) && member.IsColumnLike())
    return "Design Width";
  if (!width && HasChangingDepth(member)) return "Left to right depth";
  const std::string& caption = member.IsGlulamSlab() ? LoadText(width ? Thickness : WidthCaption)
                                                     : LoadText(width ? WidthCaption : DepthCaption);
  return CanBeTyped(member, kind) ? MarkTypable(caption) : caption;
}

std::string GetUnit(const WMember& member, SizeKind kind) {
  if (kind == SizeKind::Depth && IsSteelBeam(member)) return LoadText(IsMetric() ? KilogramsPerMetre : PoundsPerFoot);
  const CustomerOptions& customer = GetEdition();
  if (kind == SizeKind::Width && CanBeBuiltUp(member) && customer.sizesPerPly)
    return Format(LoadText(customer.typedSizesUnmarked ? PerMember : PerPly), PositiveSize.GetUnit());
  const bool nominal = !IsPanelStrip(member) && IsNominalSize(member, kind, GetSizeRange(member, kind).from);
  return nominal ? LoadText(NominalInches) : PositiveSize.GetUnit();
}

FieldStates DescribeSizes(const MemberInput& input) {
  using namespace ProductForm;
  const WMember& member = input.GetMember();
  FieldStates fields{ShowControl(WidthRow).WithCaption(GetCaption(member, SizeKind::Width)),
                     ShowText(WidthUnit, GetUnit(member, SizeKind::Width)),
                     ShowControl(DepthRow).WithCaption(GetCaption(member, SizeKind::Depth)),
                     ShowText(DepthUnit, GetUnit(member, SizeKind::Depth)),
                     ShowControl(Footnote).ShownIf(!GetEdition().typedSizesUnmarked)};
  for (const SizeBound& bound : Bounds) {
    if (bound.kind != SizeKind::Wall)
      fields.push_back(ShowBound(member, bound));
    else if (IsSteelColumn(member))
      fields.push_back(ShowBound(member, bound).WithCaption(LoadText(Thickness)).WithUnit(GetUnit(member, bound.kind)));
  }
  return fields;
}

Refusal ReadTypedSize(const WMember& member, SizeKind kind, const std::string& text, float& size) {
  if (!CanBeTyped(member, kind)) return LoadText(ListedOnly);
  const ParsedNumber typed = ParseSize(member, kind, text);
  const float largest = ToInternalLength(20, Imperial, Scale::Foot);
  const bool open = typed.empty || (typed && typed.value == 0);
  if (!open && (!typed || typed.value <= MinimumMemberWidth() || typed.value > largest))
    return Format(LoadText(TooSmall), PositiveSize.Write(MinimumMemberWidth()) + " " + PositiveSize.GetUnit());
  const std::vector<float> listed = ListOfferedSizes(member, kind);
  if (HasChangingDepth(member) && !open && !listed.empty() &&
      (typed.value < listed.front() - DefaultTolerance || typed.value > listed.back() + DefaultTolerance))
    return LoadText(BeyondTaperedDepths);
  const int found = FindSize(member, kind, listed, typed.value);
  size = found < 0 ? typed.value : listed[found];
  return {};
}

// Tells the user if the typed size was replaced by a listed one that is larger, and so may be stronger. Also tells the
// user if the size is huge: millimetres may have been typed as inches.
void TellOfTypedSize(MemberInput& input, SizeKind kind, float typed, float size) {
  const auto write = [](float length) { return PositiveSize.Write(length) + " " + PositiveSize.GetUnit(); };
  const float asWritten = ToInternalLength(0.5f, Metric, Scale::Millimetre),
              largest = ToInternalLength(kind == SizeKind::Width ? 24 : 84, Imperial, Scale::Inch);
  if (size > typed + asWritten) input.Tell(Format(LoadText(CountsAsListed), write(size)));
  if (size > largest) input.Tell(Format(LoadText(UnusualSize), write(size)));
}

// US: tells the user if glulam has fewer than four laminations, since the design
// values of TQR table 5A don't hold for it.
void CheckLaminationCount(MemberInput& input) {
  const WMember& member = input.GetMember();
  if (!member.GetSpecies() || !member.data.customSize || IsNearZero(member.data.depth.from)) return;
  DBSection ply;
  ply.b = member.data.width.from;
  ply.d = member.data.depth.from;
  ply.custom = true;
  const std::string text = DescribeThinGlulam(*member.GetMaterial(), *member.GetSpecies(), member.GetGrade(), ply);
  if (!text.empty()) input.Tell(text);
}

Refusal ApplySizes(MemberInput& input, const FieldEntry& entry) {
  WMember& member = input.GetMember();
  const auto found = std::ranges::find(Bounds, entry.control, &SizeBound::control);
  if (found == std::end(Bounds)) return ReportUnknownControl(entry.control);
  const SizeBound& bound = *found;
  const std::vector<float> lines = ListLines(member, bound);
  float size = 0;
  if (entry.index >= 0) {
    size = lines.at(entry.index);
  } else {
    if (Refusal refusal = ReadTypedSize(member, bound.kind, entry.text, size)) return refusal;
    TellOfTypedSize(input, bound.kind, ParseSize(member, bound.kind, entry.text).value, size);
  }

  const bool twoEnds = bound.kind == SizeKind::Depth && HasChangingDepth(member);
  WMemberData::Range range = GetSizeRange(member, bound.kind);
  const auto write = [&](float shown) { return WriteSize(member, bound.kind, shown); };
  // The user wants one fixed size if both limits have the same text. The upper limit then gets the exact value of the
  // lower one, which may have more digits than the text.
  if (bound.upper && !twoEnds && write(size) == write(range.from)) size = range.from;
  if (bound.upper && !twoEnds && size > 0 && size < range.from - DefaultTolerance) return LoadText(RangeReversed);
  if (!bound.upper) range.from = size;
  if (bound.upper || !twoEnds) range.to = size;
  if (twoEnds) input.selection.rightDepthIsNewer = bound.upper;
  if (entry.control == ProductForm::DepthFrom)
    member.data.sectionOccurrence =
        static_cast<int>(std::count(lines.begin(), lines.begin() + std::max(entry.index, 0), size));
  ChooseSizeRange(input, bound.kind, range);
  CheckLaminationCount(input);
  return {};
}

}  // namespace

const InputSubject SizeInput{DescribeSizes, ApplySizes};
