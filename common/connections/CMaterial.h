#pragma once
// Material, size and service conditions of one member of a connection.
#include <string>

#include "platform/core/Object.h"

// Moisture in service and at fabrication, as it is stored. Each country has its own four codes.
namespace ServiceCode {
enum : int {
  CanadaDry = 0,
  CanadaWetService = 1,
  CanadaWetFabrication = 2,
  CanadaWetBoth = 3,
  USDry = 100,
  USWetService = 102,
  USWetFabrication = 104,
  USWetBoth = 105,
};
}
struct MoistureCondition {
  bool wetService = false;
  bool wetFabrication = false;
  bool operator==(const MoistureCondition&) const = default;
};
// Both go by the region. Reading is false for a code that is none of its four.
int GetServiceCode(MoistureCondition condition);
bool ReadServiceCode(int code, MoistureCondition& condition);

enum class WoodTreatment : int { None = 0, Preservative = 1, FireRetardant = 2 };

class CMaterial : public CObject {
  RUNTIME_CLASS_OF(CMaterial)
  static constexpr float NoFireTreatment = -1;
  static constexpr size_t LongestSizeText = 49;

  void Serialize(CArchive& archive) override;
  void SetSizeTexts(const std::string& widthShown, const std::string& depthShown);  // longer ones are cut
  // Species, grade and both sizes are given.
  bool IsSelected() const;
  std::string GetDatabasePath() const;  // found whatever the case of its letters

  std::string databaseFile;
  std::string databaseFolder;  // from the worksheet; not stored
  std::string materialName;
  // The names decide; the numbers are places in the database, -1 none.
  std::string speciesName;
  int speciesNumber = -1;
  std::string gradeName;
  int gradeNumber = -1;
  float width = 0, depth = 0;        // mm, actual, of one ply; the depth of a steel plate is its thickness
  std::string widthText, depthText;  // as the user chose or typed them
  int plies = 0;                     // 0 not set
  WoodTreatment treatmentCode = WoodTreatment::None;
  int serviceCode = 0;
  float fireTreatmentFactor = NoFireTreatment;
  bool incised = false;   // Canada
  int sectionIndex = -1;  // in the database, -1 for a typed size. Not kept in files: find it again from the sizes.
};

// Thickness in inches of sheet steel by the Manufacturers' Standard Gauge; 0 outside these gauges.
inline constexpr int ThickestGauge = 3, ThinnestGauge = 20;
float GetGaugeThickness(int gauge);
