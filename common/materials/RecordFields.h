#pragma once
// The table of the fields of grades and sections. Reading, writing, comparing,
// range checks and unit conversion all use it.
#include <string>
#include <string_view>
#include <vector>

#include "common/materials/DatabaseFormat.h"
#include "common/materials/MaterialRecords.h"

enum class ValueKind : uint8_t {
  Number,
  Stress,
  Length,
  Area,
  Modulus,
  Inertia,
  Force,
  Moment,
  Stiffness,
  StockLength,
  ForcePerLength
};
// Returns the factor from metric to imperial units: MPa to psi, mm to in, N to lbf, stock lengths mm to ft.
double ImperialPerMetric(ValueKind kind);

// Where a value is in the file: the number of its slot, and the factor on the stored number.
struct Place {
  Rule rule;
  int slot;
  float scale = 1;
};

template <class Record>
struct RecordField {
  std::string_view name;
  float (*get)(const Record&);
  void (*set)(Record&, float);
  ValueKind kind = ValueKind::Number;
  Rule applies;                    // database formats that have the field; only there it is compared and checked
  float minimum = 0, maximum = 0;  // grades in psi and in, sections in mm and N; both 0: not checked
  std::vector<Place> places;
};

const std::vector<RecordField<DBGrade>>& GradeFields();
const std::vector<RecordField<DBSection>>& SectionFields();

// A field that records of one format store: its slot, and the factor from the stored number to the value in the record.
template <class Record>
struct StoredField {
  float (*get)(const Record&);
  void (*set)(Record&, float);
  int slot;
  float factor;
};
std::vector<StoredField<DBGrade>> StoredGradeFields(const DatabaseFormat& format, bool fileMetric, bool recordMetric);
std::vector<StoredField<DBSection>> StoredSectionFields(const DatabaseFormat& format, bool fileMetric,
                                                        bool recordMetric);

// Names of fields, in the order of the table. Name, kind or size class, and use flags come first.
class FieldSet {
 public:
  void Add(std::string_view name);
  bool Has(std::string_view name) const;
  bool IsEmpty() const { return names_.empty(); }
  const std::vector<std::string_view>& GetNames() const { return names_; }
  bool operator==(const FieldSet&) const = default;

 private:
  std::vector<std::string_view> names_;
};

// Return the fields in which two records differ.
FieldSet Compare(const DBMaterial& a, const DBMaterial& b);
FieldSet Compare(const DBSpecies& a, const DBSpecies& b);
FieldSet Compare(const DBGrade& a, const DBGrade& b, const DatabaseFormat& format);
FieldSet Compare(const DBSection& a, const DBSection& b, const DatabaseFormat& format);

// Return the fields whose values are outside their limits. `metric`: the unit system of the record's values.
FieldSet Validate(const DBMaterial& material);
FieldSet Validate(const DBSpecies& species);
FieldSet Validate(const DBGrade& grade, const DatabaseFormat& format, bool metric);
FieldSet Validate(const DBSection& section, const DatabaseFormat& format, bool metric);

// Return the fields that have a meaning in a database of this format.
FieldSet GetApplicableGradeFields(const DatabaseFormat& format);
FieldSet GetApplicableSectionFields(const DatabaseFormat& format);

// Set a value to 0 if its field has no meaning in this format, or if it is outside
// its limits. Size factors become 1 instead.
void ClearInvalidFields(DBGrade& grade, const DatabaseFormat& format, bool metric);
void ClearInvalidFields(DBSection& section, const DatabaseFormat& format, bool metric);

void ToImperial(DBGrade& grade);
void ToMetric(DBGrade& grade);
void ToImperial(DBSection& section);
void ToMetric(DBSection& section);
