#pragma once
#include <memory>
#include <string>
#include <string_view>

class CArchive;
class CObject;

// Data about a class at run time: its name in archives, its schema number, and how to make an object.
struct CRuntimeClass {
  std::string name;
  int schema = 0;
  const CRuntimeClass* base = nullptr;
  std::unique_ptr<CObject> (*create)() = nullptr;  // null: the class is abstract, or archives never create its objects

  bool IsDerivedFrom(const CRuntimeClass& other) const;
  static const CRuntimeClass* Find(std::string_view name);  // null when no such class is registered
};

class CObject {
 public:
  virtual ~CObject() = default;
  static const CRuntimeClass& Class();
  virtual const CRuntimeClass& GetRuntimeClass() const { return Class(); }
  virtual void Serialize(CArchive&) {}
  bool IsKindOf(const CRuntimeClass& other) const { return GetRuntimeClass().IsDerivedFrom(other); }
};

// Registers a class by name. The returned object exists until the program ends.
const CRuntimeClass& RegisterClass(CRuntimeClass description);

template <class T>
std::unique_ptr<CObject> CreateObject() {
  return std::make_unique<T>();
}

// Declares the functions by which archives know a class. Write RUNTIME_CLASS_OF(WPoint) into the class, and
// RUNTIME_CLASS_IMPLEMENT(WPoint, CObject, 3) into its source file; 3 is the schema number.
#define RUNTIME_CLASS_OF(Type)                            \
 public:                                                  \
  static const CRuntimeClass& Class();                    \
  const CRuntimeClass& GetRuntimeClass() const override { \
    return Class();                                       \
  }

#define RUNTIME_CLASS_IMPLEMENT(Type, Base, schemaNumber)                                                          \
  const CRuntimeClass& Type::Class() {                                                                             \
    static const CRuntimeClass& known = RegisterClass({#Type, schemaNumber, &Base::Class(), &CreateObject<Type>}); \
    return known;                                                                                                  \
  }                                                                                                                \
  [[maybe_unused]] static const CRuntimeClass& registered##Type = Type::Class()

// Registers an abstract class, of which archives can't create objects.
#define RUNTIME_CLASS_IMPLEMENT_ABSTRACT(Type, Base, schemaNumber)                                     \
  const CRuntimeClass& Type::Class() {                                                                 \
    static const CRuntimeClass& known = RegisterClass({#Type, schemaNumber, &Base::Class(), nullptr}); \
    return known;                                                                                      \
  }                                                                                                    \
  [[maybe_unused]] static const CRuntimeClass& registered##Type = Type::Class()
