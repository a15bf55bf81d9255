// What is typed into a number, as a table: "|" is the caret, "[" and "]" hold the selection.
#include "controls/edit/NumberText.h"

#include <gtest/gtest.h>

#include <cmath>

namespace {

NumberText parse(QString marked, int decimals) {
  NumberText number;
  number.decimals = decimals;
  const int start = marked.indexOf(u'['), end = marked.indexOf(u']');
  number.caret = start >= 0 ? start : marked.indexOf(u'|');
  number.selected = start >= 0 ? end - start - 1 : 0;
  number.text = marked.remove(u'[').remove(u']').remove(u'|');
  number.value = QString(number.text).remove(u',').toDouble();
  return number;
}

QString marked(const NumberText& number) { return QString(number.text).insert(number.caret, u'|'); }

// "<" is Backspace, ">" Delete; what stands between "«" and "»" is pasted.
void press(NumberText& number, const QString& keys) {
  for (int i = 0; i < keys.size(); ++i) {
    if (keys[i] == u'<') {
      number.DeleteBeforeCaret();
    } else if (keys[i] == u'>') {
      number.DeleteAtCaret();
    } else if (keys[i] == QChar(u'«')) {
      const int end = keys.indexOf(QChar(u'»'), i);
      number.paste(QStringView(keys).mid(i + 1, end - i - 1));
      i = end;
    } else {
      number.HandleChar(keys[i]);
    }
  }
}

struct Case {
  const char* before;
  const char* keys;
  const char* after;
  double value;
  int decimals = 2;
};

}  // namespace

