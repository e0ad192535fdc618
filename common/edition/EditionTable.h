#pragma once
#include <string>

#include "common/base/SetRevert.h"
#include "common/edition/CustomerOptions.h"
#include "common/units/Units.h"

class Profile;

struct EditionOffice {
  std::string address1, address2, phone, fax, email;
  std::string person;  // person or department to contact
};

// Names and contacts of one edition. The table has its rows in the order of OXRCustomer.
struct EditionRow {
  std::string key;          // name of the edition in settings files: key Customer in [Custom Version]
  std::string displayName;  // empty: there is no such edition
  std::string supportTitle;
  std::string switchText = {};  // command-line option with which Tabwright can change standard databases
  std::string legalName = {}, legalName2 = {};
  std::string disclaimerName = {};  // name of the firm in the disclaimer; empty: the legal name
  std::string address3 = {}, web = {};
  EditionOffice firstOffice = {}, secondOffice = {};
};
const EditionRow& GetEditionRow(OXRCustomer edition);

// Returns the office that the user has chosen in the welcome box.
EditionOffice GetChosenOffice();
void ChooseOffice(int office);

// Sets the largest design ratio that passes: 1.0005 if strict, otherwise 1.005.
void SetStrictRatioLimit(bool strict);
// True if the edition starts with the strict limit, whatever the user has chosen since.
bool HasStrictRatioLimitAtFirst();

// Replace the running edition, or its default deflection limits, until the end of a scope.
[[nodiscard]] SetRevert<CustomerOptions> UseStandardEdition(bool canada);
[[nodiscard]] SetRevert<DeflectionLimitTable> UseDeflectionLimits(const DeflectionLimitTable& limits);

// Sets the options of the process to those of the edition that the program was built for.
void InitEdition(OXRCustomer edition, REGION region);
// True if the profile was prepared for the edition. A profile without an edition, or with an
// unknown one, belongs to the standard edition.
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
