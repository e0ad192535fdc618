#pragma once
// The layouts of the records in member data files of each version, and their conversion to the current version.
#include <cstdint>
#include <span>
#include <vector>

using RecordBytes = std::vector<uint8_t>;

// The kinds of records in a member data file. The first seven are its lists, in this order.
enum class StoredRecord { Gridline, Elevation, Group, Beam, Vertical, JoistArea, Load, Globals };
inline constexpr int StoredListCount = 7;

struct StoredForm {
  int version = 0;
  bool firstVersion = false;  // true: a file of version 1.0, whose extension is .qz
  bool isConcept = false;
  bool imperialDisplay = false;  // true: the program that wrote the file displayed inches and pounds
};

size_t GetStoredSize(StoredRecord record, const StoredForm& form);
// Returns the record with the current layout, codes and stored units.
RecordBytes UpgradeRecord(StoredRecord record, const StoredForm& form, std::span<const uint8_t> stored);
// True for Canadian loads of version 1.0 with an eccentricity, which isn't converted.
bool HasOldEccentricity(const StoredForm& form, std::span<const uint8_t> storedLoad);

int GetWord(std::span<const uint8_t> record, size_t place);  // reads an unsigned number of 16 bits
void SetWord(RecordBytes& record, size_t place, int value);
