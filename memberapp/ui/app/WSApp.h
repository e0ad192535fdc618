#pragma once
#include <memory>
#include <optional>

#include "common/app/ui/OXRWinApp.h"
#include "common/materials/DatabaseList.h"
#include "common/settings/WSSettings.h"
#include "memberapp/files/ProjectFile.h"

class MemberWorkspace;
class WDefaultMembers;
class WSDocTemplate;
class WSDocument;
class WSMainFrame;
class WSMemberDoc;
struct ConceptViewOptions;
struct FileToOpen;
struct SettingsDraft;

// Membrix with its windows: start-up, the open documents, the project, and the settings of the profile.
class WSApp : public OXRWinApp {
 public:
  explicit WSApp(const SuiteBuild& build);
  ~WSApp() override;
  static WSApp& Get();

  WSMainFrame& GetMainFrame() const;
  MemberWorkspace& GetWorkspace() const { return *workspace_; }
  WDefaultMembers& GetDefaultMembers() const;
  // Reloads the materials if Tabwright has changed them. If documents are open, nothing is reloaded, since they still
  // refer to the old materials: the user is told so, once for each change.
  void FollowMaterials();
  // Updates the notices of all results if the materials have changed since the last call.
  void ShowChangeOfMaterials();
  void OnOutOfMemory();  // saves open documents in the data folder, and ends the program

  // --- Documents (WSAppDocuments.cpp) ---
  WSDocTemplate* FindTemplate(DocumentKind kind) const;  // null if the edition has no such documents
  std::vector<WSDocument*> GetDocuments(DocumentKind kind = DocumentKind::None) const;  // None: documents of all kinds
  WSDocument* GetActiveDocument() const;
  WSMemberDoc* GetCurrentMemberDocument() const;  // null: the active document is no beam or column
  void SetCurrentKind(DocumentKind kind) { currentKind_ = kind; }
  WSDocument* NewDocumentOfKind(DocumentKind kind);
  // Opens a document, a project, a file with results, a file of version 1.0, or an XML request.
  CDocument* OpenDocumentFile(const std::string& path) override;
  // Closes all documents of one kind, after asking the user about each one. Returns false if the user cancels. `made`:
  // a new document of this kind that stays open.
  bool CloseDocumentsOfKind(DocumentKind kind, const WSDocument* made = nullptr);
  void OnDocumentSaved(const std::string& path);
  void OnFileNew() override;
  void OnFileOpen() override;

  // --- The project (WSAppProject.cpp) ---
  ProjectFile& GetProject() { return project_; }
  bool IsProjectOpen() const override { return project_.IsOpen(); }
  void OpenProject(const std::string& path);
  // Opens a document that belongs to the project. For other kinds of files it shows a message and returns null.
  CDocument* OpenProjectMember(const std::string& path);
  // Closes the project and all documents, and asks whether to save them. Returns false if they stay open.
  bool SaveProjectIfModified(bool askClose);
  bool SaveAllDocuments();
  void ApplyProjectDescription();  // copies the project description to all open documents
  // Copies the project description to this document. Returns true if the document had another description.
  bool ApplyProjectDescription(WSDocument& document);

  // The project description that was last typed in the form of a beam. If no project is open, the next new document
  // begins with it. Closing a document clears it.
  std::optional<WLProjectSettings> typedProject;

  // --- Settings (WSAppSettings.cpp) ---
  WSSettings& GetSettings() const;
  WSSettings GetActiveSettings() const;  // settings of the active document, completed by those of the application
  void ApplyActiveSettings() const;      // shows numbers in the units of the active document from now on
  // Opens the settings dialog. `pages`: the pages that it shows, as bits of SettingsPage.
  void EditSettings(unsigned pages, int startPage = 0);

  ProgramId GetProgramId() const override { return ProgramId::Membrix; }
  int GetMainMenuId() const override;
  std::string GetIconPath() const override { return "membrix/icons/membrix.svg"; }
  const WGravityDesignSettings* GetDesignSettings() const override;
  std::string GetFileVersionText() const override;
  int GetUpdateCheckSetting() const override { return GetSettings().preferences.MuteVersionCheck; }
  void SetUpdateCheckSetting(int setting) override;

 protected:
  bool InitInstance() override;
  int ExitInstance() override;
  bool IsKnownOption(const std::string& word) const override;
  std::string GetUsage() const override;
  std::vector<std::string> GetFilesToOpen() const override;
  void RemoveFromProject(const std::string& path) override { project_.RemoveFile(path); }

 private:
  void AddDocumentCommands();
  void AddProjectCommands();
  void AddSettingsCommands();
  void AddHelpCommands();
  void AddTemplates();
  void TakeChosenOffice();
  void OnRunTabwright();

  std::vector<WSDocTemplate*> GetTemplates() const;
  CDocument* OpenClassifiedFile(const FileToOpen& file);
  WSDocument* ReadAgain(WSDocument& open);
  CDocument* OpenTransferFile(const std::string& path);
  CDocument* ConvertFirstVersionFile(const std::string& path);
  bool AskToAddToProject(const std::vector<std::string>& paths);

  void OnNewProject();
  void OnOpenProject();
  void OnSaveProjectAs();
  bool SaveProject(const std::string& path);
  Answer MakeRoomForProject(bool askClose);
  Answer AskAddOpenFiles();
  void AddOpenFilesToProject();
  void OpenProjectFiles();
  void AskForCopiedFiles();

  SettingsDraft DraftActiveSettings() const;
  void SaveAsDefault(const SettingsDraft& draft);
  void SaveDefaultView(const ConceptViewOptions& options, UNIT_SYSTEM units);
  void TakeSettings(const WSSettings& settings, WSDocument* target);
  void OnSaveSettingsAsDefault();
  void OnRestoreSuppliedSettings();

  SuiteBuild build_;
  ProjectFile project_;
  MaterialStamps toldMaterials_, shownMaterials_;  // the state of the materials at the last message, and in the notices
  std::unique_ptr<MemberWorkspace> workspace_;
  // The kind of the last active document. Before the first one, it is the kind with which the program starts.
  DocumentKind currentKind_ = DocumentKind::Beam;
};
