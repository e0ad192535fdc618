#pragma once
// Checks values from a file against the limits of the fields in which users type them. A number that no field
// accepts could make a failing design pass.
//
//   StoredLimits limits("Wall B-2");
//   limits.Check("The stud width", width, GetStudWidthField, StoredLimits::Zero);
//   limits.GetFault() is empty, or "Wall B-2: The stud width takes a length from 1.5 in to 20 in, not 30 in."
#include <functional>
#include <string>

#include "common/units/QuantityField.h"

class StoredLimits {
 public:
  // Values that mean unknown or none in files, although fields don't accept them.
  enum Unset { Never, Zero, ZeroOrMinusOne };

  explicit StoredLimits(std::string owner = "") : owner_(std::move(owner)) {}

  // Checks a value. `getField` is also called with the other unit system, because limits may depend on it, and the
  // value may have been typed in those units.
  void Check(const char* name, float value, const std::function<QuantityField()>& getField, Unset unset = Never);
  void CheckCode(const char* name, int code, int first, int last);

  const std::string& GetFault() const { return fault_; }  // the first one found

 private:
  void Add(const std::string& fault);

  std::string owner_, fault_;
};
