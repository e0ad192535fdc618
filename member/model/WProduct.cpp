#include "member/model/WProduct.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>

#include "common/materials/DerivedValues.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "member/model/StoredValues.h"
#include "member/model/joist/DepthProfile.h"
#include "member/results/WDesign.h"

namespace {

// Returns the stored length of a nominal size that the catalogue lacks. Files store sizes that the user typed as
// nominal inches, too. Several lengths may give the same number of nominal inches. Of these the one with the fewest
// digits is taken, since users type round numbers.
float ActualOfNominal(float inches) {
  const float nearest = ToInternalLength(inches, Imperial, Scale::Inch);
  if (!IsMetricBasis()) return nearest;
  float typed = nearest, each = nearest;
  size_t fewest = SIZE_MAX;
  constexpr int around = 3;
  for (int i = 0; i < around; ++i) each = std::nextafter(each, 0.0f);
  for (int i = -around; i <= around; ++i, each = std::nextafter(each, INFINITY)) {
    std::array<char, 32> text;
    const size_t digits = std::to_chars(text.begin(), text.end(), each).ptr - text.begin();
    if (WidthEntry::Custom(each, true).nominal == inches && digits < fewest) typed = each, fewest = digits;
  }
  return typed;
}

bool IsSteel(SizeForm form) {
  return form == SizeForm::SteelMetric || form == SizeForm::SteelImperial;
}

bool IsSteelBeam(const MaterialEntry* material) {
  return material && material->materialType == MaterialType::Steel && material->databaseType != DatabaseType::Column;
}

bool HoldsFileName(const CArchive& archive) {
  if (archive.IsStoring()) return true;
  if (!archive.context.libraryForm) return archive.GetSchema(WProduct::Class()) >= 2;
  return archive.context.libraryVersion > (IsCanada() ? 1002 : 1001);
}

bool SameSection(const SectionEntry* a, const SectionEntry* b) {
  return a == b || (a && b && static_cast<const DBSection&>(*a) == static_cast<const DBSection&>(*b));
}

// Sets the values of a section that is cut from a panel to a depth that isn't listed. It has the layers of the listed
// sections of its width, and its values are in proportion to its depth.
void TakeLayersOf(const WidthEntry& width, DBSection& cut) {
  const DBSection &listed = width.sections.front(), &deepest = width.sections.back();
  cut.cltLayers = listed.cltLayers;
  cut.cltDoubleOuter = listed.cltDoubleOuter;
  for (const auto thickness : {&DBSection::cltLongitudinalT, &DBSection::cltTransverseT, &DBSection::cltCentreT})
    cut.*thickness = listed.*thickness;
  for (const auto value :
       {&DBSection::Mr, &DBSection::Vr, &DBSection::EI, &DBSection::cltGA, &DBSection::cltTransverseMr,
        &DBSection::cltTransverseVr, &DBSection::cltTransverseEI, &DBSection::cltTransverseGA})
    cut.*value = listed.*value * cut.d / listed.d;
  cut.cltFvLongitudinal = deepest.cltFvLongitudinal;
  cut.cltFvTransverse = deepest.cltFvTransverse;
}

bool IsCutFromPanel(const MaterialEntry* material) {
  return material && material->materialType == MaterialType::CLT && material->databaseType != DatabaseType::Slab &&
         material->databaseType != DatabaseType::WallSlab;
}

}  // namespace

float GetSizeTolerance() {
  return ToInternalLength(1, Metric, Scale::Millimetre);
}

const MemberDesignData* WDesign::GetResults(int resultsKey) const {
  const auto found = std::ranges::find(results, resultsKey, &WDesignResults::key);
  return found == results.end() ? nullptr : &found->data;
}
MemberDesignData* WDesign::GetResults(int resultsKey) {
  return const_cast<MemberDesignData*>(std::as_const(*this).GetResults(resultsKey));
}

IProduct::IProduct(const MaterialEntry* material, const SpeciesEntry* species, const GradeEntry* grade,
                   const WidthEntry* width, const SectionEntry* section, int plies)
    : plies(plies), material_(material), species_(species), grade_(grade), widthRecord_(width), section_(section) {
  if (material) materialName_ = material->name, materialFile_ = material->fileName;
  if (species) speciesName_ = species->name;
  if (grade) gradeName_ = grade->name;
  if (width) width_ = width->nominal;
  if (section) depth_ = section->nominalD, thickness_ = section->nominalT;
  if (!IsSteelBeam(material)) return;
  if (width) width_ = width->groupNominalD;
  if (section) depth_ = section->nominalWeight;
}

const GradeEntry* IProduct::GetGrade() const {
  return grade_ && section_ ? &grade_->ForSizeClass(section_->sizeClass) : grade_;
}

bool IProduct::IsEngineeredMaterial() const {
  return material_ && (material_->materialType == MaterialType::SCL || material_->materialType == MaterialType::IJoist);
}

float GetWeightPerLength(MaterialType type, const DBSpecies& species, const DBGrade* grade, const DBSection& section,
                         int plies) {
  const bool listed = type == MaterialType::Steel || (type == MaterialType::IJoist && section.weightPerLength > 0);
  const float onePly = listed ? section.weightPerLength : section.b * section.d * GetUnitWeight(species, grade, type);
  return onePly * static_cast<float>(plies);
}

