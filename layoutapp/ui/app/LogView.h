#pragma once
#include "common/ui/TextView.h"

// The view of a log. The tab of its frame determines which log it shows.
class LogView : public TextView {
 protected:
  std::string GetText() const override;
  WFormatSettings GetFormat() const override;
  PageHeader MakePrintHeader() const override;
};
