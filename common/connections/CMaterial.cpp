#include "common/connections/CMaterial.h"

#include <array>

#include "common/connections/ConnectionArchive.h"
#include "common/units/Units.h"
#include "platform/core/Path.h"
#include "platform/core/Text.h"

RUNTIME_CLASS_IMPLEMENT(CMaterial, CObject, 1);

namespace {

// Canadian files that begin with this text also store whether the wood is incised. Older files lack it.
const std::string IncisingVersion = "After 8.1";

struct ServiceRow {
  MoistureCondition condition;
  int canada, us;
  int Code() const { return IsCanada() ? canada : us; }
};
constexpr ServiceRow ServiceRows[] = {
    {{false, false}, ServiceCode::CanadaDry, ServiceCode::USDry},
    {{true, false}, ServiceCode::CanadaWetService, ServiceCode::USWetService},
    {{false, true}, ServiceCode::CanadaWetFabrication, ServiceCode::USWetFabrication},
    {{true, true}, ServiceCode::CanadaWetBoth, ServiceCode::USWetBoth},
};

// Stores a position in the database in 16 bits. The largest value means none.
void ArchivePlace(CArchive& archive, int& place) {
  constexpr uint16_t None = 0xFFFF;
  auto stored = static_cast<uint16_t>(place);
  archive& stored;
  if (archive.IsLoading()) place = stored == None ? -1 : stored;
}

// Stores the name of the database file. Returns true if the archive also contains whether the wood is incised.
bool ArchiveDatabaseFile(CArchive& archive, std::string& file) {
  if (IsCanada()) {
    std::string first = IncisingVersion;
    archive& first;
    if (first != IncisingVersion) {
      file = first;
      return false;
    }
  }
  archive& file;
  return IsCanada();
}

}  // namespace

int GetServiceCode(MoistureCondition condition) {
  return ServiceRows[condition.wetService + 2 * condition.wetFabrication].Code();
}

bool ReadServiceCode(int code, MoistureCondition& condition) {
  for (const ServiceRow& row : ServiceRows) {
    if (row.Code() != code) continue;
    condition = row.condition;
    return true;
  }
  return false;
}

void CMaterial::Serialize(CArchive& archive) {
  const bool hasIncising = ArchiveDatabaseFile(archive, databaseFile);
  archive& materialName& speciesName;
  ArchivePlace(archive, speciesNumber);
  archive& gradeName;
  ArchivePlace(archive, gradeNumber);
  ArchiveFinite(archive, width);
  ArchiveFinite(archive, depth);
  archive.As<uint16_t>(plies);
  archive.As<uint16_t>(treatmentCode);
  archive.As<uint16_t>(serviceCode);
  archive& widthText& depthText;
  ArchiveFinite(archive, fireTreatmentFactor);
  if (hasIncising) archive& incised;
  uint16_t reserved = 0;
  archive& reserved;
  if (archive.IsLoading()) {
    sectionIndex = -1;
    SetSizeTexts(widthText, depthText);
  }
}

void CMaterial::SetSizeTexts(const std::string& widthShown, const std::string& depthShown) {
  widthText = LeftCharacters(widthShown, LongestSizeText);
  depthText = LeftCharacters(depthShown, LongestSizeText);
}

bool CMaterial::IsSelected() const {
  return !speciesName.empty() && !gradeName.empty() && width != 0 && depth != 0;
}

std::string CMaterial::GetDatabasePath() const {
  // The name comes from a document, so a path in it must not lead out of the database folder.
  const std::string path = JoinPath(databaseFolder, GetFileName(databaseFile));
  const std::string found = FindPath(path);
  return found.empty() ? path : found;
}

float GetGaugeThickness(int gauge) {
  static constexpr std::array<float, ThinnestGauge - ThickestGauge + 1> Inches = {
      0.2391f, 0.2242f, 0.2092f, 0.1943f, 0.1793f, 0.1644f, 0.1495f, 0.1345f, 0.1196f,
      0.1046f, 0.0897f, 0.0747f, 0.0673f, 0.0598f, 0.0538f, 0.0478f, 0.0418f, 0.0359f};
  return gauge >= ThickestGauge && gauge <= ThinnestGauge ? Inches[gauge - ThickestGauge] : 0;
}