float IProduct::GetWeightPerLength() const {
  if (!species_ || !section_) return 0;
  const MaterialType type = material_ ? material_->materialType : MaterialType::None;
  return ::GetWeightPerLength(type, *species_, grade_, *section_, plies);
}

bool IProduct::SetMaterial(DatabaseType list, const std::string& name) {
  const auto* materials = GetMaterialData().GetMaterials(list);
  const auto found = materials ? materials->find(name) : WLMaterialData::Materials::const_iterator{};
  const bool known = materials && found != materials->end();
  if (known)
    materialFile_ = found->second->fileName;
  else if (name != materialName_)
    materialFile_.clear();
  materialName_ = name;
  material_ = known ? found->second.get() : nullptr;
  if (!SetSpecies(speciesName_)) species_ = nullptr, grade_ = nullptr, ResolveSizes();
  return known;
}

bool IProduct::SetSpecies(const std::string& name) {
  if (!material_) return false;
  speciesName_ = name;
  species_ = material_->FindSpecies(name);
  if (!SetGrade(gradeName_)) grade_ = nullptr, ResolveSizes();
  return species_ != nullptr;
}

bool IProduct::SetGrade(const std::string& name) {
  if (!species_) return false;
  gradeName_ = name;
  grade_ = species_->FindGrade(name);
  ResolveSizes();
  return grade_ != nullptr;
}

// Finds the chosen sizes in the list of the new grade. A size that the user typed gets a record of its own if the new
// grade lacks it. A size from the catalogue then stays chosen without a record.
void IProduct::ResolveSizes() {
  if (width_ < 0 && depth_ < 0 && !customWidth_ && !customSection_) return;
  const auto customWidth = customWidth_;
  const auto customSection = customSection_;
  const float depth = depth_;
  const bool steelBeam = IsSteelBeam(material_);
  customWidth_.reset();
  customSection_.reset();
  widthRecord_ = nullptr;
  section_ = nullptr;
  if (customWidth)
    SetWidthRecord(grade_ ? grade_->FindWidthByActualSize(customWidth->actual, GetSizeTolerance()) : nullptr,
                   customWidth->actual);
  else if (grade_)
    widthRecord_ = steelBeam ? grade_->FindWidthByGroupingValue(width_, true) : grade_->FindWidth(width_);
  if (customSection)
    SetDepth(customSection->d, SizeForm::Actual);
  else if (widthRecord_ && thickness_ > 0 && !steelBeam)
    section_ = widthRecord_->FindSectionBySteelColumnValues(thickness_, depth, true);
  else if (widthRecord_)
    section_ =
        steelBeam ? widthRecord_->FindSectionByMass(depth, true) : widthRecord_->FindSectionByNominalDepth(depth);
}

void IProduct::SetWidthRecord(const WidthEntry* width, float customActual) {
  customWidth_ = width ? nullptr : std::make_shared<WidthEntry>(WidthEntry::Custom(customActual, IsMetricBasis()));
  widthRecord_ = width ? width : customWidth_.get();
  width_ = widthRecord_->nominal;
}

bool IProduct::SetWidth(float value, SizeForm form) {
  ResetSize();
  if (value <= DefaultTolerance) return false;
  const WidthEntry* found = nullptr;
  if (grade_) {
    found = form == SizeForm::Actual    ? grade_->FindWidthByActualSize(value, GetSizeTolerance())
            : form == SizeForm::Nominal ? grade_->FindWidth(value)
                                        : grade_->FindWidthByGroupingValue(value, form == SizeForm::SteelImperial);
  }
  SetWidthRecord(found, !found && form == SizeForm::Nominal ? ActualOfNominal(value) : value);
  if (IsSteel(form)) width_ = widthRecord_->groupNominalD;
  return true;
}

bool IProduct::SetDepth(float value, SizeForm form, int occurrence) {
  ResetSection();
  if (value <= DefaultTolerance) return false;
  if (customWidth_ && grade_) {
    if (const auto* listed = grade_->FindWidthByActualSize(customWidth_->actual, GetSizeTolerance()))
      SetWidthRecord(listed, 0);
  }
  if (widthRecord_ && !customWidth_) {
    section_ = form == SizeForm::Actual    ? widthRecord_->FindSectionByDepth(value, GetSizeTolerance(), occurrence)
               : form == SizeForm::Nominal ? widthRecord_->FindSectionByNominalDepth(value, occurrence)
                                           : widthRecord_->FindSectionByMass(value, form == SizeForm::SteelImperial);
  }
  if (!section_) {
    auto custom = SectionEntry::Custom(widthRecord_ ? widthRecord_->actual : 0,
                                       form == SizeForm::Nominal ? ActualOfNominal(value) : value, IsMetricBasis());
    if (widthRecord_ && material_ && material_->materialType == MaterialType::IJoist)
      custom = InterpolateSection(*widthRecord_, custom.d).value_or(custom);
    if (form == SizeForm::SteelMetric) custom.nominalMass = value;
    if (form == SizeForm::SteelImperial) custom.nominalWeight = value;
    if (IsCutFromPanel(material_) && widthRecord_ && !customWidth_) TakeLayersOf(*widthRecord_, custom);
    customSection_ = std::make_shared<SectionEntry>(custom);
    section_ = customSection_.get();
  }
  depth_ = IsSteel(form) ? section_->nominalWeight : section_->nominalD;
  return true;
}

