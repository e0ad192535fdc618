#pragma once
// One concrete choice of what a member is made of, and what analysis and design found for it.
#include <memory>
#include <string>
#include <vector>

#include "analysis/AnalysisResults.h"
#include "common/materials/WLMaterialData.h"

class CArchive;
struct CRuntimeClass;
struct MemberDesignData;
struct WDesign;

// How a size is given.
enum class SizeForm {
  Actual,         // stored length
  Nominal,        // inches
  SteelMetric,    // steel beams: depth in mm, mass in kg/m
  SteelImperial,  // steel beams: nominal depth, weight in plf
};
float GetSizeTolerance();  // a listed size and a typed one that are no farther apart are the same

// The weight of all plies. That of hollow and I-shaped products is listed.
float GetWeightPerLength(MaterialType type, const DBSpecies& species, const DBGrade* grade, const DBSection& section,
                         int plies);

// Names and sizes are what was chosen, the records what the catalogue holds for them. A choice that the catalogue lacks
// keeps its name and has no record; a size that it lacks gets a record of its own.
class IProduct {
 public:
  IProduct() = default;
  // From the catalogue's own records; each may be null.
  IProduct(const MaterialEntry* material, const SpeciesEntry* species, const GradeEntry* grade, const WidthEntry* width,
           const SectionEntry* section, int plies);

  const std::string& GetMaterialName() const { return materialName_; }
  const std::string& GetMaterialFile() const { return materialFile_; }
  const std::string& GetSpeciesName() const { return speciesName_; }
  const std::string& GetGradeName() const { return gradeName_; }
  float GetWidth() const { return width_; }          // nominal inches; steel: nominal depth. -1 not chosen
  float GetDepth() const { return depth_; }          // nominal inches; steel: weight in plf. -1 not chosen
  float GetThickness() const { return thickness_; }  // hollow steel: nominal wall. -1 not chosen

  const MaterialEntry* GetMaterial() const { return material_; }
  const SpeciesEntry* GetSpecies() const { return species_; }
  const GradeEntry* GetGrade() const;  // the record for the section's size class
  const WidthEntry* GetWidthRecord() const { return widthRecord_; }
  const SectionEntry* GetSection() const { return section_; }
  float GetActualWidth() const { return widthRecord_ ? widthRecord_->actual : -1; }
  bool HasCustomWidth() const { return customWidth_ != nullptr; }
  bool HasCustomSection() const { return customSection_ != nullptr; }
  bool IsEngineeredMaterial() const;  // structural composite lumber and I-joists
  bool HasMaterialAndSpecies() const { return !materialName_.empty() && !speciesName_.empty(); }
  float GetWeightPerLength() const;

  // By name, from the top. False when the level above is not resolved or the catalogue lacks the name.
  bool SetMaterial(DatabaseType list, const std::string& name);
  bool SetSpecies(const std::string& name);
  bool SetGrade(const std::string& name);
  // A size of 0 or below clears it. `occurrence`: which of several sections of that depth.
  bool SetWidth(float value, SizeForm form);
  bool SetDepth(float value, SizeForm form, int occurrence = 0);
  // Hollow steel: wall thickness and depth, nominal or both in stored length.
  void SetSectionBySize(float thickness, float depth, bool nominal);
  // Names and sizes of another choice, resolved in this list.
  void SetFrom(DatabaseType list, const IProduct& other);
  void SetMaterialFile(std::string file) { materialFile_ = std::move(file); }

  // Each clears its own level and those below.
  void ResetMaterial();
  void ResetSpecies();
  void ResetGrade();
  void ResetSize();
  void ResetSection();

  bool IsSameSelection(const IProduct& other) const;

  int plies = 0;  // 0 not chosen

 protected:
  void ClearRecords();

  std::string materialName_, materialFile_, speciesName_, gradeName_;
  float width_ = -1, depth_ = -1, thickness_ = -1;
  const MaterialEntry* material_ = nullptr;  // the catalogue's, as the next four unless custom
  const SpeciesEntry* species_ = nullptr;
  const GradeEntry* grade_ = nullptr;
  const WidthEntry* widthRecord_ = nullptr;
  const SectionEntry* section_ = nullptr;
  std::shared_ptr<const WidthEntry> customWidth_;  // never changed once made, so copies share them
  std::shared_ptr<const SectionEntry> customSection_;

 private:
  void SetWidthRecord(const WidthEntry* width, float customActual);
  void ResolveSizes();
};

class WProduct : public IProduct {
 public:
  // Copying and destroying analyses and designs is much code: it is compiled once.
  WProduct();
  explicit WProduct(const IProduct& choice, int designKey = -1);
  WProduct(const WProduct&);
  WProduct(WProduct&&) noexcept;
  WProduct& operator=(const WProduct&);
  WProduct& operator=(WProduct&&) noexcept;
  ~WProduct();

  int designKey = -1;  // of the current analysis and design
  std::vector<WAnalysis> analyses;
  std::vector<WDesign> designs;

  // The current ones, by designKey; null when there are none.
  WAnalysis* GetCurrentAnalysis();
  const WAnalysis* GetCurrentAnalysis() const { return const_cast<WProduct*>(this)->GetCurrentAnalysis(); }
  WDesign* GetCurrentDesign();
  const WDesign* GetCurrentDesign() const { return const_cast<WProduct*>(this)->GetCurrentDesign(); }
  const MemberDesignData* GetDesignResults(int key) const;

  void CopySelection(const IProduct& other) { IProduct::operator=(other); }  // keeps key, analyses and designs

  static const CRuntimeClass& Class();
  void Serialize(CArchive& archive);  // the choice alone; the member resolves the names afterwards
};

// The lightest; of equal ones the first. Null for none.
const WProduct* FindLightestProduct(const std::vector<WProduct>& products);
