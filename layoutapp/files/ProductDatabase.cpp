#include "layoutapp/files/ProductDatabase.h"

#include <algorithm>
#include <map>

#include "common/materials/ProductColumns.h"
#include "common/units/UnitConversion.h"
#include "platform/core/File.h"
#include "platform/core/Path.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"
#include "platform/data/Recordset.h"

namespace {

namespace ProductText {
enum : int { ProductsInUse = 20640, NoProducts = 20641, ProductsReplaced = 20642, OfOtherCountry = 20643 };
}

// The rows of a product table, with lengths and forces in stored units.
class ProductRows : public CRecordset {
 public:
  ProductRows(std::shared_ptr<CDatabase> database, const char* table)
      : CRecordset(std::move(database), table), table_(GetProductTable(table)) {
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
    throw DatabaseError(Format("The product %d is no longer in the file.", number));
  }
  // Adds a row, or changes that of the number, as `fill` says. Its number.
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

// --- between rows and products: one list serves both ways ---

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

template <class Self, class Visit>
void Columns(Self& h, Visit&& column) requires std::is_same_v<std::remove_const_t<Self>, WHolddown> {
  column("strName", h.name);
  column("ShortName", h.shortName);
  column("bElongationSlippageCombined", h.slippageIncluded);
  column("bAlwaysUseDisplacementAtMaxCapacity", h.alwaysAtCapacity);
  column("bShrinkageCompensatingHolddown", h.compensatesShrinkage);
  column("bBoltFasteners", h.boltFasteners);
  column("fFastenerDiameter", h.fastenerDiameter);
  column("nNumberOfFasteners", h.fastenerCount);
  column("fVerticalBoltDiameter", h.boltDiameter);
  column("fVerticalBoltMaximumLength", h.boltMaximumLength);
  column("fAnchorBoltCentreLine", h.boltCentreLine);
}
template <class Self, class Visit>
void Columns(Self& d, Visit&& column) requires std::is_same_v<std::remove_const_t<Self>, WHolddownDisplacement> {
  column("fStudWidth", d.studWidth);
  column("fStudDepth", d.studDepth);
  column("fCapacity", d.capacity);
  column("fCapacitySPF", d.capacitySPF);
  column("fDisplacement", d.displacement);
  column("fDisplacementStrength", d.displacementAtStrength);
  column("strNote", d.note);
}
template <class Self, class Visit>
void Columns(Self& d, Visit&& column) requires std::is_same_v<std::remove_const_t<Self>, ITakeupDevice> {
  column("ModelNumber", d.modelNumber);
  column("Abbrev", d.abbreviation);
  column("MinRodDiameter", d.minRodDiameter);
  column("MaxRodDiameter", d.maxRodDiameter);
  column("Width", d.width);
  column("Length", d.length);
  column("MaxShrinkageCompensation", d.maxShrinkageCompensation);
  column("AllowableLoad", d.allowableLoad);
  column("SeatingIncrement", d.seatingIncrement);
  column("Deflection", d.deflection);
  column("CheckCompatibility", d.checkCompatibility);
}
template <class Self, class Visit>
void Columns(Self& r, Visit&& column) requires std::is_same_v<std::remove_const_t<Self>, ITiedownRod> {
  column("ModelNumber", r.modelNumber);
  column("Abbrev", r.abbreviation);
  column("RodDiameter", r.rodDiameter);
  column("TensionCapacity", r.tensionCapacity);
}
template <class Self, class Visit>
void Columns(Self& p, Visit&& column) requires std::is_same_v<std::remove_const_t<Self>, IBearingPlate> {
  column("ModelNumber", p.modelNumber);
  column("Abbrev", p.abbreviation);
  column("Width", p.width);
  column("Length", p.length);
  column("Thickness", p.thickness);
  column("HoleDiameter", p.holeDiameter);
  column("AllowableLoadDF", p.allowableLoadDF);
  column("AllowableLoadSP", p.allowableLoadSP);
  column("AllowableLoadHF", p.allowableLoadHF);
  column("AllowableLoadSPF", p.allowableLoadSPF);
}

template <class Component>
std::vector<NumberedComponent<Component>> ReadComponents(const std::shared_ptr<CDatabase>& database,
                                                         const char* table) {
  std::vector<NumberedComponent<Component>> components;
  for (ProductRows rows(database, table); !rows.IsEOF(); rows.MoveNext()) {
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

void ReadHolddowns(const std::shared_ptr<CDatabase>& database, HolddownProducts& products) {
  for (ProductRows rows(database, "Hold-downs"); !rows.IsEOF(); rows.MoveNext()) {
    WHolddown& holddown = products.holddowns.emplace_back();
    holddown.id = rows.id;
    Columns(holddown, FromRow{rows});
    holddown.anchor = FindAnchor(rows.Text("strType")) == 1 ? HolddownAnchor::Bolt : HolddownAnchor::NoBolt;
    // Files of older programs mark a place that was not entered by a number that is none.
    const float largest = ToInternalLength(400, Imperial, Scale::Inch);
    if (holddown.boltCentreLine < 0 || holddown.boltCentreLine > largest) holddown.boltCentreLine = 0;
    if (rows.Integer("bDefaultHolddown") && products.defaultHolddown < 0) products.defaultHolddown = rows.id;
  }
  for (ProductRows rows(database, "Displacements"); !rows.IsEOF(); rows.MoveNext())
    for (WHolddown& holddown : products.holddowns)
      if (holddown.id == rows.Integer("nHolddownID")) Columns(holddown.displacements.emplace_back(), FromRow{rows});
  if (products.defaultHolddown < 0 && !products.holddowns.empty())
    products.defaultHolddown = products.holddowns.front().id;
}

void ReadTiedowns(const std::shared_ptr<CDatabase>& database, HolddownProducts& products) {
  products.takeupDevices = ReadComponents<ITakeupDevice>(database, "TakeupDevice");
  products.rods = ReadComponents<ITiedownRod>(database, "Rods");
  products.bearingPlates = ReadComponents<IBearingPlate>(database, "Bearing Plates");
  for (ProductRows rows(database, "Compatibility"); !rows.IsEOF(); rows.MoveNext())
    products.compatible.emplace_back(rows.Integer("TakeupDeviceID"), rows.Integer("BearingPlateID"));
  for (ProductRows rows(database, "Tie Down Systems"); !rows.IsEOF(); rows.MoveNext()) {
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

// Hold-downs are stored in the country's units: the file of the other one has bolts of 16 inches, or of 5/8 mm.
bool AreOfOtherCountry(const std::vector<WHolddown>& holddowns) {
  constexpr float between = 5;
  const auto hasBolt = [](const WHolddown& holddown) { return holddown.boltDiameter > 0; };
  return std::ranges::any_of(holddowns, hasBolt) && std::ranges::all_of(holddowns, [&](const WHolddown& holddown) {
           return !hasBolt(holddown) || (holddown.boltDiameter > between) != IsMetricBasis();
         });
}

// "Holddowns 2.db" beside it, or the next that is free.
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
  if (!FileExists(path_) && FileExists(installed_)) CopyMissingFile(installed_, path_);
  database_ = std::make_shared<CDatabase>(path_);
}

HolddownProducts ProductDatabase::ReadAll() {
  HolddownProducts products;
  ReadHolddowns(database_, products);
  ReadTiedowns(database_, products);
  if (products.holddowns.empty()) throw DatabaseError("There is no hold-down in the file.");
  return products;
}

HolddownProducts ProductDatabase::Read(const Tell& tell) {
  for (const auto& mend : std::initializer_list<std::function<void()>>{
           [&] { Open(); }, [&] { AddMissingColumns(); }, [&] { Replace(tell, ProductText::ProductsReplaced); }})
    try {
      mend();
      HolddownProducts products = ReadAll();
      if (!AreOfOtherCountry(products.holddowns)) return products;
      Replace(tell, ProductText::OfOtherCountry);
      return ReadAll();
    } catch (const DatabaseBusy&) {
      tell(Format(LoadText(ProductText::ProductsInUse), path_));
      return {};
    } catch (const SuiteError&) {  // the next one may help
    }
  tell(Format(LoadText(ProductText::NoProducts), path_));
  return {};
}

// Of a file that an older program made; a copy of it stays.
void ProductDatabase::AddMissingColumns() {
  if (!database_ || !Understands(*database_, "SELECT 1 FROM [Hold-downs] LIMIT 0"))
    throw DatabaseError("There are no hold-downs in the file.");
  database_.reset();
  CopyMissingFile(path_, FindFreeName(path_));
  Open();
  CTransaction change(*database_);
  for (const ProductTable& table : GetProductTables()) {
    const std::string from = " FROM [" + std::string(table.name) + "] LIMIT 0";
    if (!Understands(*database_, "SELECT 1" + from)) {
      database_->ExecuteSQL(MakeCreateStatement(table));
      continue;
    }
    for (const ProductColumn& column : table.columns)
      if (!Understands(*database_, "SELECT [" + std::string(column.name) + "]" + from))
        database_->ExecuteSQL(MakeAddColumnStatement(table, column));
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

// --- changes ---

const std::shared_ptr<CDatabase>& ProductDatabase::Connect() {
  if (!database_) Open();
  return database_;
}

int ProductDatabase::Save(const WHolddown& holddown) {
  CTransaction change(*Connect());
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
  change.Commit();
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
  database_->ExecuteSQL("DELETE FROM [Displacements] WHERE [nHolddownID] = ?", {int64_t{id}});
  database_->ExecuteSQL("DELETE FROM [Hold-downs] WHERE ID = ?", {int64_t{id}});
  change.Commit();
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
