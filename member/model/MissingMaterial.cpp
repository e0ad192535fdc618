#include "member/model/MissingMaterial.h"

#include "common/materials/DatabaseList.h"
#include "common/materials/MaterialDatabase.h"
#include "platform/core/Errors.h"
#include "platform/core/Path.h"
#include "platform/core/Text.h"

// True for installed I-joists that the edition doesn't list, since it can't design them.
static bool IsLeftOut(const std::string& databaseFile) {
  try {
    return !CanDesignJoistsOf(ReadDatabaseHeader(JoinPath(InstalledDatabaseFolder(), GetFileName(databaseFile))));
  } catch (const FileError&) {
    return false;  // a firm or a user has made the file
  }
}

std::string DescribeMissingMaterial(const std::string& material, const std::string& databaseFile) {
  if (IsLeftOut(databaseFile))
    return Format("This edition of Membrix cannot design I-joists of the material %s. Choose another material.",
                  material);
  return Format(
             "Material %s (database file %s)  is not available. To activate this material 1) close the current file 2) "
             "Using Fendral Tabwright a) activate the material b) close the material file c) press save 3) Reopen the "
             "current file in Membrix.",
             material, databaseFile) +
         "\n\n" + ExplainForeignMaterial(databaseFile);
}

std::string ExplainForeignMaterial(const std::string& files) {
  return Format(
      "If Tabwright does not list this material, ask the author of this document for the file %s. "
      "Open it in Tabwright (File > Open) and choose Edit > Use, which copies it to your materials. Then close all "
      "documents in Membrix, and open this one again.",
      files);
}
