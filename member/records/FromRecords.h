#pragma once
// Members of the concept plan, made from the records in which it keeps them and the criteria of their design groups.
#include <functional>
#include <optional>
#include <span>

#include "member/model/wmember/WMember.h"
#include "member/records/DesignGroupRecord.h"

class MErrorArray;

DatabaseType MapUsageToDatabaseType(Usage usage);

// Records name species and grade by their number in the database file. The member has the material; it is left without
// what the catalogue lacks.
void SetWoodByNumber(WMember& member, const DesignGroupRecord& group);

// What stands below a member at one of its supports.
struct SupportingRecord {
  const DesignGroupRecord* group = nullptr;
  int bearingAtEnd = 0;  // of the supporting member
  float width = 0;       // of a beam, all its plies; 0 as long as no section is known
};
using FindSupportRecord = std::function<std::optional<SupportingRecord>(int support)>;

// How much a document keeps of what the plan's design found.
struct RecordOptions {
  bool foundSize = false;         // the section that was found, instead of the range to search
  bool namedLoads = false;        // number the loads
  bool keepsEccentricity = true;  // columns: loads that follow the column's size
  bool framingBurns = false;      // US: joists and studs have a fire design, as outside a plan
};

// Spans, supports and criteria; the member's kind must be that of the group. Materials that the catalogue lacks are
// logged. `loads`: the attached ones; without them the member keeps its own.
void SetFromRecord(WMember& member, const BEAM& record, const DesignGroupRecord& group,
                   const WGravityDesignSettings& gravity, const FindSupportRecord& findSupport,
                   std::optional<std::span<const LOAD>> loads, MErrorArray& log, const RecordOptions& options = {});

// What holds for all members of a building.
struct ProjectConditions {
  ServiceTemperature temperature = ServiceTemperature::UpTo100F;
  ImportanceCategory importance = ImportanceCategory::Normal;
  SustainedLiveSource liveStorage = SustainedLiveSource::StorageAndEquipment;
};
void SetFromProjectRecord(WMember& member, const ProjectConditions& project);

void SetFromSupportEntry(WSupportingMember& support, const WMember& supported, const SupportingRecord& below);
