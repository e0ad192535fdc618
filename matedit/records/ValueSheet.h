#pragma once
// The numbers of a grade or section in its dialog. A table defines the control and units of each value; everything else
// follows from the list of fields of the materials databases.
#include <algorithm>
#include <optional>
#include <span>
#include <string_view>
#include <vector>

#include "common/edition/CustomerOptions.h"
#include "common/materials/RecordFields.h"
#include "common/ui/BoundField.h"
#include "common/units/Units.h"
#include "matedit/records/DisplayRounding.h"
#include "platform/ui/Controls.h"
#include "platform/ui/DataExchange.h"

struct ShownValue {
  using Range = CDataExchange::Range;
  static constexpr Range NoRange{1, 0};
  // How a value is shown: the factor on the stored value in MPa, mm and N or in psi, in and lbf, its decimals,
  // and a range that applies in every edition.
  struct Units {
    double scale = 1;
    int decimals = 2;
    Range always = NoRange;
    // The largest value that every edition accepts.
    double possible = 1e9;
    // Lower limit for input. 0 is allowed too, and means that no value is given.
    double least = 0;
  };

  std::string_view field;
  int control;
  Units metric, imperial;
  // The limits for input in the US, in the shown unit. In Canada those in the list of fields apply.
  Range rangeUS = NoRange;
  // When the value is shown. If empty, the rule in the list of fields decides.
  std::optional<Rule> shown = {};
};

template <class Record>
class ValueSheet {
 public:
  ValueSheet(std::span<const ShownValue> table, const std::vector<RecordField<Record>>& fields, Facts facts) {
    for (const ShownValue& row : table) {
      const auto field = std::ranges::find(fields, row.field, &RecordField<Record>::name);
      if (!(row.shown ? *row.shown : field->applies).Holds(facts) || Find(row.control)) continue;
      values_.push_back({&row, &*field});
    }
  }

  bool Has(std::string_view field) const {
    return std::ranges::any_of(values_, [&](const Value& value) { return value.row->field == field; });
  }
  void Remove(std::string_view field) {
    std::erase_if(values_, [&](const Value& value) { return value.row->field == field; });
  }
  bool UsesControl(int control) const { return Find(control) != nullptr; }

  void Load(const Record& record) {
    for (Value& value : values_) value.shown = value.typed = ToShown(value, value.field->get(record));
  }
  // Reads or writes the controls. Refuses texts that aren't numbers, and numbers that the databases can't store.
  void Exchange(CDataExchange& exchange) {
    for (Value& value : values_) {
      const int decimals = CountShownDecimals(value.typed, UnitsOf(value).decimals);
      QuantityField field{.style = {.precision = std::max(decimals, 0), .truncation = TRUNCATION_STYLE::RemoveZeros}};
      float number = static_cast<float>(value.typed);
      ExchangeQuantity(exchange, value.row->control, field, number);
      if (number == static_cast<float>(value.typed)) continue;
      // 0 means that no value is given. Only editions with range checks check it.
      if (number != static_cast<float>(value.shown) && (number != 0 || GetEdition().checksValueRanges)) {
        const ShownValue::Range range = GetRange(value);
        field.atLeast = static_cast<float>(range.lowest);
        field.atMost = static_cast<float>(range.highest);
        ExchangeQuantity(exchange, value.row->control, field, number);
      }
      value.typed = number == static_cast<float>(value.shown) ? value.shown : number;
    }
  }
  // Copies the values that the user has changed to the record. All others keep their hidden digits.
  void Store(Record& record) {
    for (Value& value : values_) {
      if (value.typed == value.shown) continue;
      value.field->set(record, static_cast<float>(value.typed / Scale(value)));
      value.shown = value.typed;
    }
  }
  double GetNumber(std::string_view field) const {
    for (const Value& value : values_)
      if (value.row->field == field) return value.typed;
    return 0;
  }
  bool IsChanged(std::string_view field) const {
    return std::ranges::any_of(
        values_, [&](const Value& value) { return value.row->field == field && value.typed != value.shown; });
  }

 private:
  struct Value {
    const ShownValue* row;
    const RecordField<Record>* field;
    double shown = 0, typed = 0;
  };

  const Value* Find(int control) const {
    const auto found = std::ranges::find_if(values_, [&](const Value& v) { return v.row->control == control; });
    return found == values_.end() ? nullptr : &*found;
  }
  static const ShownValue::Units& UnitsOf(const Value& value) {
    return IsMetric() ? value.row->metric : value.row->imperial;
  }
  static double Scale(const Value& value) {
    return UnitsOf(value).scale * (IsMetric() ? 1 : ImperialPerMetric(value.field->kind));
  }
  static double ToShown(const Value& value, double stored) {
    return RoundForDisplay(stored * Scale(value), UnitsOf(value).decimals);
  }

  static ShownValue::Range GetRange(const Value& value) {
    const auto given = [](const ShownValue::Range& range) { return range.lowest <= range.highest; };
    const double possible = IsUSA() && given(value.row->rangeUS)
                                ? std::min(value.row->rangeUS.highest, UnitsOf(value).possible)
                                : UnitsOf(value).possible;
    // Without range checks, 0 is always accepted as "no value". With them it is
    // checked too, so the lower limit has to be 0.
    const ShownValue::Range notNegative{GetEdition().checksValueRanges ? 0 : UnitsOf(value).least, possible};
    if (const ShownValue::Range& range = UnitsOf(value).always; given(range)) return range;
    if (!GetEdition().checksValueRanges) return notNegative;
    if (IsUSA() && given(value.row->rangeUS)) return value.row->rangeUS;
    const RecordField<Record>& field = *value.field;
    if (field.minimum == 0 && field.maximum == 0) return notNegative;
    const double scale = Scale(value) * MetricPerLimit(field);
    const double lowest = RoundForDisplay(field.minimum * scale, 6),
                 highest = RoundForDisplay(field.maximum * scale, 6);
    return {lowest > 0 ? std::max(lowest, UnitsOf(value).least) : lowest, std::min(highest, UnitsOf(value).possible)};
  }
  // Returns the factor from the unit of a field's limits to the metric one. The limits of grades are in psi
  // and inches, those of sections in mm and N.
  static double MetricPerLimit(const RecordField<Record>& field) {
    return std::is_same_v<Record, DBGrade> ? 1 / ImperialPerMetric(field.kind) : 1;
  }

  std::vector<Value> values_;
};
