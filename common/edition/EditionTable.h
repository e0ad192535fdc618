#pragma once
#include <string>

#include "common/base/SetRevert.h"
#include "common/edition/CustomerOptions.h"
#include "common/units/Units.h"

class Profile;

struct EditionOffice {
  std::string address1, address2, phone, fax, email;
  std::string person;  // or department
};

// Names and contacts of one customer edition. Its row in the table is its number.
struct EditionRow {
  std::string key;          // what [Custom Version] Customer of the profile holds
  std::string displayName;  // empty: no such edition
  std::string supportTitle;
  std::string switchText = {};  // the command line that opens standard databases for changes in Tabwright
  std::string legalName = {}, legalName2 = {};
  std::string disclaimerName = {};  // empty: the legal name
  std::string address3 = {}, web = {};
  EditionOffice firstOffice = {}, secondOffice = {};
};
const EditionRow& GetEditionRow(OXRCustomer edition);

// The office of the running edition that the user has chosen in the welcome box.
EditionOffice GetChosenOffice();
void ChooseOffice(int office);

// With it the largest ratio that passes is 1.0005, without it 1.005.
void SetStrictRatioLimit(bool strict);
bool HasStrictRatioLimitAtFirst();  // the edition's own, whatever the user has chosen since

// For the length of a scope: the standard edition, or other default limits of deflection.
[[nodiscard]] SetRevert<CustomerOptions> UseStandardEdition(bool canada);
[[nodiscard]] SetRevert<DeflectionLimitTable> UseDeflectionLimits(const DeflectionLimitTable& limits);

// Fills the options of the process for the edition that the program was built for.
void InitEdition(OXRCustomer edition, REGION region);
// Whether a profile was prepared for the edition. One that names none, or an unknown one, stands for the standard
// edition.
bool IsEditionSelected(OXRCustomer edition, const Profile* profile);

inline bool IsStandardEdition() {
  return GetCustomer().edition == OXRCustomer::Standard;
}
inline bool IsExpandedRelease() {
  return VersionKind == VERSION_KIND::Expanded;
}
inline bool IsInternalRelease() {
  return VersionKind == VERSION_KIND::Internal;
}
