#pragma once
// Makes members from the records of a concept mode plan and the criteria of their design groups.
#include <functional>
#include <optional>
#include <span>

#include "member/model/MaterialList.h"
#include "member/model/WLowerSupport.h"
#include "member/model/wmember/WMember.h"
#include "member/records/DesignGroupRecord.h"

class MErrorArray;

// Sets species and grade, which records store as numbers of the database file. The member must have its material
// already. If the catalogue lacks the species or grade, the member is left without it.
void SetWoodByNumber(WMember& member, const DesignGroupRecord& group);

// The member below one support of another member.
struct SupportingRecord {
  const DesignGroupRecord* group = nullptr;
  int bearingAtEnd = 0;  // 1 if the supporting member ends at this bearing
  // Width and depth of the supporting section, with all plies. 0: not known; then
  // the fixed sizes of its design group count.
  float width = 0, depth = 0;
  // Canada: if the supporting member is a beam, the size of the nearby member on which this beam rests. If a post
  // stands on the beam, a length or width of 0 means that the nearby member is at least as long or as wide as the post.
  std::optional<WLowerSupport> lower{};
  // Several beams may rest side by side on one column. `width` is then the part of the column below this beam, and this
  // is the whole width of the column. Columns and loads above bear on all these beams together. 0: the beam has the
  // column for itself.
  float loadLength = 0;
  // For a column on a beam: true if its depth d lies along the beam, false if its width b does.
  bool depthAlongBeam = false;
};
using FindSupportRecord = std::function<std::optional<SupportingRecord>(int support)>;

// Options of SetFromRecord, which makes a member from a record.
struct RecordOptions {
  bool foundSize = false;   // true: takes the section that the design found; false: the range to search
  bool namedLoads = false;  // true: the names of loads begin with a number, as in 1_Snow
  // Columns: what happens to axial loads whose eccentricity the program computes from the size of the column. True: the
  // program goes on computing it. False: the eccentricity in the record becomes a fixed value.
  bool keepsEccentricity = true;
  // US: true if joists and studs get the fire design in their record. False for members of a plan,
  // whose joists and studs have no fire design.
  bool framingBurns = false;
};

// Sets the spans, supports and criteria of a member, whose kind must be that of the group. Materials that the catalogue
// lacks are logged. `loads`: the loads that are attached to the record; if empty, the member keeps its own.
void SetFromRecord(WMember& member, const BEAM& record, const DesignGroupRecord& group,
                   const WGravityDesignSettings& gravity, const FindSupportRecord& findSupport,
                   std::optional<std::span<const LOAD>> loads, MErrorArray& log, const RecordOptions& options = {});

// Conditions that hold for all members of a building.
struct ProjectConditions {
  ServiceTemperature temperature = ServiceTemperature::UpTo100F;
  ImportanceCategory importance = ImportanceCategory::Normal;
  SustainedLiveSource liveStorage = SustainedLiveSource::StorageAndEquipment;
};
void SetFromProjectRecord(WMember& member, const ProjectConditions& project);

void SetFromSupportEntry(WSupportingMember& support, const WMember& supported, const SupportingRecord& below);
