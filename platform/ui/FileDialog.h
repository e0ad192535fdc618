#pragma once
#include <deque>
#include <initializer_list>
#include <string>
#include <vector>

class CWnd;

// The user chooses a file; empty when he went back. `filters`: "Beams (*.oxb)", "All files (*)"; the chosen one comes
// back in `filter`, counted from 0. A name without an extension gets that of the chosen filter.
struct FileChoice {
  std::string caption = {}, folder = {}, name = {};
  std::vector<std::string> filters = {};
  int filter = 0;
};
std::string ChooseFileToOpen(FileChoice& choice, CWnd* parent = nullptr);
std::vector<std::string> ChooseFilesToOpen(FileChoice& choice, CWnd* parent = nullptr);
std::string ChooseFileToSave(FileChoice& choice, CWnd* parent = nullptr);  // asks before an old file is overwritten

// For tests: answers in turn and keeps what was asked. An empty answer, or none left, goes back.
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
