// Makes the installed product file of a country from the readable tables:
//   make_products <folder of the tables> <US or Canada> <folder to write>
#include <cstdio>
#include <map>

#include "common/base/CsvTable.h"
#include "common/materials/ProductColumns.h"
#include "common/units/RegionScope.h"
#include "common/units/UnitConversion.h"
#include "platform/core/Errors.h"
#include "platform/core/File.h"
#include "platform/core/Path.h"
#include "platform/core/Text.h"
#include "platform/data/Recordset.h"

namespace {

using Value = CDatabase::Value;

// Numbers of rows, by the names that other tables use for these rows.
using Numbers = std::map<std::string, int64_t>;

float Convert(float value, const ProductTable& table, const ProductColumn& column) {
  if (!table.storedUnits || column.unit == ProductColumn::None) return value;
  return column.unit == ProductColumn::Length ? ToInternalLength(value, Imperial, Scale::Inch)
                                              : ToInternalForce(value, Imperial, Scale::Pound);
}

Value MakeValue(const CsvTable::Row& row, const ProductTable& table, const ProductColumn& column,
                const Numbers& links) {
  const std::string& cell = row.Get(column.heading);
  if (cell.empty()) return {};
  switch (column.kind) {
    case ProductColumn::Text: {  // some texts have a column of their own for each country
      const std::string& ofCountry = row.Get((IsCanada() ? "Canadian " : "US ") + std::string(column.heading));
      return ofCountry.empty() ? cell : ofCountry;
    }
    case ProductColumn::Number:
      return double{Convert(static_cast<float>(row.GetNumber(column.heading)), table, column)};
    case ProductColumn::Link: {
      const auto found = links.find(cell);
      if (found == links.end()) row.Fail("there is no \"" + cell + "\"");
      return found->second;
    }
    default: return static_cast<int64_t>(row.GetNumber(column.heading));
  }
}

void Insert(CDatabase& database, const ProductTable& table, const CsvTable::Row& row, int64_t id,
            const Numbers& links) {
  std::string columns = "ID", marks = "?";
  std::vector<Value> values{id};
  for (const ProductColumn& column : table.columns) {
    columns += ", [" + std::string(column.name) + "]";
    marks += ", ?";
    values.push_back(MakeValue(row, table, column, links));
  }
  database.ExecuteSQL("INSERT INTO [" + std::string(table.name) + "] (" + columns + ") VALUES (" + marks + ")", values);
}

// Inserts the rows of a table into the database, and adds their numbers to `links`. Other
// tables refer to a row by its short name.
void Fill(CDatabase& database, const char* name, const std::string& csv, Numbers& links) {
  const CsvTable rows = CsvTable::Read(csv);
  for (size_t i = 0; i < rows.GetSize(); ++i) {
    const int64_t id = static_cast<int64_t>(i) + 1;
    Insert(database, GetProductTable(name), rows[i], id, links);
    if (const std::string& shortName = rows[i].Get("short name"); !shortName.empty()) links[shortName] = id;
  }
}

// Inserts hold-downs. Each line is for one size of post; the first line of a hold-down also describes the hold-down.
void FillHolddowns(CDatabase& database, const std::string& csv) {
  const CsvTable rows = CsvTable::Read(csv);
  Numbers holddowns;
  for (size_t i = 0; i < rows.GetSize(); ++i) {
    const auto [place, isNew] = holddowns.try_emplace(rows[i].Get("name"), std::ssize(holddowns) + 1);
    if (isNew) Insert(database, GetProductTable("Hold-downs"), rows[i], place->second, {});
    Insert(database, GetProductTable("Displacements"), rows[i], static_cast<int64_t>(i) + 1, holddowns);
  }
}

void Make(const std::string& source, REGION region, const std::string& target) {
  const RegionScope country(region);
  const std::string path = JoinPath(target, ProductFileName);
  RemoveFile(path);
  CDatabase database(path, CDatabase::Create::Yes);
  database.ExecuteSQL("BEGIN");
  for (const ProductTable& table : GetProductTables()) database.ExecuteSQL(MakeCreateStatement(table));
  FillHolddowns(database, JoinPath(source, "hold-downs.csv"));
  Numbers links;
  Fill(database, "TakeupDevice", JoinPath(source, "take-up-devices.csv"), links);
  Fill(database, "Bearing Plates", JoinPath(source, "bearing-plates.csv"), links);
  Fill(database, "Rods", JoinPath(source, "rods.csv"), links);
  Fill(database, "Compatibility", JoinPath(source, "compatible-plates.csv"), links);
  Fill(database, "Tie Down Systems", JoinPath(source, "tie-downs.csv"), links);
  database.ExecuteSQL("COMMIT");
}

}  // namespace

int main(int count, char** words) {
  if (count != 4) return fprintf(stderr, "make_products TABLES US|Canada FOLDER\n"), 2;
  try {
    Make(words[1], std::string_view(words[2]) == "Canada" ? REGION::Canada : REGION::USA, words[3]);
    return 0;
  } catch (const std::exception& error) {
    fprintf(stderr, "%s\n", error.what());
    return 1;
  }
}
