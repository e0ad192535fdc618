#include "platform/data/Xml.h"

#include <libxml/parser.h>
#include <libxml/tree.h>
#include <libxml/xpath.h>
#include <libxslt/security.h>
#include <libxslt/transform.h>
#include <libxslt/xsltutils.h>

#include <algorithm>
#include <regex>

#include "platform/core/Errors.h"
#include "platform/core/File.h"
#include "platform/core/Text.h"
#include "platform/core/XmlExcess.h"

namespace {

template <auto Function>
struct Deleter {
  template <class T>
  void operator()(T* object) const {
    Function(object);
  }
};
using Document = std::unique_ptr<xmlDoc, Deleter<xmlFreeDoc>>;
using Parser = std::unique_ptr<xmlParserCtxt, Deleter<xmlFreeParserCtxt>>;
using InputBuffer = std::unique_ptr<xmlParserInputBuffer, Deleter<xmlFreeParserInputBuffer>>;
using PathContext = std::unique_ptr<xmlXPathContext, Deleter<xmlXPathFreeContext>>;
using PathObject = std::unique_ptr<xmlXPathObject, Deleter<xmlXPathFreeObject>>;
using StyleSheet = std::unique_ptr<xsltStylesheet, Deleter<xsltFreeStylesheet>>;
using TransformContext = std::unique_ptr<xsltTransformContext, Deleter<xsltFreeTransformContext>>;
using Security = std::unique_ptr<xsltSecurityPrefs, Deleter<xsltFreeSecurityPrefs>>;

xmlNodePtr Node(void* node) {
  return static_cast<xmlNodePtr>(node);
}

std::string Take(xmlChar* text) {
  const std::string copy = text ? reinterpret_cast<const char*>(text) : "";
  xmlFree(text);
  return copy;
}
const char* Plain(const xmlChar* text) {
  return reinterpret_cast<const char*>(text);
}

// Removes characters that XML can't contain, since they would make the file unreadable: control
// characters, invalid UTF-8, U+FFFE and U+FFFF.
std::string Allowed(std::string_view text) {
  std::string allowed = IsUtf8(text) ? std::string(text) : FromWindows1252(text);
  std::erase_if(allowed, [](char c) { return c >= 0 && c < ' ' && c != '\t' && c != '\n' && c != '\r'; });
  return ReplaceAll(ReplaceAll(std::move(allowed), "\xEF\xBF\xBE", ""), "\xEF\xBF\xBF", "");
}
const xmlChar* Xml(const std::string& text) {
  return reinterpret_cast<const xmlChar*>(text.c_str());
}

constexpr char kNoDocumentType[] = "The file contains a DOCTYPE declaration, which is not permitted.";

// A limit against files that would take gigabytes: the XML library needs some hundred bytes for each element.
constexpr size_t LargestXml = 8 * Megabyte;

// Converts the text to UTF-8 in the way the parser does. Returns nothing if the encoding is unknown.
std::optional<std::string> ToUtf8(std::string_view text) {
  const auto* start = reinterpret_cast<const unsigned char*>(text.data());
  const int size = static_cast<int>(text.size());
  xmlCharEncodingHandlerPtr encoding = nullptr;
  const xmlCharEncoding detected = xmlDetectCharEncoding(start, std::min(size, 4));
  if (detected != XML_CHAR_ENCODING_NONE && detected != XML_CHAR_ENCODING_UTF8) {
    encoding = xmlGetCharEncodingHandler(detected);
  } else {
    static const std::regex declared(R"(^(\xEF\xBB\xBF)?<\?xml\s[^>]*\sencoding\s*=\s*["']([^"'>]*)["'])");
    std::cmatch found;
    const char* end = text.data() + std::min(text.size(), size_t{1000});
    if (!std::regex_search(text.data(), end, found, declared)) return std::string(text);
    if (EqualNoCase(found.str(2), "UTF-8")) return std::string(text);
    encoding = xmlFindCharEncodingHandler(found.str(2).c_str());
  }
  if (!encoding) return {};
  const InputBuffer buffer(xmlAllocParserInputBuffer(XML_CHAR_ENCODING_NONE));
  buffer->encoder = encoding;  // the buffer closes the encoder
  if (xmlParserInputBufferPush(buffer.get(), size, text.data()) < 0) return {};
  return std::string(reinterpret_cast<const char*>(xmlBufContent(buffer->buffer)), xmlBufUse(buffer->buffer));
}

void RefuseDocumentType(void* context, const xmlChar*, const xmlChar*, const xmlChar*) {
  auto* parser = static_cast<xmlParserCtxtPtr>(context);
  parser->_private = const_cast<char*>(kNoDocumentType);
  xmlStopParser(parser);
}

