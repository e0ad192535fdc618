#pragma once
#include "platform/ui/Frame.h"

class WSMemberDoc;

namespace SectionsBarForm {
enum : int { Form = 107, List = 1007, Title = 1063 };
}

// The bar next to the toolbar. It lists the sections that the last search of the
// active document found; choosing one checks it.
class WSSectionsBar : public CDialogBar {
 public:
  WSSectionsBar();
  void FillSectionsList(const WSMemberDoc& document);

 private:
  void OnSectionSelected();
};
