#pragma once
// The tables of the product file of hold-downs and tie-downs. Every table numbers its rows in a column ID, and no
// number is used twice. What was not entered is NULL.
#include <span>
#include <string>
#include <string_view>

inline constexpr const char* ProductFileName = "Holddowns.db";

struct ProductColumn {
  enum Kind { Text, Number, Count, Switch, Link };
  // Hold-downs are kept in stored units, tie-downs in inches and pounds everywhere.
  enum Unit { None, Length, Force };
  const char* name;
  Kind kind;
  Unit unit = None;
  const char* heading = "";  // in the tables from which the installed file is made
};

struct ProductTable {
  const char* name;
  std::span<const ProductColumn> columns;
  bool storedUnits = false;
};
std::span<const ProductTable> GetProductTables();
const ProductTable& GetProductTable(std::string_view name);

std::string MakeCreateStatement(const ProductTable& table);
std::string MakeAddColumnStatement(const ProductTable& table, const ProductColumn& column);
