#pragma once
#include <string>

#include "common/edition/CustomerOptions.h"
#include "common/units/Units.h"

class Profile;

// Names of one customer edition. Its row in the table is its number.
struct EditionRow {
  std::string key;          // what [Custom Version] Customer of the profile holds
  std::string displayName;  // empty: no such edition
  std::string supportTitle;
  std::string switchText = {};  // the command line that opens standard databases for changes in Tabwright
};
const EditionRow& GetEditionRow(OXRCustomer edition);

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
