// Tells fields for words from all others: comments, descriptions and names of files. Only these are offered to input
// methods. A user who writes Chinese has an input method switched on all day: it makes words of keys, and eats decimal
// points and digits on the way. All other fields, and lists, get the keys as they stand. So do web pages: the quote
// page has a field for codes, and would look for "７００".
#pragma once

#include <QWidget>

namespace platform {

void takeWords(QWidget& field);  // declares a field for words
bool takesWords(const QWidget& field);

}  // namespace platform
