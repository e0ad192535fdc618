#include "common/materials/WLMaterialData.h"

#include <algorithm>
#include <cmath>

#include "common/units/Units.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

constexpr float inchesPerMillimetre = 0.03937008f;
constexpr float widthTolerance = 1e-5f;  // inches
// Returns the tolerance of depths. Depths that a user enters in millimetres are only nearly nominal sizes.
float DepthTolerance() {
  return IsMetric() ? inchesPerMillimetre : 1e-5f;
}

bool Near(float a, float b, float tolerance) {
  return std::fabs(a - b) <= tolerance;
}

template <class Entry, class Match>
const Entry* FindIf(const std::vector<Entry>& entries, Match matches) {
  const auto found = std::ranges::find_if(entries, matches);
  return found == entries.end() ? nullptr : &*found;
}

template <class Entry>
const Entry* FindByName(const std::vector<Entry>& entries, std::string_view name) {
  return FindIf(entries, [&](const Entry& entry) { return entry.name == name; });
}

template <class Entry>
std::vector<std::string> Names(const std::vector<Entry>& entries) {
  std::vector<std::string> names;
  for (const Entry& entry : entries) names.push_back(entry.name);
  return names;
}

template <class Match>
const SectionEntry* FindOccurrence(const std::vector<SectionEntry>& sections, int occurrence, Match matches) {
  for (const SectionEntry& section : sections)
    if (matches(section) && occurrence-- <= 0) return &section;
  return nullptr;
}

using Level = LookupFailure::Level;

std::nullptr_t Fail(LookupFailure* failure, Level level, bool notFound, std::string text) {
  if (failure) *failure = {level, notFound, std::move(text)};
  return nullptr;
}

// Describes why a search failed at a level above `level`: for example, no section was found because its species is
// unknown. The text `textId` encloses the message of the first failure.
std::nullptr_t FailAbove(LookupFailure* failure, Level level, int textId) {
  if (failure) *failure = {level, false, Format(LoadText(textId), failure->text)};
  return nullptr;
}

// Numbers of texts for FailAbove. Each says what wasn't found, and encloses the message that says why.
constexpr int noSpecies = 11354, noGrade = 11355, noWidth = 11356, noSection = 11357;

const char* KindName(DatabaseType type) {
  switch (type) {
    case DatabaseType::Beam: return "BEAM_MEMBER";
    case DatabaseType::Joist: return "JOIST_MEMBER";
    case DatabaseType::Column: return "COLUMN_MEMBER";
    case DatabaseType::Wall: return "WALL_STUD";
    case DatabaseType::Strapping: return "STRAPPING";
    case DatabaseType::SillPlate: return "SUPPORT_MEMBER";
    case DatabaseType::NailMain: return "LAPPED_SHEAR_MAIN";
    case DatabaseType::NailWoodSide: return "LAPPED_SHEAR_SIDE";
    default: return "UNKNOWN_MEMBER";
  }
}

}  // namespace

std::shared_ptr<std::vector<WidthEntry>> GradeEntry::MakeWidths() {
  return std::make_shared<std::vector<WidthEntry>>();
}
std::shared_ptr<const std::vector<SpeciesEntry>> MaterialEntry::NoSpecies() {
  return std::make_shared<std::vector<SpeciesEntry>>();
}

SectionEntry SectionEntry::Custom(float b, float d, bool metric) {
  const float toNominal = metric ? inchesPerMillimetre : 1;
  SectionEntry section;
  section.b = b;
  section.d = d;
  section.nominalB = b * toNominal;
  section.nominalD = d * toNominal;
  section.sizeClass = HasLargeSizeClass(b, d, 1, metric) ? SizeClass::BeamsAndStringers : SizeClass::PostsAndTimbers;
  section.S = b * d * d / 6;
  section.I = section.S * d / 2;
  section.custom = true;
  return section;
}

WidthEntry WidthEntry::Custom(float width, bool metric) {
  WidthEntry entry;
  entry.actual = width;
  entry.nominal = metric ? width * inchesPerMillimetre : width;
  entry.custom = true;
  return entry;
}

float GetNominalLumberSize(float size) {
  constexpr float tolerance = 0.04f;
  const float nominal = std::ceil(size), dressing = nominal - size;
  const bool dressed =
      std::fabs(dressing - 0.5f) < tolerance || (nominal > 6 && std::fabs(dressing - 0.75f) < tolerance);
  return dressed ? nominal : size;
}

bool IsLargeSection(float b, float d, int plies, bool metric) {
  const float thickness = std::min(b / static_cast<float>(std::max(plies, 1)), d);
  return metric ? thickness > 113.99f : thickness > 4.001f;
}

