#include "matedit/CTabwrightView.h"

#include "matedit/CTabwrightApp.h"

CTabwrightView::CTabwrightView() : form_(*this) {
  OnCommand(ID_FILE_OPEN, &CTabwrightView::OnOpen);
  OnCommand(ID_FILE_SAVE, &CTabwrightView::OnSave, &CTabwrightView::CanSave);
  OnCommand(ID_FILE_CLOSE, &CTabwrightView::OnClose, &CTabwrightView::IsOpen);
  OnCommandRange(ID_FILE_RECENT, ID_FILE_RECENT + 7, &CTabwrightView::OnRecent);
}

void CTabwrightView::OnCreate() {
  form_.CreateInside(*this);
}

DatabaseSpecies* CTabwrightView::GetSelectedSpecies() const {
  auto& species = GetDoc().database.species;
  return selectedSpecies >= 0 && selectedSpecies < int(species.size()) ? &species[selectedSpecies] : nullptr;
}
DatabaseGrade* CTabwrightView::GetSelectedGrade() const {
  DatabaseSpecies* species = GetSelectedSpecies();
  if (!species || selectedGrade < 0 || selectedGrade >= int(species->grades.size())) return nullptr;
  return &species->grades[selectedGrade];
}
DBSection* CTabwrightView::GetSelectedSection() const {
  DatabaseGrade* grade = GetSelectedGrade();
  if (!grade || selectedSection < 0 || selectedSection >= int(grade->sections.size())) return nullptr;
  return &grade->sections[selectedSection];
}

bool CTabwrightView::IsUsed(int useFlags) const {
  return useFlags & CTabwrightApp::Get().GetActiveMask();
}

void CTabwrightView::OnListDoubleClick(bool materials) {
  if (materials && !IsOpen()) {
    OpenDatabase(true);
  } else {
    SendCommand(GetDoc().databaseEditable ? 32769 : 32776);
  }
}
