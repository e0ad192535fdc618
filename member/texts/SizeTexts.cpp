#include "member/texts/SizeTexts.h"

#include <algorithm>
#include <cmath>

#include "common/base/SetRevert.h"
#include "common/materials/DerivedValues.h"
#include "common/units/Lengths.h"
#include "common/units/UnitConversion.h"
#include "platform/core/Text.h"

namespace {

constexpr float poundsPerFoot = 2.20462f * 0.3048f;  // 1 kg/m in lb/ft

// One size of the catalogue.
struct ListedSize {
  float stored = 0;   // the value that members store
  float nominal = 0;  // in inches; for the mass of steel beams in lb/ft
};

struct SizeList {
  std::vector<ListedSize> sizes;
  bool isMass = false;

  // Adds a size once, as several sections may have the same depth.
  void Add(float stored, float nominal) {
    if (std::ranges::none_of(sizes, [&](const ListedSize& size) { return AreEqual(size.stored, stored); }))
      sizes.push_back({stored, nominal});
  }
};

bool IsWithin(const WMemberData::Range& range, float size) {
  constexpr float open = 0.001f;  // a bound up to this value means that there is none
  return (range.from <= open || size >= range.from - GetSizeTolerance()) &&
         (range.to <= open || size <= range.to + GetSizeTolerance());
}

// Returns the widths for which sections are offered: the width of the member, or all widths in its range. For steel,
// returns only the first of them, so that a list doesn't mix the sizes of different shapes.
std::vector<const WidthEntry*> GetOfferedWidths(const WMember& member) {
  std::vector<const WidthEntry*> widths;
  const GradeEntry* grade = member.GetGrade();
  const WidthEntry* own = member.GetWidthRecord();
  if (own && own->custom) own = grade ? grade->FindWidthByActualSize(own->actual, GetSizeTolerance()) : nullptr;
  if (own) widths.push_back(own);
  if (!grade || member.GetWidthRecord()) return widths;
  for (const WidthEntry& width : grade->GetWidths()) {
    if (IsWithin(member.data.width, IsSteelBeam(member) ? width.groupD : width.actual)) widths.push_back(&width);
    if (member.IsSteel() && !widths.empty()) break;
  }
  return widths;
}

SizeList GetListedSizes(const WMember& member, SizeKind kind) {
  SizeList list;
  const bool steelBeam = IsSteelBeam(member);
  if (kind == SizeKind::Width) {
    if (!member.GetGrade()) return list;
    for (const WidthEntry& width : member.GetGrade()->GetWidths())
      steelBeam ? list.Add(width.groupD, width.groupNominalD) : list.Add(width.actual, width.nominal);
    return list;
  }
  list.isMass = steelBeam && kind == SizeKind::Depth;
  const std::vector<const WidthEntry*> widths = GetOfferedWidths(member);
  for (const WidthEntry* width : widths)
    for (const SectionEntry& section : width->sections) {
      if (list.isMass)
        list.Add(section.nominalMass, section.nominalWeight);
      else if (kind == SizeKind::Depth)
        list.Add(section.d, section.nominalD);
      else
        list.Add(section.listedT, section.nominalT);
    }
  if (widths.size() > 1) std::ranges::sort(list.sizes, {}, &ListedSize::stored);
  return list;
}

float GetOwnSize(const WMember& member, SizeKind kind) {
  const WidthEntry* width = member.GetWidthRecord();
  const SectionEntry* section = member.GetSection();
  switch (kind) {
    case SizeKind::Width: return width ? IsSteelBeam(member) ? width->groupD : width->actual : 0;
    case SizeKind::Depth: return section ? IsSteelBeam(member) ? section->nominalMass : section->d : 0;
    case SizeKind::Wall: return member.GetSectionColumnValue();
  }
  return 0;
}

const ListedSize* FindListed(const SizeList& list, float stored) {
  const float tolerance = list.isMass ? 0.01f : GetSizeTolerance();
  const ListedSize* best = nullptr;
  for (const ListedSize& size : list.sizes)
    if (std::fabs(size.stored - stored) < tolerance &&
        (!best || std::fabs(size.stored - stored) < std::fabs(best->stored - stored)))
      best = &size;
  return best;
}

std::string WriteLength(float stored, bool label) {
  const SetRevert<UNITS> inches(Formats.ImperialLengthStyle, 1);  // feet are never shown
  return FormatLength(
      stored,
      {.length = 1, .precision = IsMetric() ? 1 : 4, .truncation = TRUNCATION_STYLE::RemoveZeros, .label = label});
}

std::string Write(const SizeList& list, float stored, bool label) {
  const ListedSize* listed = IsMetric() ? nullptr : FindListed(list, stored);
  if (!list.isMass) return WriteLength(listed ? Inches(listed->nominal) : stored, label);
  const float mass = listed ? listed->nominal : IsMetric() ? stored : stored * poundsPerFoot;
  return Format("%g%s", mass, !label ? "" : IsMetric() ? " kg/m" : " plf");
}

}  // namespace

