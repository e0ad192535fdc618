#include "matedit/CTabwrightDoc.h"

#include <cmath>

#include "common/edition/EditionTable.h"
#include "common/edition/EditionTraits.h"
#include "common/errors/OtherCountry.h"
#include "common/materials/DatabaseCountry.h"
#include "common/units/Units.h"
#include "matedit/CTabwrightApp.h"
#include "matedit/CTabwrightView.h"
#include "platform/core/Errors.h"
#include "platform/core/Path.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

int GetFileVersion(MaterialType type) {
  switch (type) {
    case MaterialType::Glulam: return IsUSA() ? 22 : 21;
    case MaterialType::CLT: return 30;
    case MaterialType::Steel: return 24;
    default: return 21;
  }
}

void CTabwrightDoc::Read(const std::string& path, DatabaseType memberType) {
  const DBMaterial head = ReadDatabaseHeader(path);
  if (IsOfOtherCountry(head)) throw OtherCountryError(FormatNumbered(LoadText(64001), GetFileName(path)));
  database = ReadDatabase(path, DatabaseUnits::Metric);
  DatabaseType& type = database.material.databaseType;
  if (type == DatabaseType::None) type = memberType;
  if (type == DatabaseType::None)
    type = database.material.materialType == MaterialType::CLT ? DatabaseType::Slab : DatabaseType::Beam;
  fileName = GetFileName(path);
  fileStamp = GetFileStamp(path);
  folder = GetFolder(path);
  databaseOpen = true;
  isNewDatabase = false;
  SetModifiedFlag(false);
}

void CTabwrightDoc::Write(const std::string& path) const {
  WriteDatabase(database, path);
}

void CTabwrightDoc::Begin(const DBMaterial& material) {
  database = {.material = material, .species = {}};
  database.material.unitSystem = 1;
  fileName.clear();
  folder.clear();
  databaseOpen = isNewDatabase = databaseEditable = true;
  SetModifiedFlag();
}

void CTabwrightDoc::CloseDatabase() {
  database = {};
  fileName.clear();
  folder.clear();
  databaseOpen = isNewDatabase = false;
  databaseEditable = true;
  SetModifiedFlag(false);
}

Missing CTabwrightDoc::CheckComplete() const {
  if (!databaseOpen) return Missing::Nothing;
  if (database.species.empty()) return Missing::Species;
  for (const DatabaseSpecies& species : database.species) {
    if (species.record.name == LoadText(5)) return Missing::Species;
    if (species.grades.empty()) return Missing::Grades;
    for (const DatabaseGrade& grade : species.grades) {
      if (grade.records.front().name == LoadText(7)) return Missing::Grades;
      if (grade.sections.empty()) return Missing::Sections;
      for (const DBSection& section : grade.sections)
        if (std::fabs(section.b) < 1e-5f || std::fabs(section.d) < 1e-5f) return Missing::Sections;
    }
  }
  return Missing::Nothing;
}

void CTabwrightDoc::ComputeEditable() {
  const CustomerOptions& options = GetEdition();
  const bool maintenance = CTabwrightApp::Get().IsStandardMaintenance();
  const DBMaterial& material = database.material;
  const int edition = static_cast<int>(options.edition), version = material.fileVersion;
  databaseEditable = maintenance;
  if (!databaseOpen) {
    databaseEditable = false;
  } else if (material.custom && version == 20) {
    databaseEditable = options.edition != OXRCustomer::Standard;
  } else if (material.custom && (version == 21 || version == 22 || version == 24 || version >= 30)) {
    databaseEditable =
        material.edition == edition || (EditionHas(EditionTrait::EditsMakersCustomFiles) && material.edition == 0);
  }
  if (options.ownDatabasesOnly) databaseEditable = maintenance || (material.custom && material.edition == edition);
  if (!IsInternalRelease() && options.readOnlyDatabases) databaseEditable = false;
}

bool CTabwrightDoc::OnNewDocument() {
  CDocument::OnNewDocument();
  CloseDatabase();
  SetTitle(CTabwrightApp::Get().GetListTitle());
  return true;
}

bool CTabwrightDoc::SaveModified() {
  for (CView* view : GetViews())
    if (auto* form = dynamic_cast<CTabwrightView*>(view)) return form->AskSaveDatabase() && form->AskSaveLists();
  return true;
}
