#pragma once
// The member that an input form edits, and the subjects into which the form is divided. It works without a window:
//   MemberInput input(content, application, selection);
//   EnterField(input, {.control = SpanForm::Slope, .text = "15"});
// A new subject needs a row in InputSubjects.cpp, its controls in the form, and a file with three
// functions. These describe the fields of the subject, apply an entry, and correct the values of the
// subject after a change elsewhere in the form.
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

// What the user has selected in the form, and entries that return if the user goes back to the former kind of member.
// It outlives the form, but files don't store it.
struct InputSelection {
  int span = -1;                        // selected span; -1: the last
  std::optional<std::string> spanText;  // length that the user has typed, but not yet added as a span
  std::bitset<MaxSupports> supports;    // selected supports by node; none: all
  // The selected line of the list "Applies to". This is stored in addition to `supports`, since
  // several lines may stand for the same supports.
  int supportsLine = 0;
  // Tapered joists: the right end is where the user last entered a depth, so the slope changes the left one.
  bool rightDepthIsNewer = false;
  // Tributary widths that the user typed for a beam's area loads, by load name. They are
  // kept while the member is a joist or a panel.
  std::map<std::string, float> typedWidths;
  // The spacing that the user entered for joists or studs. It is kept while the member is
  // a beam or a column. 0: the usual spacing.
  float enteredSpacing = 0;
  // True while axial loads have lost their automatic eccentricity, because the loaded face or the settings don't allow
  // one. The loads get it back when it is allowed again.
  bool eccentricityWaits = false;
  // The creep factor that the user typed. It is kept while a greater usual factor replaces it. 0: none.
  float typedCreep = 0;
  // Load sharing that the user chose, if it increases the strength less than the usual choice for the material, such as
  // no load sharing. It is kept when the material changes. Otherwise the new material gets its usual load sharing.
  std::optional<LoadSharing> sharing = {};
  // Pitched joists: index of the listed ridge position that the user chose, such as the middle. The ridge keeps this
  // position when spans change. -1: none was chosen.
  int ridgePosition = -1;
};

// What has changed. Usage also counts as a change of Material, Material as one of Grade, and Grade as one of Size.
enum class MemberChange {
  NewMember,  // nothing was entered yet; also counts as a change of Material
  Usage,
  Material,
  Grade,
  Size,
  Plies,
  Spans,
  Continuity,  // a beam has got a second span, or has only one left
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
  // Makes the input for a member without a document of its own, as in a building. Only the subjects of
  // product, service conditions and fire can use it.
  MemberInput(WMember& member, WSSavedSettings& settings, const WSSettings& application, InputSelection& selection);

  WMember& GetMember();
  const WMember& GetMember() const;
  // Returns the member whose values new members of the same usage start with, or null if `defaults` is null.
  const WMember* GetDefaultMember() const;

  // Says that the member has changed, and in what. Call this after changing the member: FollowChanges then
  // corrects all values that depend on the change.
  void Changed(MemberChange change);
  bool HasChanged(MemberChange change) const { return changes_[static_cast<size_t>(change)]; }
  // Adds a message for the user about an entry that was accepted.
  void Tell(std::string notice);
  std::string GetMessage() const;  // returns all messages in one text; empty if there are none

  MemberContent* const content = nullptr;
  WSSavedSettings& settings;  // settings of the document
  const WSSettings& application;
  InputSelection& selection;
  const WDefaultMembers* defaults = nullptr;
  bool isNewDocument = false;                          // true: the document has no file yet
  MaterialType previousMaterial = MaterialType::None;  // type of the material before a change
  std::shared_ptr<WMember> former;                     // the member before a change of its usage or material
  std::vector<std::string> notices;
  int nextControl = 0;  // control that gets the focus after the entry; 0: it stays

 private:
  WMember* member_ = nullptr;
  std::bitset<static_cast<size_t>(MemberChange::Count)> changes_;
};

using InputSubject = FormSubject<MemberInput>;

// Returns the subjects of the beam or column form. After a change, their values are corrected in this order.
std::span<const InputSubject> GetInputSubjects(const WMember& member);

Refusal ApplyEntry(MemberInput& input, const InputSubject& subject, const FieldEntry& entry);
// After a change that wasn't made through these subjects, corrects everything that depends on it, such as loads that
// are now beyond the end of the member. `input` says what has changed.
void FollowChanges(MemberInput& input);

// Describe all fields of the form, and apply an entry in one of them.
FieldStates DescribeFields(const MemberInput& input);
Refusal EnterField(MemberInput& input, const FieldEntry& entry);
