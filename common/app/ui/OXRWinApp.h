#pragma once
#include "common/app/OXRApp.h"
#include "platform/ui/App.h"

class VersionChecker;
struct CodesInForce;
struct WGravityDesignSettings;

// A program of the suite with its windows. Contains the start and the commands that all programs
// share, and functions for the open documents.
class OXRWinApp : public CWinApp, public OXRApp {
 public:
  enum Command {
    Welcome = 41015,
    UserGuide = 32862,
    UserGuideOfLayout = 40862,
    FrenchUserGuide = 32842,
    Update = 32884,
    BeforeYouSign = 57669
  };

  explicit OXRWinApp(std::string name);

  virtual void ShowWelcome();
  // Returns the settings that determine the codes, or null if the program has none.
  virtual const WGravityDesignSettings* GetDesignSettings() const { return nullptr; }
  virtual CodesInForce GetCodesInForce() const;           // the codes that GetDesignSettings() determines
  virtual std::string GetIconPath() const { return {}; }  // the program's icon among the resources
  // Returns the version of the open document's file, for the about box.
  virtual std::string GetFileVersionText() const { return {}; }
  virtual bool IsProjectOpen() const { return false; }

  // Checks for a newer version, and closes the program if the user wants to install it. Returns true
  // if the program ends. Without a VersionChecker nothing is shown at the start, and the menu
  // command reports that no check is possible.
  bool CheckForUpdate(bool atStartup);
  void SetVersionChecker(VersionChecker* checker) { versionChecker_ = checker; }  // the caller owns it
  virtual int GetUpdateCheckSetting() const { return 0; }
  virtual void SetUpdateCheckSetting(int) {}

  static void RunProgram(const std::string& addressOrPath);  // opens the address or file; shows a message if that fails
  static void OpenGuide(const std::string& address);         // opens the program's own help if the guide isn't online

  enum class DocumentState { None, Project, Documents };
  DocumentState GetDocumentState() const;
  bool CloseDocument(CDocument* document);         // false if `document` is null, or the user cancels
  bool CloseProjectDocument(CDocument* document);  // closes it, and removes its file from the project
  std::vector<CDocument*> CollectDocuments() const;
  bool IsAnyDocumentModified() const;
  CDocument* FindDocumentByPath(const std::string& path) const;
  std::vector<std::string> CollectUntitledTitles() const;
  CDocument* FindUntitledDocument(const std::string& title) const;

 protected:
  bool StartProgram(const SuiteBuild& build);  // the part of InitInstance that all programs share
  // The last step of InitInstance: opens the files of the command line, checks for updates, and shows the welcome box.
  // If the program was started by another one, there is no welcome box, and without a file it begins a new document.
  // Returns false if a file can't be opened and the user wants to end.
  bool StartupDocuments(bool automated);
  virtual std::vector<std::string> GetFilesToOpen() const;  // words of the command line that aren't options
  virtual void RemoveFromProject(const std::string& /*path*/) {}
  virtual void OnAppAbout();

 private:
  VersionChecker* versionChecker_ = nullptr;
};
