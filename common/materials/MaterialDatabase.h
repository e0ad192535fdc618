#pragma once
// One materials database: a material with its species, grades and sections, as a file holds it (.oxb beams, .oxj
// joists, .oxc columns, .oxw studs, .oxs panels). Version and unit system belong to the database.
#include <cstdint>
#include <span>
#include <string>
#include <vector>

#include "common/materials/DatabaseFormat.h"
#include "common/materials/MaterialRecords.h"

struct DatabaseGrade {
  std::vector<DBGrade> records;  // the grade, then its alternates for other size classes
  std::vector<DBSection> sections;
};

struct DatabaseSpecies {
  DBSpecies record;
  std::vector<DatabaseGrade> grades;
};

struct MaterialDatabase {
  DBMaterial material;
  std::vector<DatabaseSpecies> species;

  DatabaseFormat GetFormat() const;
};

// How a material turns into the numbers of a file's head: type, custom mark, plies and product line share one.
float EncodeMaterialCode(const DBMaterial& material);
void DecodeMaterialCode(float code, DBMaterial& material);

enum class DatabaseUnits { AsInFile, Imperial, Metric };

// Throws a FileError when the file is missing, foreign, of an unknown version or damaged.
MaterialDatabase ReadDatabase(const std::string& path, DatabaseUnits units = DatabaseUnits::AsInFile);
MaterialDatabase ReadDatabase(std::span<const uint8_t> content, const std::string& path,
                              DatabaseUnits units = DatabaseUnits::AsInFile);
DBMaterial ReadDatabaseHeader(const std::string& path);  // the material alone, for lists of files

// Grades without sections and species without such grades are left out. The file is replaced when the new one is whole.
std::vector<uint8_t> EncodeDatabase(const MaterialDatabase& database);
void WriteDatabase(const MaterialDatabase& database, const std::string& path);

// Where a section belongs among those of its grade: smaller sizes first, by actual size in Canada, nominal in the US.
size_t FindSectionPosition(const std::vector<DBSection>& sections, const DBSection& section);
