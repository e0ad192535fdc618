#pragma once
// The materials databases of a member, for tests that change them as a stranger would.
#include "common/materials/DatabaseList.h"
#include "common/materials/MaterialDatabase.h"
#include "common/materials/WLMaterialData.h"
#include "member/model/wmember/WMember.h"
#include "platform/core/Path.h"
#include "tests/robustness/Mutator.h"

struct UsedDatabase {
  std::string name;
  FileBytes content;
};

// Returns the databases of a member and of the wood that supports it. They contain only the grades and sizes that
// the member uses, so that most changes of a database affect the member.
inline std::vector<UsedDatabase> CollectUsedDatabases(const WMember& member) {
  std::vector<const IProduct*> products{&member.data.product};
  for (const auto& support : member.data.supportingMembers)
    if (support->GetMaterial()) products.push_back(&support->data.product);
  std::set<std::string> names;
  for (const IProduct* product : products) names.insert(product->GetMaterial()->fileName);

  std::vector<UsedDatabase> databases;
  for (const std::string& name : names) {
    const auto isUsed = [&](const DatabaseSpecies& species, const DatabaseGrade& grade, int section) {
      return std::ranges::any_of(products, [&](const IProduct* product) {
        return product->GetMaterial()->fileName == name && product->GetSpeciesName() == species.record.name &&
               product->GetGradeName() == grade.records.at(0).name &&
               section == (product->GetSection() ? std::max(product->GetSection()->number, 0) : 0);
      });
    };
    MaterialDatabase database = ReadDatabase(JoinPath(InstalledDatabaseFolder(), name));
    for (DatabaseSpecies& species : database.species)
      for (DatabaseGrade& grade : species.grades) {
        std::vector<DBSection> sections;
        for (int i = 0; i < std::ssize(grade.sections); ++i)
          if (isUsed(species, grade, i)) sections.push_back(grade.sections[i]);
        grade.sections = sections;  // the file leaves out grades without sections
      }
    databases.push_back({name, EncodeDatabase(database)});
  }
  return databases;
}

// Replaces an installed material in the catalogue, until it goes out of scope.
class ReplacedMaterial {
 public:
  // `material`: loaded from a file with the name of the installed database.
  explicit ReplacedMaterial(const MaterialEntry& material) {
    for (int list = 0; list < static_cast<int>(DatabaseType::NoWood); ++list)
      for (const auto& [name, installed] : *GetMaterialData().GetMaterials(static_cast<DatabaseType>(list))) {
        if (installed->fileName != material.fileName) continue;
        installed_.emplace_back(installed.get(), *installed);
        *installed = material;
        const MaterialEntry& own = installed_.back().second;
        installed->name = own.name, installed->position = own.position, installed->databaseType = own.databaseType;
      }
  }
  ~ReplacedMaterial() {
    for (auto& [place, material] : installed_) *place = std::move(material);
  }
  ReplacedMaterial(const ReplacedMaterial&) = delete;
  ReplacedMaterial& operator=(const ReplacedMaterial&) = delete;

 private:
  std::vector<std::pair<MaterialEntry*, MaterialEntry>> installed_;
};
