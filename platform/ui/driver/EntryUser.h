#pragma once
// A user who types into a field, and then uses another control without leaving the field first. The result has to be
// the same as with the Tab key and a pause in between. Sometimes he types into the next field, after the Tab key. Then
// the result has to be the same as with Ctrl+A before the second text.
#include <cstdint>
#include <functional>
#include <optional>
#include <string>

// How the user ends an entry: by using the next control, or with the Tab key before that. EntryOnly: with the Tab key,
// and the next control is not used if it is a drawing.
enum class EntryEnd { NextControl, TabKey, EntryOnly };

struct EntryUser {
  // What the windows show afterwards.
  struct Result {
    std::string screen;
    bool refused = false;      // true if the focus stayed in a field after the Tab key
    int pairs = 0;             // the number of entries after which the next control was used
    bool isCovered = false;    // true if something else covered a control that the user wanted to click on
    bool isInDrawing = false;  // true if the next control was a drawing
  };

  uint32_t seed = 1;
  int entries = 1;
  std::function<void(const std::string&)> tell;  // gets a description of each event before it is sent
  // Called before one or more entries. Copies the process as often as wanted, and returns in each copy how the user
  // ends the entries there; nothing in the original, in which the user then goes on to other entries.
  std::function<std::optional<EntryEnd>()> copy;

  // Goes to any form of the open windows, chooses entries there, and goes on to other forms. Returns a result in the
  // copies, and nothing in the original. Dialogs are closed before that, with OK if possible.
  std::optional<Result> Work() const;
};
