#pragma once
#include <memory>
#include <optional>

#include "common/app/ui/OXRWinApp.h"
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
  // Takes up what Tabwright has changed. Open documents keep the materials they have: the user is told so, once.
  void FollowMaterials();
  void OnOutOfMemory();  // saves what is open in the data folder, and ends the program

  // --- Documents (WSAppDocuments.cpp) ---
  WSDocTemplate* FindTemplate(DocumentKind kind) const;  // null for a kind that the edition lacks
  std::vector<WSDocument*> GetDocuments(DocumentKind kind = DocumentKind::None) const;  // None: of all kinds
  WSDocument* GetActiveDocument() const;
  WSMemberDoc* GetCurrentMemberDocument() const;  // the active one, where it is a beam or a column
  void SetCurrentKind(DocumentKind kind) { currentKind_ = kind; }
  WSDocument* NewDocumentOfKind(DocumentKind kind);
  // A document, a project, a file of results, of version 1.0, or of the XML exchange.
  CDocument* OpenDocumentFile(const std::string& path) override;
  // Asks for each; false when the user keeps one. `made`: the new document that comes in their place.
  bool CloseDocumentsOfKind(DocumentKind kind, const WSDocument* made = nullptr);
  void OnDocumentSaved(const std::string& path);
  void OnFileNew() override;
  void OnFileOpen() override;

  // --- The project (WSAppProject.cpp) ---
  ProjectFile& GetProject() { return project_; }
  bool IsProjectOpen() const override { return project_.IsOpen(); }
  void OpenProject(const std::string& path);
  CDocument* OpenProjectMember(const std::string& path);  // nothing but a document
  // Closes the project and all documents, and asks whether to save them. False when they stay open.
  bool SaveProjectIfModified(bool askClose);
  bool SaveAllDocuments();
  void ApplyProjectDescription();                      // to all open documents
  bool ApplyProjectDescription(WSDocument& document);  // true when it had another one

  // The project's lines, as they were typed last into the form of a beam. While no project is open the next new
  // document begins with them; once a document has been closed, there are none.
  std::optional<WLProjectSettings> typedProject;

  // --- Settings (WSAppSettings.cpp) ---
  // Where a document has its own, these are the ones that a new document starts with.
  WSSettings& GetSettings() const;
  WSSettings GetActiveSettings() const;                  // joined with the active document's
  void ApplyActiveSettings() const;                      // numbers are read and written in their units from now on
  void EditSettings(unsigned pages, int startPage = 0);  // bits of SettingsPage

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
  bool toldOfOldMaterials_ = false;
  std::unique_ptr<MemberWorkspace> workspace_;
  DocumentKind currentKind_ = DocumentKind::Beam;  // of the document last worked on, or of the preferences
};
