#pragma once
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

// An INI file. Names of sections and keys ignore upper and lower case, and blanks at both ends. A value is the complete
// text after the '='. Comments and other keys stay unchanged.
class Profile {
 public:
  explicit Profile(std::string path);  // a file that doesn't exist is read as an empty one
  const std::string& GetPath() const { return path_; }

  // Returns the value, which may be empty, or nothing if the key is missing.
  std::optional<std::string> Find(std::string_view section, std::string_view key) const;
  std::string Get(std::string_view section, std::string_view key, std::string_view missing = "") const;
  // These functions return `missing` if there is no number. Numbers have a decimal point in all languages.
  int GetInt(std::string_view section, std::string_view key, int missing = 0) const;
  double GetNumber(std::string_view section, std::string_view key, double missing = 0) const;
  std::vector<std::string> GetKeys(std::string_view section) const;

  // Does nothing if this object already has the value. Line breaks in a value become blanks.
  void Set(std::string_view section, std::string_view key, std::string_view value);
  void SetInt(std::string_view section, std::string_view key, int value);
  void SetNumber(std::string_view section, std::string_view key, double value);
  void Remove(std::string_view section, std::string_view key);
  void RemoveSection(std::string_view section);

  // Writes the changes of this object into the file as it is now. So changes that other programs made since it was read
  // are kept. This object doesn't take them over: otherwise, its program would write its own former values again.
  void Save();
  // Makes the present values the known ones, without saving them. Call this after Set was called with all values that
  // the program has read, and with the defaults of missing ones. Save then only writes what the user changes.
  void CountAsKnown() { changes_.clear(); }
  // Call this if the program can't use the value in the file. Set then always replaces it, even by the known value.
  void Refuse(std::string_view section, std::string_view key) const { refused_.emplace(section, key); }

 private:
  struct Change {
    std::string section;
    std::optional<std::string> key;    // none: removes the section
    std::optional<std::string> value;  // none: removes the key
  };
  using Lines = std::vector<std::string>;

  void Apply(Change change);
  static void Apply(Lines& lines, const Change& change);

  std::string path_;
  Lines lines_;
  std::vector<Change> changes_;
  mutable std::set<std::pair<std::string, std::string>> refused_;  // sections and keys
};
