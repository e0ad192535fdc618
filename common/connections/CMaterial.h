#pragma once
// Material, size and service conditions of one member of a connection.
#include <string>

#include "platform/core/Object.h"

// Moisture in service and at fabrication, as stored in files. Each country has four codes of its own.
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
// Convert the condition to the code of the present country and back. ReadServiceCode returns false for an invalid code.
int GetServiceCode(MoistureCondition condition);
bool ReadServiceCode(int code, MoistureCondition& condition);

enum class WoodTreatment : int { None = 0, Preservative = 1, FireRetardant = 2 };

class CMaterial : public CObject {
  RUNTIME_CLASS_OF(CMaterial)
  static constexpr float NoFireTreatment = -1;
  static constexpr size_t LongestSizeText = 49;

  void Serialize(CArchive& archive) override;
  // Sets `widthText` and `depthText`. Texts of more than LongestSizeText letters are cut.
  void SetSizeTexts(const std::string& widthShown, const std::string& depthShown);
  // True if species, grade and both sizes are given.
  bool IsSelected() const;
  // Returns the path of the database, also if the file's name differs in upper and lower case.
  std::string GetDatabasePath() const;

  std::string databaseFile;
  std::string databaseFolder;  // database folder of the worksheet; not stored
  std::string materialName;
  // The names identify species and grade. The numbers are their positions in the database; -1: none.
  std::string speciesName;
  int speciesNumber = -1;
  std::string gradeName;
  int gradeNumber = -1;
  float width = 0, depth = 0;        // mm, actual size of one ply; for a steel plate the depth is its thickness
  std::string widthText, depthText;  // `width` and `depth` as the user chose or typed them
  int plies = 0;                     // 0: not set
  WoodTreatment treatmentCode = WoodTreatment::None;
  int serviceCode = 0;
  float fireTreatmentFactor = NoFireTreatment;
  bool incised = false;  // Canada: the wood is incised
  // Index of the section in the database; -1: the user entered the size. Files don't contain the
  // index: it is found again from the sizes.
  int sectionIndex = -1;
};

// The gauges of sheet steel, by the Manufacturers' Standard Gauge.
inline constexpr int ThickestGauge = 3, ThinnestGauge = 20;
// Returns the thickness of sheet steel in inches, or 0 for other gauges.
float GetGaugeThickness(int gauge);
