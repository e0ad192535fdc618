#include "common/settings/ProjectSettings.h"

#include "common/edition/CustomerOptions.h"
#include "common/settings/SettingsArchive.h"
#include "platform/core/Profile.h"
#include "platform/core/Text.h"

namespace {

constexpr const char *projectSection = "Project", *notesSection = "Design Notes", *activeNotesKey = "Activated";

std::string LineKey(size_t index) {
  return Format("Line %d", index + 1);
}
std::string NoteKey(size_t index) {
  return Format("Note%d", index + 1);
}

}  // namespace

void WLProjectSettings::Serialize(CArchive& archive) {
  SettingsSchema(archive, "WLSavedProjectSettings", Schema);  // refuses a newer schema
  for (std::string& line : Lines) archive& line;
}

void WLProjectSettings::SaveToProfile(Profile& profile) const {
  for (size_t i = 0; i < Lines.size(); ++i) profile.Set(projectSection, LineKey(i), Lines[i]);
}

void WLProjectSettings::LoadFromProfile(const Profile& profile) {
  for (size_t i = 0; i < Lines.size(); ++i) Lines[i] = profile.Get(projectSection, LineKey(i));
}

void WLDesignNoteSettings::SaveToProfile(Profile& profile) const {
  if (!GetEdition().logoAndDesignNotes) return;
  int active = 0;
  for (size_t i = 0; i < Notes.size(); ++i) {
    profile.Set(notesSection, NoteKey(i), Notes[i].text);
    if (Notes[i].active) active |= 1 << i;
  }
  profile.SetInt(notesSection, activeNotesKey, active);
}

void WLDesignNoteSettings::LoadFromProfile(const Profile& profile) {
  if (!GetEdition().logoAndDesignNotes) return;
  const int active = profile.GetInt(notesSection, activeNotesKey);
  for (size_t i = 0; i < Notes.size(); ++i) Notes[i] = {profile.Get(notesSection, NoteKey(i)), (active >> i & 1) != 0};
}
