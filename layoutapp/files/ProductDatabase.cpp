#include "layoutapp/files/ProductDatabase.h"

#include <algorithm>
#include <filesystem>
#include <map>

#include "building/anchorage/ProductLimits.h"
#include "common/materials/ProductColumns.h"
#include "common/units/UnitConversion.h"
#include "layoutapp/files/ProductFields.h"
#include "layoutapp/files/ProductRenewal.h"
#include "platform/core/AskUser.h"
#include "platform/core/File.h"
#include "platform/core/Path.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"
#include "platform/data/Recordset.h"

namespace {

namespace ProductText {
enum : int {
  ProductsInUse = 20640,
  NoProducts = 20641,
  ProductsReplaced = 20642,
  OfOtherCountry = 20643,
  Corrected = 20662,
  OwnValuesKept = 20663,
  Withdrawn = 20664,
  OtherDefault = 20665,
  NotRenewed = 20666,
  ReadOnly = 20667,
  ChangeInUse = 20668,
  NotChanged = 20669,
  NoOwnFile = 20670,
  JournalRefused = 20671,
  LeftOut = 20675,
};
}

// Prefix of tables with a copy of the installed products, as they were when the user's products were last updated.
constexpr const char* Installed = "Installed ";

// The rows of a product table. Lengths and forces are converted to stored units.
class ProductRows : public CRecordset {
 public:
  ProductRows(std::shared_ptr<CDatabase> database, const char* table, const std::string& kept = "")
      : CRecordset(std::move(database), kept + table), table_(GetProductTable(table)) {
    Open();
  }

  int id = 0;
  std::string& Text(const char* column) { return texts_[column]; }
  int& Integer(const char* column) { return integers_[column]; }
  float GetNumber(const char* column) { return numbers_[column] * UnitOf(column); }
  void SetNumber(const char* column, float value) { numbers_[column] = value / UnitOf(column); }

  void FindRow(int number) {
    for (MoveFirst(); !IsEOF(); MoveNext())
      if (id == number) return;
    throw DatabaseError(Format("Product %d is no longer in the product database.", number));
  }
  // Changes the row with this number, or adds one if the number is negative. `fill` sets
  // the values. Returns the number of the row.
  template <class Fill>
  int Write(int number, Fill&& fill) {
    if (number >= 0) {
      FindRow(number);
      Edit();
    } else {
      AddNew();
    }
    fill();
    Update();
    return number >= 0 ? number : static_cast<int>(GetLastKey());
  }
  // Copies the current row, with its number, to a table with the same columns.
  void CopyTo(CDatabase& database, const std::string& table) {
    std::string columns = "ID", marks = "?";
    std::vector<CDatabase::Value> values{int64_t{id}};
    for (const ProductColumn& column : table_.columns) {
      columns += ", [" + std::string(column.name) + "]";
      marks += ", ?";
      if (column.kind == ProductColumn::Text)
        values.emplace_back(texts_[column.name]);
      else if (column.kind == ProductColumn::Number)
        values.emplace_back(double{numbers_[column.name]});
      else
        values.emplace_back(int64_t{integers_[column.name]});
    }
    database.ExecuteSQL("INSERT INTO [" + table + "] (" + columns + ") VALUES (" + marks + ")", values);
  }

 protected:
  void DoFieldExchange(CFieldExchange& field) override {
    field.Key("ID", id);
    for (const ProductColumn& column : table_.columns) switch (column.kind) {
        case ProductColumn::Text: field(column.name, texts_[column.name]); break;
        case ProductColumn::Number: field(column.name, numbers_[column.name]); break;
        default: field(column.name, integers_[column.name]); break;
      }
  }

 private:
  float UnitOf(std::string_view name) const {
    if (table_.storedUnits) return 1;
    for (const ProductColumn& column : table_.columns)
      if (name == column.name && column.unit != ProductColumn::None)
        return column.unit == ProductColumn::Length ? ToInternalLength(1, Imperial, Scale::Inch)
                                                    : ToInternalForce(1, Imperial, Scale::Pound);
    return 1;
  }

