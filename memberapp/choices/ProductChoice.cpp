#include "memberapp/choices/ProductChoice.h"

#include <algorithm>
#include <cmath>

#include "common/materials/RecordNumbers.h"
#include "member/model/joist/DepthProfile.h"
#include "memberapp/choices/InputRules.h"
#include "memberapp/document/MemberServices.h"

namespace {

using Range = WMemberData::Range;

enum ProductText : int { NoSpecies = 141, NoGrades = 142, Reenter = 427, Hardwood = 27104 };
constexpr int HardwoodGroup = 2;
constexpr SizeKind SizeKinds[] = {SizeKind::Width, SizeKind::Depth, SizeKind::Wall};

bool IsClosed(const Range& range) {
  return range.from > DefaultTolerance && AreEqual(range.from, range.to);
}

bool IsHardwood(const WMember& member) {
  return member.GetSpecies() && member.GetSpecies()->speciesGroup == HardwoodGroup;
}

bool IsListed(const WMember& member, SizeKind kind, float size) {
  return FindSize(member, kind, ListOfferedSizes(member, kind), size) >= 0;
}

bool TakesDepthsBetweenListed(const WMember& member) {
  return HasChangingDepth(member) || (HasMaterial(member, {MaterialType::IJoist}) && GetEdition().typedJoistDepths);
}

// Remembers the size ranges of a member while the user chooses another material, species or grade, and then
// restores the sizes that are still offered.
class RememberedSizes {
 public:
  explicit RememberedSizes(const WMember& member) {
    for (SizeKind kind : SizeKinds) {
      const Range& range = GetSizeRange(member, kind);
      bounds_[static_cast<int>(kind)] = {Remember(member, kind, range.from), Remember(member, kind, range.to)};
    }
  }

  void ForgetTyped() { keepsTyped_ = false; }
  void Forget() { bounds_ = {}; }

  void Restore(WMember& member, SizeKind first) const {
    for (SizeKind kind : SizeKinds) {
      if (kind < first) continue;
      const auto& [from, to] = bounds_[static_cast<int>(kind)];
      Range& range = GetSizeRange(member, kind);
      range = {Find(member, kind, from), Find(member, kind, to)};
      if (kind == SizeKind::Width) TakeOnlyWidth(member);
      if (kind == SizeKind::Depth && HasOneOuterSize(member)) range = member.data.width;
      if (kind == SizeKind::Wall && !IsSteelColumn(member)) range = {};
      ResolveSizes(member);
    }
  }

 private:
  struct Bound {
    float size = 0;
    std::string text;
    bool typed = false;
  };

  static Bound Remember(const WMember& member, SizeKind kind, float size) {
    return {size, FormatSize(member, kind, size), !IsListed(member, kind, size)};
  }

  // Returns the size on offer that is equal to `bound`, or the one with the same name: the nominal depth 10 is a
  // different actual depth in a 2x10 and in a 6x10. If there is neither, returns the typed size if the material also
  // comes in sizes that aren't listed, or else 0.
  float Find(const WMember& member, SizeKind kind, const Bound& bound) const {
    if (IsNearZero(bound.size)) return 0;
    const std::vector<float> sizes = ListOfferedSizes(member, kind);
    for (const float size : {bound.size, ParseSize(member, kind, bound.text).value})
      if (const int found = FindSize(member, kind, sizes, size); found >= 0) return sizes[found];
    if (kind == SizeKind::Depth && keepsTyped_ && TakesDepthsBetweenListed(member) && !sizes.empty())
      return bound.size > sizes.front() && bound.size < sizes.back() ? bound.size : 0;
    const bool listedOnly = HasMaterial(member, {MaterialType::Steel, MaterialType::IJoist, MaterialType::CLT});
    const bool nothingListed = ListSizes(member, kind).empty();
    return keepsTyped_ && (nothingListed || (bound.typed && !listedOnly)) ? bound.size : 0;
  }