bool HasLargeSizeClass(float b, float d, int plies, bool metric) {
  const float thickness = b / static_cast<float>(std::max(plies, 1));
  if (!IsLargeSection(b, d, plies, metric)) return false;
  // The listed sizes are whole millimetres, but a typed one may be in inches: 191 x 139.7 mm is a timber of 6 x 8 in.
  if (metric) return std::fabs(d - thickness) > 51.5f;
  // Dressed sizes are compared by their nominal sizes. If only one of the two sizes is a dressed one, this makes the
  // difference half an inch too large, so the smaller difference counts.
  const float nominal = GetNominalLumberSize(d) - GetNominalLumberSize(thickness);
  return std::min(std::fabs(nominal), std::fabs(d - thickness)) > 2.01f;
}

const SectionEntry* WidthEntry::FindSectionByNominalDepth(float depth, int occurrence) const {
  const float tolerance = DepthTolerance();
  return FindOccurrence(sections, occurrence,
                        [&](const SectionEntry& s) { return Near(s.nominalD, depth, tolerance); });
}

const SectionEntry* WidthEntry::FindSectionByDepth(float d, float tolerance, int occurrence) const {
  return FindOccurrence(sections, occurrence, [&](const SectionEntry& s) { return Near(s.d, d, tolerance); });
}

const SectionEntry* WidthEntry::FindSectionByMass(float mass, bool perFoot) const {
  return FindOccurrence(sections, 0, [&](const SectionEntry& s) {
    return Near(perFoot ? s.nominalWeight : s.nominalMass, mass, widthTolerance);
  });
}

const SectionEntry* WidthEntry::FindSectionBySteelColumnValues(float thickness, float depth, bool nominal) const {
  return FindOccurrence(sections, 0, [&](const SectionEntry& s) {
    return nominal ? Near(s.nominalT, thickness, 0.055f) && Near(s.nominalD, depth, 0.45f)
                   : Near(s.listedT, thickness, 1) && Near(s.d, depth, 1);
  });
}

bool WidthEntry::IsSameWidth(const WidthEntry& other) const {
  return Near(nominal, other.nominal, widthTolerance);
}

const WidthEntry* GradeEntry::FindWidth(float nominalWidth) const {
  return FindIf(*widths, [&](const WidthEntry& w) { return Near(w.nominal, nominalWidth, widthTolerance); });
}

const WidthEntry* GradeEntry::FindWidthByActualSize(float width, float tolerance) const {
  return FindIf(*widths, [&](const WidthEntry& w) { return Near(w.actual, width, tolerance); });
}

const WidthEntry* GradeEntry::FindWidthByGroupingValue(float value, bool nominal) const {
  return FindIf(*widths,
                [&](const WidthEntry& w) { return Near(nominal ? w.groupNominalD : w.groupD, value, widthTolerance); });
}

const WidthEntry* GradeEntry::FindWidth(const ProductSelection& selection, LookupFailure* failure) const {
  if (const WidthEntry* width = FindWidth(selection.width)) return width;
  return Fail(failure, Level::Size, true, Format(LoadText(11358), selection.width));
}

const SectionEntry* GradeEntry::FindSection(const ProductSelection& selection, LookupFailure* failure) const {
  const WidthEntry* width = FindWidth(selection, failure);
  if (!width) return FailAbove(failure, Level::Size, noSection);
  if (const auto* section = width->FindSectionByNominalDepth(selection.depth, selection.occurrence)) return section;
  return Fail(failure, Level::Size, true, Format(LoadText(11359), selection.depth));
}

const GradeEntry& GradeEntry::ForSizeClass(SizeClass sizeClass) const {
  return alternate && sizeClass == SizeClass::BeamsAndStringers ? *alternate : *this;
}

const GradeEntry* SpeciesEntry::FindGrade(std::string_view name) const {
  return FindByName(grades, name);
}
std::vector<std::string> SpeciesEntry::GetGradeNames() const {
  return Names(grades);
}

const GradeEntry* SpeciesEntry::FindGrade(const ProductSelection& selection, bool pickAlternate,
                                          LookupFailure* failure) const {
  const GradeEntry* grade = FindGrade(selection.grade);
  if (!grade) return Fail(failure, Level::Grade, true, Format(LoadText(11353), selection.grade));
  if (!pickAlternate || !grade->alternate) return grade;
  const SectionEntry* section = grade->FindSection(selection);
  return section ? &grade->ForSizeClass(section->sizeClass) : grade;
}

