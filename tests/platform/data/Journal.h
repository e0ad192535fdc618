#pragma once
// Writes the journal that SQLite leaves next to a database if a change is interrupted. The journal contains the
// database as it was before the change, and SQLite restores it from there.
#include <cstdint>
#include <string>
#include <vector>

#include "platform/core/File.h"

// Writes the journal for a database whose content was `before`. `shared`: a journal of several databases to which the
// new journal refers, or empty if there is none. SQLite deletes that file, too, when it restores the database.
inline void SaveJournal(const std::string& database, const std::vector<uint8_t>& before,
                        const std::string& shared = "") {
  constexpr uint8_t mark[] = {0xD9, 0xD5, 0x05, 0xF9, 0x20, 0xA1, 0x63, 0xD7};
  constexpr uint32_t sector = 512, start = 7, step = 200, lockedPlace = 0x40000000;
  const uint32_t page = before[16] << 8 | before[17], pages = static_cast<uint32_t>(before.size()) / page;
  std::vector<uint8_t> journal(std::begin(mark), std::end(mark));
  const auto add = [&](uint32_t value) {
    for (int shift = 24; shift >= 0; shift -= 8) journal.push_back(static_cast<uint8_t>(value >> shift));
  };
  for (const uint32_t value : {pages, start, pages, sector, page}) add(value);
  journal.resize(sector);
  for (uint32_t number = 0; number < pages; ++number) {
    const uint8_t* content = before.data() + size_t{number} * page;
    uint32_t sum = start;
    for (uint32_t at = page - step; at > 0 && at < page; at -= step) sum += content[at];
    add(number + 1);
    journal.insert(journal.end(), content, content + page);
    add(sum);
  }
  if (!shared.empty()) {
    uint32_t sum = 0;
    for (const char letter : shared) sum += static_cast<uint32_t>(letter);
    add(lockedPlace / page + 1);
    journal.insert(journal.end(), shared.begin(), shared.end());
    add(static_cast<uint32_t>(shared.size()));
    add(sum);
    journal.insert(journal.end(), std::begin(mark), std::end(mark));
  }
  SaveFile(database + "-journal", journal);
}
