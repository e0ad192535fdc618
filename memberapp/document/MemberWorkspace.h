#pragma once
// The data that Membrix shares between all its documents, with or without windows: the settings from the profile, the
// default members and the floor library. Starting the workspace also loads the materials catalogue.
#include <functional>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "common/materials/DatabaseList.h"
#include "common/settings/ViewOptions.h"
#include "common/settings/WSSettings.h"
#include "member/model/joist/FloorLibrary.h"
#include "memberapp/document/DefaultMembers.h"
#include "memberapp/document/MemberContent.h"

class MErrorArray;
class OXRApp;

// Changes some settings in the profile. All others keep their stored values.
void UpdateProfile(Profile& profile, const std::function<void(WSSettings&)>& change);

class MemberWorkspace {
 public:
  // Call this after OXRApp::InitInstance. The application has to exist longer than the workspace. Returns null if the
  // program can't start, after telling the user why.
  static std::unique_ptr<MemberWorkspace> Start(OXRApp& app);

  WSSettings settings;  // settings for new documents
  ConceptViewOptions viewOptions;
  WDefaultMembers defaultMembers;

  // Returns false, and tells the user, if there is no material for this kind of member.
  static bool CheckDatabase(DocumentKind kind);
  MemberContent MakeNewContent(DocumentKind kind) const { return MemberContent(kind, settings, defaultMembers); }
  // Returns a path for a document that has none yet: "Untitled.qzb" in the data folder, then "Untitled 2.qzb" and so
  // on. If another running program uses the data folder for such documents, the path is in a folder inside it.
  std::string GetUntitledPath(DocumentKind kind, int number = 1) const;

  // The state of the materials when they were read, and now. Tabwright or another user may have changed them meanwhile.
  const MaterialStamps& GetMaterialsRead() const { return materialsRead_; }
  MaterialStamps GetMaterialsNow() const;
  void ReloadMaterials();  // only while no document is open: members refer to the catalogue

  // Removes notices about materials from older databases if the user has already seen them since the program started.
  // Every design with such a material reports them again.
  void DropToldNotices(MErrorArray& log);

  // Gives new members the temperature, fire rating and sustained live load of the changed settings.
  void RefreshDefaultMembers();
  void LoadDefaultMembers();
  void ResetSettings();  // restores the initial settings; the profile doesn't change

  // The following functions throw a SuiteError if a file can't be written.
  void SaveSettings() const;
  // Changes the settings for new documents, also after a restart.
  void SaveAsDefault(const std::function<void(WSSettings&)>& change);
  void SavePercentLive(float share);  // stores the sustained part of the live load for new members
  void SaveViewOptions() const;
  // Call LoadDefaultMembers before you change and save them: another window may have saved other loads.
  void SaveDefaultMembers() const;
  void SaveFloorLibrary();  // does nothing if no library was loaded

 private:
  MemberWorkspace(OXRApp& app, MaterialStamps materials);
  void LoadFloorLibrary();

  OXRApp& app_;
  std::optional<FloorLibrary> floorLibrary_;
  MaterialStamps materialsRead_;
  std::set<int> toldNotices_;  // text numbers of the notices that the user has seen
  // The edition of ASCE 7 in the settings for new documents when the default members were last refreshed. If it
  // changes, the user is told to check the default snow loads.
  int snowEdition_ = -1;
};
