#pragma once
// One section, of a material, species and grade, and what analysis and design found for it.
#include <memory>
#include <string>
#include <vector>

#include "analysis/AnalysisResults.h"
#include "common/materials/WLMaterialData.h"

class CArchive;
struct CRuntimeClass;
struct MemberDesignData;
struct WDesign;

// How a size is expressed.
enum class SizeForm {
  Actual,         // the length in stored units
  Nominal,        // the nominal size in inches
  SteelMetric,    // steel beams: depth in mm, mass in kg/m
  SteelImperial,  // steel beams: nominal depth, weight in plf
};
float GetSizeTolerance();  // a listed size and an entered one count as equal up to this difference

// Returns the weight of all plies. The weight of hollow and I-shaped products is listed in the catalogue.
float GetWeightPerLength(MaterialType type, const DBSpecies& species, const DBGrade* grade, const DBSection& section,
                         int plies);

// The chosen material, species, grade and size of a section, with their records in the catalogue. A chosen name that
// the catalogue lacks is kept without a record. A chosen size that the catalogue lacks gets its own record.
class IProduct {
 public:
  IProduct() = default;
  // Takes records of the catalogue; each may be null.
  IProduct(const MaterialEntry* material, const SpeciesEntry* species, const GradeEntry* grade, const WidthEntry* width,
           const SectionEntry* section, int plies);

  const std::string& GetMaterialName() const { return materialName_; }
  const std::string& GetMaterialFile() const { return materialFile_; }
  const std::string& GetSpeciesName() const { return speciesName_; }
  const std::string& GetGradeName() const { return gradeName_; }
  // Steel beams are named by their depth and weight, such as W8x31. For them, GetWidth returns the nominal depth, 8,
  // and GetDepth the weight in plf, 31. For wood, both return nominal inches. -1: not chosen.
  float GetWidth() const { return width_; }
  float GetDepth() const { return depth_; }
  float GetThickness() const { return thickness_; }  // hollow steel: nominal wall thickness; -1: not chosen

  const MaterialEntry* GetMaterial() const { return material_; }
  const SpeciesEntry* GetSpecies() const { return species_; }
  // The chosen grade; if its values differ by size class, those for the chosen section.
  const GradeEntry* GetGrade() const;
  const WidthEntry* GetWidthRecord() const { return widthRecord_; }
  const SectionEntry* GetSection() const { return section_; }
  float GetActualWidth() const { return widthRecord_ ? widthRecord_->actual : -1; }
  bool HasCustomWidth() const { return customWidth_ != nullptr; }
  bool HasCustomSection() const { return customSection_ != nullptr; }
  bool IsEngineeredMaterial() const;  // structural composite lumber and I-joists
  bool HasMaterialAndSpecies() const { return !materialName_.empty() && !speciesName_.empty(); }
  float GetWeightPerLength() const;

  // These functions choose by name, in this order: material, species, grade. They return false if the catalogue lacks
  // the name, or if the choice before has no record.
  bool SetMaterial(DatabaseType list, const std::string& name);
  bool SetSpecies(const std::string& name);
  bool SetGrade(const std::string& name);
  // These functions set the size; a value of 0 or less clears it. `occurrence`: which one is
  // meant if several sections have this depth.
  bool SetWidth(float value, SizeForm form);
  bool SetDepth(float value, SizeForm form, int occurrence = 0);
  // Hollow steel: sets the wall thickness and depth, both nominal or both in stored length.
  void SetSectionBySize(float thickness, float depth, bool nominal);
  // Takes the names and sizes of another choice, and finds their records in `list`.
  void SetFrom(DatabaseType list, const IProduct& other);
  void SetMaterialFile(std::string file) { materialFile_ = std::move(file); }

  // Each function clears the named choice and all choices that depend on it.
  void ResetMaterial();
  void ResetSpecies();
  void ResetGrade();
  void ResetSize();
  void ResetSection();

  bool IsSameSelection(const IProduct& other) const;

  int plies = 0;  // 0: not chosen

 protected:
  void ClearRecords();

  std::string materialName_, materialFile_, speciesName_, gradeName_;
  float width_ = -1, depth_ = -1, thickness_ = -1;
  const MaterialEntry* material_ = nullptr;  // these records belong to the catalogue, unless the size is custom
  const SpeciesEntry* species_ = nullptr;
  const GradeEntry* grade_ = nullptr;
  const WidthEntry* widthRecord_ = nullptr;
  const SectionEntry* section_ = nullptr;
  std::shared_ptr<const WidthEntry> customWidth_;  // never changed once it is made, so that copies can share it
  std::shared_ptr<const SectionEntry> customSection_;

 private:
  void SetWidthRecord(const WidthEntry* width, float customActual);
  void ResolveSizes();
};

class WProduct : public IProduct {
 public:
  // Defined in the source file, since copying analyses and designs compiles to much code.
  WProduct();
  explicit WProduct(const IProduct& choice, int designKey = -1);
  WProduct(const WProduct&);
  WProduct(WProduct&&) noexcept;
  WProduct& operator=(const WProduct&);
  WProduct& operator=(WProduct&&) noexcept;
  ~WProduct();

  int designKey = -1;  // the key of the current results in `analyses` and `designs`
  std::vector<WAnalysis> analyses;
  std::vector<WDesign> designs;

  // Return the current results, found by designKey, or null if there are none.
  WAnalysis* GetCurrentAnalysis();
  const WAnalysis* GetCurrentAnalysis() const { return const_cast<WProduct*>(this)->GetCurrentAnalysis(); }
  WDesign* GetCurrentDesign();
  const WDesign* GetCurrentDesign() const { return const_cast<WProduct*>(this)->GetCurrentDesign(); }
  const MemberDesignData* GetDesignResults(int key) const;

  void CopySelection(const IProduct& other) { IProduct::operator=(other); }  // copies material and size, but no results

  static const CRuntimeClass& Class();
  void Serialize(CArchive& archive);  // stores only names and sizes; the member finds their records
};

// Returns the lightest product, the first of equal ones, or null for an empty list.
const WProduct* FindLightestProduct(const std::vector<WProduct>& products);
