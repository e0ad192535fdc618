#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "platform/core/Errors.h"

class DatabaseError : public SuiteError {
 public:
  using SuiteError::SuiteError;
};

// Another program has kept the file to itself for longer than one waits.
class DatabaseBusy : public DatabaseError {
 public:
  using DatabaseError::DatabaseError;
};

// The file, or the folder in which the database must write beside it, is protected against writing.
class DatabaseReadOnly : public DatabaseError {
 public:
  using DatabaseError::DatabaseError;
};

// Beside the file lies a journal that is none, or that would change other files. It has not been opened.
class DatabaseJournalRefused : public DatabaseError {
 public:
  explicit DatabaseJournalRefused(const std::string& journal);
  std::string journal;
};

// Whether nobody has changed a file since it was made in one go. Not while this program is writing to it.
bool IsDatabaseUntouched(const std::string& path);

// One connection to a database file.
class CDatabase {
 public:
  using Value = std::variant<std::monostate, int64_t, double, std::string>;

  enum class Create { No, Yes };
  explicit CDatabase(const std::string& path, Create create = Create::No);
  ~CDatabase();
  CDatabase(const CDatabase&) = delete;
  CDatabase& operator=(const CDatabase&) = delete;

  // One statement of fixed text; what comes from a user or a file is bound to its question marks.
  void ExecuteSQL(std::string_view statement, const std::vector<Value>& values = {});

 private:
  friend class CRecordset;
  struct Connection;
  std::unique_ptr<Connection> connection_;
};

// What is written while it lives stands in the file together, or not at all.
class CTransaction {
 public:
  explicit CTransaction(CDatabase& database);
  ~CTransaction();  // without Commit: as if nothing was written
  CTransaction(const CTransaction&) = delete;
  CTransaction& operator=(const CTransaction&) = delete;
  void Commit();

 private:
  CDatabase* database_;
};

// Names the columns of a recordset and the variables that take their values.
class CFieldExchange {
 public:
  virtual ~CFieldExchange() = default;
  enum class Direction { Names, Clear, Read, Write };
  virtual Direction GetDirection() const = 0;

  virtual void Key(const char* column, int& value) = 0;  // given by the database, never written
  virtual void operator()(const char* column, int& value) = 0;
  virtual void operator()(const char* column, float& value) = 0;
  virtual void operator()(const char* column, bool& value) = 0;
  virtual void operator()(const char* column, std::string& value) = 0;
};

// The rows of one table in their order, one of them current in the variables of the derived class. The rows are those
// that stood there when it was opened or requeried, and those added here; another's changes to them are seen.
class CRecordset {
 public:
  CRecordset(std::string path, std::string table);
  CRecordset(std::shared_ptr<CDatabase> database, std::string table);  // which others may use too
  virtual ~CRecordset();
  CRecordset(const CRecordset&) = delete;
  CRecordset& operator=(const CRecordset&) = delete;

  void Open();  // throws, as all that follows, a DatabaseError; stands on the first row then
  void Close();
  bool IsOpen() const { return database_ != nullptr; }
  void Requery();

  bool IsBOF() const { return position_ < 0; }
  bool IsEOF() const { return position_ >= static_cast<int64_t>(rows_.size()); }  // also when there is no row
  size_t GetRecordCount() const { return rows_.size(); }
  void MoveFirst();
  void MoveLast();
  void MoveNext();
  void MovePrev();

  void AddNew();  // clears the variables; Update then adds them as a row behind the last and returns to the current one
  int64_t GetLastKey() const { return rows_.empty() ? 0 : rows_.back(); }  // of the row added last
  void Edit();
  void Update();
  void CancelUpdate();
  void Delete();  // the next row becomes current

 protected:
  virtual void DoFieldExchange(CFieldExchange& field) = 0;

 private:
  enum class Mode { Browse, Add, Edit };
  void RequireRow() const;
  void Read();
  void Insert();

  std::string path_, table_;
  const std::shared_ptr<CDatabase> shared_;
  std::shared_ptr<CDatabase> database_;  // while it is open
  std::vector<int64_t> rows_;
  int64_t position_ = 0;
  Mode mode_ = Mode::Browse;
};
