// Turns the text tables into C++ constant data while the program is built:
//   pack_texts texts.tsv errors.tsv TextData.cpp
// A line that is not "key, English, Traditional Chinese, Simplified Chinese" or repeats a key stops the build.
// In texts.tsv the key is a number, and a name follows it, which becomes part of Text.h.
#include <cstring>
#include <fstream>
#include <iostream>
#include <set>
#include <string>
#include <vector>

namespace {

struct BadLine {
  std::string why;
};

std::vector<std::string> cells(const std::string& line) {
  std::vector<std::string> found{""};
  for (char c : line) {
    if (c == '\t')
      found.emplace_back();
    else
      found.back() += c;
  }
  return found;
}

// The tables write line ends, tabs and backslashes as C++ does, so only quotes need a backslash of their own.
std::string literal(const std::string& text) {
  std::string out = "u\"";
  for (size_t i = 0; i < text.size(); ++i) {
    if (text[i] == '\\') {
      if (i + 1 == text.size() || !strchr("rnt\\", text[i + 1])) throw BadLine{"a backslash must be written \\\\"};
      out += text[i++];
    } else if (text[i] == '"') {
      out += '\\';
    }
    out += text[i];
  }
  return out + "\"sv";
}

void pack(const char* path, bool numbered, std::ostream& out) {
  std::ifstream in(path, std::ios::binary);
  if (!in) throw BadLine{std::string(path) + ": cannot be read"};
  std::set<std::string> keys;
  std::string line;
  std::getline(in, line);  // headings
  for (int number = 2; std::getline(in, line); ++number) {
    try {
      std::vector<std::string> cell = cells(line);
      if (cell.size() != (numbered ? 5 : 4)) throw BadLine{"the columns are not those of the headings"};
      if (numbered && cell[1].empty()) throw BadLine{"the text needs a name"};
      if (numbered) cell.erase(cell.begin() + 1);
      if (numbered && cell[0].find_first_not_of("0123456789") != std::string::npos) throw BadLine{"not a number"};
      if (cell[0].empty() || !keys.insert(cell[0]).second) throw BadLine{"'" + cell[0] + "' stands twice or is empty"};
      out << "    {" << (numbered ? cell[0] : literal(cell[0])) << ", {" << literal(cell[1]) << ", " << literal(cell[2])
          << ", " << literal(cell[3]) << "}},\n";
    } catch (const BadLine& bad) {
      throw BadLine{std::string(path) + ":" + std::to_string(number) + ": error: " + bad.why};
    }
  }
}

}  // namespace

int main(int argc, char** argv) {
  if (argc != 4) return 2;
  try {
    std::ofstream out(argv[3], std::ios::binary);
    out << "#include \"resources/TextData.h\"\n\nusing namespace std::string_view_literals;\n\n"
           "static constexpr TextRow kTexts[] = {\n";
    pack(argv[1], true, out);
    out << "};\nstatic constexpr ErrorTextRow kErrors[] = {\n";
    pack(argv[2], false, out);
    out << "};\n\nconstinit const std::span<const TextRow> kTextRows = kTexts;\n"
           "constinit const std::span<const ErrorTextRow> kErrorTextRows = kErrors;\n";
    out.close();
    if (out) return 0;
    std::cerr << argv[3] << ": error: cannot be written\n";
  } catch (const BadLine& bad) {
    std::cerr << bad.why << "\n";
  }
  return 1;
}