  const ProductTable& table_;
  std::map<std::string, std::string> texts_;
  std::map<std::string, int> integers_;
  std::map<std::string, float> numbers_;
};

// --- conversion between rows of the file and products ---

struct FromRow {
  ProductRows& row;
  void operator()(const char* column, std::string& value) { value = row.Text(column); }
  void operator()(const char* column, float& value) { value = row.GetNumber(column); }
  void operator()(const char* column, bool& value) { value = row.Integer(column) != 0; }
  void operator()(const char* column, int& value) { value = row.Integer(column); }
};
struct ToRow {
  ProductRows& row;
  void operator()(const char* column, const std::string& value) { row.Text(column) = value; }
  void operator()(const char* column, float value) { row.SetNumber(column, value); }
  void operator()(const char* column, bool value) { row.Integer(column) = value; }
  void operator()(const char* column, int value) { row.Integer(column) = value; }
};

template <class Component>
std::vector<NumberedComponent<Component>> ReadComponents(const std::shared_ptr<CDatabase>& database, const char* table,
                                                         const char* kept) {
  std::vector<NumberedComponent<Component>> components;
  for (ProductRows rows(database, table, kept); !rows.IsEOF(); rows.MoveNext()) {
    NumberedComponent<Component>& component = components.emplace_back();
    component.id = rows.id;
    Columns(component.component, FromRow{rows});
  }
  return components;
}

template <class Component>
Component FindComponent(const std::vector<NumberedComponent<Component>>& components, int id) {
  for (const auto& candidate : components)
    if (candidate.id == id) return candidate.component;
  return {};
}

void ReadHolddowns(const std::shared_ptr<CDatabase>& database, const char* kept, HolddownProducts& products) {
  for (ProductRows rows(database, "Hold-downs", kept); !rows.IsEOF(); rows.MoveNext()) {
    WHolddown& holddown = products.holddowns.emplace_back();
    holddown.id = rows.id;
    Columns(holddown, FromRow{rows});
    holddown.anchor = FindAnchor(rows.Text("strType")) == 1 ? HolddownAnchor::Bolt : HolddownAnchor::NoBolt;
    // Older programs stored an invalid distance between bolt and post if the user hadn't entered any.
    const float largest = ToInternalLength(400, Imperial, Scale::Inch);
    if (holddown.boltCentreLine < 0 || holddown.boltCentreLine > largest) holddown.boltCentreLine = 0;
    holddown.boltCentreLine = holddown.GetBoltCentreLine();
    if (rows.Integer("bDefaultHolddown") && products.defaultHolddown < 0) products.defaultHolddown = rows.id;
  }
  for (ProductRows rows(database, "Displacements", kept); !rows.IsEOF(); rows.MoveNext())
    for (WHolddown& holddown : products.holddowns)
      if (holddown.id == rows.Integer("nHolddownID")) Columns(holddown.displacements.emplace_back(), FromRow{rows});
  if (products.defaultHolddown < 0 && !products.holddowns.empty())
    products.defaultHolddown = products.holddowns.front().id;
}

void ReadTiedowns(const std::shared_ptr<CDatabase>& database, const char* kept, HolddownProducts& products) {
  products.takeupDevices = ReadComponents<ITakeupDevice>(database, "TakeupDevice", kept);
  products.rods = ReadComponents<ITiedownRod>(database, "Rods", kept);
  products.bearingPlates = ReadComponents<IBearingPlate>(database, "Bearing Plates", kept);
  for (ProductRows rows(database, "Compatibility", kept); !rows.IsEOF(); rows.MoveNext())
    products.compatible.emplace_back(rows.Integer("TakeupDeviceID"), rows.Integer("BearingPlateID"));
  for (ProductRows rows(database, "Tie Down Systems", kept); !rows.IsEOF(); rows.MoveNext()) {
    WTiedownComponents& tiedown = products.tiedowns.emplace_back();
    tiedown.id = rows.id;
    tiedown.name = rows.Text("Name");
    tiedown.shortName = rows.Text("ShortName");
    tiedown.takeupDevice = FindComponent(products.takeupDevices, rows.Integer("TakeupDeviceID"));
    tiedown.bearingPlate = FindComponent(products.bearingPlates, rows.Integer("BearingPlateID"));
    tiedown.rod = FindComponent(products.rods, rows.Integer("RodID"));
    if (rows.Integer("DefaultTiedown") && products.defaultTiedown < 0) products.defaultTiedown = rows.id;
  }
  if (products.defaultTiedown < 0 && !products.tiedowns.empty()) products.defaultTiedown = products.tiedowns.front().id;
}

// True if the file is from the other country. Stored units differ, so its bolts seem to
// have a diameter of 16 inches or of 5/8 mm.
bool AreOfOtherCountry(const std::vector<WHolddown>& holddowns) {
  constexpr float between = 5;
  const auto hasBolt = [](const WHolddown& holddown) { return holddown.boltDiameter > 0; };
  return std::ranges::any_of(holddowns, hasBolt) && std::ranges::all_of(holddowns, [&](const WHolddown& holddown) {
           return !hasBolt(holddown) || (holddown.boltDiameter > between) != IsMetricBasis();
         });
}

// Returns an unused file name in the same folder, like "Holddowns 2.db".
std::string FindFreeName(const std::string& path) {
  for (int number = 2;; ++number) {
    const std::string name = Format("%s %d.db", GetFileTitle(path), number);
    const std::string free = JoinPath(GetFolder(path), name);
    if (!FileExists(free)) return free;
  }
}

bool Understands(CDatabase& database, const std::string& statement) {
  try {
    database.ExecuteSQL(statement);
    return true;
  } catch (const DatabaseBusy&) {
    throw;
  } catch (const DatabaseError&) {
    return false;
  }
}

}  // namespace

