#pragma once
#include "platform/ui/Frame.h"

class WSMemberDoc;

namespace SectionsBarForm {
enum : int { Form = 107, List = 1007, Title = 1063 };
}

// Beside the toolbar: the sections that the last search of the active document found. Choosing one checks it.
class WSSectionsBar : public CDialogBar {
 public:
  WSSectionsBar();
  void FillSectionsList(const WSMemberDoc& document);

 private:
  void OnSectionSelected();
};
