#pragma once
// One materials database as a file has it: a material with its species, grades and sections (.oxb beams, .oxj joists,
// .oxc columns, .oxw studs, .oxs panels). Version and unit system apply to the whole database.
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

// Convert a material to a number in the header of a file, and back. The number combines
// type, custom mark, plies and product line.
float EncodeMaterialCode(const DBMaterial& material);
void DecodeMaterialCode(float code, DBMaterial& material);

enum class DatabaseUnits { AsInFile, Imperial, Metric };

// Reads a database. Throws a FileError if the file is missing, damaged, of an
// unknown version, or no materials database.
MaterialDatabase ReadDatabase(const std::string& path, DatabaseUnits units = DatabaseUnits::AsInFile);
MaterialDatabase ReadDatabase(std::span<const uint8_t> content, const std::string& path,
                              DatabaseUnits units = DatabaseUnits::AsInFile);
DBMaterial ReadDatabaseHeader(const std::string& path);  // reads only the material, for lists of files

// Write a database. Grades without sections are left out, and so are species without such grades. The old file is
// replaced only when the new one is complete.
std::vector<uint8_t> EncodeDatabase(const MaterialDatabase& database);
void WriteDatabase(const MaterialDatabase& database, const std::string& path);

// Returns the position of a section among those of its grade: smaller sizes first, by
// actual size in Canada, nominal in the US.
size_t FindSectionPosition(const std::vector<DBSection>& sections, const DBSection& section);
