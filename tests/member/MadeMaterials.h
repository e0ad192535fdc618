#pragma once
// Makes materials that no installed database has: a changed copy of an installed material is written to a file and
// loaded from there, like a database made in Tabwright.
#include <cmath>
#include <functional>

#include "common/materials/DatabaseList.h"
#include "common/materials/MaterialDatabase.h"
#include "common/materials/WLMaterialData.h"
#include "common/units/UnitConversion.h"
#include "tests/platform/core/TestFolder.h"

// Adds the material `name` to `list`: a copy of the material `installed` that `change` has altered. `change`
// gets the values in the units of the country.
inline void AddMadeMaterial(const char* name, DatabaseType list, const char* installed, DatabaseType installedList,
                            const std::function<void(MaterialDatabase&)>& change) {
  const std::string& file = GetMaterialData().GetMaterials(installedList)->at(installed)->fileName;
  MaterialDatabase database = ReadDatabase(JoinPath(InstalledDatabaseFolder(), file));
  database.material.name = name;
  database.material.databaseType = list;
  database.material.custom = true;
  change(database);
  const TestFolder folder;
  WriteDatabase(database, folder / file);
  std::unique_ptr<MaterialEntry> material = LoadMaterial(folder / file);
  material->name = name;
  material->databaseType = list;
  material->position = static_cast<int>(GetMaterialData().GetMaterials(list)->size());
  GetMaterialData().Add(list, std::move(material));
}

template <class Change>
void ChangeEveryGrade(MaterialDatabase& database, Change change) {
  for (DatabaseSpecies& species : database.species)
    for (DatabaseGrade& grade : species.grades) change(grade);
}

// Adds "CLT cut": pieces 400 and 600 mm deep from the installed panels of 3 and 5 layers. As beams they have a shear
// strength of 1.5 MPa or 175 psi along their outer layers, and of 1.9 MPa or 235 psi across them.
inline void AddCutPanels(DatabaseType list, const std::function<void(DBSection&)>& change = {}) {
  AddMadeMaterial("CLT cut", list, "CLT", DatabaseType::Slab, [&](MaterialDatabase& database) {
    ChangeEveryGrade(database, [&](DatabaseGrade& grade) {
      std::vector<DBSection> pieces;
      for (const DBSection& panel : {grade.sections[0], grade.sections[1]})
        for (const float depth : {400.0f, 600.0f}) {
          DBSection& piece = pieces.emplace_back(panel);
          piece.b = panel.d, piece.nominalB = std::round(panel.nominalD);
          piece.d = ToInternalLength(depth, Metric, Scale::Millimetre), piece.nominalD = depth / 25.4f;
          piece.Mr = piece.Vr = piece.EI = 0;
          piece.cltFvLongitudinal = IsUSA() ? 175 : 1.5f;
          piece.cltFvTransverse = IsUSA() ? 235 : 1.9f;
          if (change) change(piece);
        }
      grade.sections = pieces;
    });
  });
}
