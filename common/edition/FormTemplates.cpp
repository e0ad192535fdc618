#include "common/edition/FormTemplates.h"

#include "common/edition/CustomerOptions.h"
#include "common/units/Units.h"

namespace {

struct FormByCountry {
  int us, canada;
  int Get() const { return IsCanada() ? canada : us; }
};
struct EditionForms {
  OXRCustomer edition{};
  FormByCountry beam{925, 923}, column{103, 915}, defaultsPage{1096, 1095}, designPage{937, 9069};
};
constexpr EditionForms OwnForms[] = {{OXRCustomer::Standard, {928, 914}},
                                     {OXRCustomer::Gravenholt, {928, 923}},
                                     {OXRCustomer::Ulvenar, {9077, 923}},
                                     {OXRCustomer::Ostrevin, {927, 923}},
                                     {OXRCustomer::Pemrose, {925, 923}, {1084, 1082}, {1094, 1093}, {1080, 1081}},
                                     {OXRCustomer::Folvey, {925, 9071}, {103, 9072}}};

EditionForms GetForms() {
  for (const EditionForms& forms : OwnForms)
    if (forms.edition == GetEdition().edition) return forms;
  return {};
}

}  // namespace

int BeamFormTemplateId() {
  return GetForms().beam.Get();
}
int ColumnFormTemplateId() {
  return GetForms().column.Get();
}
int DefaultSettingsPageTemplateId() {
  return GetForms().defaultsPage.Get();
}
int DesignSettingsPageTemplateId() {
  return GetForms().designPage.Get();
}

float MinimumMemberWidth() {
  return IsCanada() ? 12 : 0.472f;
}
