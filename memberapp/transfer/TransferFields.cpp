#include "memberapp/transfer/TransferFields.h"

#include <algorithm>
#include <cmath>

#include "common/errors/MError.h"
#include "common/units/QuantityField.h"
#include "common/units/UnitConversion.h"
#include "member/model/wmember/MemberLimits.h"
#include "member/results/MemberCodes.h"
#include "platform/core/OneLine.h"
#include "platform/core/StringTable.h"

namespace {

constexpr int RefusedFieldText = 7920, OtherUnitText = 7792;

std::string ValueOf(XmlNode field) {
  return ToOneLine(field.FindAttribute("value").value_or(""));
}

}  // namespace

std::string FormatTransferNumber(double value, std::optional<int> decimals) {
  constexpr int significantDigits = 6, mostDecimals = 9;
  const int wholeDigits = value == 0 ? 1 : static_cast<int>(std::floor(std::log10(std::fabs(value)))) + 1;
  std::string text =
      Format("%.*f", decimals.value_or(std::clamp(significantDigits - wholeDigits, 0, mostDecimals)), value);
  if (text.find('.') != std::string::npos) text.erase(text.find_last_not_of('0') + 1);
  if (text.ends_with('.')) text.pop_back();
  return text == "-0" ? "0" : text;
}

std::string GetShortUnitName() {
  return IsMetric() ? "millimetres" : "inches";
}
std::string GetLongUnitName() {
  return IsMetric() ? "metres" : "feet";
}

NumberRange::NumberRange(const ValueRange& range) : NumberRange(range.formerLeast, range.most) {}

TransferFields::TransferFields(XmlNode element, TransferLog* log, std::string place, const char* valueAttribute)
    : element_(element), log_(log), place_(std::move(place)), valueAttribute_(valueAttribute) {}

TransferFields TransferFields::Reading(XmlNode element, TransferLog& log, std::string place) {
  return {element, &log, place.empty() ? element.GetName() : std::move(place), UpperValue};
}
TransferFields TransferFields::Writing(XmlNode element, const char* valueAttribute) {
  return {element, nullptr, {}, valueAttribute};
}

bool TransferFields::HasKey(XmlNode field, std::string_view key) {
  return EqualNoCase(field.FindAttribute("name").value_or(""), key);
}

void TransferFields::Note(std::string_view key, bool changed) const {
  if (log_) log_->read[ToUpper(place_ + "/" + std::string(key))] |= changed;
}

std::vector<std::string> TransferFields::FindAll(std::string_view key) const {
  Note(key, false);
  std::vector<std::string> values;
  for (XmlNode child : element_.GetChildren())
    if (HasKey(child, key)) values.push_back(ValueOf(child));
  return values;
}

std::optional<std::string> TransferFields::Find(std::string_view key) const {
  Note(key, false);
  for (XmlNode child : element_.GetChildren())
    if (HasKey(child, key)) return ValueOf(child);
  return std::nullopt;
}

std::optional<std::string> TransferFields::FindFilled(std::string_view key) const {
  const std::string text = Trim(Find(key).value_or(""));
  return text.empty() ? std::nullopt : std::optional(text);
}

std::vector<XmlNode> TransferFields::GetElements(std::string_view tag) const {
  std::vector<XmlNode> children = element_.GetChildren();
  std::erase_if(children, [&](XmlNode child) { return !EqualNoCase(child.GetName(), tag); });
  return children;
}

void TransferFields::RefuseValue(std::string_view key, const std::string& value, TransferProblem problem) const {
  RefuseFor(key, Format(LoadText(static_cast<int>(problem)), value));
}

void TransferFields::RefuseFor(std::string_view key, const std::string& reason) const {
  log_->refusals.LogErrorText(ErrorCode::Unspecified, Format(LoadText(RefusedFieldText), place_, key, reason));
}

void TransferFields::RefuseSize(std::string_view key, const std::string& unit) const {
  RefuseFor(key, Format(LoadText(OtherUnitText), Find(key).value_or(""), unit));
}

void TransferFields::Tell(std::string_view key, TransferDoubt doubt, const std::string& unit) const {
  Tell(key, Format(LoadText(static_cast<int>(doubt)), Find(key).value_or(""), unit));
}

void TransferFields::Tell(std::string_view key, const std::string& doubt) const {
  log_->doubts.push_back(Format(LoadText(RefusedFieldText), place_, key, doubt));
}

void TransferFields::Refuse(std::string_view key, TransferProblem problem) const {
  RefuseValue(key, Find(key).value_or(""), problem);
}

bool TransferFields::Offer(bool possible, std::initializer_list<const char*> keys) {
  for (const char* key : keys) {
    if (possible) break;
    if (!IsReading())
      RemoveFields(key);
    else if (Has(key))
      Refuse(key, TransferProblem::NotForThisMember);
  }
  return possible;
}

