#include "platform/data/Recordset.h"

#include <fcntl.h>
#include <sqlite3.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <filesystem>

#include "platform/core/File.h"
#include "platform/core/Path.h"

namespace {

constexpr int kWaitForOthers = 5000;  // milliseconds until a lock of another program counts as an error

[[noreturn]] void FailOn(sqlite3* connection) {
  const int code = sqlite3_errcode(connection);
  if (code == SQLITE_BUSY || code == SQLITE_LOCKED) throw DatabaseBusy(sqlite3_errmsg(connection));
  if (code == SQLITE_READONLY || code == SQLITE_CANTOPEN || code == SQLITE_PERM)
    throw DatabaseReadOnly(sqlite3_errmsg(connection));
  throw DatabaseError(sqlite3_errmsg(connection));
}

std::string Bracketed(std::string_view name) {
  return "[" + std::string(name) + "]";
}

}  // namespace

struct CDatabase::Connection {
  sqlite3* handle = nullptr;
  ~Connection() { sqlite3_close(handle); }
  [[noreturn]] void Fail() const { FailOn(handle); }
};

namespace {

class Statement {
 public:
  Statement(sqlite3* connection, std::string_view text) : connection_(connection) {
    const char* rest = nullptr;
    Check(sqlite3_prepare_v2(connection, text.data(), static_cast<int>(text.size()), &statement_, &rest));
    if (text.find_first_not_of(" \t\r\n", static_cast<size_t>(rest - text.data())) != std::string_view::npos) {
      sqlite3_finalize(statement_);
      throw DatabaseError("Only one statement can be executed at a time.");
    }
  }
  ~Statement() { sqlite3_finalize(statement_); }
  Statement(const Statement&) = delete;
  Statement& operator=(const Statement&) = delete;

  void Bind(int index, const CDatabase::Value& value) {
    if (const auto* integer = std::get_if<int64_t>(&value))
      Check(sqlite3_bind_int64(statement_, index, *integer));
    else if (const auto* real = std::get_if<double>(&value))
      Check(sqlite3_bind_double(statement_, index, *real));
    else if (const auto* text = std::get_if<std::string>(&value)) {
      Check(sqlite3_bind_text(statement_, index, text->data(), static_cast<int>(text->size()), SQLITE_TRANSIENT));
    }
  }
  bool Step() {  // true if there is a row
    const int result = sqlite3_step(statement_);
    if (result != SQLITE_ROW && result != SQLITE_DONE) Check(result);
    return result == SQLITE_ROW;
  }
  int64_t Integer(int column) const { return sqlite3_column_int64(statement_, column); }
  double Real(int column) const { return sqlite3_column_double(statement_, column); }
  std::string Text(int column) const {
    const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(statement_, column));
    return text ? std::string(text, static_cast<size_t>(sqlite3_column_bytes(statement_, column))) : "";
  }

 private:
  void Check(int result) const {
    if (result != SQLITE_OK) FailOn(connection_);
  }
  sqlite3* connection_;
  sqlite3_stmt* statement_ = nullptr;
};

// Collects the names of the columns without reading or writing values.
class ColumnNames : public CFieldExchange {
 public:
  Direction GetDirection() const override { return Direction::Names; }
  void Key(const char* column, int&) override { Add(all, column); }
  void operator()(const char* column, int&) override { AddWritten(column); }
  void operator()(const char* column, float&) override { AddWritten(column); }
  void operator()(const char* column, bool&) override { AddWritten(column); }
  void operator()(const char* column, std::string&) override { AddWritten(column); }

  std::string all, written, marks, settings;  // for columns a and b: "[a], [b]" twice, "?, ?", and "[a] = ?, [b] = ?"

 private:
  static void Add(std::string& list, const std::string& item) { list += (list.empty() ? "" : ", ") + item; }
  void Add(std::string& list, const char* column) { Add(list, Bracketed(column)); }
  void AddWritten(const char* column) {
    Add(all, column);
    Add(written, column);
    Add(marks, std::string("?"));
    Add(settings, Bracketed(column) + " = ?");
  }
};

class ClearFields : public CFieldExchange {
 public:
  Direction GetDirection() const override { return Direction::Clear; }
  void Key(const char*, int& value) override { value = 0; }
  void operator()(const char*, int& value) override { value = 0; }
  void operator()(const char*, float& value) override { value = 0; }
  void operator()(const char*, bool& value) override { value = false; }
  void operator()(const char*, std::string& value) override { value.clear(); }
};