ProductDatabase::ProductDatabase(std::string path, std::string installed)
    : path_(std::move(path)), installed_(std::move(installed)) {}
ProductDatabase::~ProductDatabase() = default;

void ProductDatabase::Open() {
  if (path_.empty()) throw DatabaseReadOnly("The program found no folder for the product database.");
  if (!FileExists(path_) && FileExists(installed_)) CopyMissingFile(installed_, path_);
  database_ = std::make_shared<CDatabase>(path_);
}

HolddownProducts ProductDatabase::ReadAll(const char* kept) const {
  HolddownProducts products;
  ReadHolddowns(database_, kept, products);
  ReadTiedowns(database_, kept, products);
  if (products.holddowns.empty()) throw DatabaseError("The product database contains no hold-downs.");
  return products;
}

HolddownProducts ProductDatabase::Read(const Tell& tell) {
  const FileStamp before = GetFileStamp(path_);
  HolddownProducts products = ReadOrReplace(tell);
  if (!products.holddowns.empty()) read_ = before;
  std::string faults;
  const auto isImpossible = [&](const auto& product) {
    const std::string fault = FindValueFault(product);
    if (!fault.empty()) faults += "\n" + fault;
    return !fault.empty();
  };
  std::erase_if(products.holddowns, isImpossible);
  std::erase_if(products.tiedowns, isImpossible);
  if (faults.empty()) return products;
  if (!products.GetDefaultHolddown() && !products.holddowns.empty())
    products.defaultHolddown = products.holddowns.front().id;
  if (!products.GetDefaultTiedown() && !products.tiedowns.empty())
    products.defaultTiedown = products.tiedowns.front().id;
  tell(Format(LoadText(ProductText::LeftOut), GetShownPath(), faults));
  return products;
}

HolddownProducts ProductDatabase::ReadOrReplace(const Tell& tell) {
  for (const auto& mend : std::initializer_list<std::function<void()>>{
           [&] { Open(); }, [&] { AddMissingColumns(); }, [&] { Replace(tell, ProductText::ProductsReplaced); }})
    try {
      mend();
      HolddownProducts products = ReadAll();
      if (!AreOfOtherCountry(products.holddowns)) return Renew(std::move(products), tell);
      Replace(tell, ProductText::OfOtherCountry);
      return Renew(ReadAll(), tell);
    } catch (const DatabaseBusy&) {
      tell(Format(LoadText(ProductText::ProductsInUse), path_));
      return {};
    } catch (const DatabaseJournalRefused& error) {
      return ReadInstalled(tell, Format(LoadText(ProductText::JournalRefused), error.journal));
    } catch (const SuiteError&) {  // the next attempt may succeed
    }
  return ReadInstalled(tell, Format(LoadText(ProductText::NoOwnFile), GetShownPath()));
}

