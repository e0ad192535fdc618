#pragma once
#include "layoutapp/ui/input/LayoutInputView.h"

struct PictureImport;

// Brings pictures below the plan and leads through placing them.
class WLImportInputView : public LayoutInputView {
 public:
  WLImportInputView();

 protected:
  void BindSubjects() override;

 private:
  PictureImport& GetImport() const;
  void ChoosePicture(int level);
};