class ReadFields : public CFieldExchange {
 public:
  explicit ReadFields(const Statement& row) : row_(row) {}
  Direction GetDirection() const override { return Direction::Read; }
  void Key(const char* column, int& value) override { (*this)(column, value); }
  void operator()(const char*, int& value) override { value = static_cast<int>(row_.Integer(next_++)); }
  void operator()(const char*, float& value) override { value = static_cast<float>(row_.Real(next_++)); }
  void operator()(const char*, bool& value) override { value = row_.Integer(next_++) != 0; }
  void operator()(const char*, std::string& value) override { value = row_.Text(next_++); }

 private:
  const Statement& row_;
  int next_ = 0;
};

class WriteFields : public CFieldExchange {
 public:
  explicit WriteFields(Statement& row) : row_(row) {}
  Direction GetDirection() const override { return Direction::Write; }
  void Key(const char*, int&) override {}
  void operator()(const char*, int& value) override { row_.Bind(next++, int64_t{value}); }
  void operator()(const char*, float& value) override { row_.Bind(next++, double{value}); }
  void operator()(const char*, bool& value) override { row_.Bind(next++, int64_t{value}); }
  void operator()(const char*, std::string& value) override { row_.Bind(next++, value); }
  int next = 1;

 private:
  Statement& row_;
};

}  // namespace

bool IsDatabaseUntouched(const std::string& path) {
  // Position and length of the counter in the file's header; creating the file sets it to 1.
  constexpr size_t changeCounter = 24, size = 4;
  const std::vector<uint8_t> header = ReadFileStart(path, changeCounter + size);
  return header.size() == changeCounter + size && header[changeCounter] == 0 && header[changeCounter + 1] == 0 &&
         header[changeCounter + 2] == 0 && header[changeCounter + 3] == 1;
}

DatabaseJournalRefused::DatabaseJournalRefused(const std::string& journal)
    : DatabaseError("The journal " + journal + " was not made by this program."), journal(journal) {}

namespace {

// True if a journal names another one. To undo an interrupted change, the database would read this journal and then
// delete the other one, which is meant for changes of several databases. This program changes only one at a time,
// so such a name comes from somebody else.
bool NamesAnotherJournal(int file, off_t size) {
  // A journal that names another one ends with these bytes.
  constexpr uint8_t magic[] = {0xD9, 0xD5, 0x05, 0xF9, 0x20, 0xA1, 0x63, 0xD7};
  uint8_t end[sizeof magic];
  return size >= std::ssize(end) && pread(file, end, sizeof end, size - std::ssize(end)) == std::ssize(end) &&
         std::ranges::equal(end, magic);
}

void CheckJournals(const std::string& database) {
  for (const char* ending : {"-journal", "-wal", "-shm"}) {
    const std::string path = database + ending;
    struct stat state {};
    if (lstat(path.c_str(), &state) != 0) continue;
    const int file = S_ISREG(state.st_mode) ? open(path.c_str(), O_RDONLY | O_NOFOLLOW | O_NONBLOCK | O_CLOEXEC) : -1;
    const bool refused = !S_ISREG(state.st_mode) || (file >= 0 && NamesAnotherJournal(file, state.st_size));
    if (file >= 0) close(file);
    if (refused) throw DatabaseJournalRefused(path);
  }
}

}  // namespace

CDatabase::CDatabase(const std::string& path, Create create) : connection_(std::make_unique<Connection>()) {
  std::error_code isNew;
  std::string file = PathForWriting(path);
  if (const std::string linked = std::filesystem::canonical(file, isNew).string(); !isNew) file = linked;
  if (!isNew && !std::filesystem::is_regular_file(file, isNew)) throw DatabaseError(file + " is not a file.");
  CheckJournals(file);
  const int flags = SQLITE_OPEN_READWRITE | (create == Create::Yes ? SQLITE_OPEN_CREATE : 0);
  if (sqlite3_open_v2(file.c_str(), &connection_->handle, flags, nullptr) != SQLITE_OK) connection_->Fail();
  sqlite3_busy_timeout(connection_->handle, kWaitForOthers);
  // A file from another source may contain a harmful schema.
  sqlite3_db_config(connection_->handle, SQLITE_DBCONFIG_TRUSTED_SCHEMA, 0, nullptr);
  sqlite3_db_config(connection_->handle, SQLITE_DBCONFIG_DEFENSIVE, 1, nullptr);
}
CDatabase::~CDatabase() = default;

void CDatabase::ExecuteSQL(std::string_view statement, const std::vector<Value>& values) {
  Statement prepared(connection_->handle, statement);
  int index = 1;
  for (const Value& value : values) prepared.Bind(index++, value);
  while (prepared.Step()) {
  }
}

