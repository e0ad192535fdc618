#pragma once
// The data of one connection: its members, and how they are joined. Bindero owns and stores the worksheet; connection
// modules only read it. Lengths are in millimetres and forces in kilonewtons, in both countries.
#include <cstdint>

#include "common/connections/CMember.h"

// The role of one member in a connection.
struct ConnectionItem {
  static constexpr float UnknownOffset = -10000, ExtendedOffset = 10000;

  bool isMainMember = false;  // supports the other members, and has no load of its own
  bool offsetApplies = false;
  // Distance from the top of the main member down to the top of this member; negative: this member is higher.
  float offset = 0;
  bool isSloped = false;
  float slopeAngle = 0;  // degrees
  int option3 = 0;       // unused, but kept in files
};

class CConnection : public CObject {
  RUNTIME_CLASS_OF(CConnection)
  void Serialize(CArchive& archive) override;

  // `memberIndex`: index of the member in the worksheet. Returns the position of the member in the connection.
  int AddMember(CMember* member, int memberIndex);
  int IndexOfMember(const CMember* member) const;  // -1: not in this connection
  ConnectionItem* GetItem(int position);           // null for an invalid position
  const ConnectionItem* GetItem(int position) const;

  // By position in the connection: the members, their roles, and their indices in the
  // worksheet. The worksheet owns the members.
  std::vector<CMember*> members;
  std::vector<ConnectionItem> items;
  std::vector<uint16_t> memberIndices;
  std::string text;
  int temperatureClass = 0;  // US: 0: up to 100 F, 1: up to 125 F, 2: up to 150 F
};

class CWorksheet : public CObject {
  RUNTIME_CLASS_OF(CWorksheet)
  void Serialize(CArchive& archive) override;

  // These functions return the index of the new object.
  int AddMember(std::unique_ptr<CMember> member);
  template <class Kind>
  int Add() {  // adds a new member of this kind, as in Add<CBeam>()
    return AddMember(std::make_unique<Kind>());
  }
  int AddConnection();

  // These functions return null for an invalid index.
  CMember* GetMember(int index);
  const CMember* GetMember(int index) const;
  template <class Kind>
  const Kind* Get(int index) const {  // returns the member if it is of this kind, otherwise null
    return dynamic_cast<const Kind*>(GetMember(index));
  }
  CConnection* GetConnection(int index);
  const CConnection* GetConnection(int index) const;

  void SetDatabaseFolder(const std::string& folder);  // sets the folder here and in the materials of all members

  std::vector<std::unique_ptr<CMember>> members;
  std::vector<std::unique_ptr<CConnection>> connections;
  std::string databaseFolder;  // not stored
  std::string settingsPath;    // the program's profile; not stored
};
