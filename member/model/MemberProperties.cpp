#include "member/model/MemberProperties.h"

#include <algorithm>
#include <type_traits>
#include <vector>

#include "common/edition/Program.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "member/model/wmember/WMemberData.h"

namespace {

bool HasTag(const FieldInfo& info, int tag) {
  return info.quantity != -1 && (info.quantity & tag);
}

template <class T>
bool IsSameValue(const T& a, const T& b, const FieldInfo& info = {}) {
  if constexpr (std::is_same_v<T, float>)
    return HasTag(info, MemberTag::Size) ? AreEqual(a, b, ToInternalLength(1, Metric, Scale::Millimetre))
                                         : AreEqual(a, b);
  else
    return a == b;
}

// Visits the plain values of two members in pairs: pair(name, value of a, value of b, info). `info` holds the
// tags of the field, which say what it is for.
template <class B, class Pair>
void VisitPairs(const WMemberChoices& a, B& b, Pair&& pair) {
  std::vector<const void*> values;
  VisitMemberFields(a, [&](const char*, auto&& value, FieldInfo = {}) {
    if constexpr (!std::is_same_v<std::remove_cvref_t<decltype(value)>, ArchiveStep>) values.push_back(&value);
  });
  size_t index = 0;
  VisitMemberFields(b, [&](const char* name, auto&& value, FieldInfo info = {}) {
    using Value = std::remove_cvref_t<decltype(value)>;
    if constexpr (!std::is_same_v<Value, ArchiveStep>)
      pair(name, *static_cast<const Value*>(values[index++]), value, info);
  });
  // The archive stores the importance category and the kind of storage load in one word,
  // so VisitMemberFields doesn't visit them.
  pair("ImportanceCategory", a.importanceCategory, b.importanceCategory, Tag(MemberTag::Property));
  pair("LiveStorageKind", a.liveStorageKind, b.liveStorageKind, Tag(MemberTag::Property));
}

bool AreTheSame(const WMemberChoices& a, const WMemberChoices& b, auto&& isCompared) {
  bool same = true;
  VisitPairs(a, b, [&](const char*, const auto& mine, const auto& theirs, const FieldInfo& info) {
    if (isCompared(info) && !IsSameValue(mine, theirs, info)) same = false;
  });
  return same;
}

// Visits the properties of `a` and `b` that forms can edit for several members at once. The data that only beams,
// columns or joists have are visited if both `a` and `b` have them.
template <class Member, class Pair>
void VisitSharedPairs(const WMember& a, Member& b, Pair&& pair) {
  using Choices = std::conditional_t<std::is_const_v<Member>, const WMemberChoices, WMemberChoices>;
  VisitPairs(a.data, static_cast<Choices&>(b.data),
             [&](const char* name, const auto& mine, auto& theirs, const FieldInfo& info) {
               if (HasTag(info, MemberTag::Shared)) pair(name, mine, theirs);
             });
  pair("StandardIndex", a.results.standardIndex, b.results.standardIndex);
  if (a.beam && b.beam) {
    pair("TopLateralSupport", a.beam->topLateralSupport, b.beam->topLateralSupport);
    pair("BottomLateralSupport", a.beam->bottomLateralSupport, b.beam->bottomLateralSupport);
  }
  if (a.column && b.column) {
    pair("WidthLateralSupport", a.column->widthLateralSupport, b.column->widthLateralSupport);
    pair("DepthLateralSupport", a.column->depthLateralSupport, b.column->depthLateralSupport);
  }
  if (a.joist && b.joist) {
    pair("SheathingAttachment", a.joist->sheathing.attachment, b.joist->sheathing.attachment);
    pair("LateralBracing", a.joist->lateralBracing, b.joist->lateralBracing);
  }
}

bool IsSameBeamData(const WBeamData& a, const WBeamData& b) {
  const bool ofBuilding = GetProgramId() == ProgramId::ShearWalls;  // true: the building determines the supports
  return (ofBuilding || a.cantilevers == b.cantilevers) && a.topLateralSupport == b.topLateralSupport &&
         a.bottomLateralSupport == b.bottomLateralSupport && a.beamOption == b.beamOption &&
         std::ranges::equal(a.notches, b.notches, [](const WNotch& x, const WNotch& y) {
           return x.IsEqual(y) && x.support == y.support && x.tapered == y.tapered;
         });
}

bool IsSameColumnData(const WColumnData& a, const WColumnData& b) {
  return a.endConditions == b.endConditions && a.loadedFace == b.loadedFace &&
         a.widthLateralSupport == b.widthLateralSupport && a.depthLateralSupport == b.depthLateralSupport &&
         a.widthLengthFactor == b.widthLengthFactor && a.depthLengthFactor == b.depthLengthFactor;
}

// True if both joists have the same data. The distance to the neighbouring joist isn't a property of the joist.
bool IsSameJoistData(const WJoistData& a, WJoistData b) {
  b.secondSpacing = a.secondSpacing;
  return a == b;
}

template <class Part, class Same>
bool IsSamePart(const std::optional<Part>& a, const std::optional<Part>& b, Same&& same) {
  return a.has_value() == b.has_value() && (!a || same(*a, *b));
}

constexpr const char *material = "Material", *species = "Species", *grade = "Grade", *size = "Size";

}  // namespace