CTransaction::CTransaction(CDatabase& database) : database_(&database) {
  database.ExecuteSQL("BEGIN IMMEDIATE");
}
CTransaction::~CTransaction() {
  if (!database_) return;
  try {
    database_->ExecuteSQL("ROLLBACK");
  } catch (const DatabaseError&) {  // the file is unchanged anyway
  }
}
void CTransaction::Commit() {
  database_->ExecuteSQL("COMMIT");
  database_ = nullptr;
}

CRecordset::CRecordset(std::string path, std::string table) : path_(std::move(path)), table_(std::move(table)) {}
CRecordset::CRecordset(std::shared_ptr<CDatabase> database, std::string table)
    : table_(std::move(table)), shared_(std::move(database)) {}
CRecordset::~CRecordset() = default;

void CRecordset::Open() {
  Close();
  database_ = shared_ ? shared_ : std::make_shared<CDatabase>(path_);
  try {
    Requery();
  } catch (...) {
    Close();
    throw;
  }
}

void CRecordset::Close() {
  database_.reset();
  rows_.clear();
  position_ = 0;
  mode_ = Mode::Browse;
}

void CRecordset::Requery() {
  if (!IsOpen()) throw DatabaseError("The table " + table_ + " is not open.");
  mode_ = Mode::Browse;
  ColumnNames names;
  DoFieldExchange(names);
  const std::string from = " FROM " + Bracketed(table_);
  Statement columns(database_->connection_->handle, "SELECT " + names.all + from);  // fails if a column is missing
  Statement keys(database_->connection_->handle, "SELECT rowid" + from + " ORDER BY rowid");
  rows_.clear();
  while (keys.Step()) rows_.push_back(keys.Integer(0));
  MoveFirst();
}

void CRecordset::RequireRow() const {
  if (!IsOpen() || IsBOF() || IsEOF()) throw DatabaseError("The table " + table_ + " has no current row.");
}

// Reads the current row into the variables. If another program has deleted it,
// the next row that exists becomes current.
void CRecordset::Read() {
  mode_ = Mode::Browse;
  ColumnNames names;
  DoFieldExchange(names);
  while (!IsBOF() && !IsEOF()) {
    Statement row(database_->connection_->handle,
                  "SELECT " + names.all + " FROM " + Bracketed(table_) + " WHERE rowid = ?");
    row.Bind(1, rows_[static_cast<size_t>(position_)]);
    if (row.Step()) {
      ReadFields fields(row);
      DoFieldExchange(fields);
      return;
    }
    rows_.erase(rows_.begin() + position_);
  }
}

void CRecordset::MoveFirst() {
  position_ = 0;
  Read();
}
void CRecordset::MoveLast() {
  position_ = std::max<int64_t>(static_cast<int64_t>(rows_.size()) - 1, 0);
  Read();
}
void CRecordset::MoveNext() {
  if (IsEOF()) return;
  ++position_;
  Read();
}
void CRecordset::MovePrev() {
  if (IsBOF()) return;
  --position_;
  Read();
}

void CRecordset::AddNew() {
  if (!IsOpen()) throw DatabaseError("The table " + table_ + " is not open.");
  ClearFields fields;
  DoFieldExchange(fields);
  mode_ = Mode::Add;
}

void CRecordset::Edit() {
  RequireRow();
  mode_ = Mode::Edit;
}

void CRecordset::Insert() {
  ColumnNames names;
  DoFieldExchange(names);
  Statement row(database_->connection_->handle,
                "INSERT INTO " + Bracketed(table_) + " (" + names.written + ") VALUES (" + names.marks + ")");
  WriteFields fields(row);
  DoFieldExchange(fields);
  row.Step();
  rows_.push_back(sqlite3_last_insert_rowid(database_->connection_->handle));
  Read();
}

void CRecordset::Update() {
  if (mode_ == Mode::Browse) throw DatabaseError("No row of the table " + table_ + " is being changed.");
  if (mode_ == Mode::Add) {
    Insert();
    return;
  }
  ColumnNames names;
  DoFieldExchange(names);
  Statement row(database_->connection_->handle,
                "UPDATE " + Bracketed(table_) + " SET " + names.settings + " WHERE rowid = ?");
  WriteFields fields(row);
  DoFieldExchange(fields);
  row.Bind(fields.next, rows_[static_cast<size_t>(position_)]);
  row.Step();
  mode_ = Mode::Browse;
}

void CRecordset::CancelUpdate() {
  if (mode_ != Mode::Browse) Read();
}

void CRecordset::Delete() {
  RequireRow();
  database_->ExecuteSQL("DELETE FROM " + Bracketed(table_) + " WHERE rowid = ?",
                        {rows_[static_cast<size_t>(position_)]});
  rows_.erase(rows_.begin() + position_);
  Read();
}
