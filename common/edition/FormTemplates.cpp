#include "common/edition/FormTemplates.h"

#include "common/edition/CustomerOptions.h"
#include "common/units/Units.h"

namespace {

int Edition() {
  return static_cast<int>(GetCustomer().edition);
}

}  // namespace

int BeamFormTemplateId() {
  switch (Edition()) {
    case 0:
    case 10: return IsCanada() ? 914 : 928;
    case 4: return IsCanada() ? 923 : 928;
    case 7: return IsCanada() ? 923 : 9077;
    case 8: return IsCanada() ? 923 : 927;
    case 15: return IsCanada() ? 9071 : 925;
    default: return IsCanada() ? 923 : 925;
  }
}

int ColumnFormTemplateId() {
  switch (Edition()) {
    case 12: return IsCanada() ? 1082 : 1084;
    case 15: return IsCanada() ? 9072 : 103;
    default: return IsCanada() ? 915 : 103;
  }
}

int DefaultSettingsPageTemplateId() {
  if (Edition() == 12) return IsCanada() ? 1093 : 1094;
  return IsCanada() ? 1095 : 1096;
}

int DesignSettingsPageTemplateId() {
  if (Edition() == 12) return IsCanada() ? 1081 : 1080;
  return IsCanada() ? 9069 : 937;
}

float MinimumMemberWidth() {
  return IsCanada() ? 12 : 0.472f;
}
