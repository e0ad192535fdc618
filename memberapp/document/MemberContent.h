#pragma once
// The content of a beam or column document, independent of any window.
#include <array>
#include <memory>
#include <string>

#include "common/documents/ResultFiles.h"
#include "common/settings/WSSettings.h"
#include "member/model/WSupportingMember.h"

class WDefaultMembers;

// Says what has changed when a document notifies its views.
namespace MemberHint {
enum : int {
  Everything = 0,
  Redraw = 4,  // only the picture has to be drawn again
  MemberChanged = 6,
  LoadsChanged = 11,
  Designed = 13,
  SectionChosen = 19,  // the user chose one of the suggested sections
  SettingsChanged = 21,
  MemberReplaced = 23,  // the member was replaced by one from a concept
  DetailsChanged = 27,
  ShowLoads = 28,
  ShowOpenings = 29,
  Transferred = 30,  // the member was read from an XML file
  PlanChanged = 31,  // the plan of the member's building; the member itself is unchanged
};
}

std::string MakeDocumentGuid();

class MemberContent {
 public:
  // Makes a new document of kind Beam or Column. Only the material is chosen, and a beam has no span yet.
  explicit MemberContent(DocumentKind kind, const WSSettings& application = {});
  MemberContent(DocumentKind kind, const WSSettings& application, const WDefaultMembers& defaults);
  MemberContent(const MemberContent& other);
  // Copies the other content. References that GetMember has returned stay valid if both contents are of the same kind.
  MemberContent& operator=(const MemberContent& other);

  DocumentKind GetDocumentKind() const { return kind_; }
  bool IsColumnDocument() const { return kind_ == DocumentKind::Column; }

  // Returns the current member, on which all forms, commands and designs work.
  WMember& GetMember() { return *members_[repetitive_]; }
  const WMember& GetMember() const { return *members_[repetitive_]; }
  // A document has two members, so that the user can change the type of member and back without losing input. The
  // single one is the beam or column, and is also used for panels. The repetitive one is the joist or wall stud.
  WMember& GetSingleMember() { return *members_[0]; }
  const WMember& GetSingleMember() const { return *members_[0]; }
  WMember& GetRepetitiveMember() { return *members_[1]; }
  const WMember& GetRepetitiveMember() const { return *members_[1]; }
  // Make one of the two members current. The members themselves don't change.
  void SelectMemberByKind(MemberKind kind);
  void SelectMemberByUsage(Usage usage);

  WSSavedSettings settings;
  WSupportingMember supportingMember;          // the support that the user described last in the input form
  WSupportingMember transferSupportingMember;  // describes all supports of the member in files of older versions
  std::string savedByVersion;                  // program version; empty before the first save

  const std::string& GetDocumentGuid() const { return guid_; }

  // Returns the load that is selected in the load input and highlighted in the picture, or null. Files don't store it.
  WLoad* GetSelectedLoad();
  const WLoad* GetSelectedLoad() const { return const_cast<MemberContent*>(this)->GetSelectedLoad(); }
  void SelectLoad(const WLoad* load) { selectedLoad_ = load; }

  // The share of its own weight that bends the member. It is below 1 only for a joist that was taken
  // from the sloped roof of a building, and that wind lifts: only the component of the weight
  // perpendicular to the roof acts against the wind.
  float ownWeightPart = 1;

  // The version of the file format. The values below describe the file that was read. The code that opens a document
  // has to read them, and then for instance add the floor to the library.
  static constexpr int CurrentFileVersion = 9;
  int fileVersion = CurrentFileVersion;
  bool loadedFromFile = false;
  bool hasFloor = false;  // the file contains a floor for the joist, which has to be added to the library
  // True: the wind loads are from before ASCE 7-10, and may have to be increased to strength level.
  bool windConversionPending = false;

  // Reads or writes the document. Throws an ArchiveError if a file is too short, damaged or of
  // another kind. The content is incomplete then.
  void Serialize(CArchive& archive);

 private:
  void SerializeClasses(CArchive& archive) const;
  void SerializeMember(CArchive& archive);
  void ConvertOldSettings(const CArchive& archive);

  DocumentKind kind_;
  std::array<std::unique_ptr<WMember>, 2> members_;
  bool repetitive_ = false;
  std::string guid_;
  // May point to a load that was deleted, so it is only compared with the addresses of present loads.
  const WLoad* selectedLoad_ = nullptr;
};