  static void TakeOnlyWidth(WMember& member) {
    const std::vector<float> widths = ListSizes(member, SizeKind::Width);
    if (widths.size() == 1 && !IsSteelColumn(member) && (IsNearZero(member.data.width.from) || member.IsCLT()))
      member.data.width = {widths[0], widths[0]};
  }

  std::array<std::array<Bound, 2>, 3> bounds_;
  bool keepsTyped_ = true;
};

bool Contains(const std::vector<std::string>& names, const std::string& name) {
  return std::ranges::find(names, name) != names.end();
}

// Returns the wanted name if it is offered. Otherwise returns the first name if it is the only one or
// if one is needed, and else an empty text.
std::string Pick(const std::vector<std::string>& offered, const std::string& wanted, bool needsOne) {
  if (Contains(offered, wanted)) return wanted;
  return offered.size() == 1 || (needsOne && !offered.empty()) ? offered.front() : "";
}

void SetGrade(MemberInput& input, const std::string& wanted) {
  WMember& member = input.GetMember();
  const WProduct& product = member.data.product;
  member.data.product.ResetGrade();
  if (!member.GetSpecies()) return;
  if (member.GetSpecies()->grades.empty())
    input.Tell(Format(LoadText(NoGrades), product.GetMaterialName(), product.GetSpeciesName(), LoadText(Reenter)));
  const bool needsOne = IsSteelColumn(member) && input.HasChanged(MemberChange::Material);
  if (const std::string name = Pick(ListGrades(input), wanted, needsOne); !name.empty()) member.SetGrade(name);
}

void SetSpecies(MemberInput& input, const std::string& wanted) {
  WMember& member = input.GetMember();
  member.data.product.ResetSpecies();
  const MaterialEntry* material = member.GetMaterial();
  if (!material) return;
  if (material->GetSpecies().empty()) input.Tell(Format(LoadText(NoSpecies), material->name, LoadText(Reenter)));
  const bool needsOne =
      input.HasChanged(MemberChange::Material) &&
      (member.IsCLT() || IsSteelColumn(member) || (IsCanada() && HasProduct(member, {ProductCode::TessalineLVL})));
  if (const std::string name = Pick(material->GetSpeciesNames(), wanted, needsOne); !name.empty())
    member.SetSpecies(name);
}

// Stores whether the present grade is listed by stress class or by combination. The
// next grade is chosen from the same list.
void KeepLayup(MemberInput& input) {
  if (CanChooseLayup(input.GetMember())) input.settings.preferences.GlulamGradeType = static_cast<int>(GetLayup(input));
}

DatabaseType GetMaterialList(Usage usage) {
  switch (usage) {
    case Usage::Column: return DatabaseType::Column;
    case Usage::WallStud: return DatabaseType::Wall;
    case Usage::Beam:
    case Usage::RoofBeam: return DatabaseType::Beam;
    case Usage::FloorPanel:
    case Usage::RoofPanel: return DatabaseType::Slab;
    case Usage::WallPanel: return DatabaseType::WallSlab;
    default: return DatabaseType::Joist;
  }
}

}  // namespace

std::vector<const MaterialEntry*> ListMaterials(Usage usage) {
  std::vector<const MaterialEntry*> materials = GetMaterialData().GetMaterialsInOrder(GetMaterialList(usage));
  if (!GetEdition().shortMaterialLists) return materials;
  // In some editions the last three materials of the list are for roofs, and aren't offered for floor
  // joists. They always follow the I-joists. So if fewer than three materials follow the first
  // I-joist, the list has no materials for roofs.
  constexpr int notForFloors = 3;
  const auto first = std::ranges::find(materials, MaterialType::IJoist, &MaterialEntry::materialType);
  if (usage == Usage::FloorJoist && materials.end() - first > notForFloors)
    materials.resize(materials.size() - notForFloors);
  std::erase_if(materials, [](const MaterialEntry* material) { return EqualNoCase(material->fileName, "LUMCOL.OXR"); });
  return materials;
}

