#pragma once
// The members with which new documents start, and the user's default loads, kept in Loads.qsz.
#include <array>
#include <memory>
#include <string>

#include "member/model/wmember/WMember.h"

struct WGravityDesignSettings;

// Built-up members, and joists and studs that stand close enough.
bool AllowsLoadSharing(const WMember& member);

class WDefaultMembers {
 public:
  enum class Set { General, Product };  // Product: of I-joists and structural composite lumber

  WDefaultMembers() { Reset(); }  // needs the materials catalogue
  void Reset();                   // the initial values, without loads
  // What all new members take from the settings. `percentLive`: the sustained share of the live load.
  void RefreshFromSettings(const WGravityDesignSettings& gravity, float percentLive);

  WMember* GetMember(Usage usage, Set set);  // null for a usage that has none
  const WMember* GetMember(Usage usage, Set set) const {
    return const_cast<WDefaultMembers*>(this)->GetMember(usage, set);
  }
  Set GetNewMemberSet() const { return newMemberSet_; }
  static Set GetLoadSet(const WMember& member);  // whose default loads are those of such a member

  // All but its loads returns to the defaults of its usage; a joist takes the usage that is asked for.
  void ApplyTo(WMember& member, Usage requestedUsage) const;
  // The member's loads become the default loads of members like it, unless one is too large for their file.
  bool TakeDefaultLoads(const WMember& member);
  bool HasSnowLoads() const;
  // So do its span increases for vibration.
  void TakeFloorOptions(const WMember& member);

  static std::string GetFilePath(const std::string& userDataFolder);  // empty without a folder
  void Load(const std::string& path);        // a missing or damaged file leaves the initial values
  void Save(const std::string& path) const;  // throws a FileError
  void Serialize(CArchive& archive);

 private:
  static constexpr size_t UsageCount = 9;
  void SetInitialValues();
  void ApplyEditionDefaults();
  void ApplyService(WMember& member) const;

  WMember general_;        // service conditions, treatment and fire of all
  WLoadArray spareLoads_;  // a list of the file that no member takes
  std::array<std::array<std::unique_ptr<WMember>, UsageCount>, 2> members_;  // by Set
  Set newMemberSet_ = Set::General;
};
