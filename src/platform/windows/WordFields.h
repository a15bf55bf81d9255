// Whoever writes Chinese has an input method switched on all day. It makes words of keys, and eats decimal points and
// digits on the way. So it is offered only to fields in which words are written: comments, descriptions, names of
// files, and web pages. Every other field, and every list, hears the keys as they stand.
#pragma once

#include <QWidget>

namespace platform {

void takeWords(QWidget& field);  // in this one, the user writes words
bool takesWords(const QWidget& field);

}  // namespace platform
