#include "layoutapp/choices/framing/FramingGroups.h"

#include "common/units/Tolerances.h"
#include "platform/core/Archive.h"

namespace {

template <class Holder>
BuiltPart FindPart(const Holder& holder, FramingKind kind, int position) {
  if (kind != FramingKind::JoistArea)
    return {(kind == FramingKind::Beam ? holder.beams : holder.columns).GetAt(position)};
  WDiaphragm* area = holder.joistAreas.GetAt(position);
  return {&area->GetJoistModel(), area};
}

template <class Holder>
int Count(const Holder& holder, FramingKind kind) {
  if (kind == FramingKind::JoistArea) return holder.joistAreas.GetSize();
  return (kind == FramingKind::Beam ? holder.beams : holder.columns).GetSize();
}

// Copies what was entered for `from`, but keeps what depends on the place of the member, such as levels and spans.
void TakeEntries(WMember& to, const WMember& from) {
  const WMemberChoices own = to.data;
  WMemberChoices& choices = to.data;
  choices = from.data;
  choices.description = own.description;
  choices.specialKind = own.specialKind;
  choices.topLevel = own.topLevel;
  choices.bottomLevel = own.bottomLevel;
  choices.level = own.level;
  choices.bearingLevel = own.bearingLevel;
  choices.spanCount = own.spanCount;
  choices.slopeAngle = own.slopeAngle;
  to.iJoist = from.iJoist;
  if (to.beam && from.beam) {
    const WBeamData placed = *to.beam;
    to.beam = from.beam;
    to.beam->cantilevers = placed.cantilevers;
    to.beam->beamOrder = placed.beamOrder;
  }
  if (to.joist && from.joist) {
    const WJoistData placed = *to.joist;
    to.joist = from.joist;
    to.joist->spacing = placed.spacing;
    to.joist->secondSpacing = placed.secondSpacing;
  }
  if (to.column && from.column) {
    const WColumnData placed = *to.column;
    to.column = from.column;
    to.column->panelLength = placed.panelLength;
  }
}

std::vector<uint8_t> Store(const WMember& member) {
  std::vector<uint8_t> bytes;
  CArchive archive(bytes);
  member.Clone()->Serialize(archive);
  return bytes;
}

// Returns the member as bytes, to compare how two members are built. Only the first notch of a beam is included,
// without its place: all notches of a beam are alike, but their places differ from beam to beam.
std::vector<uint8_t> StoreWithOneNotch(WMember& member) {
  if (member.beam && !member.beam->notches.empty()) {
    std::vector<WNotch>& notches = member.beam->notches;
    notches.resize(1);
    notches[0].support = 0;
    notches[0].position1 = notches[0].position2 = 0;
  }
  return Store(member);
}

bool AreBuiltAlike(const BuiltPart& a, const BuiltPart& b) {
  if (a.area && (!AreEqual(a.area->spacing, b.area->spacing) || a.area->sides != b.area->sides)) return false;
  const std::unique_ptr<WMember> own = a.member->Clone(), changed = a.member->Clone();
  TakeEntries(*changed, *b.member);
  return StoreWithOneNotch(*changed) == StoreWithOneNotch(*own);
}

constexpr FramingKind Kinds[] = {FramingKind::Beam, FramingKind::Column, FramingKind::JoistArea};

template <class Do>
void ForEachPart(const WStructure& structure, Do&& act) {
  for (const FramingKind kind : Kinds)
    for (int i = 0; i < CountParts(structure, kind); ++i) act(kind, GetPart(structure, kind, i));
}

}  // namespace

BuiltPart GetPart(const WStructure& structure, FramingKind kind, int position) {
  return FindPart(structure, kind, position);
}
BuiltPart GetPart(const StandardWalls& library, FramingKind kind, int position) {
  return FindPart(library, kind, position);
}
int CountParts(const WStructure& structure, FramingKind kind) {
  return Count(structure, kind);
}
int CountStandards(const StandardWalls& library, FramingKind kind) {
  return Count(library, kind);
}

void TakeConstruction(const BuiltPart& to, const BuiltPart& from) {
  TakeEntries(*to.member, *from.member);
  if (!to.area || !from.area) return;
  to.area->sides = from.area->sides;
  to.area->spacing = from.area->spacing;
}

std::vector<uint8_t> StoreConstruction(const BuiltPart& part) {
  std::vector<uint8_t> bytes = Store(*part.member);
  if (!part.area) return bytes;
  CArchive archive(bytes);
  archive& part.area->spacing;
  return bytes;
}

int FindStandard(const StandardWalls& library, FramingKind kind, const BuiltPart& part) {
  for (int i = 0; i < CountStandards(library, kind); ++i)
    if (AreBuiltAlike(part, GetPart(library, kind, i))) return i;
  return -1;
}

int FindGroup(const StandardWalls& library, FramingKind kind, const BuiltPart& part) {
  if (part.GetGroup().empty()) return -1;
  for (int i = 0; i < CountStandards(library, kind); ++i)
    if (GetPart(library, kind, i).GetGroup() == part.GetGroup()) return i;
  return -1;
}

bool FollowGroup(StandardWalls& library, FramingKind kind, const BuiltPart& part) {
  const int group = FindGroup(library, kind, part);
  if (group == -1) return false;
  const BuiltPart standard = GetPart(library, kind, group);
  if (AreBuiltAlike(standard, part)) return false;
  TakeConstruction(standard, part);
  return true;
}

bool FollowFramingGroups(StandardWalls& library, const WStructure& structure) {
  bool changed = false;
  ForEachPart(structure, [&](FramingKind kind, const BuiltPart& part) { changed |= FollowGroup(library, kind, part); });
  return changed;
}

void JoinFramingGroups(WStructure& structure, const StandardWalls& library) {
  ForEachPart(structure, [&](FramingKind kind, const BuiltPart& part) {
    const int standard = FindStandard(library, kind, part);
    part.GetGroup() = standard == -1 ? "" : GetPart(library, kind, standard).GetGroup();
  });
}

void LeaveFramingGroups(WStructure& structure, const StandardWalls& library) {
  ForEachPart(structure, [&](FramingKind kind, const BuiltPart& part) {
    const int group = FindGroup(library, kind, part);
    if (group == -1 || !AreBuiltAlike(part, GetPart(library, kind, group))) part.GetGroup().clear();
  });
}
