#pragma once
// The materials catalogue: every material in Database.ini, by material, species, grade, width and
// section, each in the order of its file. It is filled at start-up and constant afterwards: pointers
// into it are valid until it is loaded again.
#include <array>
#include <map>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "common/materials/MaterialRecords.h"

class MErrorArray;
struct DatabaseListEntry;

// The product that a member asks for: names as in the catalogue, sizes nominal.
struct ProductSelection {
  std::string material{}, species{}, grade{};
  float width = -1, depth = -1;  // inches, in every country
  int occurrence = 0;            // which of several sections of this depth, from 0
};

// Returns the nominal size of US lumber in inches for a dressed size. A size that no lumber has is returned as it is.
float GetNominalLumberSize(float size);

// IsLargeSection: true from a thickness of 114 mm or 4 in. HasLargeSizeClass: true for beams and stringers, which are
// also deeper than thick by more than 51 mm or 2 in (nominal in the US).
bool IsLargeSection(float b, float d, int plies, bool metric);
bool HasLargeSizeClass(float b, float d, int plies, bool metric);

// Why a search in the catalogue found nothing.
struct LookupFailure {
  enum Level { None = -1, Material = 0, Species = 1, Grade = 2, Size = 3 };
  Level level = None;
  bool notFound = false;  // false: the search had already failed at a higher level
  std::string text;
};

struct SectionEntry : DBSection {
  int index = -1;   // position among the sections of this width
  int number = -1;  // position among the sections of the grade in the file

  SectionEntry() = default;
  explicit SectionEntry(const DBSection& record) : DBSection(record) {}
  // Makes a size that the catalogue doesn't have. Lengths in stored units: mm in Canada, inches in the US.
  static SectionEntry Custom(float b, float d, bool metric);
};

struct WidthEntry {
  float actual = 0;                     // actual width: mm in Canada, inches in the US
  float nominal = 0;                    // nominal width in inches
  float groupD = 0, groupNominalD = 0;  // steel: depth of the first section, actual and nominal
  bool custom = false;
  std::vector<SectionEntry> sections;

  static WidthEntry Custom(float width, bool metric);

  const SectionEntry* FindSectionByNominalDepth(float depth, int occurrence = 0) const;
  const SectionEntry* FindSectionByDepth(float d, float tolerance, int occurrence = 0) const;
  const SectionEntry* FindSectionByMass(float mass, bool perFoot) const;
  // Finds a hollow steel section by wall thickness and depth: both nominal, or both as metric lists have them.
  const SectionEntry* FindSectionBySteelColumnValues(float thickness, float depth, bool nominal) const;
  bool IsSameWidth(const WidthEntry& other) const;
};

struct GradeEntry : DBGrade {
  int index = -1;                         // position among the grades of the species
  int number = -1;                        // position among the grades of the species in the file
  std::unique_ptr<GradeEntry> alternate;  // the same grade for sections of the other size class

  const std::vector<WidthEntry>& GetWidths() const { return *widths; }  // the alternate has the same widths
  const WidthEntry* FindWidth(float nominalWidth) const;
  const WidthEntry* FindWidthByActualSize(float width, float tolerance) const;
  const WidthEntry* FindWidthByGroupingValue(float value, bool nominal) const;
  const WidthEntry* FindWidth(const ProductSelection& selection, LookupFailure* failure = nullptr) const;
  const SectionEntry* FindSection(const ProductSelection& selection, LookupFailure* failure = nullptr) const;
  // Returns the record whose values apply to a section.
  const GradeEntry& ForSizeClass(SizeClass sizeClass) const;

  std::shared_ptr<std::vector<WidthEntry>> widths = MakeWidths();
  static std::shared_ptr<std::vector<WidthEntry>> MakeWidths();
};

struct SpeciesEntry : DBSpecies {
  int index = -1;
  int number = -1;
  std::vector<GradeEntry> grades;

