// The way of the Tab key through a form.
#pragma once

class QWidget;

// As the form's layouts go, from the top left: for a form whose controls are made in another order.
void tabAlongLayout(QWidget& form);
