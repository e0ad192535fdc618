#include "layoutapp/report/RepeatedNotes.h"

#include <algorithm>
#include <array>
#include <cctype>
#include <utility>

#include "common/text/NameList.h"
#include "platform/core/Text.h"

namespace {

// True if the text explains a short word in a table: "v - shear force".
bool IsDefinition(std::string_view text) {
  constexpr size_t longest = 12;
  const size_t dash = text.find(" - ");
  return dash <= longest && text.substr(0, dash).find('.') == std::string_view::npos;
}

// True if the text ends in a shortened word of a table heading. The full stop after such a word doesn't end a sentence.
bool EndsInShortWord(std::string_view text) {
  constexpr std::array<std::string_view, 3> words{"Tens.", "Comp.", "Resp."};
  return std::ranges::any_of(words, [&](std::string_view word) { return text.ends_with(word); });
}

std::vector<std::string> SplitSentences(std::string_view text) {
  std::vector<std::string> sentences;
  size_t start = 0;
  for (size_t point = text.find(". "); point != std::string_view::npos; point = text.find(". ", point + 1)) {
    const std::string_view next = text.substr(point + 2);
    const bool begins = !next.empty() && (std::isupper(static_cast<unsigned char>(next[0])) || IsDefinition(next));
    if (!begins || EndsInShortWord(text.substr(start, point + 1 - start))) continue;
    sentences.emplace_back(text.substr(start, point + 1 - start));
    start = point + 2;
  }
  if (std::string last = Trim(text.substr(start)); !last.empty()) sentences.push_back(std::move(last));
  return sentences;
}

// Removes bold lines that have nothing left below them.
void DropEmptyAnnouncements(DocumentSection& section) {
  std::vector<ReportBlock>& blocks = section.blocks;
  const auto isBold = [](const ReportBlock& block) {
    const auto* text = std::get_if<ReportParagraph>(&block);
    return text && text->style == ReportParagraph::Style::Bold;
  };
  for (size_t i = blocks.size(); i-- > 0;)
    if (isBold(blocks[i]) && (i + 1 == blocks.size() || isBold(blocks[i + 1])))
      blocks.erase(blocks.begin() + static_cast<std::ptrdiff_t>(i));
}

// Joins explanations that follow each other into one paragraph.
void JoinNotes(DocumentSection& section) {
  std::vector<ReportBlock>& blocks = section.blocks;
  for (size_t i = blocks.size(); i-- > 1;) {
    const auto* note = std::get_if<ReportParagraph>(&blocks[i]);
    auto* before = std::get_if<ReportParagraph>(&blocks[i - 1]);
    const auto isNote = [](const ReportParagraph* each) {
      return each && each->style == ReportParagraph::Style::Note && !each->warning;
    };
    if (!isNote(note) || !isNote(before) || note->text.find('\n') != std::string::npos) continue;
    before->text += " " + note->text;
    blocks.erase(blocks.begin() + static_cast<std::ptrdiff_t>(i));
  }
}

}  // namespace

bool RepeatedNotes::WasTold(const std::string& note, const Place& place) {
  const auto [first, isNew] = notes_.try_emplace(note, place.part);
  if (isNew) return false;
  const std::string& part = first->second;
  if (part != place.part && std::ranges::find(where_, part) == where_.end()) where_.push_back(part);
  return true;
}

std::string RepeatedNotes::KeepNew(const std::string& legend, const Place& place) {
  const std::string start = "Legend: ";
  std::string kept;
  for (const std::string& line : Split(legend, '\n')) {
    const bool explains = line.starts_with(start);
    std::string left;
    for (const std::string& sentence : SplitSentences(explains ? line.substr(start.size()) : line))
      if (!WasTold(place.title + '\n' + sentence, place)) left += (left.empty() ? "" : " ") + sentence;
    if (!left.empty()) kept += (kept.empty() ? "" : "\n") + (explains ? start : "") + left;
  }
  return kept;
}

void RepeatedNotes::Drop(const std::string& title, const std::string& part, DocumentSection& section) {
  constexpr size_t longNote = 60;  // characters; shorter notes are repeated: that is faster to read than to look up
  const Place place{title, part};
  const size_t before = section.blocks.size();
  std::erase_if(section.blocks, [&](ReportBlock& block) {
    auto* note = std::get_if<ReportParagraph>(&block);
    if (!note || note->warning || note->text.size() < longNote) return false;
    if (note->style != ReportParagraph::Style::Note) return WasTold(note->text, place);
    note->text = KeepNew(note->text, place);
    return note->text.empty();
  });
  if (section.blocks.size() < before) DropEmptyAnnouncements(section);
  JoinNotes(section);
}

std::string RepeatedNotes::TellPlaces() {
  const std::string places = JoinInSentence(std::exchange(where_, {}));
  return places.empty() ? "" : "For notes that are not repeated below, see " + places + ".";
}