HolddownProducts ProductDatabase::ReadInstalled(const Tell& tell, const std::string& why) const {
  try {
    ProductDatabase source(installed_, "");
    source.Open();
    HolddownProducts products = source.ReadAll();
    tell(why);
    return products;
  } catch (const SuiteError&) {
    tell(Format(LoadText(ProductText::NoProducts), GetShownPath()));
    return {};
  }
}

std::string ProductDatabase::GetShownPath() const {
  return path_.empty() ? ProductFileName : path_;
}

// Adds tables and columns that a file of an older program lacks. A copy of the old file is kept.
void ProductDatabase::AddMissingColumns() {
  if (!database_ || !Understands(*database_, "SELECT 1 FROM [Hold-downs] LIMIT 0"))
    throw DatabaseError("The product database contains no hold-downs.");
  database_.reset();
  CopyMissingFile(path_, FindFreeName(path_));
  Open();
  CTransaction change(*database_);
  const auto complete = [&](const ProductTable& table, bool make) {
    const std::string from = " FROM [" + std::string(table.name) + "] LIMIT 0";
    if (!Understands(*database_, "SELECT 1" + from)) {
      if (make) database_->ExecuteSQL(MakeCreateStatement(table));
      return;
    }
    for (const ProductColumn& column : table.columns)
      if (!Understands(*database_, "SELECT [" + std::string(column.name) + "]" + from))
        database_->ExecuteSQL(MakeAddColumnStatement(table, column));
  };
  for (const ProductTable& table : GetProductTables()) {
    complete(table, true);
    const std::string installed = Installed + std::string(table.name);
    complete(ProductTable{installed.c_str(), table.columns, table.storedUnits}, false);
  }
  change.Commit();
}

void ProductDatabase::Replace(const Tell& tell, int why) {
  database_.reset();
  if (!FileExists(installed_)) throw DatabaseError("No products are installed.");
  if (FileExists(path_)) {
    const std::string kept = FindFreeName(path_);
    MoveFile(path_, kept);
    tell(Format(LoadText(why), kept));
  }
  Open();
}

// --- taking over the products of a newer installation ---

bool ProductDatabase::RemembersInstalled() const {
  return Understands(*database_, "SELECT 1 FROM [Installed Hold-downs] LIMIT 0");
}
// Returns the installed products on which the user's products are based. Files of an earlier version don't store these:
// unless the file is unchanged, all differences then count as changes by the user.
HolddownProducts ProductDatabase::ReadFormerlyInstalled(const HolddownProducts& mine) const {
  if (RemembersInstalled()) return ReadAll(Installed);
  return IsDatabaseUntouched(path_) ? mine : HolddownProducts();
}

void ProductDatabase::RememberInstalled(const ProductDatabase& source) {
  for (const ProductTable& table : GetProductTables()) {
    const std::string name = Installed + std::string(table.name);
    database_->ExecuteSQL("DROP TABLE IF EXISTS [" + name + "]");
    database_->ExecuteSQL(MakeCreateStatement({name.c_str(), table.columns, table.storedUnits}));
    for (ProductRows rows(source.database_, table.name); !rows.IsEOF(); rows.MoveNext()) rows.CopyTo(*database_, name);
  }
}

HolddownProducts ProductDatabase::Renew(HolddownProducts mine, const Tell& tell) {
  if (!FileExists(installed_)) return mine;
  RenewedNames names;
  HolddownProducts renewed;
  try {
    ProductDatabase source(installed_, "");
    source.Open();
    const HolddownProducts now = source.ReadAll(), before = ReadFormerlyInstalled(mine);
    if (AreAlike(before, now) && (RemembersInstalled() || IsHiddenRun())) return mine;
    const ProductRenewal renewal = FindRenewal(mine, before, now);
    names = renewal.names;
    CTransaction change(*database_);
    if (!AreAlike(ReadAll(), mine)) return ReadAll();  // another program has just renewed the products
    Write(renewal, mine, now);
    RememberInstalled(source);
    renewed = ReadAll();
    // A hidden run uses the new values but doesn't save them, since nobody may read the message.
    if (!IsHiddenRun()) change.Commit();
  } catch (const SuiteError&) {
    // The user is only told of the failure if products would have got new values.
    if (!names.corrected.empty() || !names.kept.empty()) tell(Format(LoadText(ProductText::NotRenewed), path_));
    return mine;
  }
  std::string news;
  const auto add = [&](const std::string& text) { news += (news.empty() ? "" : "\n\n") + text; };
  for (const auto& [list, text] : {std::pair(names.corrected, ProductText::Corrected),
                                   {names.kept, ProductText::OwnValuesKept},
                                   {names.withdrawn, ProductText::Withdrawn}})
    if (!list.empty()) add(Format(LoadText(text), list));
  const WHolddown *former = mine.GetDefaultHolddown(), *usual = renewed.GetDefaultHolddown();
  if (former && usual && former->name != usual->name)
    add(Format(LoadText(ProductText::OtherDefault), former->name, usual->name));
  if (!news.empty()) tell(news);
  return renewed;
}

