#pragma once
#include <memory>
#include <string>
#include <vector>

#include "platform/core/AskUser.h"
#include "platform/core/Profile.h"
#include "platform/ui/Document.h"
#include "platform/ui/FileDialog.h"
#include "platform/ui/Frame.h"

// The base class of a program. The main function of the program is one line:
//   int main(int argc, char** argv) { return CTabwrightApp().Run(argc, argv); }
class CWinApp : public CCmdTarget {
 public:
  explicit CWinApp(std::string name);
  ~CWinApp() override;
  static CWinApp* Get();  // the running program, or null

  // Runs the program. Returns 0, or 1 if the start or a hidden run failed, or 2 if the
  // command line is wrong or there is no display.
  int Run(int argc, char** argv);
  // Do the same as Run() in two steps, for tests. Start returns at the moment at
  // which the program would wait for its user.
  bool Start(std::vector<std::string> arguments);
  int Exit();

  const std::string& GetName() const { return name_; }
  const std::vector<std::string>& GetArguments() const { return arguments_; }

  void SetMainFrame(std::unique_ptr<CFrameWnd> frame);
  CFrameWnd* GetMainWnd() const { return mainFrame_.get(); }
  void SetIcon(std::string_view picture);  // sets the icon of all windows; `picture` is a file

  CDocTemplate& AddDocTemplate(std::unique_ptr<CDocTemplate> added);
  const std::vector<std::unique_ptr<CDocTemplate>>& GetDocTemplates() const { return templates_; }
  // Opens the file with the template that recognises it best. A document that is open already comes to the front.
  virtual CDocument* OpenDocumentFile(const std::string& path);
  bool SaveAllModified();  // asks for each document; false if the user cancelled
  void CloseAllDocuments();

  // Loads the list of recent files, newest first. From then on, the profile keeps the list.
  void LoadRecentFiles(Profile& profile, int count);
  const std::vector<std::string>& GetRecentFiles() const { return recentFiles_; }
  virtual void AddToRecentFileList(const std::string& path);

  virtual void OnFileNew();
  virtual void OnFileOpen();
  void OnAppExit();

 protected:
  // Opens the first window of the program, or does its work without one. False ends the program without a message.
  virtual bool InitInstance() = 0;
  virtual int ExitInstance() { return HasRecordedFailure() ? 1 : 0; }
  // True for a run that opens no window. Such a run works without a display, and writes messages to the error stream.
  virtual bool IsHiddenStart(const std::vector<std::string>&) const { return false; }
  // True if the program knows this word of the command line, which begins with '-'.
  virtual bool IsKnownOption(const std::string&) const { return false; }
  virtual std::string GetUsage() const { return "[FILE]"; }  // the possible arguments, one variant per line

 private:
  int CheckOptions(const std::vector<std::string>& arguments, const std::string& program) const;
  void OnRecentFile(int id);
  void ReadRecentFiles(const Profile& profile);
  void ChangeRecentFiles(const std::function<void()>& change);
  void UpdateRecentFile(CCmdUI& ui);

  std::string name_;
  std::vector<std::string> arguments_;
  std::unique_ptr<UserPort> windows_;
  std::unique_ptr<UserPortScope> windowsScope_;
  std::vector<std::unique_ptr<CDocTemplate>> templates_;
  std::unique_ptr<CFrameWnd> mainFrame_;
  std::vector<std::string> recentFiles_;
  Profile* profile_ = nullptr;
  int recentCount_ = 4;
};

// Commands that have the same meaning in every program.
inline constexpr int ID_FILE_NEW = 57600, ID_FILE_OPEN = 57601, ID_FILE_CLOSE = 57602, ID_FILE_SAVE = 57603,
                     ID_FILE_SAVE_AS = 57604, ID_FILE_PRINT_SETUP = 57606, ID_FILE_PRINT = 57607,
                     ID_FILE_PRINT_DIRECT = 57608, ID_FILE_PRINT_PREVIEW = 57609, ID_FILE_RECENT = 57616,
                     ID_EDIT_CLEAR = 57632, ID_EDIT_COPY = 57634, ID_EDIT_CUT = 57635, ID_EDIT_PASTE = 57637,
                     ID_EDIT_SELECT_ALL = 57642, ID_EDIT_UNDO = 57643, ID_EDIT_REDO = 57644, ID_WINDOW_NEW = 57648,
                     ID_WINDOW_ARRANGE = 57649, ID_WINDOW_CASCADE = 57650, ID_WINDOW_TILE_HORZ = 57651,
                     ID_WINDOW_TILE_VERT = 57652, ID_APP_ABOUT = 57664, ID_APP_EXIT = 57665, ID_VIEW_TOOLBAR = 59392,
                     ID_VIEW_STATUS_BAR = 59393;

// Shows the waiting cursor as long as the object exists.
class CWaitCursor {
 public:
  CWaitCursor();
  ~CWaitCursor();
  CWaitCursor(const CWaitCursor&) = delete;
  CWaitCursor& operator=(const CWaitCursor&) = delete;
};
