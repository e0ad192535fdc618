#pragma once
// What the input forms of a member work on, and the subjects into which they are divided. No window is needed:
//
//   MemberInput input(content, application, selection);
//   EnterField(input, {.control = SpanForm::Slope, .text = "15"});
//
// A new subject is a file with its three functions, a row in InputSubjects.cpp and its controls in the form.
#include <bitset>
#include <map>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "common/text/FormSubject.h"
#include "member/results/MemberCodes.h"

class MemberContent;
class WDefaultMembers;
class WMember;
struct WSSavedSettings;
struct WSSettings;

// What the user looks at. It outlives the form and is not stored.
struct InputSelection {
  int span = -1;                             // none: the last
  std::optional<std::string> spanText;       // typed, and not added yet
  std::bitset<MaxSupports> supports;         // by node; none: all
  int supportsLine = 0;                      // of "Applies to", where several lines pick these
  bool rightDepthIsNewer = false;            // tapered joists: the other end follows the slope
  std::map<std::string, float> typedWidths;  // of a beam's area loads, by name, while it is a joist or a panel
  float enteredSpacing = 0;        // of joists or studs, also while it is a beam or a column; 0: the usual one
  bool eccentricityWaits = false;  // that of a column's axial loads was automatic, which face and settings now rule out
  float typedCreep = 0;  // a factor that was typed, and gives way to a greater one while the service is wet; 0 none
  std::optional<LoadSharing> sharing = {};  // less than usual, as the user has chosen
  int ridgePosition = -1;  // pitched joists: the listed place that the ridge keeps when the spans change
};

// Usage, Material and Grade each bring the next with them.
enum class MemberChange {
  NewMember,  // nothing was entered yet; brings Material
  Usage,
  Material,
  Grade,
  Size,
  Plies,
  Spans,
  Continuity,  // from one span to two, or back
  Slope,
  Spacing,
  Supports,
  Loads,
  Settings,
  Count
};

class MemberInput {
 public:
  MemberInput(MemberContent& content, const WSSettings& application, InputSelection& selection);
  // A member without a document of its own, as in a building: for the subjects of product, service and fire.
  MemberInput(WMember& member, WSSavedSettings& settings, const WSSettings& application, InputSelection& selection);

  WMember& GetMember();
  const WMember& GetMember() const;
  // From which a member of this usage starts; null without `defaults`.
  const WMember* GetDefaultMember() const;

  // Said by whoever changes the member, so that all subjects can follow.
  void Changed(MemberChange change);
  bool HasChanged(MemberChange change) const { return changes_[static_cast<size_t>(change)]; }
  // For the user, about an entry that was taken.
  void Tell(std::string notice);
  std::string GetMessage() const;  // all of them in one; empty without any

  MemberContent* const content = nullptr;
  WSSavedSettings& settings;  // the document's
  const WSSettings& application;
  InputSelection& selection;
  const WDefaultMembers* defaults = nullptr;
  bool isNewDocument = false;                          // it has no file yet
  MaterialType previousMaterial = MaterialType::None;  // before a change of the material
  std::shared_ptr<WMember> former;                     // before a change of the usage or the material
  std::vector<std::string> notices;
  int nextControl = 0;  // in which the user goes on after the entry; 0: where he is

 private:
  WMember* member_ = nullptr;
  std::bitset<static_cast<size_t>(MemberChange::Count)> changes_;
};

using InputSubject = FormSubject<MemberInput>;

// The subjects of the beam or the column form, in the order in which they follow a change.
std::span<const InputSubject> GetInputSubjects(const WMember& member);

Refusal ApplyEntry(MemberInput& input, const InputSubject& subject, const FieldEntry& entry);
// After a change that was made elsewhere and is marked in `input`.
void FollowChanges(MemberInput& input);

// The whole form.
FieldStates DescribeFields(const MemberInput& input);
Refusal EnterField(MemberInput& input, const FieldEntry& entry);