void ProductDatabase::Write(const ProductRenewal& renewal, const HolddownProducts& mine, const HolddownProducts& now) {
  for (const WHolddown& holddown : renewal.holddowns.write) Write(holddown);
  for (const int id : renewal.holddowns.withdraw) RemoveHolddown(id);
  for (const auto& device : renewal.takeupDevices.write) Save(device);
  for (const auto& rod : renewal.rods.write) Save(rod);
  for (const auto& plate : renewal.bearingPlates.write) Save(plate);

  // Tie-downs may consist of components that the user already has. If the user has
  // deleted a component, its tie-down is left out.
  const HolddownProducts parts = ReadAll();
  const auto find = [](const auto& components, const auto& part) {
    for (const auto& each : components)
      if (EqualNoCase(each.component.modelNumber, part.modelNumber)) return each.id;
    return -1;
  };
  for (const WTiedownComponents& tiedown : renewal.tiedowns.write) {
    const int device = find(parts.takeupDevices, tiedown.takeupDevice), rod = find(parts.rods, tiedown.rod),
              plate = find(parts.bearingPlates, tiedown.bearingPlate);
    if (device >= 0 && rod >= 0 && plate >= 0) Save(tiedown, device, rod, plate);
  }
  for (const int id : renewal.tiedowns.withdraw) DeleteTiedown(id);
  const HolddownProducts left = ReadAll();
  const auto withdraw = [&](const std::vector<int>& withdrawn, Component which, const auto& components, auto part) {
    for (const int id : withdrawn)
      if (std::ranges::none_of(left.tiedowns,
                               [&](const auto& tiedown) { return find(components, tiedown.*part) == id; }))
        DeleteComponent(which, id);
  };
  withdraw(renewal.takeupDevices.withdraw, Component::TakeupDevice, left.takeupDevices,
           &WTiedownComponents::takeupDevice);
  withdraw(renewal.rods.withdraw, Component::Rod, left.rods, &WTiedownComponents::rod);
  withdraw(renewal.bearingPlates.withdraw, Component::BearingPlate, left.bearingPlates,
           &WTiedownComponents::bearingPlate);

  // The maker defines which plates fit a device. Users can't edit this list, so the new one replaces it.
  for (const auto& device : now.takeupDevices)
    database_->ExecuteSQL("DELETE FROM [Compatibility] WHERE [TakeupDeviceID] = ?",
                          {int64_t{find(left.takeupDevices, device.component)}});
  ProductRows pairs(database_, "Compatibility");
  for (const auto& [device, plate] : now.compatible) {
    const int ownDevice = find(left.takeupDevices, FindComponent(now.takeupDevices, device)),
              ownPlate = find(left.bearingPlates, FindComponent(now.bearingPlates, plate));
    if (ownDevice < 0 || ownPlate < 0) continue;
    pairs.Write(-1, [&] {
      pairs.Integer("TakeupDeviceID") = ownDevice;
      pairs.Integer("BearingPlateID") = ownPlate;
    });
  }

  const WHolddown* usual = now.GetDefaultHolddown();
  if (!usual || left.FindHolddown(mine.defaultHolddown)) return;
  if (const WHolddown* own = left.FindHolddown(usual->name)) SetDefaultHolddown(own->id);
}

// --- saving and deleting products ---

bool ProductDatabase::AllowChanges() {
  if (!FileExists(path_) || !IsReadOnly(path_)) return true;
  database_.reset();  // an open connection would stay read-only
  namespace fs = std::filesystem;
  std::error_code refused;
  fs::permissions(FindPath(path_), fs::perms::owner_write, fs::perm_options::add, refused);
  return !IsReadOnly(path_);
}

