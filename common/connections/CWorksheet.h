#pragma once
// One connection job: its members and what joins them. Bindero owns and stores it; a connection module only reads it.
// Lengths are millimetres and forces kilonewtons in both countries.
#include <cstdint>

#include "common/connections/CMember.h"

// How one member takes part in a connection.
struct ConnectionItem {
  static constexpr float UnknownOffset = -10000, ExtendedOffset = 10000;

  bool isMainMember = false;  // it supports the others and brings no load of its own
  bool offsetApplies = false;
  float offset = 0;  // of its top below that of the main member; negative above
  bool isSloped = false;
  float slopeAngle = 0;  // degrees
  int option3 = 0;       // stored only
};

class CConnection : public CObject {
  RUNTIME_CLASS_OF(CConnection)
  void Serialize(CArchive& archive) override;

  // `memberIndex` is the member's place in the worksheet. The result is its position in the connection.
  int AddMember(CMember* member, int memberIndex);
  int IndexOfMember(const CMember* member) const;  // -1 absent
  ConnectionItem* GetItem(int position);           // null outside the list
  const ConnectionItem* GetItem(int position) const;

  // These three run in step. The members belong to the worksheet.
  std::vector<CMember*> members;
  std::vector<ConnectionItem> items;
  std::vector<uint16_t> memberIndices;
  std::string text;
  int temperatureClass = 0;  // US: 0 up to 100 F, 1 up to 125 F, 2 up to 150 F
};

class CWorksheet : public CObject {
  RUNTIME_CLASS_OF(CWorksheet)
  void Serialize(CArchive& archive) override;

  // Each gives the index of what it has added.
  int AddMember(std::unique_ptr<CMember> member);
  template <class Kind>
  int Add() {  // Add<CBeam>()
    return AddMember(std::make_unique<Kind>());
  }
  int AddConnection();

  // Null outside the lists.
  CMember* GetMember(int index);
  const CMember* GetMember(int index) const;
  template <class Kind>
  const Kind* Get(int index) const {  // also null for a member of another kind
    return dynamic_cast<const Kind*>(GetMember(index));
  }
  CConnection* GetConnection(int index);
  const CConnection* GetConnection(int index) const;

  void SetDatabaseFolder(const std::string& folder);  // also of every member's material

  std::vector<std::unique_ptr<CMember>> members;
  std::vector<std::unique_ptr<CConnection>> connections;
  std::string databaseFolder;  // not stored
  std::string settingsPath;    // the profile of the program; not stored
};
