// Tests a building that fails, after one number was changed in a file, as if the file came from a stranger. If the
// building then passes, the user must see the reason. The file is that of the building, a file of standard walls, or
// the user's list of hold-downs and tie-downs.
#include "building/structure/ProjectProducts.h"
#include "building/walls/WallConstruction.h"
#include "layoutapp/editor/DeleteGeneratedLoads.h"
#include "platform/data/Recordset.h"
#include "tests/robustness/ChangedNumber.h"
#include "tests/robustness/PlantedChange.h"
#include "tests/robustness/tolvane/FailingBuilding.h"

namespace {

using Changes = FailingBuilding::Changes;
constexpr int ChangesInARound = 10;

void AddSum(FileBytes& file) {
  uint64_t sum = 0xCBF29CE484222325;  // the checksum of the file, by the method FNV-1a
  for (const uint8_t byte : file) sum = (sum ^ byte) * 0x100000001B3;
  for (const char mark : {'s', 'u', 'm', ':'}) file.push_back(static_cast<uint8_t>(mark));
  for (size_t i = 0; i < sizeof sum; ++i) file.push_back(static_cast<uint8_t>(sum >> 8 * i));
}

// Saves the building, and reports a fault if that fails: impossible values from a file of standard walls, or from
// a list of products, must not prevent it.
void SaveAsUser(const std::string& path, const LayoutContent& content) {
  try {
    WriteLayoutFile(path, content);
  } catch (const SuiteError& error) {
    ReportFault(std::string("the building can't be saved: ") + error.what());
    throw;
  }
}

class StrangerBuildings {
 public:
  explicit StrangerBuildings(REGION region, Changes changes = Changes::Listed) : building_(region, changes) {}

  void ChangeNumbers(Round& round) {
    building_.SetFailure(round);
    LayoutContent content = building_.GetContent();
    const bool generates = round.Below(2) == 0;  // true: the user generates the loads again
    if (generates) ClearLoadsToGenerate(content);
    WriteLayoutFile(FailingBuilding::GetName(), content);
    FileBytes file = ReadFile(FailingBuilding::GetName());
    file.resize(file.size() - 12);  // removes the checksum
    for (int change = 0; change < ChangesInARound; ++change) {
      size_t place = 0;
      FileBytes changed = ChangeNumberIn(file, round, place);
      if (changed == file) continue;
      AddSum(changed);
      building_.TryChange(Format("a number at %d", place), [&] {
        const std::string path = round.Write(FailingBuilding::GetName(), changed);
        if (generates) building_.GenerateLoadsOf(path);
        return path;
      });
    }
  }

  void HideNumbers(Round& round) {
    building_.TryChange("less wind", [&] {
      const std::string path = JoinPath(round.folder, FailingBuilding::GetName());
      SaveAsUser(path, building_.GetContent());
      return path;
    });
  }

 private:
  FailingBuilding building_;
};

using StrangerBuilding = testing::TestWithParam<REGION>;
INSTANTIATE_TEST_SUITE_P(, StrangerBuilding, EachCountry, NameCountry);

TEST_P(StrangerBuilding, Numbers) {
  const REGION region = GetParam();
  RunRounds(1, [=] {
    return std::bind_front(&StrangerBuildings::ChangeNumbers, std::make_shared<StrangerBuildings>(region));
  });
}

// --- Tests with a changed file of standard walls ---

// Changes a number in a file of standard walls, and gives the walls of the building
// the construction of these standard walls.
class StrangerLibraries {
 public:
  explicit StrangerLibraries(REGION region, Changes changes = Changes::Listed) : building_(region, changes) {}

  void ChangeNumbers(Round& round) {
    building_.SetFailure(round);
    const FileBytes library = CollectWalls().Write();
    for (int change = 0; change < ChangesInARound; ++change) {
      size_t place = 0;
      const FileBytes changed = ChangeNumberIn(library, round, place);
      if (changed != library)
        building_.TryChange(Format("a number of the library at %d", place), [&] { return Build(round, changed); });
    }
  }

  void HideNumbers(Round& round) {
    StandardWalls library = CollectWalls();
    for (WShearWall* wall : library.walls) wall->sides[0].fastening.edgeSpacing *= 0.5f;
    building_.TryChange("more nails", [&] { return Build(round, library.Write()); });
  }

 private:
  // Returns the place of a wall's construction among the walls of the library, -1: it is not there.
  static int FindConstruction(const StandardWalls& library, const WShearWall& wall) {
    StandardWalls alone, other;
    alone.walls.AddCopy(MakeStandard(wall));
    for (int i = 0; i < library.walls.GetSize(); ++i) {
      other.walls.RemoveAll();
      other.walls.AddCopy(*library.walls[i]);
      if (other == alone) return i;
    }
    return -1;
  }
  static WShearWall MakeStandard(const WShearWall& wall) {
    WShearWall standard;
    standard.name = "Standard wall";
    SetConstruction(standard, GetConstruction(wall));
    return standard;
  }
  // Returns a standard wall for each construction of the building.
  StandardWalls CollectWalls() const {
    StandardWalls library;
    for (const WShearWall* wall : building_.GetContent().structure.walls)
      if (FindConstruction(library, *wall) < 0) library.walls.AddCopy(MakeStandard(*wall));
    return library;
  }

