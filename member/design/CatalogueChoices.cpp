#include "member/design/CatalogueChoices.h"

#include <algorithm>
#include <cmath>

#include "common/edition/CustomerOptions.h"
#include "common/edition/EditionRules.h"
#include "common/materials/RecordNumbers.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "member/checks/ijoist/JoistSeries.h"

namespace {

using Range = WMemberData::Range;

constexpr float Open = 0.001f;  // a bound of a size range that isn't greater than this means "no bound"
bool IsOpen(const Range& range) {
  return range.from < DefaultTolerance || std::fabs(range.to - range.from) > DefaultTolerance;
}

bool Admits(const Range& range, float value) {
  const float tolerance = GetSizeTolerance();
  return (range.from <= Open || value >= range.from - tolerance) && (range.to <= Open || value <= range.to + tolerance);
}
// True if the size lies in the range. The lower bound may be the nominal size of a section, which is greater than the
// actual one. Such a section is in the range too.
bool Admits(const Range& range, float actual, float nominal) {
  const float named = ToInternalLength(nominal, Imperial, Scale::Inch);
  return Admits(range, actual) || (AreEqual(range.from, named) && Admits(range, named));
}

// Returns the least number of plies to try. Built-up lumber has at least two, since
// single pieces are a material of their own.
int GetFewestPlies(const WMember& member) {
  const MaterialType type = member.GetMaterialType();
  const bool lumber = type == MaterialType::Sawn || type == MaterialType::MSR;
  return std::max(member.GetMinimumPlies(), lumber ? 2 : 1);
}

std::array<int, 2> PliesToTry(const WMember& member) {
  const WMemberData& data = member.data;
  if (data.builtUpFastener == BuiltUpFastener::NoPlies) return {1, 1};
  const int from = data.plies[0] == AnyPlies ? GetFewestPlies(member) : data.plies[0];
  return {std::max(from, 1), data.plies[1] == AnyPlies ? member.GetDefaultMaxPlies() : data.plies[1]};
}

class Walk {
 public:
  Walk(const WMember& member, const DesignSettings& settings,
       const std::function<CatalogueStep(const CatalogueChoice&)>& visit)
      : member_(member), settings_(settings), visit_(visit), open_(member.IsSectionUnknown()) {}

  void Run() {
    choice_.material = member_.GetMaterial();
    if (!choice_.material) return;
    const auto [from, to] = PliesToTry(member_);
    for (choice_.plies = from; choice_.plies <= to; ++choice_.plies)
      for (const SpeciesEntry& species : choice_.material->GetSpecies())
        if (!VisitSpecies(species)) return;
  }

 private:
  bool VisitSpecies(const SpeciesEntry& species) {
    if (const SpeciesEntry* chosen = member_.GetSpecies(); chosen && chosen != &species) return true;
    choice_.species = &species;
    for (const GradeEntry& grade : species.grades)
      if (IsWanted(grade) && !VisitGrade(grade)) return false;
    return true;
  }

  bool IsWanted(const GradeEntry& grade) const {
    const GradeEntry* chosen = member_.GetGrade();
    if (!chosen) return IsSelectionCompatible(&grade, choice_.material, settings_.glulamLayup);
    return chosen == &grade || chosen == grade.alternate.get() || chosen->alternate.get() == &grade;
  }

  bool VisitGrade(const GradeEntry& grade) {
    const DBMaterial& material = *choice_.material;
    if (UsesEditionIJoistData(material.materialType) &&
        choice_.plies > GetMostJoistPlies(material.multiPly, grade.name, member_.iJoist.header))
      return true;
    choice_.listedGrade = &grade;
    choice_.position = -1;
    for (const WidthEntry& width : grade.GetWidths()) {
      if (!IsWanted(width)) {
        choice_.position += static_cast<int>(width.sections.size());
        continue;
      }
      choice_.width = &width;
      for (const SectionEntry& section : width.sections) {
        ++choice_.position;
        if (!IsWanted(section)) continue;
        choice_.section = &section;
        choice_.grade = &grade.ForSizeClass(section.sizeClass);
        const CatalogueStep step = visit_(choice_);
        if (step == CatalogueStep::Stop) return false;
        if (step == CatalogueStep::Next) continue;
        choice_.position += static_cast<int>(&width.sections.back() - &section);
        break;
      }
    }
    return true;
  }

  bool IsSteelBeam() const { return member_.IsSteel() && !member_.IsColumnLike(); }