std::vector<std::string> ListGrades(const MemberInput& input) {
  const WMember& member = input.GetMember();
  if (!member.GetSpecies()) return {};
  std::vector<std::string> names;
  for (const GradeEntry& grade : member.GetSpecies()->grades)
    if (IsSelectionCompatible(&grade, member.GetMaterial(), GetLayup(input))) names.push_back(grade.name);
  return names.empty() ? member.GetSpecies()->GetGradeNames() : names;
}

bool HasLayups(const WMember& member) {
  return IsUSA() && HasMaterial(member, {MaterialType::Glulam}) && !HasEditionProductFlag(member.GetMaterial(), false);
}

bool CanChooseLayup(const WMember& member) {
  return HasLayups(member) && member.GetMaterial()->glulamTable == GlulamTable::TableAOrC && !IsHardwood(member);
}

Layup GetLayup(const MemberInput& input) {
  const WMember& member = input.GetMember();
  if (!HasLayups(member)) return Layup::Any;
  if (member.GetGrade()) return member.GetGrade()->GetLayup();
  const bool byCombination = input.settings.preferences.GlulamGradeType == static_cast<int>(Layup::Combination);
  return byCombination || !CanChooseLayup(member) ? Layup::Combination : Layup::StressClass;
}

void ChooseMaterial(MemberInput& input, const std::string& name) {
  WMember& member = input.GetMember();
  if (!input.former) input.former = std::make_shared<WMember>(member);
  RememberedSizes sizes(member);
  const IProduct before = member.data.product;
  if (before.GetMaterialName() != name) sizes.ForgetTyped();
  const bool wasPemroseLam = IsPemroseLamMember(member), wasSteelBeam = IsSteelBeam(member);
  input.previousMaterial = member.GetMaterialType();
  input.Changed(MemberChange::Material);

  member.data.databaseType = GetMaterialList(member.data.usage);
  member.data.product.ResetMaterial();
  member.SetMaterial(name);
  // Joists of Pemrose's own lumber have other deflection limits than joists of
  // other lumber, so the limits are set anew.
  if (member.IsJoist() && IsPemroseLamMember(member) != wasPemroseLam)
    ApplyDefaultDeflectionLimits(member, input.application.defaults);
  const bool sameType = member.GetMaterialType() == input.previousMaterial;
  if (HasLayups(member) && !sameType) input.settings.preferences.GlulamGradeType = GetEdition().glulamGradeType;
  SetSpecies(input, sameType ? before.GetSpeciesName() : "");
  SetGrade(input, before.GetGradeName());
  member.data.sectionOccurrence = 0;
  // The size ranges of steel beams are for depth and mass, and those of other members for width and depth.
  if (IsSteelBeam(member) != wasSteelBeam) sizes.Forget();
  sizes.Restore(member, SizeKind::Width);
}

void ChooseSpecies(MemberInput& input, const std::string& name) {
  WMember& member = input.GetMember();
  const RememberedSizes sizes(member);
  const std::string grade = member.data.product.GetGradeName();
  KeepLayup(input);
  input.Changed(MemberChange::Grade);
  SetSpecies(input, name);
  SetGrade(input, grade);
  sizes.Restore(member, SizeKind::Width);
  if (HasLayups(member) && IsHardwood(member)) input.Tell(LoadText(Hardwood));
}

void ChooseGrade(MemberInput& input, const std::string& name) {
  const RememberedSizes sizes(input.GetMember());
  KeepLayup(input);
  input.Changed(MemberChange::Grade);
  SetGrade(input, name);
  sizes.Restore(input.GetMember(), SizeKind::Width);
}

