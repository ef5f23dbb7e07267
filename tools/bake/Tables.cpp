/*
 * Turns the CSV tables under a content directory into one JSON document. LoadTables reads the
 * schema, defines the formulas and then loads the tables in the schema's order. For a row, Load
 * first works the cells out to numbers or texts, which later cells of that row can use, and only
 * then has Literal write them as JSON by the type of their field. A Table therefore holds finished
 * literals, which SpecText just joins together, while Num and Text turn single cells back into
 * plain values. An empty cell means that there is no value, and its key is left out of the
 * document.
 */
#include "Tables.h"

#include <algorithm>
#include <charconv>
#include <cstdlib>
#include <sstream>
#include <stdexcept>

#include "Bake.h"
#include "Csv.h"
#include "Formula.h"

namespace {

// The type is a single word: string, date, bool, int, long, big, float, double, or a prefix and
// the name of a kind with a colon between them.
struct Field {
  std::string name, type;
};

// Each line of the schema stands for itself: "kind Color red=1 blue=2" gives the members of a kind
// their values, "table Items: id int, name string" lists the fields of a table. Lines that start
// with another word are passed over.
struct Schema {
  std::map<std::string, std::map<std::string, std::string>> kinds;
  std::map<std::string, std::vector<Field>> tables;
  std::vector<std::string> order;

  explicit Schema(const std::filesystem::path& file) {
    std::istringstream lines(ReadText(file));
    for (std::string line; std::getline(lines, line);) {
      std::istringstream words(line);
      std::string what, name, word;
      words >> what >> name;
      if (what == "kind") {
        while (words >> word) {
          // Without an equals sign, npos + 1 wraps round to 0, so the member gets its own name as
          // its value.
          const std::size_t equals = word.find('=');
          kinds[name][word.substr(0, equals)] = word.substr(equals + 1);
        }
      } else if (what == "table") {
        // Drops the mark that ends the table's name, as in "Items:". It has to follow the name
        // without a space.
        name.pop_back();
        order.push_back(name);
        for (std::string type; words >> word >> type;) {
          if (type.back() == ',') type.pop_back();
          tables[name].push_back({word, type});
        }
      }
    }
  }
};

// Given no precision, to_chars writes the fewest digits that still read back as the same T. As a
// float 0.1 comes out as 0.1; widened to double first it would become 0.10000000149011612.
template <typename T>
std::string Shortest(const Number& number) {
  char text[64];
  const auto end = std::to_chars(text, text + sizeof text, number.convert_to<T>()).ptr;
  return {text, end};
}

// What a cell becomes in the document, by the type of its field.
std::string Literal(const Schema& schema, const std::string& type, const Value& value) {
  // Text fits string and date fields as it is. Otherwise the type must name a kind, and the text
  // must be one of its members. With red=1, a type whose prefix starts with "name" gives "red" in
  // quotes, another prefix gives 1.
  if (const std::string* text = std::get_if<std::string>(&value)) {
    if (type == "string" || type == "date") return JsonText(*text);
    const std::size_t colon = type.find(':');
    if (colon == std::string::npos) throw std::runtime_error("a number is needed, not " + *text);
    const auto& members = schema.kinds.at(type.substr(colon + 1));
    const auto member = members.find(*text);
    if (member == members.end())
      throw std::runtime_error(*text + " is no " + type.substr(colon + 1));
    return type.starts_with("name") ? JsonText(*text) : member->second;
  }
  const Number& number = std::get<Number>(value);
  if (type == "bool") return number != 0 ? "true" : "false";
  if (type == "float") return Shortest<float>(number);
  if (type == "double") return Shortest<double>(number);
  if (type == "string") return JsonText(WholeText(number));
  if (type != "int" && type != "long" && type != "big")
    throw std::runtime_error("a name is needed, not a number");
  // Rounds to the nearest whole number, halves upwards: 2.5 becomes 3 and -2.5 becomes -2. The
  // range is checked after this, as rounding can carry a value over the limit.
  const Number whole = floor(number + Number("0.5"));
  // The limit is the same on both sides, so an int field takes -2147483647 to 2147483647. A big
  // field has no limit.
  if (type != "big" && abs(whole) >= pow(Number(2), type == "int" ? 31 : 63))
    throw std::runtime_error(WholeText(whole) + " doesn't fit the field");
  return WholeText(whole);
}

bool IsPlainText(const std::string& type) {
  return type == "string" || type == "date" || type.find(':') != std::string::npos;
}

// True when strtod reads the cell to its end: "3.5" is a number, "3 swords" isn't. An empty cell
// would pass too, but Load skips those before it asks.
bool IsNumber(const std::string& cell) {
  char* end = nullptr;
  std::strtod(cell.c_str(), &end);
  return !*end;
}

// Builds the rows of one table. An unknown column is refused before any row is worked out, so a
// misspelt field can't be lost silently. Faults in a cell are thrown again with file, line, column
// and id.
Table Load(const Schema& schema, const Formulas& formulas, const std::string& name,
           const std::filesystem::path& file) {
  const std::vector<Field>& fields = schema.tables.at(name);
  const Csv csv = Csv::Read(file);
  for (const std::string& column : csv.columns) {
    // Columns that start with _ are a formula's helpers or notes for people.
    if (column.starts_with("_")) continue;
    if (std::none_of(fields.begin(), fields.end(),
                     [&](const Field& field) { return field.name == column; }))
      throw std::runtime_error(file.string() + ": no field " + column);
  }

  Table table;
  for (const Field& field : fields) table.fields.push_back(field.name);
  for (const Csv::Row& row : csv.rows) {
    // An id such as 1..100 stands for as many rows, counted by i from 0.
    const std::string& ids = row.cells[0];
    const std::size_t dots = ids.find("..");
    // strtol stops at the first dot, so "5..8" gives 5 here and 8 from behind the dots: four rows
    // with i from 0 to 3. A range that runs backwards gives no rows.
    const long first = std::strtol(ids.c_str(), nullptr, 10);
    const long last = dots == std::string::npos ? first : std::strtol(&ids[dots + 2], nullptr, 10);
    for (long id = first; id <= last; ++id) {
      std::map<std::string, Value> values{{"id", Number(id)}, {"i", Number(id - first)}};
      // Formulas look names up here. The values fill from left to right, so a formula finds id, i
      // and the filled cells to its left, but none to its right.
      const auto names = [&](const std::string& wanted) -> const Value* {
        const auto found = values.find(wanted);
        return found == values.end() ? nullptr : &found->second;
      };
      for (std::size_t column = 1; column < csv.columns.size(); ++column) {
        const std::string& cell = row.cells[column];
        if (cell.empty()) continue;
        const std::string& column_name = csv.columns[column];
        try {
          const auto field = std::find_if(fields.begin(), fields.end(),
                                          [&](const Field& f) { return f.name == column_name; });
          // After the check of the columns above, only one that starts with _ can lack a field.
          const bool note = field == fields.end();
          // A leading = makes a formula of a cell in any column, even one for text. Without it,
          // cells of text columns stay text and those of number columns are still evaluated. A
          // helper column has no type, so it goes by whether the cell reads as a number.
          if (cell[0] == '=')
            values[column_name] = formulas.Evaluate(cell.substr(1), names);
          else if (note ? !IsNumber(cell) : IsPlainText(field->type))
            values[column_name] = cell;
          else
            values[column_name] = formulas.Evaluate(cell, names);
        } catch (const std::exception& error) {
          throw std::runtime_error(file.string() + ":" + std::to_string(row.line) + ": " +
                                   column_name + " of " + std::to_string(id) + ": " + error.what());
        }
      }
      // The cells follow the order of the schema's fields, not that of the CSV's columns, because
      // Table finds a cell by the index of its field.
      std::vector<std::string> cells;
      for (const Field& field : fields) {
        const Value* value = names(field.name);
        try {
          cells.push_back(value ? Literal(schema, field.type, *value) : "");
        } catch (const std::exception& error) {
          throw std::runtime_error(file.string() + ":" + std::to_string(row.line) + ": " +
                                   field.name + " of " + std::to_string(id) + ": " + error.what());
        }
      }
      table.rows.push_back(std::move(cells));
    }
  }
  return table;
}

}  // namespace

