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

// Another program has locked the file for longer than the waiting time.
class DatabaseBusy : public DatabaseError {
 public:
  using DatabaseError::DatabaseError;
};

// The file is write-protected, or its folder, where the database needs to write other files.
class DatabaseReadOnly : public DatabaseError {
 public:
  using DatabaseError::DatabaseError;
};

// There is a journal next to the file that is invalid, or that would change other files. The database wasn't opened.
class DatabaseJournalRefused : public DatabaseError {
 public:
  explicit DatabaseJournalRefused(const std::string& journal);
  std::string journal;
};

// True if a database hasn't changed since it was created in one transaction. Don't
// call this while the program writes to it.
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

  // Executes one statement, whose text must be fixed. Values from users and files are bound to its question marks.
  void ExecuteSQL(std::string_view statement, const std::vector<Value>& values = {});

 private:
  friend class CRecordset;
  struct Connection;
  std::unique_ptr<Connection> connection_;
};

// While this object exists, changes are collected. Commit writes all of them; otherwise none is written.
class CTransaction {
 public:
  explicit CTransaction(CDatabase& database);
  ~CTransaction();  // without Commit: discards all changes
  CTransaction(const CTransaction&) = delete;
  CTransaction& operator=(const CTransaction&) = delete;
  void Commit();

 private:
  CDatabase* database_;
};

// Connects the columns of a recordset with variables.
class CFieldExchange {
 public:
  virtual ~CFieldExchange() = default;
  enum class Direction { Names, Clear, Read, Write };
  virtual Direction GetDirection() const = 0;

  virtual void Key(const char* column, int& value) = 0;  // set by the database, never written
  virtual void operator()(const char* column, int& value) = 0;
  virtual void operator()(const char* column, float& value) = 0;
  virtual void operator()(const char* column, bool& value) = 0;
  virtual void operator()(const char* column, std::string& value) = 0;
};

// The rows of one table in their order. The values of the current row are in the variables of the
// derived class. The list of rows is made by Open and Requery; rows that others add later are missing,
// but their changes to these rows are read.
class CRecordset {
 public:
  CRecordset(std::string path, std::string table);
  CRecordset(std::shared_ptr<CDatabase> database, std::string table);  // uses a connection that others use too
  virtual ~CRecordset();
  CRecordset(const CRecordset&) = delete;
  CRecordset& operator=(const CRecordset&) = delete;

  void Open();  // goes to the first row; this and the following functions throw a DatabaseError
  void Close();
  bool IsOpen() const { return database_ != nullptr; }
  void Requery();

  bool IsBOF() const { return position_ < 0; }
  bool IsEOF() const { return position_ >= static_cast<int64_t>(rows_.size()); }  // also true if there are no rows
  size_t GetRecordCount() const { return rows_.size(); }
  void MoveFirst();
  void MoveLast();
  void MoveNext();
  void MovePrev();

  // Clears the variables. Update then appends their values as a new row, but the current row stays the same.
  void AddNew();
  int64_t GetLastKey() const { return rows_.empty() ? 0 : rows_.back(); }  // key of the row that was added last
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
  std::shared_ptr<CDatabase> database_;  // null while closed
  std::vector<int64_t> rows_;
  int64_t position_ = 0;
  Mode mode_ = Mode::Browse;
};