  // `pickAlternate`: returns the record of the grade for the size class of the selected section.
  const GradeEntry* FindGrade(const ProductSelection& selection, bool pickAlternate = false,
                              LookupFailure* failure = nullptr) const;
  const GradeEntry* FindGrade(std::string_view name) const;
  std::vector<std::string> GetGradeNames() const;
};

struct MaterialEntry : DBMaterial {
  std::string headerName;  // the name in the file; `name` is the one in Database.ini
  std::shared_ptr<const std::vector<SpeciesEntry>> species = NoSpecies();
  static std::shared_ptr<const std::vector<SpeciesEntry>> NoSpecies();

  const std::vector<SpeciesEntry>& GetSpecies() const { return *species; }
  const SpeciesEntry* FindSpecies(std::string_view name) const;
  const SpeciesEntry* FindSpecies(const ProductSelection& selection, LookupFailure* failure = nullptr) const;
  const GradeEntry* FindGrade(const ProductSelection& selection, LookupFailure* failure = nullptr) const;
  const WidthEntry* FindWidth(const ProductSelection& selection, LookupFailure* failure = nullptr) const;
  const SectionEntry* FindSection(const ProductSelection& selection, LookupFailure* failure = nullptr) const;
  std::vector<std::string> GetSpeciesNames() const;
};

// Reads a database file. Throws a FileError.
std::unique_ptr<MaterialEntry> LoadMaterial(const std::string& path);

class WLMaterialData {
 public:
  using Materials = std::map<std::string, std::unique_ptr<MaterialEntry>, std::less<>>;

  // Returns the materials of one list by name; null for None.
  const Materials* GetMaterials(DatabaseType type) const;
  // Returns the materials of one list in the order of Database.ini.
  std::vector<const MaterialEntry*> GetMaterialsInOrder(DatabaseType type) const;

  const MaterialEntry* FindMaterialOfMember(DatabaseType type, const ProductSelection& selection,
                                            LookupFailure* failure = nullptr) const;
  const SpeciesEntry* FindSpeciesOfMember(DatabaseType type, const ProductSelection& selection,
                                          LookupFailure* failure = nullptr) const;
  const GradeEntry* FindGradeOfMember(DatabaseType type, const ProductSelection& selection,
                                      LookupFailure* failure = nullptr) const;
  const WidthEntry* FindWidthOfMember(DatabaseType type, const ProductSelection& selection,
                                      LookupFailure* failure = nullptr) const;
  const SectionEntry* FindSectionOfMember(DatabaseType type, const ProductSelection& selection,
                                          LookupFailure* failure = nullptr) const;

  // Loads the files that Database.ini names for these lists. Returns false if a list has no entry that can be
  // understood. Files that fail don't stop the others; the failures are kept for ReportLoadFailures.
  bool LoadDatabaseList(const std::string& iniPath, std::span<const DatabaseType> types);
  // Loads all databases that came with the program.
  bool LoadInstalled();
  // Logs which databases couldn't be loaded since the last call.
  void ReportLoadFailures(MErrorArray& log);

  // Returns a material by the name of its database file, which is how records of buildings name it. The file may be one
  // next to Database.ini that no list names. Null if it can't be read.
  const MaterialEntry* OpenDatabaseFile(std::string_view fileName);

  void Add(DatabaseType type, std::unique_ptr<MaterialEntry> material);
  void Clear();

 private:
  void LoadDatabaseFile(const DatabaseListEntry& entry, DatabaseType type, int position);

  struct LoadFailure {
    std::string name;  // name of the database file, or its key in Database.ini
    int code;
  };
  std::vector<LoadFailure> failures_;
  std::string emptyLists_;
  static constexpr int listCount = 12;
  std::array<Materials, listCount> lists_;
  std::string folder_;  // folder of the last Database.ini
  std::map<std::string, std::unique_ptr<MaterialEntry>, std::less<>> unlisted_;
};

// Returns the only catalogue of the process.
WLMaterialData& GetMaterialData();