int Table::Field(const std::string& name) const {
  const auto found = std::find(fields.begin(), fields.end(), name);
  if (found == fields.end()) throw std::runtime_error("no field " + name);
  return static_cast<int>(found - fields.begin());
}

// Meant for number fields: strtod gives 0 for an empty cell, but also for true and for quoted
// text.
double Table::Num(std::size_t row, const std::string& field) const {
  return std::strtod(rows[row][Field(field)].c_str(), nullptr);
}

// Takes off only the outer quotes; escapes within the JSON text stay as they are.
std::string Table::Text(std::size_t row, const std::string& field) const {
  const std::string& cell = rows[row][Field(field)];
  return cell.starts_with('"') ? cell.substr(1, cell.size() - 2) : cell;
}

Tables LoadTables(const std::filesystem::path& content, std::vector<std::string>* order) {
  const Schema schema(content / "schema.txt");
  Formulas formulas;
  // The formulas must be defined before the first Load, which evaluates cells with them.
  formulas.Define(ReadText(content / "tables" / "formulas.txt"));
  Tables tables;
  for (const std::string& name : schema.order)
    tables[name] = Load(schema, formulas, name, content / "tables" / (name + ".csv"));
  if (order) *order = schema.order;
  return tables;
}

std::string SpecText(const Tables& tables, const std::vector<std::string>& order) {
  std::string out = "{";
  for (const std::string& name : order) {
    const Table& table = tables.at(name);
    // The size is above 1 once a table has been written after the opening brace, which decides
    // about the comma.
    out += (out.size() > 1 ? ",\n\"" : "\n\"") + name + "\":[";
    for (std::size_t r = 0; r < table.rows.size(); ++r) {
      out += r ? ",\n{" : "\n{";
      // The index can't decide about the comma here, since the first fields of a row may be empty
      // and skipped.
      bool first = true;
      for (std::size_t f = 0; f < table.fields.size(); ++f) {
        // The game reads a missing key as 0, false or the empty text.
        if (table.rows[r][f].empty()) continue;
        out += (first ? "\"" : ",\"") + table.fields[f] + "\":" + table.rows[r][f];
        first = false;
      }
      out += '}';
    }
    out += "]";
  }
  return out + "\n}\n";
}
