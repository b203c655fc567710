/*
 * Splits a text into lines of cells in one pass, with at_ as the only position, moved on by
 * whatever has been read. Commas and line breaks within quotes belong to the cell. The version
 * with a callback reads everything first, so an unclosed quote throws before the first call.
 */
#include "engine/data/Csv.h"

#include <algorithm>

namespace engine {
namespace {

class Reader {
 public:
  explicit Reader(std::string_view text) : text_(text) {
    // A byte order mark would otherwise stick to the first cell and hide its opening quote.
    if (text_.starts_with("\xEF\xBB\xBF")) at_ = 3;
  }

  std::vector<CsvLine> Read() {
    std::vector<CsvLine> lines;
    while (at_ < text_.size()) {
      std::size_t start = at_;
      CsvLine line = ReadLine();
      std::string_view source = text_.substr(start, at_ - start);
      // Goes by the source, not the cells: a line of just "" is kept, a bare line break is not.
      if (source.find_first_not_of("\r\n") != source.npos) lines.push_back(std::move(line));
    }
    return lines;
  }

 private:
  CsvLine ReadLine() {
    CsvLine cells;
    do {
      cells.push_back(ReadCell());
    } while (Take(','));
    Take('\r');
    Take('\n');
    return cells;
  }

  std::string ReadCell() {
    std::string cell;
    if (Take('"')) cell = ReadQuoted();
    // Whatever follows a closing quote still belongs to the cell.
    std::size_t end = std::min(text_.find_first_of(",\r\n", at_), text_.size());
    cell += text_.substr(at_, end - at_);
    at_ = end;
    return cell;
  }

  std::string ReadQuoted() {
    std::string cell;
    std::size_t start = at_;
    do {
      std::size_t quote = text_.find('"', at_);
      if (quote == text_.npos) {
        // Counts to the opening quote, as the search for its end ran through the whole text.
        auto line = 1 + std::count(text_.begin(), text_.begin() + static_cast<std::ptrdiff_t>(start), '\n');
        throw DataError("line " + std::to_string(line) + ": a quote is not closed");
      }
      cell += text_.substr(at_, quote - at_);
      at_ = quote + 1;
      // A doubled quote stands for one: "a""b" gives a"b.
      if (!Take('"')) return cell;
      cell += '"';
    } while (true);
  }

  bool Take(char c) {
    bool there = at_ < text_.size() && text_[at_] == c;
    at_ += there;
    return there;
  }

  std::string_view text_;
  std::size_t at_ = 0;
};

}  // namespace

std::vector<CsvLine> ReadCsv(std::string_view text) {
  return Reader(text).Read();
}

void ReadCsv(std::string_view text, const std::function<void(int index, const CsvLine& cells)>& read) {
  int index = 0;
  for (const CsvLine& line : ReadCsv(text)) read(index++, line);
}

}  // namespace engine