std::optional<float> TransferFields::ReadNumber(const char* key, const std::string& text, NumberRange range) const {
  double number = 0;
  if (!ParseNumber(text, number) || !std::isfinite(number))
    RefuseValue(key, text, TransferProblem::NoNumber);
  else if (number < range.least || number > range.most)
    RefuseValue(key, text, TransferProblem::OutOfRange);
  else
    return static_cast<float>(number);
  return std::nullopt;
}

void TransferFields::Add(std::string_view key, std::string_view value) {
  XmlNode field = element_.AppendChild("Field");
  field.SetAttribute("name", key);
  field.SetAttribute(valueAttribute_, value);
}

void TransferFields::Set(std::string_view key, std::string_view value) {
  const std::vector<XmlNode> children = element_.GetChildren();
  const auto found = std::ranges::find_if(children, [&](XmlNode child) { return HasKey(child, key); });
  if (found == children.end()) return Add(key, value);
  XmlNode field = *found;
  if (!field.FindAttribute("value")) field.SetAttribute(valueAttribute_, value);
  for (const auto& [name, old] : field.GetAttributes())
    if (EqualNoCase(name, "value")) field.SetAttribute(name, value);
}

void TransferFields::RemoveFields(std::string_view key) {
  for (XmlNode child : element_.GetChildren())
    if (HasKey(child, key)) child.Remove();
}

void TransferFields::RemoveElements(std::string_view tag) {
  for (XmlNode child : GetElements(tag)) child.Remove();
}

bool TransferFields::Text(const char* key, std::string& value) {
  const std::optional<std::string> text = Find(key);
  const std::string kept = FromWindows1252(ToWindows1252(text.value_or("")));
  if (IsReading()) {
    if (text) value = kept;
    return text.has_value();
  }
  if (!text || kept != value) Set(key, value);
  return false;
}

bool TransferFields::Flag(const char* key, bool& value) {
  if (!IsReading()) return Set(key, value ? "TRUE" : "FALSE"), false;
  static constexpr TransferWord words[] = {{"TRUE", true}, {"FALSE", false}, {"YES", true},
                                           {"NO", false},  {"1", true},      {"0", false}};
  return Choice(key, value, words);
}

bool TransferFields::Number(const char* key, float& value, NumberRange range, float unit) {
  if (!IsReading()) return Set(key, FormatTransferNumber(value / unit)), false;
  const std::optional<std::string> text = FindFilled(key);
  const std::optional<float> number = text ? ReadNumber(key, *text, range) : std::nullopt;
  if (number) {
    Note(key, !AreEqual(value, *number * unit));
    value = *number * unit;
  }
  return number.has_value();
}

bool TransferFields::Size(const char* key, float& size, const QuantityField& limits) {
  const bool isLong = limits.kind == Quantity::Length;
  const float unit = isLong ? GetLongLengthUnit() : GetShortLengthUnit();
  if (!IsReading()) return Number(key, size, AnyNumber, unit);
  float given = 0;
  if (!Number(key, given, Positive, unit)) return false;
  const float tolerance = 1e-4f * given;
  if (given < limits.atLeast.value_or(0) - tolerance || given > limits.atMost.value_or(given) + tolerance)
    return RefuseSize(key, isLong ? GetLongUnitName() : GetShortUnitName()), false;
  size = given;
  return true;
}

bool TransferFields::WholeNumber(const char* key, int& value, NumberRange range) {
  float number = static_cast<float>(value);
  if (!Number(key, number, range)) return false;
  if (number != std::trunc(number)) return Refuse(key, TransferProblem::OutOfRange), false;
  value = static_cast<int>(number);
  return true;
}

bool TransferFields::ChoiceCode(const char* key, int& code, TransferWords words) {
  if (!IsReading()) {
    const auto word = std::ranges::find(words, code, &TransferWord::code);
    return Set(key, word == words.end() ? "" : word->text), false;
  }
  const std::optional<std::string> text = FindFilled(key);
  if (!text) return false;
  const auto word =
      std::ranges::find_if(words, [&](const TransferWord& each) { return EqualNoCase(each.text, *text); });
  if (word == words.end()) return Refuse(key, TransferProblem::UnknownWord), false;
  Note(key, code != word->code);
  code = word->code;
  return true;
}

bool TransferFields::Bracing(const char* key, float& spacing) {
  static constexpr TransferWord words[] = {{"At Supports", LateralSupport::AtSupports},
                                           {"Full", LateralSupport::Continuous},
                                           {"Full Support", LateralSupport::Continuous},
                                           {"-1", LateralSupport::AtSupports}};
  const std::string text = FindFilled(key).value_or("");
  const auto isText = [&](const TransferWord& word) { return EqualNoCase(word.text, text); };
  const bool isWord = IsReading() ? std::ranges::any_of(words, isText) : spacing <= 0;
  return isWord ? Choice(key, spacing, words) : Number(key, spacing, NotNegative, GetShortLengthUnit());
}
