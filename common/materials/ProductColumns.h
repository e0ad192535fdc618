#pragma once
// The tables in the product file of hold-downs and tie-downs. Each table numbers its rows in a column ID, and no number
// is used twice. Values that were not entered are NULL.
#include <span>
#include <string>
#include <string_view>

inline constexpr const char* ProductFileName = "Holddowns.db";

struct ProductColumn {
  enum Kind { Text, Number, Count, Switch, Link };
  // The unit of a value. Hold-downs use the stored units of the country, tie-downs inches and pounds in every country.
  enum Unit { None, Length, Force };
  const char* name;
  Kind kind;
  Unit unit = None;
  const char* heading = "";  // caption of the column in the tables from which the installed file is made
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
