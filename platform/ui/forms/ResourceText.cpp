#include "platform/ui/ResourceText.h"

#include <cctype>
#include <charconv>
#include <fstream>
#include <sstream>

#include "platform/core/Errors.h"
#include "platform/core/Text.h"

namespace {

bool IsNumber(const ResourceWord& word, int& number) {
  if (word.quoted || word.text.empty()) return false;
  const char* end = word.text.data() + word.text.size();
  auto [stop, error] = std::from_chars(word.text.data(), end, number);
  return error == std::errc() && stop == end;
}

class Parser {
 public:
  Parser(std::string_view text, std::string_view fileName) : text_(text), fileName_(fileName) {}

  std::vector<ResourceItem> Run() {
    std::vector<ResourceItem> roots;
    // The items that may contain the next line, outermost first, with their indents.
    struct Level {
      size_t indent;
      std::vector<ResourceItem>* items;
    };
    std::vector<Level> levels{{0, &roots}};
    for (std::string_view rest = text_; !rest.empty();) {
      ++line_;
      const size_t end = std::min(rest.find('\n'), rest.size());
      std::string_view line = rest.substr(0, end);
      rest.remove_prefix(std::min(end + 1, rest.size()));
      const size_t indent = line.find_first_not_of(' ');
      if (indent == line.npos) continue;
      std::vector<ResourceWord> words = Words(line.substr(indent));
      if (words.empty()) continue;
      while (levels.back().indent > indent) levels.pop_back();
      if (levels.back().indent < indent) {
        if (levels.back().items->empty()) Fail("nothing stands above this indented line");
        levels.push_back({indent, &levels.back().items->back().items});
      }
      levels.back().items->push_back(Item(std::move(words)));
    }
    return roots;
  }

 private:
  [[noreturn]] void Fail(const char* reason) const {
    throw SuiteError(Format("%s, line %d: %s", fileName_, line_, reason));
  }

  std::vector<ResourceWord> Words(std::string_view line) const {
    std::vector<ResourceWord> words;
    for (size_t i = 0; i < line.size();) {
      const char c = line[i];
      if (c == '#') break;
      if (c == '\t') Fail("a tab outside a text");
      if (c == ' ' || c == '\r') {
        ++i;
      } else if (c == '"') {
        words.push_back({Quoted(line, ++i), true});
      } else {
        const size_t end = std::min(line.find_first_of(" \r\"", i), line.size());
        words.push_back({std::string(line.substr(i, end - i)), false});
        i = end;
      }
    }
    return words;
  }

  // Reads a text after its opening quote. `i` is then after the closing one.
  std::string Quoted(std::string_view line, size_t& i) const {
    std::string text;
    for (; i < line.size() && line[i] != '"'; ++i) {
      if (line[i] != '\\' || i + 1 == line.size()) {
        text += line[i];
        continue;
      }
      switch (line[++i]) {
        case 'n': text += '\n'; break;
        case 't': text += '\t'; break;
        case '"': text += '"'; break;
        case '\\': text += '\\'; break;
        default: Fail("unknown character after \\");
      }
    }
    if (i == line.size()) Fail("a text without its closing quote");
    ++i;
    return text;
  }

  ResourceItem Item(std::vector<ResourceWord> words) const {
    if (words[0].quoted) Fail("a line begins with its kind, not with a text");
    ResourceItem item;
    item.line = line_;
    item.kind = std::move(words[0].text);
    size_t next = 1;
    if (next < words.size() && IsNumber(words[next], item.number)) ++next;
    if (next < words.size() && words[next].quoted) item.text = std::move(words[next++].text);
    item.options.assign(std::make_move_iterator(words.begin() + next), std::make_move_iterator(words.end()));
    return item;
  }

  std::string_view text_;
  std::string_view fileName_;
  int line_ = 0;
};

}  // namespace

bool ResourceItem::Has(std::string_view option) const {
  for (const ResourceWord& word : options)
    if (!word.quoted && word.text == option) return true;
  return false;
}

std::vector<int> ResourceItem::NumbersAfter(std::string_view option) const {
  std::vector<int> numbers;
  for (size_t i = 0; i < options.size(); ++i) {
    if (options[i].quoted || options[i].text != option) continue;
    for (int number; ++i < options.size() && IsNumber(options[i], number);) numbers.push_back(number);
    break;
  }
  return numbers;
}

int ResourceItem::NumberAfter(std::string_view option, int otherwise) const {
  const std::vector<int> numbers = NumbersAfter(option);
  return numbers.empty() ? otherwise : numbers[0];
}

std::vector<std::string> ResourceItem::TextsAfter(std::string_view option) const {
  std::vector<std::string> texts;
  for (size_t i = 0; i < options.size(); ++i) {
    if (options[i].quoted || options[i].text != option) continue;
    int number;
    while (++i < options.size() && (options[i].quoted || IsNumber(options[i], number)))
      if (options[i].quoted) texts.push_back(options[i].text);
    break;
  }
  return texts;
}

std::string ResourceItem::TextAfter(std::string_view option) const {
  std::vector<std::string> texts = TextsAfter(option);
  return texts.empty() ? std::string() : std::move(texts[0]);
}

std::vector<ResourceItem> ParseResourceText(std::string_view text, std::string_view fileName) {
  return Parser(text, fileName).Run();
}
