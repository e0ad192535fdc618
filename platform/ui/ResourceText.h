#pragma once
// The text format in which a program keeps its forms, commands, menus and toolbars.
//
//   # a comment
//   form 101 "About Tabwright"
//     row
//       button 1 "OK" default
//
// Each line is an item: its kind, its number, its text, then its options. Items that belong to another one are on the
// lines below it, and are indented further. Texts are in double quotes, with \n, \t, \" and \\.
#include <string>
#include <string_view>
#include <vector>

struct ResourceWord {
  std::string text;
  bool quoted = false;
};

struct ResourceItem {
  static constexpr int NoNumber = -1;

  std::string kind;
  int number = NoNumber;
  std::string text;
  std::vector<ResourceWord> options;
  std::vector<ResourceItem> items;
  int line = 0;

  bool Has(std::string_view option) const;
  // Return what follows an option, as in: `width 12`, `unit 220 "mm"`, `entries "Standard" "Custom"`.
  int NumberAfter(std::string_view option, int otherwise = NoNumber) const;
  std::string TextAfter(std::string_view option) const;
  std::vector<std::string> TextsAfter(std::string_view option) const;
  std::vector<int> NumbersAfter(std::string_view option) const;
};

// Throws SuiteError with the file and the line if the text doesn't have this format.
std::vector<ResourceItem> ParseResourceText(std::string_view text, std::string_view fileName);
