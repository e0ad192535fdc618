#include "common/edition/ProgramVersion.h"

#include "common/edition/CustomerOptions.h"
#include "common/edition/EditionTraits.h"
#include "common/units/Units.h"
#include "platform/core/Folders.h"
#include "platform/core/Profile.h"
#include "platform/core/Text.h"

namespace {
ProgramVersion current;
}

const ProgramVersion& GetProgramVersion() {
  return current;
}

void ReadProgramVersion(ProgramId program) {
  const Profile file(FindResource("common/version.ini"));
  const std::string name = GetProgramName(program);
  const auto read = [&](const char* key) { return file.Find(name, key).value_or(file.Get("Suite", key)); };
  current = {.companyName = read("CompanyName"),
             .fileDescription = read("FileDescription"),
             .fileVersion = read("FileVersion"),
             .internalName = read("InternalName"),
             .legalCopyright = read("LegalCopyright"),
             .privateBuild = read("PrivateBuild"),
             .productName = read("ProductName"),
             .specialBuild = read("SpecialBuild"),
             .versionText = read("ProductVersion")};
}

void SetVersionText(const std::string& text) {
  current.versionText = text;
}

int GetMajorVersion(std::string* digits) {
  const std::string& text = current.versionText;
  const std::string leading = text.substr(0, text.find_first_not_of("0123456789"));
  if (digits) *digits = leading;
  long long number = 0;
  ParseInteger(leading, number);
  return static_cast<int>(number);
}

std::string GetProgramName(ProgramId program) {
  switch (program) {
    case ProgramId::Membrix: return "Membrix";
    case ProgramId::Tabwright: return "Tabwright";
    case ProgramId::Bindero: return "Bindero";
    case ProgramId::Tolvane: return "Tolvane";
    case ProgramId::Pavrel: return "Pavrel";
    case ProgramId::ShearWalls: return "ShearWalls";
    case ProgramId::Strutwell: return "Strutwell";
    case ProgramId::Program4:
    case ProgramId::Program5: break;
  }
  return {};
}

std::string GetEditionProductName() {
  const CustomerOptions& customer = GetCustomer();
  const std::string& product = GetProgramVersion().productName;
  if (customer.companyText.empty()) return product;
  const bool alone = EditionHas(EditionTrait::CompanyTextIsName);
  const std::string name = alone ? customer.companyText : customer.companyText + " " + product;
  return !customer.countryInProductName ? name : name + (IsUSA() ? " – USA" : " – Canada");
}
