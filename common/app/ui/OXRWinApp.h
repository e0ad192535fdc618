#pragma once
#include "common/app/OXRApp.h"
#include "platform/ui/App.h"

class VersionChecker;
struct CodesInForce;
struct WGravityDesignSettings;

// A program of the suite with its windows: the start-up that all share, the commands that all answer, and what their
// own commands need of the open documents.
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
  // The settings that say which codes the program follows; null where it has none.
  virtual const WGravityDesignSettings* GetDesignSettings() const { return nullptr; }
  virtual CodesInForce GetCodesInForce() const;                  // by those settings
  virtual std::string GetIconPath() const { return {}; }         // of the program, among the resources
  virtual std::string GetFileVersionText() const { return {}; }  // of the document that the about box tells about
  virtual bool IsProjectOpen() const { return false; }

  // Asks whether there is a newer version, and closes the program when the user wants to install it. Without a checker
  // the start says nothing, and the command says that no check is possible. Returns whether the program ends.
  bool CheckForUpdate(bool atStartup);
  void SetVersionChecker(VersionChecker* checker) { versionChecker_ = checker; }  // the caller keeps it
  virtual int GetUpdateCheckSetting() const { return 0; }
  virtual void SetUpdateCheckSetting(int) {}

  static void RunProgram(const std::string& addressOrPath);  // opens it on the desktop; a failure is told
  static void OpenGuide(const std::string& address);         // the program's own help while the guide is not on line

  enum class DocumentState { None, Project, Documents };
  DocumentState GetDocumentState() const;
  bool CloseDocument(CDocument* document);         // false without one, or when the user stays with it
  bool CloseProjectDocument(CDocument* document);  // and takes its file out of the project
  std::vector<CDocument*> CollectDocuments() const;
  bool IsAnyDocumentModified() const;
  CDocument* FindDocumentByPath(const std::string& path) const;
  std::vector<std::string> CollectUntitledTitles() const;
  CDocument* FindUntitledDocument(const std::string& title) const;

 protected:
  bool StartProgram(const SuiteBuild& build);  // the shared part of InitInstance
  // The last step of InitInstance: the files of the command line, the update check, the welcome box. An automated start
  // is not greeted, and begins a new document when it names none. False when the user gives up after a file that could
  // not be opened.
  bool StartupDocuments(bool automated);
  virtual std::vector<std::string> GetFilesToOpen() const;  // the words of the command line that are no options
  virtual void RemoveFromProject(const std::string& /*path*/) {}
  virtual void OnAppAbout();

 private:
  VersionChecker* versionChecker_ = nullptr;
};