  bool IsWanted(const WidthEntry& width) const {
    const WidthEntry* chosen = member_.GetWidthRecord();
    if (chosen && !chosen->custom && !open_ && !chosen->IsSameWidth(width)) return false;
    if (IsSteelBeam()) return Admits(member_.data.width, width.groupD);
    return Admits(member_.data.width, width.actual, width.nominal);
  }

  bool IsWanted(const SectionEntry& section) const {
    const SectionEntry* chosen = member_.GetSection();
    if (chosen && !chosen->custom && !open_ && chosen != &section) return false;
    if (IsSteelBeam()) return Admits(member_.data.depth, section.nominalMass);
    if (member_.IsSteel() && !Admits(member_.data.third, section.listedT)) return false;
    return Admits(member_.data.depth, section.d, section.nominalD);
  }

  const WMember& member_;
  const DesignSettings& settings_;
  const std::function<CatalogueStep(const CatalogueChoice&)>& visit_;
  const bool open_;
  CatalogueChoice choice_;
};

}  // namespace

CatalogueChoice::CatalogueChoice(const WProduct& product)
    : plies(std::max(product.plies, 1)),
      material(product.GetMaterial()),
      species(product.GetSpecies()),
      listedGrade(product.GetGrade()),
      grade(product.GetGrade()),
      width(product.GetWidthRecord()),
      section(product.GetSection()),
      made(&product) {}

void ForEachChoice(const WMember& member, const DesignSettings& settings,
                   const std::function<CatalogueStep(const CatalogueChoice&)>& visit) {
  Walk(member, settings, visit).Run();
}

WMember WithSection(const WMember& member, const CatalogueChoice& choice) {
  WMember given = member;
  given.data.product = choice.MakeProduct();
  const bool steelBeam = member.IsSteel() && !member.IsColumnLike();  // steel beams are named by depth and mass
  const float width = steelBeam ? choice.width->groupD : choice.width->actual;
  const float depth = steelBeam ? choice.section->nominalMass : choice.section->d;
  given.data.width = {width, width};
  given.data.depth = {depth, depth};
  if (member.IsSteel() && !steelBeam) given.data.third = {choice.section->listedT, choice.section->listedT};
  given.data.plies = {choice.plies, choice.plies};
  return given;
}

bool WMember::IsSectionUnknown() const {
  if (data.tapered || data.pitched) return false;
  if (!GetSpecies() || !GetGrade() || IsOpen(data.width) || IsOpen(data.depth)) return true;
  if (data.builtUpFastener != BuiltUpFastener::NoPlies && (data.plies[0] == AnyPlies || data.plies[0] != data.plies[1]))
    return true;
  return IsSteel() && IsColumnLike() && IsOpen(data.third);
}

bool IsCustomSection(const WMember& member, const GradeEntry& grade) {
  const WMemberData& data = member.data;
  if (data.tapered || data.pitched) return false;
  if (member.IsSteel()) {
    if (member.GetSection()) return member.GetSection()->custom;
    return member.GetWidthRecord() && member.GetWidthRecord()->custom;
  }
  const auto isSize = [](const Range& range) { return range.to >= Open && range.to - range.from <= Open; };
  if (!isSize(data.width) || !isSize(data.depth)) return false;
  const float tolerance = GetSizeTolerance();
  return std::ranges::none_of(grade.GetWidths(), [&](const WidthEntry& width) {
    // Panels are cut to any width, so only the depth has to be listed.
    const bool sameWidth = member.IsSlab() || std::fabs(width.actual - data.width.to) < tolerance;
    return sameWidth && std::ranges::any_of(width.sections, [&](const SectionEntry& section) {
             return std::fabs(section.d - data.depth.to) < tolerance;
           });
  });
}

bool AllowsCustomSection(const WMember& member) {
  switch (member.GetProductCode()) {
    case ProductCode::Glulam10: return false;
    case ProductCode::LVL14:
    case ProductCode::SCL15: return true;
    default: break;
  }
  switch (member.GetMaterialType()) {
    // I-joists: some editions permit typed depths between the listed ones.
    case MaterialType::IJoist: return GetEdition().typedJoistDepths;
    case MaterialType::Steel: return false;
    case MaterialType::CLT:  // beams are cut from a panel to any depth, if its layers are known for this width
      return !member.IsSlab() && member.GetGrade() &&
             member.GetGrade()->FindWidthByActualSize(member.data.width.to, GetSizeTolerance());
    default: return true;
  }
}