std::string ProductDatabase::Explain(const SuiteError& error) const {
  if (dynamic_cast<const DatabaseReadOnly*>(&error)) return Format(LoadText(ProductText::ReadOnly), GetShownPath());
  if (dynamic_cast<const DatabaseBusy*>(&error)) return Format(LoadText(ProductText::ChangeInUse), path_);
  return Format(LoadText(ProductText::NotChanged), GetShownPath(), error.what());
}

const std::shared_ptr<CDatabase>& ProductDatabase::Connect() {
  if (!database_) Open();
  return database_;
}

int ProductDatabase::Save(const WHolddown& holddown) {
  CTransaction change(*Connect());
  const int id = Write(holddown);
  change.Commit();
  return id;
}

int ProductDatabase::Write(const WHolddown& holddown) {
  ProductRows rows(database_, "Hold-downs");
  const int id = rows.Write(holddown.id, [&] {
    Columns(holddown, ToRow{rows});
    rows.Text("strType") = GetAnchorText(holddown.anchor);
  });
  database_->ExecuteSQL("DELETE FROM [Displacements] WHERE [nHolddownID] = ?", {int64_t{id}});
  ProductRows displacements(database_, "Displacements");
  for (const WHolddownDisplacement& row : holddown.displacements)
    displacements.Write(-1, [&] {
      Columns(row, ToRow{displacements});
      displacements.Integer("nHolddownID") = id;
    });
  return id;
}

int ProductDatabase::Save(const WTiedownComponents& tiedown, int takeupDevice, int rod, int bearingPlate) {
  ProductRows rows(Connect(), "Tie Down Systems");
  return rows.Write(tiedown.id, [&] {
    rows.Text("Name") = tiedown.name;
    rows.Text("ShortName") = tiedown.shortName;
    rows.Integer("TakeupDeviceID") = takeupDevice;
    rows.Integer("RodID") = rod;
    rows.Integer("BearingPlateID") = bearingPlate;
  });
}

template <class Component>
static int SaveComponent(const std::shared_ptr<CDatabase>& database, const char* table,
                         const NumberedComponent<Component>& component) {
  ProductRows rows(database, table);
  return rows.Write(component.id, [&] { Columns(component.component, ToRow{rows}); });
}
int ProductDatabase::Save(const NumberedComponent<ITakeupDevice>& device) {
  return SaveComponent(Connect(), "TakeupDevice", device);
}
int ProductDatabase::Save(const NumberedComponent<ITiedownRod>& rod) {
  return SaveComponent(Connect(), "Rods", rod);
}
int ProductDatabase::Save(const NumberedComponent<IBearingPlate>& plate) {
  return SaveComponent(Connect(), "Bearing Plates", plate);
}

void ProductDatabase::DeleteHolddown(int id) {
  CTransaction change(*Connect());
  RemoveHolddown(id);
  change.Commit();
}

void ProductDatabase::RemoveHolddown(int id) {
  database_->ExecuteSQL("DELETE FROM [Displacements] WHERE [nHolddownID] = ?", {int64_t{id}});
  database_->ExecuteSQL("DELETE FROM [Hold-downs] WHERE ID = ?", {int64_t{id}});
}

void ProductDatabase::SetDefaultHolddown(int id) {
  Connect()->ExecuteSQL("UPDATE [Hold-downs] SET [bDefaultHolddown] = (ID = ?)", {int64_t{id}});
}

void ProductDatabase::DeleteTiedown(int id) {
  Connect()->ExecuteSQL("DELETE FROM [Tie Down Systems] WHERE ID = ?", {int64_t{id}});
}

void ProductDatabase::SetDefaultTiedown(int id) {
  Connect()->ExecuteSQL("UPDATE [Tie Down Systems] SET [DefaultTiedown] = (ID = ?)", {int64_t{id}});
}

void ProductDatabase::DeleteComponent(Component which, int id) {
  constexpr const char* statements[] = {"DELETE FROM [TakeupDevice] WHERE ID = ?", "DELETE FROM [Rods] WHERE ID = ?",
                                        "DELETE FROM [Bearing Plates] WHERE ID = ?"};
  Connect()->ExecuteSQL(statements[static_cast<int>(which)], {int64_t{id}});
}
