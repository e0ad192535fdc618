#pragma once
#include <deque>
#include <initializer_list>
#include <string>
#include <vector>

class CWnd;

// Lets the user choose a file. Returns an empty path if the user cancelled. `filters` are texts like
// "Beams (*.oxb)" and "All files (*)", and `filter` is the index of the chosen one. A name without an
// extension gets that of the chosen filter.
struct FileChoice {
  std::string caption = {}, folder = {}, name = {};
  std::vector<std::string> filters = {};
  int filter = 0;
  bool callerAsks = false;  // saving: the caller asks before it replaces a file, so the dialog doesn't
};
std::string ChooseFileToOpen(FileChoice& choice, CWnd* parent = nullptr);
std::vector<std::string> ChooseFilesToOpen(FileChoice& choice, CWnd* parent = nullptr);
std::string ChooseFileToSave(FileChoice& choice, CWnd* parent = nullptr);  // asks before it returns an existing file

// For tests: answers one file dialog after the other, and keeps what they asked. An empty answer
// cancels the dialog, and so does a missing one.
class ScriptedFiles {
 public:
  ScriptedFiles(std::initializer_list<std::string> answers = {});
  ~ScriptedFiles();
  ScriptedFiles(const ScriptedFiles&) = delete;
  ScriptedFiles& operator=(const ScriptedFiles&) = delete;
  std::string Next(const FileChoice& choice);
  std::vector<FileChoice> asked;

 private:
  std::deque<std::string> answers_;
  ScriptedFiles* previous_;
};
