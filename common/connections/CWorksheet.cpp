#include "common/connections/CWorksheet.h"

#include <algorithm>

#include "common/connections/ConnectionArchive.h"

RUNTIME_CLASS_IMPLEMENT(CConnection, CObject, 1);
RUNTIME_CLASS_IMPLEMENT(CWorksheet, CObject, 1);

namespace {

template <class List>
bool HasIndex(const List& list, int index) {
  return index >= 0 && index < std::ssize(list);
}

void ArchiveItem(CArchive& archive, ConnectionItem& item) {
  archive.As<uint8_t>(item.isMainMember);
  archive.As<uint8_t>(item.isSloped);
  archive.As<uint8_t>(item.offsetApplies);
  ArchiveFinite(archive, item.slopeAngle);
  ArchiveFinite(archive, item.offset);
  archive.As<uint8_t>(item.option3);
}

}  // namespace

void CConnection::Serialize(CArchive& archive) {
  archive& memberIndices& text;
  archive.As<uint16_t>(temperatureClass);
  items.resize(memberIndices.size());
  for (ConnectionItem& item : items) ArchiveItem(archive, item);
}

int CConnection::AddMember(CMember* member, int memberIndex) {
  items.emplace_back();
  memberIndices.push_back(static_cast<uint16_t>(memberIndex));
  members.push_back(member);
  return static_cast<int>(members.size()) - 1;
}

int CConnection::IndexOfMember(const CMember* member) const {
  const auto found = std::find(members.begin(), members.end(), member);
  return found == members.end() ? -1 : static_cast<int>(found - members.begin());
}

ConnectionItem* CConnection::GetItem(int position) {
  return HasIndex(items, position) ? &items[position] : nullptr;
}

const ConnectionItem* CConnection::GetItem(int position) const {
  return HasIndex(items, position) ? &items[position] : nullptr;
}

void CWorksheet::Serialize(CArchive& archive) {
  if (archive.IsLoading()) connections.clear();
  ArchiveOwnedObjects(archive, members);
  ArchiveOwnedObjects(archive, connections);
  if (archive.IsStoring()) return;

  SetDatabaseFolder(databaseFolder);
  for (auto& connection : connections) {
    for (int index : connection->memberIndices) {
      CMember* member = GetMember(index);
      if (!member)
        throw ArchiveError(ArchiveError::Cause::BadIndex,
                           "The file is damaged: a connection refers to a missing member.");
      connection->members.push_back(member);
    }
  }
}

int CWorksheet::AddMember(std::unique_ptr<CMember> member) {
  member->material.databaseFolder = databaseFolder;
  members.push_back(std::move(member));
  return static_cast<int>(members.size()) - 1;
}

int CWorksheet::AddConnection() {
  connections.push_back(std::make_unique<CConnection>());
  return static_cast<int>(connections.size()) - 1;
}

CMember* CWorksheet::GetMember(int index) {
  return HasIndex(members, index) ? members[index].get() : nullptr;
}

const CMember* CWorksheet::GetMember(int index) const {
  return HasIndex(members, index) ? members[index].get() : nullptr;
}

CConnection* CWorksheet::GetConnection(int index) {
  return HasIndex(connections, index) ? connections[index].get() : nullptr;
}

const CConnection* CWorksheet::GetConnection(int index) const {
  return HasIndex(connections, index) ? connections[index].get() : nullptr;
}

void CWorksheet::SetDatabaseFolder(const std::string& folder) {
  databaseFolder = folder;
  for (auto& member : members) member->material.databaseFolder = folder;
}
