#pragma once
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// A reference to an element of a document. The document must exist longer. An empty reference returns empty values.
class XmlNode {
 public:
  XmlNode() = default;
  explicit operator bool() const { return node_ != nullptr; }
  bool operator==(const XmlNode&) const = default;

  std::string GetName() const;
  std::string GetText() const;  // of the element and all elements below it
  void SetText(std::string_view text);
  XmlNode GetParent() const;
  std::vector<XmlNode> GetChildren() const;  // only elements, in the order of the document

  std::vector<std::pair<std::string, std::string>> GetAttributes() const;  // in the order of the document
  // Returns the first attribute with this name, ignoring upper and lower case.
  std::optional<std::string> FindAttribute(std::string_view name) const;
  void SetAttribute(std::string_view name, std::string_view value);  // with exactly this name

  XmlNode AppendChild(std::string_view name);
  void Remove();  // including all elements below it; references to these become invalid

 private:
  friend class XmlDocument;
  explicit XmlNode(void* node) : node_(node) {}
  void* node_ = nullptr;
};

// A tree of elements. Documents with their own document type or entities are refused,
// and nothing is loaded from other places.
class XmlDocument {
 public:
  XmlDocument();
  ~XmlDocument();
  XmlDocument(XmlDocument&&) noexcept;
  XmlDocument& operator=(XmlDocument&&) noexcept;

  bool Load(const std::string& path);  // false: GetReason says why, and the document is empty
  bool LoadText(std::string_view text);
  const std::string& GetReason() const { return reason_; }

  XmlNode GetRoot() const;
  XmlNode CreateRoot(std::string_view name);  // replaces an existing root
  // Returns the elements that an XPath selects, or nothing if the expression is invalid.
  std::optional<std::vector<XmlNode>> Select(const std::string& path) const;

  std::string ToText() const;
  void Save(const std::string& path) const;  // throws FileError
  // Applies a style sheet, and returns the resulting text. Returns nothing if that
  // fails; `styleSheet` then contains the reason.
  std::optional<std::string> Transform(XmlDocument& styleSheet) const;

 private:
  struct Tree;
  std::unique_ptr<Tree> tree_;
  std::string reason_;
};
