#pragma once
// What a beam or a column document holds, without any window.
#include <array>
#include <memory>
#include <string>

#include "common/documents/ResultFiles.h"
#include "common/settings/WSSettings.h"
#include "member/model/WSupportingMember.h"

class WDefaultMembers;

// What a document tells its views.
namespace MemberHint {
enum : int {
  Everything = 0,
  Redraw = 4,  // the picture alone
  MemberChanged = 6,
  LoadsChanged = 11,
  Designed = 13,
  SectionChosen = 19,  // among those that a design suggested
  SettingsChanged = 21,
  MemberReplaced = 23,  // by one from a concept
  DetailsChanged = 27,
  ShowLoads = 28,
  ShowOpenings = 29,
  Transferred = 30,  // the member was read from an XML file
  PlanChanged = 31,  // from which the member was taken, and which is itself as it was
};
}

std::string MakeDocumentGuid();

class MemberContent {
 public:
  // A new document of kind Beam or Column: nothing but the material is chosen, and a beam has no span.
  explicit MemberContent(DocumentKind kind, const WSSettings& application = {});
  MemberContent(DocumentKind kind, const WSSettings& application, const WDefaultMembers& defaults);
  MemberContent(const MemberContent& other);
  MemberContent& operator=(const MemberContent& other);  // of one kind: references to the members stay valid

  DocumentKind GetDocumentKind() const { return kind_; }
  bool IsColumnDocument() const { return kind_ == DocumentKind::Column; }

  // The member that every form, command and design works on.
  WMember& GetMember() { return *members_[repetitive_]; }
  const WMember& GetMember() const { return *members_[repetitive_]; }
  // A document holds two, so that a change of the type and back loses nothing: the beam or column, which also serves
  // as panel, and the joist or wall stud.
  WMember& GetSingleMember() { return *members_[0]; }
  const WMember& GetSingleMember() const { return *members_[0]; }
  WMember& GetRepetitiveMember() { return *members_[1]; }
  const WMember& GetRepetitiveMember() const { return *members_[1]; }
  // Each makes one of the two current and changes neither.
  void SelectMemberByKind(MemberKind kind);
  void SelectMemberByUsage(Usage usage);

  WSSavedSettings settings;
  WSupportingMember supportingMember;          // what the support inputs last showed
  WSupportingMember transferSupportingMember;  // of files whose member has no supports of its own
  std::string savedByVersion;                  // of the program that last saved the file; empty before

  const std::string& GetDocumentGuid() const { return guid_; }

  // The load that the load input has selected and the picture stresses; null for none. Not stored.
  WLoad* GetSelectedLoad();
  const WLoad* GetSelectedLoad() const { return const_cast<MemberContent*>(this)->GetSelectedLoad(); }
  void SelectLoad(const WLoad* load) { selectedLoad_ = load; }

  // The part of its own weight that bends a joist of a building: see LeaningCase.
  float ownWeightPart = 1;

  // What reading found; whoever opens the document acts on it.
  static constexpr int CurrentFileVersion = 9;
  int fileVersion = CurrentFileVersion;
  bool loadedFromFile = false;
  bool hasFloor = false;               // its joist's own, which has to enter the library
  bool windConversionPending = false;  // wind loads may be those of ASCE 7-05

  // A short, damaged or foreign file throws an ArchiveError and leaves the content half read.
  void Serialize(CArchive& archive);

 private:
  void SerializeClasses(CArchive& archive) const;
  void SerializeMember(CArchive& archive);
  void ConvertOldSettings(const CArchive& archive);

  DocumentKind kind_;
  std::array<std::unique_ptr<WMember>, 2> members_;
  bool repetitive_ = false;
  std::string guid_;
  const WLoad* selectedLoad_ = nullptr;  // only compared: it may be gone
};
