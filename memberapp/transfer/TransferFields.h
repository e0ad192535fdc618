#pragma once
// The fields of one element of a transfer file: <Field name="Span Length" VALUE="12"/>. The same calls read or write
// them: Reading makes an object that reads, Writing one that writes. Numbers are in the display's unit system.
#include <map>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "common/units/UnitConversion.h"
#include "platform/data/Xml.h"

class MErrorArray;
struct QuantityField;
struct ValueRange;

// What is found while a request is read. A request with refusals isn't designed. The doubts are told to the user, and
// repeated in the answer.
struct TransferLog {
  MErrorArray& refusals;
  std::vector<std::string> doubts = {};
  // The fields that the program has looked for in the request, by the path of their element and their name. True: the
  // field has changed a value of the member. Fields of the request that are missing here had no effect, and the user is
  // told so.
  std::map<std::string, bool> read = {};
  bool isAnswer = false;  // true if the request is an answer of the program, which the caller may have changed
};

// Reasons for which a field is refused: the numbers of their texts in transfer.txt.
enum class TransferProblem : int {
  NoNumber = 7921,
  OutOfRange,
  UnknownWord,
  NotInCatalogue,
  Missing,
  TooManySpans,
  SpanCountDiffers,
  SupportCountDiffers,
  SupportNumber,
  OffMember,
  NotForThisMember,
  NotUniform,
  NoLength,
  NoPanelLength,
  StrayLoad,
  OtherNotches,
  GivenTwice,
  NoMovingLoad = 7781,
  SlopeDiffers = 7783,
  OldWindLoads,
  NotchAtFreeEnd = 7789,
  StraySupport = 7790,
  SplitRings = 7791,
  EditionDiffers = 7798,
  LoadSharingDiffers = 7799,
  TwoValues = 7800,
};

// Doubts about fields. The user is told of them, but the member is designed. Each value is the number of the text.
enum class TransferDoubt : int {
  VerySmall = 7793,
  NoEffect,
  NoExposedSide,
  NoFireDuration,
  NoNotchDepth,
};

struct NumberRange {
  double least, most;
  constexpr NumberRange(double least, double most) : least(least), most(most) {}
  // Makes the range from the limits of a form. The lower limit is the one that the form had in earlier versions, since
  // requests from that time are still accepted.
  NumberRange(const ValueRange& range);
};
inline constexpr NumberRange AnyNumber{-1e9, 1e9}, NotNegative{0, 1e9}, Positive{1e-6, 1e9};

// A word in the file, and the code for which it stands. If a code has several words, the first one is written.
struct TransferWord {
  template <class Code>
  constexpr TransferWord(const char* text, Code code) : text(text), code(static_cast<int>(code)) {}
  const char* text;
  int code;
};
using TransferWords = std::span<const TransferWord>;

// Formats a number without needless zeros. By default it has six significant digits,
// so that it is read back as the same value.
std::string FormatTransferNumber(double value, std::optional<int> decimals = {});

// Return the units of a request's lengths, for messages.
std::string GetShortUnitName();
std::string GetLongUnitName();

class TransferFields {
 public:
  static constexpr const char *UpperValue = "VALUE", *LowerValue = "value";
  // These functions make an object that reads or writes the fields of `element`. `place` names the element in
  // messages. An empty element has no fields.
  static TransferFields Reading(XmlNode element, TransferLog& log, std::string place = {});
  static TransferFields Writing(XmlNode element, const char* valueAttribute = UpperValue);

  bool IsReading() const { return log_ != nullptr; }
  XmlNode GetElement() const { return element_; }
  TransferLog& GetLog() const { return *log_; }
  // The value of a field is in an XML attribute, which some fields spell VALUE and others spell value. Sets the
  // spelling for the fields that are read or written from now on: UpperValue or LowerValue.
  void UseValueAttribute(const char* name) { valueAttribute_ = name; }

  // These functions read or write a field. Reading leaves `value` as it is if the field is missing, empty or refused,
  // and returns whether the field was taken. `Text` takes an empty field too, and replaces letters that member files
  // can't hold by '?'. The answer still has the original letters of the request.
  bool Text(const char* key, std::string& value);
  bool Flag(const char* key, bool& value);
  bool Number(const char* key, float& value, NumberRange range, float unit = 1);
  // Reads or writes a length within the limits of its form. `limits.kind` says whether it is in feet or metres
  // (Quantity::Length), or in inches or millimetres.
  bool Size(const char* key, float& size, const QuantityField& limits);
  template <class Code>
  bool Integer(const char* key, Code& value, NumberRange range) {
    int number = static_cast<int>(value);
    const bool taken = WholeNumber(key, number, range);
    value = static_cast<Code>(number);
    return taken;
  }
  template <class Code>
  bool Choice(const char* key, Code& value, TransferWords words) {
    int code = static_cast<int>(value);
    const bool taken = ChoiceCode(key, code, words);
    if (taken) value = static_cast<Code>(code);
    return taken;
  }
  // Reads or writes the spacing of lateral supports, which is "At Supports", "Full" or a length.
  bool Bracing(const char* key, float& spacing);

  std::optional<std::string> Find(std::string_view key) const;  // text of the first field with that key
  std::vector<std::string> FindAll(std::string_view key) const;
  bool Has(std::string_view key) const { return Find(key).has_value(); }
  std::vector<XmlNode> GetElements(std::string_view tag) const;
  std::optional<float> ReadNumber(const char* key, const std::string& text, NumberRange range) const;
  void Refuse(std::string_view key, TransferProblem problem) const;
  // Refuses a size because its number may be meant in another unit than `unit`.
  void RefuseSize(std::string_view key, const std::string& unit) const;
  // Notes that a field was read, and whether it has changed a value of the member. The functions above do that
  // themselves. So this call is only needed for fields that the caller reads in another way.
  void Note(std::string_view key, bool changed) const;
  void Tell(std::string_view key, TransferDoubt doubt, const std::string& unit = {}) const;
  void Tell(std::string_view key, const std::string& doubt) const;

  // Call this for fields that only some members have. If this member can't have them (`possible` is false), they are
  // refused when reading, and removed when writing. Returns `possible`.
  bool Offer(bool possible, std::initializer_list<const char*> keys);

  void Set(std::string_view key, std::string_view value);  // replaces the field, or adds it at the end
  void Add(std::string_view key, std::string_view value);
  void RemoveFields(std::string_view key);
  void RemoveElements(std::string_view tag);

  static bool HasKey(XmlNode field, std::string_view key);

 private:
  TransferFields(XmlNode element, TransferLog* log, std::string place, const char* valueAttribute);
  std::optional<std::string> FindFilled(std::string_view key) const;
  bool WholeNumber(const char* key, int& value, NumberRange range);
  bool ChoiceCode(const char* key, int& code, TransferWords words);
  void RefuseValue(std::string_view key, const std::string& value, TransferProblem problem) const;
  void RefuseFor(std::string_view key, const std::string& reason) const;

  XmlNode element_;
  TransferLog* log_;
  std::string place_;
  const char* valueAttribute_;
};
