#include "matedit/CTabwrightView.h"

#include "matedit/CTabwrightApp.h"

CTabwrightView::CTabwrightView() : form_(*this) {
  OnCommand(ID_FILE_NEW, &CTabwrightView::OnNew);
  OnCommand(ID_FILE_OPEN, &CTabwrightView::OnOpen);
  OnCommand(ID_FILE_SAVE, &CTabwrightView::OnSave, &CTabwrightView::CanSave);
  OnCommand(ID_FILE_SAVE_AS, &CTabwrightView::OnSaveAs, &CTabwrightView::CanSaveAs);
  OnCommand(32780, &CTabwrightView::OnCopy, &CTabwrightView::IsOpen);
  OnCommand(ID_FILE_CLOSE, &CTabwrightView::OnClose, &CTabwrightView::IsOpen);
  OnCommandRange(ID_FILE_RECENT, ID_FILE_RECENT + 7, &CTabwrightView::OnRecent);

  OnCommand(32773, &CTabwrightView::OnAdd, &CTabwrightView::CanAdd);
  OnCommand(32774, &CTabwrightView::OnDelete, &CTabwrightView::CanDelete);
  OnCommand(32769, &CTabwrightView::OnModify, &CTabwrightView::CanModify);
  OnCommand(32775, &CTabwrightView::ModifyMaterial);
  OnCommand(32776, &CTabwrightView::OnView, &CTabwrightView::CanView);
  OnCommand(32770, &CTabwrightView::OnUse, &CTabwrightView::CanUse);
  OnCommand(32771, &CTabwrightView::OnIgnore, &CTabwrightView::CanIgnore);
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
