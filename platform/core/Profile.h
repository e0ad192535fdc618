#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// An INI file. Sections and keys are found without regard to case and outer blanks; a value is everything behind the
// '=', untouched. Comments and keys that nobody asked for stay where they are.
class Profile {
 public:
  explicit Profile(std::string path);  // one that does not exist yet is empty
  const std::string& GetPath() const { return path_; }

  std::optional<std::string> Find(std::string_view section, std::string_view key) const;  // empty differs from missing
  std::string Get(std::string_view section, std::string_view key, std::string_view missing = "") const;
  // Missing or no number: the default. Numbers have a decimal point whatever the locale.
  int GetInt(std::string_view section, std::string_view key, int missing = 0) const;
  double GetNumber(std::string_view section, std::string_view key, double missing = 0) const;
  std::vector<std::string> GetKeys(std::string_view section) const;

  // Line breaks in a value become blanks.
  void Set(std::string_view section, std::string_view key, std::string_view value);
  void SetInt(std::string_view section, std::string_view key, int value);
  void SetNumber(std::string_view section, std::string_view key, double value);
  void Remove(std::string_view section, std::string_view key);
  void RemoveSection(std::string_view section);

  // Puts the changes made here into the file as it is now: what another program wrote meanwhile stays.
  void Save();

 private:
  struct Change {
    std::string section;
    std::optional<std::string> key;    // none: the whole section goes
    std::optional<std::string> value;  // none: the key goes
  };
  using Lines = std::vector<std::string>;

  void Apply(Change change);
  static void Apply(Lines& lines, const Change& change);

  std::string path_;
  Lines lines_;
  std::vector<Change> changes_;
};
