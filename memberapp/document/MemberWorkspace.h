#pragma once
// What Membrix holds for all its documents, with windows or without: the settings of the profile, the default members
// and the floor library. Starting it loads the materials catalogue.
#include <functional>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "common/settings/ViewOptions.h"
#include "common/settings/WSSettings.h"
#include "member/model/joist/FloorLibrary.h"
#include "memberapp/document/DefaultMembers.h"
#include "memberapp/document/MemberContent.h"
#include "platform/core/File.h"

class MErrorArray;
class OXRApp;

// Changes some of what the profile holds, and leaves the rest as it is there.
void UpdateProfile(Profile& profile, const std::function<void(WSSettings&)>& change);

class MemberWorkspace {
 public:
  // After OXRApp::InitInstance; the application must outlive the workspace. Null ends the program: the user has been
  // told why.
  static std::unique_ptr<MemberWorkspace> Start(OXRApp& app);

  WSSettings settings;  // with which new documents start
  ConceptViewOptions viewOptions;
  WDefaultMembers defaultMembers;

  // Message 38 where no material is listed for that kind of member.
  static bool CheckDatabase(DocumentKind kind);
  MemberContent MakeNewContent(DocumentKind kind) const { return MemberContent(kind, settings, defaultMembers); }
  // Stands for the path of a document that has none: "Untitled.qzb" in the data folder, or below it beside other
  // programs; "Untitled 2.qzb" is the second one of this program.
  std::string GetUntitledPath(DocumentKind kind, int number = 1) const;

  // The list of databases or one of them has changed since they were read: by Tabwright, say.
  bool HaveMaterialsChanged() const { return StampMaterials() != materialStamps_; }
  void ReloadMaterials();  // only while no document is open: members point into the catalogue

  // Removes what the user has been told since the program started of materials from older databases: each design with
  // such a material reports it again.
  void DropToldNotices(MErrorArray& log);

  void RefreshDefaultMembers();  // after the settings have changed
  void ResetSettings();          // to those that came with the program; the profile stays as it is

  // Each throws a SuiteError when its file cannot be written.
  void SaveSettings() const;
  void SaveAsDefault(const std::function<void(WSSettings&)>& change);  // of new documents, also after a restart
  void SavePercentLive(float share);                                   // of the live load that is sustained
  void SaveViewOptions() const;
  void SaveDefaultMembers() const;
  void SaveFloorLibrary();  // nothing where none was loaded

 private:
  explicit MemberWorkspace(OXRApp& app);
  void LoadFloorLibrary();
  void LoadDefaultMembers();
  // The name of each listed material, and the state of its file.
  using MaterialStamps = std::vector<std::pair<std::string, FileStamp>>;
  MaterialStamps StampMaterials() const;

  OXRApp& app_;
  std::optional<FloorLibrary> floorLibrary_;
  MaterialStamps materialStamps_;
  std::set<int> toldNotices_;  // numbers of their texts
  int snowEdition_ = -1;       // of ASCE 7, that new documents had when the default members were last refreshed
};
