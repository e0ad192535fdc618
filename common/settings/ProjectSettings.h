#pragma once
// Texts that the user adds to reports: the title lines of the project and the design notes.
#include <array>
#include <cstdint>
#include <string>

class CArchive;
class Profile;

struct WLProjectSettings {
  static constexpr int Schema = 0;
  std::array<std::string, 4> Lines;

  bool operator==(const WLProjectSettings&) const = default;
  void Serialize(CArchive& archive);
  void SaveToProfile(Profile& profile) const;
  void LoadFromProfile(const Profile& profile);
};

// The user's design notes. Only the profile stores them, and only if the edition offers design notes.
struct WLDesignNoteSettings {
  struct Note {
    std::string text;
    bool active = false;
    bool operator==(const Note&) const = default;
  };
  std::array<Note, 8> Notes;

  bool operator==(const WLDesignNoteSettings&) const = default;
  void SaveToProfile(Profile& profile) const;
  void LoadFromProfile(const Profile& profile);
};
