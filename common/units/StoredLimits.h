#pragma once
// Checks what a file holds by the limits of the fields in which users type it: a number that no field takes could turn
// the failure of a design into a pass.
//
//   StoredLimits limits("Wall B-2");
//   limits.Check("The stud width", width, GetStudWidthField, StoredLimits::Zero);
//   limits.GetFault() is empty, or "Wall B-2: The stud width takes a length from 1.5 in to 20 in, not 30 in."
#include <functional>
#include <string>

#include "common/units/QuantityField.h"

class StoredLimits {
 public:
  // Numbers that mean "unknown" or "none" in files, where no field takes them.
  enum Unset { Never, Zero, ZeroOrMinusOne };

  explicit StoredLimits(std::string owner = "") : owner_(std::move(owner)) {}

  // The limits may depend on the units on display: a value may have been typed in the other ones.
  void Check(const char* name, float value, const std::function<QuantityField()>& getField, Unset unset = Never);
  void CheckCode(const char* name, int code, int first, int last);

  const std::string& GetFault() const { return fault_; }  // the first one

 private:
  void Add(const std::string& fault);

  std::string owner_, fault_;
};