std::string ReasonOf(xmlParserCtxtPtr parser) {
  if (parser->_private) return static_cast<const char*>(parser->_private);
  const xmlError* error = xmlCtxtGetLastError(parser);
  if (!error || !error->message) return "The file does not contain XML.";
  return Format("%s (line %d)", Trim(error->message), error->line);
}

void KeepFirst(void* target, const char* pattern, ...) {
  auto& reason = *static_cast<std::string*>(target);
  if (!reason.empty()) return;
  char text[1000];
  va_list arguments;
  va_start(arguments, pattern);
  vsnprintf(text, sizeof text, pattern, arguments);
  va_end(arguments);
  reason = Trim(text);
}

// Writes the library's messages into a text instead of the error stream.
class Messages {
 public:
  explicit Messages(std::string& reason) {
    xmlSetGenericErrorFunc(&reason, KeepFirst);
    xsltSetGenericErrorFunc(&reason, KeepFirst);
  }
  ~Messages() {
    xmlSetGenericErrorFunc(nullptr, nullptr);
    xsltSetGenericErrorFunc(nullptr, nullptr);
  }
  Messages(const Messages&) = delete;
  Messages& operator=(const Messages&) = delete;
};

Security NothingFromElsewhere() {
  Security security(xsltNewSecurityPrefs());
  for (const auto option : {XSLT_SECPREF_READ_FILE, XSLT_SECPREF_WRITE_FILE, XSLT_SECPREF_CREATE_DIRECTORY,
                            XSLT_SECPREF_READ_NETWORK, XSLT_SECPREF_WRITE_NETWORK}) {
    xsltSetSecurityPrefs(security.get(), option, xsltSecurityForbid);
  }
  return security;
}

}  // namespace

struct XmlDocument::Tree {
  Document document;
};

std::string XmlNode::GetName() const {
  return node_ ? Plain(Node(node_)->name) : "";
}
std::string XmlNode::GetText() const {
  return node_ ? Take(xmlNodeGetContent(Node(node_))) : "";
}

void XmlNode::SetText(std::string_view text) {
  if (!node_) return;
  xmlNodeSetContent(Node(node_), nullptr);
  xmlNodeAddContent(Node(node_), Xml(Allowed(text)));
}

XmlNode XmlNode::GetParent() const {
  const xmlNodePtr parent = node_ ? Node(node_)->parent : nullptr;
  return parent && parent->type == XML_ELEMENT_NODE ? XmlNode(parent) : XmlNode();
}

std::vector<XmlNode> XmlNode::GetChildren() const {
  std::vector<XmlNode> children;
  for (xmlNodePtr child = node_ ? xmlFirstElementChild(Node(node_)) : nullptr; child;
       child = xmlNextElementSibling(child)) {
    children.push_back(XmlNode(child));
  }
  return children;
}

std::vector<std::pair<std::string, std::string>> XmlNode::GetAttributes() const {
  std::vector<std::pair<std::string, std::string>> attributes;
  for (xmlAttrPtr a = node_ ? Node(node_)->properties : nullptr; a; a = a->next) {
    attributes.emplace_back(Plain(a->name), Take(xmlNodeListGetString(a->doc, a->children, 1)));
  }
  return attributes;
}

std::optional<std::string> XmlNode::FindAttribute(std::string_view name) const {
  for (xmlAttrPtr a = node_ ? Node(node_)->properties : nullptr; a; a = a->next) {
    if (EqualNoCase(Plain(a->name), name)) return Take(xmlNodeListGetString(a->doc, a->children, 1));
  }
  return {};
}

void XmlNode::SetAttribute(std::string_view name, std::string_view value) {
  if (node_) xmlSetProp(Node(node_), Xml(std::string(name)), Xml(Allowed(value)));
}

XmlNode XmlNode::AppendChild(std::string_view name) {
  return node_ ? XmlNode(xmlNewChild(Node(node_), nullptr, Xml(std::string(name)), nullptr)) : XmlNode();
}

void XmlNode::Remove() {
  if (!node_) return;
  xmlUnlinkNode(Node(node_));
  xmlFreeNode(Node(std::exchange(node_, nullptr)));
}

XmlDocument::XmlDocument() : tree_(std::make_unique<Tree>()) {}
XmlDocument::~XmlDocument() = default;
XmlDocument::XmlDocument(XmlDocument&&) noexcept = default;
XmlDocument& XmlDocument::operator=(XmlDocument&&) noexcept = default;

