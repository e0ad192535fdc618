#pragma once
#include "common/ui/TextView.h"

// The text of a log: its frame's tab says which.
class LogView : public TextView {
 protected:
  std::string GetText() const override;
  WFormatSettings GetFormat() const override;
  PageHeader MakePrintHeader() const override;
};
