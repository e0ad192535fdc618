#include "layoutapp/ui/input/WLImportInputView.h"

#include <utility>

#include "layoutapp/choices/pictures/PictureInput.h"
#include "layoutapp/ui/app/WLDocument.h"
#include "layoutapp/ui/plan/WLPlanView.h"
#include "platform/core/AskUser.h"
#include "platform/core/Path.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"
#include "platform/ui/Controls.h"
#include "platform/ui/FileDialog.h"

namespace {

constexpr int Form = 20149;
enum ImportText : int { NoPictureChosen = 29051, NotReadable = 29057 };

}  // namespace

WLImportInputView::WLImportInputView() : LayoutInputView(Form) {
  OnRange(PictureForm::Choose, PictureForm::Choose + PictureForm::MostLevels - 1, Notify::Clicked,
          &WLImportInputView::ChoosePicture);
}

PictureImport& WLImportInputView::GetImport() const {
  return WLPlanView::Find(GetDoc())->GetTools().GetPictureImport();
}

void WLImportInputView::BindSubjects() {
  Bind([this](const LayoutInput& input) { return DescribePictures(input, GetImport()); },
       [this](LayoutInput& input, const FieldEntry& entry) { return ApplyPictures(input, GetImport(), entry); });
}

void WLImportInputView::OnInitialUpdate() {
  LayoutInputView::OnInitialUpdate();
  Listen(PictureForm::PlaceX, Notify::Return, [this] { Control<CWnd>(PictureForm::PlaceY).SetFocus(); });
  PressOnReturn(PictureForm::PlaceY, PictureForm::Next);
  PressOnReturn(PictureForm::Distance, PictureForm::Next);
}

// Updates the form. If the import needs a value after a click in the plan, moves the focus to its
// field, so that the user can type at once.
void WLImportInputView::OnUpdate(CView* sender, int hint, CObject* object) {
  LayoutInputView::OnUpdate(sender, hint, object);
  const PictureImport& import = GetImport();
  int asked = 0;
  if (import.level != 0 && import.step == PictureImport::Step::Place) asked = PictureForm::PlaceX;
  if (import.level != 0 && import.step == PictureImport::Step::Distance) asked = PictureForm::Distance;
  if (std::exchange(asked_, asked) == asked || asked == 0) return;
  Control<CWnd>(asked).SetFocus();
}

// Lets the user choose the picture for a level. Accepts any format that the desktop can read, whatever the extension of
// the file. The desktop can't read metafiles and PDF files.
void WLImportInputView::ChoosePicture(int control) {
  const int level = control - PictureForm::Choose + 1;
  FileChoice choice{.folder = GetFolder(GetDoc().GetPathName()), .filters = WLDocument::PictureFilters()};
  const std::string path = ChooseFileToOpen(choice, this);
  if (path.empty()) return TellUser(Format(LoadText(NoPictureChosen), level));
  const CPicture picture(path);
  if (!picture.GetRefusal().empty()) return TellUser(picture.GetRefusal());
  if (picture.IsEmpty() || picture.GetSize().cx <= 0 || picture.GetSize().cy <= 0)
    return TellUser(Format(LoadText(NotReadable), GetFileName(path)));
  const float aspect = static_cast<float>(picture.GetSize().cy / picture.GetSize().cx);
  WithInput([&](LayoutInput& input) {
    return TakePicture(input, GetImport(), level, WLPlanView::Find(GetDoc())->PlaceInSight(path, aspect));
  });
}