  // Gives the walls of the building the changed construction of their standard wall. Returns the path of the saved
  // building.
  std::string Build(const Round& round, const FileBytes& changed) {
    const StandardWalls before = CollectWalls(), standard = StandardWalls::Read(changed);
    LayoutContent content = building_.GetContent();
    for (WShearWall* wall : content.structure.walls)
      if (const int place = FindConstruction(before, *wall); place < standard.walls.GetSize())
        SetConstruction(*wall, GetConstruction(*standard.walls[place]));
    const std::string path = JoinPath(round.folder, FailingBuilding::GetName());
    SaveAsUser(path, content);
    return path;
  }

  FailingBuilding building_;
};

using StrangerLibrary = testing::TestWithParam<REGION>;
INSTANTIATE_TEST_SUITE_P(, StrangerLibrary, EachCountry, NameCountry);

TEST_P(StrangerLibrary, Numbers) {
  const REGION region = GetParam();
  // The usual test run leaves out Canada, because each start designs many buildings.
  const int shortRun = region == REGION::USA ? 1 : 0;
  RunRounds(shortRun, [=] {
    return std::bind_front(&StrangerLibraries::ChangeNumbers, std::make_shared<StrangerLibraries>(region));
  });
}

// --- Tests with a changed list of hold-downs and tie-downs ---

// Changes a value in a list of hold-downs and tie-downs, for one product or for all of them. The
// building then gets the products of this list.
class StrangerLists {
 public:
  explicit StrangerLists(REGION region, Changes changes = Changes::Listed) : building_(region, changes) {
    usual_ = building_.GetWorkspace().GetProducts();
    file_ = ReadFile(building_.GetProductPath());
  }

  void ChangeNumbers(Round& round) {
    using enum FailingBuilding::Failure;
    building_.SetFailure(IsCanada() && round.number % 2 == 1 ? Drift : Holddowns);
    for (int change = 0; change < ChangesInARound; ++change) {
      const std::string path = round.Write(ProductFileName, file_), what = ChangeValue(round, path);
      if (what.empty()) continue;
      building_.TryChange(what, [&] { return Build(round, path); });
      building_.GetWorkspace().SetProducts(usual_);
    }
  }

  void HideNumbers(Round& round) {
    const std::string path = round.Write(ProductFileName, file_);
    CDatabase(path).ExecuteSQL("UPDATE [Displacements] SET [fCapacity] = [fCapacity] * 10");
    building_.TryChange("stronger hold-downs", [&] { return Build(round, path); });
  }

 private:
  // Changes a random value in the list. Returns what was changed, or an empty text if nothing was.
  static std::string ChangeValue(Round& round, const std::string& path) {
    constexpr double Values[] = {0, -1, 1e-3, 0.01, 0.1, 0.5, 1, 2, 5, 12, 50, 1000, 1e5, 1e9, -5, -1e4};
    constexpr double Factors[] = {0.01, 0.1, 0.5, 0.9, 1.1, 1.5, 5, 100};
    const ProductTable& table = round.Below(2) == 0 ? round.Pick(GetProductTables()) : GetProductTable("Displacements");
    const ProductColumn& column = round.Pick(table.columns);
    if (column.kind == ProductColumn::Text || column.kind == ProductColumn::Link) return {};
    if (column.name == std::string_view("fAnchorBoltCentreLine"))
      // Never changes the centre line of the anchor bolt: the reports only show the lever arm that follows from it.
      return {};
    const bool isFactor = round.Below(2) == 0, isForAll = round.Below(2) == 0;
    const double value = isFactor ? round.Pick(Factors) : round.Pick(Values);
    const auto row = static_cast<int64_t>(round.Below(20));
    const std::string change = Format("[%s] SET [%s] = ", table.name, column.name) +
                               (isFactor ? Format("[%s] * ", column.name) : std::string());
    CDatabase database(path);
    if (isForAll)
      database.ExecuteSQL("UPDATE " + change + "?", {value});
    else
      database.ExecuteSQL("UPDATE " + change + "? WHERE ID = ?", {value, row});
    return Format("%s%g", change, value) + (isForAll ? "" : Format(" in row %d", row));
  }

  // Gives the building the products of the list. Returns the path of the saved building.
  std::string Build(const Round& round, const std::string& list) {
    const HolddownProducts products =
        ProductDatabase(list, "").Read([](const std::string& text) { TellUser(text, Severity::Warning); });
    LayoutContent content = building_.GetContent();
    TakeCatalogueData(content.structure, products, FollowingProducts::All);
    building_.GetWorkspace().SetProducts(products);
    const std::string path = JoinPath(round.folder, FailingBuilding::GetName());
    SaveAsUser(path, content);
    return path;
  }

  FailingBuilding building_;
  HolddownProducts usual_;
  FileBytes file_;
};

using StrangerList = testing::TestWithParam<REGION>;
INSTANTIATE_TEST_SUITE_P(, StrangerList, EachCountry, NameCountry);

TEST_P(StrangerList, Numbers) {
  const REGION region = GetParam();
  const int shortRun = region == REGION::Canada ? 1 : 0;
  RunRounds(shortRun,
            [=] { return std::bind_front(&StrangerLists::ChangeNumbers, std::make_shared<StrangerLists>(region)); });
}

// --- Tests of these tests ---

template <class Strangers>
void ExpectHiddenNumbersFound() {
  ExpectFound([] {
    RunRounds(1, [] {
      return std::bind_front(&Strangers::HideNumbers, std::make_shared<Strangers>(REGION::USA, Changes::Hidden));
    });
  });
}

TEST(StrangerBuildingsPlanted, HiddenNumbersAreFound) {
  ExpectHiddenNumbersFound<StrangerBuildings>();
  ExpectHiddenNumbersFound<StrangerLibraries>();
  ExpectHiddenNumbersFound<StrangerLists>();
}

}  // namespace
