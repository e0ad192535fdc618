#pragma once
// Checks whether a materials database has possible values, by the limits of Tabwright: a file may come from anybody.
#include <string>

#include "common/materials/MaterialDatabase.h"
#include "platform/core/Errors.h"

// Describes the first impossible value, as in "No.2 of D.Fir: Fb is 500000 psi, and may be 0.1 to 50000 psi". Empty if
// all values are possible. 0 means that no value is given.
std::string FindValueFault(const MaterialDatabase& database);

// The error for a database with an impossible value: no design may use it.
struct ImpossibleMaterial : FileError {
  ImpossibleMaterial(const std::string& path, const std::string& valueFault);
  std::string fault;
};
// Reads a database as designs do: throws if a value in it is impossible.
MaterialDatabase ReadPossibleDatabase(const std::string& path, DatabaseUnits units = DatabaseUnits::Metric);
