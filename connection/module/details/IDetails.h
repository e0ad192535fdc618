#pragma once
// A selection of fasteners for one plate, as the user fixes it or a design finds it. 0 is "unknown": the design
// chooses.
#include <variant>
#include <vector>

class CArchive;
struct ModuleSettings;

// What decides which values a selection needs.
enum class LoadDirection { Parallel = 1, Perpendicular = 2 };  // to the grain; face plates count as perpendicular
struct DetailsNeeds {
  LoadDirection direction = LoadDirection::Perpendicular;
  bool endDistance = false, edgeDistance = false;
};

struct IDetails {
  // Beyond any hanger; more is neither typed nor loaded.
  static constexpr int LargestCount = 200;
  static constexpr float LargestLength = 20000;

  int rowsPerPlate = 0;
  int perRow = 0;         // shear plates: all of a plate
  float spacingPerp = 0;  // dowels: between rows
  float spacingPar = 0;   // dowels: within a row
  float edgeDistance = 0, endDistance = 0;
  float steelGrade = 0;  // PlateSteel::key
  float plateThickness = 0;
  float maxPlateLength = 0;

  virtual ~IDetails() = default;
  bool IsValid() const { return rowsPerPlate != 0 && perRow != 0; }
  virtual bool IsComplete(const DetailsNeeds& needs) const = 0;  // nothing is left to choose

  // Loading throws an ArchiveError for a count or size that no plate can have.
  void Serialize(CArchive& archive, const ModuleSettings& settings);
  std::vector<float> GetValues() const;  // all that is stored; to see later whether something has changed
  void SetValues(const std::vector<float>& values);

 protected:
  using Field = std::variant<int*, float*>;
  virtual std::vector<Field> GetStoredFields() = 0;  // in the order of the archive
  virtual bool HasKnownCodes() const { return true; }
  virtual void TakeListedSizes() {}  // for stored ones that were rounded
};