std::string FormatSize(const WMember& member, SizeKind kind, float size, bool label) {
  return IsNearZero(size) ? ZeroText() : Write(GetListedSizes(member, kind), size, label);
}
std::string FormatSize(const WMember& member, SizeKind kind, bool label) {
  return FormatSize(member, kind, GetOwnSize(member, kind), label);
}

ParsedNumber ParseSize(const WMember& member, SizeKind kind, const std::string& text) {
  if (EqualNoCase(Trim(text), ZeroText())) return {};
  const SizeList list = GetListedSizes(member, kind);
  if (!list.isMass) {
    ParsedNumber typed = ParseLength(text, 1);
    if (!typed || IsMetric()) return typed;
    const float rounded = Inches(member.IsCLT() ? 1 / 16.0f : 1 / 64.0f);  // panel sizes are given in sixteenths
    for (const ListedSize& size : list.sizes)
      if (AreEqual(Inches(size.nominal), typed.value, rounded)) return {size.stored, {}, false};
    return typed;
  }
  double mass = 0;
  if (!ParseNumber(text, mass) || !(mass >= 0)) return {0, "Enter the mass as a number.", Trim(text).empty()};
  const float typed = static_cast<float>(mass);
  if (!IsMetric())
    for (const ListedSize& size : list.sizes)
      if (AreEqual(size.nominal, typed)) return {size.stored, {}, false};
  return {IsMetric() ? typed : typed / poundsPerFoot, {}, false};
}

ChoiceList SizeChoices(const WMember& member, SizeKind kind, bool withUnknown) {
  const SizeList list = GetListedSizes(member, kind);
  const ListedSize* own = FindListed(list, GetOwnSize(member, kind));
  ChoiceList choices;
  if (withUnknown && list.sizes.size() != 1) choices.Add(ZeroText(), !own);
  for (const ListedSize& size : list.sizes) choices.Add(Write(list, size.stored, false), &size == own);
  if (choices.selected < 0 && list.sizes.size() == 1 && withUnknown) choices.selected = 0;
  return choices;
}

bool IsSteelBeam(const WMember& member) {
  const DatabaseType list = member.data.databaseType;
  return member.IsSteel() && list != DatabaseType::Column && list != DatabaseType::Wall &&
         list != DatabaseType::WallSlab;
}

std::vector<float> ListSizes(const WMember& member, SizeKind kind) {
  std::vector<float> sizes;
  for (const ListedSize& size : GetListedSizes(member, kind).sizes) sizes.push_back(size.stored);
  return sizes;
}

bool IsNominalSize(const WMember& member, SizeKind kind, float size) {
  const SizeList list = GetListedSizes(member, kind);
  const ListedSize* listed = IsMetric() || list.isMass ? nullptr : FindListed(list, size);
  return listed && !AreEqual(Inches(listed->nominal), listed->stored, ToInternalLength(1, Metric, Scale::Millimetre));
}

std::string FormatGlulamWidth(const WMember& member) {
  if (member.data.useMemberWidth) return "Width b";
  const float width = member.data.laminationWidth;
  return width <= 1.00001f ? "Database" : WriteLength(width, false);
}

std::vector<std::string> ListSectionTexts(const WMember& member) {
  std::vector<std::string> texts;
  if (!member.GetGrade()) return texts;
  const SizeList widths = GetListedSizes(member, SizeKind::Width);
  const bool steelBeam = IsSteelBeam(member);
  for (const WidthEntry& width : member.GetGrade()->GetWidths()) {
    const std::string widthText = Write(widths, steelBeam ? width.groupD : width.actual, false);
    SizeList depths;
    depths.isMass = steelBeam;
    for (const SectionEntry& section : width.sections)
      steelBeam ? depths.Add(section.nominalMass, section.nominalWeight) : depths.Add(section.d, section.nominalD);
    for (const ListedSize& depth : depths.sizes)
      texts.push_back(widthText + " x " + Write(depths, depth.stored, false));
  }
  return texts;
}

int GetSpeciesGroup(const WMember& member) {
  if (!member.GetSpecies() || !member.GetGrade() || !member.GetMaterial()) return -1;
  const int group = GetSpeciesGroupByGravity(*member.GetSpecies(), member.GetSpecies()->name, member.GetMaterialType(),
                                             member.GetGrade());
  return group < 0 ? 2 : group;
}

// Returns the specific gravity by which a connection of the two members is designed. Only wood of the lightest
// species group counts: if both members are of this group, the lower value. If neither is, this returns 1, which is
// higher than for any wood and so sets no limit.
float GetGoverningSpecificGravity(const WMember& member, const WMember& support) {
  constexpr int lightest = 3;
  const auto gravityOf = [](const WMember& wood) {
    if (IsCanada()) return 0.35f;
    const MaterialType type = wood.GetMaterialType();
    if (type == MaterialType::Glulam || type == MaterialType::MSR) return wood.GetGrade()->SGTop;
    return wood.GetSpecies()->specificGravity;
  };
  float least = 1;
  for (const WMember* wood : {&member, &support})
    if (wood->GetMaterialType() != MaterialType::SCL && GetSpeciesGroup(*wood) == lightest)
      least = std::min(least, gravityOf(*wood));
  return least;
}
