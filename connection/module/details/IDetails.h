#pragma once
// The details of the fasteners on one plate, which the user enters or a design finds. The value 0 stands
// for unknown: then the design chooses it.
#include <variant>
#include <vector>

class CArchive;
struct ModuleSettings;

// The direction of the load on the fasteners, relative to the grain. Loads on face plates count as perpendicular.
// Together with DetailsNeeds the direction decides which details are needed.
enum class LoadDirection { Parallel = 1, Perpendicular = 2 };
struct DetailsNeeds {
  LoadDirection direction = LoadDirection::Perpendicular;
  bool endDistance = false, edgeDistance = false;
};

struct IDetails {
  // Limits for the counts and lengths that a user enters or a file has. The values of real hangers are far smaller.
  static constexpr int LargestCount = 200;
  static constexpr float LargestLength = 20000;

  int rowsPerPlate = 0;
  int perRow = 0;         // fasteners in a row; for shear plates: all on one steel plate
  float spacingPerp = 0;  // between rows; for rivets Sq of O86, which is parallel to the grain despite this name
  float spacingPar = 0;   // within a row; for rivets Sp of O86, which is perpendicular to the grain despite this name
  float edgeDistance = 0, endDistance = 0;
  float steelGrade = 0;  // the `key` of a PlateSteel
  float plateThickness = 0;
  float maxPlateLength = 0;

  virtual ~IDetails() = default;
  bool IsValid() const { return rowsPerPlate != 0 && perRow != 0; }
  virtual float& GetEdgeDistance() { return edgeDistance; }      // rivets have one distance for edge and end
  virtual bool IsComplete(const DetailsNeeds& needs) const = 0;  // true: no value is left to choose

  // Stores or loads the details. Loading throws an ArchiveError if a count or size is impossible.
  void Serialize(CArchive& archive, const ModuleSettings& settings);
  std::vector<float> GetValues() const;  // all stored values, to find out later whether any has changed
  void SetValues(const std::vector<float>& values);

 protected:
  using Field = std::variant<int*, float*>;
  virtual std::vector<Field> GetStoredFields() = 0;  // the values in the order in which a file has them
  virtual bool HasKnownCodes() const { return true; }
  virtual void TakeListedSizes() {}  // replaces rounded sizes from files by listed ones
};
