#pragma once
#include "layoutapp/ui/input/LayoutInputView.h"

struct PictureImport;

// Adds pictures below the plan, and guides the user through placing them.
class WLImportInputView : public LayoutInputView {
 public:
  WLImportInputView();
  void OnInitialUpdate() override;
  void OnUpdate(CView* sender, int hint, CObject* object) override;

 protected:
  void BindSubjects() override;

 private:
  PictureImport& GetImport() const;
  void ChoosePicture(int level);

  int asked_ = 0;  // field that the current step needs; 0: none
};
