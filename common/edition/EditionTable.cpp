#include "common/edition/EditionTable.h"

#include <array>

#include "common/edition/FirmEditions.h"
#include "common/edition/Program.h"
#include "common/settings/DefaultSettings.h"
#include "platform/core/Profile.h"
#include "platform/core/Text.h"

namespace {

constexpr size_t kEditions = 17;

std::array<EditionRow, kEditions> MakeNames() {
  constexpr char ours[] = "Fendral Technical Support";
  const auto own = [](const std::string& firm) { return EditionRow{firm, firm, firm + " Technical Support"}; };
  const auto supported = [&](const std::string& firm) { return EditionRow{firm, firm, ours}; };
  return {EditionRow{"OXR", "Fendral", ours, "-standard"},
          supported("Kestrom"),
          supported("Tarnfeld"),
          supported("Drumlett"),
          supported("Gravenholt"),
          supported("Selvarn"),
          supported("Pernholm"),
          own("Ulvenar"),
          own("Ostrevin"),
          supported("Brevanne"),
          EditionRow{},
          EditionRow{},
          own("Pemrose"),
          supported("Morvik"),
          own("Zelterra"),
          own("Folvey"),
          EditionRow{"Corvena", "Corvena", "Technical Support"}};
}

// Fills in addresses and numbers that are reserved for examples, until a firm supplies its own.
void AddContacts(EditionRow& row, int number) {
  const std::string host = ToLower(row.displayName) + ".example";
  const auto phone = [&](int area) { return Format("(%d) 555-01%02d", area, number); };
  row.legalName = row.displayName + ", Inc.";
  row.legalName2 = row.displayName + " Software";
  row.web = "https://" + host + "/";
  row.firstOffice = {"1 Example Street", "Ottawa, Ontario", phone(613), phone(343), "support@" + host, {}};
  row.secondOffice = {"2 Example Street", "Quebec City, Quebec", phone(418), {}, "sales@" + host, {}};
}

std::array<EditionRow, kEditions> MakeTable() {
  std::array<EditionRow, kEditions> table = MakeNames();
  for (size_t number = 0; number < kEditions; ++number)
    if (!table[number].key.empty()) AddContacts(table[number], static_cast<int>(number));
  return table;
}

const std::array<EditionRow, kEditions>& Table() {
  static const auto table = MakeTable();
  return table;
}

// Gives roof beams the deflection limits of other beams if the firm lists none for them. Their
// deflection would otherwise go unchecked.
void CompleteRoofBeamLimits(CustomerOptions& options) {
  using namespace DeflectionLimitColumn;
  for (auto& row : options.defaultDeflectionLimits)
    if (row[RoofBeam] == 0) row[RoofBeam] = row[Beam];
}

CustomerOptions MakeOptions(OXRCustomer edition, bool canada) {
  CustomerOptions options;
  if (edition == OXRCustomer::Standard) {
    options = StandardCustomerOptions(canada);
    if (GetProgramId() == ProgramId::ShearWalls)  // this program has neither panels nor connected plies
      options.panelLimitRows = options.offersCLT = options.panelVibration = options.builtUpConnections = 0;
  } else if (GetProgramId() == ProgramId::Tolvane) {
    // The options decide which fields a file stores for joists. With the same options, all editions of Tolvane can open
    // the same buildings.
    CustomerOptions firm;
    ApplyFirmEdition(edition, canada, firm);
    options = StandardCustomerOptions(canada);
    options.companyText = firm.companyText;
  } else {
    options = InitialCustomerOptions(canada);
    options.englishUserGuide = options.suiteFolders;
    options.connectionTitleStringId = canada ? 8002 : 8014;
    options.o86EditionMenus = 1;
    ApplyFirmEdition(edition, canada, options);
    CompleteRoofBeamLimits(options);
  }
  options.edition = edition;
  return options;
}

}  // namespace

const EditionRow& GetEditionRow(OXRCustomer edition) {
  return Table().at(static_cast<size_t>(edition));
}

EditionOffice GetChosenOffice() {
  const EditionRow& row = GetEditionRow(GetEdition().edition);
  if (GetEdition().officeChoice == 0) return row.secondOffice;
  if (GetProgramId() != ProgramId::Program4) return row.firstOffice;
  const EditionOffice& maker = GetEditionRow(OXRCustomer::Standard).firstOffice;
  return {row.firstOffice.address1, row.firstOffice.address2, maker.phone, maker.fax, maker.email, {}};
}

void ChooseOffice(int office) {
  GetCustomer().officeChoice = office;
}

void SetStrictRatioLimit(bool strict) {
  GetCustomer().strictRatioLimit = strict;
}

bool HasStrictRatioLimitAtFirst() {
  return MakeOptions(GetEdition().edition, IsCanada()).strictRatioLimit;
}

SetRevert<CustomerOptions> UseStandardEdition(bool canada) {
  return SetRevert<CustomerOptions>(GetCustomer(), StandardCustomerOptions(canada));
}

SetRevert<DeflectionLimitTable> UseDeflectionLimits(const DeflectionLimitTable& limits) {
  return SetRevert<DeflectionLimitTable>(GetCustomer().defaultDeflectionLimits, limits);
}

void InitEdition(OXRCustomer edition, REGION region) {
  GetCustomer() = MakeOptions(edition, region == REGION::Canada);
}

bool IsEditionSelected(OXRCustomer edition, const Profile* profile) {
  if (edition == OXRCustomer::AnyOrDeveloper) return true;
  const std::string key = profile ? profile->Get("Custom Version", "Customer") : "";
  size_t selected = 0;
  for (size_t row = 0; row < kEditions; ++row) {
    if (!key.empty() && EqualNoCase(Table()[row].key, key)) selected = row;
  }
  return static_cast<size_t>(edition) == selected;
}
