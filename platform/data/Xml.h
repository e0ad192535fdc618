#pragma once
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// One element of a document, a light handle that the document must outlive. An empty handle answers with nothing.
class XmlNode {
 public:
  XmlNode() = default;
  explicit operator bool() const { return node_ != nullptr; }
  bool operator==(const XmlNode&) const = default;

  std::string GetName() const;
  std::string GetText() const;  // of the element and all below it
  void SetText(std::string_view text);
  XmlNode GetParent() const;
  std::vector<XmlNode> GetChildren() const;  // elements only, in document order

  std::vector<std::pair<std::string, std::string>> GetAttributes() const;  // in document order
  // The first attribute whose name matches without regard to case.
  std::optional<std::string> FindAttribute(std::string_view name) const;
  void SetAttribute(std::string_view name, std::string_view value);  // the name as it stands

  XmlNode AppendChild(std::string_view name);
  void Remove();  // with all below it; handles to any of it end

 private:
  friend class XmlDocument;
  explicit XmlNode(void* node) : node_(node) {}
  void* node_ = nullptr;
};

// A tree of elements. Reading takes no document type, no entity of its own making, and nothing from elsewhere.
class XmlDocument {
 public:
  XmlDocument();
  ~XmlDocument();
  XmlDocument(XmlDocument&&) noexcept;
  XmlDocument& operator=(XmlDocument&&) noexcept;

  bool Load(const std::string& path);  // false: see GetReason, and the document is empty
  bool LoadText(std::string_view text);
  const std::string& GetReason() const { return reason_; }

  XmlNode GetRoot() const;
  XmlNode CreateRoot(std::string_view name);  // in the place of an old one
  // What an XPath selects, elements only; none when the expression itself is wrong.
  std::optional<std::vector<XmlNode>> Select(const std::string& path) const;

  std::string ToText() const;
  void Save(const std::string& path) const;  // throws FileError
  // The text that a style sheet makes of the document; none, with the reason in the style sheet's document, when it
  // cannot be applied.
  std::optional<std::string> Transform(XmlDocument& styleSheet) const;

 private:
  struct Tree;
  std::unique_ptr<Tree> tree_;
  std::string reason_;
};
