#pragma once
// Whether the values of a materials database are such as Tabwright takes: a file may come from anybody.
#include <string>

#include "common/materials/MaterialDatabase.h"
#include "platform/core/Errors.h"

// "No.2 of D.Fir: Fb is 500000 psi, and may be 0.1 to 50000 psi"; empty if all are possible. 0 means "not given".
std::string FindValueFault(const MaterialDatabase& database);

// A database with such a value: no design may use it.
struct ImpossibleMaterial : FileError {
  ImpossibleMaterial(const std::string& path, const std::string& valueFault);
  std::string fault;
};
// Reads a database as designs do: throws if a value in it is impossible.
MaterialDatabase ReadPossibleDatabase(const std::string& path, DatabaseUnits units = DatabaseUnits::Metric);
