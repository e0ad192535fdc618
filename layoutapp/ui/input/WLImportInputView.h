#pragma once
#include "layoutapp/ui/input/LayoutInputView.h"

struct PictureImport;

// Brings pictures below the plan and leads through placing them.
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
  void StartTyping(int control);

  int asked_ = 0;  // field that the present step wants filled in; 0 none
};