bool IsSameMember(const WMember& a, const WMember& b) {
  return static_cast<const WLine&>(a) == b && a.data.description == b.data.description &&
         a.results.frame == b.results.frame && a.data.usage == b.data.usage &&
         a.data.specialKind == b.data.specialKind && a.data.keyCode == b.data.keyCode;
}

bool HasSameProduct(const WMember& a, const WMember& b) {
  return a.data.product.IsSameSelection(b.data.product) && a.data.databaseType == b.data.databaseType &&
         a.data.plies == b.data.plies &&
         AreTheSame(a.data, b.data, [](const FieldInfo& info) { return HasTag(info, MemberTag::Size); });
}

bool HasSameDesignInput(const WMember& a, const WMember& b) {
  WMemberChoices theirs = b.data;
  // In a building, the number of spans follows from the supports below the member. It
  // isn't entered, so a difference doesn't count.
  if (GetProgramId() == ProgramId::ShearWalls) theirs.spanCount = a.data.spanCount;
  return HasSameProduct(a, b) && AreTheSame(a.data, theirs, [](const FieldInfo& info) { return info.compared; });
}

bool IsEqual(const WMember& a, const WMember& b) {
  return a.GetKind() == b.GetKind() && HasSameDesignInput(a, b) && IsSamePart(a.beam, b.beam, IsSameBeamData) &&
         IsSamePart(a.joist, b.joist, IsSameJoistData) && IsSamePart(a.column, b.column, IsSameColumnData) &&
         IsSamePart(a.stud, b.stud,
                    [](const WWallStudData& x, const WWallStudData& y) { return x.spacing == y.spacing; });
}

void CopyPropertiesPartly(WMember& to, const WMember& from, bool all) {
  to.data.databaseType = from.data.databaseType;
  to.data.product.CopySelection(from.data.product);
  VisitPairs(from.data, static_cast<WMemberChoices&>(to.data),
             [&](const char*, const auto& theirs, auto& mine, const FieldInfo& info) {
               if (HasTag(info, MemberTag::Selection) || (all && HasTag(info, MemberTag::Property))) mine = theirs;
             });
  if (!all || GetProgramId() != ProgramId::ShearWalls) return;
  if (to.beam && from.beam) {
    to.beam->topLateralSupport = from.beam->topLateralSupport;
    to.beam->bottomLateralSupport = from.beam->bottomLateralSupport;
  }
  if (!to.column || !from.column) return;
  to.column->widthLateralSupport = from.column->widthLateralSupport;
  to.column->depthLateralSupport = from.column->depthLateralSupport;
}

CommonProperties::CommonProperties(const WMember& first) : values_(first.Clone()) {}
CommonProperties::~CommonProperties() = default;

bool CommonProperties::IsShared(std::string_view property) const {
  return !mixed_.contains(property);
}

void CommonProperties::SetShared(std::string_view property) {
  mixed_.erase(std::string(property));
}

void CommonProperties::Keep(const WMember& other) {
  VisitSharedPairs(*values_, other, [&](const char* name, const auto& mine, const auto& theirs) {
    if (!IsSameValue(mine, theirs)) mixed_.insert(name);
  });
  const WProduct &mine = values_->data.product, &theirs = other.data.product;
  if (mine.GetMaterialName() != theirs.GetMaterialName()) mixed_.insert({material, species, grade, size});
  if (mine.GetSpeciesName() != theirs.GetSpeciesName()) mixed_.insert({species, grade});
  if (mine.GetGradeName() != theirs.GetGradeName()) mixed_.insert(grade);
  if (!AreEqual(mine.GetWidth(), theirs.GetWidth()) || !AreEqual(mine.GetDepth(), theirs.GetDepth()))
    mixed_.insert(size);
}

void CommonProperties::ApplyTo(WMember& member) const {
  VisitSharedPairs(*values_, member, [&](const char* name, const auto& common, auto& own) {
    if (IsShared(name)) own = common;
  });
  if (member.beam && IsShared("LoadSharing")) member.iJoist.loadSharing = member.data.loadSharing != LoadSharing::None;
  const WProduct& common = values_->data.product;
  const auto areShared = [&](auto... names) { return (IsShared(names) && ...); };
  if (areShared("DatabaseType", material, species, grade, size)) return member.data.product.CopySelection(common);
  if (IsShared(material)) member.SetMaterial(common.GetMaterialName());
  if (IsShared(species)) member.SetSpecies(common.GetSpeciesName());
  if (IsShared(grade)) member.SetGrade(common.GetGradeName());
}