const SpeciesEntry* MaterialEntry::FindSpecies(std::string_view name) const {
  return FindByName(*species, name);
}
std::vector<std::string> MaterialEntry::GetSpeciesNames() const {
  return Names(*species);
}

const SpeciesEntry* MaterialEntry::FindSpecies(const ProductSelection& selection, LookupFailure* failure) const {
  if (const SpeciesEntry* found = FindSpecies(selection.species)) return found;
  return Fail(failure, Level::Species, true, Format(LoadText(11352), selection.species));
}

const GradeEntry* MaterialEntry::FindGrade(const ProductSelection& selection, LookupFailure* failure) const {
  const SpeciesEntry* found = FindSpecies(selection, failure);
  if (!found) return FailAbove(failure, Level::Grade, noGrade);
  return found->FindGrade(selection, true, failure);
}

const WidthEntry* MaterialEntry::FindWidth(const ProductSelection& selection, LookupFailure* failure) const {
  const SpeciesEntry* found = FindSpecies(selection, failure);
  const GradeEntry* grade = found ? found->FindGrade(selection, false, failure) : nullptr;
  if (!grade) return FailAbove(failure, Level::Size, noWidth);
  return grade->FindWidth(selection, failure);
}

const SectionEntry* MaterialEntry::FindSection(const ProductSelection& selection, LookupFailure* failure) const {
  const SpeciesEntry* found = FindSpecies(selection, failure);
  const GradeEntry* grade = found ? found->FindGrade(selection, false, failure) : nullptr;
  if (!grade) return FailAbove(failure, Level::Size, noSection);
  return grade->FindSection(selection, failure);
}

const WLMaterialData::Materials* WLMaterialData::GetMaterials(DatabaseType type) const {
  const auto number = static_cast<size_t>(type);
  return number < lists_.size() ? &lists_[number] : nullptr;
}

std::vector<const MaterialEntry*> WLMaterialData::GetMaterialsInOrder(DatabaseType type) const {
  std::vector<const MaterialEntry*> materials;
  if (const Materials* list = GetMaterials(type))
    for (const auto& [name, material] : *list) materials.push_back(material.get());
  std::ranges::sort(materials, {}, &MaterialEntry::position);
  return materials;
}

const MaterialEntry* WLMaterialData::FindMaterialOfMember(DatabaseType type, const ProductSelection& selection,
                                                          LookupFailure* failure) const {
  const Materials* list = GetMaterials(type);
  if (!list) return Fail(failure, Level::Material, false, Format(LoadText(11351), selection.material, KindName(type)));
  if (const auto found = list->find(selection.material); found != list->end()) return found->second.get();
  return Fail(failure, Level::Material, true, Format(LoadText(11350), selection.material, KindName(type)));
}

const SpeciesEntry* WLMaterialData::FindSpeciesOfMember(DatabaseType type, const ProductSelection& selection,
                                                        LookupFailure* failure) const {
  const MaterialEntry* material = FindMaterialOfMember(type, selection, failure);
  if (!material) return FailAbove(failure, Level::Species, noSpecies);
  return material->FindSpecies(selection, failure);
}

const GradeEntry* WLMaterialData::FindGradeOfMember(DatabaseType type, const ProductSelection& selection,
                                                    LookupFailure* failure) const {
  const MaterialEntry* material = FindMaterialOfMember(type, selection, failure);
  if (!material) return FailAbove(failure, Level::Grade, noGrade);
  return material->FindGrade(selection, failure);
}

const WidthEntry* WLMaterialData::FindWidthOfMember(DatabaseType type, const ProductSelection& selection,
                                                    LookupFailure* failure) const {
  const MaterialEntry* material = FindMaterialOfMember(type, selection, failure);
  if (!material) return FailAbove(failure, Level::Size, noWidth);
  return material->FindWidth(selection, failure);
}

const SectionEntry* WLMaterialData::FindSectionOfMember(DatabaseType type, const ProductSelection& selection,
                                                        LookupFailure* failure) const {
  const MaterialEntry* material = FindMaterialOfMember(type, selection, failure);
  if (!material) return FailAbove(failure, Level::Size, noSection);
  return material->FindSection(selection, failure);
}

void WLMaterialData::Add(DatabaseType type, std::unique_ptr<MaterialEntry> material) {
  std::string name = material->name;
  lists_.at(static_cast<size_t>(type))[std::move(name)] = std::move(material);
}

void WLMaterialData::Clear() {
  *this = {};
}

WLMaterialData& GetMaterialData() {
  static WLMaterialData catalogue;
  return catalogue;
}
