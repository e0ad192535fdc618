#pragma once
// The records of member data files as each version stored them, and what makes records of today of them.
#include <cstdint>
#include <span>
#include <vector>

using RecordBytes = std::vector<uint8_t>;

// The first seven are the lists of a file, in their order.
enum class StoredRecord { Gridline, Elevation, Group, Beam, Vertical, JoistArea, Load, Globals };
inline constexpr int StoredListCount = 7;

struct StoredForm {
  int version = 0;
  bool firstVersion = false;  // a ".qz" file
  bool isConcept = false;
  bool imperialDisplay = false;  // of the program that wrote it
};

size_t GetStoredSize(StoredRecord record, const StoredForm& form);
// In today's layout, codes and stored units.
RecordBytes UpgradeRecord(StoredRecord record, const StoredForm& form, std::span<const uint8_t> stored);
// Canadian loads of version 1.0 had one, which is not taken over.
bool HasOldEccentricity(const StoredForm& form, std::span<const uint8_t> storedLoad);

int GetWord(std::span<const uint8_t> record, size_t place);  // 16 bits, unsigned
void SetWord(RecordBytes& record, size_t place, int value);
