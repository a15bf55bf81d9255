// The columns of a list as data. One table drives its headings, cells, sorting, saved widths and CSV export:
//
//   const std::vector<ColumnSpec<CCashBalance>> kColumns = {
//       {.id = 0, .title = Text::Currency, .width = 60, .text = &CCashBalance::Currency},
//       {.id = 1, .title = Text::Ledger, .width = 80, .align = Qt::AlignRight,
//        .text = [](const CCashBalance& b) { return FormatAmount(b.Ledger); }, .trait =
//        CGridColumnTraitNum{}},
//   };
#pragma once

#include <QString>

#include <functional>
#include <vector>

#include "controls/grid/CellLook.h"

enum class SortAs : quint8 {
  Text,    // the text that is shown; upper and lower case are the same
  Number,  // the number that the text shows
  Key,     // by the trait's key
  Nothing  // a click on the head does nothing
};

// The id of a text in the text table, or a text that is the same in all languages.
class ColumnTitle {
 public:
  ColumnTitle() = default;
  ColumnTitle(int id) : id_(id) {}
  ColumnTitle(QString text) : text_(std::move(text)) {}
  QString text() const;  // in the present language
  QString tip() const;   // see meaningOf()
  bool isEmpty() const { return !id_ && text_.isEmpty(); }

 private:
  int id_ = 0;
  QString text_;
};

// How the cells of a column look, and how they sort. Anything that can be called as `void(const Record&, CellLook&)`
// can be a trait. When it has members `sort` or `double key(const Record&)`, the column sorts by them.
template <class Record>
struct CellTrait {
  SortAs sort = SortAs::Text;
  std::function<void(const Record&, CellLook&)> look;
  std::function<double(const Record&)> key;

  CellTrait() = default;
  CellTrait(SortAs sortAs) : sort(sortAs) {}
  template <class Trait>
  requires std::is_invocable_v<const Trait&, const Record&, CellLook&> CellTrait(Trait trait) : look(trait) {
    if constexpr (requires(const Record& r) { trait.key(r); }) {
      sort = SortAs::Key;
      key = [trait](const Record& r) { return double(trait.key(r)); };
    }
    if constexpr (requires { trait.sort; }) sort = trait.sort;
  }
};

template <class Record>
struct ColumnSpec {
  int id = 0;  // names the column in code; its place in the table names it in saved layouts
  ColumnTitle title;
  int width = 80;  // pixels at zoom level S
  Qt::AlignmentFlag align = Qt::AlignLeft;
  std::function<QString(const Record&)> text;
  CellTrait<Record> trait;
  std::function<QString(const Record&)> csv;  // not set: the text without its commas
  bool alwaysShown = false;                   // can't be hidden
  ColumnTitle tip;                            // what the cells do, when the title does not say it
};

// A ColumnSpec without the type of its records, so that GridView and the classes below it are compiled only once.
struct GridColumn {
  int id = 0;
  ColumnTitle title;
  int width = 80;
  Qt::AlignmentFlag align = Qt::AlignLeft;
  SortAs sort = SortAs::Text;
  bool alwaysShown = false;
  std::function<QString(const void*)> text;
  std::function<QString(const void*)> csv;
  std::function<void(const void*, CellLook&)> look;
  std::function<double(const void*)> key;
  ColumnTitle tip;

  // The name that a screen reader and the menu of columns use.
  QString name() const { return tip.isEmpty() ? title.text() : tip.text(); }
};

template <class Record>
GridColumn untyped(const ColumnSpec<Record>& from) {
  const auto wrap = [](const auto& typed) {
    using Result = decltype(typed(std::declval<const Record&>()));
    return typed ? std::function<Result(const void*)>(
                       [typed](const void* r) { return typed(*static_cast<const Record*>(r)); })
                 : nullptr;
  };
  GridColumn column{from.id, from.title, from.width, from.align, from.trait.sort, from.alwaysShown};
  column.text = wrap(from.text);
  column.csv = wrap(from.csv);
  column.key = wrap(from.trait.key);
  column.tip = from.tip;
  if (from.trait.look)
    column.look = [look = from.trait.look](const void* r, CellLook& cell) {
      look(*static_cast<const Record*>(r), cell);
    };
  return column;
}
