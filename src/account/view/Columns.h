// The kinds of column that the account's lists are made of:
//
//   using Column = Columns<CTxnHistory>;
//   Column::numbered({Column::text(Text::Currency, 60, &CTxnHistory::Currency),
//                     Column::number(Text::Amount, 120, &CTxnHistory::NetAmount, 2)});
//
// Figures and dates sort by their values, so that a long list needs no text to be sorted.
#pragma once

#include "controls/grid/GridTraits.h"
#include "core/Format.h"
#include "model/BaseCurrency.h"

template <class Record>
struct Columns {
  using Spec = ColumnSpec<Record>;
  using Value = std::function<double(const Record&)>;
  using Words = std::function<QString(const Record&)>;

  static Spec text(ColumnTitle title, int width, Words words, Qt::AlignmentFlag align = Qt::AlignLeft) {
    return {.title = title, .width = width, .align = align, .text = std::move(words)};
  }
  // Red below zero.
  static Spec number(ColumnTitle title, int width, Value value, int decimals) {
    const auto words = [=](const Record& r) { return FormatNumber(value(r), decimals, true); };
    return figure(title, width, value, words, CGridColumnTraitNum{});
  }
  static Spec quantity(ColumnTitle title, int width, Value value) {
    const auto words = [=](const Record& r) { return FormatNumberTrimmed(value(r)); };
    return figure(title, width, value, words, CGridColumnTraitNum{});
  }
  // With its sign, green or red.
  static Spec gain(ColumnTitle title, int width, Value value) {
    const auto words = [=](const Record& r) { return FormatAmount(value(r)); };
    return figure(title, width, value, words, SignedTrait{});
  }
  // For an amount in the record's own currency. Where the account has another one, the currency stands before the
  // amount: "CNY +1,200.00".
  static Spec inCurrency(Words currency, Spec column) {
    const auto words = column.text;
    const auto named = [=, value = column.trait.key](const Record& r) {
      const QString code = currency(r);
      return value(r) == 0 || code.isEmpty() || isBaseCurrency(code, r.AccountType) ? QString() : code + u' ';
    };
    column.text = [=](const Record& r) { return named(r) + words(r); };
    column.trait.look = [=, paint = column.trait.look](const Record& r, CellLook& cell) {
      cell.text = words(r);  // `paint` reads the number from it
      paint(r, cell);
      cell.text.prepend(named(r));
    };
    return column;
  }
  static Spec time(ColumnTitle title, int width, qint64 Record::*time, QString (*format)(TimeValue) = FormatDate) {
    const auto words = [=](const Record& r) { return format(r.*time); };
    return sortedBy([=](const Record& r) { return double(r.*time); }, text(title, width, words));
  }

  // For figures that are often below zero: red needs white ground, and the column looks calmer with it in every row.
  static Spec onPaper(Spec column) {
    column.trait.look = [figure = column.trait.look](const Record& r, CellLook& cell) {
      figure(r, cell);
      cell.ground = look::kPaper;
    };
    return column;
  }
  static Spec sortedBy(Value value, Spec column) {
    column.trait.sort = SortAs::Key;
    column.trait.key = std::move(value);
    return column;
  }
  // Their ids are their places, from 0.
  static std::vector<Spec> numbered(std::vector<Spec> columns) {
    for (size_t i = 0; i < columns.size(); ++i) columns[i].id = int(i);
    return columns;
  }

 private:
  static Spec figure(ColumnTitle title, int width, Value value, Words words, CellTrait<Record> trait) {
    return sortedBy(value, {.title = title, .width = width, .align = Qt::AlignRight, .text = words, .trait = trait});
  }
};
