#pragma once
#include "common/ui/BoundField.h"
#include "platform/ui/Frame.h"

class WLDocument;

// The bar below the toolbar: levels, zoom, and help with the next steps.
class LevelBar : public CDialogBar {
 public:
  LevelBar();
  void Show(const WLDocument* document);  // updates the fields; null: no building is open

 private:
  BoundFields fields_;
};