bool XmlDocument::Load(const std::string& path) {
  try {
    const std::vector<uint8_t> content = ReadFile(path, LargestXml);
    return LoadText({reinterpret_cast<const char*>(content.data()), content.size()});
  } catch (const FileError& error) {
    tree_->document.reset();
    reason_ = error.what();
    return false;
  }
}

bool XmlDocument::LoadText(std::string_view text) {
  tree_->document.reset();
  const std::optional<std::string> utf8 = text.size() > LargestXml ? std::nullopt : ToUtf8(text);
  if (text.size() > LargestXml)
    reason_ = Format("The text has more than %d MB, which is the limit.", LargestXml / Megabyte);
  else
    reason_ =
        utf8 ? FindXmlExcess(*utf8, RepeatedNamespaces::Limited) : "The encoding of the text is unknown: use UTF-8.";
  if (!reason_.empty()) return false;
  const Parser parser(xmlNewParserCtxt());
  parser->sax->internalSubset = RefuseDocumentType;
  const int size = static_cast<int>(utf8->size());
  const int options = XML_PARSE_NONET | XML_PARSE_NOERROR | XML_PARSE_NOWARNING | XML_PARSE_IGNORE_ENC;
  Document document(xmlCtxtReadMemory(parser.get(), utf8->data(), size, nullptr, nullptr, options));
  if (!document || parser->_private || !xmlDocGetRootElement(document.get())) {
    reason_ = ReasonOf(parser.get());
    return false;
  }
  tree_->document = std::move(document);
  return true;
}

XmlNode XmlDocument::GetRoot() const {
  return tree_->document ? XmlNode(xmlDocGetRootElement(tree_->document.get())) : XmlNode();
}

XmlNode XmlDocument::CreateRoot(std::string_view name) {
  if (!tree_->document) tree_->document.reset(xmlNewDoc(Xml("1.0")));
  const xmlNodePtr root = xmlNewDocNode(tree_->document.get(), nullptr, Xml(std::string(name)), nullptr);
  xmlFreeNode(xmlDocSetRootElement(tree_->document.get(), root));
  return XmlNode(root);
}

std::optional<std::vector<XmlNode>> XmlDocument::Select(const std::string& path) const {
  std::vector<XmlNode> nodes;
  if (!tree_->document) return nodes;
  const PathContext context(xmlXPathNewContext(tree_->document.get()));
  context->error = [](void*, xmlErrorPtr) {};
  const PathObject found(xmlXPathEvalExpression(Xml(path), context.get()));
  if (!found || found->type != XPATH_NODESET) return {};
  for (int i = 0; found->nodesetval && i < found->nodesetval->nodeNr; ++i) {
    const xmlNodePtr node = found->nodesetval->nodeTab[i];
    if (node->type == XML_ELEMENT_NODE) nodes.push_back(XmlNode(node));
  }
  return nodes;
}

std::string XmlDocument::ToText() const {
  if (!tree_->document) return {};
  xmlChar* text = nullptr;
  int size = 0;
  xmlDocDumpFormatMemoryEnc(tree_->document.get(), &text, &size, "UTF-8", 1);
  return Take(text);
}

void XmlDocument::Save(const std::string& path) const {
  SaveTextFile(path, ToText());
}

std::optional<std::string> XmlDocument::Transform(XmlDocument& styleSheet) const {
  if (!tree_->document || !styleSheet.tree_->document) return {};
  styleSheet.reason_.clear();
  const Messages messages(styleSheet.reason_);
  const Security security = NothingFromElsewhere();
  xsltSetDefaultSecurityPrefs(security.get());
  const std::unique_ptr<xsltSecurityPrefs, void (*)(xsltSecurityPrefs*)> ended(
      security.get(), [](xsltSecurityPrefs*) { xsltSetDefaultSecurityPrefs(nullptr); });

  Document copy(xmlCopyDoc(styleSheet.tree_->document.get(), 1));
  const StyleSheet sheet(xsltParseStylesheetDoc(copy.get()));
  if (!sheet) return {};
  copy.release();  // the style sheet owns the copy now
  const TransformContext context(xsltNewTransformContext(sheet.get(), tree_->document.get()));
  xsltSetCtxtSecurityPrefs(security.get(), context.get());
  const Document result(
      xsltApplyStylesheetUser(sheet.get(), tree_->document.get(), nullptr, nullptr, nullptr, context.get()));
  if (!result || context->state != XSLT_STATE_OK) return {};
  xmlChar* text = nullptr;
  int size = 0;
  if (xsltSaveResultToString(&text, &size, result.get(), sheet.get()) != 0) return {};
  return Take(text);
}
