#pragma once
#include "common/app/OXRApp.h"
#include "platform/ui/App.h"

struct WGravityDesignSettings;

// A program of the suite with its windows: the start-up that all share, the commands that all answer, and what their
// own commands need of the open documents.
class OXRWinApp : public CWinApp, public OXRApp {
 public:
  enum Command { Welcome = 41015, UserGuide = 32862, UserGuideOfLayout = 40862, FrenchUserGuide = 32842 };

  explicit OXRWinApp(std::string name);

  virtual void ShowWelcome();
  // The settings that say which codes the program follows; null where it has none.
  virtual const WGravityDesignSettings* GetDesignSettings() const { return nullptr; }
  virtual std::string GetFileVersionText() const { return {}; }  // of the document that the about box tells about
  virtual bool IsProjectOpen() const { return false; }

  enum class DocumentState { None, Project, Documents };
  DocumentState GetDocumentState() const;
  bool CloseDocument(CDocument* document);  // false without one, or when the user stays with it
  std::vector<CDocument*> CollectDocuments() const;
  bool IsAnyDocumentModified() const;
  CDocument* FindDocumentByPath(const std::string& path) const;
  std::vector<std::string> CollectUntitledTitles() const;
  CDocument* FindUntitledDocument(const std::string& title) const;

 protected:
  bool StartProgram(const SuiteBuild& build);  // the shared part of InitInstance
  virtual void OnAppAbout();
};
