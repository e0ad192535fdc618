#pragma once
// The members that new documents start with, and the user's default loads. They are stored in Loads.qsz.
#include <array>
#include <memory>
#include <string>

#include "member/model/wmember/WMember.h"

struct WGravityDesignSettings;

// True for built-up members, and for joists and studs whose spacing is small enough to share loads.
bool AllowsLoadSharing(const WMember& member);

class WDefaultMembers {
 public:
  enum class Set { General, Product };  // Product: for I-joists and structural composite lumber

  WDefaultMembers() { Reset(); }  // the materials catalogue has to be loaded before
  void Reset();                   // restores the initial values, without loads
  // Copies the values that are the same for all new members from the settings: temperature and fire duration.
  // `percentLive`: percentage of the live load that is sustained, and so causes creep.
  void RefreshFromSettings(const WGravityDesignSettings& gravity, float percentLive);

  WMember* GetMember(Usage usage, Set set);  // null if this usage has no default member
  const WMember* GetMember(Usage usage, Set set) const {
    return const_cast<WDefaultMembers*>(this)->GetMember(usage, set);
  }
  Set GetNewMemberSet() const { return newMemberSet_; }
  static Set GetLoadSet(const WMember& member);  // returns the set with the default loads for this member

  // Gives a member the defaults that the user has stored for members of its usage, except for the loads.
  // `requestedUsage`: makes a floor joist of a roof joist or the reverse; other members keep their usage.
  void ApplyTo(WMember& member, Usage requestedUsage) const;
  // Makes the loads of a member the default loads for new members of the same usage. I-joists have default loads of
  // their own. Returns false if a load is too large to be stored.
  bool TakeDefaultLoads(const WMember& member);
  bool HasSnowLoads() const;
  // Makes the floor options of a member the defaults for floor joists. This includes an option for floors of panels:
  // whether partitions and other non-structural elements stiffen the floor, so that vibration permits longer spans.
  void TakeFloorOptions(const WMember& member);

  // Returns the path of the file with the default members and loads in the user's data folder. Returns nothing if the
  // program has no such folder.
  static std::string GetFilePath(const std::string& userDataFolder);
  void Load(const std::string& path);        // keeps the initial values if the file is missing or damaged
  void Save(const std::string& path) const;  // throws a FileError
  void Serialize(CArchive& archive);

 private:
  static constexpr size_t UsageCount = 9;
  void SetInitialValues();
  void ApplyEditionDefaults();
  void ApplyService(WMember& member) const;

  WMember general_;        // service conditions, treatment and fire design of all members
  WLoadArray spareLoads_;  // an unused list of loads in the file
  // The default members, by Set and Usage.
  std::array<std::array<std::unique_ptr<WMember>, UsageCount>, 2> members_;
  Set newMemberSet_ = Set::General;
};