TEST(NumberText, Keys) {
  const Case cases[] = {
      {"|0.00", "1", "1|.00", 1},
      {"|0.00", "123", "123|.00", 123},
      {"|0.00", "1234", "1,234|.00", 1234},
      {"0|.00", "5", "5|.00", 5},
      {"[1,234.50]", "7", "7|.00", 7},
      {"[0.000]", "41.25", "41.25|0", 41.25, 3},
      {"[1,062.500]", ".5", "0.5|00", 0.5, 3},
      {"|234.00", "1", "1,|234.00", 1234},  // over the comma that it makes
      {"1.2|5", "9", "1.29|", 1.29},
      {"1.25|", "9", "1.25|", 1.25},  // no room behind the last decimal
      {"1|,234.00", ".", "1.|00", 1},
      {"12|3", ".", "12|", 12, 0},
      {"[0]", "1500", "1,500|", 1500, 0},
      {"[0]", "1000.00", "1,000|", 1000, 0},
      {"[0]", "12.5<34", "134|", 134, 0},
      // no more digits than a number can tell apart
      {"|0.00", "12345678901234567890", "1,234,567,890,123|.00", 1234567890123},
      {"[0]", "1234567890123456", "123,456,789,012,345|", 123456789012345, 0},
      {"[9.99]", "«12345678901234567890»", "|0.00", 0},
      // signs
      {"|0.00", "-", "-|0.00", 0},
      {"|0.00", "-5", "-5|.00", -5},
      {"[1.25]", "-.5", "-0.5|0", -0.5},
      {"|0.00", "5-", "-5|.00", -5},
      {"-5|.00", "+", "5|.00", 5},
      {"5|.00", "+", "5|.00", 5},
      {"5|.00", "--", "5|.00", 5},
      {"-1|23,456.00", "7", "-1,7|23,456.00", -1723456},
      {"|-5.00", "3", "-3|5.00", -35},
      {"-0|.50", "5", "-5|.50", -5.5},
      // Backspace and Delete
      {"1,|234.00", "<", "|234.00", 234},
      {"12.|50", "<", "1|.50", 1.5},
      {"1.25|", "<", "1.2|0", 1.2},
      {"1.|25", ">", "1.|50", 1.5},
      {"1|.25", ">", "1.|50", 1.5},
      {"1|,234.00", ">", "1|34.00", 134},
      {"|1.00", "<", "|1.00", 1},
      {"1.00|", ">", "1.00|", 1},
      {"5|.00", "<", "0|.00", 0},
      {"1,[23]4.50", "<", "1|4.50", 14.5},
      {"1,2[3]4.00", "9", "1,29|4.00", 1294},  // in the place of the digit that it replaces
      {"-5|.00", "<", "-0|.00", 0},
      {"[1,234.50]", ">", "|0.00", 0},
      {"9|", "<7", "7|", 7, 0},
      // pasting
      {"|0.00", "«1,234.5»", "1,234.5|0", 1234.5},
      {"[9.99]", "«HKD 12.30»", "12.30|", 12.3},
      {"[9.99]", "«12.3456»", "12.34|", 12.34},
      {"[9.99]", "«abc»", "|0.00", 0},
      {"[9.99]", "«1e5»", "|0.00", 0},
      {"[9.99]", "«12.3.4»", "|0.00", 0},
      {"[9.99]", "«418,6»", "|0.00", 0},
      {"[400]", "«2,000.00»", "2,000|", 2000, 0},
      {"[400]", "«10.6K»", "|0", 0, 0},
      {"[400]", "«2萬股»", "|0", 0, 0},
      {"[400]", "«10 million»", "|0", 0, 0},
      {"[9.99]", "«1.5百萬»", "|0.00", 0},
      {"[400]", "«10 LOTS»", "|0", 0, 0},
      {"[9.99]", "« »", "|9.99", 9.99},
      {"1|.00", "«10K»", "1|.00", 1},
      {"[400]", "«800 BRYN»", "800|", 800, 0},
      {"[400]", "«500股»", "500|", 500, 0},
      {"[9.99]", "«1,234.50港元。»", "1,234.|50", 1234.5},
      {"[9.99]", "«-0.5»", "-0.5|0", -0.5},
      {"[9.99]", "«-1,200»", "-1,200|.00", -1200},
      // Chinese input methods give wide characters
      {"[0.00]", "１２。５", "12.5|0", 12.5},
      {"[9.99]", "«１，２３４»", "1,234|.00", 1234},
      {"[9.99]", "«１，２３»", "|0.00", 0},
      {"1|.00", "x ,", "1|.00", 1},
  };
  for (const Case& c : cases) {
    NumberText number = parse(QString::fromUtf8(c.before), c.decimals);
    press(number, QString::fromUtf8(c.keys));
    EXPECT_EQ(marked(number).toStdString(), c.after) << c.before << " with " << c.keys;
    EXPECT_DOUBLE_EQ(number.value, c.value) << c.before << " with " << c.keys;
  }
}

TEST(NumberText, SetValue) {
  const struct {
    double value;
    int decimals;
    bool grouped;
    const char* text;
    double kept;
  } cases[] = {
      {1234567.891, 2, true, "1,234,567.89", 1234567.89},
      {1234567.891, 0, true, "1,234,568", 1234568},
      {1234567.891, 2, false, "1234567.89", 1234567.89},
      {1.239, 2, true, "1.24", 1.24},
      {0.125, 2, true, "0.13", 0.13},
      {-1234.5, 3, true, "-1,234.500", -1234.5},
      {-123456, 0, true, "-123,456", -123456},
      {-0.001, 2, true, "-0.00", 0},
      {std::nan(""), 2, true, "0.00", 0},
      {1e15, 2, true, "1,000,000,000,000,000.00", 1e15},
  };
  for (const auto& c : cases) {
    NumberText number;
    number.decimals = c.decimals;
    number.grouped = c.grouped;
    number.SetValue(c.value);
    EXPECT_EQ(number.text.toStdString(), c.text);
    EXPECT_EQ(number.value, c.kept);
    EXPECT_EQ(number.caret, 0);
  }
}

TEST(NumberText, AFloodOfDigitsChangesNothing) {
  NumberText number;
  number.SetValue(5);
  for (int i = 0; i < 3; ++i) number.paste(QString(1'000'000, u'9'));
  EXPECT_EQ(number.value, 5);
}