void IProduct::SetSectionBySize(float thickness, float depth, bool nominal) {
  ResetSection();
  if (widthRecord_ && !customWidth_) section_ = widthRecord_->FindSectionBySteelColumnValues(thickness, depth, nominal);
  if (!section_) return;
  thickness_ = section_->nominalT;
  depth_ = section_->nominalD;
}

void IProduct::SetFrom(DatabaseType list, const IProduct& other) {
  if (!other.materialName_.empty()) SetMaterial(list, other.materialName_);
  if (!other.speciesName_.empty()) SetSpecies(other.speciesName_);
  if (other.gradeName_.empty()) return;
  if (!SetGrade(other.gradeName_)) return ResetSize();
  const bool steelBeam = IsSteelBeam(material_);  // steel beams are named by depth and weight
  const SizeForm listed = steelBeam ? SizeForm::SteelImperial : SizeForm::Nominal;
  const bool hasWidth =
      other.customWidth_ ? SetWidth(other.customWidth_->actual, SizeForm::Actual) : SetWidth(other.width_, listed);
  if (!hasWidth) return ResetSize();
  if (other.customSection_)
    SetDepth(other.customSection_->d, SizeForm::Actual);
  else if (other.thickness_ > 0 && !steelBeam)
    SetSectionBySize(other.thickness_, other.depth_, true);
  else
    SetDepth(other.depth_, listed);
}

void IProduct::ResetMaterial() {
  ResetSpecies();
  materialName_.clear();
  materialFile_.clear();
  material_ = nullptr;
}
void IProduct::ResetSpecies() {
  ResetGrade();
  speciesName_.clear();
  species_ = nullptr;
}
void IProduct::ResetGrade() {
  ResetSize();
  gradeName_.clear();
  grade_ = nullptr;
}
void IProduct::ResetSize() {
  ResetSection();
  widthRecord_ = nullptr;
  customWidth_.reset();
  width_ = -1;
}
void IProduct::ResetSection() {
  section_ = nullptr;
  customSection_.reset();
  depth_ = -1;
  thickness_ = -1;
}

bool IProduct::IsSameSelection(const IProduct& other) const {
  return materialName_ == other.materialName_ && speciesName_ == other.speciesName_ && gradeName_ == other.gradeName_ &&
         AreEqual(width_, other.width_) && AreEqual(depth_, other.depth_) && AreEqual(thickness_, other.thickness_) &&
         plies == other.plies && material_ == other.material_ && SameSection(section_, other.section_);
}

void IProduct::ClearRecords() {
  material_ = nullptr;
  species_ = nullptr;
  grade_ = nullptr;
  widthRecord_ = nullptr;
  section_ = nullptr;
  customWidth_.reset();
  customSection_.reset();
}

WProduct::WProduct() = default;
WProduct::WProduct(const IProduct& choice, int designKey) : IProduct(choice), designKey(designKey) {}
WProduct::WProduct(const WProduct&) = default;
WProduct::WProduct(WProduct&&) noexcept = default;
WProduct& WProduct::operator=(const WProduct&) = default;
WProduct& WProduct::operator=(WProduct&&) noexcept = default;
WProduct::~WProduct() = default;

WAnalysis* WProduct::GetCurrentAnalysis() {
  const auto found = std::ranges::find(analyses, designKey, &WAnalysis::key);
  return found == analyses.end() ? nullptr : &*found;
}
WDesign* WProduct::GetCurrentDesign() {
  const auto found = std::ranges::find(designs, designKey, &WDesign::key);
  return found == designs.end() ? nullptr : &*found;
}
const MemberDesignData* WProduct::GetDesignResults(int key) const {
  const WDesign* design = GetCurrentDesign();
  return design ? design->GetResults(key) : nullptr;
}

const CRuntimeClass& WProduct::Class() {
  static const CRuntimeClass& known = RegisterClass({"WProduct", 2, nullptr, nullptr});
  return known;
}

void WProduct::Serialize(CArchive& archive) {
  archive& materialName_& speciesName_& gradeName_& width_& depth_;
  archive& plies& designKey;
  StoredValues::RequireAll(archive, "a material", width_, depth_);
  if (archive.IsLoading()) {
    if (plies < 0 || plies > StoredValues::MostPlies) plies = 0;  // left open, or damaged
    materialFile_.clear();
    ClearRecords();
  }
  if (HoldsFileName(archive)) archive& materialFile_;
}

const WProduct* FindLightestProduct(const std::vector<WProduct>& products) {
  const auto lightest = std::ranges::min_element(products, {}, &WProduct::GetWeightPerLength);
  return lightest == products.end() ? nullptr : &*lightest;
}