void ChooseLayup(MemberInput& input, Layup layup) {
  const RememberedSizes sizes(input.GetMember());
  input.settings.preferences.GlulamGradeType = static_cast<int>(layup);
  input.Changed(MemberChange::Grade);
  SetGrade(input, "");
  sizes.Restore(input.GetMember(), SizeKind::Width);
}

Range& GetSizeRange(WMember& member, SizeKind kind) {
  return kind == SizeKind::Width ? member.data.width : kind == SizeKind::Depth ? member.data.depth : member.data.third;
}
const Range& GetSizeRange(const WMember& member, SizeKind kind) {
  return GetSizeRange(const_cast<WMember&>(member), kind);
}

std::vector<float> ListOfferedSizes(const WMember& member, SizeKind kind) {
  const WidthEntry* width = member.GetWidthRecord();
  const bool bySection =
      width && !width->custom && (member.IsSteel() ? kind == SizeKind::Wall : kind == SizeKind::Depth);
  if (!bySection) return ListSizes(member, kind);
  std::vector<float> sizes;
  for (const SectionEntry& section : width->sections) {
    if (kind == SizeKind::Depth) {
      sizes.push_back(section.d);
    } else if ((!IsClosed(member.data.depth) ||
                FindSize(member, SizeKind::Depth, {section.d}, member.data.depth.from) == 0) &&
               FindSize(member, kind, sizes, section.listedT) < 0) {
      sizes.push_back(section.listedT);
    }
  }
  return sizes;
}

int FindSize(const WMember& member, SizeKind kind, const std::vector<float>& sizes, float size) {
  // Finds the listed size that is nearest to `size`, if they differ by less than 1 mm. Listed wall thicknesses can be
  // closer together than that, so these have to agree more closely. The same holds for the mass of steel beams, for
  // which SizeKind::Depth stands.
  const bool exact = kind == SizeKind::Wall || (kind == SizeKind::Depth && IsSteelBeam(member));
  float nearest = exact ? 0.01f : ToInternalLength(1, Metric, Scale::Millimetre);
  int found = -1;
  for (int i = 0; i < std::ssize(sizes); ++i)
    if (const float distance = std::fabs(sizes[i] - size); distance < nearest) nearest = distance, found = i;
  return found;
}

void ChooseSizeRange(MemberInput& input, SizeKind kind, Range range) {
  WMember& member = input.GetMember();
  const RememberedSizes sizes(member);
  GetSizeRange(member, kind) = range;
  ResolveSizes(member);
  if (kind != SizeKind::Wall) sizes.Restore(member, kind == SizeKind::Width ? SizeKind::Depth : SizeKind::Wall);
  input.Changed(MemberChange::Size);
}

void KeepSizes(WMember& member, const WMember& former) {
  RememberedSizes(former).Restore(member, SizeKind::Width);
}

void ResolveSizes(WMember& member) {
  WMemberData& data = member.data;
  const SizeForm form = IsSteelBeam(member) ? SizeForm::SteelMetric : SizeForm::Actual;
  member.ClearWidth();
  if (member.GetGrade() && IsClosed(data.width)) member.SetWidth(data.width.from, form);
  if (member.GetWidthRecord() && IsClosed(data.depth)) {
    if (!IsSteelColumn(member)) {
      member.SetDepth(data.depth.from, form);
      // `sectionOccurrence` says which one of several sections of the same depth is chosen. The new grade or width may
      // list fewer of them. Then the first one is chosen.
      if (data.product.HasCustomSection() && std::exchange(data.sectionOccurrence, 0) > 0)
        member.SetDepth(data.depth.from, form);
    } else if (IsClosed(data.third)) {
      data.product.SetSectionBySize(data.third.from, data.depth.from, false);
    }
  }
  data.customSize = data.product.HasCustomWidth() || data.product.HasCustomSection();
}

bool HasOneOuterSize(const WMember& member) {
  return IsSteelColumn(member) && member.GetGrade() &&
         static_cast<SteelShape>(member.GetGrade()->gradeKind) != SteelShape::Rectangular;
}
