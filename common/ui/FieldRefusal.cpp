#include "common/ui/FieldRefusal.h"

#include "common/units/QuantityField.h"
#include "platform/core/Text.h"
#include "platform/ui/Wnd.h"

std::string NameField(const std::string& reason, const CWnd& control) {
  const std::string caption = control.GetCaption();
  return ReplaceAll(reason, FieldNameMark, caption.empty() ? "This field" : "\"" + caption + "\"");
}
